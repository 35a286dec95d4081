namespace RuneClash.HomeServer;

/// <summary>Goods that rules of the server name.</summary>
public static class Ids
{
    public const int Gold = 1100000, Gems = 1100100, PassPoints = 1102300, RankPoints = 119901;
}
