using System.Collections;

namespace RuneClash.Tutorial;

/// <summary>Loading screen of a lesson. When loading is done, the player has to tap to go on.</summary>
public abstract class LessonLoading : Component
{
    public SceneObject? LoadingObj;
    public SceneObject? TapToNextObj;
    public UITexture? bgTexture;
    public ProgressBar? uiProgressBar;

    // The bar can stand for several lessons. This screen fills its part of the bar, from prevValue to nextValue (0 to 1).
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

    /// <param name="done">Called when the player taps.</param>
    public void SetAction(Action? done) => onLoadDone = done;

    public void Show(bool show) => Obj.SetActive(show);

    /// <summary>Whether the screen is visible and the player has not tapped yet.</summary>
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

    /// <param name="ratio">Progress of this screen, from 0 to 1.</param>
    /// <param name="filled">Filled share of the whole bar.</param>
    protected abstract void ShowValue(float ratio, float filled);

    /// <summary>
    /// Keeps this screen for one more frame, or until the next scene is loaded, so that there is no gap before the next picture.
    /// </summary>
    private IEnumerator Leave()
    {
        do yield return null;
        while (MainSystem.SceneChanging);
        Engine.Destroy(Obj);
    }
}
