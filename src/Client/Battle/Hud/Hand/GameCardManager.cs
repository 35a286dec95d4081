using System.Collections;

namespace RuneClash.Battle;

/// <summary>
/// Shows one player's hand. The battle logic decides which card lies where, what it costs and whether it is played. The hand follows the
/// events of <see cref="GameCardDataManager"/> and turns touches into commands. While a dragged card is within the <see cref="BoxArea"/> of
/// this object, it counts as still in the hand.
/// </summary>
public sealed partial class GameCardManager : Component
{
    /// <summary>
    /// At least this many card widgets are created, and at most this many are shown. All hands have four places at present, so the fifth
    /// widget stays hidden.
    /// </summary>
    private const int handCount_withWildCard = 5;

    // Set by the layout. Any of these may be missing.
    public Blueprint? handCardTemplate;
    public Grid? handGrid;
    public GameCard?[] nextCardUIArray = [];
    public UILabel? nextCardDelay;
    public GameExtraCard? extraCardUI;
    public GameHeraldCard? heraldCardUI;

    // the pips above the Herald's card: one for each further time that he can be summoned
    public GameHeraldCard?[] heraldCardUIStock = [];
    public GameHeraldCard? heraldSkillCardUI;

    // pips for the skill's card. They are never shown: `SkillPoints` shows the skill points.
    public GameHeraldCard?[] heraldSkillCardUIStock = [];
    public SceneObject?[] handRoot = [];
    public SceneObject?[] heraldRoot = [];
    public SceneObject?[] heraldSkillRoot = [];
    public GameCardToolTip? tooltip;
    public SceneObject? dragZoneUIObj;
    public SceneObject? bottom_center;
    public UISprite? hrTypeIcon;
    public SceneObject? costEffect;
    public float costEffectTime = 1;
    public Transform? costEffectPos;
    public ClipPlayer? hrCardGainEffectLabel;
    public Tweener?[] ExtraTweener = [];
    public Tweener?[] DeckTweener = [];
    public List<ColorObjectsContainor> runeclashColorObjectsContainor = [];
    public List<ColorObjectsContainor> extraTimeColorObjectsContainor = [];
    public InGameDelayUIGroup? replayBtnGroup;
    public List<CardMgrSoundEvent> cardMgrSoundEventList = [];

    /// <summary>Shows what dragged and dropped cards would summon. Created in `Init` when the layout has none.</summary>
    public GamePreviewManager? previewMan;

    /// <summary>
    /// At the beginning of the battle, the Herald's pips appear one after the other, and then his card. This is the time between two of
    /// them in seconds.
    /// </summary>
    public float hrCardEachDelay = 0.4f;

    /// <summary>Scale that a card gets when it is selected.</summary>
    public float initDragScale = 1.3f;

    private GameCardDataManager? cardDataManger;
    private GameHandCard?[] cardUIList = [];
    private float costEffectTick;
    private Routine? gainRoutine;
    private TutorialCardPreview? previewCard;
    private SceneCamera? mainCamera;

    public enumCardColor HrColor { get; private set; }

    public enumTeam TEAM => cardDataManger?.TEAM ?? enumTeam.Unknown;

    public GameUser? user => cardDataManger?.user;

    public GameUser? otherUser => cardDataManger?.otherUser;

    public Unit? HR_Unit => user?.HrUnit;

    public Unit? otherHR_Unit => otherUser?.HrUnit;

    /// <summary>Whether a battle is running and not paused, be it played or watched.</summary>
    public bool IsPlaying =>
        Match is { Simulator_.IsUpdatePaused: false, IsGameOver: false } && (SceneGame.Instance is not { } scene || scene.IsPlayingGame);

    public TutorialCardPreview? PreviewCard
    {
        get
        {
            if (!previewCard.IsAlive() && SceneGame.Instance?.inGameUI.OrNone()?.cardPreview.OrNone() is { } found)
            {
                previewCard = found;
                found.Init();
            }
            return previewCard.OrNone();
        }
    }

    public int selectedCardPreviewCost => selectGameCard?.inGameCardData?.DisplayCost ?? 0;

    /// <summary>Mana that the gauge marks as the cost of the selected card.</summary>
    public float selectedCardPreviewPressCost =>
        selectGameCard?.inGameCardData switch
        {
            null => 0,
            { isCanXMana: true } data => data.PreviewUseCost,
            var data => data.DisplayCost,
        };

    public bool IsCanUseHrCard => hrCardMode == GameCard.CardMode.Summon && user is { Royalty: > 0 };

    private GameMain? Match => user?.gameMain_;

    private bool IsTutorialWithConfig => Match is { IsTutorial: true, TutorialConfig: not null };

