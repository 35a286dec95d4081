using System.Collections;

namespace RuneClash.Ui;

/// <summary>Plays the film of the title screen. If it can't be played, shows <see cref="fallbackTex"/>, if that is set.</summary>
public class VideoTexture : Component
{
    private const float PadAspect = 1.3333334f;
    private const float FadeStep = 0.1f;

    public VideoScreen? vp;
    public UITexture? tex;
    public UITexture? fallbackTex;

    /// <summary>Has no effect.</summary>
    public bool useVideoAudio;

    /// <summary>
    /// True: shows the film in <see cref="tex"/> when it is ready, and fades it in. False: plays it only into <see cref="rt"/>.
    /// </summary>
    public bool useFade = true;

    public Texture? rt;

    /// <summary>Width of the film's texture in pixels; the height follows from the shape of the screen. 0 = a square texture.</summary>
    public int pageWidth;

    public static bool IsScreen_4_3() => Display.Aspect <= PadAspect;

    protected override IEnumerator? HookFirstRun()
    {
        if (fallbackTex.IsAlive())
        {
            fallbackTex.alpha = 0;
            fallbackTex.Obj.SetActive(false);
        }
        if (!vp.IsAlive())
            return null;
        rt ??= NewPage();
        (vp.Loop, vp.Target) = (true, rt);
        vp.Address = IsScreen_4_3() ? "films/title_4_3.webp" : "films/title_16_10.webp";
        vp.Failed += VideoError;
        Debug.LogFormatAndBreadCrumb("[VideoTexture] url = {0}, w={1}, h={2}", vp.Address, Display.Width, Display.Height);
        if (!useFade)
        {
            vp.Play();
            return null;
        }
        if (tex.IsAlive())
            tex.alpha = 0;
        vp.Prepared += VideoPrepared;
        vp.Prepare();
        return null;
    }

    protected override void HookDestroyed()
    {
        if (tex.IsAlive())
            tex.mainTexture = null;
        if (vp.IsAlive())
        {
            vp.Stop();
            vp.Failed -= VideoError;
            vp.Prepared -= VideoPrepared;
            vp.Target = null;
        }
        Engine.DestroyNow(rt);
        rt = null;
    }

    private Texture NewPage()
    {
        int side = Display.Width < 800 ? 512 : 1024;
        return pageWidth == 0
            ? Texture.NewPage("film", side, side)
            : Texture.NewPage("film", pageWidth, IsScreen_4_3() ? pageWidth * 3 / 4 : pageWidth * 9 / 16);
    }

    private void VideoPrepared(VideoScreen source)
    {
        if (!tex.IsAlive())
            return;
        tex.mainTexture = rt;
        source.Play();
        RunRoutine(Fade(tex));
    }

    private void VideoError(VideoScreen source, string message)
    {
        Debug.LogFormatAndBreadCrumb("[VideoTexture] VideoError msg={0}", message);
        if (!fallbackTex.IsAlive())
            return;
        fallbackTex.Obj.SetActive(true);
        RunRoutine(Fade(fallbackTex));
    }

    private static IEnumerator Fade(UITexture shown)
    {
        yield return Wait.Seconds(0.1f);
        for (int step = -1; step <= 10; step++)
        {
            if (step > 0 && shown.IsAlive())
                shown.alpha = step * FadeStep;
            yield return null;
        }
    }
}
