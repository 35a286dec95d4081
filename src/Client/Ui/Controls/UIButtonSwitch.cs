namespace RuneClash.Ui;

public enum enumButtonSwitch
{
    On,
    Off,
    Disable,
}

/// <summary>
/// A button with three looks, for example for tabs and filters. A click doesn't change its look: its owner has to call Set.
/// </summary>
public class UIButtonSwitch : Component, IOnClick
{
    public SceneObject? On;
    public SceneObject? Off;
    public SceneObject? Disable;
    public enumButtonSwitch m_Status;
    public int m_Index;

    private Action<int>? clickAct;

    public void Set(bool isOn) => Set(isOn ? enumButtonSwitch.On : enumButtonSwitch.Off);

    public void Set(enumButtonSwitch type)
    {
        m_Status = type;
        Show(type);
    }

    public bool IsOn() => m_Status == enumButtonSwitch.On;

    /// <summary>Hides all looks, but keeps the status.</summary>
    public void AllOff() => Show(null);

    public void SetActive(bool isActive) => Obj.SetActive(isActive);

    public void SetCustomClickAct(int idx, Action<int>? act)
    {
        m_Index = idx;
        clickAct = act;
    }

    public bool InBtn(SceneObject? obj) =>
        obj is not null && (obj == Obj || m_Status == enumButtonSwitch.On && obj == On || m_Status == enumButtonSwitch.Off && obj == Off);

    public T? GetOnButton<T>()
        where T : class => On.OrNone()?.Get<T>();

    /// <summary>Runs the click action, unless the button is already on. With <see cref="enumButtonSwitch.Disable"/> it runs too.</summary>
    public void OnClick()
    {
        if (m_Status != enumButtonSwitch.On)
            clickAct?.Invoke(m_Index);
    }

    private void Show(enumButtonSwitch? look)
    {
        On.Show(look == enumButtonSwitch.On);
        Off.Show(look == enumButtonSwitch.Off);
        Disable.Show(look == enumButtonSwitch.Disable);
    }
}
