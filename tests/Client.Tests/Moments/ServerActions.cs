/*
 * Changes accounts, teams and chat on the test server, as other players or the server itself
 * would. `Do` passes the name of a deed into the server's load context, where `DoHere` finds the
 * private method of that name and calls it with the API and the player's account. Other players
 * come from `Guest`, which creates them when first needed: Ada is the friend, Bo founds the team,
 * and Cy and Di ask to join it. Team deeds build on each other, so `Found` comes before `Ask`, and
 * `Ask` before `LetIn`. Some deeds change data directly, others run the server's commands through
 * `As` or send chat through `Speak`.
 */
extern alias home;
using home::RuneClash.HomeServer;
using RuneClash.Tests.Live;
using Data = home::K.HTTP;
using Tables = home::RuneClash.HomeServer.ServerTables;

namespace RuneClash.Tests.Moments;

/// <summary>
/// Actions that change something for the player, most of them by other players or by the server. They run in the server's load context, see
/// <see cref="ServerWorld"/>.
/// </summary>
public static class ServerActions
{
    /// <summary>
    /// Ids of goods, as `ItemOf` takes them. `Gold` is also the id of the reward in letters.
    /// </summary>
    private const int Gold = 1_100_000;
    private const int Gems = 1_100_100;
    private const int Sparks = 1_102_300;

    /// <summary>Runs the method with this name.</summary>
    public static void Do(string deed, long player) => ServerWorld.Call(typeof(ServerActions), nameof(DoHere), deed, player);

    /// <summary>
    /// Runs the whole deed inside one `api.Do`. The player's account must exist.
    /// </summary>
    public static void DoHere(string deed, long player)
    {
        GameApi api = ServerWorld.Api;
        api.Do(() =>
        {
            Account own = api.Accounts.Change(player)!;
            // Only private static methods are found, and their names must be unique, since an
            // overload makes the search ambiguous. A deed must take exactly these two parameters.
            // Callers pass names as text, so renaming a deed breaks them without an error from the
            // compiler. An exception in a deed arrives wrapped in a `TargetInvocationException`.
            typeof(ServerActions)
                .GetMethod(deed, System.Reflection.BindingFlags.Static | System.Reflection.BindingFlags.NonPublic)!
                .Invoke(null, [api, own]);
        });
    }

    /// <summary>Gives the player money, cards and other goods, and rewards that he can take.</summary>
    private static void Enrich(GameApi api, Account own)
    {
        own.user.nick = "Otto";
        own.attendance.canReceive = true;
        (own.ItemOf(Gold).count, own.ItemOf(Gems).count, own.ItemOf(Sparks).count) = (900_000, 90_000, 900);
        own.cards.ForEach(static card => card.count = 40);
        Data.PvpInfo pvp = own.pvp;
        (pvp.topRank, pvp.seasonRank, pvp.seasonTopRank) = (9, 9, 9);
        (pvp.seasonPoint, pvp.seasonTopPoint, pvp.topPoint) = (2500, 2500, 2500);
        (pvp.totalWinCount, pvp.totalPlayCount) = (60, 90);
        // Resets all quests first, so that just the first and third have a high count, whatever
        // was done before. The account needs at least three quests.
        own.quests.ForEach(static quest => quest.count = 0);
        own.quests[0].count = own.quests[2].count = 1000;
        Bag bag = new(own, api.Now);
        // Loops over a copy, because adding an icon can change `own.icons`, and a list must not
        // change while it is enumerated. For each icon, the one with the next id is given: 5 leads
        // to 6.
        foreach (Data.PlayerIcon icon in own.icons.ToArray())
            bag.Add(K.Logic.REWARD_TYPE.PLAYER_ICON, icon.id + 1, 1);
        for (int emoticon = 1; emoticon < 12; emoticon++)
            bag.Add(K.Logic.REWARD_TYPE.EMOTICON, emoticon, 1);
        bag.Add(K.Logic.REWARD_TYPE.SKIN, 1102, 1);
        bag.Add(K.Logic.REWARD_TYPE.SKIN, 1103, 1);
        // Three letters with 10, 11 and 12 gold, so they can be told apart by their amounts.
        for (int i = 0; i < 3; i++)
            Mailbox.Post(own, api.Now, Mailbox.Battle, K.Logic.REWARD_TYPE.ITEM, Gold, 10 + i);
        foreach (Data.AccumulateItems coin in own.accumulateItems)
            coin.count = 500;
    }

