/*
 * Plays whole battles between scripted clients and a home server, and checks that clients, stored
 * results and replays agree on what happened. In the full battles, Fight finds an opponent and
 * plays to the end, and the test then compares what the client saw with what the server reports or
 * stores. Other tests build a BattleRoom, Battles or MatchHall directly, with a clock of their own
 * and lines that lead nowhere, and move them on by calling Tick or Hear. These can shift LastHeard
 * to imitate a silent connection without waiting.
 */
using System.IO;
using System.Threading;
using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

public sealed class LiveBattleTests : ServerTest
{
    /// <summary>Battles run this many times as fast, so that they take seconds instead of minutes.</summary>
    private const int Haste = 20;

    /// <summary>
    /// One real second is 20,000 ms for the battles. Real delays in these tests therefore cover 20
    /// times as much battle time.
    /// </summary>
    protected override Func<long> BattleClock => static () => Environment.TickCount64 * Haste;

    /// <param name="isLate">The player who left and came back is still loading when his opponent has seen the end of the battle.</param>
    [Theory]
    [InlineData(int.MaxValue, false)]
    [InlineData(40_000, false)]
    [InlineData(40_000, true)]
    public async Task Two_players_see_the_same_battle_in_every_frame(int leaveAt, bool isLate)
    {
        using ScriptedClient one = new(ServerDoor.To(Server), "player-1");
        using ScriptedClient other = new(ServerDoor.To(Server), "player-2");
        one.SignIn();
        other.SignIn();
        // The task has to exist before the other player begins, because in the late case his
        // loading waits for it.
        Task first = one.Fight();
        if (isLate)
            other.Loading = first;
        // The limit turns a battle that hangs into a failure.
        await Task.WhenAll(first, other.Fight(leaveAt)).WaitAsync(TimeSpan.FromMinutes(2));

        // One client may have counted more frames than the other when the battle ends, so only the
        // frames that both have are compared.
        int frames = Math.Min(one.Hashes.Count, other.Hashes.Count);
        // Without this, two empty lists would also count as equal.
        Assert.True(frames > 1000, $"only {frames} frames");
        Assert.Equal(one.Hashes.Take(frames), other.Hashes.Take(frames));
        Assert.True(one.Played > 5 && other.Played > 0, $"{one.Played} and {other.Played} cards");
        // The result that the server sent to each player has to be the one that the first client
        // calculated itself.
        Assert.Equal(((int)one.Seen, (int)one.Seen), (one.End!.result, other.End!.result));
        PvpEndResponse[] ends = [one.Ask<PvpEndResponse>(new PvpEndRequest()), other.Ask<PvpEndResponse>(new PvpEndRequest())];
        Assert.All(ends, end => Assert.Equal(1, end.pvp!.totalPlayCount));
        // A draw gives no win to anybody. Otherwise exactly one of the two players has a win, so
        // the sum is 1.
        Assert.Equal(one.End.result == (int)enumGameResult.Draw ? 0 : 1, ends.Sum(end => end.pvp!.totalWinCount));
    }

    /// <summary>A player can only come back to his newest battle. He has lost the first one, whatever happens in it.</summary>
    [Fact]
    public async Task A_player_who_joins_another_battle_has_lost_the_first_one()
    {
        const int left = 20_000;
        using ScriptedClient player = new(ServerDoor.To(Server), "restless") { StaysAway = true };
        using ScriptedClient friend = SignIn("friend");
        player.SignIn();
        // The friend receives news about this player. His chat is opened and its status list read
        // before the battle, so that no update is missed.
        Give(player, account => account.friends.Add(friend.Uid));
        using ScriptedLine told = friend.Chat();
        await told.Until<K.ChatPackets.StatusList>((int)K.ChatPackets.CmdNo.STATUS_LIST);
        await player.Fight(left);
        // Signing in again delivers the battle that is still open. Its id and key are kept to try
        // them again after the second battle.
        player.SignIn();
        (long first, string key) = (player.GameId, player.Login!.temp!.gameKey);
        Assert.Equal(first, player.Login.temp.gameId);
        await player.Fight(left);
        player.SignIn();
        Assert.Equal((true, player.GameId), (player.Login.temp!.pvpResumeGame, player.Login.temp.gameId));
        Assert.NotEqual(first, player.GameId);
        // The key is the right one for the first battle, but the server refuses it since the
        // player has joined a newer one.
        await Assert.ThrowsAsync<InvalidOperationException>(() => player.Return(first, key));
        // Both battles go on without him, so their results arrive later. This waits up to about 60
        // seconds for them.
        for (int i = 0; i < 600 && Own(player).pvp.totalPlayCount < 2; i++)
            await Task.Delay(100);
        Assert.Equal((2, 0), (Own(player).pvp.totalPlayCount, Own(player).pvp.totalWinCount));

        // Friends are told that he is in the second battle. The end of the first battle may be reported before that, but not after it.
        List<(string, long)> news = [];
        // Reads updates until the end of the second battle is reported. An update without a battle
        // is kept as a default pair, so the comparison below would notice it.
        while (news.LastOrDefault() != ("unsetIngame", player.GameId))
            news.Add(
                (await told.Until<K.ChatPackets.StatusUpdate>((int)K.ChatPackets.CmdNo.STATUS_UPDATE)).ingame is { } battle
                    ? (battle.cmd, battle.gameId)
                    : default
            );
        // News of the first battle is skipped only at the beginning. If its end were reported
        // between the two entries of the second battle, or instead of one, the lists would differ.
        Assert.Equal([("setIngame", player.GameId), ("unsetIngame", player.GameId)], news.SkipWhile(said => said.Item2 == first));
    }

