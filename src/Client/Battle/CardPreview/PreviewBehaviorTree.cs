/*
 * Connects a behavior tree, which holds the script, with the match and the stage. LoadBT reads the
 * tree and subscribes to its events, Preload prepares the cards, and OnUpdate, which the stage
 * hands to the match, advances the tree while it isn't paused. Nodes that are reached come back
 * through the on_BT callbacks, which act on units of the match or on texts and flags of the stage.
 * Call LoadBT before Preload, and Clear before dropping the object.
 */
using K.Logic.BT;

namespace RuneClash.Battle;

/// <summary>
/// Runs the script of a preview, which shows a card or a board. The script decides which cards are played, which texts explain them, and
/// when the preview ends.
/// </summary>
public sealed class PreviewBehaviorTree
{
    private BT_Root? btRoot;

    public BT_Root? btRoot_ => btRoot;

    public bool Paused { get; set; }

    private static BTPreviewSimulator? Host => BTPreviewSimulator.Instance;

    public bool LoadBT(string fileName)
    {
        // The tree stands still until the stage's Resume sets this to false, which happens after
        // Preload.
        Paused = true;
        btRoot = BT_Root.LoadBehaviorTree(LogicMain.ResourceLoader.GetPreviewPath() + fileName);
        // This may run before the null check, because RegistBT_Callback returns at once without a
        // tree.
        RegistBT_Callback(false);
        if (btRoot == null)
        {
            LogicMain.DebugLog_.LogErrorFormat("[E] GetPreviewPath file is null, FilePath={0}", fileName);
            return false;
        }
        // A flag left over from the previous script would make the stage finish this one in its
        // first frame.
        Host?.isFinish = false;
        return true;
    }

    /// <summary>Loads the cards that the script will play, and the effects that all units share.</summary>
    public void Preload(GameMain match)
    {
        btRoot?.Initialize(MainSystem.GameMain.UserManager_.BottomUser);
        if (btRoot?.BtTree_ is not { } nodes)
        {
            LogicMain.DebugLog_.LogError("[E] BT Preload failed. btTree is null");
            return;
        }
        // Only nodes that play a card need loading here. The pattern also passes over nodes of
        // other types.
        for (int i = 0; i < nodes.Count; i++)
            if (nodes.GetAt(i).Value is BT_Action { btData: { action: BT_ActionTypes.UseCardByMe or BT_ActionTypes.UseCardByEnemy } play })
                Preload(match, play);
        (LogicMain.SignalTrackMgr as UnitAnimationTrackManagerForGantry)?.PreLoad(null, SignalAnimaitonTrackManager.CommonTrackTableId, "");
    }

    public void OnUpdate(float deltaTime)
    {
        if (!Paused)
            btRoot?.OnUpdateSequenceProcess(deltaTime, MainSystem.GameMain);
    }

    public void Clear()
    {
        // Unsubscribe while btRoot is still set, because RegistBT_Callback finds the tree through
        // it. A second Clear does nothing.
        RegistBT_Callback(true);
        btRoot?.ClearTree();
        btRoot = null;
    }

    public void RegistBT_Callback(bool unRegist)
    {
        if (btRoot is not { } tree)
            return;
        // Removing first keeps one subscription for each event, even if this is called twice with
        // false. Removing a handler that isn't there has no effect.
        tree.on_BT_Action -= on_BT_Action;
        tree.on_BT_ActionUI -= on_BT_ActionUI;
        tree.on_BT_ForceFinish -= on_BT_ForceFinish;
        if (unRegist)
            return;
        tree.on_BT_Action += on_BT_Action;
        tree.on_BT_ActionUI += on_BT_ActionUI;
        tree.on_BT_ForceFinish += on_BT_ForceFinish;
    }

    public void on_BT_Action(BT_Action node)
    {
        GameMain match = MainSystem.GameMain;
        switch (node.btData.action)
        {
            case BT_ActionTypes.HrSkillReserve:
                // Loops over a copy, because a skill that starts here may change the list of
                // units, and a changed list would break the loop.
                foreach (Unit unit in match.UnitManager_.UnitList.ToArray())
                {
                    // For this action, intParam1 is the UNIT_ID of the Herald, intParam2 the side,
                    // and the two floats are the x and z of the skill.
                    bool isHerald = unit.UnitProp is { UNIT_TYPE: enumUnitType.HERALD } row && row.UNIT_ID == node.btData.intParam1;
                    if (isHerald && IsMeant(unit.Team, node.btData.intParam2))
                        OnHrSkillReserve(unit, node.btData.floatParam1, node.btData.floatParam2);
                }
                break;
            case BT_ActionTypes.ClearUnit:
                match.UnitManager_.Reset(true);
                break;
        }
    }

    public void on_BT_ActionUI(BT_ActionUI node)
    {
        if (Host is not { } host)
            return;
        switch (node.btData.action)
        {
            case BT_ActionUITypes.ActiveMSG:
                // Both texts are set before the callback, so the window finds the new ones when it
                // is called.
                host.descMsgStr = StringTable.Get(node.btData.objectName);
                host.descSubMsgStr = StringTable.Get(node.btData.objectName2);
                host.descMsgActive?.Invoke(true);
                break;
            case BT_ActionUITypes.InActiveMSG:
                host.descMsgStr = "";
                host.descMsgActive?.Invoke(false);
                break;
            case BT_ActionUITypes.PreviewToNextPhase:
                host.toNextPhase?.Invoke();
                break;
        }
    }

    /// <summary>
    /// Only sets the flag. The stage checks it in HookFrame after updating the match, and then
    /// pauses everything.
    /// </summary>
    public void on_BT_ForceFinish(BT_ForceFinish node) => Host?.isFinish = true;

    /// <summary>Makes the Herald use his skill as soon as he can.</summary>
    public static void OnHrSkillReserve(Unit? unit, float x, float z)
    {
        if (unit == null)
            return;
        // The reservation is stored before the check below, so a Herald who is already entering
        // UseSkill gets it too, but keeps his target and isn't sent to look for a skill again.
        unit.SkillCtrl.Reserved_HrSkill = true;
        unit.SkillCtrl.Reserved_HrSkill_PositionX = x;
        unit.SkillCtrl.Reserved_HrSkill_PositionZ = z;
        if (unit.Fsm.NewState?.stateEnum == enumUnitState.UseSkill)
            return;
        unit.ClearTarget();
        FsmStateCommon.FindTargetOrUseSkill(unit, false, UnitSkill.Category.HrSkill);
    }

    /// <summary>Whether the script means this team. It names Blue by 3 and Red by 2, and both by any other number.</summary>
    private static bool IsMeant(enumTeam team, int side) =>
        side switch
        {
            3 => team == enumTeam.Blue,
            2 => team == enumTeam.Red,
            _ => true,
        };

    private static void Preload(GameMain match, BT_ExportActionData play)
    {
        // The owner follows the side that plays the card, so each card is loaded for the user who
        // will use it.
        GameUser? owner = play.action == BT_ActionTypes.UseCardByEnemy ? match.UserManager_.EnemyUser : match.UserManager_.MyUser;
        PreLoading.PreLoadCard(play.intParam1, owner);
    }
}
