using System;
using K.Utils;

namespace Orvick;

public partial class VelmoraSDK
{
    private const string PlayerIdKey = "platform/player_id";

    private static string? playerId;

    /// <summary>The platform's id of the player: made once for each copy of the game on this machine.</summary>
    public static string PlayerId
    {
        get
        {
            if (playerId is { Length: > 0 })
                return playerId;
            playerId = Prefs.GetString(PlayerIdKey, "");
            if (playerId.Length == 0)
                Prefs.SetString(PlayerIdKey, playerId = Guid.NewGuid().ToString("N"));
            return playerId;
        }
        set => playerId = value;
    }
}
