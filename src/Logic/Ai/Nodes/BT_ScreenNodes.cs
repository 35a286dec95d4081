/*
 * Hands steps of a script over to listeners outside the tree. Most nodes call one delegate of
 * btRoot and pass themselves, so that the listener can read the parameters from btData. When that
 * happens, and when the script goes on, is decided by the base class: instant and handled nodes
 * finish in the update in which they are reached, end nodes also cut off their children, and
 * waiting nodes hold the script until EndBTProcess is called on them. BT_CheckUI goes the other
 * way: it needs an answer from the listener to choose a branch.
 */
namespace K.Logic.BT;

public sealed class BT_Audio(BT_ExportAudioData data) : BT_InstantNode(data)
{
    /// <summary>
    /// The same object that the base class gets, kept under its concrete type so that a listener
    /// can read its fields without a cast.
    /// </summary>
    public readonly BT_ExportAudioData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.Audio;

    /// <summary>
    /// Does nothing if the node has no tree or nobody listens. Work of the base class returns true
    /// all the same, so the script goes on without the sound.
    /// </summary>
    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_Audio?.Invoke(this);
}

public sealed class BT_Visible(BT_ExportVisibleData data) : BT_InstantNode(data)
{
    public readonly BT_ExportVisibleData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.Visible;

    /// <summary>
    /// This delegate also takes the match, unlike the other delegates of btRoot used here, which
    /// get only the node.
    /// </summary>
    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_Visible?.Invoke(this, gameMain);
}

public sealed class BT_Fx(BT_ExportFxData data) : BT_InstantNode(data)
{
    public readonly BT_ExportFxData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.FX;

    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_Fx?.Invoke(this);
}

public sealed class BT_SpeechBubble(BT_ExportSpeechBubbleData data) : BT_InstantNode(data)
{
    public readonly BT_ExportSpeechBubbleData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.SpeechBubble;

    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_SpeechBubble?.Invoke(this);
}

public sealed class BT_FindOutGameObject(BT_ExportFindOutGameObjectData data) : BT_InstantNode(data)
{
    public readonly BT_ExportFindOutGameObjectData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.FindOutGameObject;

    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_FindOutGameObject?.Invoke(this);
}

public sealed class BT_TutorialScript(BT_ExportTutorialScriptData data) : BT_InstantNode(data)
{
    public readonly BT_ExportTutorialScriptData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.TutorialScript;

    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_TutorialScript?.Invoke(this);
}

public sealed class BT_PostEffect(BT_ExportPostEffectData data) : BT_InstantNode(data)
{
    public readonly BT_ExportPostEffectData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.PostEffect;

    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_PostEffect?.Invoke(this);
}

public sealed class BT_GoalClear(BT_ExportGoalClearData data) : BT_InstantNode(data)
{
    public readonly BT_ExportGoalClearData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.GoalClear;

    /// <summary>
    /// Only reports to the listener. The goal counts that BT_Trigger compares are not touched by
    /// this node itself.
    /// </summary>
    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_GoalClear?.Invoke(this);
}

/// <summary>
/// Does not wait for the player. Work returns true as soon as the listener has returned, so a
/// highlight that should stay until the player reacts needs a waiting node or a trigger after it.
/// </summary>
public sealed class BT_Highlight(BT_ExportHighlightData data) : BT_HandledNode(data)
{
    public readonly BT_ExportHighlightData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.Highlight;

    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_Highlight?.Invoke(this);
}

public sealed class BT_OnlyInput(BT_ExportOnlyInputData data) : BT_HandledNode(data)
{
    public readonly BT_ExportOnlyInputData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.OnlyInput;

    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_OnlyInput?.Invoke(this);
}

public sealed class BT_TutorialHRInfo(BT_ExportTutorialHRInfoData data) : BT_HandledNode(data)
{
    public readonly BT_ExportTutorialHRInfoData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.TutorialHRInfo;

    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_TutorialHRInfo?.Invoke(this);
}

