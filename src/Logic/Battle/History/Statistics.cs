/*
 * Collects the figures of one battle in two tables, players by user id and units by entity id.
 * Initialize fills the player table through the user manager and empties the unit table. During
 * the battle the On... methods add to these records as cards are played and units appear, fight
 * and die. OnGameOver then writes the players' results and closes the records of units that are
 * still listed. Events about an id without a record are ignored. Times come from the simulator's
 * frame count, so they follow the simulation and not the real clock.
 */
using System.Collections.Generic;
using K.NetworkPackets;

namespace K.Logic.Ballance;

/// <summary>Statistics of a battle: the players' decks and results, and for each unit its lifetime, opponents and damage.</summary>
public sealed partial class Statistics
{
    public const bool IsSupport = true;
    public const int UnitEngageMaxCount = 10;

    public int deckCardCount;
    public OrderedDictionary<long, UserData> userDataTable = [];
    public GameMain? gameMain;
    public OrderedDictionary<int, UnitData> unitDataTable = new(1000);

    public bool Initialize(GameMain _gameMain)
    {
        gameMain = _gameMain;
        userDataTable.Clear();
        InitUsers(_gameMain);
        InitUnits();
        return true;
    }

    public void InitUsers(GameMain _gameMain) => _gameMain.UserManager_.CallbackUserAll(InitUser);

    public void InitUnits() => unitDataTable.Clear();

    public void Clear()
    {
        userDataTable.Clear();
        unitDataTable.Clear();
    }

    /// <summary>
    /// Only the link to the match is dropped. The tables stay readable, but Now returns 0 from here
    /// on.
    /// </summary>
    public void Release() => gameMain = null;

    public UserData? FindUserData(long userId) => userDataTable.GetValueOrDefault(userId);

    public UnitData? FindData(int entityId) => unitDataTable.GetValueOrDefault(entityId);

    public void OnUseCard(GamePacket command)
    {
        if (FindUserData(command.userid) is not { } user)
            return;
        switch (command.Type_)
        {
            case GamePacket.Type.Summon:
            case GamePacket.Type.ExtraSummon:
                user.Card_Count++;
                break;
            case GamePacket.Type.HrSummon:
                user.HR_Count++;
                break;
            case GamePacket.Type.HrSkill:
                user.HRSkill_Count++;
                break;
        }
    }

    public void OnCreateUnit(Unit unit)
    {
        // The indexer replaces an existing record, so a unit created with an id that is already in
        // the table starts with fresh figures.
        unitDataTable[unit.EntityId] = new UnitData
        {
            eid = unit.EntityId,
            entityid = unit.EntityId,
            team = unit.Team,
            unitid = unit.UnitId,
            createdTimeMs = Now,
        };
    }

    public void OnUseSkill(Unit unit, UnitSkill skill)
    {
        if (FindData(unit.EntityId) is not { } data)
            return;
        if (skill.Category_ == UnitSkill.Category.OnCreate)
            data.etb_skillTimeMs = Now;
        else if (data.notEtb_skillTimeMs == 0)
            data.notEtb_skillTimeMs = Now;
    }

    public void OnGiveDamage(Unit? unit, Unit? target, int damage)
    {
        // GetEngage returns null for a new opponent when the unit's table is full. That damage is
        // then left out here.
        if (unit != null && target != null && FindData(unit.EntityId)?.GetEngage(target) is { } engage)
            engage.giveDamage += damage;
    }

    public void OnGetDamage(Unit? unit, Unit? attacker, int damage)
    {
        if (unit == null || attacker == null)
            return;
        if (FindData(unit.EntityId)?.GetEngage(attacker) is { } engage)
            engage.getDamage += damage;
        // The attacker's total grows even if the victim has no record or no room for another
        // opponent.
        if (FindData(attacker.EntityId) is { } data)
            data.LTD += damage;
    }

    public void OnDie(Unit unit, Unit? attacker)
    {
        if (FindData(unit.EntityId) is not { } data)
            return;
        data.SetLifeTime(Now);
        // -1 stands for a death without an attacker.
        data.killedBy = attacker?.UnitId ?? -1;
    }

    public void OnGameOver(GameMain _gameMain)
    {
        GameRule rule = _gameMain.Rule_;
        foreach ((long userId, UserData? data) in userDataTable)
        {
            data.PlayTime = (int)rule.PlayTimeMs;
            if (rule.IsDraw())
                data.WinLoss = UserData.Draw;
            else
                data.WinLoss = rule.IsWin(_gameMain.UserManager_.FindTeam(userId)) ? UserData.Win : UserData.Loss;
        }

        foreach (Unit unit in _gameMain.UnitManager_.UnitList)
        {
            // A lifeTime of 0 picks the units whose record OnDie has not closed. The times of the
            // others must stay as they were at their death.
            if (FindData(unit.EntityId) is { lifeTime: 0 } data)
                data.SetLifeTime(Now);
        }
    }

    private int Now => gameMain == null ? 0 : GameFrameController.ConvertToTimeMs(gameMain.Simulator_.CurrentFrameCount);

    private void InitUser(GameUser user)
    {
        if (!userDataTable.TryGetValue(user.UserId, out UserData? data))
        {
            data = new UserData();
            userDataTable.Add(user.UserId, data);
        }
        // Must come before the loop over CARD. Clear creates the card slots of a new record, and
        // without them the loop would have nothing to fill.
        data.Clear();
        TierRankProperty? rank = DB.Instance.FindTierRankProperty(user.Rank);
        data.NickName = user.NickName;
        data.TEAM = (int)user.Team;
        data.HR = user.Deck.HeraldCard?.CardId ?? 0;
        data.Map_Color = (int)user.MapColor;
        // A rank that is not in the table gives map level 0 and, below, HR level 1.
        data.Map_Level = rank?.GUARDIAN_LEVEL ?? 0;
        data.HRLevel = rank?.HR_LEVEL ?? 1;
        for (int i = 0; i < data.CARD.Length; i++)
            data.CARD[i].Card = user.Deck.GetCardData(i)?.CardId ?? 0;
    }
}
