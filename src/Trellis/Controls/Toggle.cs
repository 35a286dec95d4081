using Gantry;

namespace Trellis;

/// <summary>
/// A switch, a tick or one choice of several. Setting <see cref="value"/> tells of changes within the call;
/// <see cref="Set"/> tells always or never.
/// </summary>
public class Toggle : UIWidgetContainer, IOnClick, IOnOver
{
    /// <summary>Toggles of one number under the same panel exclude each other; 0 = on its own.</summary>
    public int group;

    /// <summary>A tap on the chosen one of a group switches it off.</summary>
    public bool canBeNone;

    /// <summary>Shows the state, with one of the sprites below; empty ones are not used.</summary>
    public UISprite? sprite;
    public string onSprite = "";
    public string offSprite = "";

    /// <summary>Off, with the pointer on it.</summary>
    public string overSprite = "";
    public string disabledSprite = "";

    /// <summary>Written on the sprites, in a colour that suits the one that is shown.</summary>
    public UILabel? label;
    public Color onColor = Color.White;
    public Color offColor = Color.White;
    public float offOutline;

    /// <summary>Only seen while on, or while off.</summary>
    public SceneObject? shownWhenOn;
    public SceneObject? shownWhenOff;

    /// <summary>Any change.</summary>
    public HandlerList onChange = new();

    /// <summary>It became on.</summary>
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

    /// <summary>Those of the group that are on, also in windows that are not shown yet.</summary>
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
