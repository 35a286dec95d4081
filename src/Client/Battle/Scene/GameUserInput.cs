using System.Collections;
using K.Network;
using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>
/// Sends the player's actions as commands, and receives the packets of the battle server. In a battle without a server, commands go
/// directly into the battle's input queue. Otherwise they are sent to the server and take effect when the server sends them back, so that
/// both players execute them in the same frame.
/// </summary>
public sealed partial class GameUserInput : Component
{
    private static GameUserInput? instance;

    /// <summary>Runs once, when the server tells that loading is over.</summary>
    public Action? doneLoadingFunc;

    /// <summary>Runs once, when the server tells that play begins.</summary>
    public Action? playGameFunc;

    /// <summary>null outside a battle.</summary>
    public static GameUserInput? Instance => instance.OrNone();

    private static GameMainForGantry Match => MainSystem.GameMain;

    /// <summary>Takes over the connection from the session that opened it, including the commands that have already arrived.</summary>
    public void Init()
    {
        if (!Match.IsMulti)
            return;
        TcpClients.Instance.SetOnRecvPacket(Match.IsObserve, OnRecvPacket);
        (Match.IsObserve ? MainSystem.NetClientForObserve_ : MainSystem.NetClientForGame_).ProcessUnusedPackets(OnRecvPacket);
    }

    public void CreateUnit(float x, float z, int slotUniqueId, long ownerUserId, int xManaCost, int level, bool kickered) =>
        Send(ownerUserId, team => GameUserAction.CreateUnit(x, z, slotUniqueId, ownerUserId, xManaCost, level, team, kickered));

    public void CreateExtraUnit(float x, float z, int slotUniqueId, long ownerUserId, int xManaCost, int level, bool kickered) =>
        Send(ownerUserId, team => GameUserAction.CreateExtraUnit(x, z, slotUniqueId, ownerUserId, xManaCost, level, team, kickered));

    public void CreateHrUnit(float x, float z, long ownerUserId, int level) =>
        Send(ownerUserId, team => GameUserAction.CreateHrUnit(x, z, ownerUserId, level, team));

    public void CreateHrSkillReserve(long ownerUserId, bool bReserve, float x, float z) =>
        Send(ownerUserId, _ => GameUserAction.CreateHrSkillReserve(ownerUserId, bReserve, x, z));

    public void SendEmoticon(int emoticonId, long ownerUserId) =>
        Send(new EmoticonPacket { userid = ownerUserId, emoticonId = emoticonId });

    /// <summary>Sends an emoticon from a spectator to one of the players.</summary>
    public void SendEmoticonObserver(int emoticonId, long targetUserId) =>
        Send(
            new EmoticonPacket
            {
                userid = MainSystem.userId,
                emoticonId = emoticonId,
                observerTargetUid = targetUserId,
            }
        );

    /// <summary>Reports to the server how the battle ended here. The end is shown when the server has answered.</summary>
    public void SendGameOver(enumGameResult result)
    {
        enumTeam own = Match.UserManager_.MyTeam;
        enumTeam other = UtilExtension.EnemyTeam(own);
        long played = Match.Simulator_.CurrentPlayTimeMs;
        TcpClients.Instance.OnSendGameOver(
            Match.IsObserve,
            new GameOver
            {
                result = (int)result,
                myTeam = (int)own,
                destroyedTower = Match.UnitManager_.CheckNexusIsDestroy(other),
                my = ReportOf(other, Match.GetMyCardUseCount()),
                opponent = ReportOf(own, Match.GetEnemyCardUseCount()),
                timeRemain = (int)Math.Floor((Match.Rule_.BasicTimeMs - played) / 1000.0),
                totalPlayTimeMs = (int)played,
            }
        );
        TalkSystem.Instance.SendChatMsgToAll(K.ChatPackets.CmdNo.TEAM_CHAT, ChatMsgCommander.MsgOnline());
    }

    protected override IEnumerator? HookFirstRun()
    {
        instance = this;
        Init();
        return null;
    }

    protected override void HookDestroyed()
    {
        if (instance == this)
            instance = null;
    }

    private static TcpGameOver ReportOf(enumTeam other, System.Collections.Generic.OrderedDictionary<int, CardUseCount> used) =>
        new()
        {
            cardUseCount = [.. used.Values],
            isDestroyTower = Match.UnitManager_.CheckNexusIsDestroy(other),
            destroyTowerCount = -Match.UnitManager_.GetLostScoreWhenDestroy(other),
            dmgToOpponent = 100 - (Match.UserManager_.GetUserWithTeam(other)?.HpRatio ?? 100),
        };

    private static void Send(long ownerUserId, Func<enumTeam, GamePacket> build)
    {
        if (Match.UserManager_.FindUser(ownerUserId) is not { } owner)
            return;
        GamePacket command = build(owner.Team);
        command.eventTimeMs = GameUserAction.GetEventFrameMs(Match);
        if (Match.IsMulti)
            TcpClients.Instance.OnSendGamePacket(Match.IsObserve, command);
        else
            Match.InputQueue_.Push(command);
    }

    private static void Send(EmoticonPacket emoticon)
    {
        emoticon.eventFrame = Match.Simulator_.CurrentFrameCount;
        if (Match.IsMulti)
            TcpClients.Instance.OnSendEmoticon(Match.IsObserve, emoticon);
        else
            Match.InputQueue_.PushEmoticon(emoticon);
    }
}
