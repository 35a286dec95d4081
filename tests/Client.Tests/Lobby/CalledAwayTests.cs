using System.Reflection;
using Gantry;
using K.Logic;
using RuneClash.Net;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>
/// A battle can begin while a window is open, for example when another player accepts a friendly match. While it loads, the connection can
/// be lost.
/// </summary>
public sealed class CalledAwayTests : ScreenTest
{
    /// <summary>Maximum number of frames until an awaited state is reached.</summary>
    private const int Patience = 600;

    /// <summary>Frames until a window is open.</summary>
    private const int Arrival = 40;

    /// <summary>Names of demos. The preview of a card is included because it runs the battle logic, too.</summary>
    public static IEnumerable<object[]> Windows =>
        (
            from demos in new[]
            {
                typeof(ProfileDemos),
                typeof(FriendDemos),
                typeof(ReplayDemos),
                typeof(TicketDemos),
                typeof(SeasonDemos),
                typeof(BoxDemos),
            }
            from demo in demos.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.DeclaredOnly)
            // leave out the demo of decks, which opens no window
            where demo.GetCustomAttribute<DemoAttribute>() != null && demo.Name != nameof(ReplayDemos.Deck)
            select new object[] { demos.Name, demo.Name }
        ).Append([nameof(LobbyDemos), nameof(LobbyDemos.CardPreview)]);

    [Theory]
    [MemberData(nameof(Windows))]
    public void A_battle_that_begins_closes_each_window(string demos, string window)
    {
        Type type = typeof(LobbyDemos).Assembly.GetType($"{typeof(LobbyDemos).Namespace}.{demos}")!;
        foreach (int passed in new[] { 0, Arrival })
        {
            type.GetMethod(window)!.Invoke(null, null);
            Until(static () => MainSystem.wasCreated && MainSystem.GUIMgr.HasVisibleUI());
            Steps(passed);
            MainSystem.Load_LogicMain();
            MainSystem.trainingAI.PlayTraining(1, 1201, enumDifficulty.NORMAL);
            Until(static () => SceneGame.Instance is { IsPlayingGame: true });
            Assert.False(MainSystem.GUIMgr.HasVisibleUI());
            Assert.Empty(Complaints);
            Engine.Reset();
        }
    }

    [Fact]
    public void A_message_about_a_lost_connection_can_be_answered_above_the_versus_screen()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        MainSystem.loadingScene!.SetLoadingBg();
        MainSystem.loadingScene.ShowVersusBgFade(true, static () => NetworkClientForGame.RestartGameWithPopup("The line is gone."));
        ReadAndStartAnew();
    }

    [Fact]
    public void A_message_about_a_lost_connection_can_be_answered_while_a_battle_loads()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        MainSystem.Load_LogicMain();
        MainSystem.trainingAI.PlayTraining(1, 1201, enumDifficulty.NORMAL);
        Until(static () => MainSystem.SceneChanging && SceneEnum.IsGameScene(MainSystem.CurScene));
        NetworkClientForGame.RestartGameWithPopup("The line is gone.");
        // The frames are as long as on a slow machine. The loading screen then closes before the scene of the battle exists.
        while (SceneGame.Instance == null)
            Engine.Step(0.4);
        ReadAndStartAnew();
        Steps(Arrival);
        Assert.False(MainSystem.IsLoadingActive());
    }

    private static void ReadAndStartAnew()
    {
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        Steps(Arrival);
        Finger.Tap(MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()!.Obj.All<UIButton>().First(static button => button.Obj.Name == "ok").Obj);
        Until(static () => MainSystem.CurScene == SceneEnum.Logo);
    }

    private static void Until(Func<bool> isSo)
    {
        for (int i = 0; i < Patience && !isSo(); i++)
            Steps(1);
        Assert.True(isSo());
    }
}
