using Gantry;

namespace RuneClash.Battle;

/// <summary>Parts that fade in, stay a while and fade out again.</summary>
public sealed class InGameDelayUIGroup : Component
{
    public bool isPause;

    public void Show() { }

    public void HideDone() { }
}