    /// <summary>The battle itself ends as a draw.</summary>
    [Fact]
    public void The_replay_of_a_battle_that_a_player_has_given_up_is_a_defeat()
    {
        using ScriptedClient restless = SignIn("restless");
        using ScriptedClient other = SignIn("other");
        ScriptedClient[] players = [restless, other];
        BattleRoom room = new(
            1,
            new BattleSetup(
                GAME_TYPE.pvp,
                enumGameMode.SCORE,
                [SeatOf(players[0].Uid, enumTeam.Blue), SeatOf(players[1].Uid, enumTeam.Red)],
                1
            ),
            static () => 0
        );
        Begin(room);
        // He gives up while the battle is running, so the room knows this before Abandon ends it
        // for both.
        room.GiveUp(players[0].Uid);
        room.Abandon();
        Server.Api.Do(() => ReplayKeeper.Keep(Server.Api.Accounts, room, static _ => "", Server.Api.Now));

        // The same battle is stored with a different result for each player: a defeat for the one
        // who gave up, a draw for the one who stayed.
        Assert.Equal(
            [PLAYERCONDITION.PLAYERCONDITION_LOST, PLAYERCONDITION.PLAYERCONDITION_DRAW],
            players.Select(player => (PLAYERCONDITION)ReplayKeeper.Of(Server.Api.Accounts, Own(player)).Single().gameResult)
        );
    }

    /// <summary>Otherwise a player who signs in at this moment would see the lobby without the result.</summary>
    [Fact]
    public void A_player_can_return_to_his_battle_until_its_result_is_stored()
    {
        using Battles battles = new(static () => 0);
        BattleRoom room = battles.Open(
            new BattleSetup(GAME_TYPE.pvp, enumGameMode.SCORE, [SeatOf(1, enumTeam.Blue), SeatOf(2, enumTeam.Red)], 1)
        );
        Begin(room);
        BattleRoom? open = null;
        // Looks the battle up from inside the event, which is the moment when the result is to be
        // stored. The player must still find his room then, and no longer when Abandon has
        // returned.
        battles.Ended += _ => open = battles.FindOf(1);
        room.Abandon();
        Assert.Equal((room, null), (open, battles.FindOf(1)));
    }

    /// <summary>A spectator's modified client sends an emoticon of the shop, and then one that he owns.</summary>
    [Fact]
    public async Task Spectators_can_only_send_emoticons_that_they_own()
    {
        const int stolen = 25;
        const int own = 3;
        using ScriptedClient player = SignIn("player");
        using ScriptedClient fan = SignIn("fan");
        Task battle = player.Fight();
        // The first hash shows that the battle is running. Only then is GameId the battle that the
        // fan can join.
        while (player.Hashes.Count == 0)
            await Task.Delay(10);
        using ScriptedLine seat = new(Server.RealTimePort, fan.Uid, fan.Key!, ServerDoor.To(Server));
        seat.Send(fan.Sign(new JoinObserver { _cmdno = (int)CmdNo.joinObserver, gameId = player.GameId }));
        // The forbidden emoticon goes first. If the server passed it on, it would arrive before
        // the permitted one and the comparison below would fail.
        foreach (int word in (int[])[stolen, own])
            seat.Send(
                new K.NetworkPackets.Emoticon
                {
                    _emoticon = new EmoticonPacket
                    {
                        userid = fan.Uid,
                        emoticonId = word,
                        observerTargetUid = player.Uid,
                    },
                }
            );
        EmoticonPacket shown;
        // Emoticons of the players themselves may arrive, too, and are skipped.
        do shown = (await seat.Until<K.NetworkPackets.Emoticon>((int)CmdNo.emoticon))._emoticon!;
        while (shown.userid != fan.Uid);
        Assert.Equal(own, shown.emoticonId);
        seat.Dispose();
        await battle;
    }

