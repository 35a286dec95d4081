/*
 * Reacts to the states of the next card and brings drawn cards into the hand. An animated draw
 * stores a copy in drawCardObj under its hand index, locks the hand card, and files a finishing
 * action in drawDoneWaitingList under the slot id of the card. AdvanceDraws counts the waiting
 * times down and runs the actions, and DrawCardDone then removes the copy and unlocks and fills
 * the hand card. While drawCardObj is empty, each index is out of range, so it needs its size
 * before the first draw.
 */
namespace RuneClash.Battle;

// A drawn card flies from the place of the next card to its place in the hand. What flies is a copy, because several cards fly at the same
// time at the beginning of the battle.
public sealed partial class GameCardManager
{
    /// <summary>What to do when a drawn card arrives, and in how many seconds that is.</summary>
    private sealed class DrawDoneAction(Action doneAction, float waitTime)
    {
        public Action doneAction { get; } = doneAction;

        /// <summary>
        /// Counts down in AdvanceDraws and can fall below zero while the battle logic is still
        /// drawing the card.
        /// </summary>
        public float waitTime { get; set; } = waitTime;
    }

    private static readonly string[] drawAnimationClipName =
    [
        "Ingame_DrawCard_01",
        "Ingame_DrawCard_02",
        "Ingame_DrawCard_03",
        "Ingame_DrawCard_04",
    ];

    /// <summary>The clips while the extra slot is open. At present they are the same.</summary>
    private static readonly string[] drawExtraAnimationClipName =
    [
        "Ingame_DrawCard_01",
        "Ingame_DrawCard_02",
        "Ingame_DrawCard_03",
        "Ingame_DrawCard_04",
    ];

    /// <summary>
    /// The key is the slotUniqueId of the card, not its index in the hand.
    /// </summary>
    private readonly Dictionary<int, DrawDoneAction> drawDoneWaitingList = [];
    private readonly List<int> doneDraws = [];
    /// <summary>
    /// One entry for each hand index; null where no copy is flying.
    /// </summary>
    private SceneObject?[] drawCardObj = [];

    /// <summary>The delay that is shown on the next card, in seconds; -1 = none.</summary>
    private float prevNextCardDelaySec;

    private GameCard? FirstNextCard => nextCardUIArray.Length > 0 ? nextCardUIArray[0].OrNone() : null;

    private void OnNextCardEvent(GameCardDataManager.NextCardData? next)
    {
        if (next == null)
        {
            Debug.LogErrorFormat("[I] GameCardManager.OnNextCardEvent : Team({0}) _nextCardData is null", TEAM);
            return;
        }
        switch (next.state)
        {
            // This state takes the animated way even when LoadActors is false, and it leaves the
            // lock and the collider of the next card alone.
            case GameCardDataManager.NextCardSlot.State.DrawForceToHand:
                SetDelayCardEvent(next.drawToHandTime, next.index, next.cardData, next.isStartDraw);
                break;
            case GameCardDataManager.NextCardSlot.State.SetNextCard:
                SetNextCardUI();
                break;
            case GameCardDataManager.NextCardSlot.State.Begin_DrawNextToHand:
                if (GameConfig.Instance.LoadActors)
                    SetDelayCardEvent(next.drawToHandTime, next.index, next.cardData, next.isStartDraw);
                else
                    SetDelayCardEventImmediately(next.index, next.cardData);
                // Takes back the lock that SetNextCardUI set, because the card now leaves the
                // place of the next card.
                FirstNextCard?.RemoveCardLock(enumCardLockFlag.SetNext);
                FirstNextCard?.ColliderActive(false);
                break;
        }
    }

    private void SetNextCardUI()
    {
        if (FirstNextCard is not { } next)
            return;
        next.Init(this);
        next.Active(true, true);
        next.SetData(cardDataManger?.nextCardSlot?.cardData);
        next.AddCardLock(enumCardLockFlag.SetNext);
        // the next card takes no touches while the one before it still flies
        next.ColliderActive(drawDoneWaitingList.Count == 0);
    }

