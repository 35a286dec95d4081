using Gantry;

namespace Trellis;

/// <summary>
/// A switch, a check box, or one option of a <see cref="group"/>. Setting <see cref="value"/> runs the handlers if the value changes, but
/// not before the toggle has been active for the first time. <see cref="Set"/> runs them always or never.
/// </summary>
public class Toggle : UIWidgetContainer, IOnClick, IOnOver
{
    /// <summary>
    /// Of the toggles with the same number and the same nearest panel above them, only one can be on. 0 = independent of others.
    /// </summary>
    public int group;

    /// <summary>Whether a click on the chosen toggle of a group switches it off.</summary>
    public bool canBeNone;

    /// <summary>
    /// Shows the state by one of the sprites named below. If there is no <see cref="overSprite"/> or <see cref="disabledSprite"/>, it shows
    /// the on or off sprite instead.
    /// </summary>
    public UISprite? sprite;
    public string onSprite = "";
    public string offSprite = "";

    /// <summary>Shown while the toggle is off and has the pointer on it.</summary>
    public string overSprite = "";
    public string disabledSprite = "";

    /// <summary>Text on the toggle. Its colour and outline change with the state, so that it is readable on both sprites.</summary>
    public UILabel? label;
    public Color onColor = Color.White;
    public Color offColor = Color.White;
    public float offOutline;

    /// <summary>Visible only while the toggle is on.</summary>
    public SceneObject? shownWhenOn;

    /// <summary>Visible only while the toggle is off.</summary>
    public SceneObject? shownWhenOff;

    /// <summary>Runs when the toggle was switched on or off.</summary>
    public HandlerList onChange = new();

    /// <summary>Runs when the toggle was switched on.</summary>
    public HandlerList onChecked = new();

    private bool isOn;
    private bool isAble = true;
    private bool isOver;

    [Authored]
    public bool value
    {
        get => isOn;
        set
        {
            if (value != isOn)
                Set(value, IsCreated);
        }
    }

    [Authored]
    public bool isEnabled
    {
        get => isAble;
        set
        {
            isAble = value;
            if (Obj.Get<BoxArea>() is { } area)
                area.Enabled = value;
            Show();
        }
    }

    /// <param name="notify">true: the handlers run even without a change; false: never.</param>
    public void Set(bool on, bool notify)
    {
        List<Toggle> others = on && group != 0 ? Others() : [];
        isOn = on;
        foreach (Toggle other in others)
        {
            other.isOn = false;
            other.Show();
        }
        Show();
        if (!notify)
            return;
        foreach (Toggle other in others)
            other.onChange.Run(other);
        onChange.Run(this);
        if (on)
            onChecked.Run(this);
    }

    public void OnClick()
    {
        if (!IsLive || !isAble || isOn && group != 0 && !canBeNone)
            return;
        value = !isOn;
    }

    public void OnOver(bool over)
    {
        isOver = over;
        Show();
    }

    protected override void HookEnabled() => Show();

    /// <summary>Hidden objects are not told that the pointer leaves them.</summary>
    protected override void HookDisabled() => isOver = false;

    /// <summary>The other toggles of the group that are on, including inactive ones.</summary>
    private List<Toggle> Others()
    {
        Panel? panel = Obj.Above<Panel>();
        Transform top = panel?.Transform ?? Transform;
        while (panel == null && top.Parent is { } parent)
            top = parent;
        return top
            .Obj.All<Toggle>(true)
            .FindAll(other => other != this && other.isOn && other.group == group && other.Obj.Above<Panel>() == panel);
    }

    private void Show()
    {
        if (sprite.IsAlive())
            sprite.spriteName = Picture;
        if (label.IsAlive())
        {
            label.color = isOn ? onColor : offColor;
            label.outline = isOn ? 0 : offOutline;
        }
        if (shownWhenOn.IsAlive())
            shownWhenOn.SetActive(isOn);
        if (shownWhenOff.IsAlive())
            shownWhenOff.SetActive(!isOn);
    }

    private string Picture
    {
        get
        {
            if (!isAble && disabledSprite != "")
                return disabledSprite;
            if (isOn)
                return onSprite;
            return isOver && isAble && overSprite != "" ? overSprite : offSprite;
        }
    }
}
