namespace RuneClash.Battle;

/// <summary>
/// A card in the hand of a battle. It shows its <see cref="UnitCardData"/> and passes touches on to its <see cref="GameCardManager"/>. The
/// object itself takes the touches. All visible parts are children of <see cref="BaseGameCard.rootObject"/>, so that they can be hidden
/// while the card is dragged.
/// </summary>
public partial class GameCard : BaseGameCard
{
    /// <summary>The kind of card, which decides what happens when it is dropped.</summary>
    public enum CardMode
    {
        None = 0,
        Summon = 1,
        Skill = 2,

        /// <summary>A card that has transformed into its stronger form.</summary>
        Kickered = 3,
    }

    public CardMode CardMode_;

    /// <summary>Outer frame of the card. <see cref="BaseGameCard.cardRarityFrame"/> is only the inner frame here.</summary>
    public UISprite? cardRimFrame;

    /// <summary>Contains the parts that <see cref="Show"/> hides.</summary>
    public SceneObject? showRoot;

    /// <summary>
    /// Covers a card that spectators must not see yet. null for the royalty points beside the Herald's card, which use this class, too.
    /// </summary>
    public SceneObject? hideObserveRoot;

    public bool isNext;
    public bool isExtra;

    private readonly List<int> originDepths = [];
    private readonly List<int> dragDepths = [];
    private readonly List<UIWidget> uiWidgetList = [];
    private GameCardManager? parentCardManager;
    private Vec3 originPos;
    private Vec3 originScale = Vec3.One;
    private bool isDragOut;
    private bool isShow;
    protected bool isHeld;

    public GameCardManager? CardManager => parentCardManager.OrNone();

    public bool IS_DRAG_OUT => isDragOut;

    /// <summary>Whether the player holds the card, and it is away from its place.</summary>
    public bool IsHeldAway => isHeld && Transform.LocalPosition != originPos;

    public UnitCardData? inGameCardData => baseGameCardData as UnitCardData;

    /// <summary>−1 without a card.</summary>
    public int slotUniqueId => inGameCardData?.slotUniqueId ?? -1;

    public GameUser? user => CardManager?.user;

    public long UserId => user?.UserId ?? 0;

    public bool IsMine => user is { GameMain_: { } match } && UserId == match.MainUserId;

    public bool Valid => inGameCardData != null;

    public enumTeam Team => user?.Team ?? enumTeam.Unknown;

    public override string CardFrameImage => baseGameCardData == null ? "" : CardRarity.GetCardInFrameSpriteName();

    /// <summary>Whether a battle is running and not paused. Otherwise the card ignores touches and isn't updated.</summary>
    protected bool IsInPlay => CardManager is { IsPlaying: true };

    public virtual void Init(GameCardManager manager)
    {
        InitPlace(manager);
        OffFrameSelect();
        SetOriginDepth();
        CollectTransformEffects();
        ResetTransformEffects();
        SetDragOut(false);
    }

    /// <param name="transformed">Plays the effect of a card that has just been transformed.</param>
    public void SetData(UnitCardData? data, CardMode mode = CardMode.Summon, bool transformed = false) =>
        SetData(data, 0, mode, transformed, false, true);

    public void SetEmpty() => SetData(null, 0, CardMode.None, false, false, false);

    /// <summary>
    /// Shows a card, or an empty place when <paramref name="data"/> is null. The battle updates only the widget to which the data was bound
    /// last.
    /// </summary>
    /// <param name="clone">Binds a copy of the data, so that the battle keeps updating the widget in the hand.</param>
    public virtual void SetData(UnitCardData? data, float previewUseCost, CardMode mode, bool transformed, bool clone, bool debug)
    {
        if (clone)
            data = data?.Clone();
        SetBaseData(data, debug);
        if (data != null)
        {
            data.SetUseCost(previewUseCost);
            data.SetXManaCost((int)previewUseCost);
            if (data.CardProp != null)
            {
                Refresh();
                ShowCardGray(false);
            }
            Show(data.CardProp != null);
            data.SetShowAction(Show, RefreshCostSlider);
        }
        else
        {
            Show(false);
        }
        Fill(previewCost, 0);
        Fill(kickerCard, 0);
        kickerIcon.Show(false);
        StopUIAni();
        SetCardMode(mode);
        if (transformed)
            TransformedEffectPlay();
        UpdatePreviewTransform(0);
    }

    public virtual void SetCardMode(CardMode mode) => CardMode_ = mode;

    public override void RefreshCard()
    {
        base.RefreshCard();
        Draw(cardRimFrame, CardFrameAtlas, base.CardFrameImage);
    }

    /// <summary>Shows the card, or leaves its place empty.</summary>
    public virtual void Show(bool visible)
    {
        isShow = visible;
        if (visible)
            RemoveCardLock(enumCardLockFlag.Show);
        else
            AddCardLock(enumCardLockFlag.Show);
        GameCardRefresh(visible);
        ObserveCardRefresh(visible);
    }

