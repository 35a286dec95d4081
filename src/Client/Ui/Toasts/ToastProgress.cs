namespace RuneClash.Ui;

/// <summary>Shows the progress of a quest: slides in, fills its bar by the gain, and disappears.</summary>
public class ToastProgress : ToastBase
{
    public enum Progress_State
    {
        None,
        TweenDown,
        Progress,
        TweenUp,
    }

    /// <summary>The toast slides in during this share of its duration, unless the curve of its tween sets another share.</summary>
    private const float DURATION_TIME_SLIDER_RATE = 0.25f;

    public UILabel? progressTitleLabel;
    public UILabel? progressLabel;
    public ProgressBar? progressSlider;

    /// <summary>Visible when the quest is complete.</summary>
    public SceneObject? completeObj;

    public UISprite? progressBG;

    private int before;
    private int max;
    private int gain;
    private Action? click;
    private Progress_State state;
    private float slideTime;
    private float time;

    /// <param name="cur">The progress, including the gain.</param>
    public void Show(string msg, int cur, int max, int add, Action? btnClick, Action? close)
    {
        progressTitleLabel.Write(msg);
        onClose = close;
        click = btnClick;
        before = cur - add;
        this.max = max;
        gain = add;
        float share = tweenPos?.curve is { Keys.Count: >= 2 } curve ? curve.Keys[1].Time : DURATION_TIME_SLIDER_RATE;
        time = slideTime = (tweenPos.OrNone()?.duration ?? 3) * share;
        if (tweenPos.IsAlive())
        {
            int height = progressBG.IsAlive() ? progressBG.height : 0;
            (tweenPos.from, tweenPos.to) = (new(0, height, 0), new(0, 0.05f * height, 0));
            tweenPos.Restart();
        }
        tweenAlpha.OrNone()?.Restart();
        state = Progress_State.TweenDown;
        completeObj.Show(before >= max);
        SliderRefresh(0);
    }

    [TrellisEventHandler]
    public void OnClick_Button() => click?.Invoke();

    public override void OnCloseCallback()
    {
        base.OnCloseCallback();
        EndRoutines();
    }

    protected override void HookFrame()
    {
        switch (state)
        {
            case Progress_State.TweenDown:
                time -= Clock.Delta;
                if (time <= 0)
                    (time, state) = (0, Progress_State.Progress);
                break;
            case Progress_State.Progress when time < slideTime:
                time += Clock.Delta;
                SliderRefresh(time / slideTime);
                break;
            case Progress_State.Progress:
                completeObj.Show(before + gain >= max);
                SliderRefresh(1);
                state = Progress_State.None;
                break;
        }
    }

    /// <param name="share">Share of the gain that the bar already shows.</param>
    private void SliderRefresh(float share)
    {
        float shown = before + gain * float.Clamp(share, 0, 1);
        progressLabel.Write(
            shown == max ? StringTable.Get("TXT_QUEST_TOAST_COMPLETE") : StringTable.GetFormat("COMMON_DATATYPE1", (int)shown, max)
        );
        if (progressSlider.IsAlive() && max > 0)
            progressSlider.value = shown / max;
    }
}
