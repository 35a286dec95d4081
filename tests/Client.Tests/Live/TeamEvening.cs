/*
 * Drives one game through scenes that several players act out together, the player's name deciding
 * his part. `Meet` forms a team of four, which talks, swaps a card and goes to a battle; `LetIn`
 * plays a request to join, and `Part` the removal of a member. Each scene signs in, does one thing
 * at a time and hands over to `Until`, which steps the engine until the game's own state shows the
 * effect. Between the games, keys on the shared board tell who has got how far. `Part` relies on
 * the team and the finished match of `Meet`.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Threading;
using Gantry;
using K.HTTP;
using RuneClash.Net;

namespace RuneClash.Tests.Live;

/// <summary>
/// Several games run at the same time, and their players meet in a team. This class plays one of these games. It does what the player would
/// do, and waits until the game shows what the others did.
/// </summary>
public static partial class TeamEvening
{
    /// <summary>
    /// These names choose the branch in each scene. They are also the nicks by which members are
    /// looked up, and the endings of board keys such as "readyWren".
    /// </summary>
    public const string Host = "Maud";
    public const string Asker = "Wren";
    public const string Giver = "Otto";
    public const string Fighter = "Tess";

    /// <summary>
    /// Speed of the game, as a factor. The server sends its pings in real time. At triple speed, the connection to the chat would time out
    /// between two of them.
    /// </summary>
    private const double Haste = 2;
    /// <summary>
    /// Bounds for one engine step in seconds of game time. `Until` cuts longer gaps down to the
    /// upper one and does not make up for the rest.
    /// </summary>
    private const double ShortestStep = 0.001;
    private const double LongestStep = 0.05;

    /// <summary>Seconds of real time until an awaited event counts as missing.</summary>
    private const int Patience = 120;

    /// <summary>
    /// Everybody but the host. Its length gives the sizes of the team: 1 + 3 = 4 when complete, and
    /// 3 after one member has been removed.
    /// </summary>
    private static readonly string[] Guests = [Asker, Giver, Fighter];

    private static UserData User => MainSystem.userData;

    /// <summary>
    /// null as long as the window is not shown, so conditions have to allow for that before they
    /// look at a page.
    /// </summary>
    private static GUITeam? Team => GUITeam.Shown;

    /// <param name="board">Shared by all games. Holds what each one has reached and seen.</param>
    /// <param name="card">Id of the card that is given away.</param>
    public static void Meet(string player, string packed, ConcurrentDictionary<string, string> board, int card)
    {
        using HomeServerLink home = SignIn(player, packed);
        GUITeam.Open();
        Until("the team's window", static () => Team != null);
        if (player == Host)
            Found(board);
        else
            Join(board);
        // Without a team the count is null, which equals no number, so this waits for the team as
        // well as for its members. The steps below need all four: `Talk` counts four lines, and
        // `Fight` looks up a member by nick.
        Until("all four", static () => User.PlayerTeam?.members.Count == 1 + Guests.Length);
        Talk(player, board);
        Swap(player, board, card);
        Fight(player, board);
        K.Network.TcpClients.Instance.DisconnectAll();
    }

    /// <summary>
    /// The host accepts a friend into a closed team while the friend is in the lobby. The friend must be told at once and receive the chat
    /// from then on.
    /// </summary>
    public static void LetIn(string player, string packed, ConcurrentDictionary<string, string> board)
    {
        using HomeServerLink home = SignIn(player, packed);
        if (player == Host)
        {
            Ask<TeamCreateResponse>(new TeamCreateRequest("Lanterns", false, "DE", 0, 1, 0, false));
            // `Ask` only waits for the answer. The id is read from the user's own data below, so
            // the team has to be there first.
            Until("the new team", static () => User.PlayerTeam != null);
            GUITeam.Open();
            Until("the team's window", static () => Team is { CurrentWindowStatus: GUITeamWindowList.Team_Main });
            GUITeam_Main room = Team!.Team_Main!;
            room.OnClick_Info();
            Until("who belongs to it", () => room.Status == UITeamMainStatus.Info);
            // Published only now that the info page is open, so the friend's request arrives while
            // the host is looking at it.
            board["team"] = $"{User.PlayerTeam!.id}";
            // The host does nothing here, so the request has to appear by itself.
            Until("somebody at the door", () => board.ContainsKey("asked") && room.m_Info!.Notice_Requests!.OwnActive);
            // The key "asked" is known to exist here because the wait above checks it first.
            // Reading a missing key would throw.
            Ask<TeamJoinRequestAcceptResponse>(new TeamJoinRequestAcceptRequest(long.Parse(board["asked"]), true));
            Until("nobody at the door", () => !room.m_Info!.Notice_Requests!.OwnActive);
            // `Write` needs the input field of the chat, so the page is changed before the
            // welcome.
            room.OnClick_Chat();
            // The two must be friends beforehand, as the lookup counts on finding an entry. The
            // welcome is written only after the friend list shows the new team.
            Until("the friend's new team", () => User.FindFriend(long.Parse(board["asked"]))!.teamName == "Lanterns");
            Write("Welcome!");
        }
        else
        {
            Until("a team", () => board.ContainsKey("team"));
            Ask<TeamJoinRequestResponse>(new TeamJoinRequestRequest(long.Parse(board["team"])));
            // Written after the server has answered the request, so the host never accepts one
            // that is still on its way.
            board["asked"] = $"{User.userId}";
            Until("a seat", static () => User.PlayerTeam?.members.Count == 2);
            GUITeam.Open();
            Until("the team's window", static () => Team is { CurrentWindowStatus: GUITeamWindowList.Team_Main });
            // The friend answers only after he has seen the welcome. This fixes the order of the
            // two lines in both games.
            Until("a welcome", static () => Said().Length == 1);
            Write("Thank you.");
        }
        Until("both lines", static () => Said().Length == 2);
        board["talk" + player] = string.Join('\n', Said());
        // The host renames the team, and the friend must see the new name in his friend list. He
        // finds the host's uid through the members first, because friends are looked up by uid.
        if (player == Host)
            Ask<TeamNameChangeResponse>(new TeamNameChangeRequest("Lamps"));
        else
            Until(
                "the friend's team by its new name",
                static () => User.FindFriend(User.PlayerTeam!.members.Find(static member => member.nick == Host)!.uid)!.teamName == "Lamps"
            );
        Done("heard", player, board);
        // Both stay connected until each has seen everything. If the host left right after the
        // renaming, he would be gone while the friend still waits for the news.
        Until("the other one", () => board.ContainsKey("heard" + Host) && board.ContainsKey("heard" + Asker));
        K.Network.TcpClients.Instance.DisconnectAll();
    }

    /// <summary>The host removes a member, who has to see it at once.</summary>
    public static void Part(string player, string packed, ConcurrentDictionary<string, string> board)
    {
        using HomeServerLink home = SignIn(player, packed);
        GUITeam.Open(UITeamMainStatus.Info);
        Until("the members", static () => Team?.Team_Main is { Status: UITeamMainStatus.Info });
        Done("there", player, board);
        if (player == Host)
        {
            // The chat has to tell that the friendly match of `Meet` has ended.
            Until(
                "the end of the match",
                static () =>
                    TeamChatManager
                        .Instance.GetContainerByContainerType(enumChatContainer.Normal)
                        .Any(static entry =>
                            entry.isObserverEnd && entry.Text == StringTable.GetFormat("TXT_FRIENDLY_MATCH_END", Fighter, Giver)
                        )
            );
            // The member must have his info page open before he is removed, so that he witnesses
            // it.
            Until("the other one", () => board.ContainsKey("there" + Asker));
            // This only brings up a question. The member is removed after the popup has been
            // confirmed.
            Team!.Team_Main!.m_Info!.OnDiscardMember(User.PlayerTeam!.members.Find(static member => member.nick == Asker)!);
            Until("the question", static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.GetUI<PopupOkCancel>()!.OnClickOk();
            // Four members less one leaves three, which happens to be the number of guests.
            Until("an empty seat", static () => User.PlayerTeam?.members.Count == Guests.Length);
        }
        else
        {
            // Both have to change: the window goes back to the search page, and the user's own
            // data no longer holds a team.
            Until("the door", static () => Team is { CurrentWindowStatus: GUITeamWindowList.Team_Search } && User.PlayerTeam == null);
        }
        K.Network.TcpClients.Instance.DisconnectAll();
    }

    /// <summary>
    /// Returns only when the lobby is usable: the scene has settled, its main window is shown and
    /// the chat is connected, which the scenes depend on. The caller owns the returned link and
    /// disposes of it.
    /// </summary>
    private static HomeServerLink SignIn(string player, string packed)
    {
        LiveStart.InLobby = static () => { };
        HomeServerLink home = WindowlessGame.Open(player, packed);
        Until(
            "the lobby",
            static () =>
                MainSystem.IsLobby
                && !MainSystem.SceneChanging
                && MainSystem.GUIMgr.IsShow<GUIWindow_MainUI>()
                && TalkSystem.Instance.IsConnected()
        );
        NoticeManager.Instance.RemoveAll();
        return home;
    }

    /// <summary>
    /// Needs a player without a team, for whom the window opens on the search page. The key "team"
    /// is set only after the team's main page has appeared, so guests don't search too early.
    /// </summary>
    private static void Found(ConcurrentDictionary<string, string> board)
    {
        Assert.Equal(GUITeamWindowList.Team_Search, Team!.CurrentWindowStatus);
        Team.Team_Search!.OnClick_Create();
        Until("the form", static () => MainSystem.GUIMgr.IsShow<GUIWindow_TeamCreate>());
        GUITeam_PopupCreate form = MainSystem.GUIMgr.GetUI<GUIWindow_TeamCreate>()!.GetUI<GUITeam_PopupCreate>()!;
        form.m_Input!.value = "Lanterns";
        form.OnConfirm();
        Until("the new team", static () => Team is { CurrentWindowStatus: GUITeamWindowList.Team_Main });
        board["team"] = User.PlayerTeamTag;
    }

    private static void Join(ConcurrentDictionary<string, string> board)
    {
        Until("a team to join", () => board.ContainsKey("team"));
        // Part of the name in lower case, which has to find "Lanterns" all the same.
        Team!.Team_Search!.m_Input!.value = "lantern";
        Team.Team_Search.OnSearch();
        // The pattern demands exactly one row with this name. An empty list or a second row keeps
        // the wait going, so the first row can be taken below.
        Until("the team in the list", static () => Team!.Obj.All<GUITeam_SearchTeamSlot>() is [{ Label_Name.text: "Lanterns" }]);
        Team.Obj.All<GUITeam_SearchTeamSlot>()[0].OnClick();
        Until("the team's door", static () => MainSystem.GUIMgr.IsShow<GUIWindow_TeamInfo>());
        MainSystem.GUIMgr.GetUI<GUIWindow_TeamInfo>()!.GetUI<GUITeam_Info>()!.OnClick_Join();
        Until("a seat", static () => Team is { CurrentWindowStatus: GUITeamWindowList.Team_Main });
    }

    /// <summary>Each player writes a line and has to see those of the others.</summary>
    private static void Talk(string player, ConcurrentDictionary<string, string> board)
    {
        // Nobody writes before all four have arrived here; otherwise a line could be sent while
        // somebody is not yet listening.
        Done("ready", player, board);
        Until("everybody", () => Guests.All(guest => board.ContainsKey("ready" + guest)) && board.ContainsKey("ready" + Host));
        // Fields of a chat message are joined by ampersands, as in "cmd=151&name=...". The one in
        // this text shows whether a line with such a character arrives whole.
        Write($"This is {player} & friends.");
        Until("four lines", static () => Said().Length == 4);
        // The lines above are the chat's data; these are the rows that the window makes of them.
        Until("four rows", static () => Team!.Obj.All<GUITeam_TeamChatSlot>().Count == 4);
        board["talk" + player] = string.Join('\n', Said());
    }

    /// <summary>
    /// Needs the team's main page with its chat. It doesn't wait for the line to arrive; callers do
    /// so by means of `Said`.
    /// </summary>
    private static void Write(string line)
    {
        GUITeam_ChatTestClass chat = Team!.Team_Main!.m_Chat!;
        chat.m_Input!.value = line;
        chat.OnSubmit();
    }

    /// <summary>
    /// Sends a request directly, without a button, and keeps the game running until the callback
    /// comes. The content of the answer is dropped, so callers watch the user's data where the
    /// effect matters.
    /// </summary>
    private static void Ask<T>(Request question)
        where T : Response, new()
    {
        bool isAnswered = false;
        MainSystem.HttpClient!.send<T>(question, _ => isAnswered = true);
        Until(typeof(T).Name, () => isAnswered);
    }

    /// <summary>
    /// Lines as "name: text". Notices are left out, as they would upset the exact counts that the
    /// callers wait for.
    /// </summary>
    private static string[] Said() =>
        [
            .. TeamChatManager
                .Instance.GetContainerByContainerType(enumChatContainer.Normal)
                .Where(static entry => !entry.isNotice)
                .Select(static entry => $"{entry.Name}: {entry.Text}"),
        ];

    /// <summary>
    /// The asker wishes for a card and the giver hands it over; the other two only note their
    /// count. The board gets the difference, so a giver who goes from 3 cards to 2 writes "-1".
    /// </summary>
    private static void Swap(string player, ConcurrentDictionary<string, string> board, int card)
    {
        int had = User.GetCardCount(card);
        if (player == Asker)
        {
            Team!.Team_Main!.OnClick_CardExchange();
            Until("the swap", static () => Team!.Team_Main!.m_CardExchange is { Btn_SelectCard_On.Active: true });
            SceneLobby.ShowCardInfoDetail(OutGameCardDatas.Own(card), enumPrevUIType.cardExchange);
            Until("the card", static () => MainSystem.GUIMgr.IsShow<GUIWindow_Cardinfo_Detail>());
            MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_Detail>()!.GetUI<CardInfo_Detail>()!.OnClick_CardExchange();
            // Comes true only through the giver's game, which must run at the same time.
            Until("the cards", () => User.GetCardCount(card) > had);
        }
        else if (player == Giver)
        {
            Team!.Team_Main!.OnClick_CardExchange();
            Until(
                "a wish",
                static () => Team!.Obj.All<GUITeam_CardExchangeSlot>().Exists(static row => row.Btn_Accept_On is { Active: true })
            );
            Team.Obj.All<GUITeam_CardExchangeSlot>()[0].OnClick_Accept_On();
            Until("the question", static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.GetUI<PopupOkCancel>()!.OnClickOk();
            Until("fewer cards", () => User.GetCardCount(card) < had);
        }
        board["cards" + player] = $"{User.GetCardCount(card) - had}";
    }

    /// <summary>One player offers a friendly match, another accepts, and the other two watch.</summary>
    private static void Fight(string player, ConcurrentDictionary<string, string> board)
    {
        // The battle starts only after both sides of the swap have noted their result, so it can't
        // interrupt the exchange.
        Until("the swap's end", () => board.ContainsKey("cards" + Asker) && board.ContainsKey("cards" + Giver));
        if (player == Fighter)
        {
            Offer();
        }
        else if (player == Giver)
        {
            SitDown();
        }
        else
        {
            long fighter = User.PlayerTeam!.members.Find(static member => member.nick == Fighter)!.uid;
            // While nothing is known about the fighter, the comparison of null with true is false,
            // and the wait goes on.
            Until("a battle to watch", () => TcpUserInfoManager.Instance.FindUserInfo(fighter)?.CanObserve() == true);
            SceneLobby.ConnectToGame_ByObserve(
                UserData.enumPrevUIType.teamChat,
                TcpUserInfoManager.Instance.FindUserInfo(fighter)!.Ingame_!,
                null
            );
        }
        Until("the battle", static () => SceneGame.Instance is { IsPlayingGame: true });
        Done("battle", player, board);
        // Nobody passes before all four are in the battle. `Meet` disconnects right afterwards,
        // which would otherwise take a player away from those still on their way in.
        Until("all at the battle", () => board.ContainsKey("battle" + Host) && Guests.All(guest => board.ContainsKey("battle" + guest)));
    }

    /// <summary>
    /// Only the presence of the key counts, not its value.
    /// </summary>
    private static void Done(string what, string player, ConcurrentDictionary<string, string> board) => board[what + player] = "1";

    /// <summary>
    /// Runs the game until the condition holds; if it holds already, no step is taken. Each call
    /// starts its own clock, so every wait has the full `Patience`, which is 240 seconds of game
    /// time at double speed.
    /// </summary>
    private static void Until(string what, Func<bool> isSo)
    {
        Stopwatch watch = Stopwatch.StartNew();
        for (double now = 0; !isSo(); )
        {
            double due = watch.Elapsed.TotalSeconds * Haste;
            // With 10 ms of real time since the last pass, the step is 0.02 s. After 40 ms, 0.08 s
            // would be due, but only 0.05 s is played. As `now` moves to `due` anyway, a slow
            // machine slows the game down instead of causing a jump.
            Engine.Step(Math.Clamp(due - now, ShortestStep, LongestStep));
            now = due;
            Thread.Sleep(2);
            if (watch.Elapsed.TotalSeconds < Patience)
                continue;
            // The window in front and the latest warnings or errors go into the message, since
            // there is no screen to look at.
            string? front = MainSystem.GUIMgr.GetLastWindow()?.GetType().Name;
            IEnumerable<string> complaints = Log
                .Recent.Where(static entry => entry.Kind is not LogKind.Info)
                .Select(static entry => entry.Message);
            throw new TimeoutException($"{User.nick} waits for {what}. In front is {front}. {string.Join('\n', complaints.TakeLast(8))}");
        }
    }
}
