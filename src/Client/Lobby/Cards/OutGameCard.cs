using K.Utils;
using RuneClash.Battle;

namespace RuneClash.Lobby;

/// <summary>
/// One card as all screens out of battle show it: its face, and what it is to the player. It may be his or not, new, ready to rise,
/// stronger than his rank allows, or wrong for the deck. Rows of long lists are given ever new cards.
/// </summary>
public class OutGameCard : BaseGameCard
{
    /// <summary>In the layout that all small cards use.</summary>
    public SceneObject? face;

    public UILabel? nameLabel;
    public GUIGauge? Gauge;

    /// <summary>New; wrong for the deck's Herald.</summary>
    public SceneObject? badgeObj;
    public SceneObject? changeEquip;

    /// <summary>Not the player's: his rank is too low, or he has had no luck yet.</summary>
    public SceneObject? RankLockRoot;
    public SceneObject? NotOwnRoot;

    public UILabel? lbl_Rank;
    public GrayButtonController? gray;

    /// <summary>What a tap does.</summary>
    public Action<OutGameCardData?>? m_CustomClick;

    protected enumPrevUIType prevUI { get; private set; }

    /// <summary>The best rank the player has had, and the one that limits levels.</summary>
    protected int topRank { get; private set; } = 1;

    protected int curRank { get; private set; } = 1;

    public OutGameCardData? outGameCardData => baseGameCardData as OutGameCardData;

    private bool IsOwn => outGameCardData is { state: CardDataState.Own };

    /// <summary>The book tells of cards, not of the player's copies; borrowed cards have none.</summary>
    private bool IsShowGauge => prevUI is not (enumPrevUIType.draft or enumPrevUIType.sealeddeck or enumPrevUIType.cardbook);

    private bool IsShowBadgeMode => prevUI is not (enumPrevUIType.sealeddeck or enumPrevUIType.draft or enumPrevUIType.deckselector);

    /// <summary>The player's own card, with the levels that his rank allows.</summary>
    public void SetOutGameBaseData(enumPrevUIType prevUI, OutGameCardData? data) =>
        SetOutGameBaseData(prevUI, MainSystem.userData.TopRank, MainSystem.userData.rankID, data);

    /// <param name="data">None: an empty place.</param>
    public void SetOutGameBaseData(enumPrevUIType prevUI, int topRank, int curRank, OutGameCardData? data)
    {
        (this.prevUI, this.topRank, this.curRank) = (prevUI, topRank, curRank);
        SetBaseData(data, false);
        Show(data != null);
    }

    /// <param name="isShown">False leaves the place bare.</param>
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
        // a Herald is as strong as his player's rank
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

    /// <summary>New until the player has looked at it; the window that lists it remembers what was new when it opened.</summary>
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
