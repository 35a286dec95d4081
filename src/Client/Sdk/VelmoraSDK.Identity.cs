namespace Orvick;

// Who plays, as the platform knows him.
public partial class VelmoraSDK
{
    /// <summary>Of the player in the game.</summary>
    public static string CharacterId { get; private set; } = "";

    public static void SetCharacterId(string id) => CharacterId = id;
}
