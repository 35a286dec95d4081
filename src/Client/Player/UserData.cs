/*
 * Holds the player's identity and session, and gives access to the options. The identity and
 * session live in the instance and last until OnRestart clears the session. The options are static
 * and go straight to Prefs on each read and write, under keys without a player id, so accounts on
 * the same device share them.
 */
using K.Utils;

namespace RuneClash.Accounts;

/// <summary>What the client knows of the player. One for the whole run, see <see cref="MainSystem.userData"/>.</summary>
public sealed class UserData
{
    public string nick = "";
    public long userId;

    /// <summary>The best rank so far.</summary>
    public int TopRank = 1;


    /// <summary>Not empty while logged in.</summary>
    public string sid = "";

    /// <summary>The level at which a card counts: no higher than the rank allows.</summary>
    public static int GetCardConfigLevel(int rankId, int level, out bool isLimited)
    {
        // A rank below 1 sets no limit of its own, so only the general maximum applies. Otherwise
        // the limit grows with the rank: with an allowance of 3, rank 5 permits level 8, so level
        // 10 counts as 8 and is limited, while level 8 is unchanged and not limited.
        int most = rankId < 1 ? K.Logic.DB.Instance.ConfigData.MAX_LEVEL : rankId + OutGameConfigration.configData.CARD_LEVELUP_LIMITED;
        isLimited = level > most;
        return isLimited ? most : level;
    }

    /// <summary>
    /// Tells a quality never saved from a saved 0, which Option_Quality can't do.
    /// </summary>
    public static bool Option_Quality_Exist => Prefs.HasKey("_option_quality");

    public static int Option_Quality
    {
        get => Prefs.GetInt("_option_quality", 0);
        set => Prefs.SetInt("_option_quality", value);
    }

    public static int Option_FrameRate
    {
        get => Prefs.GetInt("_option_framerate", 0);
        set => Prefs.SetInt("_option_framerate", value);
    }

    /// <summary>
    /// Counts as 1 until a choice is saved, unlike quality and frame rate, which start at 0.
    /// </summary>
    public static int Option_Preview
    {
        get => Prefs.GetInt("_option_preview", 1);
        set => Prefs.SetInt("_option_preview", value);
    }

    public static int Option_SummonAlert
    {
        get => Prefs.GetInt("_option_summonAlert", 1);
        set => Prefs.SetInt("_option_summonAlert", value);
    }

    public static int Option_ObserveEmoticon
    {
        get => Prefs.GetInt("_option_observeEmoticon", 1);
        set => Prefs.SetInt("_option_observeEmoticon", value);
    }

    public static bool Option_Vibrate_Runeclash
    {
        get => Prefs.GetBool("_option_vibrate_runeclash", true);
        set => Prefs.SetBool("_option_vibrate_runeclash", value);
    }

    public static bool Option_Vibrate_Match
    {
        get => Prefs.GetBool("_option_vibrate_match", true);
        set => Prefs.SetBool("_option_vibrate_match", value);
    }

    public static bool Option_Vibrate_CardChange
    {
        get => Prefs.GetBool("_option_vibrate_cardChange", true);
        set => Prefs.SetBool("_option_vibrate_cardChange", value);
    }

    public static bool Option_Observe_Notice
    {
        get => Prefs.GetBool("_option_observeNotice", true);
        set => Prefs.SetBool("_option_observeNotice", value);
    }

    /// <summary>
    /// Off until saved, as is the emoticon mute, whereas the vibration and notice options start on.
    /// </summary>
    public static bool Option_Replay_ARMode
    {
        get => Prefs.GetBool("_option_replayARMode", false);
        set => Prefs.SetBool("_option_replayARMode", value);
    }

    public static bool Option_Emoticon_Mute
    {
        get => Prefs.GetBool("_option_emoticon_mute", false);
        set => Prefs.SetBool("_option_emoticon_mute", value);
    }

    /// <summary>Whether something that wants at least this quality may be seen.</summary>
    public static bool IsAllowVisible(int allowQuality) => allowQuality >= Option_Quality;

    /// <summary>
    /// Depends on the session alone; IsLoaded is tracked separately.
    /// </summary>
    public bool IsLogined => !string.IsNullOrEmpty(sid);

    public bool IsLoaded { get; set; }

    /// <summary>
    /// Leaves the session in place, so the player stays logged in while the data counts as not
    /// loaded.
    /// </summary>
    public void SetupUser() => IsLoaded = false;

    public void OnRestart()
    {
        sid = "";
        IsLoaded = false;
        // Dropped together with the session, so the next login doesn't start with the old
        // password.
        MainSystem.EncryptionPassword = null;
    }
}
