/*
 * Shows whether one lesson is cleared, locked or current; SetTutorialProp sets the resting state,
 * and OnPlay marks the current lesson once loading is done.
 */
namespace RuneClash.Tutorial;

/// <summary>One lesson on the loading screen <see cref="LoadingTutorialBg"/>.</summary>
public sealed class LoadingTutorialSlot : Component
{
    public TweenPlayer? tweenPlayer;
    public SceneObject? completeObj;
    public SceneObject? lockObj;
    public SceneObject? curObj;
    public UISprite? iconSprite;

    public void SetTutorialProp(TutorialProperty prop, bool isCleared, bool isCurrent)
    {
        completeObj?.SetActive(isCleared);
        // The current lesson is not yet cleared, so it shows neither object.
        lockObj?.SetActive(!isCleared && !isCurrent);
        // An unknown thumbnail name leaves the icon's sprite unchanged.
        if (iconSprite?.atlas?.Find(prop.CHECK_THUMNAIL) != null)
            iconSprite.spriteName = prop.CHECK_THUMNAIL;
    }

    /// <summary>Marks this lesson as the current one.</summary>
    public void OnPlay()
    {
        tweenPlayer?.OnPlay();
        curObj?.SetActive(true);
    }
}
