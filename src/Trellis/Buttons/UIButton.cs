using Gantry;

namespace Trellis;

/// <summary>
/// A button. Its colour and sprite show its state. If the name of the normal sprite ends in "_nor", the other states use the sprites with
/// the endings "_over", "_press" and "_off", as far as the atlas has them.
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

    /// <summary>Layout units by which <see cref="content"/> moves down while the button is pressed.</summary>
    private const float PressDepth = 6;

    private const float ReleaseTime = 0.12f;

    /// <summary>The larger the value, the further the content moves beyond its place after the release.</summary>
    private const float Overshoot = 1.7f;

    private static readonly string[] Endings = ["_nor", "_over", "_press", "_off"];

    public HandlerList onClick = new();

    /// <summary>Its widgets, such as label and icon, are drawn lower while the button is pressed, and pale while it is disabled.</summary>
    public Transform? content;

    /// <summary>
    /// false: Enter clicks the button only after the player has selected it with Tab, never as the main or only button of its window.
    /// </summary>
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
            // HookEnabled shows the state later. Before that, the widgets may not have their sprites yet.
            if (!IsCreated)
                return;
            if (Obj.Get<BoxArea>() is { } area)
                area.Enabled = value;
            isHeld &= value;
            Refresh(false);
        }
    }

    /// <summary>The widget whose colour and sprite show the state. If it is not set, the widget on this object.</summary>
    [Authored]
    public UIWidget? tinted
    {
        get => ownTinted.OrNone();
        set => ownTinted = value;
    }

    /// <summary>Colour of <see cref="tinted"/> in the normal state. If it is not set, the colour that the widget has at first.</summary>
    [Authored]
    public Color baseColor
    {
        get => ownColor != default ? ownColor : (tinted ?? Obj?.Get<UIWidget>())?.color ?? Color.White;
        set => ownColor = value;
    }

    /// <summary>Sprite of the normal state. If it is not set, the one that the widget has at first.</summary>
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
        // Keep the alpha, because a tween may be fading the widget.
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

    /// <summary>
    /// Plays the general click sound, unless there is a <see cref="UiSound"/> with a clip on this object. In Rune Clash the general sound
    /// is silent, because the layouts contain the sounds of their buttons.
    /// </summary>
    public void PlaySound()
    {
        if (Obj.Get<UiSound>() is not { audioClip: not null })
            UiSound.Player?.PlayButtonClick();
    }

    public virtual void OnPress(bool pressed)
    {
        isHeld = pressed && isEnabled;
        // A pressed button has the pointer on it, even if a tutorial has blocked OnOver.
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
        // Only switch the area off here, never on, because other code may have disabled it.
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
        // `share` runs from -1 to 0. The content moves up, a little too far, and back.
        float raised = (Overshoot + 1) * share * share * share + Overshoot * share * share;
        Lower(share >= 0 ? 0 : -PressDepth * raised);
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
        // Moves only the drawn quads. Anchors, bounds and copies of the button are not affected.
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
