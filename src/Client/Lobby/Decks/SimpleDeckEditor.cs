using K.NetworkPackets;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// Base of the windows in which a deck is put together: the deck above, the cards for it below, and the player carries them from one
/// to the other. A card leaves the deck only when another takes its place. Subclasses say which cards there are and whose deck it is,
/// and must not keep places of the deck: each change is made in the deck itself.
/// </summary>
public abstract class SimpleDeckEditor : GUIWindowBase
{
    private const float dragOutTime = 0.3f;

    /// <summary>What the cards of a deck should cost on average.</summary>
    private const int GoodCost = 3;

    /// <summary>The places of the deck.</summary>
    public OutGameEditorCard[] deckCardArray = [];

    public UIReuseScrollView? cardListScrollView;

    /// <summary>In front of everything: where cards are carried.</summary>
    public Transform? dragRoot;

    public UILabel? costAvgLabel;

    /// <summary>Who leads the deck. The card is in the layout that all small cards use.</summary>
    public SceneObject? Obj_HrCard;

    public UILabel? Label_HrName;
    public UILabel? Label_HrLevel;
    public UISprite? Spr_HrMark;
    public UISprite? guardianIcon;

    /// <summary>Says how a card comes into the deck.</summary>
    public SceneObject? hint;

    /// <summary>Shown when there is no card to add.</summary>
    public SceneObject? Obj_Empty;

    protected List<OutGameCardData> gameAllCardDataList = [];
    protected List<OutGameCardData> gameHrCardDataList = [];
    protected List<OutGameCardData> gameCardDataList = [];
    protected enumCardSort cardSort = enumCardSort.Color;

    /// <summary>The Herald in the look that he wears.</summary>
    protected CardProperty? hrCardProp;

    private OutGameEditorCard? selectgameCard;
    private OutGameEditorCard? hovered;

    /// <summary>Its row may show another one meanwhile: the wheel turns the list under a full hand, too.</summary>
    private OutGameCardData? cardInHand;

    private Tweener? flight;
    private Action? landing;

    /// <summary>The deck differs from the one that was opened.</summary>
    public bool IsModify { get; protected set; }

    protected abstract DeckBase? CurDeck { get; }

    /// <summary>Of the current deck. A place without a card has the id 0.</summary>
    protected abstract SimpleDeckSlot[] Slots { get; }

    protected abstract int HeraldLevel { get; }

    /// <summary>All that the editor may use, Heralds too.</summary>
    protected abstract IEnumerable<OutGameCardData> GetCards();

    /// <summary>What stands in a place of the deck.</summary>
    protected abstract OutGameCardData DataOf(SimpleDeckSlot slot);

    public abstract void ShowInfo(OutGameCardData data);

    /// <summary>Whether the deck's Herald leads cards of that colour.</summary>
    protected virtual bool CanUseColor(enumCardColor color) => true;

    /// <summary>Whether the list shows it now; the player may have asked for some only.</summary>
    protected virtual bool IsListed(OutGameCardData card) => true;

    /// <summary>As what the cards are shown: those from the arena's boxes have no copies.</summary>
    protected virtual enumPrevUIType ListView => enumPrevUIType.deckedit;

    protected virtual enumPrevUIType DeckView => enumPrevUIType.deckedit_isdeck;

    /// <summary>Another card came into the deck by hand.</summary>
    protected virtual void OnAfterSwitchCard() { }

    /// <summary>Every place has a card that may stand there, and there is somebody to lead them.</summary>
    public bool AvailableDeck => CurDeck is { hrId: > 0 } && Array.TrueForAll(Slots, slot => slot.cardBaseId > 0 && !IsWrong(slot));

    /// <summary>Another Herald came, who does not lead this one.</summary>
    protected bool IsWrong(SimpleDeckSlot slot) => DB.Instance.FindCardProperty(slot.cardBaseId) is { } row && !CanUseColor(row.CARD_COLOR);

    /// <summary>Offers cards for the gaps of the deck. Once they are in, the player goes on.</summary>
    /// <returns>false: there is no gap, or nothing for it.</returns>
    protected bool SuggestForGaps(Action then)
    {
        OutGameCardData[] fitting = [.. GoodCards().Take(Slots.Count(static slot => slot.cardBaseId == 0))];
        if (fitting.Length > 0)
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupDeckSlotSuggest>(window =>
                window
                    .GetUI<PopupDeckSlotSuggest>()
                    ?.Begin(
                        fitting,
                        ListView,
                        () =>
                        {
                            Fill(fitting);
                            then();
                        }
                    )
            );
        return fitting.Length > 0;
    }

