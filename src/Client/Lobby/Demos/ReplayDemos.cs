/*
 * Fills the replay screens with made-up battles. Battle derives a header from a number, the
 * current user and the server clock, so a search or a shared list can build the same battles
 * again, and Battles lines them up from the newest to the oldest. Enter and ShowShared store the
 * headers in the user data before they open their window. A demo that acts on the open replay list
 * passes an action, which Enter runs after the list is refreshed. Deck works without the lobby and
 * puts its decks straight on a stage.
 */
using K.HTTP;
using K.NetworkPackets;
using Card = K.NetworkPackets.Card;

namespace RuneClash.Lobby;

/// <summary>Demos of replays.</summary>
internal static class ReplayDemos
{
    /// <summary>
    /// Battle picks from both arrays with (number - 1) % 3, so a mode and a result at the same
    /// index belong together: battle 1 is a pvp victory, 2 a pvp defeat, 3 a draw in the draft
    /// arena, and 4 starts again. Numbers must begin at 1, because 0 would give the index -1.
    /// </summary>
    private static readonly GAME_TYPE[] Modes = [GAME_TYPE.pvp, GAME_TYPE.pvp, GAME_TYPE.Arena_draft];
    private static readonly PLAYERCONDITION[] Results =
    [
        PLAYERCONDITION.PLAYERCONDITION_WON,
        PLAYERCONDITION.PLAYERCONDITION_LOST,
        PLAYERCONDITION.PLAYERCONDITION_DRAW,
    ];

    /// <summary>Decks in profiles and replays: face up, face down, and with locked slots.</summary>
    [Demo]
    public static void Deck()
    {
        DemoPlayer.SignIn();
        DemoStage stage = new();
        DeckDefaultProperty row = DB.Instance.DeckDefaultTable.Values.First();
        for (int i = 0; i < 3; i++)
        {
            // The three decks stand below each other, at 300, 500 and 700.
            DeckUiSimple deck = stage.Put("deck_simple", 200, 300 + 200 * i).Get<DeckUiSimple>()!;
            deck.SetDeck(
                new PlayerList.Player
                {
                    rank = 2,
                    deck = new CardDeck { cards = [.. row.CARD_ID_LIST.Select(static (id, at) => new Card(id, at + 1))] },
                }
            );
            // Only the first deck is face up. The third gets other contents afterwards, through
            // the overload for profiles: one card and one slot without a card.
            deck.SetPhase(i == 0);
            if (i == 2)
                deck.SetDeck(2, new SimpleDeckForUserInfo { slots = [new SimpleDeckSlot(2101, 9), new SimpleDeckSlot()] });
        }
    }

    /// <summary>So many battles that the player has to scroll.</summary>
    [Demo]
    public static void Replays() => Enter(20);

    /// <summary>The player searches for battles by the name of a player or a team.</summary>
    [Demo]
    public static void SearchReplays() =>
        Enter(
            20,
            static () =>
                MainSystem
                    .GUIMgr.GetUI<GUIWindow_Replay>()!
                    .GetUI<SceneReplayList>()!
                    .Search(static option => [.. Battles(20).Where(battle => battle.HasPlayer(option.tag))])
        );

    /// <summary>A notice about a battle that ended while the player was not connected.</summary>
    [Demo]
    public static void MissedBattle() =>
        LobbyDemos.Enter(static _ =>
        {
            // Battle 2 is a defeat, here one that was fought 90 seconds ago.
            Notice_MissedBattle notice = new();
            notice.SetData(Battle(2, 90));
            notice.Begin();
        });

    [Demo]
    public static void NoReplays() => Enter(0);

    /// <summary>The decks of the first battle are turned face down, so that only their Heralds can be seen.</summary>
    [Demo]
    public static void ReplayHeralds() =>
        Enter(
            3,
            static () =>
            {
                // Each battle has two players, so the first two entries are both sides of the
                // first battle.
                foreach (ReplayListPlayer player in MainSystem.GUIMgr.GetUI<GUIWindow_Replay>()!.Obj.All<ReplayListPlayer>().Take(2))
                    player.OnShowDeckTween();
            }
        );

    /// <summary>The window that opens when the player clicks a replay in the team's chat.</summary>
    [Demo]
    public static void SharedReplay() => LobbyDemos.Enter(static _ => UISocialReplayPopup.Open(Battles(2)[1]));

    /// <summary>
    /// Six battles show each result twice, and number 5 is a friendly one, since 5 % 7 == 5.
    /// </summary>
    [Demo]
    public static void SharedReplays() => ShowShared(6);

