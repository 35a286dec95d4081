namespace K.Logic;

/// <summary>
/// A map: the look of one player's half of the board. The towers of a battle come from <c>content/levels</c>. The ids of towers here are
/// only for the window that describes the map.
/// </summary>
public class MapProperty : IProperty<int>
{
    public int LEVEL_ID;
    public string PREVIEW_ATLAS = "";
    public string PREVIEW_IMAGE = "";
    public int USEABLE;
    public string MAP_DESC = "";
    public string MAP_NAME = "";
    public string PREVIEW_NAME = "";
    public string BASE_PREFAB = "";
    public string PREVIEW_ICON_ATLAS = "";
    public string PREVIEW_ICON = "";
    public int PLANE_TYPE;
    public enumCardColor MAP_COLOR;
    public int TOWER_FORMATION;
    public int MAIN_GUARDIAN_CARD_ID;
    public int SUB_GUARDIAN_CARD_ID;

    public bool USE_ABLE => USEABLE == 1;

    public int GetKey() => LEVEL_ID;
}

public class GameLevelProperty : IProperty<string>
{
    public string filePath = "";

    public string GetKey() => filePath;
}

public class JsonCurveProperty : IProperty<int>
{
    public int ID;
    public string PATH = "";

    public int GetKey() => ID;
}
