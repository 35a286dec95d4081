using RuneClash.Media;

namespace K.Utils;

/// <summary>Writes a rank as an ordinal number, such as 1st or 2nd, in the player's language.</summary>
public static class RankingExtension
{
    public static string GetRankString(int rank)
    {
        // The number 1 has a text of its own, because some languages write it in another way than 21 or 31.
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
