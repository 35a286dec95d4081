namespace RuneClash.Ui;

/// <summary>A short message at the top or near the middle of the screen.</summary>
public class ToastMsg : ToastBase
{
    /// <summary>
    /// Duration in seconds of a fade that should look immediate. With 0, <see cref="OnClosePlay"/> would run the callbacks, but not hide
    /// the message.
    /// </summary>
    private const float Instant = 0.01f;

    /// <summary>Maximum width of the text, as a share of <see cref="UiRoot.designWidth"/>.</summary>
    private const float Widest = 0.7f;

    /// <summary>Minimum width of the text, as a share of <see cref="UiRoot.designWidth"/>.</summary>
    private const float Narrowest = 0.3f;

    public UILabel? label;

    /// <summary>The background. Its anchors follow the label.</summary>
    public UISprite? bg;

    /// <summary>Receives the touch that closes the toast.</summary>
    public BoxArea? collider;

    public Action? onForceClose { get; set; }

    public virtual bool isVisible => tweenAlpha.IsAlive() && Obj.Active && tweenAlpha.value > 0;

    /// <param name="attachTouchY">Whether a centred message appears at the height of the pointer.</param>
    public void Show(bool isCenter, string msg, bool attachTouchY, float _duration, Action? close)
    {
        onClose = close;
        onForceClose = null;
        Write(msg);
        if (attachTouchY && isCenter && label.IsAlive())
            label.Transform.LocalPosition = label.Transform.LocalPosition with { Y = TouchHeight() };
        if (bg.IsAlive())
            UiRect.AnchorAll(bg.Transform);
        if (tweenPos.IsAlive())
        {
            int height = bg.IsAlive() ? bg.height : 0;
            tweenPos.from = new(0, height + ScreenTop, 0);
            tweenPos.to = new(0, ScreenTop - 0.05f * height, 0);
            tweenPos.duration = _duration;
            tweenPos.Restart();
        }
        if (!tweenAlpha.IsAlive())
            return;
        tweenAlpha.duration = _duration;
        tweenAlpha.Restart();
    }

    /// <summary>Shows a message that stays until it is closed. With <paramref name="touch"/>, a touch closes it, too.</summary>
    /// <param name="_duration">Duration of the fade in seconds.</param>
    public void Show_Touch(bool isCenter, string msg, bool attachTouchY, float _duration, bool touch, Action? close)
    {
        Show(isCenter, msg, attachTouchY, _duration == 0 ? Instant : _duration, close);
        collider.Show(touch);
    }

    public void Close(Action? close)
    {
        onForceClose = close;
        OnClosePlay();
    }

    /// <summary>Fades the message out.</summary>
    public virtual void OnClosePlay()
    {
        if (tweenAlpha is { duration: > 0 } fade && fade.IsAlive())
            fade.Restart(false);
        else
            OnCloseCallback();
    }

    [TrellisEventHandler]
    public void OnClick_CenterTouch()
    {
        if (tweenAlpha is not { } fade || fade is { direction: TweenDirection.Reverse, IsLive: true })
            return;
        fade.duration = Instant;
        OnClosePlay();
    }

    /// <summary>Called after each fade. The message closes only if it has faded out.</summary>
    [TrellisEventHandler]
    public void OnFinished_CenterTouch()
    {
        if (tweenAlpha is { direction: TweenDirection.Reverse })
            OnCloseCallback();
    }

    public override void OnCloseCallback()
    {
        base.OnCloseCallback();
        collider.Show(false);
    }

    internal override Action? TakeClose()
    {
        Action? all = base.TakeClose() + onForceClose;
        onForceClose = null;
        return all;
    }

    private void Write(string msg)
    {
        if (!label.IsAlive())
            return;
        label.text = msg;
        label.MakePixelPerfect();
        float design = UiRoot.list.Count > 0 ? UiRoot.list[0].designWidth : 0;
        int width = Math.Clamp(label.width, (int)(design * Narrowest), (int)(design * Widest));
        if (width != label.width)
            label.width = width;
    }

    /// <summary>Height of the pointer, limited so that the message stays on the screen.</summary>
    private float TouchHeight()
    {
        float room = ScreenTop - (bg.IsAlive() ? bg.height : 0);
        return Math.Clamp(UICamera.PointerInWorld(Obj.Layer).Y, -room, room);
    }
}
