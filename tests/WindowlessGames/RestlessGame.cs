using System.Diagnostics;
using Gantry;
using K.Logic;
using K.Network;
using RuneClash.Net;
using Trellis;

namespace RuneClash.Tests.Live;

/// <summary>
/// A simulated player who acts at random: he touches, types, drags, goes back and fights battles, and his connection is cut at times. What
/// he owns must be the same before and after each restart of the game.
/// </summary>
public static class RestlessGame
{
    /// <summary>Seconds of the game between two actions.</summary>
    private const double TurnTime = 0.4;

    /// <summary>Seconds of the game before a restart, in which replies can still arrive.</summary>
    private const double ReplyTime = 30;

    /// <summary>Minimum number of seconds of the game between two restarts.</summary>
    private const int RestartAfter = 1200;

    /// <summary>Seconds of the game in one place after which the player counts as stuck. Longer than any battle.</summary>
    private const int LongestStay = 600;

    private const string NewStart = "a new start";

    /// <summary>
    /// Log entries that are no faults: the connection was cut, the battle did not begin because a player was missing, or it was over when
    /// the player came to it.
    /// </summary>
    private static readonly string[] Expected = [nameof(TcpResult.Fail_DisconnectedFromServer), "error_code:2021", "error_code:2007"];

    /// <summary>Items and cards of the player.</summary>
    private static string[] Belongings
    {
        get
        {
            IEnumerable<string> items = (MainSystem.userData.items ?? [])
                .Where(static item => item.count != 0)
                .Select(static item => $"{item.itemId}={item.count}");
            IEnumerable<string> cards = (MainSystem.userData.cards ?? [])
                .Where(static card => card.count + card.level > 0)
                .Select(static card => $"{card.cardBaseId}={card.count}/{card.level}");
            return [.. items, .. cards];
        }
    }

    /// <summary>
    /// The state of the game, for the report of a player who is stuck: the scene, the battle, and all texts of the window in front.
    /// </summary>
    private static string Situation =>
        string.Join(
            ' ',
            [
                $"scene {MainSystem.CurScene?.Name}, {(MainSystem.IsLoadingActive() ? "covered" : "open")}, line "
                    + $"{TcpClients.Instance.game.connectState},",
                // `over here` is whether the battle is over for this game, `told` is the result that the server has sent.
                SceneGame.Instance
                    is { } battle
                    ? $"battle {battle.loadingState} {battle.inGameUI?.inGameUIProducePhase}, over here "
                        + $"{MainSystem.GameMain.IsGameOver}, told {battle.GameOverResponsePacket?.result}:"
                    : "no battle:",
                .. MainSystem.GUIMgr.GetLastWindow()?.Obj.All<UILabel>().Select(static label => label.text) ?? [],
            ]
        );

    /// <param name="haste">Speed of the game's clock, as a factor. The server's clock must run equally fast.</param>
    /// <param name="tell">Called with each unexpected fault, and with a summary before each restart.</param>
    public static void Run(string player, string packed, int seed, int haste, int seconds, Action<string> tell)
    {
        Visitor.Speed = haste;
        LiveStart.InLobby = static () => { };
        using HomeServerLink home = WindowlessGame.Open(player, packed);
        System.Random random = new(seed);
        Stopwatch watch = Stopwatch.StartNew();
        Stopwatch since = Stopwatch.StartNew();
        double stayed = 0;
        int battles = 0;
        int told = 0;
        string last = "start";
        string here = "";
        string[] belongings = [];
        Dictionary<string, int> touches = [];
        while (watch.Elapsed.TotalSeconds < seconds)
        {
            Visitor.Wait(TurnTime, last);
            stayed += TurnTime;
            for (; told < Visitor.Faults.Count; told++)
                if (!Array.Exists(Expected, Visitor.Faults[told].Contains))
                    tell(Visitor.Faults[told]);
            string place = Visitor.Place;
            if (place != here)
            {
                here = place;
                since.Restart();
                Remains.Look();
            }
            else if (since.Elapsed.TotalSeconds * haste > LongestStay)
            {
                tell($"{last} leads to '{place}' for ever: {Situation}");
                return;
            }
            Visitor.ComeBack();
            if (place.Length == 0)
                continue;
            if (belongings.Length > 0 && MainSystem.IsLobby)
            {
                // Compare only if nothing was done since the restart. A battle to which the player has returned may have brought a reward.
                if (last == NewStart && !Belongings.ToHashSet().SetEquals(belongings))
                    tell(
                        $"after {last} there is {string.Join(' ', Belongings.Except(belongings))}, "
                            + $"not {string.Join(' ', belongings.Except(Belongings))}"
                    );
                belongings = [];
            }
            if (stayed > RestartAfter && MainSystem.IsLobby)
            {
                // Wait for the reply to a purchase that was just made.
                Visitor.Wait(ReplyTime, last);
                if (!MainSystem.IsLobby || MainSystem.SceneChanging)
                    continue;
                (string most, int times) = touches.MaxBy(static own => own.Value);
                Array.ForEach(Remains.Find(), tell);
                tell(
                    $"# {touches.Values.Sum()} touches, {times} of them in {most}, {battles} battles, "
                        + $"{Environment.WorkingSet >> 20} MB, {GC.GetTotalMemory(false) >> 20} of them in use"
                );
                stayed = 0;
                battles = 0;
                belongings = Belongings;
                last = NewStart;
                touches.Clear();
                MainSystem.Restart();
                continue;
            }
            if (place == "Battle" && !MainSystem.GameMain.IsGameOver && random.Next(8) > 0)
            {
                WindowlessGame.PlayCard(random, false, [], static (_, _) => { });
                continue;
            }
            last = Act(place, random);
            touches[place] = touches.GetValueOrDefault(place) + 1;
            if (last.EndsWith("/battle", StringComparison.Ordinal) || last.EndsWith("/play", StringComparison.Ordinal))
                battles++;
        }
        TcpClients.Instance.DisconnectAll();
    }

    private static string Act(string place, System.Random random)
    {
        switch (random.Next(100))
        {
            case < 12:
                Visitor.Press(Key.Escape);
                return place + "/Escape";
            case < 15:
                Feed.Wheel(random.Next(-3, 4));
                return place + "/wheel";
            case < 18:
                Feed.Type("Otto");
                Visitor.Press(Key.Return);
                return place + "/letters";
            case < 20:
                Visitor.Press(Key.Tab);
                return place + "/Tab";
            case 20 when random.Next(4) == 0:
                TcpClients clients = TcpClients.Instance;
                foreach (TcpNetClientAsync line in (TcpNetClientAsync[])[clients.game, clients.observe, clients.chat, clients.match])
                    if (line.IsConnectedSocket())
                        line.OnDetectedDisconnect(TcpResult.Fail_DisconnectedFromServer);
                return place + "/cut line";
        }
        KeyValuePair<string, Vec2>[] things = [.. Visitor.Touchable(place)];
        if (things.Length == 0)
        {
            // Some windows have no buttons and react to a touch anywhere.
            Visitor.Tap(new(random.Next(Gantry.Display.Width), random.Next(Gantry.Display.Height)));
            return place + "/anywhere";
        }
        (string name, Vec2 thing) = things[random.Next(things.Length)];
        if (random.Next(10) > 0)
        {
            Visitor.Tap(thing);
            return name;
        }
        // One touch in ten is a drag to a random point.
        Feed.Move(thing);
        Feed.Press();
        Feed.Move(new(random.Next(Gantry.Display.Width), random.Next(Gantry.Display.Height)));
        Feed.Release();
        return name + " dragged";
    }
}