public sealed class BT_DummyDeckUI(BT_ExportDummyDeckUIData data) : BT_HandledNode(data)
{
    public readonly BT_ExportDummyDeckUIData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.DummyDeckUI;

    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_DummyDeckUI?.Invoke(this);
}

public sealed class BT_Position(BT_ExportPositionData data) : BT_HandledNode(data)
{
    public readonly BT_ExportPositionData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.Position;

    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_Position?.Invoke(this);
}

/// <summary>
/// Steps that must still happen have to stand before this node in the script, because the base
/// class seals ProcessChildren with an empty body.
/// </summary>
public sealed class BT_TutorialFinish(BT_ExportTutorialFinishData data) : BT_EndNode(data)
{
    public readonly BT_ExportTutorialFinishData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.TutorialFinish;

    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_TutorialFinish?.Invoke(this);
}

public sealed class BT_ForceFinish(BT_ExportForceFinishData data) : BT_EndNode(data)
{
    public readonly BT_ExportForceFinishData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.ForceFinish;

    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_ForceFinish?.Invoke(this);
}

/// <summary>
/// The listener must hold on to the node it receives, because calling EndBTProcess on that same
/// node is what lets Work return true.
/// </summary>
public sealed class BT_Dialogue(BT_ExportDialogueData data) : BT_WaitingNode(data)
{
    public readonly BT_ExportDialogueData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.Dialogue;

    /// <summary>
    /// The delegate is named on_BT_Dialog, shorter than the type. If nobody listens, the call is
    /// skipped and btClear stays false until something else ends the node.
    /// </summary>
    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_Dialog?.Invoke(this);
}

/// <summary>
/// Waits too, so EndBTProcess has to be called on this node. Ending an earlier BT_Dialogue does not
/// release it, as each node has its own btClear.
/// </summary>
public sealed class BT_DialogueEnd(BT_ExportDialogueEndData data) : BT_WaitingNode(data)
{
    public readonly BT_ExportDialogueEndData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.DialogueEnd;

    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_DialogEnd?.Invoke(this);
}

public sealed class BT_Finger(BT_ExportFingerData data) : BT_WaitingNode(data)
{
    public readonly BT_ExportFingerData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.Finger;

    /// <summary>
    /// The base class clears btClear before it calls this. A listener may therefore call
    /// EndBTProcess right inside the delegate, and the flag is not lost.
    /// </summary>
    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_Finger?.Invoke(this);
}

public sealed class BT_TutorialText(BT_ExportTutorialTextData data) : BT_WaitingNode(data)
{
    public readonly BT_ExportTutorialTextData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.TutorialText;

    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_TutorialText?.Invoke(this);
}

public sealed class BT_ActionUI(BT_ExportActionUIData data) : BT_WaitingNode(data)
{
    public readonly BT_ExportActionUIData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.ActionUI;

    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_ActionUI?.Invoke(this);
}

/// <summary>
/// There is no timer here: deltaTime is ignored by Work, so the listener has to end the node when
/// the message is gone.
/// </summary>
public sealed class BT_Toast(BT_ExportToastData data) : BT_WaitingNode(data)
{
    public readonly BT_ExportToastData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.Toast;

    protected override void Raise(GameMain gameMain) => btRoot?.on_BT_Toast?.Invoke(this);
}

/// <summary>
/// Starts one of two branches, depending on a window. <c>btData.action</c> tells whether the window only has to exist, even hidden, or has
/// to be visible. The client checks that.
/// </summary>
public sealed class BT_CheckUI(BT_ExportCheckUIData data) : BT_BranchNode(data, data.yes_ChildId, data.no_ChildId)
{
    public readonly BT_ExportCheckUIData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.CheckUI;

    /// <summary>
    /// Asks through the match and not through btRoot. Without a listener the answer is false. If
    /// several handlers are attached, the result of the last one counts, as for any C# delegate
    /// that returns a value.
    /// </summary>
    public override bool Check(GameMain gameMain) => gameMain.Trigger_.UiEvent_.onCheckUI?.Invoke(this) ?? false;
}
