using K.Shop;

namespace RuneClash.Lobby;

/// <summary>
/// An emoticon in <see cref="GUIEmoticonUI"/>, where the player chooses his emoticons for battles. His choice has no effect before the
/// server has accepted it.
/// </summary>
public sealed class OutGameEmoticonData(int emoticonId, int index, EmoticonDataState state, ShopData? product = null)
{
    public int EmoticonId { get; } = emoticonId;

    /// <summary>null if the emoticon is no longer in the table.</summary>
    public EmoticonProperty? Table { get; } = DB.Instance.FindEmoticonProperty(emoticonId);

    /// <summary>The product with which the player can buy the emoticon, or null.</summary>
    public ShopData? ShopData { get; } = product;

    public EmoticonDataState OwnState { get; set; } = state;

    /// <summary>The slot in battle from 1 to 5, or 0 if the emoticon isn't equipped.</summary>
    public int Index { get; set; } = index;

    public bool IsEquiped => OwnState == EmoticonDataState.Equiped;

    public bool IsOwned => OwnState != EmoticonDataState.NotOwn;

    public int SortId => Table?.SORT ?? 0;

    /// <summary>The `rewardGroupId` of the Lumen Pass that contains the emoticon, or 0.</summary>
    public int PassGroup => Table?.LUMENPASS_GROUP_ID ?? 0;
}
