using K;

namespace RuneClash.Media;

/// <summary>The forbidden words of the player's language.</summary>
public sealed class BanWordData : BannedWords
{
    /// <summary>Languages in which spaces don't separate all words. A filter for whole words would miss many there.</summary>
    private static readonly string[] AsiaCountries = ["KR", "JA", "CN", "TW", "TH"];

    public static BanWordData Instance { get; } = new();

    public static bool Initialize()
    {
        string country = GetCountry();
        Instance.Load(
            $"string/bad_ids/ID_LogicA_{country}.csv",
            $"string/bad_ids/CHAT_LogicA_{country}.csv",
            IsAsiaCountry(country) ? "" : $"string/bad_ids/CHAT_LogicB_{country}.csv"
        );
        return true;
    }

    public static string GetCountry() => StringTable.Language_.ToString().ToUpperInvariant();

    public static bool IsAsiaCountry(string? country) => Array.IndexOf(AsiaCountries, country) >= 0;

    /// <summary>A missing file leaves its list empty.</summary>
    public void Load(string idPath, string chatLogicAPath, string chatLogicBPath)
    {
        wordList.Clear();
        Read(BanWordType.Id, idPath);
        Read(BanWordType.Chat_LogicA, chatLogicAPath);
        Read(BanWordType.Chat_LogicB, chatLogicBPath);
    }

    public string Filter(string msg) => IsAsiaCountry(GetCountry()) ? MaskAnywhere(msg) : MaskWhole(MaskAnywhere(msg));

    private void Read(BanWordType type, string path)
    {
        if (path != "" && ResourceManager.Load<Gantry.TextAsset>(path, allowNotFound: true) is { } file)
            AddWords(type, file.Text);
    }
}
