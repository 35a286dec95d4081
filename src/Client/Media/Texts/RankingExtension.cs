using RuneClash.Media;

namespace K.Utils;

/// <summary>Places as people say them: 1st, 2nd, and each language in its own way.</summary>
public static class RankingExtension
{
    public static string GetRankString(int rank)
    {
        string ending =
            rank == 1 ? "FIRST"
            : (rank % 100) is >= 11 and <= 13 ? "TH"
            : (rank % 10) switch
            {
                1 => "ST",
                2 => "ND",
                3 => "RD",
                _ => "TH",
            };
        return StringTable.GetFormat($"TXT_PLACE_{ending}", StringTable.GetNumber("N0", rank));
    }
}