    /// <summary>Binds the hand to the player whose cards it shows. Only <paramref name="cards"/> is used.</summary>
    public void Init(GameCardDataManager cards, int heroCardId, int heroSkinId, int heroLevel, int otherHeroCardId, int otherHeroLevel)
    {
        Reset();
        tooltipTime = DB.Instance.ConfigData.TOOLTIP_PRESSTIME;
        mainCamera = SceneGame.Instance?.mainCamera;
        bottom_center.Show(true);
        cardDataManger = cards;
        SetPreviewCard(false);
        SetShowDragUIZone(false);
        if (Match is { } match)
        {
            nodes = match.NodeContainor_.mapNode;
            mapWidth = match.NodeContainor_.width - 1;
            mapDepth = match.NodeContainor_.depth - 1;
        }
        Listen(cards);
        ShowRoots();
        MakeHand(cards);
        CloseExtraSlot();
        BindCards(cards);

        HrColor = cards.user?.Deck.HeraldCard?.CardProp?.CARD_COLOR ?? enumCardColor.COLORLESS;
        if (hrTypeIcon.IsAlive())
            hrTypeIcon.spriteName = K.Utils.CardDefineSprite.GetMapColorSpriteName(HrColor);
        InitToolTip();
        tooltip.OrNone()?.SetData(null, null, null, null, null, GameCard.CardMode.None);
        nextCardDelay.Write("");

        if (previewMan.IsAlive())
            previewMan.Reset();
        else
            previewMan = Obj.Add<GamePreviewManager>();
        previewMan.Init(user?.UserId ?? 0);
        CostGainEffectOff();
        foreach (ColorObjectsContainor containor in runeclashColorObjectsContainor)
            containor.InitColorContainor(HrColor);
        foreach (ColorObjectsContainor containor in extraTimeColorObjectsContainor)
            containor.InitColorContainor(HrColor);
    }

    /// <summary>Called once in each drawn frame, before the battle itself advances.</summary>
    public void Update_SceneGame(float seconds) => AdvanceDraws(seconds);

    public void Clear()
    {
        node = null;
        nodes = null;
    }

    public void RuneclashTimeEvent()
    {
        foreach (ColorObjectsContainor containor in runeclashColorObjectsContainor)
            containor.CheckColorContainor(HrColor);
    }

    public void ExtraTimeEvent()
    {
        foreach (ColorObjectsContainor containor in extraTimeColorObjectsContainor)
            containor.CheckColorContainor(HrColor);
    }

    /// <summary>
    /// Plays the effect for gained mana. An <see cref="EffectComponent"/> can call this when it arrives at the mana gauge, but none does so
    /// at present.
    /// </summary>
    public void OnCostGainEffect()
    {
        CostGainEffectOff();
        costEffect.Show(true);
        costEffectTick = costEffectTime;
    }

    /// <summary>Plays the effect of a royalty point that the player has gained.</summary>
    /// <param name="delay">Seconds to wait before the effect.</param>
    public void OnHRCardGainEffect(float delay)
    {
        EndRoutine(gainRoutine);
        gainRoutine = Obj.Active ? RunRoutine(PlayGain(delay)) : null;
    }

    public void OnAfter_ConsumeSkillPoint(SkillProperty? skill)
    {
        if (skill == null)
            return;
        heraldSkillCardUI.OrNone()?.RefreshSkillPoint();
        // Play the sounds of an instant skill here, because neither `OnReservedSkill` nor an animation does.
        if (HR_Unit is not { } herald || herald.UnitProp.INSTANT_HR_SKILL_ID != skill.SKILL_ID)
            return;
        CheckSoundEvent(enumSoundEvent.heraldSkillUse);
        herald.GetActor()?.SoundSkill(skill);
    }

    public Transform? GetFirstHandDeckTransform() => cardUIList.Length > 0 ? cardUIList[0].OrNone()?.Transform : null;

    /// <summary>The object of that card in the hand, or null. 0 finds the first card.</summary>
    public SceneObject? FindHandCard(int cardId) =>
        Array
            .Find(cardUIList, card => card is { Obj.Active: true, inGameCardData: { } data } && (cardId == 0 || data.CardId == cardId))
            ?.Obj;

    public Transform? GetHrCardTransform() => heraldCardUI.OrNone()?.Transform;

    /// <summary>
    /// Returns a copy of the card in its stronger form, to be shown in the hand. The deck keeps the normal form, and the command tells
    /// which form is played.
    /// </summary>
    public void ForceTransformTarget(int slotId, out UnitCardData? card)
    {
        card = user?.Deck.GetCardWithUniqueId(slotId)?.Clone();
        card?.KickerTarget();
        card?.SetEffectCost(GetGameCardInHand(slotId)?.inGameCardData?.EffectCost ?? 0);
    }

    public void ForceTransformPrev(int slotId, out UnitCardData? card)
    {
        card = user?.Deck.GetCardWithUniqueId(slotId)?.Clone();
        card?.SetEffectCost(GetGameCardInHand(slotId)?.inGameCardData?.EffectCost ?? 0);
    }

