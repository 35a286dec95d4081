using K.Logic;
using K.Template;

namespace RuneClash.Lobby;

/// <summary>Settings of the screens around the battles; the table "outgame_config" may change them.</summary>
public class OutGameConfig
{
    public string EMPTY_CARD_ATLAS = "Ui_Card_02";
    public string EMPTY_CARD_SPRITENAME = "card_back";
    public string CARD_FRAME_ATLAS = "Ui_Card_02";
    public string CARD_GAGUE_FRAME_ATLAS = "Ui_Card_02";
    public string CARD_ARROW_FRAME_ATLAS = "Ui_Card_02";
    public string CARD_LEVEL_FRAME_ATLAS = "Ui_Card_02";
    public string CARD_COLOR_FRAME_ATLAS = "Ui_Card_02";
    public string BASE_VALUE_COLOR = "[ffffff]";
    public string HR_BASE_VALUE_COLOR = "[FABC45]";
    public string CONFIG_VALUE_COLOR = "[4F7AF6]";
    public string DOWN_VALUE_COLOR = "[c70606]";
    public string UP_VALUE_COLOR = "[4ac395]";
    public int CARD_LEVELUP_LIMITED = 1;
}

/// <summary>The one place where those settings are kept.</summary>
public class OutGameConfigration : Singleton<OutGameConfigration>
{
    /// <summary>The defaults until the table is read.</summary>
    public static OutGameConfig configData { get; private set; } = new();

    public static void Init() => configData = SerializeTable.LoadForColumnKeyValue<OutGameConfig>(K.Resources.GetTable("outgame_config"), out _);
}
