/*
 * Hands chat packets to the game as if the chat server had sent them, and checks the team's rooms,
 * the unread counts and the state of friends and members. `Hear` wraps a command text in a team
 * message, and `Receive` passes any record as JSON to the handler of the chat connection, so no
 * socket is needed. The results are then read from `TeamChatManager` (here `Store`),
 * `TcpUserInfoManager` and `Player`. Other tests call the parser and the writers of
 * `ChatMsgCommander` directly.
 */
using K.ChatPackets;
using K.HTTP;
using K.Logic;
using K.Network;
using RuneClash.Net;
using RuneClash.Tests.Player;
using static RuneClash.Net.ChatMsgCommander;
using CmdNo = K.ChatPackets.CmdNo;

namespace RuneClash.Tests;

/// <summary>
/// Messages from the chat server, and how the player's chat rooms show them. The number after `cmd=` is a
/// <see cref="ChatMsgCommander.Cmd"/>: 2 and 3 tell that the sender is online or in a battle, 150 is a notice in the team's chat, 151 a
/// line that a member has typed there, 210 an invitation to a friendly match, 212 a request for cards, 213 its end, and 214 a shared
/// replay.
/// </summary>
public sealed class ChatTests : PlayerTest
{
    private const long Member = 30;
    /// <summary>
    /// The id of the player himself. A `MemberDelete` with this id takes away his team, while one
    /// with the id of `Member` leaves it in place.
    /// </summary>
    private const long Self = 7;

    private static TeamChatManager Store => TeamChatManager.Instance;

    public ChatTests()
    {
        MainSystem.Begin = static () => { };
        MainSystem.LoadMain();
        Steps(3);
        TalkSystem.Instance.Initialize();
    }

    /// <summary>
    /// Without a number after `cmd=` the result is null. With a number but a missing or invalid
    /// value it is a plain `ParseData`: `rankId=many` isn't a number, and the uId of twenty nines
    /// doesn't fit into 64 bits. Only valid values give the specific type. The uId 3000000000 is
    /// valid, although it is too large for an `int`.
    /// </summary>
    [Theory]
    [InlineData("hello", null)]
    [InlineData("cmd=", null)]
    [InlineData("cmd=x", null)]
    [InlineData("cmd=2", typeof(ParseData))]
    [InlineData("cmd=999", typeof(ParseData))]
    [InlineData("cmd=151&name=A&rankId=3&iconId=7&msg=emo=12", typeof(ParseDataTeamChatNormal))]
    [InlineData("cmd=151&name=A&rankId=3&iconId=7&msg=uId=x", typeof(ParseDataTeamChatNormal))]
    [InlineData("cmd=151&name=A&msg=", typeof(ParseData))]
    [InlineData("cmd=151&name=A&rankId=many&msg=x", typeof(ParseData))]
    [InlineData("cmd=213", typeof(ParseData))]
    [InlineData("cmd=213&uId=99999999999999999999", typeof(ParseData))]
    [InlineData("cmd=210&uId=3000000000&name=B&rank=2", typeof(FriendlyMatchInfo))]
    public void Texts_of_other_players_are_read_as_far_as_they_are_valid(string text, System.Type? kind) =>
        Assert.Equal(kind, Parse(text)?.GetType());

    [Fact]
    public void Values_come_back_as_they_were_written()
    {
        ParseDataTeamChatNormal line = Assert.IsType<ParseDataTeamChatNormal>(Parse(MsgTeamChat("1&2")));
        // `&` separates the values of a command, so the writer replaces it in typed text with the
        // full-width ＆. Otherwise "1&2" would end after the 1. Name and rank are those of the
        // player himself.
        Assert.Equal(("1＆2", "Ottoline", 2), (line.msg, line.name, line.rankId));
        ParseDataFriendUpdate profile = Assert.IsType<ParseDataFriendUpdate>(
            Parse(MsgFriendlyUpdate(3_000_000_000, "Bo", 4, 1101, 9, 250, 2, "T1", "Lanterns"))
        );
        Assert.Equal(
            (3_000_000_000, "Bo", 4, 1101, 250, "Lanterns"),
            (profile.uid, profile.nick, profile.rankId, profile.lastHrId, profile.seasonPoint, profile.teamName)
        );
        // The arguments are numbered from 0 and separated by `@`, because `&` already separates
        // the values of the command around them.
        Assert.Equal("strFormat=K@arg0=a@arg1=b", QueryStringFormat("K", "a", "b"));
        Assert.Equal("strFormat=K", ParsingChatMsg("strFormat=K"));
        // A port that isn't a number gives null instead of an exception.
        Assert.Null(ReadServer("port=x&host=h"));
        Assert.Equal(
            (47, "h"),
            ReadServer("port=47&host=h&name=n&region=r&serverId=1") is { } server ? (server.port, server.host) : default
        );
    }