    /// <summary>
    /// Without battles, the loop in ShowShared adds no messages and the window opens on an empty
    /// chat.
    /// </summary>
    [Demo]
    public static void NoSharedReplays() => ShowShared(0);

    /// <param name="ago">Seconds since the battle.</param>
    internal static ReplayHeader Battle(int number, int ago) =>
        new()
        {
            sn = number,
            gameId = number,
            owner = MainSystem.userId,
            modeId = (int)Modes[(number - 1) % Modes.Length],
            friendly = number % 7 == 5 ? 1 : 0,
            playLengthMs = 26_999 + (33_000 * number),
            createTimestamp = (int)KServerTime.GetTime() - ago,
            gameResult = (int)Results[(number - 1) % Results.Length],
            like = 3,
            shareExpireTimestamp = number == 2 ? int.MaxValue : 0,
            players =
            [
                Player(MainSystem.userId, "Tinderbel", number - 1, enumTeam.Blue),
                Player(6 + number, number % 3 == 1 ? "Madame Brasier" : "Old Ashpan", number, enumTeam.Red),
            ],
        };

    /// <summary>The player's last battles: victories, defeats and draws. He shares the second one with his team.</summary>
    private static ReplayHeader[] Battles(int count) =>
        [.. Enumerable.Range(0, count).Select(static i => Battle(i + 1, 90 + (i * i * 600)))];

    /// <summary>
    /// Battle passes number - 1 for the user and number for his opponent. As these are neighbours,
    /// exactly one of the two is in a team, and their decks differ if the table has more than one
    /// row. In battle 1 the user has 180 points and a team, his opponent 270 points and none. The
    /// remainder wraps around the table, which must not be empty.
    /// </summary>
    private static PlayerList.Player Player(long uid, string nick, int number, enumTeam team)
    {
        // The rows are copied to an array because they are picked by position, not by key.
        DeckDefaultProperty[] decks = [.. DB.Instance.DeckDefaultTable.Values];
        DeckDefaultProperty deck = decks[number % decks.Length];
        return new()
        {
            uid = uid,
            nick = nick,
            team = (int)team,
            teamName = number % 2 == 0 ? "Saucer Society" : "",
            rank = 1 + (number % 10),
            rankReal = 1 + (number % 10),
            point = 180 + (90 * number),
            iconId = 1 + (number % 5),
            deck = new CardDeck
            {
                hr = new Card(deck.HR_ID, 4),
                cards = [.. deck.CARD_ID_LIST.Select(static (id, at) => new Card(id, at + 1))],
            },
        };
    }

    private static void ShowShared(int count) =>
        LobbyDemos.Enter(_ =>
        {
            ReplayHeader[] battles = Battles(count);
            // The shares end in one day. Header and chat message get the same time, which replaces
            // the one that Battle has set for number 2.
            long end = KServerTime.GetTime() + 86400;
            TeamChatManager.Instance.Clear(true);
            foreach (ReplayHeader battle in battles)
            {
                // A message holds just the number of its replay, so the headers are stored
                // separately below, under the same sn.
                battle.shareExpireTimestamp = (int)end;
                TeamChatManager.Instance.AddTeamChat(
                    new TEAMCHAT(TeamChatFilter.Replay, battle.owner, "SAUCER", battle.createTimestamp, 0)
                    {
                        replaySn = battle.sn,
                        expireTimeStamp = end,
                    },
                    isHistory: true
                );
            }
            MainSystem.userData.UpdateSharedReplayHeaders(battles);
            // the player likes the second one
            MainSystem.userData.UpdateReplayLike(new ReplayLike { sn = 2, expireTimestamp = end });
            // The window opens last, when messages, headers and the like are in place.
            MainSystem.GUIMgr.ShowUI<GUIWindow_TeamSharedReplayPopup>();
        });

    private static void Enter(int count, Action? then = null) =>
        LobbyDemos.Enter(_ =>
        {
            // This team has the tag and name that the demo's chat messages and players use.
            MainSystem.userData.UpdateTeam(new Team { tag = "SAUCER", name = "Saucer Society" });
            MainSystem.userData.UpdateReplayHeaders(Battles(count));
            MainSystem.GUIMgr.ShowUI<GUIWindow_Replay>(window =>
            {
                // The action runs in this callback because it looks up the window and its entries,
                // which must exist by then.
                window.GetUI<SceneReplayList>()!.Refresh();
                then?.Invoke();
            });
        });
}
