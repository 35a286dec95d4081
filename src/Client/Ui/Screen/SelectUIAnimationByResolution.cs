using System.Collections;

namespace RuneClash.Ui;

/// <summary>Plays the clip that fits the aspect ratio of the window.</summary>
public class SelectUIAnimationByResolution : Component
{
    [Authored]
    public sealed class Property
    {
        public int aspectRatioWidth;
        public int aspectRatioHeight;
        public Clip? animationClip;
    }

    /// <summary>
    /// Sorted from the widest aspect ratio to the narrowest, because the first one that is not wider than the window is used.
    /// </summary>
    public Property[] property = [];

    public Clip? fallbackAnimation;
    public ClipPlayer? ani;

    protected override IEnumerator? HookFirstRun()
    {
        float screen = Rounded(Display.Width, Display.Height);
        Property? fitting = Array.Find(property, entry => Rounded(entry.aspectRatioWidth, entry.aspectRatioHeight) <= screen);
        if ((fitting == null ? fallbackAnimation : fitting.animationClip) is not { } clip || !ani.IsAlive())
            return null;
        if (ani[clip.Name] == null)
            ani.Add(clip, clip.Name);
        ani.Play(clip.Name);
        return null;
    }

    /// <summary>The aspect ratio, rounded to two decimals.</summary>
    private static float Rounded(float width, float height) => MathF.Round(width / height / 0.01f) * 0.01f;
}
