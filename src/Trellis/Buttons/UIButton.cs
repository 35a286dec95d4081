using Gantry;

namespace Trellis;

public class UIButton : UIWidgetContainer
{
    public enum State { Normal, Over, Pressed, Disabled }

    /// <summary>false: looks disabled and takes no touches.</summary>
    [Authored] public virtual bool isEnabled { get; set; } = true;

    public HandlerList onClick = new();

    /// <summary>Whose colour and sprite change; none = the widget on this object.</summary>
    [Authored] public UIWidget? tinted { get; set; }

    /// <summary>Moves down while pressed.</summary>
    public Transform? content;

    [Authored] public Color baseColor { get; set; } = Color.White;

    public Color overColor = Color.White;
    public Color pressedColor = Color.White;
    public Color disabledColor = Color.White;

    /// <summary>The others are found by its ending: "_nor" gives "_over", "_press", "_off".</summary>
    [Authored] public string normalSprite { get; set; } = "";

    public string overSprite = "";
    public string pressedSprite = "";
    public string disabledSprite = "";

    public State state { get; private set; }

    public virtual void ShowState(State state, bool atOnce) => this.state = state;

    /// <summary>The generic click, unless a sound of its own stands on this object.</summary>
    public void PlaySound() { }
}
