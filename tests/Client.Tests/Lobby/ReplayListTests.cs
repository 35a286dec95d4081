/*
 * Drives the replay screen in demo scenes and checks its rows, the share button, the search, the
 * deck display and what the player learns about a battle that he missed. The tests open a scene
 * through ReplayDemos, let frames pass with Steps so that the widgets exist, and then change the
 * data or tap a button. Server answers are built by hand and processed directly. The shared state
 * is MainSystem.userData, which the screen reads when it is refreshed, so a change to it needs a
 * Refresh or a direct SetReplayData before a row shows it.
 */
using Gantry;
using K.HTTP;
using K.NetworkPackets;
using Trellis;
using Card = K.NetworkPackets.Card;

namespace RuneClash.Tests.Lobby;

/// <summary>The list of replays, without a server.</summary>
public sealed class ReplayListTests : ScreenTest
{
    /// <summary>
    /// Frames that pass before rows are read. The wait is repeated after each refresh or search,
    /// because the rows need time to settle again.
    /// </summary>
    private const int Arrival = 60;
    /// <summary>
    /// In seconds, because the second argument of ReplayDemos.Battle is the age of the battle in
    /// seconds.
    /// </summary>
    private const int Hour = 3600;

    private static UserData Player => MainSystem.userData;

    /// <summary>
    /// Sorted by height on the screen, since the order in which the engine finds the rows says
    /// nothing about their place. Rows[0] is the top row. The search runs again at each access, so
    /// the result follows the list when it scrolls or reloads.
    /// </summary>
    private static ReplayListScrollItem[] Rows =>
        [.. Engine.FindAll<ReplayListScrollItem>().OrderByDescending(static row => row.Transform.Position.Y)];

    [Fact]
    public void The_newest_replay_is_on_top_and_replaces_the_oldest_one()
    {
        ReplayDemos.Replays();
        Steps(Arrival);
        // The demo battles are 33 seconds apart: 59, 92, 125 and 158 seconds.
        Assert.Equal(["0:59", "1:32", "2:05", "2:38"], Rows.Take(4).Select(static row => row.lbPlayTime!.text));
        // The icons of the two sides mirror each other, except for a draw, which both sides show.
        Assert.Equal(["win", "lose", "draw", "win"], Rows.Take(4).Select(static row => row.left!.winIcon!.spriteName));
        Assert.Equal(["lose", "win", "draw", "lose"], Rows.Take(4).Select(static row => row.right!.winIcon!.spriteName));
        Assert.All(Rows, static row => Assert.Equal("Tinderbel", row.left!.lbNick!.text));

        // An age of 0 makes this the newest battle. The list already holds 20, so number 20 has to
        // leave when number 99 enters.
        Player.UpdateReplayHeader(ReplayDemos.Battle(99, 0));
        Assert.Equal(
            (20, false, true),
            (
                Player.ReplayHeaders.Count,
                Player.ReplayHeaders.Exists(static own => own.sn == 20),
                Player.ReplayHeaders.Exists(static own => own.sn == 99)
            )
        );
    }

    [Fact]
    public void A_shared_battle_keeps_its_new_like_when_the_list_opens_again()
    {
        ReplayDemos.Replays();
        Steps(Arrival);
        ReplayHeader shared = ReplayDemos.Battle(1, 90);
        shared.shareExpireTimestamp = int.MaxValue;
        // Sharing and liking arrive as two separate answers. The second one names the battle only
        // by its sn, so the like has to find the header that the first one stored.
        new ReplayShareResponse { replayHeader = shared }.process("");
        new ReplayLikeResponse
        {
            replayLike = new() { sn = shared.sn, expireTimestamp = int.MaxValue },
            likeCount = 4,
        }.process("");
        // The refresh fills the rows from the stored headers again. A count that had only been
        // written into the visible row would be lost here.
        MainSystem.GUIMgr.GetUI<GUIWindow_Replay>()!.GetUI<SceneReplayList>()!.Refresh();
        Steps(Arrival);
        Assert.Equal("4", Rows[0].lbLikeCount!.text);
    }

    /// <summary>`rank` decides how strong the AI player is. `rankReal` is the rank that players see.</summary>
    [Fact]
    public void A_computer_player_has_the_rank_that_he_showed_in_the_battle()
    {
        ReplayDemos.Replays();
        Steps(Arrival);
        ReplayHeader battle = ReplayDemos.Battle(77, 0);
        (battle.players![1].rank, battle.players[1].rankReal) = (1, 7);
        // The two ranks differ, 1 and 7, so the ending _07 can come only from rankReal.
        Rows[0].SetReplayData(battle, false, 0, null);
        Assert.EndsWith("_07", Rows[0].right!.spr_RankIcon!.spriteName);
    }

