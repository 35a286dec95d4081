/*
 * Carries out one step of a battle script. Work calls ExecuteAction, which picks a case by
 * btData.action; the meaning of the numbered parameters changes from case to case. Steps share
 * data through btRoot under names from the script: one step saves a position or a list of areas,
 * and a later one reads a coordinate or ends the areas by the same name. The steps that create
 * units go through GetSide for the owner and CreateUnits for the call to the unit manager.
 */
using System.Collections.Generic;

namespace K.Logic.BT;

/// <summary>
/// A step of a script that changes the battle. If <see cref="ExecuteAction"/> returns false, it is tried again in the next update. Types
/// without a case here are left to the listener of <see cref="BT_Root.on_BT_Action"/>.
/// </summary>
public sealed class BT_Action(BT_ExportActionData data) : BT_StepNode(data)
{
    /// <summary>
    /// Written to the time of an area that a script ends. It is in seconds, like the time set in
    /// collectSpawnAreaDataList.
    /// </summary>
    private const float RemovedAreaSeconds = 0.1f;

    public readonly BT_ExportActionData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.Action;

    protected override bool Work(float deltaTime, GameMain gameMain) => ExecuteAction(gameMain);

    protected override void OnDone(GameMain gameMain) => btRoot?.on_BT_Action?.Invoke(this);

