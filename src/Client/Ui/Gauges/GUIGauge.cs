namespace RuneClash.Ui;

/// <summary>
/// A bar whose length shows an amount of a maximum, with a label that may count something else. It jumps there or glides, and
/// tells once when the bar has arrived. A bar that wraps is two plays in a row, the second started by the first one's callback.
/// </summary>
public class GUIGauge : Component
{
    /// <summary>Grows upwards in place of to the right.</summary>
    public bool FillVertical;

    /// <summary>Units of the full bar.</summary>
    public int m_MaxGaugeWidth;

    /// <summary>Looks of a capped bar, a full one, one below that, and one that shows something out of the ordinary.</summary>
    public UISprite? Spr_Foreground_Max;
    public UISprite? Spr_Foreground_High;
    public UISprite? Spr_Foreground_Low;
    public UISprite? Spr_Foreground_Config;

    public bool useNotEnoughColor;

    /// <summary>Colour tags before the label's text.</summary>
    public string notEnoughColorStr = "";
    public string NormalColorStr = "";
    public string ConfigColorStr = "";
    public string MaxColorStr = "";

    public UILabel? Label_Amount;

    /// <summary>Units by which the bar's length may change in a frame.</summary>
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

    /// <summary>The sprites that move; a trail has others.</summary>
    private protected virtual GaugeLooks Moving => new(Spr_Foreground_Max, Spr_Foreground_High, Spr_Foreground_Low, Spr_Foreground_Config);

    /// <summary>The sprites that stand at the destination.</summary>
    private protected virtual GaugeLooks Destination => Moving;

    /// <param name="_time">Seconds on the way.</param>
    /// <param name="_delay">Seconds before it.</param>
    /// <param name="act">Runs once when the bar arrives; it may start the next play.</param>
    /// <param name="labelMinMax">Keeps the label within its limits; the bar always is.</param>
    /// <param name="config">The look that is out of the ordinary.</param>
    public void Begin(
        GaugeWay bar,
        GaugeWay words,
        float _time,
        float _delay,
        Action? act = null,
        bool labelMinMax = false,
        bool config = false,
        bool labelPercent = false
    )
    {
        bar = bar.Within();
        InitValue(bar, labelMinMax ? words.Within() : words, config, labelPercent, act);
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

    /// <summary>Full, whatever the amount: no more can come.</summary>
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

    /// <summary>The bar stays where it is, and nobody is told.</summary>
    public void StopUpdate() => gauge.Stop();

    protected virtual void InitValue(GaugeWay bar, GaugeWay words, bool config, bool labelPercent, Action? callBack)
    {
        Off_Gauges();
        SetActiveLabel(true);
        gauge.Stop();
        label.Stop();
        gauge.Set(bar);
        label.Set(words);
        isPercent = labelPercent;
        isConfig = config;
        whenDone = callBack;
        SetLabel(config);
        SetWidth((int)gauge.Percent, config, false);
    }

    /// <summary>Lengths at the start of a play.</summary>
    protected virtual void SetAllMinWidth(GaugeWay bar) => Stretch(Moving, LengthOf(bar.From, bar.Max));

    /// <param name="update">In the middle of a play.</param>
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

    /// <summary>At 100 % and above.</summary>
    protected virtual void On_OutGauges(bool config, bool update) => Show(Moving.High, Moving.Config, config, true);

    protected virtual void On_InGauges(bool config, bool update)
    {
        // of a bar that falls from its end
        GaugeLooks.Show(Moving.High, false);
        Show(Moving.Low, Moving.Config, config, true);
    }

    /// <summary>Each frame of a play once the delay is over.</summary>
    protected virtual void OnOverDelayTick() { }

    /// <summary>The sprites follow the amount, not faster than <see cref="Speed"/>.</summary>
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
            if (!gauge.Runs && whenDone is { } told)
            {
                whenDone = null;
                told();
            }
        }
        if (label.Runs && label.Advance(Clock.Delta))
            SetLabel(isConfig);
        UpdateGauge();
    }

    /// <summary>One of the two is shown.</summary>
    private protected void Show(UISprite? plain, UISprite? special, bool config, bool checksLength)
    {
        GaugeLooks.Show(plain, !config);
        GaugeLooks.Show(special, config);
        if (!checksLength)
            return;
        Check(plain);
        Check(special);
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
        Label_Amount.text =
            color
            + (
                isPercent
                    ? StringTable.GetFormat("TEAM_MISSION_UI_GRAPH_PERCENT", StringTable.GetNumber("F2", label.Percent))
                    : StringTable.GetFormat(
                        "TXT_GAUGE_NORMAL",
                        StringTable.GetNumber("N0", (int)label.Shown),
                        StringTable.GetNumber("N0", label.Max)
                    )
            );
    }

    /// <summary>Too short for its borders, it is not drawn at all.</summary>
    private void Check(UISprite? sprite)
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
