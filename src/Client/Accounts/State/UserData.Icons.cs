/*
 * Keeps an entry for each icon in the game's table, with a state of not owned, owned or in use,
 * plus flags for the icons that the player has seen. At login, MakePlayerIcons rebuilds the list,
 * and Parse_PlayerIcon must follow to mark the chosen icon. The seen flags are kept outside the
 * list, and cachePlayerIconSeenDic is a snapshot of them.
 */
using K.HTTP;

namespace RuneClash.Accounts;

// Pictures beside the player's name.
public sealed partial class UserData
{
    private static readonly SeenFlags SeenIcon = new(
        GameConfigForGantry.PLAYER_ICON_PREFS_KEY,
        GameConfigForGantry.PLAYER_ICON_LIST_PREFS_KEY
    );

    public int iconId;
    public List<PlayerIcon> playerIcons = [];
    public Dictionary<int, bool> cachePlayerIconSeenDic = [];

    public int PlayerIconId
    {
        get => iconId;
        set => iconId = value;
    }

    public List<PlayerIcon> PlayerIcons
    {
        get => playerIcons;
        set => playerIcons = value;
    }

    /// <summary>
    /// An icon in use doesn't count, even if it was never marked as seen.
    /// </summary>
    public bool isNewOwnPlayerIcon =>
        playerIcons.Exists(static icon => icon.state == (int)PlayerIconDataState.Own && !GetOwnPlayerIconSeen(icon.id));

    /// <summary>Marks these icons as owned. Others keep their state, because most replies contain only new icons.</summary>
    public void SetPlayerIcon(PlayerIcon[]? list)
    {
        foreach (PlayerIcon icon in list ?? [])
            GetPlayerIconById(icon?.id ?? 0)?.state = (int)PlayerIconDataState.Own;
    }

    public void Parse_PlayerIcon(int id)
    {
        iconId = id;
        // The icon used before drops to Own, while Math.Min leaves NotOwn as it is. This needs the
        // enum order NotOwn, Own, Used.
        foreach (PlayerIcon icon in playerIcons)
            icon.state = icon.id == id ? (int)PlayerIconDataState.Used : Math.Min(icon.state, (int)PlayerIconDataState.Own);
        News.TellPlayerIcon();
    }

    public PlayerIcon? GetPlayerIconById(int id) => playerIcons.Find(icon => icon.id == id);

    public static bool GetOwnPlayerIconSeen(int id) => SeenIcon.Has(id);

    public static void SetOwnPlayerIconSeen(int id, bool seen) => SeenIcon.Set(id, seen);

    public void SetCacheOwnAllPlayerIcon()
    {
        cachePlayerIconSeenDic.Clear();
        foreach (PlayerIcon icon in playerIcons.Where(static icon => icon.state != (int)PlayerIconDataState.NotOwn))
            cachePlayerIconSeenDic[icon.id] = GetOwnPlayerIconSeen(icon.id);
    }

    /// <summary>
    /// False both for an icon that was unseen at the snapshot and for one that isn't in it.
    /// </summary>
    public bool GetCacheOwnPlayerIconSeen(int id) => cachePlayerIconSeenDic.GetValueOrDefault(id);

    /// <summary>Creates all icons, and marks those that the player owns.</summary>
    private void MakePlayerIcons(PlayerIcon[]? owned)
    {
        playerIcons = [.. DB_OutGame.Instance.PlayerIconTable.Keys.Select(static id => new PlayerIcon { id = id })];
        SetPlayerIcon(owned);
    }
}