    public bool ExecuteAction(GameMain gameMain)
    {
        GameUserManager users = gameMain.UserManager_;
        switch (btData.action)
        {
            case BT_ActionTypes.PauseGame:
                gameMain.Simulator_.FrameController.GameSpeed = 0f;
                return true;
            case BT_ActionTypes.ResumeGame:
                // Sets normal speed, not the speed before the pause. After GameSpeed 2, PauseGame
                // and ResumeGame, the speed is 1.
                gameMain.Simulator_.FrameController.GameSpeed = 1f;
                return true;
            case BT_ActionTypes.GameSpeed:
                gameMain.Simulator_.FrameController.GameSpeed = btData.floatParam1;
                return true;
            case BT_ActionTypes.AutoDrawCardOn:
            case BT_ActionTypes.AutoDrawCardOff:
                foreach (GameCardDataManager? cards in gameMain.GetGameCardDataMgrs())
                    cards?.SetAutoDrawToHand(btData.action == BT_ActionTypes.AutoDrawCardOn);
                return true;
            case BT_ActionTypes.ManaRegenChange:
                // The parameter is a rate that is turned into a time: 2 gives 500 and 0.5 gives
                // 2000. Both players get the same value.
                users.BottomUser?.SetManaRegenTime(1000f / btData.floatParam1);
                users.TopUser?.SetManaRegenTime(1000f / btData.floatParam1);
                return true;
            case BT_ActionTypes.ManaGain:
                users.BottomUser?.AddCost(btData.intParam1);
                users.TopUser?.AddCost(btData.intParam1);
                return true;
            case BT_ActionTypes.UserAIStop:
            case BT_ActionTypes.UserAIPlay:
                // Without a manager for AI players there is nothing to pause yet, so the step
                // stays open instead of being skipped.
                if (gameMain.UserAiMgr_ == null)
                    return false;
                gameMain.UserAiMgr_.Pause = btData.action == BT_ActionTypes.UserAIStop;
                return true;
            case BT_ActionTypes.UseCardByMe:
            case BT_ActionTypes.UseCardByEnemy:
                UseCardAtPosition(gameMain, btData.action == BT_ActionTypes.UseCardByMe);
                return true;
            case BT_ActionTypes.UseCardByMe_New:
            case BT_ActionTypes.UseCardByEnemy_New:
                UseCardAtCell(gameMain, btData.action == BT_ActionTypes.UseCardByMe_New);
                return true;
            case BT_ActionTypes.SaveCardUsePos:
                // If no position has been recorded, SavePosition stores nothing, but the step
                // still counts as done.
                SavePosition(gameMain.lastUnitSummmonPos?.pos, btData.stringParam1, btData.stringParam2, "save_card_use_pos");
                return true;
            case BT_ActionTypes.SaveUnitDiePos:
                SavePosition(gameMain.lastUnitDiePos?.pos, btData.stringParam1, btData.stringParam2, "save_unit_death_pos");
                return true;
            case BT_ActionTypes.SaveUnitNowPos:
                Unit? unit = BT_Util.GetTargetUnit(gameMain, btData.intParam2, (BT_CardUseTarget)btData.intParam1, btData.stringParam1);
                // The first string already helps to find the unit, so the names for x and z are
                // one parameter further on than in the two cases above.
                SavePosition(unit?.Position, btData.stringParam2, btData.stringParam3, "save_now_use_pos");
                return true;
            case BT_ActionTypes.CreateBlockCardArea:
                BlockCells(gameMain, 0f);
                return true;
            case BT_ActionTypes.GuideHRSkill:
                BlockCells(gameMain, btData.intParam1);
                return true;
            case BT_ActionTypes.CreateUseCardArea:
                List<SpawnArea.SpawnAreaData> open = collectSpawnAreaDataList(gameMain, 0f);
                // Keeps the list under a name so that RemoveUseCardArea can find these areas
                // later. The areas apply to the blue team, whichever side the script is about.
                btRoot!.SetDragableSpawnAreaData(btData.stringParam1, open);
                foreach (SpawnArea.SpawnAreaData area in open)
                    gameMain.SpawnArea_.AddDragableArea(enumTeam.Blue, area);
                return true;
            case BT_ActionTypes.RemoveBlockCardArea:
            case BT_ActionTypes.RemoveGuideHRSkill:
                // EndAreas returns false while no list is stored under this name, so the step
                // waits for the one that creates it.
                return EndAreas(
                    btRoot!.GetForbidDragableSpawnAreaData(btData.stringParam1),
                    gameMain.SpawnArea_.GetForbidRange(enumTeam.Blue)
                );
            case BT_ActionTypes.RemoveUseCardArea:
                return EndAreas(btRoot!.GetDragableSpawnAreaData(btData.stringParam1), gameMain.SpawnArea_.GetSummonRange(enumTeam.Blue));
            case BT_ActionTypes.UseSkill:
                UseSkill(gameMain);
                return true;
            case BT_ActionTypes.PauseGameTime:
                // Exactly 1 pauses the time; any other number lets it run again.
                gameMain.Simulator_.SetUpdatePause(btData.intParam1 == 1);
                return true;
            case BT_ActionTypes.ChangeGameTime:
                // The parameter counts back from the end of the match. With a total of 180000 ms
                // and a parameter of 60000, the time becomes 120000. A parameter above the total
                // gives 0.
                gameMain.Simulator_.ChangeGameTime(System.Math.Max(0, gameMain.Rule_.TotalTimeMs - btData.intParam1));
                return true;
            default:
                // Counts as done, so that an action handled by the listener doesn't hold up the
                // script.
                return true;
        }
    }

    /// <summary>
    /// Empty names fall back to the default key, for example "save_now_use_posX". The y value has
    /// no name of its own and goes to the default key, so a later save of the same kind overwrites
    /// it even if x and z have other names.
    /// </summary>
    private void SavePosition(Vector3? position, string keyX, string keyZ, string defaultKey)
    {
        if (position == null)
            return;
        btRoot!.SetValue_Float(keyX.Length != 0 ? keyX : defaultKey + "X", position.Value.x);
        btRoot.SetValue_Float(defaultKey + "Y", position.Value.y);
        btRoot.SetValue_Float(keyZ.Length != 0 ? keyZ : defaultKey + "Z", position.Value.z);
    }

    /// <summary>
    /// The side for which a script creates units. The preview of a card has no players, only two sides with fixed ids. Its units walk to
    /// the z coordinate `BaseWayZ`. Other battles don't use this value.
    /// </summary>
    private static (enumTeam Team, long UserId, float BaseWayZ) GetSide(GameMain gameMain, bool mine)
    {
        if (gameMain.IsCharPreview)
            return mine ? (enumTeam.Red, 1L, -20f) : (enumTeam.Blue, -1L, 20f);
        GameUserManager users = gameMain.UserManager_;
        GameUser? user = mine ? users.GetUserWithTeam(users.BottomTeam) : users.GetOtherTeamUser(users.BottomTeam);
        // Unknown tells the callers that this side has no player, and they then create nothing.
        return user == null ? (enumTeam.Unknown, -1L, 0f) : (user.Team, user.UserId, 0f);
    }

