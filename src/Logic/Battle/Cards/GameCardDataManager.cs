using System.Collections.Generic;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>
/// One player's cards in a battle: the hand, the next card, and a queue of the other cards. A played card of the deck goes to the end of
/// the queue. The hand on the screen (<c>GameCardManager</c> in the client) listens to events of this class.
/// </summary>
public sealed partial class GameCardDataManager
{
    public GameMain? gameMain_;

    [SameEverywhere]
    public GameUser? user;
    public GameUser? otherUser;
    public int handSlotCount = 4;
    public int nextCardSlotCount = 1;

    [SameEverywhere]
    public UnitCardData?[] handCardArray = [];

    [SameEverywhere]
    public NextCardSlot? nextCardSlot;
    public UnitCardData? heraldCard;

    /// <summary>A card that a COPY_CARD ability has given the player in addition to the hand, or null.</summary>
    [SameEverywhere]
    public UnitCardData? extraCard;

    [SameEverywhere]
    public Queue<int> shuffledCard_UniqueIds = new();

    [SameEverywhere]
    public int nextCardSequence;
    public bool isAutoDrawToHand = true;
    public List<int> reserveEmptyCard = [];

    /// <summary>True while there is no next card, because the queue is empty.</summary>
    private bool waitsForQueue;

    /// <summary>The extra card that was replaced last. Commands with an event time before UntilMs still refer to it.</summary>
    private (UnitCardData? Card, long UntilMs) formerExtraCard;

    public enumTeam TEAM => user?.Team ?? enumTeam.Unknown;

    public void Initialize(GameMain gameMain)
    {
        gameMain_ = gameMain;
        ClearCallbacks();
    }

    public void Clear()
    {
        ClearCallbacks();
        user = null;
        otherUser = null;
        gameMain_ = null;
        System.Array.Clear(handCardArray);
        heraldCard = null;
        extraCard = null;
        nextCardSlot = null;
    }

    public void Setup(GameUser? user, GameUser? otherUser)
    {
        if (user == null || gameMain_ == null)
        {
            LogicMain.DebugLog_.LogError("[E] Setup failed.. gameuser is null");
            return;
        }
        this.user = user;
        this.otherUser = otherUser;

        nextCardSequence = 0;
        handCardArray = [];
        reserveEmptyCard.Clear();
        shuffledCard_UniqueIds.Clear();
        SetHandCardSlotCount(handSlotCount);
        nextCardSlot = new NextCardSlot();
        foreach (UnitCardData card in user.Deck.UnitCardList)
            shuffledCard_UniqueIds.Enqueue(card.slotUniqueId);
        SetNextCard();

        heraldCard = user.Deck.HeraldCard;
        extraCard = null;
        formerExtraCard = default;
        isAutoDrawToHand = !gameMain_.IsTutorial || gameMain_.TutorialConfig == null || gameMain_.TutorialConfig.INIT_AUTO_DRAW == 1;
    }

    public void SetHandCardSlotCount(int count) => System.Array.Resize(ref handCardArray, count);

    public void SetAutoDrawToHand(bool auto) => isAutoDrawToHand = auto;

    /// <summary>Called once in each frame of the simulation.</summary>
    public void OnUpdate(float deltaTime)
    {
        Watchers.Tell(onUpdate_, deltaTime);
        if (nextCardSlot == null)
            return;

        switch (nextCardSlot.OnUpdate(deltaTime))
        {
            case NextCardSlot.State.End_DrawNextToHand:
                if (!waitsForQueue)
                    PutNextCardIntoHand(nextCardSlot);
                SetNextCard();
                break;
            case NextCardSlot.State.Active when isAutoDrawToHand:
                CallDrawToHand(-1, 0, 0);
                break;
        }
    }

    /// <summary>Makes the first card of the queue the next card. If the queue is empty, this is tried again in each frame.</summary>
    public void SetNextCard()
    {
        if (user == null || nextCardSlot == null || shuffledCard_UniqueIds.Count == 0)
            return;
        waitsForQueue = false;
        int id = shuffledCard_UniqueIds.Dequeue();
        int sequence = nextCardSequence++;
        bool isStartDraw = nextCardSequence <= handSlotCount;
        nextCardSlot.SetCard(user.Deck.GetCardWithUniqueId(id), sequence > handSlotCount ? user.NextCardDelay : 0, isStartDraw);
        TellNextCard(-1, nextCardSlot.cardData, NextCardSlot.State.SetNextCard, isStartDraw);
        CountNextCardOfHandGain(user);
    }

    /// <summary>
    /// Draws the next card into a free place of the hand. If automatic drawing is off and <paramref name="cardId"/> is above 0, puts that
    /// card there at once instead. At present no caller does that.
    /// </summary>
    public void CallDrawToHand(int cardId, int emblemGroupID, int emblemGrade)
    {
        int index = GetGameCardEmptyNotReservedIndex();
        if (index < 0 || user == null || nextCardSlot == null)
            return;

        bool isStartDraw = handSlotCount >= nextCardSequence;
        if (!isAutoDrawToHand && cardId > 0)
        {
            UnitCardData card = new();
            card.SetWithCardId(user, cardId, 0);
            card.SetSlotUniqueId(user.Deck.GetLastEmptyUnitCardIdx());
            user.Deck.SetCardWithUniqueId(card.slotUniqueId, card);
            TellNextCard(index, card, NextCardSlot.State.DrawForceToHand, isStartDraw);
            PutCopyIntoHand(index, card);
            return;
        }

        reserveEmptyCard.Add(index);
        nextCardSlot.BeginDrawToHand(index);
        TellNextCard(index, nextCardSlot.cardData, NextCardSlot.State.Begin_DrawNextToHand, isStartDraw);
    }

