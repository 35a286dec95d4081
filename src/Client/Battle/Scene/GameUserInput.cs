using System;
using System.Collections;
using Gantry;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>Turns what the player does into commands. Played alone they go into the battle's queue, else to the game server, which sends them to both players.</summary>
public sealed class GameUserInput : Component
{
    private static GameUserInput? instance;

    /// <summary>Run once, when both players have loaded and when play begins.</summary>
    public Action? doneLoadingFunc, playGameFunc;

    /// <summary>None outside a battle.</summary>
    public static GameUserInput? Instance => instance.OrNone();

    private static GameMain Match => MainSystem.GameMain;

    public void CreateUnit(float x, float z, int slotUniqueId, long ownerUserId, int xManaCost, int level, bool kickered) =>
        Send(ownerUserId, team => GameUserAction.CreateUnit(x, z, slotUniqueId, ownerUserId, xManaCost, level, team, kickered));

    public void CreateExtraUnit(float x, float z, int slotUniqueId, long ownerUserId, int xManaCost, int level, bool kickered) =>
        Send(ownerUserId, team => GameUserAction.CreateExtraUnit(x, z, slotUniqueId, ownerUserId, xManaCost, level, team, kickered));

    public void CreateHrUnit(float x, float z, long ownerUserId, int level) =>
        Send(ownerUserId, team => GameUserAction.CreateHrUnit(x, z, ownerUserId, level, team));

    public void CreateHrSkillReserve(long ownerUserId, bool bReserve, float x, float z) =>
        Send(ownerUserId, _ => GameUserAction.CreateHrSkillReserve(ownerUserId, bReserve, x, z));

    public void SendEmoticon(int emoticonId, long ownerUserId) => Send(new EmoticonPacket { userid = ownerUserId, emoticonId = emoticonId });

    public void SendEmoticonObserver(int emoticonId, long observerUserId) =>
        Send(new EmoticonPacket { userid = observerUserId, emoticonId = emoticonId, observerTargetUid = observerUserId });

    protected override IEnumerator? HookFirstRun()
    {
        instance = this;
        return null;
    }

    protected override void HookDestroyed()
    {
        if (instance == this)
            instance = null;
    }

    private static void Send(long ownerUserId, Func<enumTeam, GamePacket> build)
    {
        if (Match.UserManager_.FindUser(ownerUserId) is not { } owner)
            return;
        GamePacket command = build(owner.Team);
        command.eventTimeMs = GameUserAction.GetEventFrameMs(Match);
        Match.InputQueue_.Push(command);
    }

    private static void Send(EmoticonPacket emoticon)
    {
        emoticon.eventFrame = Match.Simulator_.CurrentFrameCount;
        Match.InputQueue_.PushEmoticon(emoticon);
    }
}
