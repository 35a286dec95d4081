using K.Shop;

namespace RuneClash.Lobby;

/// <summary>The numbers are those of the server.</summary>
public enum EmoticonDataState
{
    NotOwn = 0,
    Own = 1,

    /// <summary>At hand in battle.</summary>
    Equiped = 2,
}

/// <summary>One emoticon as the player may change it: nothing of it counts before the server has said so.</summary>
public sealed class OutGameEmoticonData(int emoticonId, int index, EmoticonDataState state, ShopData? product = null)
{
    public int EmoticonId { get; } = emoticonId;

    /// <summary>None when the table does not know it any more.</summary>
    public EmoticonProperty? Table { get; } = DB.Instance.FindEmoticonProperty(emoticonId);

    /// <summary>What sells it to who lacks it.</summary>
    public ShopData? ShopData { get; } = product;

    public EmoticonDataState OwnState { get; set; } = state;

    /// <summary>Its place in battle, from 1 to 5; else 0.</summary>
    public int Index { get; set; } = index;

    public bool IsEquiped => OwnState == EmoticonDataState.Equiped;

    public bool IsOwned => OwnState != EmoticonDataState.NotOwn;

    public int SortId => Table?.SORT ?? 0;

    /// <summary>The season whose pass gives it; 0 for none.</summary>
    public int PassGroup => Table?.LUMENPASS_GROUP_ID ?? 0;
}