    public void CheckSoundEvent(enumSoundEvent type)
    {
        if (!Obj.Active || Match is { Simulator_.DoingSkipAhead: true })
            return;
        foreach (CardMgrSoundEvent row in cardMgrSoundEventList)
        {
            if (row.soundEventType != type || !row.isCanPlayed(Match is { IsCantControl: true }))
                continue;
            row.SetPlayed();
            if (row.audioClip.IsAlive())
                UiSound.PlaySound(row.audioClip, row.volume, row.pitch, row.channel, false, true);
        }
    }

    protected override void HookFrame()
    {
        if (costEffectTick <= 0)
            return;
        costEffectTick -= Clock.Delta;
        if (costEffectTick <= 0)
            CostGainEffectOff();
    }

    private void Reset()
    {
        foreach (GameHandCard? widget in cardUIList)
            Engine.DestroyNow(widget.OrNone()?.Obj);
        handGrid.OrNone()?.Reposition();
        cardUIList = [];
        selectGameCard = null;
        reserveGameCard = null;
        queueReplayCardPacket.Clear();
        ClearDraws();
        foreach (CardMgrSoundEvent row in cardMgrSoundEventList)
            row.ClearCache();
        foreach (ColorObjectsContainor containor in runeclashColorObjectsContainor)
            containor.ResetColorContainor();
        foreach (ColorObjectsContainor containor in extraTimeColorObjectsContainor)
            containor.ResetColorContainor();
    }

    /// <summary>Shows the parts of the hand. A tutorial can hide some of them.</summary>
    private void ShowRoots()
    {
        TutorialConfigData? config = IsTutorialWithConfig ? Match!.TutorialConfig : null;
        Show(handRoot, config == null || config.UI_CARD_HAND_UI_TOGGLE == 1);
        Show(heraldRoot, config == null || config.UI_HR_CARD_TOGGLE == 1);
        Show(heraldSkillRoot, config == null || config.UI_HR_SKILL_TOGGLE == 1);
        if (config != null)
            hrCardEachDelay = config.HR_CARD_INIT_TIME;

        static void Show(SceneObject?[] roots, bool isShown)
        {
            foreach (SceneObject? root in roots)
                root.Show(isShown);
        }
    }

    private void MakeHand(GameCardDataManager cards)
    {
        int used = cards.handSlotCount;
        int made = Math.Max(used, handCount_withWildCard);
        int shown = Math.Min(used, handCount_withWildCard);
        cardUIList = new GameHandCard?[made];
        drawCardObj = new SceneObject?[made];
        if (handCardTemplate == null || !handGrid.IsAlive())
            return;
        for (int i = 0; i < made; i++)
        {
            SceneObject widget = UiTree.Add(handGrid.Transform, handCardTemplate!);
            cardUIList[i] = widget.Get<GameHandCard>();
            cardUIList[i]?.Active(i < shown, true);
        }
        handGrid.Reposition();
    }

    private void BindCards(GameCardDataManager cards)
    {
        foreach (GameHandCard? widget in cardUIList)
        {
            if (widget == null)
                continue;
            widget.Init(this);
            widget.AddCardLock(enumCardLockFlag.Init);
            UnSelectCard(widget);
            widget.RemoveCardLock(enumCardLockFlag.Init);
        }
        foreach (GameCard? next in nextCardUIArray)
        {
            if (!next.IsAlive())
                continue;
            next.Init(this);
            next.AddCardLock(enumCardLockFlag.Init);
            next.SetData(cards.nextCardSlot?.cardData);
            next.AddCardLock(enumCardLockFlag.SetNext);
            next.ColliderActive(false);
        }
        if (extraCardUI.IsAlive())
        {
            extraCardUI.Init(this);
            extraCardUI.AddCardLock(enumCardLockFlag.Init);
            UnSelectCard(extraCardUI);
            extraCardUI.ColliderActive(false);
            extraCardUI.Active(HasCopyingCard(cards), true);
        }
        BindHerald(cards.user?.Deck.HeraldCard);
    }

    private static bool HasCopyingCard(GameCardDataManager cards) =>
        cards.user is { } owner
        && (
            owner.Deck.UnitCardList.Exists(static card => card.isExistAbility(enumAbility.COPY_CARD))
            || owner.Deck.HeraldCard?.isExistAbility(enumAbility.COPY_CARD) == true
        );

    private void CostGainEffectOff()
    {
        costEffectTick = 0;
        costEffect.Show(false);
    }

    private IEnumerator PlayGain(float delay)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        if (hrCardGainEffectLabel.IsAlive())
        {
            hrCardGainEffectLabel.Rewind();
            hrCardGainEffectLabel.Play();
        }
    }
}