    /// <summary>
    /// Places a card by world coordinates, with level and grow cost fixed at 1. A name in
    /// stringParam2 or stringParam3 replaces the number for x or z with a value saved by an earlier
    /// step.
    /// </summary>
    private void UseCardAtPosition(GameMain gameMain, bool mine)
    {
        CardProperty? card = DB.Instance.FindCardProperty(btData.intParam1);
        (enumTeam team, long userId, float baseWayZ) = GetSide(gameMain, mine);
        if (card == null || team == enumTeam.Unknown)
            return;
        float x = btData.stringParam2.Length != 0 ? btRoot!.GetValue_Float(btData.stringParam2) : btData.intParam2;
        // The script gives a distance from the middle, and the team decides the sign: 12 becomes z
        // 12 for Red and -12 for Blue. A saved z replaces this unchanged, because its sign is
        // already final.
        float z = team == enumTeam.Red ? btData.intParam4 : -btData.intParam4;
        if (btData.stringParam3.Length != 0)
            z = btRoot!.GetValue_Float(btData.stringParam3);
        CreateUnits(gameMain, card, team, userId, x, z, growCost: 1, level: 1, baseWayZ);
    }

    /// <summary>
    /// Places a card by cell, with level and grow cost from the script. Unlike UseCardAtPosition,
    /// it mirrors the cell for Red, so the same numbers mean the same place as seen from either
    /// side.
    /// </summary>
    private void UseCardAtCell(GameMain gameMain, bool mine)
    {
        CardProperty? card = DB.Instance.FindCardProperty(btData.intParam1);
        (enumTeam team, long userId, float baseWayZ) = GetSide(gameMain, mine);
        if (card == null || team == enumTeam.Unknown)
            return;
        // The level has to be known first, because it sets the upper limit of the grow cost. A
        // missing level or cost of 0 becomes 1; a cost of 9 with a maximum of 6 becomes 6.
        int level = btData.intParam5 >= 1 ? btData.intParam5 : 1;
        int growCost = btData.intParam4 == 0 ? 1 : System.Math.Min(btData.intParam4, card.FindMaximumCost(level));
        Vector3 position = CellPosition(gameMain, btData.intParam2, btData.intParam3, team == enumTeam.Red);
        // stringParam1 is the name of the unit and also the key of a value for its x. Without such a value the unit gets the x of the cell.
        if (btRoot!.HasValue_Float(btData.stringParam1))
            position.x = btRoot.GetValue_Float(btData.stringParam1);
        if (btData.stringParam2.Length != 0)
            position.z = btRoot.GetValue_Float(btData.stringParam2);
        CreateUnits(gameMain, card, team, userId, position.x, position.z, growCost, level, baseWayZ);
    }

    private void CreateUnits(
        GameMain gameMain,
        CardProperty card,
        enumTeam team,
        long userId,
        float x,
        float z,
        int growCost,
        int level,
        float baseWayZ
    )
    {
        // For a Herald, the card id from the script also serves as the skin id. Other cards get 0.
        int skinId = card.CARD_TYPE == enumCardType.HERALD ? btData.intParam1 : 0;
        gameMain.UnitManager_.CreateUnitWithCardProperty(
            card,
            skinId,
            emblemGroupID: 0,
            emblemGrade: 0,
            team,
            userId,
            x,
            z,
            growCost,
            level,
            btData.stringParam1,
            baseWayX: 0f,
            baseWayZ
        );
    }

    private static Vector3 CellPosition(GameMain gameMain, int x, int y, bool mirrored)
    {
        NodeContainor nodes = gameMain.NodeContainor_;
        // Turns the map by half before the conversion, while the numbers are still cells. With
        // width 18 and depth 32, cell (2, 5) becomes (15, 26).
        if (mirrored)
            (x, y) = (nodes.width - 1 - x, nodes.depth - 1 - y);
        nodes.ConvertToPosition(x, y, out float worldX, out float worldZ);
        return new Vector3(worldX, GameConfig.Instance.GroundY, worldZ);
    }

