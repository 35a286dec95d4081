namespace K.Logic.BT;

/// <summary>Runs the behaviour tree for the skill of the player's Herald as a part of this tree.</summary>
public sealed class BT_HrSkillBT(BT_ExportData data) : BT_Composite(data)
{
    public readonly BT_ExportData btData = data;
    private BT_Root? hrSkillBTRoot;

    public override BT_NodeType BT_Type => BT_NodeType.HrSkillBT;

    public override void Initialize(GameUser? gameUser)
    {
        base.Initialize(gameUser);
        LoadBT();
    }

    public bool LoadBT()
    {
        if (hrSkillBTRoot != null)
            return true;
        CardProperty? herald = gameUser?.Deck.HeraldCard?.CardProp;
        if (herald == null)
            return false;
        hrSkillBTRoot = BT_Root.LoadHeraldSkillTree(LogicMain.ResourceLoader.GetAiPath() + herald.HrSkillAIFileName());
        hrSkillBTRoot.Initialize(gameUser);
        return true;
    }

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        if (!LoadBT())
            return lastStatus;
        hrSkillBTRoot!.OnUpdateTick(deltaTime, gameMain);
        if (hrSkillBTRoot.LastRunState == RunState.Success)
            SuccessSelf();
        return lastStatus;
    }
}

/// <summary>Checks whether the Herald can use his skill now.</summary>
public sealed class BT_HrSkillUseable(BT_ExportData data) : BT_Composite(data)
{
    public readonly BT_ExportData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.HrSkillUsable;

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        return IsUsable(gameMain) ? Pass(deltaTime, gameMain) : lastStatus;
    }

    private bool IsUsable(GameMain gameMain)
    {
        if (gameUser?.HrUnit == null || !gameUser.IsHrActive || !gameUser.HasSkillPointForUseHrSkill)
            return false;
        if (gameMain.InputQueue_.HasInput(gameUser.UserId, K.NetworkPackets.GamePacket.Type.HrSkill))
            return false;
        UnitSkillController skills = gameUser.HrUnit.SkillCtrl;
        return !skills.Reserved_HrSkill && skills.HR_SKILL != null && !skills.HR_SKILL.IsRemainCoolTime;
    }
}

/// <summary>
/// Sends the command for the Herald's skill. The target is his own position, or the one that <see cref="BT_HrSkillFindTarget"/> has chosen.
/// </summary>
public sealed class BT_HrSkillUse(BT_ExportData data) : BT_Composite(data)
{
    public readonly BT_ExportData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.HrSkillUse;

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        return gameUser != null && gameUser.IsHrActive && UseSkill(gameMain) ? Pass(deltaTime, gameMain) : lastStatus;
    }

    public RunState TickWithHrSkillFindTarget(float deltaTime, GameMain gameMain, BT_HrSkillFindTarget findTarget)
    {
        BeginTick();
        return gameUser != null && gameUser.IsHrActive && UseSkillWithHrSkillFindTarget(gameMain, findTarget)
            ? Pass(deltaTime, gameMain)
            : lastStatus;
    }

    public bool UseSkill(GameMain gameMain) => UseSkillAt(gameMain, gameUser!.HrUnit!.Position);

    public bool UseSkillWithHrSkillFindTarget(GameMain gameMain, BT_HrSkillFindTarget findTarget) =>
        UseSkillAt(gameMain, findTarget.HrSkillPosition);

    private bool UseSkillAt(GameMain gameMain, Vector3 position)
    {
        if (gameUser!.HrUnit!.SkillCtrl.HR_SKILL == null || gameMain.UserAiMgr_ == null)
            return false;
        K.NetworkPackets.GamePacket command = GameUserAction.CreateHrSkillReserve(gameUser.UserId, true, position.x, position.z);
        command.eventTimeMs = GameUserAction.GetEventFrameForAI(gameMain);
        // Lock the slot before the command is sent. If the match drops the command at once, it also unlocks the slot. A lock that is set
        // after that would stay.
        if (gameUser.Deck.HeraldCard != null)
            gameUser.UserAI_?.SetLockCard(gameUser.Deck.HeraldCard.slotUniqueId);
        gameMain.UserAiMgr_.ExcuteUserAction(command);
        return true;
    }
}
