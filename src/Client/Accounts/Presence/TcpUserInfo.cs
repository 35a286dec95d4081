using K.ChatPackets;
using K.NetworkPackets;

namespace RuneClash.Accounts;

/// <summary>Where somebody is just now.</summary>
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

    /// <summary>When he last went.</summary>
    public int signout;

    /// <summary>The battle that he is in or came from.</summary>
    public UserIngameStatus? ingame;

    public long UserId => uid;

    public State State_ => state;

    public UserIngameStatus? Ingame_ => ingame;

    public int LogoutTimeStamp => signout;

    public bool IsPlayingGame => CheckCmd(IngameState.setIngame);

    /// <summary>In a battle that the server tells of, or in one against the computer of which he told himself.</summary>
    public bool IsFighting => IsPlayingGame || state == State.PlayingGame;

    public bool CheckCmd(IngameState state) => CheckCmd(state.ToString());

    public bool CheckCmd(string state) => ingame?.cmd == state;

    public bool IsOnline() => state != State.Offline;

    public bool IsCanObserverGameMode() =>
        (GAME_TYPE?)ingame?.modeId is GAME_TYPE.pvp or GAME_TYPE.Arena_draft or GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_standard;

    /// <summary>Seconds from the beginning of a battle until others may come to watch. How far behind they see it is told in game_config.csv.</summary>
    public static int GetObserverJoinDelay(UserIngameStatus ingame) =>
        MainSystem.configByServer is not { } config
            ? 0
            : (GAME_TYPE)ingame.modeId switch
            {
                GAME_TYPE.Arena_draft => config.spectate_delay_draft,
                GAME_TYPE.Arena_sealed => config.spectate_delay_sealed,
                GAME_TYPE.Arena_standard => config.spectate_delay_standard,
                GAME_TYPE.pvp when ingame.friendly is 1 or 2 => config.spectate_delay_casual,
                _ => config.spectate_delay_rank,
            };

    /// <returns>Below 0 while the delay runs.</returns>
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