    /// <summary>The result can't be stored at first, because the disk is full.</summary>
    [Fact]
    public async Task A_player_without_an_opponent_gets_an_AI_player()
    {
        using ScriptedClient player = SignIn("alone");
        Task battle = player.Fight();
        // The player needs the accounts to get into his battle, so the disk may fill up only after
        // he has had time for this.
        await Task.Delay(1000);
        Write(HardTimesTests.FillDisk);
        await battle;
        Assert.Equal((int)player.Seen, player.End!.result);
        // The player sees the end of his battle although the result isn't stored. That the count
        // is still 0 proves that the full disk had an effect.
        Assert.Equal(0, Own(player).playCount);
        Write(HardTimesTests.EmptyDisk);
        // Once there is space again, the server has to store the result by itself. It gets about
        // 10 seconds for this.
        for (int i = 0; i < 100 && Own(player).playCount == 0; i++)
            await Task.Delay(100);

        Assert.NotEqual(0, player.Ask<AIEndResponse>(new AIEndRequest()).quests!.Sum(quest => quest.count) + player.Played);
    }

    /// <summary>One player's client is silent for some seconds. When the server hears from it again, he is matched.</summary>
    [Fact]
    public void A_player_who_does_not_answer_is_not_matched()
    {
        using Battles battles = new(static () => 0);
        // The clock of the hall stands still, so the wait for an opponent never runs out and no AI
        // player can take the place of the missing match.
        MatchHall hall = new(
            battles,
            new MatchMaker(Server.Api.Accounts, () => Server.Api.Now),
            Server.Api.Sessions,
            Server.Api.Chat,
            opponentWait: 100,
            static () => 0
        );
        using ScriptedClient one = SignIn("one");
        using ScriptedClient other = SignIn("other");
        Line lost = Ask(one);
        // Sets back the time at which the server last heard from him, as if he had been silent for
        // 4000 ms.
        lost.LastHeard -= 4000;
        Ask(other);
        // Both requests are kept, but no battle is opened for them.
        Assert.Equal((2, 0), (hall.Count, battles.Count));
        lost.LastHeard += 4000;
        // He doesn't have to ask again. His old request is matched at the next tick after he was
        // heard.
        hall.Tick();
        Assert.Equal((0, 1), (hall.Count, battles.Count));

        // Hands a match request to the hall as if it had arrived on a line. What the hall sends
        // back goes to Stream.Null and is lost. The line is returned so that the test can change
        // when it was last heard.
        Line Ask(ScriptedClient player)
        {
            Line line = new(new(), Stream.Null, Server.Api.Sessions);
            hall.Hear(line, 202, JsonFields.ToJson(player.Sign(new K.MatchPackets.MatchRequest { modeId = (int)GAME_TYPE.pvp })));
            return line;
        }
    }

    /// <summary>The opponent lost his connection when he was told of the battle.</summary>
    [Fact]
    public void A_battle_is_cancelled_soon_when_the_opponent_does_not_join()
    {
        // The clock moves on by 1 ms at each reading, so a long wait can't be the reason why the
        // room closes.
        long now = 0;
        Line told = new(new(), Stream.Null, new());
        Seat away = SeatOf(1, enumTeam.Blue);
        Seat there = SeatOf(2, enumTeam.Red);
        // The room can see from this line whether the player who hasn't joined is still there.
        away.MatchLine = told;
        BattleRoom room = new(1, new BattleSetup(GAME_TYPE.pvp, enumGameMode.SCORE, [away, there], 1), () => ++now);
        told.LastHeard -= 16_000;
        // Nobody has joined yet, so nobody is kept waiting and the battle stays open although the
        // line is silent.
        room.Tick();
        Assert.False(room.IsClosed);
        // Now one player waits for the other, whose line has been silent for 16,000 ms. The next
        // tick cancels the battle.
        there.HasJoined = true;
        room.Tick();
        Assert.True(room.IsClosed);
    }

