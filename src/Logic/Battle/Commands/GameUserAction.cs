using K.NetworkPackets;

namespace K.Logic;

/// <summary>
/// Creates battle commands. The caller sets <see cref="GamePacket.eventTimeMs"/>, the play time at which the command takes effect. In live
/// battles, the server can change this time. `CardPick`, `CardXManaCharge` and `CardDrag` change nothing in the battle. They show in
/// replays and to spectators how a player plays his cards.
/// </summary>
public static class GameUserAction
{
    public static GamePacket CreateUnit(
        float x,
        float z,
        int slotUniqueId,
        long ownerUserId,
        int xManaCost,
        int level,
        enumTeam _team,
        bool kickered
    ) => Summon(GamePacket.Type.Summon, x, z, slotUniqueId, ownerUserId, xManaCost, _team, kickered);

    public static GamePacket CreateExtraUnit(
        float x,
        float z,
        int slotUniqueId,
        long ownerUserId,
        int xManaCost,
        int level,
        enumTeam _team,
        bool kickered
    ) => Summon(GamePacket.Type.ExtraSummon, x, z, slotUniqueId, ownerUserId, xManaCost, _team, kickered);

    public static GamePacket CreateHrUnit(float x, float z, long ownerUserId, int level, enumTeam _team) =>
        new()
        {
            type = (int)GamePacket.Type.HrSummon,
            userid = ownerUserId,
            int1 = GameConfig.Instance.HrDeckIndex,
            int2 = (int)_team,
            int3 = level,
            float1 = x,
            float2 = z,
        };

    public static GamePacket CreateHrSkillReserve(long ownerUserId, bool bReserve, float x, float z) =>
        new()
        {
            type = (int)GamePacket.Type.HrSkill,
            userid = ownerUserId,
            int1 = bReserve ? 1 : 0,
            float1 = x,
            float2 = z,
        };

    public static GamePacket CardPick(int slotUniqueId, long ownerUserId, enumTeam _team, bool selected) =>
        new()
        {
            type = (int)GamePacket.Type.CardPick,
            userid = ownerUserId,
            int1 = slotUniqueId,
            int2 = (int)_team,
            int3 = selected ? 1 : 0,
        };

    public static GamePacket CardXManaCharge(int slotUniqueId, long ownerUserId, enumTeam _team, int xManaCost) =>
        new()
        {
            type = (int)GamePacket.Type.XManaCharge,
            userid = ownerUserId,
            int1 = slotUniqueId,
            int2 = (int)_team,
            int3 = xManaCost,
        };

    public static GamePacket CardDrag(float x, float z, int slotUniqueId, long ownerUserId, enumTeam _team) =>
        new()
        {
            type = (int)GamePacket.Type.CardDrag,
            userid = ownerUserId,
            int1 = slotUniqueId,
            int2 = (int)_team,
            float1 = x,
            float2 = z,
        };

    /// <summary>Event time (milliseconds) for a command that a player gives now.</summary>
    public static int GetEventFrameMs(GameMain gameMain) =>
        (int)gameMain.Simulator_.FrameController.RealPlayTimeMs + GameConfig.Instance.UnitCreateDelayMs;

    /// <summary>Event time (milliseconds) for a command that an AI player gives in this frame.</summary>
    public static int GetEventFrameForAI(GameMain gameMain) =>
        GameFrameController.ConvertToTimeMs(gameMain.Simulator_.CurrentFrameCount) + GameConfig.Instance.UnitCreateDelayMs;

    private static GamePacket Summon(
        GamePacket.Type type,
        float x,
        float z,
        int slotUniqueId,
        long ownerUserId,
        int xManaCost,
        enumTeam team,
        bool kickered
    ) =>
        new()
        {
            type = (int)type,
            userid = ownerUserId,
            int1 = slotUniqueId,
            int2 = (int)team,
            int3 = xManaCost,
            int4 = kickered ? 1 : 0,
            float1 = x,
            float2 = z,
        };
}
