/*
 * Holds the records that the battle statistics are written into: one for a player, one for a unit,
 * and within a unit one for each opponent it met. They are mostly plain data that the event
 * methods of Statistics change directly. The few methods here create what is missing on demand and
 * split a unit's life into moving and fighting.
 */
using System;
using System.Collections.Generic;

namespace K.Logic.Ballance;

public sealed partial class Statistics
{
    public sealed class CardDeck
    {
        public int Card;
    }

    public sealed class UserData
    {
        public const int Win = 2;
        public const int Loss = 3;
        public const int Draw = 4;
        private const int DeckPositions = 9;

        public int PlayTime;
        /// <summary>
        /// Win, Loss or Draw once OnGameOver has run, and 0 until then.
        /// </summary>
        public int WinLoss;
        public string NickName = "";
        public int TEAM;
        public int HR;
        public int HRLevel;
        public int Map_Color;
        public int Map_Level;
        public int Card_Count;
        public int HR_Count;
        public int HRSkill_Count;
        public CardDeck[] CARD = [];

        public void Clear()
        {
            PlayTime = 0;
            WinLoss = 0;
            NickName = "";
            TEAM = 0;
            HR = 0;
            HRLevel = 0;
            Map_Color = 0;
            Map_Level = 0;
            Card_Count = 0;
            HR_Count = 0;
            HRSkill_Count = 0;
            // The slots are created by the first call and only set to 0 by later ones. CARD is
            // empty until Clear has run.
            if (CARD.Length == 0)
            {
                CARD = new CardDeck[DeckPositions];
                for (int i = 0; i < CARD.Length; i++)
                    CARD[i] = new CardDeck();
            }
            foreach (CardDeck card in CARD)
                card.Card = 0;
        }
    }

    /// <summary>
    /// Statistics of one unit. <see cref="moveTime"/> is the time from its creation to its first attack or other skill, and
    /// <see cref="combatTime"/> the rest. A skill that it uses on its creation doesn't count. Times are in milliseconds.
    /// </summary>
    public sealed class UnitData
    {
        public int entityid;
        public int unitid;
        public enumTeam team;
        public int lifeTime;
        public int moveTime;
        public int combatTime;
        public int LTD;
        /// <summary>
        /// Unit id of the killer. It stays -1 for a unit that is alive or died without an attacker.
        /// </summary>
        public int killedBy = -1;
        public List<Engage> engageList = [];
        public int createdTimeMs;
        public int etb_skillTimeMs;
        /// <summary>
        /// 0 as long as the unit has used no skill apart from those on its creation. SetLifeTime
        /// relies on this.
        /// </summary>
        public int notEtb_skillTimeMs;
        public int eid;
        public OrderedDictionary<int, Engage> engageTable = [];

        /// <summary>The damage record for an opponent. null for a new opponent when the list is full.</summary>
        public Engage? GetEngage(Unit other)
        {
            // When the lookup fails, engage is null. So this one return gives a known opponent its
            // record, and gives null to a new one once the table holds more than
            // UnitEngageMaxCount entries.
            if (engageTable.TryGetValue(other.EntityId, out Engage? engage) || engageTable.Count > UnitEngageMaxCount)
                return engage;
            engage = new Engage { entityid = other.EntityId, unitid = other.UnitId };
            engageTable.Add(other.EntityId, engage);
            return engage;
        }

        /// <summary>
        /// Example: created at 2000, first skill at 5000, now 9000. lifeTime is 7000, moveTime 3000
        /// and combatTime 4000. Without a skill, moveTime would be the whole 7000 and combatTime
        /// would not be touched. Negative spans become 0.
        /// </summary>
        public void SetLifeTime(int now)
        {
            lifeTime = Math.Max(now - createdTimeMs, 0);
            if (notEtb_skillTimeMs < 1)
            {
                moveTime = lifeTime;
                return;
            }
            combatTime = Math.Max(now - notEtb_skillTimeMs, 0);
            moveTime = Math.Max(notEtb_skillTimeMs - createdTimeMs, 0);
        }

        public sealed class Engage
        {
            public int entityid;
            public int unitid;
            public int giveDamage;
            public int getDamage;
        }
    }
}
