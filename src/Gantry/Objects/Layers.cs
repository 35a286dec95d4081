namespace Gantry;

/// <summary>
/// Names of the layers. Each object is on one layer, and each camera shows some of them. Bit n of a camera's mask stands for layer n.
/// </summary>
public static class Layers
{
    private static readonly string[] Names =
    [
        "Default",
        "Character",
        "Terrain",
        "UI",
        "2D UI",
        "InGameUI",
        "UI_Popup",
        "MainLobby_Character",
    ];

    /// <summary>The layer's number, or −1.</summary>
    public static int Find(string name) => System.Array.IndexOf(Names, name);

    public static string NameOf(int layer) => layer >= 0 && layer < Names.Length ? Names[layer] : "";

    public static int Mask(params System.ReadOnlySpan<string> names)
    {
        int mask = 0;
        foreach (string name in names)
            if (Find(name) is >= 0 and var layer)
                mask |= 1 << layer;
        return mask;
    }
}
