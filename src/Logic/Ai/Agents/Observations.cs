/*
 * Copies the state of a running match into plain fields that an agent can read without touching
 * the game's own objects. Observations.SetData returns the units of the last call to a pool, fills
 * one entry per battle unit, then copies times, tower values and both players. Player, Card, Unit
 * and Buff each have a SetData that overwrites their fields from the matching game object. Since
 * the objects are reused, an agent that needs older values must copy them before the next call.
 */
using System.Collections.Generic;

namespace K.Logic.AI_ML;

/// <summary>The state of a match that an <see cref="IAI"/> gets before each decision. The same object is filled again each time.</summary>
public sealed class Observations
{
    public List<Unit> units = new(200);
    public int remainTimeMs;
    public int playTimeMs;
    public int blue_tower_hp;
    public int blue_tower_hp_ratio;
    public int red_tower_hp;
    public int red_tower_hp_ratio;
    public enumGameMode game_mode;
    public Player my_player = new();
    public Player enemy_player = new();
    /// <summary>
    /// Holds the unit entries between two calls. Their buffList is reused with them, while Buff
    /// objects are created anew.
    /// </summary>
    private readonly PoolObject<Unit> poolObject = new();

    public void Initilize()
    {
        my_player.Initilize();
        enemy_player.Initilize();
    }

    public void Clear()
    {
        // The entries go to the pool while the list still knows them; after this, a reference kept
        // elsewhere may show another unit.
        foreach (Unit unit in units)
            poolObject.Push(unit);
        units.Clear();
    }

    public void SetData(GameMain gameMain, GameUser myUser, GameUser? enemyUser)
    {
        Clear();
        // The qualified name is needed because Unit alone means the nested class here.
        List<Logic.Unit> battleUnits = gameMain.UnitManager_.UnitList;
        for (int i = 0; i < battleUnits.Count; i++)
        {
            Unit entry = poolObject.Pop();
            entry.SetData(battleUnits[i]);
            units.Add(entry);
        }

        GameRule rule = gameMain.Rule_;
        GameUserManager users = gameMain.UserManager_;
        remainTimeMs = (int)rule.RemainTimeMs;
        playTimeMs = (int)rule.PlayTimeMs;
        blue_tower_hp = rule.GetTeamUnitHp(enumTeam.Blue);
        red_tower_hp = rule.GetTeamUnitHp(enumTeam.Red);
        // The ratio comes from the user of the team, not from the rule as the hit points do, and
        // is 0 if the team has no user.
        blue_tower_hp_ratio = users.GetUserWithTeam(enumTeam.Blue)?.HpRatio ?? 0;
        red_tower_hp_ratio = users.GetUserWithTeam(enumTeam.Red)?.HpRatio ?? 0;
        game_mode = rule.GameMode;
        my_player.SetData(gameMain, myUser);
        // Without an enemy user, enemy_player keeps the values it had before.
        if (enemyUser != null)
            enemy_player.SetData(gameMain, enemyUser);
    }

    public sealed class Player
    {
        /// <summary>
        /// Must match the number of entries in hands, which both loops index with it.
        /// </summary>
        private const int HandSize = 4;

        public long userId;
        public float mana;
        public int hr_royalty;
        public int hr_skillpoint;
        public Card hr_card = new();
        public Card[] hands = { new(), new(), new(), new() };
        public Card next_card = new();
        public Card extra_card = new();
        public int alive_maintower_count;
        public int alive_subtower_count;

        /// <summary>
        /// Replaces the hand cards with empty ones and resets mana and royalty. The other fields
        /// keep their values until SetData overwrites them.
        /// </summary>
        public void Initilize()
        {
            for (int i = 0; i < HandSize; i++)
                hands[i] = new Card();
            mana = 0f;
            hr_royalty = 0;
        }