    [Fact]
    public void Each_chat_room_of_the_team_gets_its_own_messages()
    {
        List<string> heard = [];
        // The listener is registered for the normal room, but it also hears the card request and
        // the replay, which have an empty `Text`. The stranger's line is not heard at all.
        Store.AddRefreshUI(entry => heard.Add(entry.Text), enumChatContainer.Normal);
        Hear(CmdNo.TEAM_CHAT, Member, "cmd=151&name=Ada&rankId=3&iconId=7&msg=hi");
        Hear(CmdNo.TEAM_CHAT, 999, "plain words of a stranger");
        Hear(CmdNo.CHATMSG_TEAM_CHAT_CARDEXCHANGE, Member, $"cmd=212&uId={Member}&name=Ada&playerIcon=1&cardId=2101&amount=4&rank=3");
        Hear(CmdNo.CHATMSG_TEAM_CHAT_REPLAY, Member, $"cmd=214&uId={Member}&Sn=5&ExpireTimestamp={Now + 50}");
        Assert.Equal(["hi", "", ""], heard);
        // A room with a listener counts as being read, so the normal room has no unread messages,
        // while the two others have one each.
        Assert.Equal(
            (0, 1, 1),
            (
                Store.GetUnreadCount(enumChatContainer.Normal),
                Store.GetUnreadCount(enumChatContainer.CardExchange),
                Store.GetUnreadCount(enumChatContainer.Replay)
            )
        );
        Assert.True(Store.GetMemberCardExchangeRequest(Member) && Player.isNewTeamMessage);

        // the member has sent the same request again after a lost connection
        Hear(CmdNo.CHATMSG_TEAM_CHAT_CARDEXCHANGE, Member, $"cmd=212&uId={Member}&name=Ada&playerIcon=1&cardId=2101&amount=4&rank=3");
        // The repeated request takes the place of the first one, so neither the number of entries
        // nor the unread count grows.
        Assert.Equal(
            (1, 1),
            (Store.GetUnreadCount(enumChatContainer.CardExchange), Store.GetContainerByContainerType(enumChatContainer.CardExchange).Count)
        );
        Hear(CmdNo.CHATMSG_TEAM_CHAT_CARDEXCHANGE, Member, $"cmd=213&uId={Member}");
        Assert.False(Store.GetMemberCardExchangeRequest(Member));
        // Sends as many lines as the room holds. They push out the older entries, so exactly 100
        // remain and the line "0" is the first.
        for (int i = 0; i < TeamChatManager.M_MAX_CHAT_DATA_COUNT; i++)
            Hear(CmdNo.TEAM_CHAT, Member, $"cmd=151&name=Ada&msg={i}");
        Assert.Equal(
            (100, "0"),
            (
                Store.GetContainerByContainerType(enumChatContainer.Normal).Count,
                Store.GetContainerByContainerType(enumChatContainer.Normal)[0].Text
            )
        );
    }

