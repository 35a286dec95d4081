using K.NetworkPackets;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// Base of the windows in which the player edits a deck. The deck is above, the other cards are in a list below, and he drags cards from
/// one to the other. A card leaves the deck only when another one takes its slot. Subclasses provide the deck and the cards. Changes are
/// written to the slots that `Slots` returns, so these must be the slots of the deck itself.
/// </summary>
public abstract class SimpleDeckEditor : GUIWindowBase
{
    private const float dragOutTime = 0.3f;

    /// <summary>Cards whose cost is closest to this are suggested first.</summary>
    private const int GoodCost = 3;

    /// <summary>The widgets for the slots of the deck.</summary>
    public OutGameEditorCard[] deckCardArray = [];

    public UIReuseScrollView? cardListScrollView;

    /// <summary>The parent of cards while they are dragged or fly to their places. It is in front of the deck and the list.</summary>
    public Transform? dragRoot;

    public UILabel? costAvgLabel;

    /// <summary>The card of the deck's Herald, an instance of the layout `ui/common/card`.</summary>
    public SceneObject? Obj_HrCard;

    public UILabel? Label_HrName;
    public UILabel? Label_HrLevel;
    public UISprite? Spr_HrMark;
    public UISprite? guardianIcon;

    /// <summary>The text that explains how to add a card.</summary>
    public SceneObject? hint;

    /// <summary>Shown when the list is empty.</summary>
    public SceneObject? Obj_Empty;

    protected List<OutGameCardData> gameAllCardDataList = [];
    protected List<OutGameCardData> gameHrCardDataList = [];
    protected List<OutGameCardData> gameCardDataList = [];
    protected enumCardSort cardSort = enumCardSort.Color;

    /// <summary>The row of the deck's Herald in his current skin.</summary>
    protected CardProperty? hrCardProp;

    private OutGameEditorCard? selectgameCard;
    private OutGameEditorCard? hovered;

    /// <summary>
    /// The card that is being dragged. `selectgameCard` may show another one meanwhile, because the mouse wheel can scroll the list.
    /// </summary>
    private OutGameCardData? cardInHand;

    private Tweener? flight;

    /// <summary>Shows the card in its new place when its flight ends.</summary>
    private Action? landing;

    /// <summary>The deck has changes that were not saved yet.</summary>
    public bool IsModify { get; protected set; }

    protected abstract DeckBase? CurDeck { get; }

    /// <summary>The slots of the current deck. An empty slot has the card id 0.</summary>
    protected abstract SimpleDeckSlot[] Slots { get; }

    protected abstract int HeraldLevel { get; }

    /// <summary>All cards and Heralds that the player can use here.</summary>
    protected abstract IEnumerable<OutGameCardData> GetCards();

    /// <summary>The card in a slot of the deck.</summary>
    protected abstract OutGameCardData DataOf(SimpleDeckSlot slot);

    public abstract void ShowInfo(OutGameCardData data);

    /// <summary>Whether the deck's Herald can lead cards of that colour.</summary>
    protected virtual bool CanUseColor(enumCardColor color) => true;

    /// <summary>Whether the filter of the list lets the card through.</summary>
    protected virtual bool IsListed(OutGameCardData card) => true;

    /// <summary>How the cards of the list are shown. For example, those of the arena don't show how many copies the player has.</summary>
    protected virtual enumPrevUIType ListView => enumPrevUIType.deckedit;

    protected virtual enumPrevUIType DeckView => enumPrevUIType.deckedit_isdeck;

    /// <summary>Called after a drag that has brought another card into the deck.</summary>
    protected virtual void OnAfterSwitchCard() { }

    /// <summary>The deck has a Herald, and each slot has a card that he can lead.</summary>
    public bool AvailableDeck => CurDeck is { hrId: > 0 } && Array.TrueForAll(Slots, slot => slot.cardBaseId > 0 && !IsWrong(slot));

