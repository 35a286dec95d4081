namespace RuneClash.Battle;

public sealed partial class GameCardManager
{
    /// <summary>When the hand is heard.</summary>
    public enum enumSoundEvent
    {
        None = 0,
        heraldCardDraw = 1,
        heraldSkillDraw = 2,
        FirstCardDraw = 3,
        CardDraw = 4,
        heraldCardPick = 11,
        heraldSkillPick = 12,
        CardPick = 13,
        heraldCardUse = 21,
        heraldSkillUse = 22,
        CardUse = 23,

        /// <summary>It can't be done.</summary>
        Refused = 31,

        /// <summary>Carried out of the hand, and back without being played.</summary>
        CardHome = 32,
    }

    /// <summary>One sound of the hand.</summary>
    [Authored]
    public sealed class CardMgrSoundEvent
    {
        public enumSoundEvent soundEventType;
        public SoundClip? audioClip;
        public enumSoundChannel channel;
        public float volume = 1;
        public float pitch = 1;

        /// <summary>Once in a battle.</summary>
        public bool justOnce;

        /// <summary>Only for a player who plays himself.</summary>
        public bool onlyMyControlPlay;

        private bool cachePlayed;

        public bool isCanPlayed(bool isWatching) => !(justOnce && cachePlayed) && !(onlyMyControlPlay && isWatching);

        public void ClearCache() => cachePlayed = false;

        public void SetPlayed() => cachePlayed = true;

        public bool GetPlayed() => cachePlayed;
    }
}
