using System.Collections.Generic;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>
/// One player's cards: four in the hand, one that comes next, and the queue in which used cards wait for their
/// return. The hand on the screen only listens.
/// </summary>
public partial class GameCardDataManager
{
    public GameMain? gameMain_;
    public GameUser? user;
    public GameUser? otherUser;
    public int handSlotCount = 4;
    public int nextCardSlotCount = 1;
    public UnitCardData?[] handCardArray = [];
    public NextCardSlot? nextCardSlot;
    public UnitCardData? heraldCard;
    public UnitCardData? extraCard;
    public Queue<int> shuffledCard_UniqueIds = new();
    public int nextCardSequence;
    public bool isAutoDrawToHand = true;
    public List<int> reserveEmptyCard = [];

    /// <summary>The drawn card is in the hand, but the queue has no next one yet.</summary>
    private bool waitsForQueue;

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
        gameMain_.UnitManager_.AddListener_UnitCreate(OnCreateUnit);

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
        heraldCard?.SetUseAction(_ => OnUseHrCard(), _ => returnHrCard());
        extraCard = null;
        isAutoDrawToHand = !gameMain_.IsTutorial || gameMain_.TutorialConfig == null || gameMain_.TutorialConfig.INIT_AUTO_DRAW == 1;
    }

    public void SetHandCardSlotCount(int count) => System.Array.Resize(ref handCardArray, count);

    public void SetAutoDrawToHand(bool auto) => isAutoDrawToHand = auto;

    /// <summary>Called once in each frame of the simulation.</summary>
    public void OnUpdate(float deltaTime)
    {
        onUpdate_?.Invoke(deltaTime);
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

    /// <summary>A command summons a card of this player: the card it names is paid.</summary>
    public void OnCreateUnit(GameUser usedUser, GamePacket data)
    {
        if (usedUser != user)
            return;
        if (FindCard(data) is { } card)
            card.OnUsedCard(data);
        else
            ReleaseLostCard(data);
    }

    /// <summary>The card left the hand while its command was on the way; what was set aside for it is free again.</summary>
    private void ReleaseLostCard(GamePacket data)
    {
        user?.EndPromise(data.slotUnitqueIdOfDeck, 0);
        user?.GameMain_.UserAiMgr_?.OnUsedCardFromAI(user.UserId, data.slotUnitqueIdOfDeck);
    }

    /// <summary>A command sent from here came too late and never runs: its card is free again.</summary>
    internal void OnLateCommand(GamePacket data)
    {
        if (data.Type_ != GamePacket.Type.HrSkill)
        {
            if (FindCard(data) is { } card)
                card.ReleaseUnused(data);
            else
                ReleaseLostCard(data);
            return;
        }
        heraldCard?.OnUsedAICard(heraldCard.slotUniqueId);
        user?.OnHrSkillReserveListner?.Invoke(false, data);
    }

    private UnitCardData? FindCard(GamePacket data)
    {
        switch (data.Type_)
        {
            case GamePacket.Type.ExtraSummon:
                return extraCard;
            case GamePacket.Type.HrSummon:
                return heraldCard;
            default:
                int index = GetGameCardIndex(data.slotUnitqueIdOfDeck);
                return index < 0 ? null : handCardArray[index];
        }
    }

    private void PutNextCardIntoHand(NextCardSlot slot)
    {
        reserveEmptyCard.Remove(slot.drawToHandIndex);
        if (slot.cardData != null)
            PutCopyIntoHand(slot.drawToHandIndex, slot.cardData);
        waitsForQueue = true;
    }

    private void PutCopyIntoHand(int index, UnitCardData card)
    {
        UnitCardData copy = card.Clone();
        copy.SetUseAction(id => OnUseCard(id), id => returnCard(id));
        handCardArray[index] = copy;
    }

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
