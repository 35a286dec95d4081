using System;
using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Threading;
using K.HTTP;
using RuneClash.HomeServer;
using RuneClash.Net;
using Xunit.Abstractions;

namespace RuneClash.Tests;

/// <summary>From the title into the game with the real server, and what the player reads when it falls.</summary>
public sealed class SignInTests : ScreenTest
{
    private readonly ITestOutputHelper output;
    private readonly HomeServerLink link;

    public SignInTests(ITestOutputHelper output)
    {
        this.output = output;
        string folder = Directory.CreateTempSubdirectory("home-").FullName;
        HomeSettings.Load(folder);
        MainSystem.HomeServer = link = new HomeServerLink(folder);
        MainSystem.Begin = static () => MainSystem.ChangeScene(SceneEnum.Title, LoadingUI.None);
        Orvick.VelmoraSDK.PlayerId = Guid.NewGuid().ToString("N");
    }

    private static UserData Player => MainSystem.userData;

    [Fact]
    public void A_new_player_gets_his_box_talks_to_his_team_and_comes_back_after_the_server_fell()
    {
        MainSystem.LoadMain();
        GoToLobby();
        Assert.Equal((5, true, true), (Player.decks!.Length, Player.gold > 0, Player.IsNotCreatedNickName()));

        // the chat's line comes by itself
        Until(TalkSystem.Instance.IsConnected);
        bool isFounded = false;
        MainSystem.HttpClient!.send<TeamCreateResponse>(new TeamCreateRequest("Lanterns", true, "DE", 0, 1, 0, false), _ => isFounded = true);
        Until(() => isFounded);
        TeamChatManager.Instance.SendMsg("Tea & cards?");
        Until(static () => TeamChatManager.Instance.GetContainerByContainerType(enumChatContainer.Normal).Count > 0);
        Assert.Equal("Tea ＆ cards?", TeamChatManager.Instance.GetContainerByContainerType(enumChatContainer.Normal)[^1].Text);
        long id = Player.userId;

        // the server falls: the player is asked, and asking again brings it back without his session
        link.Server!.Kill();
        link.Server.WaitForExit();
        MainSystem.HttpClient.send<RefreshResponse>(new RefreshRequest());
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickOk());
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        Press<GUIWindow_PopupOk, PopupOk>(static popup => popup.OnClickOk());
        GoToLobby();
        Assert.Equal((id, 5), (Player.userId, Player.decks!.Length));
    }

    protected override void Dispose(bool disposing)
    {
        base.Dispose(disposing);
        MainSystem.userData.OnRestart();
        MainSystem.HomeServer = null;
        if (link.Server is { HasExited: false } server)
            server.Kill();
        link.Dispose();
    }

    private static void Press<TWindow, TView>(Action<TView> press)
        where TWindow : GUIWindow
        where TView : GUIWindowBase => press(MainSystem.GUIMgr.GetUI<TWindow>()!.GetUI<TView>()!);

    private static void Until(Func<bool> isSo)
    {
        Stopwatch watch = Stopwatch.StartNew();
        while (!isSo())
        {
            Assert.True(watch.Elapsed.TotalSeconds < 60, string.Join('\n', Complaints.Where(static line => !line.Contains("[chat]", StringComparison.Ordinal)).TakeLast(8)));
            Steps(1);
            Thread.Sleep(5);
        }
    }

    private void GoToLobby()
    {
        Until(static () => MainSystem.SceneBase_ is SceneTitle { IsReady: true } && !MainSystem.SceneChanging);
        Stopwatch watch = Stopwatch.StartNew();
        ((SceneTitle)MainSystem.SceneBase_!).OnLoginClick();
        Until(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        output.WriteLine($"In the lobby after {watch.ElapsedMilliseconds} ms");
    }
}
