using K.Utils;

namespace RuneClash.Accounts;

// Settings that are stored on this computer.
public sealed partial class UserData
{
    /// <summary>
    /// Occasions for asking the player to review the game. `Set_` means that the lobby should ask him, `Shown_` that it has tried. The home
    /// platform has no page for this, so nothing appears.
    /// </summary>
    [Flags]
    public enum ReviewState
    {
        None = 0,
        Set_WinCount = 2,
        Set_Rankup = 4,
        Shown_WinCount = 8,
        Shown_Rankup = 16,
    }

    public static ReviewState ReviewState_
    {
        get => (ReviewState)Prefs.GetInt("reviewstate", 0);
        set => Prefs.SetInt("reviewstate", (int)value);
    }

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

    /// <summary>Herald against whom the player practises. 0 if he has not chosen one yet.</summary>
    public static int Option_PracticeHerald
    {
        get => Prefs.GetInt($"_option_practiceHerald{MainSystem.userId}", 0);
        set => Prefs.SetInt($"_option_practiceHerald{MainSystem.userId}", value);
    }

    public static enumDifficulty Option_PracticeDifficulty
    {
        get => (enumDifficulty)Prefs.GetInt($"_option_practiceDifficulty{MainSystem.userId}", (int)enumDifficulty.BEGINNER);
        set => Prefs.SetInt($"_option_practiceDifficulty{MainSystem.userId}", (int)value);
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

    /// <summary>
    /// Whether the player's quality setting is at least as good as <paramref name="allowQuality"/>. Both are values of <see
    /// cref="enumQuality"/>, in which 0 is the best.
    /// </summary>
    public static bool IsAllowVisible(int allowQuality) => allowQuality >= Option_Quality;
}
