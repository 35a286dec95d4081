/*
 * Plays teams from the outside: scripted players sign in, change a team through Ask, and hear what
 * the server says on lines opened with Chat, Invite and Accept. Where requests alone can't set up
 * a case, Give and Server.Api.Do change the server's data directly, and Passed moves its calendar.
 * Until drops the records before the wanted one, so to show that a message was not passed on, a
 * test often sends a later one and checks that this is the next to be heard. Swap plays one
 * exchange of a card with two competing givers.
 */
using System.Diagnostics;
using System.Threading.Tasks;
using K.ChatPackets;
using K.HTTP;
using K.Infra;
using K.Logic;
using RuneClash.HomeServer.Scripted;
using Xunit.Abstractions;
using TeamJoinRequest = K.HTTP.TeamJoinRequest;

namespace RuneClash.HomeServer.Tests;

/// <summary>
/// Teams, with their chat, exchanges of cards and missions. The number after `cmd=` in a chat message is its kind, a
/// `ChatMsgCommander.Cmd`.
/// </summary>
public sealed class TeamTests(ITestOutputHelper output) : ServerTest
{
    /// <summary>Number of members in a full team.</summary>
    private const int Seats = 50;

    [Fact]
    public async Task A_team_talks_and_a_latecomer_reads_what_was_said()
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        using ScriptedClient late = SignIn("late");
        Team team = Found(host, isPublic: true);
        using ScriptedLine hostChat = host.Chat();
        // The list of members shows that the server has taken the host's line into the chat. Only
        // then does the guest join, so the news of it can't be sent before the host listens.
        await hostChat.Until<StatusList>((int)CmdNo.STATUS_LIST);
        guest.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        Assert.Equal(guest.Uid, (await hostChat.Until<MemberAdd>((int)CmdNo.MEMBER_ADD)).uid);
        using ScriptedLine guestChat = guest.Chat();
        Assert.True((await hostChat.Until<StatusUpdate>((int)CmdNo.STATUS_UPDATE)).online);

        // The server drops the first message, an invitation in another player's name. It corrects the sender of the second one.
        guestChat.Send(new TeamChat(CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH, "somebody else", $"cmd=210&uId={host.Uid}"));
        // Both the name and the uid in this message are false. The host must hear it with the
        // guest's uid and with unchanged content.
        guestChat.Send(new TeamChat(CmdNo.TEAM_CHAT, "somebody else", "cmd=151&name=guest&msg=hello") { uid = host.Uid });
        TeamChat heard = await hostChat.Until<TeamChat>((int)CmdNo.TEAM_CHAT);
        Assert.Equal((guest.Uid, "cmd=151&name=guest&msg=hello"), (heard.uid, heard.content));
        // The sender gets his own message back like the other members. Other tests rely on this
        // echo to know that the server has handled what they sent.
        Assert.Equal(heard.content, (await guestChat.Until<TeamChat>((int)CmdNo.TEAM_CHAT)).content);

        // a new name is passed on only if it is really the player's name
        Give(guest, static account => account.user.nick = "Gustav");
        // If the server passed this one on, it would be the first broadcast that the host hears,
        // and the check for "Gustav" would fail.
        guestChat.Send(new Broadcast($"cmd=215&uId={guest.Uid}&name=host"));
        guestChat.Send(new Broadcast($"cmd=215&uId={guest.Uid}&name=Gustav"));
        Assert.EndsWith("Gustav", (await hostChat.Until<Broadcast>((int)CmdNo.BROADCAST)).content, StringComparison.Ordinal);

        late.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        using ScriptedLine lateChat = late.Chat();
        TeamChatHistory history = await lateChat.Until<TeamChatHistory>((int)CmdNo.TEAM_CHAT_HISTORY);
        // The list holds one message, the greeting.
        Assert.Equal(heard.content, Assert.Single(history.history!).content);
        // The dropped invitation went to another room of the chat, where the wait for TEAM_CHAT
        // above would have skipped it. That it is missing here shows that it was really dropped.
        Assert.Empty(history.historyFriendlyMatch!);

