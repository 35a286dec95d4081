namespace K.NetworkPackets;

/// <summary>A packet that takes effect in one frame of the simulation.</summary>
public abstract class IGamePacket
{
    public long userid;

    /// <summary>
    /// For commands it is calculated from the event time when they arrive, whatever the sender has set. For emoticons the server sets it,
    /// or the client in a battle without a server.
    /// </summary>
    public int eventFrame;

    /// <summary>Keeps packets of the same user and frame in the order of their arrival. Not part of the message.</summary>
    internal int arrival;
}

/// <summary>One player's action in a battle. What the numbers mean depends on the type, see <see cref="GameUserAction"/>.</summary>
public sealed class GamePacket : IGamePacket
{
    public int type;
    public int int1;
    public int int2;
    public int int3;
    public int int4;
    public float float1;
    public float float2;
    public float float3;
    public int eventTimeMs;
    public int cachedActuallyCost;

    public Type Type_ => (Type)type;
    public int slotUnitqueIdOfDeck => int1;
    public bool isKicker => int4 == 1;
    public int xManaCost => int3;

    public GamePacket Clone() => (GamePacket)MemberwiseClone();

    public enum Type
    {
        Summon = 1,
        HrSummon = 2,
        HrSkill = 3,
        ExtraSummon = 4,

        // The next three only show in replays and observed battles how a player moves the cards in his hand.
        CardPick = 5,
        XManaCharge = 6,
        CardDrag = 7,
    }
}