    public int GetGameCardIndex(int slotUniqueId)
    {
        for (int i = 0; i < handCardArray.Length; i++)
        {
            if (handCardArray[i]?.slotUniqueId == slotUniqueId)
                return i;
        }
        return -1;
    }

    public int GetGameCardEmptyNotReservedIndex()
    {
        for (int i = 0; i < handCardArray.Length; i++)
        {
            if (handCardArray[i] == null && !reserveEmptyCard.Contains(i))
                return i;
        }
        return -1;
    }

    /// <summary>
    /// Returns the extra card that was replaced last if the command still refers to it, otherwise null. All extra cards share one slot, so
    /// only the command's event time tells which one it means.
    /// </summary>
    internal UnitCardData? FindFormerExtraCard(GamePacket command) =>
        command.Type_ == GamePacket.Type.ExtraSummon && command.eventTimeMs < formerExtraCard.UntilMs ? formerExtraCard.Card : null;

    /// <summary>
    /// The card in the hand that a command plays, or null if it has left the hand meanwhile. An extra card is also found for a moment after
    /// it was replaced.
    /// </summary>
    internal UnitCardData? FindCard(GamePacket command)
    {
        switch (command.Type_)
        {
            case GamePacket.Type.ExtraSummon:
                return FindFormerExtraCard(command) ?? extraCard;
            case GamePacket.Type.HrSummon:
                return heraldCard;
            default:
                int index = GetGameCardIndex(command.slotUnitqueIdOfDeck);
                return index < 0 ? null : handCardArray[index];
        }
    }

    /// <summary>
    /// Takes the card of a command out of the hand after it was paid. The Herald's card stays, because he can be summoned again.
    /// </summary>
    internal UnitCardData? Take(GamePacket command, int cost)
    {
        EndCommand(command, cost);
        UnitCardData? card = FindCard(command);
        if (command.Type_ == GamePacket.Type.ExtraSummon && card == extraCard)
            extraCard = null;
        else if (command.Type_ == GamePacket.Type.Summon && card != null)
            PutIntoCycle(card);
        return card;
    }

    /// <summary>
    /// Called when the card of a command was not played. If the card is still in the hand, it is shown there and can be played again.
    /// </summary>
    internal void Return(GamePacket command, int cost)
    {
        EndCommand(command, cost);
        switch (command.Type_)
        {
            case GamePacket.Type.ExtraSummon:
                returnExtraCard(command.slotUnitqueIdOfDeck);
                break;
            case GamePacket.Type.HrSummon:
                returnHrCard();
                break;
            default:
                returnCard(command.slotUnitqueIdOfDeck);
                break;
        }
    }

    /// <summary>
    /// Called when a command of the local player, or of an AI player on this machine, came too late to take effect. The card or skill can
    /// be used again.
    /// </summary>
    internal void OnLateCommand(GamePacket command)
    {
        if (command.Type_ != GamePacket.Type.HrSkill)
        {
            Return(command, user == null ? 0 : CardPlay.CardOf(command, user)?.ActuallyCost ?? 0);
            return;
        }
        if (heraldCard != null)
            user?.GameMain_.UserAiMgr_?.OnUsedCardFromAI(user.UserId, heraldCard.slotUniqueId);
        Watchers.Tell(user?.OnHrSkillReserveListner, false, command);
    }

    /// <summary>Releases the mana that was reserved for a command, and tells an AI player that it can use the card's slot again.</summary>
    private void EndCommand(GamePacket command, int cost)
    {
        if (user == null)
            return;
        if (command.Type_ != GamePacket.Type.HrSummon)
            user.EndPromise(command.slotUnitqueIdOfDeck, cost);
        user.GameMain_.UserAiMgr_?.OnUsedCardFromAI(user.UserId, command.slotUnitqueIdOfDeck);
    }

    private void PutIntoCycle(UnitCardData card)
    {
        handCardArray[GetGameCardIndex(card.slotUniqueId)] = null;
        if (!GameConfig.Instance.IsTransformDeckIndex(card.slotUniqueId) && !GameConfig.Instance.IsEmptyDeckIndex(card.slotUniqueId))
            shuffledCard_UniqueIds.Enqueue(card.slotUniqueId);
    }

    private void PutNextCardIntoHand(NextCardSlot slot)
    {
        reserveEmptyCard.Remove(slot.drawToHandIndex);
        if (slot.cardData != null)
            PutCopyIntoHand(slot.drawToHandIndex, slot.cardData);
        waitsForQueue = true;
    }

    private void PutCopyIntoHand(int index, UnitCardData card) => handCardArray[index] = card.Clone();

    /// <summary>
    /// A CHANGE_HANDGAIN buff changes the delay of the next cards. It can be limited to a number of cards (Value2). Counts one card, and
    /// ends the buffs whose number is used up.
    /// </summary>
    private void CountNextCardOfHandGain(GameUser user)
    {
        List<Unit> units = gameMain_!.UnitManager_.UnitList;
        bool isLeft = false;
        for (int i = 0; i < units.Count; i++)
        {
            Unit unit = units[i];
            if (unit.Team != user.Team || unit.BuffCtrl.GetActiveFirstBuff(enumAbility.CHANGE_HANDGAIN) is not { } buff)
                continue;
            if (buff.Value2 > 0)
            {
                buff.SetValue2(buff.Value2 - 1);
                if (buff.Value2 <= 0)
                    unit.BuffCtrl.RemoveBuff(enumAbility.CHANGE_HANDGAIN);
            }
            isLeft |= unit.BuffCtrl.IsActiveBuff(enumAbility.CHANGE_HANDGAIN);
        }
        if (!isLeft)
            user.SetNextCardDelayRatio(0);
    }
}