    private static void SendTicket(GameApi api, Account own) => new Bag(own, api.Now).Add(K.Logic.REWARD_TYPE.SELECT_TICKET, 1, 1);

    /// <summary>
    /// Sets the number instead of adding to it, so repeating the deed changes nothing.
    /// </summary>
    private static void FillBoxes(GameApi api, Account own) => own.pvp.rewardWins = 50;

    private static void GiveDay(GameApi api, Account own) => own.attendance.canReceive = own.welcome.canReceive = true;

    /// <summary>
    /// Gives the account the results of a previous season, so that it looks as if one has just
    /// ended.
    /// </summary>
    private static void EndSeason(GameApi api, Account own)
    {
        Data.PvpInfo pvp = own.pvp;
        // The key comes from the schedule that the server itself gives out, so the account and the
        // ranking agree on which season was the previous one.
        Data.RankerListResponse ranking = (Data.RankerListResponse)RankingCommands.List(As(api, own), new());
        pvp.prevSeasonKey = ranking.seasonSchedule!.prevSeasonKey;
        // With 0, the account doesn't name the previous season as one whose reward was taken.
        pvp.seasonRewardKey = 0;
        pvp.prevSeasonPlayCount = 50;
        pvp.prevSeasonPoint = 3000;
        pvp.prevSeasonTopRank = 9;
    }

    /// <summary>
    /// Moves nothing in the running mission; it only writes results for the one before. Team and
    /// member must name the same season, the current id minus 1: in season 12 both get 11. The
    /// player must be in a team.
    /// </summary>
    private static void EndMission(GameApi api, Account own)
    {
        TeamState team = api.Accounts.Teams.Change(own.teamId)!;
        Data.TeamMember member = team.Find(own.user.uid)!;
        (team.mission.prevSeasonId, team.mission.prevTotalCount) = (team.mission.seasonId - 1, 3000);
        (member.prevMissionSeasonId, member.prevContributionPoint) = (team.mission.seasonId - 1, 70);
    }

    /// <summary>
    /// Removes every letter that holds a ticket, and leaves all other letters.
    /// </summary>
    private static void BurnTickets(GameApi api, Account own) =>
        own.mail.RemoveAll(static letter => letter.rewardType == K.Logic.REWARD_TYPE.SELECT_TICKET);

    private static void Win(GameApi api, Account own) => End(api, own, 1);

    private static void Lose(GameApi api, Account own) => End(api, own, -1);

    /// <summary>
    /// Books a battle that was never played. The outcome is 1 for a win and -1 for a defeat; both
    /// count two towers, but only a win topples the main one.
    /// </summary>
    private static void End(GameApi api, Account own, int outcome)
    {
        // The deck is copied from the player's current one, so the result concerns the cards that
        // he really uses.
        K.NetworkPackets.PlayerList.Player player = new()
        {
            uid = own.user.uid,
            team = 1,
            deck = new()
            {
                hr = new() { cardBaseId = own.CurrentDeck.hrId },
                cards = [.. own.CurrentDeck.slots!.Select(static slot => new K.NetworkPackets.Card { cardBaseId = slot.cardBaseId })],
            },
        };
        Deeds deeds = new() { Towers = 2, HasToppledMain = outcome > 0 };
        // Each card of the deck counts as played three times. The indexer replaces a value, so a
        // card that occurs twice still gets 3.
        foreach (K.NetworkPackets.SimpleDeckSlot slot in own.CurrentDeck.slots!)
            deeds.Cards[slot.cardBaseId] = 3;
        BattleResults.Apply(api.Accounts, player, K.NetworkPackets.GAME_TYPE.pvp, outcome, deeds, api.Now);
    }

    /// <summary>
    /// Gets the other player with this name. Rank, gold and cards are given only to a new account;
    /// a known one keeps what earlier deeds have done to it, such as its team or friends.
    /// </summary>
    private static Account Guest(GameApi api, string name)
    {
        if (api.Accounts.Find(name) is { } known)
            return api.Accounts.Change(known.user.uid)!;
        Account guest = api.Accounts.Create(name);
        // Has to come before the lines below, which raise the counts of cards that the account
        // already holds.
        StartingAccount.Fill(guest, api.Now);
        guest.user.nick = name;
        (guest.pvp.topRank, guest.ItemOf(Gold).count) = (9, 900_000);
        guest.cards.ForEach(static card => card.count = 40);
        return guest;
    }