    [Fact]
    public void A_new_request_stays_unread_when_one_that_was_read_ends()
    {
        const long Other = Member + 1;
        Ask(Member);
        // Registering a listener marks the room as read, and removing it lets later messages count
        // as unread again. So the first request is read and the second is not.
        Store.AddRefreshUI(Read, enumChatContainer.FriendlyMatch);
        Store.RemoveRefreshUI(Read, enumChatContainer.FriendlyMatch);
        Ask(Other);
        // Ends the request that was read. If each end simply lowered the count by one, it would
        // now be 0 and the open request would go unnoticed.
        Hear(CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH, Member, $"cmd=211&uId={Member}");
        Assert.Equal(1, Store.GetUnreadCount(enumChatContainer.FriendlyMatch));
        Hear(CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH, Other, $"cmd=211&uId={Other}");
        Assert.Equal(0, Store.GetUnreadCount(enumChatContainer.FriendlyMatch));

        // A named function, because the removal needs a delegate equal to the one that was added,
        // and two separate lambdas wouldn't be equal.
        static void Read(TEAMCHAT entry) { }

        static void Ask(long member) => Hear(CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH, member, $"cmd=210&uId={member}&name=Ada&rank=2");
    }

    [Fact]
    public void Messages_show_the_players_local_time_in_summer_and_winter()
    {
        // The time zone belongs to the whole process, so the old value is restored at the end. If
        // it is null, setting it removes the variable again.
        string? own = Environment.GetEnvironmentVariable("TZ");
        try
        {
            Environment.SetEnvironmentVariable("TZ", "Europe/Berlin");
            // `TimeZoneInfo` remembers the local zone, so a changed `TZ` has no effect until the
            // cache is cleared. The same holds after restoring it.
            TimeZoneInfo.ClearCachedData();
            // In Berlin noon UTC is 13:00 in January and 14:00 in July, so a fixed offset would
            // fail in one of the two months.
            foreach (int month in (int[])[1, 7])
            {
                DateTime noon = new(2026, month, 15, 12, 0, 0, DateTimeKind.Utc);
                TEAMCHAT line = new() { TimeStamp = new DateTimeOffset(noon).ToUnixTimeSeconds() };
                Assert.Equal(TimeZoneInfo.ConvertTimeFromUtc(noon, TimeZoneInfo.Local), line.dateTime);
            }
        }
        finally
        {
            Environment.SetEnvironmentVariable("TZ", own);
            TimeZoneInfo.ClearCachedData();
        }
    }

    [Fact]
    public void The_history_fills_only_the_rooms_that_it_contains()
    {
        Player.GetTeamMember(Self)!.joinTimestamp = (int)Now - 100;
        Hear(CmdNo.CHATMSG_TEAM_CHAT_REPLAY, Member, $"cmd=214&uId={Member}&Sn=5&ExpireTimestamp={Now + 50}");
        // The player joined the team at −100 and last read the chat at −50. He also sees the message at −110, because it welcomes him.
        Receive(
            new TeamChatHistory
            {
                readuntil = Now - 50,
                history =
                [
                    Line(-200, "cmd=151&name=Ada&msg=before the player came"),
                    Line(-110, "cmd=150&msg=strFormat=TEAM_MSG_CHAT_NOTICE_JOIN@arg0=Ottoline"),
                    Line(-60, "cmd=151&name=Ada&msg=read"),
                    Line(-40, "cmd=151&name=Ada&msg=new"),
                    Line(-30, "no command"),
                ],
                historyFriendlyMatch = [Line(-200, $"cmd=210&uId={Member}&name=Ada&rank=2")],
                historyCardExchange = [Line(-40, "cmd=212&uId=30&cardId=2101"), Line(-30, "cmd=213&uId=30")],
            }
        );
        // Three of the five lines remain. Those at −110 and −60 lie before the last reading at
        // −50, and the one at −40 is new. The line at −200 is older than the membership, and the
        // one at −30 is no command.
        Assert.Equal([true, true, false], Store.GetContainerByContainerType(enumChatContainer.Normal).Select(static entry => entry.IsRead));
        // The request at −40 was ended by the `cmd=213` at −30, so nothing is left to show.
        Assert.Empty(Store.GetContainerByContainerType(enumChatContainer.CardExchange));
        // the offer is older than the player's membership, but still open
        Assert.Equal(Member, Assert.Single(Store.GetContainerByContainerType(enumChatContainer.FriendlyMatch)).uId);
        // rooms that the history doesn't contain keep their messages
        Assert.Single(Store.GetContainerByContainerType(enumChatContainer.Replay));

        // `time` is in seconds relative to `Now`, so negative values lie in the past.
        static HistoryEntry Line(int time, string text) =>
            new()
            {
                uid = Member,
                timestamp = Now + time,
                content = text,
            };
    }