    [Fact]
    public void A_player_who_returns_too_late_is_told_once_how_his_battle_ended()
    {
        ReplayDemos.Replays();
        Steps(Arrival);
        Player.gameRoom.gameId = 12_345;
        Player.OpenBattle();
        // The battle is open, but no replay with its gameId has arrived yet, so there is nothing
        // to tell.
        Assert.Null(Player.TakeMissedBattle());
        // The link to the open battle is gameId. The sn is a separate number, by which the result
        // is recognised below.
        Player.UpdateReplayHeader(
            new ReplayHeader
            {
                sn = 99,
                gameId = 12_345,
                owner = 1,
                players = [],
                createTimestamp = (int)KServerTime.GetTime(),
            }
        );
        // The tuple is evaluated from left to right: the first call returns the replay and forgets
        // it, so the second returns null.
        Assert.Equal((99, null), (Player.TakeMissedBattle()?.sn, Player.TakeMissedBattle()));
        Player.OpenBattle();
        // Closing the battle normally also forgets it, so nothing is reported afterwards.
        UserData.CloseBattle();
        Assert.Null(Player.TakeMissedBattle());
    }

    /// <summary>
    /// The player is told only if the server stopped during his battle. He isn't told if the battle still runs or has ended, or if it is so
    /// old that the server no longer has its replay.
    /// </summary>
    [Theory]
    [InlineData(true, false, false, 0)]
    [InlineData(false, true, false, 0)]
    [InlineData(false, false, true, 0)]
    [InlineData(false, false, false, 4)]
    public void A_player_is_told_once_if_his_battle_ended_with_its_server(bool isBroken, bool runs, bool hasEnded, int days)
    {
        ReplayDemos.Replays();
        Steps(Arrival);
        // The id of a battle is about the time at which it was created, in seconds since 1970.
        long battle = Player.gameRoom.gameId = KServerTime.GetTime() - (days * 86_400);
        Player.OpenBattle();
        // The sign-in decides: the battle counts as broken only if it can't be resumed, no replay
        // has its id and the id is recent. With days = 4 the id lies 345,600 seconds back, which
        // is too old.
        Player.SetGameRoomInfoWithLoginResponse(
            new()
            {
                temp = new() { pvpResumeGame = runs },
                replayHeaders = hasEnded ? [new() { gameId = battle }] : [],
            }
        );
        // The second call must be false in all four cases, because the first one already consumes
        // the message.
        Assert.Equal((isBroken, false), (Player.TakeBrokenBattle(), Player.TakeBrokenBattle()));
    }

    [Fact]
    public void After_a_replay_the_list_is_at_the_same_row()
    {
        ReplayDemos.Replays();
        Steps(Arrival);
        Player.LastReplay = Player.ReplayHeaders.Find(static own => own.sn == 9);
        MainSystem.GUIMgr.GetUI<GUIWindow_Replay>()!.GetUI<SceneReplayList>()!.Refresh();
        Steps(Arrival);
        // Other scroll views may exist, so the one inside the replay list is chosen. Single fails
        // if there is none or more than one.
        UIReuseScrollView list = Engine.FindAll<UIReuseScrollView>().Single(static list => list.Obj.Above<SceneReplayList>() != null);
        // Number 1 is at index 0, so number 9 is at index 8. LastReplay is cleared once it has
        // been used, so a later refresh doesn't jump there again.
        Assert.Equal((8, true), (list.HeadIndex, Player.LastReplay == null));
    }

    /// <summary>
    /// The first case meets all conditions, and each other case breaks one: the age, the owner, the
    /// team, or not yet being shared. The limit itself is excluded: 47.99 hours are allowed, 48
    /// hours (172,800 seconds) are not.
    /// </summary>
    [Theory]
    [InlineData(47.99, true, true, 0, true)]
    [InlineData(48, true, true, 0, false)]
    [InlineData(1, false, true, 0, false)]
    [InlineData(1, true, false, 0, false)]
    [InlineData(1, true, true, 1, false)]
    public void An_own_battle_can_be_shared_with_the_team_once_within_two_days(
        double hours,
        bool isOwn,
        bool hasTeam,
        int shareExpires,
        bool canShare
    )
    {
        ReplayDemos.Replays();
        Steps(Arrival);
        Player.UpdateTeam(hasTeam ? new Team { tag = "SAUCER" } : null);
        ReplayHeader battle = ReplayDemos.Battle(77, (int)(hours * Hour));
        (battle.owner, battle.shareExpireTimestamp) = (isOwn ? Player.userId : 5, shareExpires);
        Player.UpdateReplayHeader(battle);
        Rows[0].SetReplayData(battle, false, 0, null);
        // The likes are shown as soon as a share time is set, even one as long past as 1. The same
        // value hides the share button.
        Assert.Equal((canShare, shareExpires > 0), (Rows[0].shareBtn!.Active, Rows[0].objLike!.Active));
    }

