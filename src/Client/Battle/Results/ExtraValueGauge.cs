namespace RuneClash.Battle;

/// <summary>
/// Animates a value that rises or falls, also past thresholds. The bars show the range between the two thresholds around the present value.
/// <see cref="gauge"/> shows the lower of the present and the final value, <see cref="extraGauge"/> the higher one. If the final value lies
/// outside the range, its bar is empty or full. No window uses this yet.
/// </summary>
public sealed class ExtraValueGauge : Component
{
    public ProgressBar? gauge;
    public ProgressBar? extraGauge;
    public UILabel? changeLabel;
    public UISprite? icon;

    /// <summary>Seconds for the whole change.</summary>
    public float guageTime = 1;

    private List<int> maxGaugeList = [];
    private Action<bool, bool>? endAction;
    private bool isAdding;
    private bool isMoving;
    private bool wasCalled;
    private float from;
    private float shown;
    private float target;

    public enum SlotType
    {
        /// <summary>Shows only the change, without bars.</summary>
        Base = 0,
        Guage = 1,
    }

    public static bool IsGuage(int itemId) => UserData.isGameResultItem(itemId);

    /// <param name="thresholds">The values at which the bar is full and begins again, in rising order.</param>
    /// <param name="end">
    /// Called in each frame in which the bars move, and when this object is hidden. The first argument tells whether it is hidden, the
    /// second whether there was such a call before. With <see cref="SlotType.Base"/> there are no bars, and the action is also called at
    /// once, with false and false.
    /// </param>
    public void SetData(
        SlotType type,
        bool adding,
        int previous,
        int next,
        List<int> thresholds,
        string atlas,
        string sprite,
        Action<bool, bool>? end
    )
    {
        isAdding = adding;
        maxGaugeList = thresholds;
        endAction = end;
        wasCalled = false;
        from = previous;
        shown = previous;
        target = next;
        icon.Show(atlas.Length > 0 || sprite.Length > 0);
        if (icon.IsAlive() && atlas.Length > 0)
        {
            icon.atlas = MainSystem.AtlasManager.GetAtlas(atlas);
            icon.spriteName = sprite;
        }
        int change = Math.Abs(next - previous);
        ShowChange(change != 0);
        changeLabel.Write((adding ? " + " : " - ") + Numerals.Of(change));
        isMoving = type == SlotType.Guage;
        gauge.Show(isMoving);
        extraGauge.Show(isMoving);
        if (isMoving)
            Draw();
        else
            end?.Invoke(false, false);
    }

    protected override void HookFrame()
    {
        if (!isMoving)
            return;
        float step = guageTime > 0 ? Math.Abs(target - from) * Clock.Delta / guageTime : float.MaxValue;
        shown = shown < target ? Math.Min(shown + step, target) : Math.Max(shown - step, target);
        isMoving = shown != target;
        Draw();
        Tell(false);
    }

    protected override void HookDisabled()
    {
        if (endAction == null)
            return;
        shown = target;
        isMoving = false;
        Draw();
        ShowChange(false);
        Tell(true);
    }

    private void Tell(bool isGone)
    {
        bool before = wasCalled;
        wasCalled = true;
        endAction?.Invoke(isGone, before);
    }

    private void ShowChange(bool isShown) => changeLabel.Show(isShown);

    private void Draw()
    {
        bool isSameStep = StepOf(shown) == StepOf(target);
        Set(
            extraGauge,
            !isAdding ? Share(shown)
                : isSameStep ? Share(target)
                : 1
        );
        Set(
            gauge,
            isAdding ? Share(shown)
                : isSameStep ? Share(target)
                : 0
        );
    }

    /// <summary>Index of the first threshold above the value, or the number of thresholds when there is none.</summary>
    private int StepOf(float value) =>
        maxGaugeList.FindIndex(threshold => threshold > value) is >= 0 and int step ? step : maxGaugeList.Count;

    private float Share(float value)
    {
        int step = StepOf(value);
        if (step == maxGaugeList.Count)
            return 1;
        int lower = step == 0 ? 0 : maxGaugeList[step - 1];
        return Math.Clamp((value - lower) / (maxGaugeList[step] - lower), 0, 1);
    }

    private static void Set(ProgressBar? bar, float share) => bar.OrNone()?.value = share;
}