    /// <summary>The deck's Herald can't lead the card. This happens after the player has chosen another Herald.</summary>
    protected bool IsWrong(SimpleDeckSlot slot) => DB.Instance.FindCardProperty(slot.cardBaseId) is { } row && !CanUseColor(row.CARD_COLOR);

    /// <summary>Suggests cards for the empty slots. If the player accepts them, they are added and `then` runs.</summary>
    /// <returns>false if there is no empty slot, or no card for it.</returns>
    protected bool SuggestForGaps(Action then)
    {
        OutGameCardData[] fitting = [.. GoodCards().Take(Slots.Count(static slot => slot.cardBaseId == 0))];
        if (fitting.Length == 0)
            return false;
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupDeckSlotSuggest>(window =>
            window.GetUI<PopupDeckSlotSuggest>()?.Begin(fitting, ListView, Accept)
        );
        return true;

        void Accept()
        {
            Fill(fitting);
            then();
        }
    }

    /// <summary>Finds the Heralds, and the cards for the list.</summary>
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

    /// <summary>Updates everything from the current deck.</summary>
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

    /// <summary>The player has clicked an empty slot. This doesn't fill it, so `hint` jumps and explains how to add a card.</summary>
    public void EmptySlotClick()
    {
        if (hint.IsAlive())
            Motion.Jump(hint);
    }

    /// <summary>The player begins to drag a card.</summary>
    /// <returns>false if he drags another one already.</returns>
    public bool SelectCard(OutGameEditorCard card)
    {
        EndFlight();
        if (selectgameCard.IsAlive())
            return false;
        (selectgameCard, cardInHand) = (card, card.Data);
        InviteCard(true);
        // The window of a lesson can be in front of this one. It would darken the dragged card.
        if (MainSystem.GUIMgr.GetLastWindow() is { } front)
            dragRoot.OrNone()?.Obj.Get<Panel>()?.depth = front.GetMaxDepth() + 1;
        return true;
    }

    /// <summary>
    /// Highlights the card below the dragged card, if the player can drop it there. The empty slots are highlighted already.
    /// </summary>
    public void Hover(OutGameEditorCard? place)
    {
        if (place == hovered)
            return;
        hovered.OrNone()?.card.OrNone()?.OffFrameSelect();
        hovered = place != null && CanTake(place) ? place : null;
        hovered?.card.OrNone()?.OnFrameSelect();
    }

    /// <summary>
    /// Drops the dragged card on `target`, the card or empty slot below it. The card returns to its own place if `target` can't take it, or
    /// is null.
    /// </summary>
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

    /// <summary>Shows what the deck's Herald can do.</summary>
    [TrellisEventHandler]
    public abstract void HrInfo();

    public override void onClose()
    {
        EndFlight();
        selectgameCard = null;
        InviteCard(false);
        base.onClose();
    }

    /// <summary>
    /// Returns two creatures for each card of another kind, beginning with those whose cost is closest to <see cref="GoodCost"/>.
    /// </summary>
    private IEnumerable<OutGameCardData> GoodCards()
    {
        ILookup<bool, OutGameCardData> byKind = gameCardDataList
            .OrderBy(static card => System.Math.Abs((card.CardProp?.COST ?? 0) - GoodCost))
            .ToLookup(static card => card.CardType == enumCardType.CREATURE);
        Queue<OutGameCardData> creatures = new(byKind[true]);
        Queue<OutGameCardData> others = new(byKind[false]);
        while (creatures.Count > 0 || others.Count > 0)
        {
            if (creatures.TryDequeue(out OutGameCardData? first))
                yield return first;
            if (creatures.TryDequeue(out OutGameCardData? second))
                yield return second;
            if (others.TryDequeue(out OutGameCardData? other))
                yield return other;
        }
    }

