using K.Utils;
using RuneClash.Battle;

namespace RuneClash.Lobby;

/// <summary>
/// A card outside of battles, with its state: missing, new, ready for an upgrade, limited by the player's rank, or wrong for the deck. Long
/// lists use the same object for other cards when the player scrolls.
/// </summary>
public class OutGameCard : BaseGameCard
{
    /// <summary>The picture of the card, in the layout `ui/common/card`.</summary>
    public SceneObject? face;

    public UILabel? nameLabel;
    public GUIGauge? Gauge;

    /// <summary>Marks a new card.</summary>
    public SceneObject? badgeObj;

    /// <summary>Marks a card that the deck's Herald can't lead.</summary>
    public SceneObject? changeEquip;

    /// <summary>Shown if the player doesn't own the card, and his highest rank is too low for it.</summary>
    public SceneObject? RankLockRoot;

    /// <summary>Shown if the player doesn't own the card, although his highest rank is high enough.</summary>
    public SceneObject? NotOwnRoot;

    public UILabel? lbl_Rank;
    public GrayButtonController? gray;

    /// <summary>Runs when the player clicks the card.</summary>
    public Action<OutGameCardData?>? m_CustomClick;

    protected enumPrevUIType prevUI { get; private set; }

    /// <summary>The highest rank that the player has reached. It unlocks cards.</summary>
    protected int topRank { get; private set; } = 1;

    /// <summary>The player's current rank. It limits the levels of cards.</summary>
    protected int curRank { get; private set; } = 1;

    public OutGameCardData? outGameCardData => baseGameCardData as OutGameCardData;

    private bool IsOwn => outGameCardData is { state: CardDataState.Own };

    /// <summary>
    /// Whether to show how many copies of the card the player has. The card book doesn't show this, and cards that the arena lends have no
    /// copies.
    /// </summary>
    private bool IsShowGauge => prevUI is not (enumPrevUIType.draft or enumPrevUIType.sealeddeck or enumPrevUIType.cardbook);

    private bool IsShowBadgeMode => prevUI is not (enumPrevUIType.sealeddeck or enumPrevUIType.draft or enumPrevUIType.deckselector);

    /// <summary>Shows a card with the ranks of the player of this computer.</summary>
    public void SetOutGameBaseData(enumPrevUIType prevUI, OutGameCardData? data) =>
        SetOutGameBaseData(prevUI, MainSystem.userData.TopRank, MainSystem.userData.rankID, data);

    /// <param name="data">null means an empty slot.</param>
    public void SetOutGameBaseData(enumPrevUIType prevUI, int topRank, int curRank, OutGameCardData? data)
    {
        this.prevUI = prevUI;
        this.topRank = topRank;
        this.curRank = curRank;
        SetBaseData(data, false);
        Show(data != null);
    }

    /// <param name="isShown">false leaves the slot empty.</param>
    public virtual void Show(bool isShown)
    {
        rootObject.Show(isShown);
        if (isShown)
            Refresh();
    }

    public override void RefreshCard()
    {
        base.RefreshCard();
        if (face.IsAlive())
            CardPicture.Show(face, CardProp);
        nameLabel.Write(CardProp?.GetCARD_NAME() ?? "");
    }

    public override void Refresh()
    {
        base.Refresh();
        OffFrameSelect();
        OffFrameLock();
        bool isHerald = CardType == enumCardType.HERALD;
        bool isOwn = IsOwn;
        int count = outGameCardData?.Count ?? 0;
        CardInfo.SetCardLevelObj(
            curRank,
            count,
            Level,
            CardProp,
            lbl_level,
            normalLevel,
            maxLevel,
            defaultLevelObj,
            configObj,
            canUpgradeObj,
            out isConfig,
            out isMax
        );
        // All Heralds of a player have the same level, so their cards don't show it.
        bool hasLevel = CardProp != null && !isHerald && prevUI != enumPrevUIType.cardbook && isOwn;
        levelRoot.Show(hasLevel);
        Gauge.Show(hasLevel && IsShowGauge);
        if (hasLevel && IsShowGauge)
            CardCopies.Show(Gauge, CardProp!, count, Level, isConfig);
        else
            canUpgradeObj.Show(false);
        CheckBadge();
        SetChangeWaitEquip(isOwn && outGameCardData is { isRequireChange: true });
        bool isLocked = CardProp is { } row && outGameCardData != null && !isOwn && topRank < row.UNLOCK_RANK;
        RankLockRoot.Show(isLocked);
        if (isLocked)
            lbl_Rank.Say("TXT_CARD_BOOK_FILTER_RANK", CardProp!.UNLOCK_RANK);
        NotOwnRoot.Show(outGameCardData != null && !isOwn && !isLocked);
        SetGray(outGameCardData != null && !isOwn);
    }

    /// <summary>Marks a new card. Uses `isCacheNew`, because `isNew` becomes false as soon as the card book opens.</summary>
    public void CheckBadge() => badgeObj.Show(IsShowBadgeMode && outGameCardData is { isCacheNew: true });

    public void SetChangeWaitEquip(bool mustGo)
    {
        changeEquip.Show(mustGo);
        if (mustGo)
            OnFrameLock();
    }

    [TrellisEventHandler]
    public virtual void OnClick() => m_CustomClick?.Invoke(outGameCardData);

    protected void SetGray(bool isGray)
    {
        if (gray.IsAlive() && gray.m_IsGray != isGray)
            gray.SetTrigger(isGray, false);
    }
}
