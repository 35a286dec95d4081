/*
 * Passes a reward and its click handler on to the CommonRewardItem inside, for both RewardShelf
 * and PopupRewardOne.
 */
using K.HTTP;

namespace RuneClash.Lobby;

public sealed class PopupRewardListSlot : cUIScrollListBase
{
    public CommonRewardItem? _item;
    public Tweener? _tween;

    public void SetData(enumPrevUIType prevUI, Reward data) => _item.OrNone()?.SetData(prevUI, data);

    public void SetOnClick(Action<CommonRewardItem>? onClick) => _item.OrNone()?.SetOnClick(onClick);

    /// <summary>Plays the animation with which the reward appears.</summary>
    public void PlayTween()
    {
        if (!_tween.IsAlive())
            return;
        _tween.PlayForward();
        // A reused slot may have played its tween already, so rewind it.
        _tween.ResetToBeginning();
    }
}
