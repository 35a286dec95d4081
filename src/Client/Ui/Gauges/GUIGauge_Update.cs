namespace RuneClash.Ui;

/// <summary>
/// A bar that also shows the change. After a gain, the new amount appears at once, and the bar grows until it gets there. After a loss, the
/// bar gets shorter at once, and a second bar shrinks from the old amount to the new one.
/// </summary>
public class GUIGauge_Update : GUIGauge
{
    /// <summary>Visible from the start of a gain until the bar is set again.</summary>
    public SceneObject? gainObj;

    /// <summary>Visible from the start of a loss until the bar is set again.</summary>
    public SceneObject? lossObj;

    // The second bar, which shrinks after a loss. `GUIGauge` explains the four cases (Max, High, Low, Config) at its own sprites.
    public UISprite? Spr_Mid_Max_Down;
    public UISprite? Spr_Mid_High_Down;
    public UISprite? Spr_Mid_Low_Down;
    public UISprite? Spr_Mid_Config_Down;

    // The new amount after a gain, with sprites for the same four cases. The bar covers it when it gets there.
    public UISprite? Spr_Mid_Max_Up_Dest;
    public UISprite? Spr_Mid_High_Up_Dest;
    public UISprite? Spr_Mid_Low_Up_Dest;
    public UISprite? Spr_Mid_Config_Up_Dest;

    private GaugeLooks Falling => new(Spr_Mid_Max_Down, Spr_Mid_High_Down, Spr_Mid_Low_Down, Spr_Mid_Config_Down);

    private GaugeLooks Coming => new(Spr_Mid_Max_Up_Dest, Spr_Mid_High_Up_Dest, Spr_Mid_Low_Up_Dest, Spr_Mid_Config_Up_Dest);

    private protected override GaugeLooks Moving => gauge.Status == GaugeMoveStatus.Down ? Falling : base.Moving;

    private protected override GaugeLooks Destination => gauge.Status == GaugeMoveStatus.Up ? Coming : base.Moving;

    protected override void InitValue(GaugeWay bar, GaugeWay labelWay, bool config, bool labelPercent, Action? callBack)
    {
        base.InitValue(bar, labelWay, config, labelPercent, callBack);
        Mark(false, false);
    }

    protected override void SetAllMinWidth(GaugeWay bar)
    {
        Stretch(Moving, LengthOf(bar.From, bar.Max));
        Stretch(Destination, Math.Min(m_MaxGaugeWidth, LengthOf(bar.To, bar.Max)));
    }

    protected override void Off_Gauges()
    {
        base.Moving.Hide();
        Falling.Hide();
        Coming.Hide();
    }

    protected override void On_OutGauges(bool config, bool update)
    {
        GaugeLooks looks = update ? Moving : Destination;
        Show(looks.High, looks.Config, config, update);
    }

    protected override void On_InGauges(bool config, bool update)
    {
        GaugeLooks looks = update ? Moving : Destination;
        Show(looks.Low, looks.Config, config, update);
    }

    protected override void OnOverDelayTick() => Mark(gauge.Status == GaugeMoveStatus.Up, gauge.Status == GaugeMoveStatus.Down);

    private void Mark(bool isGain, bool isLoss)
    {
        gainObj.Show(isGain);
        lossObj.Show(isLoss);
    }
}
