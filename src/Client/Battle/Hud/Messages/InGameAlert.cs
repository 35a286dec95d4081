namespace RuneClash.Battle;

/// <summary>A banner that announces the double mana, the extra time and the end of the battle.</summary>
public sealed class InGameAlert : Component
{
    /// <summary>
    /// The event that is announced. The members that end in `Ago` announce it some seconds before. In the mode
    /// <see cref="enumGameMode.SCORE"/> two of them are swapped: `ExtraTimeOverAgo` announces the end of the basic time, and
    /// `BaseTimeOverAgo` the end of the extra time.
    /// </summary>
    public enum enumAlertType
    {
        None = -1,
        ManaDoubleTimeAgo = 0,
        ManaDoubleTime = 1,
        BaseTimeOverAgo = 2,
        ExtraTime = 3,
        ExtraTimeOverAgo = 4,
        GameEnd = 5,
    }

    // There are three banners: the plain one (main), one for the extra time (sudden) and one for the double mana (mana).
    public SceneObject? mainObj;
    public SceneObject? suddenObj;
    public SceneObject? manaObj;
    public UILabel? mainLabel;
    public ClipPlayer? mainAniComponent;
    public ClipPlayer? suddenAniComponent;
    public ClipPlayer? manaAniComponent;
    public string mainAniClip = "";
    public string suddenAniClip = "";
    public string manaAniClip = "";

    private GameMain? match;
    private float waitTick;

    private static GameConfigData Config => DB.Instance.ConfigData;

    public void Init(GameMain? match)
    {
        this.match = match;
        CloseInGameAlert();
    }

    /// <summary>Replaces the banner that is shown. After the end of the battle only `GameEnd` is still shown.</summary>
    public void ShowInGameAlert(enumAlertType alertType)
    {
        Hide();
        if (alertType == enumAlertType.None || (match is { IsGameOver: true } && alertType != enumAlertType.GameEnd))
            return;
        (SceneObject? banner, ClipPlayer? ani, string clip) = PartsOf(alertType);
        waitTick = GetMaxAniLength(alertType);
        if (waitTick <= 0)
            waitTick = Config.INGAMEMESSAGE_SECOND;
        Obj.SetActive(true);
        banner.Show(true);
        if (mainLabel.IsAlive() && banner == mainObj)
            mainLabel.text = StringTable.GetFormat(TextOf(alertType), SecondsTo(alertType));
        if (!ani.IsAlive())
            return;
        if (!ani.Play(clip))
        {
            Debug.LogErrorFormat("InGameAlert.Show : playAni[{0} / {1}] clip({2}) is null", 0, ani.Obj.Name, clip);
            return;
        }
        ani.Rewind(clip);
        ani.Sample();
    }

    public void CloseInGameAlert()
    {
        ResetData();
        Hide();
    }

    public void ResetData() => waitTick = 0;

    /// <summary>Length of the banner's animation in seconds.</summary>
    public float GetMaxAniLength(enumAlertType alertType)
    {
        (_, ClipPlayer? ani, string clip) = PartsOf(alertType);
        return ani.OrNone()?.Length(clip) ?? 0;
    }

    protected override void HookFrame()
    {
        if (waitTick <= 0)
            return;
        waitTick -= Clock.Delta;
        if (waitTick <= 0)
            Hide();
    }

    private void Hide()
    {
        mainLabel.Write("");
        foreach (ClipPlayer? ani in (ReadOnlySpan<ClipPlayer?>)[mainAniComponent, suddenAniComponent, manaAniComponent])
        {
            if (!ani.IsAlive())
                continue;
            ani.Rewind();
            ani.Sample();
            ani.Stop();
        }
        mainObj.Show(false);
        suddenObj.Show(false);
        manaObj.Show(false);
        Obj.SetActive(false);
    }

    private (SceneObject? Banner, ClipPlayer? Ani, string Clip) PartsOf(enumAlertType type) =>
        type switch
        {
            enumAlertType.ManaDoubleTime => (manaObj, manaAniComponent, manaAniClip),
            enumAlertType.ExtraTime => (suddenObj, suddenAniComponent, suddenAniClip),
            >= enumAlertType.ManaDoubleTimeAgo and <= enumAlertType.GameEnd => (mainObj, mainAniComponent, mainAniClip),
            _ => (null, null, ""),
        };

    /// <summary>The number of seconds that the text of the banner names.</summary>
    private static int SecondsTo(enumAlertType type) =>
        type switch
        {
            enumAlertType.ManaDoubleTimeAgo => Config.INGAMEMESSAGE_RUNECLASH_SECONDAGO,
            enumAlertType.ExtraTimeOverAgo => Config.INGAMEMESSAGE_TIMEOVER_EXTRATIME_SECONDAGO,
            _ => Config.INGAMEMESSAGE_TIMEOVER_SECONDAGO,
        };

    private static string TextOf(enumAlertType type) =>
        type switch
        {
            enumAlertType.ManaDoubleTimeAgo => "TXT_INGAMEMESSAGE_MANADOUBLETIME10AGO",
            enumAlertType.GameEnd => "TXT_INGAMEMESSAGE_GAMEEND",
            _ => "TXT_INGAMEMESSAGE_MATCHEND",
        };
}