    /// <summary>The list contains only the last battles, but the team's chat still shows older ones.</summary>
    [Fact]
    public void A_shared_battle_that_is_no_longer_in_the_list_can_not_be_shared_again()
    {
        ReplayDemos.Replays();
        Steps(Arrival);
        Player.UpdateTeam(new Team { tag = "SAUCER" });
        // This battle is never passed to UpdateReplayHeader, so the player's list doesn't know it.
        ReplayHeader battle = ReplayDemos.Battle(77, 0);
        battle.shareExpireTimestamp = int.MaxValue;
        UISocialReplayPopup.Open(battle);
        Steps(Arrival);
        // The popup has a row of its own, so it is read from there and not from Rows.
        Assert.False(MainSystem.GUIMgr.GetUI<GUIWindow_UISocialReplayPopup>()!.GetUI<ReplayListScrollItem>()!.shareBtn!.Active);
    }

    [Theory]
    [InlineData("play")]
    [InlineData("share")]
    [InlineData("save")]
    public void A_replay_of_another_version_is_refused(string button)
    {
        ReplayDemos.Replays();
        Steps(Arrival);
        Player.UpdateTeam(new Team { tag = "SAUCER" });
        ReplayHeader battle = ReplayDemos.Battle(77, 0);
        // The share button is offered only for the player's own battle and only if he has a team,
        // so both are set before the tap.
        battle.owner = Player.userId;
        Rows[0].SetReplayData(battle, false, 0, null);
        Steps(1);
        Tap(button);
        Assert.Contains(Engine.FindAll<UILabel>(), static label => label.text == StringTable.Get("ERR_1163"));
        // LastReplay is still empty, so no replay was started behind the message.
        Assert.Null(Player.LastReplay);
    }

    [Fact]
    public void A_button_switches_between_the_cards_and_the_Herald_of_a_deck()
    {
        ReplayDemos.Replays();
        Steps(Arrival);
        ReplayListPlayer player = Rows[0].left!;
        // Two taps lead to the Herald and back. The label names the view that the next tap would
        // show, so it says Cards while the Herald is visible.
        foreach (bool isHerald in (bool[])[true, false])
        {
            // The label can't be tapped itself. The button is one of the objects above it.
            Finger.Tap(player.lbDeckSwitch!.Obj.Above<UIButton>()!.Obj);
            Steps(20);
            Assert.Equal(
                (isHerald, !isHerald, isHerald ? "Cards" : "Herald"),
                (player.herald!.Active, player.deck!.cards[0]!.card!.Obj_Front!.Active, player.lbDeckSwitch.text)
            );
        }
    }

    [Fact]
    public void A_search_shows_matching_replays_and_keeps_its_text()
    {
        ReplayDemos.SearchReplays();
        Steps(Arrival);
        Tap("tag");
        // The small letter and the space at the end must not prevent a match with Madame Brasier,
        // yet the field keeps the text exactly as typed.
        Type("brasier ");
        Tap("search");
        Steps(Arrival);
        Assert.All(Rows, static row => Assert.Equal("Madame Brasier", row.right!.lbNick!.text));
        // Assert.All also passes for an empty list, so this proves that something was found.
        Assert.NotEmpty(Rows);

        // From here on the search finds nothing, whatever the text is.
        MainSystem.GUIMgr.GetUI<GUIWindow_Replay>()!.GetUI<SceneReplayList>()!.Search(static _ => []);
        Steps(Arrival);
        Assert.Equal("brasier ", Find("tag").Get<InputField>()!.value);
        Tap("search");
        Steps(Arrival);
        // Row objects can remain after an empty result, so the test asks whether they are active
        // and not whether they exist.
        Assert.DoesNotContain(Rows, static row => row.Obj.Active);
    }

    [Fact]
    public void Empty_places_are_hidden_for_battles_and_locked_for_decks()
    {
        ReplayDemos.Deck();
        Steps(1);
        DeckUiSimple deck = Engine.FindAll<DeckUiSimple>()[0];
        // The gap in the middle shows that cards keep their places and don't move up.
        CardDeck five = new() { cards = [new Card(2101, 1), new Card(2102, 1), new Card(), new Card(2103, 1), new Card(2104, 1)] };
        deck.SetDeck(new PlayerList.Player { rank = 1, deck = five });
        // The deck has seven places. Five are described by the cards, and the last two have no
        // entry at all, but they are treated like the empty one.
        Assert.Equal("11-11--", Draw(deck));
        deck.SetDeck(1, new SimpleDeckForUserInfo { slots = five.cards });
        Assert.Equal("11x11xx", Draw(deck));
        // A player without a deck hides the whole display, not just its places.
        deck.SetDeck(new PlayerList.Player());
        Assert.False(deck.Obj.Active);

        // 1 is a card, x a locked place and - a hidden one
        static string Draw(DeckUiSimple deck) =>
            string.Concat(
                deck.cards.Select(static place =>
                {
                    // Checked first, so a hidden place is drawn as - whatever its lock says.
                    if (!place!.Obj.Active)
                        return "-";
                    return place.card!.Obj_Lock!.Active ? "x" : "1";
                })
            );
    }
}
