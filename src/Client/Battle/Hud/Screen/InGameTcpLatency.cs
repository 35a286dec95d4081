using System.Collections;
using K.Network;

namespace RuneClash.Battle;

/// <summary>
/// Shows the quality of the connection to the battle server. If the battle has waited for the server too long, disconnects and tells the
/// player.
/// </summary>
public sealed class InGameTcpLatency : Component
{
    private static readonly Color Good = new(0.45f, 0.9f, 0.4f);
    private static readonly Color Bad = new(1, 0.85f, 0.3f);
    private static readonly Color Worse = new(1, 0.4f, 0.3f);

    /// <summary>Shown when the battle has waited for the server for some time.</summary>
    public SceneObject? networkStateAlert;

    public InGameLatencyStatus? LatencyStatus;
    public Table? parentUITable;
    public float refreshDelay = 0.1f;

    // Shown only when `is_show_latencyms` is set in the manifest: latency and waiting time of the battle, both in milliseconds, and the
    // name of the server.
    public UILabel? latencyLabel;
    public UILabel? latencyTest;
    public UILabel? serverName;

    private LatencyState statPrev;
    private Routine? routine;

    private static GameMain Match => MainSystem.GameMain;

    public void Init(Table? table) => parentUITable = table;

    public void StartCheckLatency()
    {
        StopCheckLatency();
        if (!Match.IsMulti)
        {
            HideAll();
            return;
        }
        Obj.SetActive(true);
        LatencyStatus.Show(true);
        ForgetAlert();
        routine = RunRoutine(RefreshLatency());
        LatencyStatus.OrNone()?.SetStatus(LatencyState.None);
    }

    public void StopCheckLatency()
    {
        statPrev = LatencyState.None;
        EndRoutine(routine);
        routine = null;
    }

    public void ShowNetworkStateAlert(bool visible)
    {
        if (!networkStateAlert.IsAlive() || networkStateAlert.OwnActive == visible)
            return;
        networkStateAlert.SetActive(visible);
        AudioManager.PlayEtc2D(visible ? "sound/UI/connect_lost" : "sound/UI/connect_back", false);
        if (visible)
            GameCameraPostEffect.Instance?.SetColorCorrection(0);
        else
            GameCameraPostEffect.Instance?.RevertColorCorrection();
    }

    protected override void HookCreated()
    {
        foreach (UILabel? label in (ReadOnlySpan<UILabel?>)[latencyLabel, latencyTest, serverName])
            label.Show(IsShown);
        bool isAgainstHuman =
            Match.PlayMode_ is enumPlayMode.Multi or enumPlayMode.ArenaDraft or enumPlayMode.ArenaSealed or enumPlayMode.ArenaStandard;
        serverName.Write($"{TcpClients.Instance.GetSvr(Match.IsObserve).ServerName} ({(isAgainstHuman ? "User" : "AI")})");
    }

    private static bool IsShown => MainSystem.Manifest_.development.is_show_latencyms;

    private void ShowNumbers(TcpNetClientGame server, LatencyState state)
    {
        latencyLabel.Write($"{server.LatencyMs} ms");
        Color color = state switch
        {
            LatencyState.Good => Good,
            LatencyState.Bad => Bad,
            _ => Worse,
        };
        latencyLabel.OrNone()?.color = color;
        latencyTest.Write(StringTable.GetNumber("N0", StalledMs(server)));
    }

    private void HideAll()
    {
        ForgetAlert();
        LatencyStatus.Show(false);
        Obj.SetActive(false);
    }

    /// <summary>Removes the alert of the last battle in this scene, without the sound that tells that the connection is back.</summary>
    private void ForgetAlert()
    {
        if (networkStateAlert is not { OwnActive: true })
            return;
        networkStateAlert.SetActive(false);
        GameCameraPostEffect.Instance?.RevertColorCorrection();
    }

    private IEnumerator RefreshLatency()
    {
        TcpNetClientGame server = TcpClients.Instance.GetSvr(Match.IsObserve);
        GameConfigAsset.Tcp limits = MainSystem.ConfigTcp;
        // After the game itself was frozen, this check runs before the packets that have arrived meanwhile are read. So give up only when
        // the connection is lost in two checks in a row.
        bool wasLost = false;
        while (true)
        {
            // the last measured latency says nothing when no packets arrive any more
            LatencyState state =
                !server.isRecvGameOver && StalledMs(server) > limits.connectionFailIcon_ShowTimeMs
                    ? LatencyState.WorstBad
                    : server.GetLatencyState();
            LatencyStatus.OrNone()?.SetStatus(state);
            if (IsShown)
                ShowNumbers(server, state);
            if (state != statPrev)
            {
                statPrev = state;
                parentUITable.OrNone()?.Reposition();
            }
            if (!server.isRecvGameOver)
            {
                long stalled = StalledMs(server);
                bool isLost = stalled > limits.connectionFailPopup_ShowTimeMs;
                if (isLost && wasLost)
                {
                    // if the socket is no longer connected, the player was already told about it
                    if (server.IsConnectedSocket())
                        GiveUp(server);
                    yield break;
                }
                wasLost = isLost;
                ShowNetworkStateAlert(stalled > limits.connectionFailIcon_ShowTimeMs);
            }
            else
            {
                // the battle is over or the player is about to leave it, so nobody has to wait for the server
                ShowNetworkStateAlert(false);
            }
            yield return Wait.Seconds(refreshDelay);
        }
    }

    /// <summary>
    /// Milliseconds for which the battle has waited for the server. While the battle runs, its clock counts them. Before it begins, and
    /// from its end until the server sends the result, this clock stands still. Then the method returns the time since the last packet,
    /// less `Tcp_pingCycleTimeMs`, the time for which a battle can run without packets.
    /// </summary>
    private static long StalledMs(TcpNetClientGame server)
    {
        // `Disconnect` forgets when the last packet came. So at the end of a battle, that time is only used while there is a connection.
        if (Match.Rule_.PlayTimeMs >= 1 && !(Match.IsGameOver && server.IsConnectedSocket()))
            return Match.Simulator_.FrameController.DelayGameTime;
        return System.Math.Max(((long)server.GetPingElapsedTime() * 1000) - GameConfig.Instance.Tcp_pingCycleTimeMs, 0);
    }

    private void GiveUp(TcpNetClientGame server)
    {
        server.Disconnect();
        ShowNetworkStateAlert(true);
        string key = Match.IsObserve ? "TXT_SPECTATE_FAIL_NETWORK" : "DISCONNECTED_SVR";
        NetworkClientForGame.RestartGameWithPopup(StringTable.Get(key));
    }
}