    /// <summary>The server still takes the lost connection for open.</summary>
    [Fact]
    public void A_battle_begins_soon_when_a_player_loses_his_connection_while_it_loads()
    {
        // The clock of the room stands still, so only the silent line can make the battle begin.
        BattleRoom room = new(
            1,
            new BattleSetup(GAME_TYPE.pvp, enumGameMode.SCORE, [SeatOf(1, enumTeam.Blue), SeatOf(2, enumTeam.Red)], 1),
            static () => 0
        );
        Line there = Sit(1);
        Line lost = Sit(2);
        // Only one player reports that he has loaded. The battle must not begin yet, because the
        // other line still counts as alive.
        room.Hear(there, (int)CmdNo.doneloading, "{}");
        room.Tick();
        room.Hear(there, (int)CmdNo.ready, "{}");
        Assert.False(room.IsPlaying);
        lost.LastHeard -= 16_000;
        // The lost player has reported neither that he has loaded nor that he is ready. The room
        // gets two ticks to get past both steps without him.
        room.Tick();
        room.Tick();
        Assert.True(room.IsPlaying);

        // Joins with the key that SeatOf gives to each seat, and returns the line so that the test
        // can speak for it or let it fall silent.
        Line Sit(long uid)
        {
            Line line = new(new(), Stream.Null, new());
            Assert.True(room.Join(line, new Join { uid = uid, gameKey = "key" }));
            return line;
        }
    }

    [Fact]
    public void The_clock_of_the_battles_stands_still_while_the_computer_sleeps()
    {
        // The test moves this variable instead of waiting. The clock compares it with its value at
        // the previous reading, so each jump is followed by a reading.
        long machine = 1000;
        WakingClock clock = new(() => machine);
        // A gap of 4000 ms still counts as time awake: 1000 + 4000 = 5000.
        machine += 4000;
        Assert.Equal(5000, clock.Now);
        // An hour between two readings means that the computer slept. None of it is added.
        machine += 3_600_000;
        Assert.Equal(5000, clock.Now);
        // Time goes on from where it stood, so 5000 + 10 = 5010, although the machine's own
        // counter is an hour ahead.
        machine += 10;
        Assert.Equal(5010, clock.Now);
        // the computer sleeps once more
        machine += 60_000;
        // A minute is also taken for sleep, and a second sleep is left out just as the first one.
        Assert.Equal(5010, clock.Now);
    }

    [Fact]
    public async Task Players_with_different_rules_are_not_matched()
    {
        using ScriptedClient one = new(ServerDoor.To(Server), "one") { Rules = "1", QuitsAt = CmdNo.join };
        using ScriptedClient other = new(ServerDoor.To(Server), "other") { Rules = "2", QuitsAt = CmdNo.join };
        one.SignIn();
        other.SignIn();
        // Both clients quit when they should join, so the test ends as soon as each has been given
        // a battle.
        await Task.WhenAll(one.Fight(), other.Fight());

        // Each has a battle of his own. If they had been matched, both would have the same id.
        Assert.NotEqual(one.GameId, other.GameId);
    }

