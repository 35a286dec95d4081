using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.IO;
using System.Linq;
using System.Threading;
using Gantry;
using K.Logic;
using RuneClash.HomeServer;
using RuneClash.Net;
using VelmoraS.Internal;

namespace RuneClash.Tests;

/// <summary>What the game asks of its platform on the way from the first picture to the lobby.</summary>
public sealed class StartTests : ScreenTest, IDisposable
{
    private readonly HomeRun home = new();
    private readonly string folder = Directory.CreateTempSubdirectory("home-").FullName;
    private readonly Listener listener;

    public StartTests()
    {
        listener = new Listener(home.Platform);
        ClassLoader.Outside = listener;
        HomeSettings settings = HomeSettings.Load(folder);
        (settings.httpPort, settings.tcpPort) = (47330, 47331);
        File.WriteAllText(Path.Combine(folder, HomeSettings.FileName), JsonFields.ToJson(settings));
        Environment.SetEnvironmentVariable("RUNECLASH_HOME", folder);
        MainSystem.HomeServer = new HomeServerLink(folder);
    }

    void IDisposable.Dispose()
    {
        MainSystem.HomeServer?.Dispose();
        MainSystem.HomeServer = null;
        home.Dispose();
        Dispose();
    }

    [Fact]
    public void The_platform_is_asked_in_its_order_and_costs_no_time()
    {
        MainSystem.Begin = null;
        StringTable.Language_ = StringTable.enumLanguage.none;
        MainSystem.ReadAhead();
        MainSystem.LoadMain();
        Until(() => MainSystem.SceneBase_ is SceneTitle { IsReady: true });
        ((SceneTitle)MainSystem.SceneBase_!).OnLoginClick();
        Until(() => MainSystem.IsLobby && !MainSystem.SceneChanging);

        string[] wanted =
        [
            "vlg_configuration_setLanguage", "initialize", "vlg_configuration_setGameCode", "vlg_configuration_setZone", "vlg_configuration_setUseLog", "vlg_configuration_setUseFixedPlayerId",
            "vlg_session_createSession", "vlg_session_setChannelSignIn", "vlg_terms_of_service_setTermsOfServiceListener", "vlg_session_getPlayerId", "setUserKey", "vlg_iap_createIAP",
            "vlg_appEvents_setRewardDelegate", "vlg_appEvents_setDeepLinkDelegate", "vlg_uiview_show", "vlg_session_signIn", "vlg_push_getAllowPushNotification", "vlg_profile_setCharacterID", "vlg_uiview_show",
        ];
        Assert.Equal(wanted, listener.Calls.Where(wanted.Contains));
        // all of it together stays unnoticed; a busy machine may take a few times as long
        Assert.InRange(listener.Time.ElapsedMilliseconds, 0, 200);
        Assert.Empty(Complaints);
    }

    private static void Until(Func<bool> isSo)
    {
        for (int i = 0; i < 6000 && !isSo(); i++)
        {
            Steps(1);
            Thread.Sleep(5);
        }
        Assert.True(isSo(), string.Join('\n', Log.Recent.TakeLast(12)));
    }

    /// <summary>Writes down each call on its way to the platform.</summary>
    private sealed class Listener(IOutside own) : IOutside
    {
        public List<string> Calls { get; } = [];

        public Stopwatch Time { get; } = new();

        public IOutsideObject? Open(string className) => own.Open(className) is { } found ? new Heard(this, found) : null;

        private sealed class Heard(Listener listener, IOutsideObject own) : IOutsideObject
        {
            public IOutsideObject New() => new Heard(listener, own.New());

            public object? Field(string name) => own.Field(name);

            public object? Call(string method, params object?[] arguments)
            {
                lock (listener.Calls)
                    listener.Calls.Add(method);
                listener.Time.Start();
                try
                {
                    return own.Call(method, arguments);
                }
                finally
                {
                    listener.Time.Stop();
                }
            }
        }
    }
}