    /// <summary>
    /// Starts the flight of one card. When the card is not among the next cards and no copy exists
    /// at this index, there is nothing to animate, so the hand is filled at once.
    /// </summary>
    private void SetDelayCardEvent(float drawTime, int index, UnitCardData? data, bool isOpening)
    {
        // without a template the hand has no cards to animate
        if (handCardTemplate == null)
            return;
        if (data == null)
        {
            Debug.LogErrorFormat(
                "[E] SetDelayCardEvent - _drawToHandTime({0}) _drawToHandIndex({1}) _nextCardData is null",
                drawTime,
                index
            );
            return;
        }
        // Only the length of drawCardObj is checked, but the same index also reads cardUIList,
        // which must therefore be at least as long.
        if (index < 0 || index >= drawCardObj.Length)
        {
            Debug.LogErrorFormat("[E] SetDelayCardEvent - Team({0}) _drawToHandIndex({1}) is out of range", TEAM, index);
            return;
        }
        int slotId = data.slotUniqueId;
        GameHandCard? hand = cardUIList[index];
        GameCard? next = GetGameCardInNext(slotId);
        // A copy that is still at this index is used again. Its clip goes back to the first pose
        // and stops, so the new flight doesn't begin in the middle of the old one.
        if (drawCardObj[index].OrNone() is { } running)
        {
            ClipPlayer? ani = running.Get<ClipPlayer>();
            ani?.Rewind();
            ani?.Sample();
            ani?.Stop();
        }
        else if (next == null)
        {
            DrawCardDone(hand, index, slotId, null);
            return;
        }
        else
        {
            // The copy gets the parent of the next card, so that the local scale taken over later
            // means the same for both.
            drawCardObj[index] = UiTree.Add(next.Transform.Parent ?? Transform, next.Obj);
        }
        DrawCardObjInit(drawCardObj[index]!, slotId);
        if (hand != null)
        {
            DrawCardObjSet(next, hand, index, slotId, drawTime, isOpening);
            return;
        }
        // Without a hand card nothing can receive the draw; this call removes the copy again and
        // reactivates the next card.
        DrawCardDone(null, index, slotId, next);
        Debug.LogErrorFormat("[E] SetDelayCardEvent - _drawToHandIndex({0}) _drawingSlotUniqueId({1}) has no card", index, slotId);
    }

    private void DrawCardObjInit(SceneObject copy, int slotId)
    {
        if (copy.Get<GameCard>() is not { } card)
        {
            copy.SetActive(true);
            return;
        }
        card.Init(this);
        // The data come from the deck by slot id, because a reused copy still carries the card of
        // the earlier draw.
        card.SetData(user?.Deck.GetCardWithUniqueId(slotId));
        card.Active(true, true);
        card.SetCollider(false);
        if (IsPlaying)
            card.CoverByCost();
    }

    /// <summary>
    /// Hides the next card, locks the hand card and lets the copy fly in their stead. DrawCardDone
    /// undoes both when the waiting time is over.
    /// </summary>
    private void DrawCardObjSet(GameCard? next, GameHandCard hand, int index, int slotId, float wait, bool isOpening)
    {
        next?.Active(false, true);
        hand.AddCardLock(enumCardLockFlag.Draw);
        SceneObject copy = drawCardObj[index]!;
        // `next` is null when a copy was reused and its card is no longer among the next cards.
        // The flight then starts from the first next card.
        if ((next ?? FirstNextCard) is { } start)
        {
            copy.Transform.Position = start.Transform.Position;
            copy.Transform.LocalScale = start.Transform.LocalScale;
        }
        if (copy.Get<ClipPlayer>() is { } ani)
        {
            string[] names = ExtraShow ? drawExtraAnimationClipName : drawAnimationClipName;
            // Index 2 plays Ingame_DrawCard_03. Index 4 is past the four names and gets the
            // default clip of the player.
            string clip = index < names.Length ? names[index] : ani.Default;
            if (ani.Play(clip))
            {
                ani.Rewind(clip);
                ani.Sample();
            }
            else
            {
                Debug.LogErrorFormat(
                    "[E] GameCardManager.DrawCardObjSet : CardMgr({0}) _drawToHandIndex({1}) drawingSlotUniqueId({2}) clipname({3})",
                    TEAM,
                    index,
                    slotId,
                    clip
                );
            }
        }
        CheckSoundEvent(isOpening ? enumSoundEvent.FirstCardDraw : enumSoundEvent.CardDraw);
        // If this slot id is already waiting, the earlier action and its remaining time stay, and
        // the new action is dropped.
        if (!drawDoneWaitingList.TryAdd(slotId, new(() => DrawCardDone(hand, index, slotId, next), wait)))
            Debug.LogErrorFormat(
                "[E] GameCardManager.DrawCardObjSet : CardMgr({0}) drawDoneWaitingList allready have _drawingSlotUniqueId({1})",
                TEAM,
                slotId
            );
    }

    /// <summary>
    /// Ends a draw, whether the card flew or not. The hand card takes what the battle holds at this
    /// index, otherwise the deck's card with this slot id; if both are missing, it is shown empty.
    /// </summary>
    private void DrawCardDone(GameHandCard? hand, int index, int slotId, GameCard? next)
    {
        if (index >= 0 && index < drawCardObj.Length)
        {
            Engine.DestroyNow(drawCardObj[index]);
            // An empty entry makes the next draw to this index create a new copy.
            drawCardObj[index] = null;
        }
        else
        {
            Debug.LogErrorFormat("[E] DrawCardDone - Team({0}) _drawToHandIndex({1}) drawCardObj is out of Range", TEAM, index);
        }
        if (hand.IsAlive())
        {
            hand.RemoveCardLock(enumCardLockFlag.Draw);
            hand.Active(true, true);
            // Read the card again: while it flew, the battle may have changed its cost, replaced it, or ended.
            if ((cardDataManger?.handCardArray.ElementAtOrDefault(index) ?? user?.Deck.GetCardWithUniqueId(slotId)) is { } card)
                hand.SetData(card);
            else
                hand.SetEmpty();
        }
        else
        {
            Debug.LogErrorFormat(
                "[I] GameCardManager DrawCardDone - Fail. _handCardUI is null. Team({0}) _drawingSlotUniqueId({1})",
                TEAM,
                slotId
            );
        }
        next.OrNone()?.Active(true, true);
    }

