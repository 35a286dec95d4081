using K.Network;

namespace K.HTTP;

// Base classes of the replies, and the rewards that replies contain.

public partial class Response
{
    protected static UserData Player => MainSystem.userData;

    /// <summary>Stores on how many days in a row the player was active.</summary>
    protected void CountLogins() => Player.UpdateContinuousLogin(_fq7);

    /// <summary>
    /// Sends friends and team members the player's name, portrait, rank, rank points and team, and the Herald of his current deck.
    /// </summary>
    protected static void TellFriends()
    {
        if (TcpClients.WasCreated)
            TcpClients.Instance.chat.Send_FriendInfoUpdate();
    }

    /// <summary>Stores the player's team from a reply. If its tag or name has changed, tells his friends and his team.</summary>
    protected static void TakeTeam(Team? team)
    {
        (string Tag, string Name) before = (Player.PlayerTeamTag, Player.PlayerTeamName);
        Player.UpdateTeam(team);
        if ((Player.PlayerTeamTag, Player.PlayerTeamName) != before)
            TellFriends();
    }
}

public partial class UserResponse
{
    public override void process(string serverResponse)
    {
        if (user != null)
            Player.Parse_ResponseUser(user);
    }
}

public partial class RewardResponse
{
    // What the player has gained or lost by this reply. Each `count` is the change, not the total.

    public List<Card>? modifyCards { get; protected set; }

    public List<Item>? modifyItems { get; protected set; }

    public List<ChargedItems>? modifyChargedItems { get; protected set; }

    public List<AccumulateItems>? modifyAccumulateItems { get; protected set; }

    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        modifyCards = Player.Parse_ResponseCardWithReturn(cards);
        modifyItems = Player.Parse_ResponseItemWithReturn(items, true);
        modifyChargedItems = Player.Parse_ResponseChargedItem(chargedItems, _now, true);
        Player.SetEmoticon(emoticons);
        Player.Parse_Skins(skins);
        // the server may already have put the new skin on its Herald
        foreach (Skin costume in skins ?? [])
            Player.Parse_HeraldSkin(Array.Find(cards ?? [], card => card?.skinId > 0 && card.skinId == costume?.skinId));
        Player.SetPlayerIcon(icons);
        modifyAccumulateItems = Player.UpdateAccumulateItemsWithReturn(accumulateItems);
        K.Utils.CommonReward.SetGoodsIsNew(this, goods);
        K.Utils.CommonReward.SetGoodsIsNew(this, goodsList);
        Player.Parse_ResponseQuest(quests, _now, false);
        Player.Parse_ResponseMessage(messages);
        foreach (SimpleDeck deck in decks ?? [])
            Player.SetDeckByDeckNo(deck.deckNo, deck);
        CountLogins();
    }
}

public partial class SequenceResponse
{
    private bool complete = true;

    /// <summary>False delays the next request until the player has seen what this reply brought.</summary>
    public void SetComplete(bool value) => complete = value;

    public override bool IsComplete() => complete;
}

public partial class BaseEndResponse
{
    public override void process(string serverResponse)
    {
        Player.isNoticeRankChange = false;
        MainSystem.HrMasteryManager_.SetPrevHr(Player.Parse_ResponseHrMasteryWithReturn(cards));
        Player.Parse_ResponseRanking(prevRanking, newRanking);
        replayHeader?.PostProcess();
        Player.UpdateReplayHeader(replayHeader);
        Player.TakePvpResult(pvp);
        modifyCards = Player.Parse_ResponseCardWithReturn(cards);
        Player.Before_ParseItem(items);
        Player.SetLumenPass(lumenPass, eventSparkBonusRate, eventSparkDailyMaxUp, _now);
        bool isKnown = user is { uid: > 0 };
        if (isKnown)
            Player.Parse_ResponseUser(user);
        modifyItems = Player.Parse_ResponseItemWithReturn(items, true);
        Player.Parse_ResponseQuestAndPrevSave(quests, _now);
        Player.SetEventList(eventChanged, eventList);
        Player.Parse_ResponseMessage(messages);
        if (isKnown)
            AddPoints(modifyItems);
        Player.SetLastHrInfo();
        TellFriends();
    }

    /// <summary>
    /// Adds the changes in rank points and pass points to the changed items, if they are missing there. The result screen reads the rank
    /// points from this list.
    /// </summary>
    private static void AddPoints(List<Item> changes)
    {
        if (changes.All(static item => item.itemId != UserData.RankPointItemId))
            changes.Add(new Item { itemId = UserData.RankPointItemId, count = Player.matchPoint - Player.matchPoint_pre });
        int spark = Player.CurrentLumenPass.GetPoint();
        int before = Player.cachedLumenPassPoint;
        if (spark != before && changes.All(static item => item.itemId != UserData.PassPointItemId))
            changes.Add(new Item { itemId = UserData.PassPointItemId, count = spark - before });
    }
}

public partial class Reward
{
    public bool IsActive() => type != Logic.REWARD_TYPE.NONE && id > 0;

    /// <summary>
    /// The player could not keep all of this reward, for example because he owned it already, and got something else instead.
    /// </summary>
    public bool IsOverlap() => addId > 0;

    public static Reward operator +(Reward a, Reward b) =>
        new()
        {
            type = a.type != 0 ? a.type : b.type,
            id = a.id != 0 ? a.id : b.id,
            amount = a.amount + b.amount,
            receive = a.receive + b.receive,
            addType = a.addType != 0 ? a.addType : b.addType,
            addId = a.addId != 0 ? a.addId : b.addId,
            addAmount = a.addAmount + b.addAmount,
            checkAlreadyOwn = a.checkAlreadyOwn || b.checkAlreadyOwn,
            isNew = a.isNew || b.isNew,
        };
}
