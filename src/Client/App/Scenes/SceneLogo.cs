using System.Collections;

namespace RuneClash.App;

/// <summary>
/// The scene for the publisher's film and a second logo, before the title. If all content is installed, it also reads the tables.
/// </summary>
public sealed class SceneLogo : SceneBase
{
    public VelmoraLogo? velmora;
    public SceneObject? tessarLogo;

    /// <summary>Seconds.</summary>
    public float tessarLogoTime = 3;

    private const string FilmKey = "logo/film_seen";

    /// <summary>Whether to skip the logos. Set when the game restarts.</summary>
    public static bool WasSeen { get; set; }

    public override bool EnableTouchPoint => false;

    public override bool useOutGameBackground => true;

    protected override void HookCreated()
    {
        base.HookCreated();
        // after a restart, drop requests that the last scene sent at its end, because the login would have to wait for them
        MainSystem.HttpClient?.Clear();
        velmora.Show(false);
        tessarLogo.Show(false);
    }

    protected override void HookEnabled() => OutGameBg.Instance?.ShowBackgroundImage(OutGameBg.BGType.BlackBg);

    protected override IEnumerator HookFirstRun()
    {
        yield return base.HookFirstRun();
        Routine? reading = BundleManager.IsEnabled ? null : RunRoutine(MainSystem.Load_LogicMainAsync());
        if (!WasSeen)
            yield return ShowLogos();
        if (reading != null)
            yield return reading;
        tessarLogo.Show(false);
        MainSystem.ChangeScene(SceneEnum.Title, LoadingUI.None);
    }

    private IEnumerator ShowLogos()
    {
        yield return ShowVelmora();
        tessarLogo.Show(true);
        // the touch that has skipped the film must not skip the logo, too
        yield return null;
        // a touch skips the logo
        for (float time = 0; time < tessarLogoTime && !Pointer.WentDown; time += Clock.Delta)
            yield return null;
    }

    private IEnumerator ShowVelmora()
    {
        if (!velmora.IsAlive() || !Sdk.HomePages.IsRead || K.Utils.Prefs.GetBool(FilmKey, false))
            yield break;
        // show the film only once, even if another player signs in later
        K.Utils.Prefs.SetBool(FilmKey, true);
        velmora.Obj.SetActive(true);
        yield return null;
        bool isSeen = false;
        velmora.OnFinished += () => isSeen = true;
        velmora.Play();
        while (!isSeen && !Pointer.WentDown && !Keys.WentDown(Key.Escape))
            yield return null;
        velmora.videoPlayer.OrNone()?.Stop();
        velmora.Obj.SetActive(false);
    }
}
