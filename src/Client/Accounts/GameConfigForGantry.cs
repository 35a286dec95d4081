namespace RuneClash.Accounts;

/// <summary>Layers, keys of stored values, methods that store lists, and a few other values.</summary>
public static partial class GameConfigForGantry
{
    public static readonly int Layer_Default = Layers.Find("Default");
    public static readonly int Layer_Character = Layers.Find("Character");
    public static readonly int Layer_Terrain = Layers.Find("Terrain");
    public static readonly int Layer_UI = Layers.Find("UI");
    public static readonly int Layer_2D_UI = Layers.Find("2D UI");
    public static readonly int Layer_IngameUI = Layers.Find("InGameUI");
    public static readonly int Layer_UI_Popup = Layers.Find("UI_Popup");
    public static readonly int Layer_MainLobby_Character = Layers.Find("MainLobby_Character");

    public const string DEFAULT_CARD_BG = "c_card_bg";
    public const int QUEST_DAILY_COUNT_MAX = 3;

    /// <summary>True from the login until the lobby has chosen its first popups.</summary>
    public static bool isFristLoginMainUI { get; set; }
}
