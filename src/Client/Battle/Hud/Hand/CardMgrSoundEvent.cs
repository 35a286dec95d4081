namespace RuneClash.Battle;

public sealed partial class GameCardManager
{
    /// <summary>Events of the hand that can play a sound.</summary>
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

        /// <summary>The player tried something that isn't possible now.</summary>
        Refused = 31,

        /// <summary>
        /// A card was let go outside of the hand and goes back, for example because the touch was interrupted. If it can't be played at that
        /// place, the event is <see cref="Refused"/> instead.
        /// </summary>
        CardHome = 32,
    }

    /// <summary>The sound of one event.</summary>
    [Authored]
    public sealed class CardMgrSoundEvent
    {
        public enumSoundEvent soundEventType;
        public SoundClip? audioClip;
        public enumSoundChannel channel;
        public float volume = 1;
        public float pitch = 1;

        /// <summary>Plays only once in a battle.</summary>
        public bool justOnce;

        /// <summary>Not played in replays and for spectators of online battles.</summary>
        public bool onlyMyControlPlay;

        private bool cachePlayed;

        public bool isCanPlayed(bool isWatching) => !(justOnce && cachePlayed) && !(onlyMyControlPlay && isWatching);

        public void ClearCache() => cachePlayed = false;

        public void SetPlayed() => cachePlayed = true;

        public bool GetPlayed() => cachePlayed;
    }
}
