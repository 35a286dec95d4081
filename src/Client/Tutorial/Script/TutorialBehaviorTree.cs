using K.Logic.BT;

namespace RuneClash.Tutorial;

/// <summary>
/// Runs the script of a lesson or a training. The steps of a script are called nodes. <see cref="BT_Root"/> runs them, and calls this class
/// for those that concern the screen.
/// </summary>
public sealed partial class TutorialBehaviorTree
{
    private const float LongestStep = 0.1f;

    /// <summary>Objects that the script has created. `Clear` destroys them.</summary>
    private readonly Dictionary<string, SceneObject> ui_loadedObjectList = [];

    private BT_Root? btRoot;
    private Action<bool, bool>? onTutorialFinished;
    private Action<enumGameResult>? onFroceFinish;
    private Action<bool>? onGoalClear;
    private bool hasFinished;

    public bool Paused { get; set; }

    public BT_Root? btRoot_ => btRoot;

    /// <summary>
    /// Whether the script has come to a text. The text is not shown if the player has already left the window to which it belongs.
    /// </summary>
    public bool HasSpoken { get; private set; }

    private static GameMain Match => MainSystem.GameMain;

    private static TutorialObjectManager Names => TutorialObjectManager.Instance;

    /// <param name="finished">
    /// Called once when the script has ended. The first argument tells whether the player has succeeded. The second one is always false.
    /// </param>
    /// <param name="forced">Called when the script ends the battle, with its result.</param>
    /// <param name="goal">
    /// Called once for each star when the player wins the battle. The argument tells whether he has won that star.
    /// </param>
    /// <returns>false when the script doesn't exist or can't be read.</returns>
    public bool LoadBT(string fileName, Action<bool, bool>? finished, Action<enumGameResult>? forced = null, Action<bool>? goal = null)
    {
        hasFinished = false;
        onTutorialFinished = finished;
        onFroceFinish = forced;
        onGoalClear = goal;
        Paused = true;
        btRoot = BT_Root.LoadBehaviorTree(LogicMain.ResourceLoader.GetTutorialPath() + fileName);
        RegistBT_Callback(false);
        return btRoot.BtTree_ != null;
    }

    /// <summary>Loads cards, effects and sounds that the script will use. Called before the battle begins.</summary>
    public void Preload(GameMain match)
    {
        btRoot?.Initialize(match.UserManager_.BottomUser);
        if (btRoot?.BtTree_ is not { } nodes)
        {
            LogicMain.DebugLog_.LogError("[E] BT Preload failed. btTree is null");
            return;
        }
        foreach (BT_Component node in nodes.Values)
            Preload(node);
        K.ResourceManager.Load<Blueprint>(MainSystem.TutorialScriptPath);
    }

    /// <summary>
    /// A slow frame counts as <see cref="LongestStep"/> seconds at most, so that the script doesn't get ahead of the battle.
    /// </summary>
    public void OnUpdate(float passed)
    {
        if (Paused)
            return;
        btRoot?.OnUpdateSequenceProcess(Math.Min(passed, LongestStep), Match);
        FollowBoard();
    }

    public void Clear()
    {
        foreach (SceneObject shown in ui_loadedObjectList.Values)
            Engine.Destroy(shown.OrNone());
        ui_loadedObjectList.Clear();
        placed = null;
        if (btRoot == null)
            return;
        RegistBT_Callback(true);
        btRoot.ClearTree();
        btRoot = null;
    }

    private static void Preload(BT_Component node)
    {
        switch (node)
        {
            case BT_Action
            {
                btData:
                {
                    action: BT_ActionTypes.UseCardByMe
                        or BT_ActionTypes.UseCardByEnemy
                        or BT_ActionTypes.UseCardByMe_New
                        or BT_ActionTypes.UseCardByEnemy_New
                } data
            }:
                PreLoading.PreLoadCard(data.intParam1);
                break;
            case BT_Audio { btData: var data }:
                AudioClipCache.GetAudioClip(data.filePath, AudioClipCache.Type.Sfx);
                break;
            case BT_Fx { btData: var data }:
                EffectController.PreLoadFx(data.prefabPath);
                break;
            case BT_Finger:
                K.ResourceManager.Load<Blueprint>(GUIWindow_PopupTutorial.GetPrefabPath());
                break;
            case BT_TutorialScript { btData: var data } when DB.Instance.FindTutorialScriptProperty(data.id) is { } line && line.HasVoice():
                AudioClipCache.GetAudioClip(line.GetVoiceFile(), AudioClipCache.Type.Sfx);
                break;
        }
    }

    private void RegistBT_Callback(bool unregister)
    {
        if (btRoot is not { } root)
            return;
        BT_Util.SetListener(ref root.on_BT_Visible, on_BT_Visible, unregister);
        BT_Util.SetListener(ref root.on_BT_Dialog, on_BT_Dialog, unregister);
        BT_Util.SetListener(ref root.on_BT_DialogEnd, on_BT_DialogEnd, unregister);
        BT_Util.SetListener(ref root.on_BT_Audio, on_BT_Audio, unregister);
        BT_Util.SetListener(ref root.on_BT_Action, on_BT_Action, unregister);
        BT_Util.SetListener(ref root.on_BT_ActionUI, on_BT_ActionUI, unregister);
        BT_Util.SetListener(ref root.on_BT_Toast, on_BT_Toast, unregister);
        BT_Util.SetListener(ref root.on_BT_Fx, on_BT_Fx, unregister);
        BT_Util.SetListener(ref root.on_BT_SpeechBubble, on_BT_SpeechBubble, unregister);
        BT_Util.SetListener(ref root.on_BT_TutorialFinish, on_BT_TutorialFinish, unregister);
        BT_Util.SetListener(ref root.on_BT_ForceFinish, on_BT_ForceFinish, unregister);
        BT_Util.SetListener(ref root.on_BT_GoalClear, on_BT_GoalClear, unregister);
        BT_Util.SetListener(ref root.on_BT_PostEffect, on_BT_PostEffect, unregister);
        BT_Util.SetListener(ref root.on_BT_Highlight, on_BT_Highlight, unregister);
        BT_Util.SetListener(ref root.on_BT_Finger, on_BT_Finger, unregister);
        BT_Util.SetListener(ref root.on_BT_TutorialText, on_BT_TutorialText, unregister);
        BT_Util.SetListener(ref root.on_BT_TutorialScript, on_BT_TutorialScript, unregister);
        BT_Util.SetListener(ref root.on_BT_TutorialHRInfo, on_BT_TutorialHRInfo, unregister);
        BT_Util.SetListener(ref root.on_BT_OnlyInput, on_BT_OnlyInput, unregister);
        BT_Util.SetListener(ref root.on_BT_DummyDeckUI, on_BT_DummyDeckUI, unregister);
        BT_Util.SetListener(ref root.on_BT_FindOutGameObject, on_BT_FindOutGameObject, unregister);
        BT_Util.SetListener(ref root.on_BT_Position, on_BT_Position, unregister);
    }

    private void on_BT_TutorialFinish(BT_TutorialFinish node)
    {
        if (hasFinished)
            return;
        hasFinished = true;
        onTutorialFinished?.Invoke(node.btData.success, false);
    }

    private void on_BT_ForceFinish(BT_ForceFinish node) => onFroceFinish?.Invoke(node.btData.result);

    private void on_BT_GoalClear(BT_GoalClear node) => onGoalClear?.Invoke(node.btData.success);
}