    public virtual void GameCardRefresh(bool visible)
    {
        showRoot.Show(visible);
        if (visible && inGameCardData == null)
            return;
        cardbackSprite.Show(!visible);
        card.Show(visible);
        costRoot.Show(visible);
        cardIconSprite.Show(visible);
        if (!visible)
        {
            labelCost.Write("");
            return;
        }
        inGameCardData!.SetXManaCostnLevel(0, Level);
        RefreshCard();
        RefreshCost();
    }

    public virtual void ObserveCardLastShow() => ObserveCardRefresh(isShow);

    /// <summary>
    /// Hides a card from spectators while they don't know it. They know the cards that the player has played while they watched, and those
    /// that he got from an ability.
    /// </summary>
    public virtual void ObserveCardRefresh(bool visible)
    {
        bool isSecret = visible && hideObserveRoot.IsAlive() && user?.GameMain_ is { IsObserve: true } && !IsExistCardUseCount();
        hideObserveRoot.Show(isSecret);
        showRoot.Show(isShow && !isSecret);
    }

    public virtual bool IsExistCardUseCount() =>
        inGameCardData is { } data && user is { } owner && owner.GameMain_.IsExistCardUseCount(owner.UserId, data.CardBaseId);

    /// <param name="isColliderContained">false switches only the visible parts, so that a touch that holds the card goes on.</param>
    public virtual void Active(bool active, bool isColliderContained)
    {
        if (isColliderContained)
        {
            Obj.SetActive(active);
            ColliderActive(active);
        }
        (rootObject.OrNone() ?? Obj).SetActive(active);
    }

    public virtual void SetDragOut(bool dragOut) => isDragOut = dragOut;

    public virtual void CardColliderActive(bool active)
    {
        if ((collider2D.OrNone() ?? Obj.Get<BoxArea>()) is { } area)
            area.Enabled = active;
    }

    public virtual void ColliderActive(bool active) => SetCollider(active);

    /// <summary>Called when the command that plays the card has been sent. Only the card of a skill sends its command here.</summary>
    public virtual void OnUseCard()
    {
        if (!IsInPlay)
            return;
        AddCardLock(enumCardLockFlag.OnUseCard);
        Show(false);
    }

    public virtual void OnKeyUp() => OnReset();

    public virtual void OnReset() => Reset();

    public virtual bool IsUseSpwanArea() => inGameCardData?.isUseSpawnArea ?? true;

    /// <summary>Called while the card of a skill is dragged over this point of the board.</summary>
    public virtual void SetDragPositionOnTerrain(K.Vector3 position) { }

    /// <summary>Called while the card is dragged over the hand, and when it is deselected.</summary>
    public virtual void OnDrag_InCardUI() { }

    /// <summary>Fills the tooltip.</summary>
    public virtual void UpdateDesc(GameCardToolTip? tooltip, float cost)
    {
        if (!tooltip.IsAlive())
            return;
        SlotLayoutProperty? layout = DB.Instance.FindSlotLayoutProperty(baseGameCardData?.CardId ?? 0);
        tooltip.SetData(OriginCardProp, CardProp, null, baseGameCardData, layout, CardMode_);
    }

    protected CardProperty? OriginCardProp => inGameCardData is { } data ? DB.Instance.FindCardProperty(data.OriginCardId) : CardProp;

    /// <summary>Stores the place of the card in the hand. `Init` of each kind of card calls it first.</summary>
    protected void InitPlace(GameCardManager manager)
    {
        // The last battle in this scene may have ended while the player held the card.
        if (parentCardManager != null)
        {
            Reset();
            OnSelectEffect(false);
            OnSelectDown();
        }
        else
        {
            // Later, the visible part may be beside its place, because it follows the card with a delay.
            originShakeRootPos = rootTransform.LocalPosition;
        }
        parentCardManager = manager;
        originPos = Transform.LocalPosition;
        originScale = Transform.LocalScale;
        InitOriginDepth();
        SelectShakeStop();
        originUpRootPos = rootUpTransform.OrNone()?.LocalPosition ?? Vec3.Zero;
        OnSelectDown();
        OffFrameCostSlider();
        fillCostAniState = uiAnimation.OrNone()?[UsableClip];
        StopUIAni();
        SetEmpty();
    }

    private void Reset()
    {
        SetOriginPos();
        SetOriginScale();
        SelectShakeStop();
        OffFrameCostSlider();
        StopUIAni();
        Fill(previewCost, 0);
        ResetTransformEffects();
        SetDragOut(false);
    }

    private static void Fill(UISprite? sprite, float amount)
    {
        if (sprite.IsAlive())
            sprite.fillAmount = amount;
    }
}