    /// <summary>Sorts the cards into those that lead, those that may join, and those in the deck already.</summary>
    protected void CardDataReresh()
    {
        gameAllCardDataList = [.. GetCards()];
        gameHrCardDataList = gameAllCardDataList.FindAll(static card => card.CardType == enumCardType.HERALD);
        gameCardDataList = gameAllCardDataList.FindAll(card =>
            card.CardType != enumCardType.HERALD
            && CanUseColor(card.CardColor)
            && !Array.Exists(Slots, slot => slot.cardBaseId == card.OriginCardId)
            && IsListed(card)
        );
        Sorter_Card.BeginSort(gameCardDataList, cardSort);
    }

    /// <summary>All that is seen, from the deck as it is.</summary>
    public virtual void AllRefresh(GUIScrollViewScrollType scroll = GUIScrollViewScrollType.Stay)
    {
        EndFlight();
        HRCardRefresh();
        CardDataReresh();
        RefreshDeckCardArray();
        ClacAvgCost();
        Obj_Empty.Show(gameCardDataList.Count == 0);
        cardListScrollView.OrNone()?.Init(gameCardDataList.Count, ChangeScrollByCard, null, scroll);
    }

    /// <summary>Nothing comes by touching the gap: the words that say how move into sight.</summary>
    public void EmptySlotClick()
    {
        if (hint.IsAlive())
            Motion.Jump(hint);
    }

    /// <summary>The player takes a card up.</summary>
    /// <returns>Whether he may.</returns>
    public bool SelectCard(OutGameEditorCard card)
    {
        EndFlight();
        if (selectgameCard.IsAlive())
            return false;
        (selectgameCard, cardInHand) = (card, card.Data);
        InviteCard(true);
        return true;
    }

    /// <summary>The place over which he holds it.</summary>
    public void Hover(OutGameEditorCard? place)
    {
        if (place == hovered)
            return;
        hovered.OrNone()?.card.OrNone()?.OffFrameSelect();
        hovered = place != null && CanTake(place) ? place : null;
        hovered?.card.OrNone()?.OnFrameSelect();
    }

    /// <summary>He lets it go, over a card or over nothing.</summary>
    public void Drop(OutGameEditorCard? target)
    {
        Hover(null);
        InviteCard(false);
        OutGameEditorCard? held = selectgameCard.OrNone();
        selectgameCard = null;
        if (held == null)
            return;
        held.card.OrNone()?.Show(held.Data != null);
        if (target != null && target != held && CanTake(target, held))
            SetSwitchTarget(held, target);
    }

    [TrellisEventHandler]
    public virtual void HrPage() { }

    /// <summary>What he who leads the deck can do.</summary>
    [TrellisEventHandler]
    public abstract void HrInfo();

    public override void onClose()
    {
        EndFlight();
        selectgameCard = null;
        InviteCard(false);
        base.onClose();
    }

    /// <summary>Two creatures for each other card, none very dear and none very cheap.</summary>
    private IEnumerable<OutGameCardData> GoodCards() =>
        gameCardDataList
            .GroupBy(static card => card.CardType == enumCardType.CREATURE)
            .SelectMany(static kind =>
                kind.OrderBy(static card => System.Math.Abs((card.CardProp?.COST ?? 0) - GoodCost))
                    .Select((card, i) => (Card: card, Turn: kind.Key ? i : (2 * i) + 1.5))
            )
            .OrderBy(static next => next.Turn)
            .Select(static next => next.Card);

    private void Fill(OutGameCardData[] cards)
    {
        int next = 0;
        foreach (SimpleDeckSlot slot in Slots)
            if (slot.cardBaseId == 0 && next < cards.Length)
                (slot.cardBaseId, slot.level) = (cards[next].OriginCardId, cards[next++].Level);
        IsModify = true;
        AllRefresh();
    }

    /// <summary>Empty places shine while a card is carried.</summary>
    private void InviteCard(bool isCarried)
    {
        foreach (OutGameEditorCard place in deckCardArray)
            place.room.Show(isCarried && place.Data == null);
    }

    private bool CanTake(OutGameEditorCard target) => selectgameCard is { } held && held != target && CanTake(target, held);

    /// <summary>A place of the deck takes any card; the list gives one for that of the deck.</summary>
    private static bool CanTake(OutGameEditorCard target, OutGameEditorCard held) => target.isDeck || held.isDeck && target.Data != null;

