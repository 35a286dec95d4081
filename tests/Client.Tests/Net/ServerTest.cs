using System.Diagnostics;
using System.IO;
using System.Threading;
using Gantry;
using Microsoft.Data.Sqlite;
using RuneClash.Net;
using RuneClash.Tests.Live;

namespace RuneClash.Tests;

/// <summary>Runs the game from its title on, with the real server and a new player.</summary>
public abstract class ServerTest : ScreenTest
{
    private Action? closeServer;

    protected ServerTest()
    {
        HomeSettings settings = HomeSettings.Load(Folder);
        OwnPorts.Take(settings);
        settings.lessons = false;
        Prepare(settings);
        File.WriteAllText(Path.Combine(Folder, HomeSettings.FileName), K.Logic.JsonFields.ToJson(settings));
        OpenServer();
        Link = new HomeServerLink(Folder);
        Join();
        Orvick.VelmoraSDK.PlayerId = Guid.NewGuid().ToString("N");
    }

    protected static UserData Player => MainSystem.userData;

    /// <summary>Folder with the server's settings and accounts.</summary>
    protected string Folder { get; } = OwnFolder.Make("home");

    private protected HomeServerLink Link { get; }

    /// <summary>Changes the server's settings before it starts.</summary>
    private protected virtual void Prepare(HomeSettings settings) { }

    private void Join()
    {
        MainSystem.HomeServer = Link;
        MainSystem.Begin = static () => MainSystem.ChangeScene(SceneEnum.Title, LoadingUI.None);
        Sdk.HomePages.HasReader = false;
    }

    /// <summary>Closes the game and starts it again on the same computer.</summary>
    protected void BeginAnew()
    {
        Reopen();
        Join();
        Begin();
    }

    protected static void Begin()
    {
        MainSystem.LoadMain();
        Until(static () => MainSystem.SceneBase_ is SceneTitle);
    }

    protected static void GoToLobby()
    {
        Until(static () => MainSystem.SceneBase_ is SceneTitle { IsReady: true } && !MainSystem.SceneChanging);
        ((SceneTitle)MainSystem.SceneBase_!).OnLoginClick();
        Until(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
    }

    /// <summary>Closes everything that the lobby shows to a new player.</summary>
    protected static void PutNewsAway()
    {
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupNickCreate>());
        BackToLobby();
    }

    /// <summary>Closes all windows above the lobby, including those that a reply still opens.</summary>
    protected static void BackToLobby()
    {
        const int Quiet = 40;
        int quiet = 0;
        Until(() =>
        {
            bool isAsking = Array.Exists(Enum.GetValues<K.HTTP.enumCmd>(), MainSystem.HttpClient!.HasRequestInQueue);
            bool isHome = MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>();
            bool isTold = NoticeManager.Instance.PopupCount > 0;
            // the player can't leave these windows without a name or a choice
            if (MainSystem.GUIMgr.GetLastWindow() is GUIWindow_PopupNickCreate or GUIWindow_PopupSelectRewardList)
                MainSystem.GUIMgr.CloseUI(MainSystem.GUIMgr.GetLastWindow());
            else if (!isHome)
                GoBack();
            if (isTold)
                NoticeManager.Instance.RemoveAll();
            quiet = isHome && !isAsking && !isTold ? quiet + 1 : 0;
            return quiet == Quiet;
        });
    }

    /// <summary>Goes back one step. A box with another page of rewards shows that page instead.</summary>
    protected static void GoBack()
    {
        if (
            MainSystem.GUIMgr.GetLastWindow() is GUIWindow_RewardBox box
            && box.GetUI<PopupRewardBox>() is { m_state: PopupRewardBox.State.Next } page
        )
            page.OnClick_NextBtn();
        else if (!MainSystem.GUIMgr.OnBack(true))
            MainSystem.GUIMgr.OnBack(false);
    }

    /// <summary>
    /// Ends the server in this process. If it has ended already, ends the one that the game has started since then as a separate process.
    /// </summary>
    protected void LoseServer()
    {
        if (closeServer == null)
        {
            Link.Server!.Kill();
            Link.Server.WaitForExit();
        }
        closeServer?.Invoke();
        closeServer = null;
    }

    protected void OpenServer() => closeServer = ServerWorld.Open(Folder, static fault => Log.Error("[home server] " + fault));

    /// <summary>Stops the server, changes its database, starts it again and signs the player in.</summary>
    protected void ReturnAfter(string sql)
    {
        LoseServer();
        using (SqliteConnection file = new($"Data Source={Path.Combine(Folder, "accounts.db")};Pooling=False"))
        {
            file.Open();
            using SqliteCommand command = file.CreateCommand();
            command.CommandText = sql;
            Assert.True(command.ExecuteNonQuery() > 0);
        }
        OpenServer();
        MainSystem.Restart();
        GoToLobby();
    }

    /// <summary>The visible `PopupRewardOne` or `PopupRewardList`. null if there is none.</summary>
    protected static PopupRewardBase? Rewards =>
        (PopupRewardBase?)Seen<GUIWindow_PopupRewardOne>()?.GetUI<PopupRewardOne>()
        ?? Seen<GUIWindow_PopupRewardList>()?.GetUI<PopupRewardList>();

    protected static void TakeRewards()
    {
        Until(static () => Rewards != null);
        Rewards!.OnBack();
        Until(static () => Rewards == null);
    }

    /// <summary>
    /// The window of this type if the player can see it. A window that opens for the first time is active before it has content. Its alpha
    /// is 0 until then.
    /// </summary>
    private static T? Seen<T>()
        where T : GUIWindow =>
        MainSystem.GUIMgr.GetUI<T>() is { } window && window.IsVisible() && window.Obj.Get<Trellis.Panel>()!.alpha > 0 ? window : null;

    protected static void Press<TWindow, TView>(Action<TView> press)
        where TWindow : GUIWindow
        where TView : GUIWindowBase => press(MainSystem.GUIMgr.GetUI<TWindow>()!.GetUI<TView>()!);

    protected static void Until(Func<bool> isSo)
    {
        Stopwatch watch = Stopwatch.StartNew();
        while (!isSo())
        {
            if (watch.Elapsed.TotalSeconds > 60)
                Assert.Fail(
                    string.Join(
                        '\n',
                        Complaints
                            .TakeLast(8)
                            .Append($"On the screen of {MainSystem.CurScene}:")
                            .Concat(Engine.FindAll<Trellis.UILabel>().Select(static label => label.text))
                    )
                );
            Steps(1);
            Thread.Sleep(5);
        }
    }

    protected override void Dispose(bool disposing)
    {
        base.Dispose(disposing);
        if (Link.Server is { HasExited: false } server)
            server.Kill();
        Link.Dispose();
        closeServer?.Invoke();
    }
}