    /// <summary>
    /// Shows the card in the hand without animation. Used while past frames of the battle run at once, for example after a reconnect.
    /// </summary>
    private void SetDelayCardEventImmediately(int index, UnitCardData? data)
    {
        if (data == null)
            return;
        if (index < 0 || index >= cardUIList.Length)
        {
            Debug.LogErrorFormat("[E] SetDelayCardEventImmediately - Team({0}) _drawToHandIndex({1}) is out of range", TEAM, index);
            return;
        }
        // Sets neither a lock nor a waiting action, so AdvanceDraws has nothing to finish for this
        // card.
        cardUIList[index]?.SetData(data);
    }

    /// <summary>
    /// Finishes a draw when its time is over and the logic is done with it. With a wait of 0.5 and
    /// steps of 0.2 seconds, 0.3 and 0.1 remain, and the third call can finish it.
    /// </summary>
    private void AdvanceDraws(float seconds)
    {
        if (drawDoneWaitingList.Count == 0)
            return;
        foreach ((int slotId, DrawDoneAction draw) in drawDoneWaitingList)
        {
            draw.waitTime -= seconds;
            if (draw.waitTime <= 0 && !IsDrawing(slotId))
                doneDraws.Add(slotId);
        }
        // The actions run after the loop over the dictionary, since an action that added a draw
        // would invalidate that enumeration. Each entry is removed before its action runs, so the
        // action no longer counts its own card as flying.
        foreach (int slotId in doneDraws)
            if (drawDoneWaitingList.Remove(slotId, out DrawDoneAction? done))
                done.doneAction();
        doneDraws.Clear();
    }

    /// <summary>
    /// Whether the battle logic is still drawing this card. The logic can lag behind the animation, and the card can't be played before it
    /// is in the hand.
    /// </summary>
    private bool IsDrawing(int slotId) =>
        cardDataManger?.nextCardSlot is { State_: GameCardDataManager.NextCardSlot.State.Begin_DrawNextToHand, cardData: { } card }
        && card.slotUniqueId == slotId;

    /// <summary>
    /// Drops the waiting actions without running them, so hand cards keep their Draw lock and
    /// hidden next cards stay hidden. Afterwards drawCardObj has no entries, and new draws are
    /// rejected until it gets its size again.
    /// </summary>
    private void ClearDraws()
    {
        drawDoneWaitingList.Clear();
        foreach (SceneObject? copy in drawCardObj)
            Engine.DestroyNow(copy);
        drawCardObj = [];
    }

    /// <summary>
    /// Finds the next card that shows this slot id. The result is null when none does, which is
    /// normal for a card that was never shown there.
    /// </summary>
    private GameCard? GetGameCardInNext(int slotId)
    {
        foreach (GameCard? next in nextCardUIArray)
            if (next.IsAlive() && next.inGameCardData is { } data && data.slotUniqueId == slotId)
                return next;
        return null;
    }

    /// <summary>Shows how long the next card has to wait before it can be drawn.</summary>
    private void ShowNextCardDelay(GameCardDataManager cards)
    {
        if (FirstNextCard is not { } next || cards.nextCardSlot is not { } slot)
            return;
        if (slot.activeDelayTick <= 0)
        {
            // -1 means that the display is already cleared, so the clearing below runs once and
            // not on each call. The field starts at 0, so the first call without a delay clears,
            // too.
            if (prevNextCardDelaySec < 0)
                return;
            prevNextCardDelaySec = -1;
            next.OffFrameLock();
            next.OffFrameCostSlider();
            WriteDelay("");
            return;
        }
        next.OnFrameLock();
        // The slider gets the share of the delay that is left: 1.5 of 3 gives 0.5. A total of zero
        // gives 0 instead of a division by zero.
        next.OnFrameCostSlider(slot.activeDelayTime > 0 ? slot.activeDelayTick / slot.activeDelayTime : 0);
        float shown = MathF.Round(slot.activeDelayTick, 1);
        // The text is written only when the rounded tenth changes: 1.24 and 1.16 both give 1.2, so
        // the second one writes nothing.
        if (shown == prevNextCardDelaySec)
            return;
        prevNextCardDelaySec = shown;
        WriteDelay(StringTable.GetNumber("F1", shown));
    }

    private void WriteDelay(string text)
    {
        nextCardDelay.Write(text);
    }
}