    private void Fill(OutGameCardData[] cards)
    {
        int next = 0;
        foreach (SimpleDeckSlot slot in Slots)
        {
            if (slot.cardBaseId != 0 || next == cards.Length)
                continue;
            slot.cardBaseId = cards[next].OriginCardId;
            slot.level = cards[next].Level;
            next++;
        }
        IsModify = true;
        AllRefresh();
    }

    /// <summary>Highlights the empty slots while a card is being dragged.</summary>
    private void InviteCard(bool isCarried)
    {
        foreach (OutGameEditorCard place in deckCardArray)
            place.room.Show(isCarried && place.Data == null);
    }

    private bool CanTake(OutGameEditorCard target) => selectgameCard is { } held && held != target && CanTake(target, held);

    /// <summary>
    /// A slot of the deck takes any card. In the list, only a card of the deck can be dropped, and only on another card, because the two
    /// change places.
    /// </summary>
    private static bool CanTake(OutGameEditorCard target, OutGameEditorCard held) => target.isDeck || (held.isDeck && target.Data != null);

    private void SetSwitchTarget(OutGameEditorCard held, OutGameEditorCard target)
    {
        SimpleDeckSlot[] slots = Slots;
        OutGameEditorCard place = target.isDeck ? target : held;
        if (place.CardIndex >= slots.Length)
            return;
        SimpleDeckSlot slot = slots[place.CardIndex];
        int replacedCard = slot.cardBaseId;
        Vec3 dropPosition = target.Transform.Position;
        if (held.isDeck && target.isDeck)
        {
            Swap(slot, slots[held.CardIndex]);
        }
        else
        {
            OutGameCardData added = (held.isDeck ? target.Data : cardInHand)!;
            slot.cardBaseId = added.OriginCardId;
            slot.level = added.Level;
        }
        IsModify = true;
        AllRefresh();
        if (!held.isDeck || !target.isDeck)
            OnAfterSwitchCard();
        AudioManager.PlayEtc2D(EnumSoundData.card_shift);
        if (place.card.IsAlive())
            Motion.Jump(place.Obj, 1.08f);
        // the card on which the dragged one was dropped flies to its new place
        if (held.isDeck)
            Fly(held, dropPosition);
        else if (FindInList(replacedCard) is { } row)
            Fly(row, dropPosition);
    }

    private static void Swap(SimpleDeckSlot a, SimpleDeckSlot b)
    {
        (a.cardBaseId, b.cardBaseId) = (b.cardBaseId, a.cardBaseId);
        (a.level, b.level) = (b.level, a.level);
    }

    private OutGameEditorCard? FindInList(int cardId)
    {
        foreach (UIListItem item in cardListScrollView!.mList)
            if (item.Target?.Get<OutGameEditorCard>() is { } row && row.Data?.OriginCardId == cardId)
                return row;
        return null;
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

    /// <summary>Ends the flight that `Fly` has started. If the player does something else meanwhile, the flight ends early.</summary>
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
        CardPortraitProperty? portrait = DB_OutGame.Instance.FindCardPortrait(CurDeck?.hrId ?? 0, skin);
        Label_HrName.Write(portrait == null ? "" : StringTable.Get(portrait.HR_NAME));
        Label_HrLevel.Write(hrCardProp == null ? "" : CardInfo.GetHrLevelText(HeraldLevel));
        string? colorIcon = hrCardProp == null ? null : DB_OutGame.Instance.GetColorIconSpriteName(hrCardProp.CARD_COLOR);
        Pictures.Show(Spr_HrMark, "Ui_Common", colorIcon);
        string? mapIcon = hrCardProp == null ? null : CardDefineSprite.GetMapColorSpriteName(MapColorFor(hrCardProp));
        Pictures.Show(guardianIcon, "Ui_Common", mapIcon);
    }

    private enumCardColor MapColorFor(CardProperty herald) =>
        CurDeck is { mapColor: not enumCardColor.COLORLESS } chosen ? chosen.mapColor : UserData.GetDefaultMapColor_HR(herald.CARD_COLOR);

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
