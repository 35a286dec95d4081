using System.ComponentModel.DataAnnotations;

namespace K.Logic;

/// <summary>
/// Changes the speed of the unit's action from the signal's start frame to its end frame. Without an end frame, the change lasts until the
/// action ends.
/// </summary>
public sealed class SignalActionTimeControl : SignalBase
{
    [Range(0.0, 3.0)]
    public float timeMultiplication = 1f;

    public SignalActionTimeControl() => signalType = enumAnimationSignal.ActionTimeControl;

    public override bool CanUseEndFrame() => true;
}
