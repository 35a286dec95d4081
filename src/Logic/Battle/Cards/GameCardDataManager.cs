using System.Collections.Generic;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>
/// One player's cards: four in the hand, one that comes next, and the queue in which used cards wait for their
/// return. The hand on the screen only listens.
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

    [SameEverywhere]
    public UnitCardData? extraCard;

    [SameEverywhere]
    public Queue<int> shuffledCard_UniqueIds = new();

    [SameEverywhere]
    public int nextCardSequence;
    public bool isAutoDrawToHand = true;
    public List<int> reserveEmptyCard = [];

    /// <summary>The drawn card is in the hand, but the queue has no next one yet.</summary>
    private bool waitsForQueue;

    /// <summary>The copied card whose place another one took, and until when commands may come that still mean it.</summary>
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

    /// <summary>Lets the next card of the queue come. With an empty queue it is asked for again in the next frame.</summary>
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
    /// Draws the next card into a free place of the hand. Scripts that draw by themselves may name a card instead,
    /// which is in the hand at once.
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

    /// <summary>A command takes a while, and copied cards share one slot: it plays the one that its player saw.</summary>
    internal UnitCardData? FindFormerExtraCard(GamePacket command) =>
        command.Type_ == GamePacket.Type.ExtraSummon && command.eventTimeMs < formerExtraCard.UntilMs ? formerExtraCard.Card : null;

    /// <summary>The hand's own card that a command plays, unless it has left the hand meanwhile.</summary>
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

    /// <summary>The command's card is paid: it leaves the hand. The Herald's card stays for his return.</summary>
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

    /// <summary>The command's card was not played. If it has not left the hand meanwhile, it can be played anew and is shown there again.</summary>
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

    /// <summary>A command sent from here came too late and never runs: its card is free again.</summary>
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

    /// <summary>What was set aside for a command on its way is free again.</summary>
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

    /// <summary>A changed pace of the hand lasts for a number of next cards; the last one ends it.</summary>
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