        public void SetData(GameMain gameMain, GameUser user)
        {
            userId = user.UserId;
            // This is CostGauge, whereas AvailableActions tests costs against GetAvailableCost, so
            // use the action list to decide what is affordable.
            mana = user.CostGauge;
            hr_royalty = user.Royalty;
            hr_skillpoint = user.SkillPoint;
            GameCardDataManager? cards = gameMain.GetGameCardDataMgr(user.UserId);
            // If the user has no card manager, null is passed on and each card becomes 0 with
            // level 0.
            hr_card.SetData(cards?.heraldCard);
            next_card.SetData(cards?.nextCardSlot?.cardData);
            extra_card.SetData(cards?.extraCard);
            // Slot i of the hand stays entry i here. An empty slot shows up as card id 0 and
            // doesn't move the later cards forward.
            for (int i = 0; i < HandSize; i++)
                hands[i].SetData(cards?.handCardArray[i]);
            gameMain.UnitManager_.GetTowerCount(user.Team, out alive_maintower_count, out alive_subtower_count);
        }
    }

    public sealed class Card
    {
        public int cardId;
        public int cardLevel;

        public void Clear() => SetData(null);

        /// <summary>
        /// A null card is written as id 0 and level 0, so a reused object can't keep showing a card
        /// that has left its slot.
        /// </summary>
        public void SetData(BaseGameCardData? card)
        {
            cardId = card?.CardId ?? 0;
            cardLevel = card?.Level ?? 0;
        }
    }

    public sealed class Unit
    {
        public int entityid;
        public int unitid;
        public int unitGroupid;
        public int level;
        public int hp;
        public int max_hp;
        public long owner_userid;
        public int team;
        public int positionIndex;
        public float dirx;
        public float dirz;
        public float x;
        public float z;
        public float radius;
        public int target_entityid;
        public int fsm_state;
        public List<Buff> buffList = new();

        public void SetData(K.Logic.Unit unit)
        {
            entityid = unit.EntityId;
            unitid = unit.UnitId;
            unitGroupid = unit.UnitProp.UNIT_GROUP_ID;
            level = unit.level;
            hp = unit.Status.Hp;
            max_hp = unit.Status.MaxHp;
            owner_userid = unit.OwnerUserId;
            team = (int)unit.Team;
            // Uses the same numbering as the cells in AvailableAction.dragablePositions, so both
            // can be compared directly: with depth 32, x 3 and z 5 give 3 * 32 + 5 = 101.
            positionIndex = Helper.GetPositionIndex(unit);
            dirx = unit.Forward.x;
            dirz = unit.Forward.z;
            x = unit.Position.x;
            z = unit.Position.z;
            radius = unit.Radius;
            // Without a target, -1 is stored instead of whatever id the unit still has.
            target_entityid = unit.HasTarget() ? unit.TargetEntityId : -1;
            fsm_state = (int)(unit.Fsm.CurState?.stateEnum ?? enumUnitState.None);
            // The entry comes from the pool with the buffs of its last unit, which must go before
            // new ones are added.
            buffList.Clear();
            OrderedDictionary<int, BuffState> buffs = unit.BuffCtrl.BuffTable;
            for (int i = 0; i < buffs.Count; i++)
            {
                BuffState state = buffs.GetAt(i).Value;
                // Inactive buffs are left out, so a position in buffList is not a position in
                // BuffTable.
                if (!state.IsActive)
                    continue;
                Buff buff = new();
                buff.SetData(state);
                buffList.Add(buff);
            }
        }
    }

    public sealed class Buff
    {
        public int abilityType;
        public int abilityBuffType;
        public float remainTime;
        public float value1;
        public float value2;
        public float value3;

        public void SetData(BuffState state)
        {
            abilityType = (int)state.AbilityType;
            abilityBuffType = (int)state.AbilityBuffType;
            remainTime = state.RemainTime;
            value1 = state.Value1;
            value2 = state.Value2;
            value3 = state.Value3;
        }
    }
}