    [Fact]
    public async Task Players_with_different_versions_are_told_who_has_to_update_and_friends_are_not_matched()
    {
        using ScriptedClient old = new(ServerDoor.To(Server), "old") { Version = 1 };
        using ScriptedClient late = new(ServerDoor.To(Server), "late") { Version = 2 };
        using ScriptedClient same = new(ServerDoor.To(Server), "same") { Version = 2 };
        foreach (ScriptedClient player in (ScriptedClient[])[old, late, same])
            player.SignIn();
        using ScriptedLine lateChat = late.Chat();
        using ScriptedLine sameChat = same.Chat();
        // The status list shows that the server has registered the chat. The notices depend on who
        // is online, so both lists are awaited before anybody asks.
        await lateChat.Until<K.ChatPackets.StatusList>((int)K.ChatPackets.CmdNo.STATUS_LIST);
        await sameChat.Until<K.ChatPackets.StatusList>((int)K.ChatPackets.CmdNo.STATUS_LIST);
        // Only players with version 2 are in the chat now, so this one hears nothing, while the
        // old client learns at once that the others are newer.
        Assert.Null(Notice(late));
        Assert.Equal(BattleCommands.OthersAreNewer, Notice(old)!.id);
        using ScriptedLine oldChat = old.Chat();
        await oldChat.Until<K.ChatPackets.StatusList>((int)K.ChatPackets.CmdNo.STATUS_LIST);
        // The old client has now opened its chat, too. The same question therefore gets another
        // answer than before.
        Assert.Equal(BattleCommands.OthersAreOlder, Notice(late)!.id);

        const int wrongVersions = 2023;
        using ScriptedLine host = late.Invite();
        using ScriptedLine guest = new(Server.RealTimePort, old.Uid, old.Key!);
        guest.Send(
            old.Sign(
                new K.MatchPackets.MatchRequest
                {
                    modeId = (int)GAME_TYPE.pvp,
                    isFriendly = true,
                    fuid = late.Uid,
                }
            )
        );
        // Both sides are told the reason. If only the guest were, the host would go on waiting for
        // him.
        Assert.Equal(wrongVersions, (await host.Until<K.MatchPackets.MatchError>(200))._retcode);
        Assert.Equal(wrongVersions, (await guest.Until<K.MatchPackets.MatchError>(200))._retcode);

        // Asks to start a game and returns the notice in the answer, or null if there is none.
        static ServerNoticeInfo? Notice(ScriptedClient player) =>
            player.Ask<GameStartResponse>(new GameStartRequest { modeId = (int)GAME_TYPE.pvp }).maintenanceInfo;
    }

    /// <summary>Another player looks for a battle meanwhile, and his request has to wait until the accounts are free.</summary>
    [Fact]
    public async Task A_battle_goes_on_while_accounts_are_busy()
    {
        using ScriptedClient player = SignIn("fighter");
        using ScriptedClient other = SignIn("waiter");
        TimeSpan longest = default;
        TaskCompletionSource begun = new();
        player.Waited += time =>
        {
            longest = time > longest ? time : longest;
            // The event is raised again and again, and SetResult would throw the second time.
            begun.TrySetResult();
        };
        _ = player.Fight();
        // The first ping shows that the battle is running. If the accounts were blocked earlier,
        // the battle might not begin at all.
        await begun.Task;
        _ = other.Fight();
        // Runs on the thread of the test and holds the accounts for five seconds, while the other
        // player's request waits for them.
        Server.Api.Do(() => Thread.Sleep(5000));
        // `Waited` reports the time between two pings only when the second one arrives
        await Task.Delay(1000);
        // If the battle stood still as long as the accounts were busy, the longest gap would be
        // about 5 seconds and exceed the limit of 4.
        Assert.InRange(longest.TotalSeconds, 0, 4);
    }

    [Theory]
    [InlineData(GAME_TYPE.Arena_standard)]
    [InlineData(GAME_TYPE.Arena_draft)]
    public async Task An_arena_player_without_an_opponent_gets_an_AI_player(GAME_TYPE mode)
    {
        using ScriptedClient player = SignIn("gladiator");
        // Takes the first season of this mode that hasn't closed yet. It may still lie in the
        // future.
        ModeInfo season = player
            .Ask<ModeListResponse>(new ModeListRequest())
            .modeList!.First(season => season.eventId == (int)mode && season.close > Server.Api.Now);
        // Moves the server's time forward to the opening. If the season opens in 600 seconds, 600
        // are added; if it is already open, the difference is negative and becomes 0.
        Passed = TimeSpan.FromSeconds(long.Max(0, season.open - Server.Api.Now));
        Assert.Equal(0, player.Ask<ModeJoinResponse>(new ModeJoinRequest(season.seasonId, 0, 0))._error);
        await player.Fight(mode: mode);

        Assert.Equal((int)player.Seen, player.End!.result);
        Modes run = player.Ask<GameModeEndResponse>(new GameModeEndRequest()).mode!;
        // The only human player sits on the blue side, so a blue win is his win. A draw changes
        // neither number.
        Assert.Equal(
            player.Seen switch
            {
                enumGameResult.BlueWin => (1, 0),
                enumGameResult.RedWin => (0, 1),
                _ => (0, 0),
            },
            (run.win, run.lose)
        );
    }

