namespace RuneClash.Lobby;

/// <summary>
/// The background of windows outside battles. It has several pictures, and cameras for them and for the figures in front of them.
/// </summary>
public class OutGameBg : Component
{
    /// <summary>
    /// Kinds of backgrounds. TierBG shows the picture for the player's tier, and Room the picture that was passed to <see
    /// cref="ShowRoom"/>.
    /// </summary>
    public enum BGType
    {
        None = -1,
        TierBG = 0,
        DeckEditor = 1,
        BlackBg = 3,
        Room = 4,
    }

    [Authored]
    public sealed class BgImage
    {
        public BGType type;

        /// <summary>Shows the picture. null for <c>BlackBg</c>, which is a plain colour.</summary>
        public UITexture? uiTexture;

        public SceneObject? imgObject;

        /// <summary>
        /// Path of the picture. It is loaded when it is first shown, because the game should start quickly. Empty for <c>TierBG</c> and
        /// <c>Room</c>, whose pictures change, and for <c>BlackBg</c>.
        /// </summary>
        public string picture = "";

        public void Show(bool on)
        {
            if (on && picture != "" && uiTexture is { mainTexture: null })
                uiTexture.mainTexture = MainSystem.TextureManager.GetTexture(picture);
            imgObject.Show(on);
        }
    }

    private static OutGameBg? instance;

    public BgImage[] imageList = [];

    /// <summary>
    /// The pedestal for the figure of a Herald, in front of the picture of <see cref="ShowRoom"/>. The picture for the tier has a pedestal
    /// of its own.
    /// </summary>
    public SceneObject? pedestal;

    private string curTierBG = "";

    public static OutGameBg? Instance => instance.OrNone();

    /// <summary>The type that was shown last.</summary>
    public static BGType lastBgType { get; set; } = BGType.None;

    /// <summary>Shows the picture of this type. <c>None</c> hides all pictures.</summary>
    public void ShowBackgroundImage(BGType type)
    {
        lastBgType = type;
        // The last battle has released this picture, and the lobby's main window may not have been open since.
        if (type == BGType.TierBG && Obj.Active)
            RefreshTierBgTexture();
        foreach (BgImage image in imageList)
            image.Show(image.type == type);
    }

    /// <summary>Shows the picture of the room that belongs to a window.</summary>
    public void ShowRoom(string picture, bool withPedestal = false)
    {
        pedestal.Show(withPedestal);
        if (GetBGImage(BGType.Room) is { uiTexture: { } shown })
            shown.mainTexture = MainSystem.TextureManager.GetTexture($"ui/pictures/{picture}");
        ShowBackgroundImage(BGType.Room);
    }

    public void SetLastBackgroundImage() => ShowBackgroundImage(lastBgType);

    public BgImage? GetBGImage(BGType type) => Array.Find(imageList, image => image.type == type);

    /// <summary>
    /// Returns the path of the picture for the player's tier. Before the sign-in it is that of the first tier. The table
    /// <c>outgame_config</c> can name another picture for players who have not finished a certain tutorial.
    /// </summary>
    public static string GetTierBgPathName() =>
        MainSystem.userData.IsShowTutorialNPC && OutGameConfigration.configData.TUTO_LOBBY_CHANGE_BG_NAME is not "" and var guideBg
            ? guideBg
            : DB.Instance.FindTierProperty(int.Max(MainSystem.userData.tierID, 1))?.BG ?? "";

    public void SetTierBG(string name)
    {
        if ((curTierBG != "" && curTierBG == name) || GetBGImage(BGType.TierBG) is not { uiTexture: { } shown })
            return;
        curTierBG = name;
        shown.mainTexture = MainSystem.TextureManager.GetTexture(name);
    }

    public void RefreshTierBgTexture() => SetTierBG(GetTierBgPathName());

    public void Show(bool on)
    {
        if (Obj.OwnActive != on)
            Obj.SetActive(on);
    }

    /// <summary>Releases the picture for the tier.</summary>
    public void Clear()
    {
        curTierBG = "";
        GetBGImage(BGType.TierBG)?.uiTexture?.mainTexture = null;
    }

    protected override void HookCreated() => instance = this;

    protected override void HookDisabled() => Clear();
}
