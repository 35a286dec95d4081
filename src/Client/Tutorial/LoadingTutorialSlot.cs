/*
 * Shows one lesson's state and keeps its row in TutorialProp; SetTutorialProp has to run before
 * OnPlay, because it stops the tween and hides the current mark.
 */
using Gantry;
using K.Logic;
using Trellis;

namespace RuneClash.Tutorial;

/// <summary>One lesson on the way through all of them.</summary>
public sealed class LoadingTutorialSlot : Component
{
    public TweenPlayer? tweenPlayer;
    public SceneObject? completeObj, lockObj, curObj;
    public UISprite? iconSprite;

    public TutorialProperty? TutorialProp { get; private set; }

    public void SetTutorialProp(TutorialProperty prop, bool isCleared, bool isCurrent)
    {
        TutorialProp = prop;
        completeObj?.SetActive(isCleared);
        lockObj?.SetActive(!isCleared && !isCurrent);
        // Undoes an earlier OnPlay, so a slot that is filled again doesn't keep the mark of its
        // previous lesson.
        OnStop();
        curObj?.SetActive(false);
        if (iconSprite?.atlas?.Find(prop.CHECK_THUMNAIL) != null)
            iconSprite.spriteName = prop.CHECK_THUMNAIL;
    }

    public void OnPlay()
    {
        tweenPlayer?.OnPlay();
        curObj?.SetActive(true);
    }

    public void OnStop() => tweenPlayer?.OnStop();
}
