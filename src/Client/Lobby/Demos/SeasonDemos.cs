using Gantry;
using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Ranks, and what the change of a season brings.</summary>
internal static class SeasonDemos
{
    /// <summary>The lobby of one of the best.</summary>
    [Demo]
    public static void HighRank() => LobbyDemos.Enter(static lobby =>
    {
        PvpInfo info = MainSystem.userData.PvpInfo!;
        (info.seasonRank, info.seasonTier, info.seasonPoint) = (10, 3, 2710);
        lobby.Show();
    });
}
