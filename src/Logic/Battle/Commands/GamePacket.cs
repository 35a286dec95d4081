namespace K.NetworkPackets;

/// <summary>A packet that takes effect in one frame of the simulation.</summary>
public abstract class IGamePacket
{
    public long userid;

    /// <summary>
    /// The frame in which the packet takes effect. For commands it is calculated from the event time when they arrive. For emoticons the
    /// client sets it, and the server replaces it, except in emoticons of spectators.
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

        // The next three are not commands. `GameInputQueue` creates them for replays and spectators. They show that a card is selected, how
        // much mana an X mana card gets, and where a card is dragged.
        CardPick = 5,
        XManaCharge = 6,
        CardDrag = 7,
    }
}
