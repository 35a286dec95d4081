using K.ChatPackets;
using K.NetworkPackets;

namespace RuneClash.Accounts;

/// <summary>The online state of a player, and the battle that he fights.</summary>
public sealed class TcpUserInfo
{
    public enum State
    {
        Offline = 0,
        Online = 1,
        PlayingGame = 2,
    }

    public enum IngameState
    {
        setIngame = 0,
        unsetIngame = 1,
    }

    public long uid;
    public State state;

    /// <summary>Server time in seconds when the player last went offline.</summary>
    public int signout;

    /// <summary>
    /// The online battle that the player fights. If he fights none, this is null, or its <c>cmd</c> is <c>unsetIngame</c>.
    /// </summary>
    public UserIngameStatus? ingame;

    public long UserId => uid;

    public State State_ => state;

    public UserIngameStatus? Ingame_ => ingame;

    public int LogoutTimeStamp => signout;

    public bool IsPlayingGame => CheckCmd(IngameState.setIngame);

    /// <summary>
    /// True in a battle that the server reports, and in one that only the player's own client reports, such as practice or a replay.
    /// </summary>
    public bool IsFighting => IsPlayingGame || state == State.PlayingGame;

    public bool CheckCmd(IngameState state) => CheckCmd(state.ToString());

    public bool CheckCmd(string state) => ingame?.cmd == state;

    public bool IsOnline() => state != State.Offline;

    public bool IsCanObserverGameMode() =>
        (GAME_TYPE?)ingame?.modeId is GAME_TYPE.pvp or GAME_TYPE.Arena_draft or GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_standard;

    /// <summary>
    /// Seconds from the start of a battle until others can watch it. 0 at present, because <c>server_config.csv</c> sets none of these
    /// delays. <c>game_config.csv</c> sets how far behind spectators see the battle.
    /// </summary>
    public static int GetObserverJoinDelay(UserIngameStatus ingame) =>
        MainSystem.configByServer is not { } config
            ? 0
            : (GAME_TYPE)ingame.modeId switch
            {
                GAME_TYPE.Arena_draft => config.spectate_delay_draft,
                GAME_TYPE.Arena_sealed => config.spectate_delay_sealed,
                GAME_TYPE.Arena_standard => config.spectate_delay_standard,
                // a friendly match
                GAME_TYPE.pvp when ingame.friendly is 1 or 2 => config.spectate_delay_casual,
                _ => config.spectate_delay_rank,
            };

    /// <returns>Seconds since others can watch the battle. Negative while they can't yet. Has no meaning without a battle.</returns>
    public int GetObserverJoinRemainTime() =>
        ingame == null ? 0 : (int)(KServerTime.GetOverTimeSec(ingame.timestamp) - GetObserverJoinDelay(ingame));

    public bool IsCanObserverEntrance() => IsPlayingGame && (MainSystem.configByServer == null || GetObserverJoinRemainTime() >= 0);

    public bool CanObserve() => IsCanObserverGameMode() && IsCanObserverEntrance() && IsOnline();

    public void SetUserData(long uid, State state, int signout, UserIngameStatus? ingame)
    {
        this.uid = uid;
        this.state = state;
        this.signout = signout;
        this.ingame = ingame;
    }
}
