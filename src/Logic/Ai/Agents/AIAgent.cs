using K.NetworkPackets;

namespace K.Logic.AI_ML;

public sealed class BattleStatus
{
    /// <summary>Always 0. Nothing reads it.</summary>
    public int result;

    public void Initilize() => result = 0;
}

/// <summary>
/// Gives the state of the match to an <see cref="IAI"/> and turns its decisions into commands. So a program outside of the game can play
/// one side.
/// </summary>
public sealed class AIAgent
{
    private readonly AICardLock cardLock = new();
    private readonly BattleStatus battleStatus = new();
    private readonly Observations observations = new();
    private readonly AvailableActions availableActions = new();
    private GameUser? gameUser;
    private IAI? ai;

    public BattleStatus BattleStatus_ => battleStatus;

    public Observations Observations_ => observations;

    public AvailableActions AvailableActions_ => availableActions;

    public GameUser User_ => gameUser!;

    public void Initialize(GameMain gameMain, GameUser gameUser)
    {
        this.gameUser = gameUser;
        battleStatus.Initilize();
        observations.Initilize();
        availableActions.Initialize(gameMain, this);
        cardLock.Clear();
        ai = null;
    }

    public void SetAI(IAI ai) => this.ai = ai;

    public void SetLockCard(int slotUniqueId) => cardLock.SetLockCard(slotUniqueId, true);

    public bool IsUnLockedCard(int slotUniqueId) => !cardLock.IsLock(slotUniqueId);

    public void OnUsedCard_(int slotUniqueId) => cardLock.SetLockCard(slotUniqueId, false);

    public void OnUpdateAI(float deltaTime)
    {
        if (ai == null || gameUser == null || !ai.CanAction(gameUser.GameMain_))
            return;
        GameMain gameMain = gameUser.GameMain_;
        observations.SetData(gameMain, gameUser, gameMain.UserManager_.GetOtherTeamUser(gameUser.Team));
        availableActions.SetData(gameMain, gameUser);
        Action? action = ai.DoAction(observations, availableActions);
        if (action != null)
            PerformAction(gameMain, action);
    }

    /// <summary>The action comes from outside of the game, so its values are checked here.</summary>
    public API_Result PerformAction(GameMain? gameMain, Action action)
    {
        if (gameMain == null)
            return API_Result.Err_GameIsNull;
        if (gameMain.IsGameOver)
            return API_Result.Err_AlreadyGameOver;
        if (gameMain.Simulator_.IsUpdatePaused)
            return API_Result.Err_NotPlaying;
        if (gameUser == null || gameMain.UserAiMgr_ == null)
            return API_Result.Err_NotFoundPlayer;
        if (action.type is < (int)AvailableAction.Type.NormaCard or > (int)AvailableAction.Type.ExtraCard)
            return API_Result.Err_UnDefinedActionType;
        if (
            action.type != (int)AvailableAction.Type.HrSkill
            && (uint)action.position >= gameMain.NodeContainor_.width * gameMain.NodeContainor_.depth
        )
            return API_Result.Err_DragablePositionIsNull;

        API_Result result = CreateCommand(gameMain, action, out GamePacket? command, out UnitCardData? card);
        if (command == null || card == null)
            return result;
        command.eventTimeMs = GameUserAction.GetEventFrameForAI(gameMain);
        SetLockCard(card.slotUniqueId);
        gameMain.UserAiMgr_.ExcuteUserAction(command);
        return API_Result.OK;
    }

