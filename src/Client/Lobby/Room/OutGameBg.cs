namespace RuneClash.Lobby;

/// <summary>The room behind all screens out of battle: one of several pictures, with the cameras that show it and the figures in it.</summary>
public class OutGameBg : Component
{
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

        /// <summary>Shows a picture that code chooses.</summary>
        public UITexture? uiTexture;

        public SceneObject? imgObject;

        /// <summary>Loaded when it is first shown: the hub is there before all else and must be quick.</summary>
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

    /// <summary>For a Herald on a page: figures stand before the room and behind the windows.</summary>
    public SceneObject? pedestal;

    private string curTierBG = "";

    public static OutGameBg? Instance => instance.OrNone();

    /// <summary>The one shown last.</summary>
    public static BGType lastBgType { get; set; } = BGType.None;

    /// <summary>None hides all.</summary>
    public void ShowBackgroundImage(BGType type)
    {
        lastBgType = type;
        foreach (BgImage image in imageList)
            image.Show(image.type == type);
    }

    /// <summary>The room in which a page takes place.</summary>
    /// <param name="picture">Of ui/pictures.</param>
    public void ShowRoom(string picture, bool withPedestal = false)
    {
        pedestal.Show(withPedestal);
        if (GetBGImage(BGType.Room) is { uiTexture: { } shown })
            shown.mainTexture = MainSystem.TextureManager.GetTexture($"ui/pictures/{picture}");
        ShowBackgroundImage(BGType.Room);
    }

    public void SetLastBackgroundImage() => ShowBackgroundImage(lastBgType);

    public BgImage? GetBGImage(BGType type) => Array.Find(imageList, image => image.type == type);

    /// <summary>Each tier plays in a room of its own; before the login it is the first one.</summary>
    public static string GetTierBgPathName() => DB.Instance.FindTierProperty(int.Max(MainSystem.userData.tierID, 1))?.BG ?? "";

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

    /// <summary>Lets go of the tier's picture.</summary>
    public void Clear()
    {
        curTierBG = "";
        GetBGImage(BGType.TierBG)?.uiTexture?.mainTexture = null;
    }

    protected override void HookCreated() => instance = this;

    protected override void HookDisabled() => Clear();
}
