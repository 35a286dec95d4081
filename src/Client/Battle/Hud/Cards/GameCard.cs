using System;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>Why a card of the hand can't be used.</summary>
[Flags]
public enum enumCardLockFlag
{
    None = 0,
    Show = 1,
    Init = 2,
    SetLockAction = 4,
    SetNext = 8,
    Hide = 16,
    Error = 32,
    OnUseCard = 64,
    NotEnoughRoyalty = 128,
    RemainTime = 256,
    CoolTime = 512,
    NotEnoughSkillPoint = 1024,
    Draw = 2048,
    NotEnoughCost = 4096,
    DiffMode = 8192,
    HRInstanceSkill = 16384,
    TutorialCardPreview = 32768,
}

/// <summary>One card of a battle's hand.</summary>
public class GameCard : BaseGameCard
{
    /// <summary>What happens when the card is dropped.</summary>
    public enum CardMode
    {
        None = 0,
        Summon = 1,
        Skill = 2,
        Kickered = 3,
    }

    public bool isNext;
    public bool isExtra;
    public CardMode CardMode_;

    private enumCardLockFlag cardLockFlag;

    public GameCardManager? CardManager { get; private set; }

    public UnitCardData? inGameCardData => BaseCardData as UnitCardData;

    public int slotUniqueId => inGameCardData?.slotUniqueId ?? -1;

    public bool CardLock => cardLockFlag != enumCardLockFlag.None;

    public GameUser? user => CardManager?.user;

    public long UserId => user?.UserId ?? 0;

    public enumTeam Team => user?.Team ?? enumTeam.Unknown;

    public virtual void Init(GameCardManager manager) => CardManager = manager;

    public virtual void SetCardLock(enumCardLockFlag flags) => cardLockFlag = flags;
}

/// <summary>A place of the hand.</summary>
public class GameHandCard : GameCard;

/// <summary>A copied card that comes and goes.</summary>
public class GameExtraCard : GameCard;