    private API_Result CreateCommand(GameMain gameMain, Action action, out GamePacket? command, out UnitCardData? card)
    {
        command = null;
        GameUser user = gameUser!;
        card = user.Deck.HeraldCard;
        (float x, float z) = Helper.GetPositionXY(gameMain.NodeContainor_, action.position);
        switch ((AvailableAction.Type)action.type)
        {
            case AvailableAction.Type.HrSkill:
                SkillProperty? skill = user.IsHrActive ? user.HrUnit!.SkillCtrl.HR_SKILL?.skillProp : null;
                if (skill == null)
                    return API_Result.Err_NotActive_Hr;
                if (!float.IsFinite(action.position_x) || !float.IsFinite(action.position_z))
                    return API_Result.Err_DragablePositionIsNull;
                // The skill points are taken on all machines when the Herald uses the skill. Taking them here, too, would charge them twice
                // on this machine.
                if (!user.CheckCanConsumeSkillPoint(skill.HRSKILL_COST))
                    return API_Result.Err_NotEnoughHrSkillPoint;
                command = GameUserAction.CreateHrSkillReserve(user.UserId, true, action.position_x, action.position_z);
                return API_Result.OK;
            case AvailableAction.Type.HrCard:
                if (user.IsHrActive)
                    return API_Result.Err_Active_Hr;
                if (user.IsNotEnoughRoyaltyPoint(user.HrSummonRoyaltyCost))
                    return API_Result.Err_NotEnoughRoyalty;
                if (card == null)
                    return API_Result.Err_CardSlotEmpty;
                if (!MoveToDropPlace(gameMain, card, ref x, ref z))
                    return API_Result.Err_DragablePositionIsNull;
                command = GameUserAction.CreateHrUnit(x, z, user.UserId, card.Level, user.Team);
                return API_Result.OK;
            default:
                card = FindHeldCard(gameMain, (AvailableAction.Type)action.type, action.slotId);
                if (card == null)
                    return API_Result.Err_CardSlotEmpty;
                int cost = card.isCanXMana ? action.xmanaCost : card.ActuallyCost;
                // A card with variable costs (X mana) that is played for less than its minimum would be lost without summoning a unit.
                int minimumCost = card.isCanXMana ? card.CardProp!.FindMinimumCost(card.Level) : 0;
                if (cost < minimumCost || user.GetAvailableCost() < cost)
                    return API_Result.Err_NotEnoughMana;
                if (!MoveToDropPlace(gameMain, card, ref x, ref z))
                    return API_Result.Err_DragablePositionIsNull;
                int xManaCost = card.isCanXMana ? cost : 0;
                // `level` has no effect: the unit gets the level of the player's card.
                command =
                    action.type == (int)AvailableAction.Type.ExtraCard
                        ? GameUserAction.CreateExtraUnit(x, z, action.slotId, user.UserId, xManaCost, level: 1, user.Team, kickered: false)
                        : GameUserAction.CreateUnit(x, z, action.slotId, user.UserId, xManaCost, level: 1, user.Team, kickered: false);
                user.PromiseCost(action.slotId, cost);
                return API_Result.OK;
        }
    }

    /// <summary>
    /// Moves the position to the square on which the card would land if a player dropped it there. Returns false if he couldn't.
    /// </summary>
    private bool MoveToDropPlace(GameMain gameMain, UnitCardData card, ref float x, ref float z)
    {
        Vector3 position = new(x, GameConfig.Instance.GroundY, z);
        if (!gameMain.SpawnArea_.FigureOutCanDrop(gameUser!, card.CardProp!, card.UnitProp, ref position))
            return false;
        (x, z) = (position.x, position.z);
        return true;
    }

    /// <summary>
    /// Finds a card that the player holds now, in his hand or as his extra card. Returns null if he doesn't hold it, or if a command for it
    /// has been sent, but not executed yet.
    /// </summary>
    private UnitCardData? FindHeldCard(GameMain gameMain, AvailableAction.Type type, int slotId)
    {
        GameCardDataManager? cards = gameMain.GetGameCardDataMgr(gameUser!.UserId);
        if (cards == null || !IsUnLockedCard(slotId))
            return null;
        if (type == AvailableAction.Type.ExtraCard)
            return cards.extraCard?.slotUniqueId == slotId ? cards.extraCard : null;
        foreach (UnitCardData? card in cards.handCardArray)
        {
            if (card?.slotUniqueId == slotId)
                return card;
        }
        return null;
    }
}