    /// <summary>
    /// The liar also asks for a board that doesn't exist, and reports the end a minute of battle time after he has seen it.
    /// </summary>
    [Fact]
    public async Task A_false_report_does_not_change_the_result_and_friendly_matches_do_not_count()
    {
        using ScriptedClient liar = new(ServerDoor.To(Server), "liar")
        {
            Lies = true,
            Board = 64,
            Dawdles = 60_000 / Haste,
        };
        using ScriptedClient honest = SignIn("honest");
        liar.SignIn();
        Befriend(liar, honest);
        // The liar is the host, for whom the friend is 0. The guest names the host's uid.
        await Task.WhenAll(liar.Fight(friend: 0), honest.Fight(friend: liar.Uid));

        Assert.True(honest.Hashes.Count > 1000, $"only {honest.Hashes.Count} frames");
        // The result sent to the liar is compared with what the honest client saw, so his own
        // report can't have decided it.
        Assert.Equal((int)honest.Seen, liar.End!.result);
        Assert.Equal(0, liar.Ask<FriendlyMatchEndResponse>(new FriendlyMatchEndRequest()).pvp!.totalPlayCount);
    }

    /// <summary>The host leaves the battle in between and comes back.</summary>
    [Fact]
    public async Task The_team_reads_that_friends_have_finished_their_match()
    {
        const string words = "cmd=217&msg=It is over.";
        using ScriptedClient host = new(ServerDoor.To(Server), "host") { LastWords = words };
        using ScriptedClient guest = SignIn("guest");
        host.SignIn();
        // Both have to be in one team, because the guest later reads the words in the history of
        // the team's chat.
        guest.Ask<TeamJoinResponse>(new K.HTTP.TeamJoinRequest(Found(host, isPublic: true).id, ""));

        await Task.WhenAll(host.Fight(leaveAt: 30_000, friend: 0), guest.Fight(friend: host.Uid));

        // Makes sure that the host really left and came back. Otherwise the test would pass
        // without covering this case.
        Assert.True(host.HasReturned);
        using ScriptedLine chat = guest.Chat();
        // The chat is opened only after the match, so the words must have been stored in the
        // history and not just sent to members who were online.
        K.ChatPackets.TeamChatHistory said = await chat.Until<K.ChatPackets.TeamChatHistory>((int)K.ChatPackets.CmdNo.TEAM_CHAT_HISTORY);
        Assert.Contains(said.history!, static entry => entry.content == words);
    }

    /// <summary>
    /// Outside the arena, clients join with the board of the player's current deck, even if he has chosen another deck for this battle. The
    /// server must use the board of the chosen deck.
    /// </summary>
    [Fact]
    public async Task Friends_meet_on_the_boards_of_the_decks_that_they_have_chosen()
    {
        using ScriptedClient host = SignIn("host");
        using ScriptedClient guest = SignIn("guest");
        Befriend(host, guest);
        (SimpleDeck own, SimpleDeck other) = (host.Login!.decks![0], host.Login.decks[1]);
        // The choice of a deck is made with this request, before the invitation. The host takes
        // the second deck and the guest the first. Both numbers come from the host's login, so the
        // test relies on new players having the same decks.
        host.Ask<GameStartResponse>(new GameStartRequest { modeId = (int)GAME_TYPE.pvp, deckNo = other.deckNo });
        guest.Ask<GameStartResponse>(new GameStartRequest { modeId = (int)GAME_TYPE.pvp, deckNo = own.deckNo });
        using ScriptedLine invitation = host.Invite();
        using ScriptedLine answer = new(Server.RealTimePort, guest.Uid, guest.Key!);
        answer.Send(
            guest.Sign(
                new K.MatchPackets.MatchRequest
                {
                    modeId = (int)GAME_TYPE.pvp,
                    isFriendly = true,
                    fuid = host.Uid,
                }
            )
        );
        using ScriptedLine first = await Join(host, invitation);
        using ScriptedLine second = await Join(guest, answer);

        PlayerList table = await first.Until<PlayerList>((int)CmdNo.playerlist);
        // Sorts the host to the front, because false comes before true. He must have the board of
        // the second deck, although he joined with that of the first.
        Assert.Equal(
            [(int)other.mapColor, (int)own.mapColor],
            table.players!.OrderBy(player => player.uid != host.Uid).Select(static player => player.deck!.mapColor)
        );

        // Waits until the match is made and joins the battle with its id and key on a new line.
        // Both players send the board of the first deck here, which is wrong for the host. The
        // caller has to dispose the returned line.
        async Task<ScriptedLine> Join(ScriptedClient player, ScriptedLine match)
        {
            K.MatchPackets.MatchMade made = await match.Until<K.MatchPackets.MatchMade>(203);
            ScriptedLine line = new(Server.RealTimePort, player.Uid, player.Key!);
            line.Send(
                player.Sign(
                    new Join
                    {
                        _cmdno = (int)CmdNo.join,
                        gameId = made.gameId,
                        gameKey = made.gameKey,
                        modeId = made.modeId,
                        mapColor = (int)own.mapColor,
                    }
                )
            );
            return line;
        }
    }

