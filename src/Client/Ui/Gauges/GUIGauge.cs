namespace RuneClash.Ui;

/// <summary>
/// A bar that shows an amount and its maximum. Its label can show other numbers than the bar. The bar jumps to a new amount, or moves there
/// and then runs a callback. If the bar gets full and starts again from 0, as with a new rank, use two movements: the callback of the first
/// one starts the second one.
/// </summary>
public class GUIGauge : Component
{
    /// <summary>Changes the height of the bar instead of its width.</summary>
    public bool FillVertical;

    /// <summary>Length of the full bar in layout units.</summary>
    public int m_MaxGaugeWidth;

    /// <summary>Shown instead of the next two sprites when the amount can't grow any more; see <see cref="SetMaxnCount"/>.</summary>
    public UISprite? Spr_Foreground_Max;

    /// <summary>Shown when the bar is full.</summary>
    public UISprite? Spr_Foreground_High;

    /// <summary>Shown when the bar is not full.</summary>
    public UISprite? Spr_Foreground_Low;

    /// <summary>
    /// Replaces the other sprites if `config` is set (see <see cref="Begin"/>), for example because the player's rank limits the level of a
    /// card.
    /// </summary>
    public UISprite? Spr_Foreground_Config;

    public bool useNotEnoughColor;

    /// <summary>Colour tags for the text of the label in its different states. <see cref="MaxColorStr"/> is not used.</summary>
    public string notEnoughColorStr = "";
    public string NormalColorStr = "";
    public string ConfigColorStr = "";
    public string MaxColorStr = "";

    public UILabel? Label_Amount;

    /// <summary>Maximum change of the bar's length in one frame, in layout units, until the bar is full.</summary>
    public int Speed = 100;

    private protected GaugeCount gauge;
    private protected GaugeCount label;
    private Action? whenDone;
    private bool isPercent;
    private bool isConfig;
    private float curPercentX;
    private int destSize;

    public virtual bool IsMaxValue => gauge.Shown == gauge.Max;

    public float GetCurValuePercent => gauge.Percent;

    public float GetStartWidth => gauge.Percent;

    public int GetCurGaugeWidth => Spr_Foreground_High.IsAlive() ? Spr_Foreground_High.width : 0;

    public int GetIncreaseGaugeValue => gauge.Left;

    public int GetIncreaseLabelValue => label.Left;

    /// <summary>The sprites of the bar that moves.</summary>
    private protected virtual GaugeLooks Moving => new(Spr_Foreground_Max, Spr_Foreground_High, Spr_Foreground_Low, Spr_Foreground_Config);

    /// <summary>
    /// The sprites that show the new amount. In <see cref="GUIGauge_Update"/> these can be other ones than <see cref="Moving"/>: they show
    /// the new amount at once, while the others move there.
    /// </summary>
    private protected virtual GaugeLooks Destination => Moving;

    /// <param name="_time">Duration of the movement in seconds.</param>
    /// <param name="_delay">Seconds before the movement starts.</param>
    /// <param name="act">Runs once when the bar arrives. It may start the next movement.</param>
    /// <param name="labelMinMax">
    /// Whether to limit the number on the label: not below 0 at the start, and not above its maximum at the end. The bar is always limited
    /// like this.
    /// </param>
    /// <param name="config">Uses <see cref="Spr_Foreground_Config"/> and <see cref="ConfigColorStr"/>.</param>
    public void Begin(
        GaugeWay bar,
        GaugeWay labelWay,
        float _time,
        float _delay,
        Action? act = null,
        bool labelMinMax = false,
        bool config = false,
        bool labelPercent = false
    )
    {
        bar = bar.Within();
        InitValue(bar, labelMinMax ? labelWay.Within() : labelWay, config, labelPercent, act);
        SetAllMinWidth(bar);
        gauge.Start(_time, _delay);
        label.Start(_time, _delay);
    }

    public void SetImmediately(
        int end,
        int max,
        int endLabel,
        int maxLabel,
        bool labelMinMax = false,
        bool config = false,
        bool labelPercent = false
    )
    {
        Jump(end, max, endLabel, maxLabel, labelMinMax, config, labelPercent);
        SetWidth(gauge.Max == 0 ? 0 : gauge.Percent, config, false);
        Stretch(Moving, destSize);
        SetLabel(config);
    }

    /// <summary>Shows a full bar, whatever the amount is. For amounts that can't grow any more.</summary>
    public virtual void SetMaxnCount(
        int end,
        int max,
        int endLabel,
        int maxLabel,
        bool labelMinMax = false,
        bool config = false,
        bool labelPercent = false
    )
    {
        Jump(end, max, endLabel, maxLabel, labelMinMax, config, labelPercent);
        SetWidth(100, config, false);
        Stretch(Moving, destSize);
        SetLabel(config);
        Off_Gauges();
        GaugeLooks.Show(Destination.Max, !config);
        GaugeLooks.Show(Destination.Config, config);
    }

    public void SetActiveLabel(bool isActive) => Label_Amount.Show(isActive);

    /// <summary>Stops the bar at the amount that it has reached, but not the label. The callback doesn't run.</summary>
    public void StopUpdate() => gauge.Stop();

