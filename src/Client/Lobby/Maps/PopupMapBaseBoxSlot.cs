namespace RuneClash.Lobby;

/// <summary>A board in a list.</summary>
public sealed class PopupMapBaseBoxSlot : Component
{
    public UILabel? Label_MapName;
    public UISprite? Spr_MapColor;

    /// <summary>Marks the board that the deck uses.</summary>
    public SceneObject? Obj_SelectPreview;

    /// <summary>Marks the selected board, even before the player has confirmed it.</summary>
    public SceneObject? Obj_SelectMap;

    /// <summary>Marks a board that the deck can't use. Its name is written in `closedInk`.</summary>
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