    /// <summary>
    /// Makes a command run as if this player had sent it, without a connection of his own.
    /// </summary>
    private static Call As(GameApi api, Account who) => new(api, api.Accounts, who, api.Now, "");

    /// <summary>
    /// Takes both sides in one go: the player invites, and Ada accepts with the tag and token from
    /// that invitation.
    /// </summary>
    private static void Befriend(GameApi api, Account own)
    {
        Account guest = Guest(api, "Ada");
        Data.FriendInviteResponse invitation = (Data.FriendInviteResponse)SocialCommands.Invite(As(api, own), new());
        SocialCommands.Accept(As(api, guest), new(invitation.tag, invitation.token));
    }

    /// <summary>A friend has a new name, picture and rank, and more points.</summary>
    private static void ChangeFriend(GameApi api, Account own)
    {
        Account friend = Guest(api, "Ada");
        (friend.user.nick, friend.user.iconId, friend.pvp.seasonRank) = ("Adelheid", 3, 7);
        // Adds to the points, so they differ again each time the deed is repeated, while name,
        // picture and rank stay the same from the second time on.
        friend.pvp.seasonPoint += 100;
        // The account is already changed; this message tells the others. Its rank 7 and icon 3 are
        // written out, so they must be changed together with the values above.
        Speak(
            api,
            friend,
            K.ChatPackets.CmdNo.BROADCAST,
            $"cmd=215&uId={friend.user.uid}&name={friend.user.nick}&rank=7&lastHrId=1101&seasonPoint={friend.pvp.seasonPoint}&playerIcon=3"
        );
    }

    /// <summary>
    /// Reports to the chat that Ada is in a battle which began a little before the server's present
    /// time. Both calls of `Guest` return the same account.
    /// </summary>
    private static void FriendFights(GameApi api, Account own) =>
        api.Chat.Play(
            Guest(api, "Ada").user.uid,
            new()
            {
                cmd = "setIngame",
                uid = Guest(api, "Ada").user.uid,
                gameId = 5,
                serverId = 1,
                modeId = (int)K.NetworkPackets.GAME_TYPE.pvp,
                timestamp = api.Now - 500,
            }
        );

    /// <summary>
    /// Replaces the list with the ids 1 to 200; earlier follows are lost.
    /// </summary>
    private static void FollowMany(GameApi api, Account own) =>
        own.follows = [.. Enumerable.Range(1, 200).Select(static number => (long)number)];

    private static void Unfriend(GameApi api, Account own) => SocialCommands.Remove(As(api, Guest(api, "Ada")), new(own.user.uid));

    /// <summary>Another player founds a team that the player can join.</summary>
    private static void Found(GameApi api, Account own)
    {
        // Cleared here, in `Ask` and in `Join`, so that a team left earlier doesn't stand in the
        // way of joining.
        own.leftTeamTime = 0;
        TeamCommands.Found(
            As(api, Guest(api, "Bo")),
            new("Kilns", isPublic: true, country: "DE", rankLimit: 0, sticker: 1, lang: 0, useGem: false)
        );
    }

    /// <summary>
    /// Books three wins in the run whose reward is still open. There must be such a run. Its id
    /// serves as the game type, and the deck and deeds stay empty because only the outcome matters
    /// here.
    /// </summary>
    private static void WinArena(GameApi api, Account own)
    {
        Data.Modes run = own.modes.Find(static run => run.rewardTimestamp == 0)!;
        for (int i = 0; i < 3; i++)
            BattleResults.Apply(
                api.Accounts,
                new()
                {
                    uid = own.user.uid,
                    team = 1,
                    deck = new(),
                },
                (K.NetworkPackets.GAME_TYPE)run.id,
                outcome: 1,
                new(),
                api.Now
            );
    }

    /// <summary>
    /// Like `WinArena`, but with three defeats.
    /// </summary>
    private static void EndArena(GameApi api, Account own)
    {
        Data.Modes run = own.modes.Find(static run => run.rewardTimestamp == 0)!;
        for (int i = 0; i < 3; i++)
            BattleResults.Apply(
                api.Accounts,
                new()
                {
                    uid = own.user.uid,
                    team = 1,
                    deck = new(),
                },
                (K.NetworkPackets.GAME_TYPE)run.id,
                outcome: -1,
                new(),
                api.Now
            );
    }

    private static void Close(GameApi api, Account own) => MemberCommands.Set(As(api, Guest(api, "Bo")), new(2, false, 0));