        host.Ask<TeamKickResponse>(new TeamKickRequest(team.tag, guest.Uid));
        // The dismissed guest is told on his own line, which stays open on his side. That is why
        // he can still try to write below.
        Assert.Equal(guest.Uid, (await guestChat.Until<MemberDelete>((int)CmdNo.MEMBER_DELETE)).uid);
        // the clients of the members are told that the team has changed
        await lateChat.Until<Command>((int)CmdNo.NEED_TEAM_MEMBER_UPDATE).WaitAsync(TimeSpan.FromSeconds(10));
        guestChat.Send(new TeamChat(CmdNo.TEAM_CHAT, "", "cmd=151&msg=still here?"));
        lateChat.Send(new TeamChat(CmdNo.TEAM_CHAT, "", "cmd=151&msg=he is gone"));
        // The next message that the host hears must be the latecomer's. The guest's "still here?"
        // was sent before it and must not turn up.
        Assert.Equal("cmd=151&msg=he is gone", (await hostChat.Until<TeamChat>((int)CmdNo.TEAM_CHAT)).content);
    }

    [Fact]
    public async Task An_invitation_ends_when_its_host_stops_waiting()
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        guest.Ask<TeamJoinResponse>(new TeamJoinRequest(Found(host, isPublic: true).id, ""));
        using ScriptedLine hostChat = host.Chat();
        using ScriptedLine guestChat = guest.Chat();
        // The end of this block closes the line on which the host waits, and that is how he stops
        // waiting. His chat line stays open, so the withdrawal can't come from his leaving the
        // chat.
        using (ScriptedLine wait = host.Invite())
        {
            // The wait time shows that the server has the host waiting. The invitation is
            // announced only after that, unlike the second one below, which nobody waits behind.
            await wait.Until<K.MatchPackets.MatchWaitTime>(205);
            hostChat.Send(new TeamChat(CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH, "", $"cmd=210&uId={host.Uid}"));
            await guestChat.Until<TeamChat>((int)CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH);
        }
        // The server itself writes this message: 210 announced the invitation, 211 with the same
        // uId takes it back. The host's client sent nothing of the kind.
        Assert.Equal($"cmd=211&uId={host.Uid}", (await guestChat.Until<TeamChat>((int)CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH)).content);

        // a player who accepts the invitation too late is soon told that nobody waits for him
        using ScriptedLine late = Accept(guest, host);
        Task told = late.Until<K.MatchPackets.MatchError>(200);
        // WhenAny gives back the task that ended first. If it is the delay, the guest was left
        // waiting for more than ten seconds and the test fails, long before the 60 seconds that
        // Read allows.
        Assert.Same(told, await Task.WhenAny(told, Task.Delay(10_000)));

        // The host's game announces another invitation and crashes before it begins to wait. The first player who accepts removes it.
        hostChat.Send(new TeamChat(CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH, "", $"cmd=210&uId={host.Uid}"));
        await guestChat.Until<TeamChat>((int)CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH);
        using ScriptedLine next = Accept(guest, host);
        // Nothing but the guest's attempt to accept can cause this withdrawal, because the host
        // has no waiting line that could close.
        Assert.Equal($"cmd=211&uId={host.Uid}", (await guestChat.Until<TeamChat>((int)CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH)).content);
    }

    /// <summary>Before that, a member whose client was modified tries to withdraw the invitation.</summary>
    [Theory]
    [InlineData("is accepted")]
    [InlineData("host leaves the team")]
    [InlineData("host is removed")]
    public async Task An_invitation_lasts_until_it_is_accepted_or_its_host_is_gone(string end)
    {
        using ScriptedClient master = SignIn("master");
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        // The host of the match is deliberately not the master of the team. He must be able to
        // quit and to be dismissed, and a master with other members can do neither.
        Team team = Found(master, isPublic: true);
        host.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        guest.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        using ScriptedLine hostChat = host.Chat();
        using ScriptedLine guestChat = guest.Chat();
        using ScriptedLine wait = host.Invite();
        await wait.Until<K.MatchPackets.MatchWaitTime>(205);
        hostChat.Send(new TeamChat(CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH, "", $"cmd=210&uId={host.Uid}"));
        await guestChat.Until<TeamChat>((int)CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH);
        // The guest sends a withdrawal in the host's name. The plain message after it travels on
        // the same line, so when that one comes back, the server has dealt with the withdrawal,
        // too.
        guestChat.Send(new TeamChat(CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH, "", $"cmd=211&uId={host.Uid}"));
        guestChat.Send(new TeamChat(CmdNo.TEAM_CHAT, "", "cmd=151&msg=I have tried"));
        await guestChat.Until<TeamChat>((int)CmdNo.TEAM_CHAT);
        // The wait for TEAM_CHAT would have skipped a withdrawal without a word. So the
        // invitations are counted in a fresh history instead.
        Assert.Equal(1, await Invitations());

        using ScriptedLine? answer = end == "is accepted" ? Accept(guest, host) : null;
        // In the case "is accepted" the guest's line above has already ended the invitation, and
        // neither branch runs.
        if (end == "host leaves the team")
            host.Ask<TeamQuitResponse>(new TeamQuitRequest(team.tag));
        else if (end == "host is removed")
            master.Ask<TeamKickResponse>(new TeamKickRequest(team.tag, host.Uid));
        // Whichever way the invitation ends, the members must hear the same message, because it is
        // what removes the invitation from their chat.
        TeamChat told = await guestChat.Until<TeamChat>((int)CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH).WaitAsync(TimeSpan.FromSeconds(10));
        Assert.Equal($"cmd=211&uId={host.Uid}", told.content);
        Assert.Equal(0, await Invitations());

        // The history comes when a chat line is opened, so each count opens a new one. The master
        // reads it because he is still in the team in the three cases.
        async Task<int> Invitations()
        {
            using ScriptedLine chat = master.Chat();
            return (await chat.Until<TeamChatHistory>((int)CmdNo.TEAM_CHAT_HISTORY)).historyFriendlyMatch!.Length;
        }
    }

    [Fact]
    public async Task Only_friends_and_members_of_the_team_can_accept_an_invitation_to_a_match()
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient friend = SignIn("friend");
        using ScriptedClient stranger = SignIn("stranger");
        // There is no team in this test, so friendship alone decides who may accept.
        Befriend(host, friend);
        using ScriptedLine wait = host.Invite();
        await wait.Until<K.MatchPackets.MatchWaitTime>(205);
        using ScriptedLine first = Accept(stranger, host);
        // The stranger isn't refused at once: he gets a wait time like somebody whose opponent has
        // not come yet. The friend accepts only after that, so he must win the match although the
        // stranger was first.
        await first.Until<K.MatchPackets.MatchWaitTime>(205);
        using ScriptedLine second = Accept(friend, host);
        long game = (await second.Until<K.MatchPackets.MatchMade>(203)).gameId;
        // The same id on both lines shows that the host and the friend are in one battle, and not
        // each in a battle with somebody else.
        Assert.Equal(game, (await wait.Until<K.MatchPackets.MatchMade>(203)).gameId);
        // Had the stranger been given a battle, Until would skip that record and wait in vain for
        // the error.
        await first.Until<K.MatchPackets.MatchError>(200);
    }

    /// <summary>The connection on which the host waited for an opponent has died, and the server has not noticed it.</summary>
    [Fact]
    public async Task An_invitation_ends_when_its_host_looks_for_another_opponent()
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        guest.Ask<TeamJoinResponse>(new TeamJoinRequest(Found(host, isPublic: true).id, ""));
        using ScriptedLine hostChat = host.Chat();
        using ScriptedLine guestChat = guest.Chat();
        using ScriptedLine dead = host.Invite();
        // This line stays open to the end of the test. So the invitation can't end because of a
        // closed connection, only because of the search that the host starts on another line.
        await dead.Until<K.MatchPackets.MatchWaitTime>(205);
        hostChat.Send(new TeamChat(CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH, "", $"cmd=210&uId={host.Uid}"));
        await guestChat.Until<TeamChat>((int)CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH);
        using ScriptedLine search = new(Server.RealTimePort, host.Uid, host.Key!);
        // Without `isFriendly` and `fuid` this is a search for any opponent, not another
        // invitation.
        search.Send(host.Sign(new K.MatchPackets.MatchRequest { modeId = (int)K.NetworkPackets.GAME_TYPE.pvp }));
        Task<TeamChat> told = guestChat.Until<TeamChat>((int)CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH);
        Assert.Same(told, await Task.WhenAny(told, Task.Delay(10_000)));
        Assert.Equal($"cmd=211&uId={host.Uid}", (await told).content);
    }

    /// <summary>Players often close the chat in the same second in which they have written the last message.</summary>
    [Fact]
    public async Task A_player_who_has_closed_the_chat_has_read_all_its_messages()
    {
        using ScriptedClient host = SignIn("host");
        Found(host, isPublic: true);
        using ScriptedLine chat = host.Chat();
        chat.Send(new TeamChat(CmdNo.TEAM_CHAT, "", "cmd=151&msg=good night"));
        // The calendar stands still in this test, so writing and reading fall in the same second.
        // A read time taken straight from the calendar would equal the timestamp of the message
        // and fail the strict comparison at the end; it has to be later than that second.
        chat.Send(new TeamChatRead(CmdNo.TEAM_CHAT_READ));
        // Waits for the echo, so that the message is in the history before the second line asks
        // for it.
        await chat.Until<TeamChat>((int)CmdNo.TEAM_CHAT);

        using ScriptedLine later = host.Chat();
        TeamChatHistory history = await later.Until<TeamChatHistory>((int)CmdNo.TEAM_CHAT_HISTORY);
        // clients count a message as read if it is older than this time
        Assert.True(Assert.Single(history.history!).timestamp < history.readuntil);
    }

    [Fact]
    public async Task An_invitation_ends_when_its_host_answers_no_ping()
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        guest.Ask<TeamJoinResponse>(new TeamJoinRequest(Found(host, isPublic: true).id, ""));
        using ScriptedLine hostChat = host.Chat();
        using ScriptedLine guestChat = guest.Chat();
        using ScriptedLine dead = host.Invite();
        await dead.Until<K.MatchPackets.MatchWaitTime>(205);
        hostChat.Send(new TeamChat(CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH, "", $"cmd=210&uId={host.Uid}"));
        await guestChat.Until<TeamChat>((int)CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH);
        dead.IsDead = true;
        Task end = dead.Until<K.MatchPackets.MatchError>(200);
        // The server gets up to 40 seconds to give the host up. That is less than the 60 seconds
        // after which Read would throw, so a server that waits on fails at this check.
        Assert.Same(end, await Task.WhenAny(end, Task.Delay(40_000)));
        using ScriptedLine later = guest.Chat();
        // The guest opens a new line because only a fresh history shows that the invitation is
        // gone for members who come later, too.
        Assert.Empty((await later.Until<TeamChatHistory>((int)CmdNo.TEAM_CHAT_HISTORY)).historyFriendlyMatch!);
    }

    [Fact]
    public async Task A_player_who_restarts_the_game_is_not_told_of_his_own_battle_but_his_team_is()
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        guest.Ask<TeamJoinResponse>(new TeamJoinRequest(Found(host, isPublic: true).id, ""));
        TaskCompletionSource begun = new();
        // The event may come more than once, and SetResult would throw the second time.
        // TrySetResult ignores the repetition.
        host.Waited += _ => begun.TrySetResult();
        // The battle isn't awaited, because it must still be running when the two chat lines are
        // opened.
        _ = host.Fight();
        await begun.Task;
        using ScriptedLine hostChat = host.Chat();
        using ScriptedLine guestChat = guest.Chat();
        // Both answers are about the host. The guest's list says that he is in a battle; the
        // host's own list, at the same time, says that he isn't.
        Assert.Equal(("setIngame", "unsetIngame"), (await HostAsToldTo(guestChat), await HostAsToldTo(hostChat)));

        async Task<string> HostAsToldTo(ScriptedLine chat) =>
            (await chat.Until<StatusList>((int)CmdNo.STATUS_LIST)).members.First(member => member.uid == host.Uid).ingame!.cmd;
    }

    /// <summary>
    /// The clients of both players share the replay of a friendly match automatically. This must not reduce the number of replays that a
    /// player can still share.
    /// </summary>
    [Fact]
    public async Task A_friendly_match_that_both_players_share_appears_once_and_costs_nothing()
    {
        // Five matches with two players make ten shares, and each must succeed.
        const int matches = 5;
        // The serial number of a replay is the id of the battle multiplied by this number, plus the player's seat.
        const int seats = 10;
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        using ScriptedClient late = SignIn("late");
        Team team = Found(host, isPublic: true);
        guest.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        using ScriptedLine hostChat = host.Chat();
        using ScriptedLine guestChat = guest.Chat();
        for (int match = 1; match <= matches; match++)
            foreach ((ScriptedClient player, ScriptedLine line, int seat) in new[] { (host, hostChat, 0), (guest, guestChat, 1) })
            {
                // For example, in match 3 the host's replay is 3 * 10 + 0 = 30 and the guest's is
                // 31. Both belong to the battle with id 3, which is how the server can tell that
                // they show the same match.
                long sn = (match * seats) + seat;
                // No battle is fought here. The title is put where the server looks for replays,
                // and Give then adds its number to the player's own list, so that he may share it.
                Server.Api.Do(() =>
                    Server.Api.Accounts.ReplayTitles.Add(
                        sn,
                        new ReplayTitle
                        {
                            header = new ReplayHeader
                            {
                                sn = sn,
                                gameId = match,
                                owner = player.Uid,
                                friendly = 1,
                                createTimestamp = (int)Server.Api.Now,
                            },
                        }
                    )
                );
                Give(player, account => account.replays.Add(sn));
                // Sharing must give back the header each time, for the second player of a match as
                // well, even though his replay won't be shown.
                Assert.Equal(sn, player.Ask<ReplayShareResponse>(new ReplayShareRequest(sn, 0)).replayHeader?.sn);
                line.Send(new TeamChat(CmdNo.CHATMSG_TEAM_CHAT_REPLAY, "", $"cmd=214&uId={player.Uid}&Sn={sn}&ExpireTimestamp=0"));
                // when this text comes back, the server has also handled the message above
                line.Send(new TeamChat(CmdNo.TEAM_CHAT, "", $"cmd=151&msg={sn}"));
                // Each line also carries the other player's texts. In the second match, the host
                // first hears the guest's "11" and passes over it until his own "20" comes.
                while ((await line.Until<TeamChat>((int)CmdNo.TEAM_CHAT)).content != $"cmd=151&msg={sn}") { }
                // Time has to pass between the shares, because the server drops messages that
                // follow each other too quickly by its calendar.
                Passed += TimeSpan.FromMinutes(1);
            }
        late.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        using ScriptedLine lateChat = late.Chat();
        TeamChatHistory history = await lateChat.Until<TeamChatHistory>((int)CmdNo.TEAM_CHAT_HISTORY);
        // The host shares first in each match, so his replays 10, 20, 30, 40 and 50 stay, in this
        // order. The guest's 11 to 51 must not appear.
        Assert.Equal(
            Enumerable.Range(1, matches).Select(match => $"cmd=214&uId={host.Uid}&Sn={match * seats}&ExpireTimestamp=0"),
            history.historyReplay!.Select(static shown => shown.content)
        );
    }

    /// <summary>
    /// Players outside the team can't find a replay that was shared with the team, neither by searching nor by its serial number.
    /// </summary>
    [Fact]
    public void Replays_are_found_only_by_players_who_may_watch_them()
    {
        // Keep derives the rest from these serial numbers: the ids of the battles are 1, 2 and 3,
        // and a higher number also means a later time. So the searches below, which give the
        // newest first, list 30 before 20 before 10.
        const int shown = 10;
        const int hidden = 20;
        const int own = 30;
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        using ScriptedClient stranger = SignIn("stranger");
        guest.Ask<TeamJoinResponse>(new TeamJoinRequest(Found(host, isPublic: true).id, ""));
        Keep(host, shown, "Old Ashpan");
        Keep(host, hidden, "Madame Brasier");
        Keep(guest, own, "Ashpan the Younger");
        host.Ask<ReplayShareResponse>(new ReplayShareRequest(shown, 0));

        // The owner finds both of his replays, whether he has shared them or not.
        Assert.Equal([hidden, shown], Search(host));
        // The guest finds his own replay and the one shared with his team, but not the host's
        // hidden one.
        Assert.Equal([own, shown], Search(guest));
        // The search ignores the space and the case. It finds "Old Ashpan" and "Ashpan the
        // Younger".
        Assert.Equal([own, shown], Search(guest, " ashpan"));
        Assert.Equal([shown], Search(guest, "old"));
        // `VLOrvick_Share` finds only shared replays. The server has no battles of other companies.
        Assert.Equal([shown], Search(guest, "", CompanyCode.VLOrvick_Share));
        Assert.Empty(Search(guest, "", CompanyCode.VANTOR));
        // "Brasier" is in the title of the hidden replay only. An empty result shows that a
        // matching name doesn't reveal it.
        Assert.Empty(Search(guest, "Brasier"));
        Assert.Empty(Search(stranger));
        // Asking for both numbers directly gives only the shared replay. The other one is left out
        // without an error for the whole request.
        Assert.Equal(
            [shown],
            guest.Ask<ReplayListResponse>(new ReplayListRequest([shown, hidden])).replayHeaders!.Select(static header => header.sn)
        );
        Assert.Empty(stranger.Ask<ReplayListResponse>(new ReplayListRequest([shown, hidden])).replayHeaders!);
        Assert.NotEqual(0, stranger.Ask<ReplayLikeResponse>(new ReplayLikeRequest(shown))._error);
        // A count of 1 also shows that the stranger's refused attempt was not counted.
        Assert.Equal(1, guest.Ask<ReplayLikeResponse>(new ReplayLikeRequest(shown)).likeCount);

        // Stores a replay as if the player had fought and kept it. Only the opponent's name
        // differs between the replays, so the searches by name depend on it.
        void Keep(ScriptedClient player, int sn, string opponent)
        {
            K.NetworkPackets.PlayerList.Player[] players = [new() { uid = player.Uid, nick = "somebody" }, new() { nick = opponent }];
            Server.Api.Do(() =>
                Server.Api.Accounts.ReplayTitles.Add(
                    sn,
                    new ReplayTitle
                    {
                        header = new ReplayHeader
                        {
                            sn = sn,
                            gameId = sn / 10,
                            owner = player.Uid,
                            friendly = 1,
                            players = players,
                            createTimestamp = (int)Server.Api.Now + sn,
                        },
                    }
                )
            );
            Give(player, account => account.replays.Add(sn));
        }

        // Gives the serial numbers in the order of the reply, since the callers check the order as
        // well.
        static IEnumerable<long> Search(ScriptedClient player, string tag = "", CompanyCode company = CompanyCode.VLOrvick) =>
            player.Ask<ReplaySearchResponse>(new ReplaySearchRequest(company, tag)).replayHeaders!.Select(static header => header.sn);
    }

    [Fact]
    public void A_closed_team_can_be_joined_after_an_invitation_or_an_accepted_request()
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        using ScriptedClient bearer = SignIn("bearer");
        using ScriptedClient friend = SignIn("friend");
        Team team = Found(host, isPublic: false);
        // A closed team doesn't take a player with a made-up word. The failed attempt must not
        // keep him from asking to join right afterwards.
        Assert.Equal((int)Result.NEED_REFRESH, guest.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, "guessed"))._error);
        guest.Ask<TeamJoinRequestResponse>(new TeamJoinRequestRequest(team.id));
        Assert.Equal(team.id, Assert.Single(guest.Ask<TeamJoinMyRequestListResponse>(new TeamJoinMyRequestListRequest()).list!).id);
        // The guest tries to accept his own request. It must still be open after that, because the
        // host accepts it next.
        Assert.NotEqual(0, guest.Ask<TeamJoinRequestAcceptResponse>(new TeamJoinRequestAcceptRequest(guest.Uid, true))._error);
        // The number of members shows that each way in works: two after the accepted request,
        // three after the link, four after the personal invitation.
        Assert.Equal(2, host.Ask<TeamJoinRequestAcceptResponse>(new TeamJoinRequestAcceptRequest(guest.Uid, true)).team!.members.Count);

        string word = host.Ask<TeamInviteLinkResponse>(new TeamInviteLinkRequest(team.tag)).token;
        // The bearer was neither invited nor accepted. Knowing the word from the link is enough.
        Assert.Equal(3, bearer.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, word)).team!.members.Count);

        // Makes the friend known to the host before the invitation. The friend can then join with
        // an empty word.
        Give(host, account => account.friends.Add(friend.Uid));
        host.Ask<TeamInviteResponse>(new TeamInviteRequest(team.tag, friend.Uid));
        Assert.Equal(4, friend.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, "")).team!.members.Count);
        // the host may still have the friend's menu open, which offers the invitation
        Assert.Equal((int)Result.MEMBER_ALREADY, host.Ask<TeamInviteResponse>(new TeamInviteRequest(team.tag, friend.Uid))._error);

        // An ordinary member can't make himself master.
        Assert.NotEqual(0, guest.Ask<TeamPromoteResponse>(new TeamPromoteRequest(team.tag, guest.Uid, TeamCalls.Master))._error);
        // The master can't leave while he is the master and others remain. After he has passed the
        // rank to the guest, the same request succeeds.
        Assert.NotEqual(0, host.Ask<TeamQuitResponse>(new TeamQuitRequest(team.tag))._error);
        host.Ask<TeamPromoteResponse>(new TeamPromoteRequest(team.tag, guest.Uid, TeamCalls.Master));
        Assert.Equal(0, host.Ask<TeamQuitResponse>(new TeamQuitRequest(team.tag))._error);
        TeamJoinResponse soon = host.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        // The waiting time is reported for a closed team and an empty word, so it takes precedence
        // over the missing invitation.
        Assert.Equal((int)Result.TEAM_JOIN_COOLDOWN, soon._error);
    }

    /// <summary>The master of the team has the list of requests open meanwhile.</summary>
    [Fact]
    public async Task A_team_is_told_of_new_and_withdrawn_requests_to_join()
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient other = SignIn("other");
        using ScriptedClient guest = SignIn("guest");
        Team team = Found(host, isPublic: false);
        Team second = other
            .Ask<TeamCreateResponse>(
                new TeamCreateRequest
                {
                    name = "Table Ten",
                    isPublic = true,
                    country = "GB",
                }
            )
            .team!;
        using ScriptedLine chat = host.Chat();
        // When the history has arrived, the line belongs to the chat. A request made earlier might
        // not be reported on it.
        await chat.Until<TeamChatHistory>((int)CmdNo.TEAM_CHAT_HISTORY).WaitAsync(TimeSpan.FromSeconds(10));
        // The same request is made three times and ends in three ways: the guest withdraws it, the
        // host refuses it, and the guest joins another team. Each end must make room for the next
        // request.
        await Ask();
        guest.Ask<TeamJoinRequestCancelResponse>(new TeamJoinRequestCancelRequest(team.id));
        await Hear(0);
        await Ask();
        // the refusal is reported to the whole team, because other members may have the list of requests open, too
        host.Ask<TeamJoinRequestAcceptResponse>(new TeamJoinRequestAcceptRequest(guest.Uid, false));
        await Hear(0);
        await Ask();
        guest.Ask<TeamJoinResponse>(new TeamJoinRequest(second.id, ""));
        await Hear(0);

        Task Ask()
        {
            guest.Ask<TeamJoinRequestResponse>(new TeamJoinRequestRequest(team.id));
            return Hear(1);
        }

        // The order matters: first the notice, then the list. This proves that a client which
        // loads the list when it gets the notice sees the change already. A change without a
        // notice ends in a timeout after ten seconds.
        async Task Hear(int waiting)
        {
            await chat.Until<Command>((int)CmdNo.NEED_TEAM_MEMBER_UPDATE).WaitAsync(TimeSpan.FromSeconds(10));
            Assert.Equal(waiting, host.Ask<TeamJoinRequestListResponse>(new TeamJoinRequestListRequest()).list!.Length);
        }
    }

    [Fact]
    public void A_requested_card_is_given_once_and_rewarded()
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        Team team = Found(host, isPublic: true);
        guest.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        int card = host.Login!.decks![0].slots![0].cardBaseId;
        int copies = ExchangeCommands.TermsOf(card)!.REQUEST_COUNT;
        // The guest gets one copy more than a request takes. If a request takes 10, he has 11,
        // gives 10 and keeps the 1 that the reply must show.
        Give(guest, account => account.cards.Find(own => own.cardBaseId == card)!.count = copies + 1);

        host.Ask<TeamCardExchangeResponse>(new TeamCardExchangeRequest(card));
        // These three calls must fail and change nothing: a second request while one is open, a
        // gift to oneself, and taking the copies before somebody has given them.
        Assert.NotEqual(0, host.Ask<TeamCardExchangeResponse>(new TeamCardExchangeRequest(card))._error);
        Assert.NotEqual(0, host.Ask<TeamCardExchangeAcceptReseponse>(new TeamCardExchangeAcceptRequest(host.Uid))._error);
        Assert.NotEqual(0, host.Ask<TeamCardExchangeCompleteResponse>(new TeamCardExchangeCompleteRequest())._error);
        int gold = Count(guest, Prize.Gold);
        Assert.Equal(1, guest.Ask<TeamCardExchangeAcceptReseponse>(new TeamCardExchangeAcceptRequest(host.Uid)).giveCard!.count);
        // The guest would have one copy left, but the request is already fulfilled, and that is
        // the reason he must be told.
        Assert.Equal(
            (int)Result.ALREADY_COMPLETE_TRADE,
            guest.Ask<TeamCardExchangeAcceptReseponse>(new TeamCardExchangeAcceptRequest(host.Uid))._error
        );
        Assert.True(Count(guest, Prize.Gold) > gold);

        // The host had no spare copies, so his count now equals the requested number. The second
        // attempt after it must not bring them again.
        Assert.Equal(copies, host.Ask<TeamCardExchangeCompleteResponse>(new TeamCardExchangeCompleteRequest()).card!.count);
        Assert.NotEqual(0, host.Ask<TeamCardExchangeCompleteResponse>(new TeamCardExchangeCompleteRequest())._error);
    }

    [Fact]
    public async Task The_history_of_the_chat_contains_a_card_request_until_it_expires()
    {
        using ScriptedClient host = SignIn("host");
        Found(host, isPublic: true);
        int card = host.Login!.decks![0].slots![0].cardBaseId;
        host.Ask<TeamCardExchangeResponse>(new TeamCardExchangeRequest(card));
        using (ScriptedLine chat = host.Chat())
        {
            // The request itself was made above through Ask. This message only announces it in the
            // chat, and it is the announcement that the history has to show and later drop.
            chat.Send(new TeamChat(CmdNo.CHATMSG_TEAM_CHAT_CARDEXCHANGE, "", $"cmd=212&uId={host.Uid}&cardId={card}"));
            await chat.Until<TeamChat>((int)CmdNo.CHATMSG_TEAM_CHAT_CARDEXCHANGE);
        }
        // The request is still open after two days and gone after four, so it expires somewhere in
        // between.
        foreach ((int days, int open) in new[] { (2, 1), (4, 0) })
        {
            Passed = TimeSpan.FromDays(days);
            using ScriptedLine later = host.Chat();
            TeamChatHistory history = await later.Until<TeamChatHistory>((int)CmdNo.TEAM_CHAT_HISTORY);
            Assert.Equal(open, history.historyCardExchange!.Length);
        }
    }

    /// <summary>Otherwise another member would lose his copies, and the player would only get a little gold for them.</summary>
    [Fact]
    public void A_card_with_the_highest_level_cannot_be_requested()
    {
        using ScriptedClient host = SignIn("host");
        Found(host, isPublic: true);
        int card = host.Login!.decks![0].slots![0].cardBaseId;
        // Sets the level directly to the highest one that exists for this card. Nothing else
        // distinguishes this request from those that are accepted in the other tests.
        Give(host, account => account.cards.Find(own => own.cardBaseId == card)!.level = DB.Instance.GetMaxLevel(card));
        Assert.Equal((int)Result.UNUSEABLE_CARD, host.Ask<TeamCardExchangeResponse>(new TeamCardExchangeRequest(card))._error);
    }

    [Fact]
    public void A_team_mission_is_rewarded_in_the_next_week_and_coins_buy_cards()
    {
        using ScriptedClient host = SignIn("host");
        Team team = Found(host, isPublic: true);
        TeamMissionSchedule mission = TeamMissions.Season(Server.Api.Now);
        // Adds the player's deeds without a battle. The number is far higher than needed, so the
        // test doesn't depend on the goal of the mission in this week.
        Server.Api.Do(() =>
            TeamMissions.Count(
                Server.Api.Accounts,
                Server.Api.Accounts.Teams.Find(team.id)!,
                host.Uid,
                (enumTeamMission)mission.missionType,
                enumCardColor.RED,
                times: 100_000,
                Server.Api.Now
            )
        );
        // The goal is reached, but the week isn't over, so there is no reward yet.
        Assert.False(host.Ask<TeamMissionRewardCheckResponse>(new TeamMissionRewardCheckRequest()).teamMissionReward);
        Passed = TimeSpan.FromDays(7);

        Assert.True(host.Ask<TeamMissionRewardCheckResponse>(new TeamMissionRewardCheckRequest()).teamMissionReward);
        Assert.Equal(0, host.Ask<TeamMissionRewardGetResponse>(new TeamMissionRewardGetRequest())._error);
        Assert.Equal((int)Result.ALREADY_RECEIVE, host.Ask<TeamMissionRewardGetResponse>(new TeamMissionRewardGetRequest())._error);

        TeamCardShopCard offer = host.Ask<TeamCardShopListResponse>(new TeamCardShopListRequest()).teamCardShop!.list![0];
        // The player has too few coins for the trade. The refusal must leave the offer as it was,
        // because the same offer is bought next.
        Assert.NotEqual(0, host.Ask<TeamCardShopTradeResponse>(new TeamCardShopTradeRequest(offer.slotNo, offer.id))._error);
        Give(host, account => account.accumulateItems.ForEach(coin => coin.count = 5));
        // Five coins less one for the card leave four.
        Assert.Equal(
            4,
            host.Ask<TeamCardShopTradeResponse>(new TeamCardShopTradeRequest(offer.slotNo, offer.id)).accumulateItems![0].count
        );
        // The shop is asked again to see that the purchase has used up one of the cards on offer.
        Assert.Equal(offer.count - 1, host.Ask<TeamCardShopListResponse>(new TeamCardShopListRequest()).teamCardShop!.list![0].count);
    }

    /// <summary>Otherwise a player could go from team to team and take the bonus for each pass.</summary>
    [Fact]
    public void A_member_gets_one_bonus_for_each_pass_that_others_have_bought_since_he_joined()
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        Team team = Found(host, isPublic: true);
        // The first pass is bought before the guest joins, and the hour that passes next puts the
        // purchase clearly before his joining. So it brings him nothing.
        Buy(host);
        Passed = TimeSpan.FromHours(1);
        guest.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        Assert.Equal((int)Result.NEED_REFRESH, Take());
        // The calendar hasn't moved since the guest joined. A pass bought in the very second of
        // his joining therefore counts as bought since then.
        Buy(host);
        LumenPassSchedule terms = PassCommands.TermsOf(Own(guest).pass.joinSeasonId);
        int had = Count(guest, terms.teamBonusItemId);
        // The values of the tuple are computed from left to right: the first call takes the bonus,
        // the second one finds it taken.
        Assert.Equal((0, (int)Result.ALREADY_RECEIVE), (Take(), Take()));
        Assert.Equal(had + terms.teamBonusItemCount, Count(guest, terms.teamBonusItemId));

        int Take() => guest.Ask<TeamBuyPassRewardResponse>(new TeamBuyPassRewardRequest(host.Uid))._error;

        // Buys the pass for the current season without the shop. A second purchase only moves its
        // time, which is what makes it new for the guest.
        void Buy(ScriptedClient player) =>
            Give(player, account => (account.pass.buyPassSeasonId, account.passBought) = (account.pass.joinSeasonId, Server.Api.Now));
    }

    /// <summary>
    /// In the first case the member is dismissed before he has taken the reward. In the next two he is away for two weeks and for three
    /// months. In the last one the clock was two weeks ahead and is right again, so he can still take the reward.
    /// </summary>
    [Theory]
    [InlineData(1, true, 1)]
    [InlineData(2, false, 1)]
    [InlineData(13, false, 1)]
    [InlineData(-2, false, 0)]
    public void The_reward_of_a_team_mission_comes_by_mail_when_it_can_no_longer_be_taken(int weeks, bool isDismissed, int letters)
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        Team team = Found(host, isPublic: true);
        guest.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        enumTeamMission mission = (enumTeamMission)TeamMissions.Season(Server.Api.Now).missionType;
        Server.Api.Do(() =>
            TeamMissions.Count(
                Server.Api.Accounts,
                Server.Api.Accounts.Teams.Find(team.id)!,
                guest.Uid,
                mission,
                enumCardColor.RED,
                times: 100_000,
                Server.Api.Now
            )
        );
        // The host signs in once in each week, so the server lives through each change of the week
        // while the guest is away. For -2 the loop also runs twice, which is the time when the
        // clock is wrong.
        for (int week = 1; week <= Math.Abs(weeks); week++)
        {
            Passed = TimeSpan.FromDays(week * Days.InWeek);
            host.SignIn();
        }
        if (isDismissed)
            host.Ask<TeamKickResponse>(new TeamKickRequest(team.tag, guest.Uid));
        // The clock returns to the first day and then goes on to the next week. There the reward
        // of the first week is due, as if the two weeks ahead had never been.
        if (weeks < 0)
        {
            Passed = TimeSpan.Zero;
            host.SignIn();
            Passed = TimeSpan.FromDays(Days.InWeek);
        }
        guest.SignIn();
        // The guest has either the letter or the offer to take the reward, never both and never
        // neither.
        Assert.Equal(
            (letters, letters == 0),
            (guest.Login!.messages!.Count(static letter => letter.mailId == Mailbox.Team), guest.Login.teamMissionReward)
        );
        // Brings the dismissed member back into the team, so that he is refused below because he
        // already has the letter, not because he has no team. In the other cases he is still a
        // member, and the reply doesn't matter.
        guest.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        // Taking the reward by hand works only when no letter has come. Otherwise the player would
        // get it twice.
        Assert.Equal(letters == 0, guest.Ask<TeamMissionRewardGetResponse>(new TeamMissionRewardGetRequest())._error == 0);
    }

    [Fact]
    public async Task Messages_survive_a_restart_of_the_server_and_match_invitations_do_not()
    {
        using (ScriptedClient host = SignIn("host"))
        {
            Found(host, isPublic: true);
            using ScriptedLine chat = host.Chat();
            chat.Send(new TeamChat(CmdNo.TEAM_CHAT, "", "cmd=151&name=host&msg=kept"));
            chat.Send(new TeamChat(CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH, "", $"cmd=210&uId={host.Uid}"));
            // The two messages went out on one line, so the echo of the second shows that the
            // server had both before it was stopped.
            await chat.Until<TeamChat>((int)CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH);
        }
        await Restart();
        using ScriptedClient again = SignIn("host");
        using ScriptedLine line = again.Chat();
        TeamChatHistory history = await line.Until<TeamChatHistory>((int)CmdNo.TEAM_CHAT_HISTORY);
        Assert.Equal("cmd=151&name=host&msg=kept", Assert.Single(history.history!).content);
        // Nobody can be waiting any more after a restart, so an invitation in the history would
        // lead nowhere.
        Assert.Empty(history.historyFriendlyMatch!);
    }

    /// <summary>The master has changed the notice twice.</summary>
    [Fact]
    public async Task The_history_contains_a_changed_notice_only_once()
    {
        using ScriptedClient host = SignIn("host");
        Found(host, isPublic: true);
        using ScriptedLine chat = host.Chat();
        for (int i = 0; i < 2; i++)
        {
            // The message says only that the notice has changed, not what it says now. A second
            // copy would tell a reader nothing new.
            chat.Send(new TeamChat(CmdNo.TEAM_CHAT, "", "cmd=152"));
            await chat.Until<TeamChat>((int)CmdNo.TEAM_CHAT);
        }
        using ScriptedLine later = host.Chat();
        // One entry is left of the two that were sent and echoed.
        Assert.Equal("cmd=152", Assert.Single((await later.Until<TeamChatHistory>((int)CmdNo.TEAM_CHAT_HISTORY)).history!).content);
    }

    /// <summary>
    /// A modified client sends messages that its player has no right to send, as well as too many and too long ones. The player's last
    /// honest message still arrives.
    /// </summary>
    [Fact]
    public async Task False_and_long_messages_and_floods_are_dropped()
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        Team team = Found(host, isPublic: true);
        guest.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        using ScriptedLine hostChat = host.Chat();
        using ScriptedLine guestChat = guest.Chat();
        await hostChat.Until<StatusList>((int)CmdNo.STATUS_LIST);
        string hostNick = Own(host).user.nick;
        string guestNick = Own(guest).user.nick;
        // 150 reports a change in the team, such as a new member. 151 is a typed message. 152 reports that the notice of the team has
        // changed. The other kinds are about matches and requested cards.
        foreach (
            string lie in new[]
            {
                $"cmd=150&msg=strFormat=TXT_TEAM_KICED@arg0={guestNick}@arg1=somebody",
                $"cmd=150&msg=strFormat=TEAM_MSG_CHAT_NOTICE_LEAVE@arg0={hostNick}",
                $"cmd=150&msg=strFormat=TEAM_MSG_CHAT_NOTICE_CHANGE_GRADE@arg0={guestNick}@arg1=TEAM_GRADE_MASTER",
                "cmd=150&msg=The server will be switched off",
                // The true notice is in a part of the message that clients don't show.
                $"cmd=150&true=strFormat=TEAM_MSG_CHAT_NOTICE_JOIN@arg0={hostNick}&msg=The server will be switched off",
                // The player doesn't have this emoticon. Clients would show it, because they also find `msg=` in `xmsg=`.
                "cmd=151&name=guest&xmsg=emo=4711",
                "cmd=152",
                "cmd=217&msg=I have won",
                $"cmd=201&name={hostNick}&uId={guest.Uid}&targetuid={host.Uid}",
                $"cmd=202&uId={host.Uid}&targetuid={host.Uid}",
                $"cmd=212&uId={guest.Uid}&cardId=2101&amount=5000",
                "cmd=151&name=guest&msg=" + new string('x', 10_000),
            }
        )
        {
            // A message of kind 212 goes to the room for requested cards, where it belongs, so the
            // room itself is no reason to drop it.
            guestChat.Send(
                new TeamChat(
                    lie.StartsWith("cmd=212", StringComparison.Ordinal) ? CmdNo.CHATMSG_TEAM_CHAT_CARDEXCHANGE : CmdNo.TEAM_CHAT,
                    "",
                    lie
                )
            );
        }
        // The calendar stands still during the flood, so the hundred messages fall in the same
        // second for the server.
        for (int i = 0; i < 100; i++)
            guestChat.Send(new TeamChat(CmdNo.TEAM_CHAT, "", $"cmd=151&name=guest&msg={i}"));
        List<string> heard = [];
        while (heard.Count < 5)
            heard.Add((await hostChat.Until<TeamChat>((int)CmdNo.TEAM_CHAT)).content);
        // The host writes while the guest is held back. His message must come through, and with
        // its colour marks unchanged, because the limit applies to each player by himself.
        hostChat.Send(new TeamChat(CmdNo.TEAM_CHAT, "", "cmd=151&name=host&msg=[ff0000]enough[-]"));
        Assert.Equal("cmd=151&name=host&msg=[ff0000]enough[-]", (await hostChat.Until<TeamChat>((int)CmdNo.TEAM_CHAT)).content);
        // Takes what follows the last equals sign: "cmd=151&name=guest&msg=3" gives "3". The five
        // messages heard are the first five of the flood, so none of the false ones before them
        // was passed on as chat.
        Assert.Equal(["0", "1", "2", "3", "4"], heard.Select(static line => line[(line.LastIndexOf('=') + 1)..]));

        // the server sends the second list of members when it has handled everything before
        guestChat.Send(guest.Sign(new Login(0, "")));
        // The first list belongs to the opening of the line, the second to the login just sent.
        // Without this wait, the rest of the flood might be handled after the pause and use up
        // what the guest may say again.
        await guestChat.Until<StatusList>((int)CmdNo.STATUS_LIST);
        await guestChat.Until<StatusList>((int)CmdNo.STATUS_LIST);
        Passed = TimeSpan.FromSeconds(30);
        guestChat.Send(new TeamChat(CmdNo.TEAM_CHAT, "", "cmd=151&name=guest&msg=sorry"));
        Assert.Equal("cmd=151&name=guest&msg=sorry", (await hostChat.Until<TeamChat>((int)CmdNo.TEAM_CHAT)).content);
    }

    /// <summary>
    /// In each part of the chat, the player sends a message that is too long, and one that is almost as long as the server allows.
    /// </summary>
    [Fact]
    public async Task The_history_of_the_chat_arrives_even_if_it_contains_the_longest_messages()
    {
        using ScriptedClient host = SignIn("host");
        Found(host, isPublic: true);
        using (ScriptedLine chat = host.Chat())
        {
            // Each of these characters takes six bytes in JSON. So the messages together are longer than a history may be.
            string filling = new('\u0001', 1900);
            // A filling of 1,900 characters takes 11,400 bytes, so the four messages that are
            // kept, one in each room, need more than 45,600 bytes.
            foreach (
                CmdNo room in new[]
                {
                    CmdNo.CHATMSG_TEAM_CHAT_REPLAY,
                    CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH,
                    CmdNo.CHATMSG_TEAM_CHAT_CARDEXCHANGE,
                    CmdNo.TEAM_CHAT,
                }
            )
            {
                // The content is the same as in the next message. It is the additional field with
                // 20,000 characters that makes this one too long.
                chat.Send(new TeamChat(room, "", $"cmd=210&uId={host.Uid}&msg={filling}") { matchingServerId = new string('x', 20_000) });
                chat.Send(new TeamChat(room, "", $"cmd=210&uId={host.Uid}&msg={filling}"));
                await chat.Until<TeamChat>((int)room);
            }
        }
        using ScriptedLine later = host.Chat();
        // The server has to leave something out to keep the history within its limit. The test
        // asks only that the history comes, not which messages are in it.
        await later.Until<TeamChatHistory>((int)CmdNo.TEAM_CHAT_HISTORY).WaitAsync(TimeSpan.FromSeconds(10));
    }

    [Fact]
    public async Task A_team_is_told_who_has_joined_and_who_was_promoted()
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        Team team = Found(host, isPublic: true);
        guest.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        using ScriptedLine hostChat = host.Chat();
        using ScriptedLine guestChat = guest.Chat();
        await hostChat.Until<StatusList>((int)CmdNo.STATUS_LIST);
        // The server compares such reports with the true name, so the name is set before the texts
        // are built. It contains a space, which must not break the comparison.
        Give(guest, static account => account.user.nick = "Wick Sister");
        string joins = "cmd=150&msg=strFormat=TEAM_MSG_CHAT_NOTICE_JOIN@arg0=Wick Sister";
        string rises = "cmd=150&msg=strFormat=TEAM_MSG_CHAT_NOTICE_CHANGE_GRADE@arg0=Wick Sister@arg1=TEAM_GRADE_SUBMASTER";
        // The report of joining comes in a packet of its own, yet the host hears it as an ordinary
        // chat message with the same text.
        guestChat.Send(new K.ChatPackets.TeamJoin(guest.Uid, team.id, joins));
        Assert.Equal(joins, (await hostChat.Until<TeamChat>((int)CmdNo.TEAM_CHAT)).content);
        // This report comes from the master, who may change ranks. He hears it back himself.
        hostChat.Send(new TeamChat(CmdNo.TEAM_CHAT, "", rises));
        Assert.Equal(rises, (await hostChat.Until<TeamChat>((int)CmdNo.TEAM_CHAT)).content);
    }

    [Fact]
    public void A_master_stays_when_he_and_his_sub_master_dismiss_each_other_and_other_members_can_dismiss_nobody()
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient second = SignIn("second");
        using ScriptedClient member = SignIn("member");
        Team team = Found(host, isPublic: true);
        second.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        member.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        host.Ask<TeamPromoteResponse>(new TeamPromoteRequest(team.tag, second.Uid, TeamCalls.SubMaster));
        // The two requests may be handled in either order, and the result must be the same. If the
        // host is first, the other is no longer a member; if the sub-master is first, he is
        // refused, because nobody dismisses the master.
        Parallel.Invoke(
            () => host.Ask<TeamKickResponse>(new TeamKickRequest(team.tag, second.Uid)),
            () => second.Ask<TeamKickResponse>(new TeamKickRequest(team.tag, host.Uid))
        );
        // The ordinary member asks for the list because he is in the team whatever the order was.
        TeamInfoResponse left = member.Ask<TeamInfoResponse>(new TeamInfoRequest(team.tag));
        Assert.Equal([host.Uid, member.Uid], left.team!.members.Select(static one => one.uid));
        int refused = (int)Result.MEMBER_NOT_AUTHORIZED;
        // The member tries what only a higher rank may do: dismiss somebody, change the notice,
        // the settings and the name, and read the requests to join. Each must fail for the same
        // reason.
        Assert.Equal(refused, member.Ask<TeamKickResponse>(new TeamKickRequest(team.tag, host.Uid))._error);
        Assert.Equal(refused, member.Ask<TeamNoticeResponse>(new TeamNoticeRequest(team.tag, "mine"))._error);
        Assert.Equal(refused, member.Ask<TeamSettingReponse>(new TeamSettingRequest(1, false, 0))._error);
        Assert.Equal(refused, member.Ask<TeamNameChangeResponse>(new TeamNameChangeRequest("Mine"))._error);
        Assert.Equal(refused, member.Ask<TeamJoinRequestListResponse>(new TeamJoinRequestListRequest())._error);
    }

    [Fact]
    public void A_player_who_never_closes_the_game_is_shown_as_active()
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient member = SignIn("member");
        Team team = Found(host, isPublic: true);
        member.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        Passed += TimeSpan.FromDays(30);
        // The member doesn't sign in again; his running game only refreshes. This alone must renew
        // the time that the others see, or he would seem to have been away for 30 days.
        member.Ask<RefreshResponse>(new RefreshRequest());
        TeamMember seen = host.Ask<TeamInfoResponse>(new TeamInfoRequest(team.tag)).team!.members.Single(one => one.uid == member.Uid);
        Assert.InRange(Server.Api.Now - seen.lastLoginTimestamp, 0, 60);
    }

    [Fact]
    public void The_copies_for_one_request_cannot_be_given_twice()
    {
        using ScriptedClient first = SignIn("first");
        using ScriptedClient second = SignIn("second");
        using ScriptedClient giver = SignIn("giver");
        Team team = Found(first, isPublic: true);
        second.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        giver.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        int card = first.Login!.decks![0].slots![0].cardBaseId;
        int copies = ExchangeCommands.TermsOf(card)!.REQUEST_COUNT;
        // The giver has exactly enough copies for one request, while two are open for the same
        // card.
        Give(giver, account => account.cards.Find(own => own.cardBaseId == card)!.count = copies);
        first.Ask<TeamCardExchangeResponse>(new TeamCardExchangeRequest(card));
        second.Ask<TeamCardExchangeResponse>(new TeamCardExchangeRequest(card));
        Assert.Equal(0, giver.Ask<TeamCardExchangeAcceptReseponse>(new TeamCardExchangeAcceptRequest(first.Uid))._error);
        Assert.Equal(
            (int)Result.UNUSEABLE_CARD,
            giver.Ask<TeamCardExchangeAcceptReseponse>(new TeamCardExchangeAcceptRequest(second.Uid))._error
        );
        // The count ends at zero and doesn't go below it.
        Assert.Equal(0, Own(giver).cards.Find(own => own.cardBaseId == card)!.count);
        // Only the first request is marked as given. The refused one must stay open for another
        // giver.
        Assert.Single(Server.Api.Accounts.Teams.Find(team.id)!.exchanges, static wish => wish.state == CardExchangeState.DONATED_EXCHANGE);
    }

    /// <summary>
    /// An hour in a full team. Each minute ten members write at the same time, and sometimes one asks for a card that two others want to
    /// give him.
    /// </summary>
    [Fact]
    public async Task Fifty_members_get_the_same_messages_in_the_same_order_and_each_requested_card_comes_once()
    {
        const int minutes = 60;
        const int speakers = 10;
        ScriptedClient[] members = [.. Enumerable.Range(0, Seats).Select(i => SignIn($"member {i}"))];
        Team team = Found(members[0], isPublic: true);
        foreach (ScriptedClient guest in members.Skip(1))
            Assert.Equal(0, guest.Ask<TeamJoinResponse>(new TeamJoinRequest(team.id, ""))._error);
        int card = members[0].Login!.decks![0].slots![0].cardBaseId;
        int copies = ExchangeCommands.TermsOf(card)!.REQUEST_COUNT;
        // Each member starts with the same number of copies, which is enough for one gift. The sum
        // over the team, 50 times that number, must be the same at the end.
        foreach (ScriptedClient member in members)
            Give(member, account => account.cards.Find(own => own.cardBaseId == card)!.count = copies);
        ScriptedLine[] lines = [.. members.Select(static member => member.Chat())];
        // No message is sent until each line has its history. Otherwise a late line would miss the
        // first ones and its list would differ from the others.
        foreach (ScriptedLine line in lines)
            await line.Until<TeamChatHistory>((int)CmdNo.TEAM_CHAT_HISTORY);

        List<string>[] heard = [.. lines.Select(static _ => new List<string>())];
        List<double> delays = [];
        // Each round has three steps: ten members write at once, one writes alone, and in each
        // fourth minute a card changes hands. In minute 0 member 0 asks and 15 and 16 want to
        // give; in minute 56 it is member 14 with 43 and 44. So nobody is asked to give twice.
        for (int minute = 0; minute < minutes; minute++)
        {
            Passed += TimeSpan.FromMinutes(1);
            // In minute 7, for example, members 20 to 29 write. The turn comes round after five
            // minutes, so each member stays far below the limit for floods.
            int[] turn = [.. Enumerable.Range(0, speakers).Select(i => ((minute * speakers) + i) % Seats)];
            Parallel.ForEach(turn, i => lines[i].Send(new TeamChat(CmdNo.TEAM_CHAT, "", $"cmd=151&name={i}&msg={minute}")));
            // Each line reads exactly the ten messages of this round. If one were left over, it
            // would be counted as the single message that is timed next.
            await Task.WhenAll(lines.Select((line, i) => Hear(line, heard[i], speakers)));
            // measure how long a single message needs to reach the last member
            Passed += TimeSpan.FromSeconds(10);
            long said = Stopwatch.GetTimestamp();
            // The dot at the end makes this text different from the one that the same member has
            // just sent in this minute.
            lines[turn[0]].Send(new TeamChat(CmdNo.TEAM_CHAT, "", $"cmd=151&name={turn[0]}&msg={minute}."));
            await Task.WhenAll(lines.Select((line, i) => Hear(line, heard[i], 1)));
            // Time runs from just before the sending until the last of the lines has its message.
            delays.Add(Stopwatch.GetElapsedTime(said, lines.Max(static line => line.Arrived)).TotalMilliseconds);
            // The first 15 members ask in turn. Each time, two other members who have not given a card yet want to give it.
            if (minute % 4 == 0)
                Swap(members[minute / 4], members[15 + (minute / 2)], members[16 + (minute / 2)], card, copies);
        }

        // 60 minutes with 11 messages each make 660 different texts, so none was lost or heard
        // twice in place of another.
        Assert.Equal(minutes * (speakers + 1), heard[0].Distinct().Count());
        // Comparing each list with the first one checks the order as well as the content.
        Assert.All(heard, all => Assert.Equal(heard[0], all));
        // The part after the first `&`, such as "name=7", groups the messages by speaker. OrderBy
        // keeps the order of equal minutes, so the check is only that no earlier minute comes
        // after a later one.
        Assert.All(heard[0].GroupBy(static line => line.Split('&')[1]), static own => Assert.Equal(own.OrderBy(MinuteOf), own));
        // Cards only move between members, so a doubled or lost gift would change this sum.
        Assert.Equal(Seats * copies, members.Sum(member => Own(member).cards.Find(own => own.cardBaseId == card)!.count));
        delays.Sort();
        // With 60 sorted delays, these are the ones at index 30 and 54. They are only reported,
        // because a limit would make the test depend on the speed of the computer.
        output.WriteLine(
            $"A line reaches {Seats} members in {delays[delays.Count / 2]:0.0} ms, nine of ten in {delays[delays.Count * 9 / 10]:0.0} ms."
        );
        foreach (ScriptedLine line in lines)
            line.Dispose();
        foreach (ScriptedClient member in members)
            member.Dispose();

        // Removes the dot of the timed messages: "cmd=151&name=3&msg=12." gives 12.
        static int MinuteOf(string message) =>
            int.Parse(message[(message.LastIndexOf('=') + 1)..].TrimEnd('.'), System.Globalization.CultureInfo.InvariantCulture);

        static async Task Hear(ScriptedLine line, List<string> heard, int count)
        {
            for (int i = 0; i < count; i++)
                heard.Add((await line.Until<TeamChat>((int)CmdNo.TEAM_CHAT)).content);
        }
    }

    /// <summary>Accepts the invitation to a friendly match on a new connection.</summary>
    private ScriptedLine Accept(ScriptedClient guest, ScriptedClient host)
    {
        // The line is returned before an answer is read, because the callers expect different
        // ones: a battle, a wait or an error. They also have to close it.
        ScriptedLine line = new(Server.RealTimePort, guest.Uid, guest.Key!);
        line.Send(
            guest.Sign(
                new K.MatchPackets.MatchRequest
                {
                    modeId = (int)K.NetworkPackets.GAME_TYPE.pvp,
                    isFriendly = true,
                    fuid = host.Uid,
                }
            )
        );
        return line;
    }

    /// <summary>
    /// Lets two members answer one request at the same moment and checks that exactly one of them
    /// loses his copies. If a request takes 10 and each has 10, the asker ends with 20 and the two
    /// givers have 10 together.
    /// </summary>
    private void Swap(ScriptedClient asker, ScriptedClient giver, ScriptedClient other, int card, int copies)
    {
        int had = Copies(asker);
        int both = Copies(giver) + Copies(other);
        Assert.Equal(0, asker.Ask<TeamCardExchangeResponse>(new TeamCardExchangeRequest(card))._error);
        int[] errors = new int[2];
        // Each call writes to its own place in the array, so no lock is needed, and Invoke returns
        // only when both are done.
        Parallel.Invoke(() => errors[0] = Grant(giver), () => errors[1] = Grant(other));
        // Exactly one of the two results is 0. Which of the givers was faster doesn't matter, and
        // that is why their copies are compared as a sum.
        Assert.Single(errors, 0);
        // The asker gets the copies only with this call, and it also closes his request.
        Assert.Equal(0, asker.Ask<TeamCardExchangeCompleteResponse>(new TeamCardExchangeCompleteRequest())._error);
        Assert.Equal((had + copies, both - copies), (Copies(asker), Copies(giver) + Copies(other)));
        int Copies(ScriptedClient player) => Own(player).cards.Find(own => own.cardBaseId == card)!.count;
        int Grant(ScriptedClient player) =>
            player.Ask<TeamCardExchangeAcceptReseponse>(new TeamCardExchangeAcceptRequest(asker.Uid))._error;
    }
}
