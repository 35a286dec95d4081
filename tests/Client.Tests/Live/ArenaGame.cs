using System.Diagnostics;
using System.Threading;
using Gantry;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using RuneClash.Net;
using Trellis;

namespace RuneClash.Tests.Live;

/// <summary>Plays a run in the arena by touching buttons.</summary>
public static class ArenaGame
{
    private const double FrameTime = 1 / 60.0;

    /// <summary>Seconds of real time until a step counts as failed.</summary>
    private const int Patience = 25;

    /// <summary>Frames between two touches.</summary>
    private const int BetweenTouches = 30;

    /// <param name="leaveAt">Second of the battle at which the game disconnects and ends.</param>
    /// <param name="outcome">
    /// Gets "wins", "defeats" and "prizes" of the run, and the number of played "cards". Also gets "waits" once the player waits for the
    /// opponent's choice in a draft, and "elsewhere" once he was told that the account is in use on another computer. "ms" is the longest
    /// time in milliseconds from the touch of "Battle" to the first frame of a battle. "back" is the play time in milliseconds at which the
    /// player entered the first battle. It is high if he returned to a running battle.
    /// </param>
    public static void Run(string player, string packed, int mode, int haste, int leaveAt, Dictionary<string, long> outcome)
    {
        LiveStart.InLobby = static () => { };
        hasSeenEnd = false;
        using HomeServerLink home = WindowlessGame.Open(player, packed);
        System.Random random = new(player.Sum(static letter => letter));
        Stopwatch watch = Stopwatch.StartNew();
        Stopwatch step = Stopwatch.StartNew();
        Stopwatch search = new();
        string last = "";
        List<string> way = [];
        int frame = 0;
        for (double now = 0; ; )
        {
            double due = watch.Elapsed.TotalSeconds * haste;
            if (due - now < FrameTime)
            {
                Thread.Sleep(1);
                continue;
            }
            now = Math.Max(now, due - 0.1);
            double passed = due - now;
            now = due;
            Engine.Step(passed);
            if (SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.GameMain.IsGameOver)
            {
                if (search.IsRunning)
                {
                    outcome["ms"] = Math.Max(outcome.GetValueOrDefault("ms"), search.ElapsedMilliseconds);
                    search.Reset();
                }
                step.Restart();
                outcome.TryAdd("back", MainSystem.GameMain.Simulator_.CurrentPlayTimeMs);
                if (MainSystem.GameMain.Simulator_.CurrentPlayTimeMs > leaveAt * 1000L)
                {
                    K.Network.TcpClients.Instance.DisconnectAll();
                    return;
                }
                if (random.Next(60) == 0)
                    WindowlessGame.PlayCard(random, false, outcome, static (_, _) => { });
                continue;
            }
            if (++frame % BetweenTouches != 0)
                continue;
            bool isInArena = MainSystem.IsLobby && MainSystem.GUIMgr.IsTopWindow<GUIWindow_OutgameModeSystem>();
            if (isInArena && User.GetCurrentModes(mode) is { } run && (run.rewardTimestamp > 0 || (hasSeenEnd && IsEndless(mode))))
            {
                outcome["wins"] = run.win;
                outcome["defeats"] = run.lose;
                outcome["prizes"] = run.winReward;
                K.Network.TcpClients.Instance.DisconnectAll();
                return;
            }
            string touched = Touch(mode);
            if (touched == "elsewhere")
                outcome["elsewhere"] = 1;
            if (touched == "" && IsDraftingCards)
                outcome["waits"] = 1;
            if (touched == "battle")
                search.Restart();
            if (touched != last)
            {
                step.Restart();
                way.Add(touched);
            }
            last = touched;
            if (step.Elapsed.TotalSeconds > Patience)
                throw new TimeoutException(
                    $"{string.Join(" > ", way)} leads nowhere; in front is {MainSystem.GUIMgr.GetLastWindow()?.GetType().Name}."
                );
        }
    }

    private static bool hasSeenEnd;

    private static bool IsDraftingCards =>
        MainSystem.GUIMgr.GetLastWindow() is GUIWindow_Draft window && window.GetUI<GUIDraft>()?.Phase2 is { Obj.Active: true };

    private static UserData User => MainSystem.userData;

    /// <summary>
    /// Whether to stop after the first battle: in the trial mode, unless WHOLE_RUNS=1 is set. A run of this mode ends only with the third
    /// victory, which can take an evening.
    /// </summary>
    public static bool IsEndless(int mode) => mode == (int)GAME_TYPE.Arena_sealed_trial && !Live.Patience.IsGiven;

