namespace RuneClash.Battle;

/// <summary>Why a card of the hand can't be used.</summary>
[Flags]
public enum enumCardLockFlag
{
    None = 0,

    /// <summary>The card is face down.</summary>
    Show = 1,
    Init = 2,
    SetLockAction = 4,
    SetNext = 8,
    Hide = 16,
    Error = 32,

    /// <summary>The command that plays the card was sent.</summary>
    OnUseCard = 64,
    NotEnoughRoyalty = 128,
    RemainTime = 256,
    CoolTime = 512,
    NotEnoughSkillPoint = 1024,
    Draw = 2048,
    NotEnoughCost = 4096,

    /// <summary>The other one of the Herald's two cards is shown.</summary>
    DiffMode = 8192,
    HRInstanceSkill = 16384,
    TutorialCardPreview = 32768,
}
