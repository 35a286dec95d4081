using System.Collections;

namespace RuneClash.App;

/// <summary>The first pictures: the publisher's film, then whose game it was first. While they are looked at, the tables of the battle are read.</summary>
public sealed class SceneLogo : SceneBase
{
    public VelmoraLogo? velmora;
    public SceneObject? tessarLogo;

    /// <summary>Seconds.</summary>
    public float tessarLogoTime = 3;

    private const string FilmKey = "logo/film_seen";

    /// <summary>Whoever comes back because the game asked him to has seen the logos.</summary>
    public static bool WasSeen { get; set; }

    public override bool EnableTouchPoint => false;

    public override bool useOutGameBackground => true;

    protected override void HookCreated()
    {
        base.HookCreated();
        // what the last scene still asked for on its way out would keep the next player waiting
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
        // a touch skips it
        for (float time = 0; time < tessarLogoTime && !Pointer.WentDown; time += Clock.Delta)
            yield return null;
    }

    private IEnumerator ShowVelmora()
    {
        if (!velmora.IsAlive() || !Sdk.HomePages.IsRead || K.Utils.Prefs.GetBool(FilmKey, false))
            yield break;
        // once is enough for everybody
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
