using System.Collections.Generic;

namespace Orvick;

// A desktop has nobody who would call the player while the game is closed: what is planned is only kept.
public partial class VelmoraSDK
{
    private static readonly Dictionary<int, (long Seconds, string Text)> planned = [];

    /// <summary>Seconds from when each was planned, and what it says.</summary>
    public static IReadOnlyDictionary<int, (long Seconds, string Text)> PlannedPushes => planned;

    public static void SetLocalPush(int id, long seconds, string text) => planned[id] = (seconds, text);

    public static void CancelLocalPush(int id) => planned.Remove(id);
}