    protected virtual void InitValue(GaugeWay bar, GaugeWay labelWay, bool config, bool labelPercent, Action? callBack)
    {
        Off_Gauges();
        SetActiveLabel(true);
        gauge.Stop();
        label.Stop();
        gauge.Set(bar);
        label.Set(labelWay);
        isPercent = labelPercent;
        isConfig = config;
        whenDone = callBack;
        SetLabel(config);
        SetWidth((int)gauge.Percent, config, false);
    }

    /// <summary>Sets the length of the sprites at the start of a movement.</summary>
    protected virtual void SetAllMinWidth(GaugeWay bar) => Stretch(Moving, LengthOf(bar.From, bar.Max));

    /// <param name="update">true during a movement.</param>
    protected virtual void SetWidth(float x, bool config, bool update)
    {
        x = MathF.Min(x, 100);
        curPercentX = x;
        destSize = (int)(x / 100 * m_MaxGaugeWidth);
        if (!(x >= 0))
            return;
        if (x >= 100)
            On_OutGauges(config, update);
        else
            On_InGauges(config, update);
    }

    protected virtual void Off_Gauges() => Moving.Hide();

    /// <summary>Called when the bar is full.</summary>
    protected virtual void On_OutGauges(bool config, bool update) => Show(Moving.High, Moving.Config, config, true);

    protected virtual void On_InGauges(bool config, bool update)
    {
        // The sprite of the full bar is still visible if the bar was full before.
        GaugeLooks.Show(Moving.High, false);
        Show(Moving.Low, Moving.Config, config, true);
    }

    /// <summary>Called in each frame of a movement, after the delay.</summary>
    protected virtual void OnOverDelayTick() { }

    /// <summary>
    /// Moves the sprites towards the amount, but not faster than <see cref="Speed"/>. If the bar gets full, it jumps to its full length.
    /// </summary>
    protected virtual void UpdateGauge()
    {
        if (!(curPercentX > 0))
            return;
        GaugeLooks moving = Moving;
        Follow(curPercentX >= 100 ? moving.High : moving.Low);
        Follow(moving.Config);
    }

    protected override void HookFrame()
    {
        if (gauge.Runs && gauge.Advance(Clock.Delta))
        {
            OnOverDelayTick();
            SetWidth(gauge.Percent, isConfig, true);
            if (!gauge.Runs && whenDone is { } callback)
            {
                whenDone = null;
                callback();
            }
        }
        if (label.Runs && label.Advance(Clock.Delta))
            SetLabel(isConfig);
        UpdateGauge();
    }

    /// <summary>Shows one of the two sprites.</summary>
    private protected void Show(UISprite? plain, UISprite? special, bool config, bool checksLength)
    {
        GaugeLooks.Show(plain, !config);
        GaugeLooks.Show(special, config);
        if (!checksLength)
            return;
        HideIfTooShort(plain);
        HideIfTooShort(special);
    }

    private protected int LengthOf(int amount, int max) => max == 0 ? 0 : Math.Max(0, (int)((float)amount / max * m_MaxGaugeWidth));

    private protected void Stretch(GaugeLooks looks, int length)
    {
        SetLength(looks.High, length);
        SetLength(looks.Low, length);
        SetLength(looks.Config, length);
    }

    private void Jump(int end, int max, int endLabel, int maxLabel, bool labelMinMax, bool config, bool labelPercent)
    {
        end = Math.Min(end, max);
        if (labelMinMax)
            endLabel = Math.Min(endLabel, maxLabel);
        InitValue(new(0, end, max), new(0, endLabel, maxLabel), config, labelPercent, null);
        gauge.JumpTo(end);
        label.JumpTo(endLabel);
    }

    private void SetLabel(bool config)
    {
        if (!Label_Amount.IsAlive())
            return;
        string color =
            config ? ConfigColorStr
            : useNotEnoughColor && label.Shown < label.Max ? notEnoughColorStr
            : NormalColorStr;
        Label_Amount.text = color + (isPercent ? PercentText : AmountText);
    }

    private string PercentText => StringTable.GetFormat("TEAM_MISSION_UI_GRAPH_PERCENT", StringTable.GetNumber("F2", label.Percent));

    private string AmountText =>
        StringTable.GetFormat("TXT_GAUGE_NORMAL", StringTable.GetNumber("N0", (int)label.Shown), StringTable.GetNumber("N0", label.Max));

    /// <summary>Hides a sprite that would be shorter than its borders.</summary>
    private void HideIfTooShort(UISprite? sprite)
    {
        if (sprite.IsAlive())
            sprite.Enabled = sprite.Obj.Active && (FillVertical ? sprite.minHeight : sprite.minWidth) <= destSize;
    }

    private void Follow(UISprite? sprite)
    {
        if (!sprite.IsAlive() || !sprite.Obj.Active)
            return;
        int now = FillVertical ? sprite.height : sprite.width;
        if (now != destSize)
            SetLength(sprite, curPercentX >= 100 ? m_MaxGaugeWidth : Math.Clamp(destSize, now - Speed, now + Speed));
    }

    private void SetLength(UISprite? sprite, int length)
    {
        if (!sprite.IsAlive())
            return;
        if (FillVertical)
            sprite.height = length;
        else
            sprite.width = length;
    }
}
