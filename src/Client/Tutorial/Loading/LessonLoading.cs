using System.Collections;

namespace RuneClash.Tutorial;

/// <summary>Covers the screen until the player himself goes on: first a bar fills, then he is asked to tap.</summary>
public abstract class LessonLoading : Component
{
    public SceneObject? LoadingObj;
    public SceneObject? TapToNextObj;
    public UITexture? bgTexture;
    public ProgressBar? uiProgressBar;

    /// <summary>The part of the bar that this screen fills.</summary>
    public float prevValue;
    public float nextValue = 1;

    private float curLoadingValue;
    private Action? onLoadDone;
    private bool isLeft;

    public virtual void OnInit() => LoadStart();

    public void LoadStart()
    {
        LoadingObj?.SetActive(true);
        TapToNextObj?.SetActive(false);
        LoadSetValue(0);
    }

    public void LoadSetValue(float ratio)
    {
        curLoadingValue = ratio;
        float filled = float.Clamp(float.Lerp(prevValue, nextValue, ratio), 0, 1);
        uiProgressBar?.Set(filled, true);
        ShowValue(ratio, filled);
    }

    public void AddLoadingValue(float more) => LoadSetValue(float.Clamp(curLoadingValue + more, 0, 1));

    public virtual void LoadDone()
    {
        LoadingObj?.SetActive(false);
        TapToNextObj?.SetActive(true);
        LoadSetValue(1);
    }

    /// <param name="done">Runs when the player taps.</param>
    public void SetAction(Action? done) => onLoadDone = done;

    public void Show(bool show) => Obj.SetActive(show);

    /// <summary>The player has not gone on yet.</summary>
    public bool IsActive() => Obj.Active && !isLeft;

    [TrellisEventHandler]
    public void OnTapNext()
    {
        LoadingObj?.SetActive(false);
        TapToNextObj?.SetActive(false);
        if (!isLeft)
            RunRoutine(Leave());
        isLeft = true;
        Action? then = onLoadDone;
        onLoadDone = null;
        then?.Invoke();
    }

    /// <param name="ratio">Of this screen alone.</param>
    /// <param name="filled">Of the whole bar.</param>
    protected abstract void ShowValue(float ratio, float filled);

    /// <summary>What comes next has a frame to appear, or as long as its scene needs.</summary>
    private IEnumerator Leave()
    {
        do yield return null;
        while (MainSystem.SceneChanging);
        Engine.Destroy(Obj);
    }
}