    /// <summary>Touches the button that a player would touch next.</summary>
    /// <returns>Name of the step, for example that of the touched button. Empty if there is nothing to touch.</returns>
    private static string Touch(int mode)
    {
        if (MainSystem.SceneChanging)
            return "";
        if (MainSystem.SceneBase_ is SceneTitle { IsReady: true } title)
            title.OnLoginClick();
        if (MainSystem.GUIMgr.GetLastWindow() is not { } top)
            return "";
        switch (top)
        {
            case GUIWindow_PopupOk message when message.GetUI<PopupOk>()?.lb_msg?.text == StringTable.Get("PLAYED_ELSEWHERE"):
                top.onBack();
                return "elsewhere";
            case GUIWindow_PopupNickCreate:
                // The window stays open until the player has a name.
                User.nick = "Otto";
                MainSystem.GUIMgr.CloseUI<GUIWindow_PopupNickCreate>();
                NoticeManager.Instance.RemoveAll();
                return "name";
            case GUIWindow_MainUI:
                // New players can't open the arena with the button in the lobby.
                GUIOutgameModeSystem.OpenArena();
                return "arena";
            case GUIWindow_OutgameModeSystem arena:
                GUIOutgameModeSystem view = arena.GetUI<GUIOutgameModeSystem>()!;
                if (view.IsMathcing())
                    return "search";
                int page = view.Modes.FindIndex(data => data.m_Table!.MODE_ID == mode);
                if (view.SelectData == null && page != view.ScrollIndex)
                    return Tap(top, page > view.ScrollIndex ? "right" : "left");
                string touched = Tap(top, "free", "buy/button", "enter", "reward");
                if (touched != "")
                    return touched;
                bool isSealed = (GAME_TYPE)mode is GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_sealed_trial;
                return Tap(top, isSealed && !UserData.AvailableSealedDeck(User.GetModeDeck(mode)) ? "deck" : "battle");
            case GUIWindow_SealedDeckEditor:
                return Build(top, mode);
            case GUIWindow_Draft:
                // Gray buttons ignore touches.
                GrayButtonController? ready = top
                    .Obj.All<GrayButtonController>()
                    .Find(static button => button.Obj.Name is "confirm" or "take" && button.Obj.Active && !button.m_IsGray);
                return ready != null ? Tap(ready) : Tap(top, "place");
            case GUIWindow_PopupSelectRewardList
            or GUIWindow_PopupSelectRewardConfirm
            or GUIWindow_Cardinfo_HR
            or GUIWindow_Cardinfo_Simple:
                // These windows let the player choose one of several rewards. The list of rewards stays open until he has chosen.
                return Tap(top, "take", "ok", "reward");
            case GUIWindow_InGameEndUI result:
                // The server must have come to the same result.
                hasSeenEnd = true;
                if (SceneGame.Instance is { GameOverResponsePacket: { } told })
                    Assert.Equal((int)MainSystem.GameMain.Rule_.GameResult, told.result);
                result.GetUI<BaseInGameEndUI>()!.OnTapBtn();
                return "result";
            default:
                // All other windows are closed.
                top.onBack();
                return top.GetType().Name;
        }
    }

    /// <summary>
    /// Takes the next step in the deck editor: turns over the Heralds from the boxes, chooses the first one, drags a card to a free place,
    /// or closes the editor.
    /// </summary>
    private static string Build(GUIWindow top, int mode)
    {
        if (Tap(top, "next", "end") is { Length: > 0 } turned)
            return turned;
        SealedDeckEditor_UI editor = top.GetUI<SealedDeckEditor_UI>()!;
        if (editor.hrPageRoot is { OwnActive: true })
            return Tap(editor.hrGrid!.Obj, "sealed_herald", "other");
        if (User.GetModeDeck(mode) is not { hrId: > 0 } deck)
            return Tap(top, "herald");
        int free = Array.FindIndex(deck.slots!, static slot => slot.cardBaseId == 0);
        if (free < 0)
            return Tap(top, "done");
        SceneObject card = editor.cardListScrollView!.GetItem(0)!.Target!;
        SceneObject place = editor.deckCardArray[free].Obj;
        Vec2 from = Finger.PlaceOf(card);
        Vec2 to = Finger.PlaceOf(place);
        Finger.Press(card);
        Engine.Step(FrameTime);
        // Drag upwards first, because a drag along the list scrolls it.
        foreach (Vec2 at in (Vec2[])[new(from.X, float.Lerp(from.Y, to.Y, 0.3f)), new(from.X, to.Y), to, to])
        {
            Feed.Move(at);
            Engine.Step(FrameTime);
        }
        Feed.Release();
        return $"carried to {free}";
    }

    private static string Tap(GrayButtonController button)
    {
        Finger.Tap(button.Obj);
        return button.Obj.Name;
    }

    private static string Tap(Component within, params string[] names) => Tap(within.Obj, names);

    /// <summary>Touches the first of these buttons that is visible.</summary>
    /// <returns>Name of the button. Empty if none is visible.</returns>
    private static string Tap(SceneObject within, params string[] names)
    {
        foreach (string name in names)
        {
            string[] path = name.Split('/');
            if (within.All<UIButton>().Find(IsWanted) is not { } found)
                continue;
            Finger.Tap(found.Obj);
            return name;

            bool IsWanted(UIButton button) =>
                button.Obj.Name == path[^1] && button.Obj.Active && (path.Length == 1 || button.Transform.Parent?.Obj.Name == path[0]);
        }
        return "";
    }
}