    [Fact]
    public void The_state_of_friends_and_members_follows_the_messages()
    {
        Receive(new StatusList { friends = [new() { uid = 11, online = true }] });
        Hear(CmdNo.TEAM_CHAT, 11, "cmd=3");
        Assert.Equal(TcpUserInfo.State.PlayingGame, TcpUserInfoManager.Instance.FindUserInfo(11)!.state);
        // Mastery and last sign-in are not part of the broadcast text. They are set here to show
        // that an update for the same Herald, 1101, keeps them.
        K.HTTP.Friend known = Player.FindFriend(11)!;
        (known.lastHrId, known.lastHrMasteryPoint, known.lastLoginTimestamp) = (1101, 300, Now - 60);
        Receive(new Broadcast(MsgFriendlyUpdate(11, "Ada II", 4, 1101, 0, 250, 2, "", "")));
        K.HTTP.Friend told = Player.FindFriend(11)!;
        Assert.Equal(("Ada II", 300, known.lastLoginTimestamp), (told.nick, told.lastHrMasteryPoint, told.lastLoginTimestamp));
        // each Herald has its own mastery
        Receive(new Broadcast(MsgFriendlyUpdate(11, "Ada II", 4, 1201, 0, 250, 2, "", "")));
        // The last Herald has changed from 1101 to 1201, so the 300 points known for the old one
        // must not be carried over.
        Assert.Equal(0, Player.FindFriend(11)!.lastHrMasteryPoint);
        Receive(new FriendDeleteNotify { uid = 11 });
        Assert.False(Player.isExistFriend(11));

        // members of the team send the same message, whether they are friends or not
        Receive(new Broadcast(MsgFriendlyUpdate(Member, "Berta", 5, 1201, 0, 300, 2, "", "")));
        Assert.Equal("Berta", Player.GetTeamMember(Member)!.nick);

        // a member leaves, and then the player himself is removed
        Receive(new MemberDelete { uid = Member });
        Assert.NotNull(Player.PlayerTeam);
        Receive(new MemberDelete { uid = Self });
        // The message about the removal needs a few frames to open.
        Steps(5);
        Assert.Null(Player.PlayerTeam);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
    }

    [Fact]
    public void A_player_who_was_friend_and_member_stays_known_until_he_is_neither()
    {
        const long Friend = 12;
        Receive(new StatusList { friends = [new() { uid = Friend, online = true }, new() { uid = Member, online = true }] });
        Player.AddFriend(new K.HTTP.Friend { uid = Member });
        // Each of the two loses one role: `Friend` leaves the team, and `Member` is no longer a
        // friend. The role that remains must keep their online state.
        Receive(new MemberDelete { uid = Friend });
        Receive(new FriendDeleteNotify { uid = Member });
        Assert.True(TcpUserInfoManager.Instance.FindUserInfo(Friend)?.IsOnline());
        Assert.True(Player.GetTeamMember(Member)!.IsConnect);

        Receive(new MemberDelete { uid = Member });
        // With the membership his last role is gone, and only now is his entry removed.
        Assert.Null(TcpUserInfoManager.Instance.FindUserInfo(Member));
    }

    /// <summary>
    /// Stamps the message with the present time, so it is newer than the player's membership.
    /// </summary>
    private static void Hear(CmdNo command, long sender, string text) =>
        Receive(new TeamChat(command, "", text) { uid = sender, timestamp = Now });

    /// <summary>
    /// Writes the record as JSON and calls the handler directly, so the game reads the same kind of
    /// text that a connection would deliver. The command number comes from the record itself.
    /// </summary>
    private static void Receive(K.NetworkPackets.Command record) =>
        TcpClients.Instance.chat.on_RecvPacket!(TcpResult.OK, new RecvPacket(TcpResult.OK, record._cmdno, JsonFields.ToJson(record)));
}