    /// <summary>
    /// Stores the areas under stringParam1 and forbids them to the blue team. A radius of 0 asks
    /// for the size of one cell.
    /// </summary>
    private void BlockCells(GameMain gameMain, float radius)
    {
        List<SpawnArea.SpawnAreaData> blocked = collectSpawnAreaDataList(gameMain, radius);
        btRoot!.SetForbidDragableSpawnAreaData(btData.stringParam1, blocked);
        foreach (SpawnArea.SpawnAreaData area in blocked)
            gameMain.SpawnArea_.AddForbidDragableArea(enumTeam.Blue, area);
    }

    /// <summary>
    /// Creates one area per cell of a rectangle whose bounds are inclusive: x from 3 to 5 and y
    /// from 4 to 4 give three areas. If an upper bound is below its lower one, the list is empty.
    /// </summary>
    public List<SpawnArea.SpawnAreaData> collectSpawnAreaDataList(GameMain gameMain, float radius)
    {
        List<SpawnArea.SpawnAreaData> list = new();
        for (int x = btData.intParam2; x <= btData.intParam3; x++)
        {
            for (int y = btData.intParam4; y <= btData.intParam5; y++)
            {
                SpawnArea.SpawnAreaData area = gameMain.SpawnArea_.CreateSpawnAreaData();
                area.pos = CellPosition(gameMain, x, y, mirrored: btData.intParam6 == 2);
                // The script gives milliseconds, and the area counts in seconds: 5000 becomes 5.
                area.time = btData.intParam1 * 0.001f;
                area.count = 0;
                area.radius = radius != 0f ? radius : gameMain.NodeContainor_.nodeSize;
                list.Add(area);
            }
        }
        return list;
    }

    /// <summary>
    /// Ends the live areas whose index matches a kept one by shortening their time, without taking
    /// them out of the live list. Returns true as soon as a kept list exists, even if nothing
    /// matched.
    /// </summary>
    private static bool EndAreas(List<SpawnArea.SpawnAreaData>? kept, IReadOnlyList<SpawnArea.SpawnAreaData> live)
    {
        if (kept == null)
            return false;
        // Runs backwards because RemoveAt moves the later entries, which have been handled
        // already. Entries without a live match stay in the kept list.
        for (int i = kept.Count - 1; i >= 0; i--)
        {
            for (int j = 0; j < live.Count; j++)
            {
                if (live[j].index != kept[i].index)
                    continue;
                live[j].time = RemovedAreaSeconds;
                kept.RemoveAt(i);
                break;
            }
        }
        return true;
    }

    private void UseSkill(GameMain gameMain)
    {
        List<Unit> units = gameMain.UnitManager_.UnitList;
        // The count is taken before any skill is used, so units that a skill adds at the end of
        // the list are not visited.
        int count = units.Count;
        for (int i = 0; i < count; i++)
        {
            Unit unit = units[i];
            // This number is no `enumTeam`: 2 means the red side, 3 the blue one, and any other number all units.
            bool isMeant = btData.intParam2 switch
            {
                3 => unit.Team == enumTeam.Blue,
                2 => unit.Team == enumTeam.Red,
                _ => true,
            };
            if (isMeant && unit.UnitId == btData.intParam1)
                OnUseSkill(unit, btData.intParam3);
        }
    }

    public void OnUseSkill(Unit unit, int skillId)
    {
        // The old target is dropped first, so the unit doesn't keep one that was chosen for
        // another skill. If none is found for this skill, it goes on without a target.
        unit.ClearTarget();
        Entity? target = unit.FindAttackTarget(skillId);
        if (target != null)
            unit.SetTarget(target, skillId);
        // UseSkill expects an index, not a skill id. With -1 the skill is not used, but the change
        // of target above remains.
        int index = unit.GetAttackableSkillIndex(skillId);
        if (index == -1)
            return;
        unit.targetCtrl.SetTargetUsedSkillID(skillId);
        unit.UseSkill(index);
    }
}