    private void SetSwitchTarget(OutGameEditorCard held, OutGameEditorCard target)
    {
        SimpleDeckSlot[] slots = Slots;
        OutGameEditorCard place = target.isDeck ? target : held;
        if (place.CardIndex >= slots.Length)
            return;
        SimpleDeckSlot slot = slots[place.CardIndex];
        (int Card, Vec3 From) leaving = (slot.cardBaseId, target.Transform.Position);
        if (held.isDeck && target.isDeck)
        {
            SimpleDeckSlot other = slots[held.CardIndex];
            (slot.cardBaseId, slot.level, other.cardBaseId, other.level) = (other.cardBaseId, other.level, slot.cardBaseId, slot.level);
        }
        else
        {
            OutGameCardData coming = (held.isDeck ? target.Data : cardInHand)!;
            (slot.cardBaseId, slot.level) = (coming.OriginCardId, coming.Level);
        }
        IsModify = true;
        AllRefresh();
        if (!held.isDeck || !target.isDeck)
            OnAfterSwitchCard();
        AudioManager.PlayEtc2D(EnumSoundData.card_shift);
        if (place.card.IsAlive())
            Motion.Jump(place.Obj, 1.08f);
        // whoever gave way is seen to go to his new place
        if (held.isDeck)
            Fly(held, leaving.From);
        else if (
            Array.Find([.. cardListScrollView!.mList], item => item.Target?.Get<OutGameEditorCard>()?.Data?.OriginCardId == leaving.Card) is
            { Target: { } row }
        )
            Fly(row.Get<OutGameEditorCard>()!, leaving.From);
    }

    private void Fly(OutGameEditorCard home, Vec3 from)
    {
        if (home.Data == null || !dragRoot.IsAlive())
            return;
        SceneObject copy = Engine.Copy(home.Obj, dragRoot);
        copy.Transform.Position = from;
        foreach (BoxArea area in copy.All<BoxArea>())
            area.Enabled = false;
        home.card.OrNone()?.Show(false);
        landing = () =>
        {
            Engine.Destroy(copy);
            home.card.OrNone()?.Show(home.Data != null);
        };
        flight = PositionTween.Begin(copy, dragOutTime, home.Transform.Position, true);
        flight.ease = TweenEase.Out;
        flight.onFinished.Add(EndFlight);
    }

    /// <summary>Whoever is quicker than the card need not wait for it.</summary>
    private void EndFlight()
    {
        Action? land = landing;
        (landing, flight) = (null, null);
        land?.Invoke();
    }

    private void HRCardRefresh()
    {
        int skin = CurDeck is { hrId: > 0 } deck ? GetHrSkinID(deck.hrId) : 0;
        hrCardProp = DB.Instance.FindCardProperty(DB.Instance.FindCardIDBySkin(skin, CurDeck?.hrId ?? 0));
        if (Obj_HrCard.IsAlive())
            CardPicture.Show(Obj_HrCard, hrCardProp);
        Label_HrName.Write(
            DB_OutGame.Instance.FindCardPortrait(CurDeck?.hrId ?? 0, skin) is { } portrait ? StringTable.Get(portrait.HR_NAME) : ""
        );
        Label_HrLevel.Write(hrCardProp == null ? "" : CardInfo.GetHrLevelText(HeraldLevel));
        Pictures.Show(
            Spr_HrMark,
            "Ui_Common",
            hrCardProp == null ? null : DB_OutGame.Instance.GetColorIconSpriteName(hrCardProp.CARD_COLOR)
        );
        Pictures.Show(
            guardianIcon,
            "Ui_Common",
            hrCardProp == null
                ? null
                : CardDefineSprite.GetMapColorSpriteName(
                    CurDeck is { mapColor: not enumCardColor.COLORLESS } chosen
                        ? chosen.mapColor
                        : UserData.GetDefaultMapColor_HR(hrCardProp.CARD_COLOR)
                )
        );
    }

    protected static int GetHrSkinID(int heraldId) => MainSystem.userData.GetSkinId(heraldId);

    private void RefreshDeckCardArray()
    {
        SimpleDeckSlot[] slots = Slots;
        for (int i = 0; i < deckCardArray.Length; i++)
        {
            OutGameCardData? data = i < slots.Length && slots[i].cardBaseId > 0 ? DataOf(slots[i]) : null;
            data?.SetRequireChange(IsWrong(slots[i]));
            deckCardArray[i].SetData(this, i, true);
            deckCardArray[i].card.OrNone()?.SetOutGameBaseData(DeckView, data);
        }
    }

    private void ClacAvgCost()
    {
        CardInfo.CalcAvgCost(Slots, out float average, out _);
        costAvgLabel.Write(StringTable.Get("TXT_DECKEDIT_LABEL_TOTALCOST") + StringTable.GetNumber("N1", average));
    }

    private void ChangeScrollByCard(UIListItem item, int index)
    {
        if (item.Target?.Get<OutGameEditorCard>() is not { } row)
            return;
        row.SetData(this, index, false);
        row.card.OrNone()?.SetOutGameBaseData(ListView, index < gameCardDataList.Count ? gameCardDataList[index] : null);
    }
}
