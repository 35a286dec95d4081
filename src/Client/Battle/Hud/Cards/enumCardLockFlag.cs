namespace RuneClash.Battle;

/// <summary>Why a card of the hand can't be used.</summary>
[Flags]
public enum enumCardLockFlag
{
    None = 0,

    /// <summary>The card isn't shown, so its place is empty.</summary>
    Show = 1,

    /// <summary>The card is not ready yet, for example because the battle has not begun.</summary>
    Init = 2,

    /// <summary>Not used.</summary>
    SetLockAction = 4,

    /// <summary>It is the next card, which is not in the hand yet.</summary>
    SetNext = 8,

    /// <summary>There is no extra card to show.</summary>
    Hide = 16,

    /// <summary>The tables have no skill for the Herald.</summary>
    Error = 32,

    /// <summary>The command that plays the card was sent.</summary>
    OnUseCard = 64,
    NotEnoughRoyalty = 128,

    /// <summary>The Herald is still arriving, or has turned into a unit without a Herald's skill.</summary>
    RemainTime = 256,

    /// <summary>The Herald's skill has just begun, or it cools down.</summary>
    CoolTime = 512,
    NotEnoughSkillPoint = 1024,

    /// <summary>The card is still being dealt.</summary>
    Draw = 2048,
    NotEnoughCost = 4096,

    /// <summary>The other one of the Herald's two cards is shown.</summary>
    DiffMode = 8192,

    /// <summary>The Herald's instant skill was requested and has not been used yet.</summary>
    HRInstanceSkill = 16384,

    /// <summary>Not used.</summary>
    TutorialCardPreview = 32768,
}
