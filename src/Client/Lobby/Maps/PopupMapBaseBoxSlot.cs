namespace RuneClash.Lobby;

/// <summary>One of the boards to choose from.</summary>
public sealed class PopupMapBaseBoxSlot : Component
{
    public UILabel? Label_MapName;
    public UISprite? Spr_MapColor;

    /// <summary>In the deck; looked at; not for this deck, with another ground and other ink.</summary>
    public SceneObject? Obj_SelectPreview;
    public SceneObject? Obj_SelectMap;
    public SceneObject? Obj_DisableMap;

    public Color openInk = Color.White;
    public Color closedInk = Color.White;

    private Action? clickAct;

    public MapProperty? MapData { get; private set; }

    public void SetInfo(int mapId, Action clickAct)
    {
        (MapData, this.clickAct) = (DB.Instance.FindMapProperty(mapId), clickAct);
        Label_MapName.Write(MapData == null ? "" : StringTable.Get(MapData.MAP_NAME));
        Pictures.ShowColor(Spr_MapColor, MapData?.MAP_COLOR ?? enumCardColor.COLORLESS);
    }

    public void RefreshSelect(bool isUseable, bool isTaken, bool isSeen)
    {
        Obj_DisableMap.Show(!isUseable);
        Obj_SelectPreview.Show(isTaken);
        Obj_SelectMap.Show(isSeen);
        Label_MapName.OrNone()?.color = isUseable ? openInk : closedInk;
    }

    [TrellisEventHandler]
    public void OnShowPreview() => clickAct?.Invoke();
}