    [Theory]
    [InlineData(Trick.CardFromDeck)]
    [InlineData(Trick.ExtraCard)]
    [InlineData(Trick.EnemyGround)]
    [InlineData(Trick.FreeSkill)]
    [InlineData(Trick.Flood)]
    public async Task A_player_who_breaks_the_rules_has_lost(Trick trick)
    {
        using ScriptedClient cheat = new(ServerDoor.To(Server), "cheat") { Trick = trick };
        using ScriptedClient honest = SignIn("honest");
        cheat.SignIn();
        await Task.WhenAll(cheat.Fight(), honest.Fight());

        // The cheat has no win and the honest player has one, whatever the cards would have led
        // to.
        Assert.Equal(
            (0, 1),
            (
                cheat.Ask<PvpEndResponse>(new PvpEndRequest()).pvp!.totalWinCount,
                honest.Ask<PvpEndResponse>(new PvpEndRequest()).pvp!.totalWinCount
            )
        );
        Assert.True(honest.Played > 0);
        // The replay must contain a battle, but a client that floods the server with commands must
        // not make it grow without bounds.
        Assert.InRange(JsonFields.ToJson(Server.Api.Accounts.Replays.Find(honest.GameId)).Length, 1000, 1_000_000);
    }

    /// <summary>If a player doesn't join, the battle is cancelled. If he leaves while it is loading, it begins without him.</summary>
    [Theory]
    [InlineData(CmdNo.join)]
    [InlineData(CmdNo.playerlist)]
    public async Task A_player_does_not_wait_for_ever_for_an_opponent_who_has_left(CmdNo quitsAt)
    {
        using ScriptedClient quitter = new(ServerDoor.To(Server), "quitter") { QuitsAt = quitsAt };
        using ScriptedClient honest = SignIn("honest");
        quitter.SignIn();
        // The honest player looks for an opponent first, and his task is awaited only after the
        // other has quit.
        Task waits = honest.Fight();
        await quitter.Fight();
        if (quitsAt == CmdNo.join)
        {
            // When the opponent never joins, the cancelled battle ends Fight with an error that
            // contains its code. The player then looks for a battle once more.
            Assert.Contains("2021", (await Assert.ThrowsAsync<InvalidOperationException>(() => waits)).Message, StringComparison.Ordinal);
            waits = honest.Fight();
        }
        await waits;
        Assert.Equal((int)honest.Seen, honest.End!.result);
        // The count is 1 in both cases, so a cancelled battle isn't counted, while one that began
        // without the opponent is.
        Assert.Equal(1, honest.Ask<PvpEndResponse>(new PvpEndRequest()).pvp!.totalPlayCount);
    }

    /// <summary>Otherwise a player who dislikes his opponent's deck could wait until the battle is cancelled.</summary>
    [Fact]
    public async Task A_player_who_never_finishes_loading_has_lost()
    {
        using ScriptedClient hanger = new(ServerDoor.To(Server), "hanger") { Hangs = true };
        using ScriptedClient honest = SignIn("honest");
        hanger.SignIn();
        // This client never finishes loading, so its task isn't awaited.
        _ = hanger.Fight();
        await honest.Fight();
        // Read directly from the accounts, because the client that hangs doesn't ask for its
        // result.
        Assert.Equal((1, 1), (Own(honest).pvp.totalWinCount, Own(hanger).pvp.totalLoseCount));
    }

