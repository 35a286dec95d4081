using System.Text;

namespace RuneClash.Battle;

public partial class GameCard
{
    private const enumCardLockFlag Untouchable = enumCardLockFlag.Init | enumCardLockFlag.Draw;

    private enumCardLockFlag cardLockFlag;

    public bool CardLock => cardLockFlag != enumCardLockFlag.None;

    /// <summary>The card was dragged out of the hand in this touch, so it can't transform any more.</summary>
    public bool KickerLock { get; private set; }

    public virtual void SetCardLock(enumCardLockFlag flags)
    {
        cardLockFlag = flags;
        if (ContainCardLock(Untouchable))
            CardColliderActive(false);
    }

    /// <returns>false when one of the flags was set already. Then nothing is changed.</returns>
    public virtual bool AddCardLock(enumCardLockFlag flags)
    {
        if (ContainCardLock(flags))
            return false;
        SetCardLock(cardLockFlag | flags);
        return true;
    }

    /// <returns>false when none of the flags was set.</returns>
    public virtual bool RemoveCardLock(enumCardLockFlag flags)
    {
        if (!ContainCardLock(flags))
            return false;
        cardLockFlag &= ~flags;
        if (!ContainCardLock(Untouchable) && bCollider)
            CardColliderActive(true);
        return true;
    }

    /// <summary>Whether any of these flags is set.</summary>
    public bool ContainCardLock(enumCardLockFlag flags) => (cardLockFlag & flags) != 0;

    public void OnKickerLock(bool isLocked) => KickerLock = isLocked;

    /// <summary>Whether the card can't be selected. A card for which mana is missing can always be selected.</summary>
    public virtual bool IsSelectLock(bool update) => CardLock && !ContainCardLock(enumCardLockFlag.NotEnoughCost);

    public virtual bool IsDragLock() => CardLock;

    /// <summary>Whether the card can't be selected, and can't transform either.</summary>
    public virtual bool IsPressedLock() =>
        IsSelectLock(false) && (KickerLock || inGameCardData is not { } data || (!data.isCanKicker && !data.isCanPrevKicker));

    public virtual bool IsKickerLock() => KickerLock;

    public virtual bool IsDragOutLock() => inGameCardData is { } data && (!data.isCanDragOut || CardLock);

    public string GetLockDebug()
    {
        StringBuilder text = new("Lock(");
        foreach (enumCardLockFlag flag in System.Enum.GetValues<enumCardLockFlag>())
            if (flag != enumCardLockFlag.None && ContainCardLock(flag))
                text.Append(flag).Append('/');
        text.Append(')');
        if (inGameCardData is { isCanDragOut: false })
            text.Append(". isCanDragOut is false");
        return text.ToString();
    }
}