    /// <summary>
    /// Only places the request; the player can then answer it, for instance with `TurnAway`. He
    /// must be in a team.
    /// </summary>
    private static void AskToBeLetIn(GameApi api, Account own) => RequestCommands.Ask(As(api, Guest(api, "Cy")), new(own.teamId));

    /// <summary>
    /// The opposite direction: the player asks to join Bo's team. That team must exist, and the
    /// request stays open until `LetIn`.
    /// </summary>
    private static void Ask(GameApi api, Account own)
    {
        own.leftTeamTime = 0;
        RequestCommands.Ask(As(api, own), new(Guest(api, "Bo").teamId));
    }

    private static void SendGold(GameApi api, Account own) =>
        Mailbox.Post(own, api.Now, Mailbox.Battle, K.Logic.REWARD_TYPE.ITEM, Gold, 77);

    private static void Demote(GameApi api, Account own)
    {
        // Without a team there is nothing to take back, so the deed can be called at any time.
        if (own.teamId == 0)
            return;
        TeamState team = api.Accounts.Teams.Change(own.teamId)!;
        // Writes both ranks directly instead of using a command, so it works whoever is master at
        // the moment. Both players must be members.
        team.Find(own.user.uid)!.clearance = Tables.Rewards.Config.team_clearance_regular;
        team.Find(Guest(api, "Bo").user.uid)!.clearance = Tables.Rewards.Config.team_clearance_master;
    }

    private static void LetIn(GameApi api, Account own) => RequestCommands.Decide(As(api, Guest(api, "Bo")), new(own.user.uid, true));

    /// <summary>
    /// Does both halves at once, the request by Di and the consent by Bo, so Di is a member
    /// afterwards. Other deeds in which Di acts for the team rely on that.
    /// </summary>
    private static void Join(GameApi api, Account own)
    {
        Account guest = Guest(api, "Di");
        guest.leftTeamTime = 0;
        RequestCommands.Ask(As(api, guest), new(own.teamId));
        RequestCommands.Decide(As(api, Guest(api, "Bo")), new(guest.user.uid, true));
    }

    private static void Leave(GameApi api, Account own) => TeamCommands.Leave(As(api, Guest(api, "Di")), new(""));

    /// <summary>
    /// Takes another name each time, so that there is always a change to see: "Kilns" becomes
    /// "Lanterns", then "Candles", then "Lanterns" again.
    /// </summary>
    private static void Rename(GameApi api, Account own)
    {
        Account master = Guest(api, "Bo");
        // Filled up on each call, so that repeated renaming can't fail for lack of gems.
        master.ItemOf(Gems).count = 90_000;
        MemberCommands.Rename(
            As(api, master),
            new(api.Accounts.Teams.Find(own.teamId)!.team.name == "Lanterns" ? "Candles" : "Lanterns", 0, 0)
        );
    }

    /// <summary>
    /// Bo hands the rank of master to the player. `Resign` gives it back by the same command, and
    /// `Demote` without one.
    /// </summary>
    private static void Promote(GameApi api, Account own) =>
        MemberCommands.Promote(As(api, Guest(api, "Bo")), new("", own.user.uid, Tables.Rewards.Config.team_clearance_master));

    private static void WriteNotice(GameApi api, Account own) =>
        MemberCommands.WriteNotice(As(api, Guest(api, "Bo")), new("", "Tea at five"));

    /// <summary>A member of the team gives the player the card that he has asked for.</summary>
    private static void GiveCard(GameApi api, Account own)
    {
        Account giver = Guest(api, "Di");
        // First gives Di the cards that only the player has, so that she holds the one he has
        // asked for, whichever it is. The loop reads the player's list and adds to the giver's, so
        // the two must be different accounts.
        foreach (Data.Card card in own.cards.Where(card => !giver.cards.Exists(held => held.cardBaseId == card.cardBaseId)))
            giver.cards.Add(
                new()
                {
                    cardBaseId = card.cardBaseId,
                    level = 1,
                    count = 40,
                    state = 1,
                }
            );
        ExchangeCommands.Give(As(api, giver), new(own.user.uid));
        // The command has only changed the accounts; the chat message tells the team about the
        // gift.
        Speak(api, giver, K.ChatPackets.CmdNo.CHATMSG_TEAM_CHAT_CARDEXCHANGE, $"cmd=213&uId={own.user.uid}");
    }

