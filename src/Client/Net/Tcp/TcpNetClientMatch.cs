/*
 * Builds and sends requests for an opponent over the connection inherited from the base class. The
 * static CreateRequest overloads fill a packet from the current login in MainSystem, and the
 * Request methods wrap that packet and send it, so a login has to come first.
 */
using K.MatchPackets;
using K.NetworkPackets;

namespace K.Network;

/// <summary>The connection to the server that finds opponents.</summary>
public sealed class TcpNetClientMatch : TcpNetClientAsync
{
    public override NetworkServerType serverType => NetworkServerType.Match;

    /// <summary>
    /// User id, session and season key are read at the moment of the call, so build a new request
    /// after a new login.
    /// </summary>
    public static MatchRequest CreateRequest(GAME_TYPE gameType, bool friendly, long fuid, bool isHost) =>
        new(
            MainSystem.userId,
            MainSystem.sId,
            (int)gameType,
            friendly,
            fuid,
            editor: false,
            NetworkPacketsExtension.SeasonKey(MainSystem.userData),
            isHost,
            password: ""
        );

    public static LumenTvMatchRequest CreateRequest(enumCardColor hrColor) => new(MainSystem.userId, MainSystem.sId, (int)hrColor);

    /// <summary>
    /// No friend is involved, so fuid is 0 and isHost is false.
    /// </summary>
    public void Request(GAME_TYPE gameType) => Send(new(CreateRequest(gameType, false, 0, false)));

    /// <summary>
    /// Friendly matches use the pvp game type whatever mode the player chose elsewhere.
    /// </summary>
    public void Request_Friendly(long fuid, bool isHost) => Send(new(CreateRequest(GAME_TYPE.pvp, true, fuid, isHost)));

    public void Request_LumenTv(enumCardColor hrColor) => Send(new(CreateRequest(hrColor)));

    public void SendAck() => Send(new(new MatchPingAck()));
}
