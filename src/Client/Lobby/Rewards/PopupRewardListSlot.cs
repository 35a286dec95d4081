using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>One place in a list of rewards.</summary>
public sealed class PopupRewardListSlot : cUIScrollListBase
{
    public CommonRewardItem? _item;
    public Tweener? _tween;

    public void SetData(enumPrevUIType prevUI, Reward data) => _item.OrNone()?.SetData(prevUI, data);

    public void SetOnClick(Action<CommonRewardItem>? onClick) => _item.OrNone()?.SetOnClick(onClick);

    /// <summary>It arrives anew.</summary>
    public void PlayTween()
    {
        if (!_tween.IsAlive())
            return;
        _tween.PlayForward();
        _tween.ResetToBeginning();
    }
}
