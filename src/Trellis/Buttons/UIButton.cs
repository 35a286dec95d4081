using Gantry;

namespace Trellis;

/// <summary>
/// Answers touches with its look and runs handlers when clicked. The look is a sprite for each state, found by its ending
/// ("btn_primary_nor", "_over", "_press", "_off"), and a colour. Subclasses that override a touch event call the base first.
/// </summary>
public class UIButton : UIWidgetContainer, IOnPress, IOnOver, IOnDragOver, IOnDragOut, IOnClick
{
    public enum State
    {
        Normal,
        Over,
        Pressed,
        Disabled,
    }

    /// <summary>Units that the content lies lower while pressed, and how far it shoots up afterwards.</summary>
    private const float PressDepth = 6;

    private const float ReleaseTime = 0.12f;

    private static readonly string[] Endings = ["_nor", "_over", "_press", "_off"];

    public HandlerList onClick = new();

    /// <summary>Label and icon: drawn lower while pressed, and pale while disabled.</summary>
    public Transform? content;

    /// <summary>false: for Enter it is never the main one of its window, only one that Tab has chosen.</summary>
    public bool takesEnter = true;

    public Color overColor = Color.White;
    public Color pressedColor = Color.White;
    public Color disabledColor = Color.White;

    private bool isOn = true;
    private bool isOver;
    private bool isHeld;
    private bool hasLeft;
    private string ownSprite = "";
    private UIWidget? ownTinted;
    private Color ownColor;
    private float lowered;
    private float sinceRelease = ReleaseTime;

    /// <summary>false: looks disabled and takes no touches.</summary>
    [Authored]
    public virtual bool isEnabled
    {
        get => isOn && Enabled;
        set
        {
            isOn = value;
            // Until then its widgets may not have their looks yet.
            if (!IsCreated)
                return;
            if (Obj.Get<BoxArea>() is { } area)
                area.Enabled = value;
            isHeld &= value;
            Refresh(false);
        }
    }

    /// <summary>Whose colour and sprite change; unless set, the widget on this object.</summary>
    [Authored]
    public UIWidget? tinted
    {
        get => ownTinted.OrNone();
        set => ownTinted = value;
    }

    /// <summary>Of the tinted widget in the normal state; unless set, the one that it has at first.</summary>
    [Authored]
    public Color baseColor
    {
        get => ownColor != default ? ownColor : (tinted ?? Obj?.Get<UIWidget>())?.color ?? Color.White;
        set => ownColor = value;
    }

    /// <summary>The sprite of the normal state; unless set, the one that is shown at first.</summary>
    [Authored]
    public string normalSprite
    {
        get => ownSprite;
        set
        {
            ownSprite = value;
            if (IsLive)
                Refresh(true);
        }
    }

    public State state { get; private set; }

    public virtual void ShowState(State state, bool atOnce)
    {
        this.state = state;
        UIWidget? shown = tinted ?? Obj.Get<UIWidget>();
        if (shown is UISprite sprite)
            ShowSprite(sprite, state);
        ownColor = baseColor;
        Color tint =
            ownColor
            * state switch
            {
                State.Over => overColor,
                State.Pressed => pressedColor,
                State.Disabled => disabledColor,
                _ => Color.White,
            };
        // The alpha belongs to whoever fades the widget.
        if (shown is not null)
            shown.color = tint with { A = shown.alpha };
        if (content.IsAlive())
            foreach (UIWidget widget in content.Obj.All<UIWidget>(true))
                widget.IsPale = state == State.Disabled;
        if (state == State.Pressed)
            Lower(PressDepth);
        else if (lowered != 0 && atOnce)
            Lower(0);
    }

    /// <summary>The generic click, unless a sound of its own stands on this object.</summary>
    public void PlaySound()
    {
        if (Obj.Get<UiSound>() is not { audioClip: not null })
            UiSound.Player?.PlayButtonClick();
    }

    public virtual void OnPress(bool pressed)
    {
        isHeld = pressed && isEnabled;
        // Whoever is pressed has the pointer on it, also when a tutorial lets only presses through.
        hasLeft = false;
        if (!pressed)
            sinceRelease = 0;
        Refresh(false);
    }

    public virtual void OnOver(bool isOver)
    {
        this.isOver = isOver;
        hasLeft = !isOver;
        Refresh(false);
    }

    public virtual void OnDragOver(SceneObject? dragged)
    {
        if (dragged == Obj)
            OnOver(true);
    }

    public virtual void OnDragOut(SceneObject? dragged)
    {
        if (dragged == Obj)
            OnOver(false);
    }

    public virtual void OnClick()
    {
        if (!isEnabled)
            return;
        onClick.Run(this);
        PlaySound();
    }

    protected override void HookEnabled()
    {
        // never on again: others may have taken the touches away
        if (!isOn && Obj.Get<BoxArea>() is { } area)
            area.Enabled = false;
        isOver = isHeld = false;
        Refresh(true);
    }

    protected override void HookDisabled()
    {
        isOver = isHeld = false;
        Refresh(true);
    }

    protected override void HookFrame()
    {
        if (lowered == 0 || state == State.Pressed)
            return;
        sinceRelease += Clock.UnscaledDelta;
        float share = MathF.Min(sinceRelease / ReleaseTime, 1) - 1;
        // Up, a little over the mark, and back.
        Lower(share >= 0 ? 0 : -PressDepth * (2.7f * share * share * share + 1.7f * share * share));
    }

    private void Refresh(bool atOnce) =>
        ShowState(
            !isEnabled ? State.Disabled
                : isHeld && !hasLeft ? State.Pressed
                : isOver ? State.Over
                : State.Normal,
            atOnce
        );

    private void Lower(float depth)
    {
        lowered = depth;
        // Only the picture sinks: anchors, bounds and copies know nothing of it.
        if (content.IsAlive())
            foreach (UIWidget widget in content.Obj.All<UIWidget>(true))
                widget.Sunk = depth;
    }

    private void ShowSprite(UISprite sprite, State state)
    {
        if (ownSprite == "")
            ownSprite = sprite.spriteName;
        string name = ownSprite;
        if (name.EndsWith(Endings[0], StringComparison.Ordinal) && sprite.atlas is { } atlas)
        {
            name = name[..^Endings[0].Length] + Endings[(int)state];
            if (!atlas.Has(name))
                name = ownSprite;
        }
        sprite.spriteName = name;
    }
}
