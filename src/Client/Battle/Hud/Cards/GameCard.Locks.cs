using System.Text;

namespace RuneClash.Battle;

public partial class GameCard
{
    private const enumCardLockFlag Untouchable = enumCardLockFlag.Init | enumCardLockFlag.Draw;

    private enumCardLockFlag cardLockFlag;

    /// <summary>Any lock at all.</summary>
    public bool CardLock => cardLockFlag != enumCardLockFlag.None;

    /// <summary>The card has left the hand in this touch: it turns into nothing else any more.</summary>
    public bool KickerLock { get; private set; }

    public virtual void SetCardLock(enumCardLockFlag flags)
    {
        cardLockFlag = flags;
        if (ContainCardLock(Untouchable))
            CardColliderActive(false);
    }

    /// <returns>false when one of them was set already: nothing is changed then.</returns>
    public virtual bool AddCardLock(enumCardLockFlag flags)
    {
        if (ContainCardLock(flags))
            return false;
        SetCardLock(cardLockFlag | flags);
        return true;
    }

    /// <returns>false when none of them was set.</returns>
    public virtual bool RemoveCardLock(enumCardLockFlag flags)
    {
        if (!ContainCardLock(flags))
            return false;
        cardLockFlag &= ~flags;
        if (!ContainCardLock(Untouchable) && bCollider)
            CardColliderActive(true);
        return true;
    }

    /// <summary>Any of them is set.</summary>
    public bool ContainCardLock(enumCardLockFlag flags) => (cardLockFlag & flags) != 0;

    public void OnKickerLock(bool isLocked) => KickerLock = isLocked;

    /// <summary>A card that lacks only mana can still be picked up.</summary>
    public virtual bool IsSelectLock(bool update) => CardLock && !ContainCardLock(enumCardLockFlag.NotEnoughCost);

    public virtual bool IsDragLock() => CardLock;

    /// <summary>Holding the card does nothing more.</summary>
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