    [Fact]
    public async Task A_battle_is_watched_while_it_runs_and_played_again_afterwards()
    {
        using ScriptedClient one = SignIn("one");
        using ScriptedClient other = SignIn("other");
        using ScriptedClient fan = SignIn("fan");
        using ScriptedClient friend = SignIn("friend");
        Task battle = Task.WhenAll(one.Fight(), other.Fight(leaveAt: 60_000), fan.Watch());
        // A friend can only watch a battle that is already on air. The second condition keeps the
        // loop from running for ever if the battle ends without being watched.
        while (!one.IsOnAir && !battle.IsCompleted)
            await Task.Delay(10);
        await Task.WhenAll(battle, friend.Watch(asFriend: true));
        Assert.Equal((true, true), (one.IsOnAir, other.IsOnAir));
        Assert.Equal(one.Seen, fan.Seen);
        // The spectator has to see every frame from the first to the last, so the whole lists are
        // compared and not only their common beginning.
        Assert.Equal(one.Hashes, fan.Hashes);

        ReplayHeader header = one.Ask<PvpEndResponse>(new PvpEndRequest()).replayHeader!;
        // Having watched the battle as a stranger doesn't give the fan access to its replay.
        Assert.NotEqual(0, fan.Ask<ReplayDownloadResponse>(new ReplayDownloadRequest(header.gameId))._error);
        ReplayDownload recorded = one.Ask<ReplayDownloadResponse>(new ReplayDownloadRequest(header.gameId)).replay!;
        using HeadlessMatch again = new(
            new HeadlessMatchSetup
            {
                Players = recorded.players!,
                Seed = recorded.randomseed,
                Mode = recorded.gameRule,
                Commands = recorded.inputQueue,
            }
        );
        // The players, the seed, the rules and the recorded commands are enough to calculate the
        // same result again. If anything else influenced a battle, this could differ.
        Assert.Equal(one.Seen, again.Run());

        // a spectator who has watched a friend's battle can see the replay
        ReplayHeader watched = friend.Ask<ObserveEndResponse>(new ObserveEndRequest()).replayHeader!;
        Assert.Equal(header.gameId, watched.gameId);
        Assert.Equal(0, friend.Ask<ReplayDownloadResponse>(new ReplayDownloadRequest(watched.gameId))._error);

        // Only a player of the battle can share its replay. Only members of his team then find it. Each player can like it once.
        Assert.Empty(fan.Ask<ReplayListResponse>(new ReplayListRequest([header.sn])).replayHeaders!);
        Assert.Equal(0, fan.Ask<ReplayShareResponse>(new ReplayShareRequest(header.sn, 0)).isExistReplay);
        Assert.True(one.Ask<ReplayShareResponse>(new ReplayShareRequest(header.sn, 0)).replayHeader!.shareExpireTimestamp > 0);
        // The replay is shared now, but the fan isn't in the player's team yet and still finds
        // nothing. After he has joined it, the same request returns one replay.
        Assert.Empty(fan.Ask<ReplayListResponse>(new ReplayListRequest([header.sn])).replayHeaders!);
        Assert.Equal(0, fan.Ask<TeamJoinResponse>(new K.HTTP.TeamJoinRequest(Found(one, isPublic: true).id, ""))._error);
        Assert.Single(fan.Ask<ReplayListResponse>(new ReplayListRequest([header.sn])).replayHeaders!);
        Assert.Equal(1, fan.Ask<ReplayLikeResponse>(new ReplayLikeRequest(header.sn)).likeCount);
        // The second like of the same player is refused, after the first one has brought the count
        // to 1.
        Assert.NotEqual(0, fan.Ask<ReplayLikeResponse>(new ReplayLikeRequest(header.sn))._error);
        Assert.Equal(0, friend.Ask<ReplayLikeResponse>(new ReplayLikeRequest(watched.sn))._error);
    }

    /// <summary>Lets both players join the battle and load it.</summary>
    private static void Begin(BattleRoom room)
    {
        // Line i belongs to seat i. The lines have no real connection, so what the room sends is
        // dropped.
        Line[] lines = [.. room.Seats.Select(static _ => new Line(new(), Stream.Null, new()))];
        for (int i = 0; i < lines.Length; i++)
            Assert.True(room.Join(lines[i], new Join { uid = room.Seats[i].Player.uid, gameKey = "key" }));
        // All players report that they have loaded before the first one reports that he is ready,
        // because the room expects these steps in this order.
        foreach (CmdNo command in (CmdNo[])[CmdNo.doneloading, CmdNo.ready])
            Array.ForEach(lines, line => room.Hear(line, (int)command, "{}"));
    }

    /// <summary>
    /// Each seat gets the same key, which Begin and Sit have to repeat when they join. Only the uid
    /// and the team differ.
    /// </summary>
    private static Seat SeatOf(long uid, enumTeam team) => new(new PlayerList.Player { uid = uid, team = (int)team }, "key");
}