    private static void AllowCardRequest(GameApi api, Account own) => own.user.nextCardRequestTime = 0;

    private static void RequestCard(GameApi api, Account own)
    {
        Account guest = Guest(api, "Di");
        // Allows Di to ask again at once, so the deed can be repeated.
        guest.user.nextCardRequestTime = 0;
        // Takes the first of the player's cards that isn't a Herald and that Di holds, too, so the
        // player is able to fulfil the request. At least one such card must exist.
        int card = own
            .cards.Find(card =>
                !(K.Logic.DB.Instance.FindCardProperty(card.cardBaseId)!.CARD_TYPE == K.Logic.enumCardType.HERALD)
                && guest.cards.Exists(held => held.cardBaseId == card.cardBaseId)
            )!
            .cardBaseId;
        ExchangeCommands.Ask(As(api, guest), new(card));
        Speak(
            api,
            guest,
            K.ChatPackets.CmdNo.CHATMSG_TEAM_CHAT_CARDEXCHANGE,
            $"cmd=212&uId={guest.user.uid}&name=Di&playerIcon=1&cardId={card}&amount=5&rank=1"
        );
    }

    /// <summary>
    /// `Speak` puts the content into JSON as it is, so a text must not contain quotation marks or
    /// backslashes. The fields are separated by `&amp;`.
    /// </summary>
    private static void Talk(GameApi api, Account own) =>
        Speak(api, Guest(api, "Di"), K.ChatPackets.CmdNo.TEAM_CHAT, "cmd=151&name=Di&rankId=1&iconId=1&msg=Good evening");

    private static void OfferMatch(GameApi api, Account own) =>
        Speak(
            api,
            Guest(api, "Di"),
            K.ChatPackets.CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH,
            $"cmd=210&uId={Guest(api, "Di").user.uid}&name=Di&rank=1&hrId=1101&playerIcon=1"
        );

    /// <summary>
    /// Names the same player as `OfferMatch`, whose offer it takes back.
    /// </summary>
    private static void WithdrawMatch(GameApi api, Account own) =>
        Speak(api, Guest(api, "Di"), K.ChatPackets.CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH, $"cmd=211&uId={Guest(api, "Di").user.uid}");

    /// <summary>
    /// Sends a chat message, as the game of that player would. The number after `cmd=` is a value of <c>ChatMsgCommander.Cmd</c>.
    /// </summary>
    private static void Speak(GameApi api, Account who, K.ChatPackets.CmdNo command, string content) =>
        typeof(ChatHall)
            .GetMethod("Hear", System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic)!
            .Invoke(api.Chat, [who, command, $$"""{"content":"{{content}}"}"""]);

    /// <summary>The player makes the founder of the team its master again.</summary>
    private static void Resign(GameApi api, Account own) =>
        MemberCommands.Promote(As(api, own), new("", Guest(api, "Bo").user.uid, Tables.Rewards.Config.team_clearance_master));

    /// <summary>
    /// Here the player himself decides, so he needs the right to do so in his team, and Cy must
    /// have asked before.
    /// </summary>
    private static void TurnAway(GameApi api, Account own) => RequestCommands.Decide(As(api, own), new(Guest(api, "Cy").user.uid, false));

    private static void BuyPass(GameApi api, Account own)
    {
        Account buyer = Guest(api, "Di");
        buyer.ItemOf(Gems).count = 90_000;
        // Brings the account up to the present time before the purchase, so that the pass is
        // bought on its current state.
        TimeGoesBy.Update(buyer, api.Now);
        PassCommands.Buy(As(api, buyer), new(0, 0));
        // The purchase alone sends nothing to the chat; this message announces that the data of a
        // member has changed.
        Speak(api, buyer, K.ChatPackets.CmdNo.NEED_TEAM_MEMBER_UPDATE, "");
    }

    /// <summary>Sends a ping to the player's game. When it arrives, all earlier messages have arrived, too.</summary>
    private static void Ping(GameApi api, Account own) =>
        typeof(ChatHall)
            .GetMethod("Send", System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic)!
            .Invoke(api.Chat, [new[] { own.user.uid }, new K.ChatPackets.Ping()]);

    /// <summary>
    /// Bo acts, so he must have the right to remove the player, who must still be in his team.
    /// </summary>
    private static void Kick(GameApi api, Account own) => MemberCommands.Kick(As(api, Guest(api, "Bo")), new("", own.user.uid));
}
