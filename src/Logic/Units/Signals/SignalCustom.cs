namespace K.Logic;

/// <summary>Moves the unit, hides it, plays another track or does something else that <see cref="customType"/> names.</summary>
public sealed class SignalCustom : SignalBase
{
    public enumSignalCustomType customType;
    public float param1;
    public float param2;
    public float param3;
    public string str1 = "";

    public SignalCustom() => signalType = enumAnimationSignal.Custom;

    public bool IsMoveSignal =>
        customType
            is enumSignalCustomType.MoveToTarget
                or enumSignalCustomType.MoveToForward
                or enumSignalCustomType.JumpToTarget
                or enumSignalCustomType.JumpToForward;

    public override bool CanUseEndFrame() => true;
}
