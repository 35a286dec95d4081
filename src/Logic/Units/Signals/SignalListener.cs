/*
 * Turns the signals of a unit's tracks into calls on the unit that Init stored. OnSignal chooses
 * by the kind of signal, and Process_SignalCustom chooses again by customType for custom signals.
 * A signal can arrive twice, at its start and again with isEndFrame set, and the branches differ
 * in which of the two calls they act on. Until Init has stored a unit, both methods do nothing.
 */
namespace K.Logic;

/// <summary>Carries out the signals of a unit, such as hits and shots.</summary>
public class SignalListener
{
    protected Unit? ownerUnit;

    public Unit? OwnerUnit => ownerUnit;

    public virtual void Init(Unit unit) => ownerUnit = unit;

    /// <summary>If this returns false, the client's override lets the unit's view show the signal.</summary>
    public virtual bool OnSignal(int trackFrame, SignalBase signal, bool isEndFrame, enumSignalControllerType controllerType)
    {
        if (ownerUnit == null)
            return false;

        switch (signal.SignalType)
        {
            case enumAnimationSignal.Skill:
            case enumAnimationSignal.Projectile:
                if (!isEndFrame)
                    ownerUnit.OnSignalSkill(signal, false);
                // The end frame counts as handled too, although only the start reaches the unit.
                return true;
            case enumAnimationSignal.Custom:
                Process_SignalCustom(trackFrame, signal, isEndFrame, controllerType);
                return true;
            case enumAnimationSignal.ActionTimeControl:
                // The signal changes the speed of the unit's action, whichever controller fired it.
                SignalController main = ownerUnit.AniCtrl.SignalController_;
                if (isEndFrame)
                    main.RemoveActionTimeControl(signal);
                else
                    main.AddActionTimeControl(signal);
                return true;
            default:
                return false;
        }
    }

    public virtual void OnTrackNextFrameWillEnd(enumSignalControllerType type) { }

    public virtual void OnTrackEnded(enumSignalControllerType type) { }

    public void Process_SignalCustom(int trackFrame, SignalBase signal, bool isEndFrame, enumSignalControllerType controllerType)
    {
        if (ownerUnit == null || signal is not SignalCustom custom)
            return;

        switch (custom.customType)
        {
            case enumSignalCustomType.CharacterHide:
                // Hiding and showing ignore isEndFrame, so the end of a hide signal does not show
                // the unit again. That takes a separate CharacterVisible signal.
                ownerUnit.SetVisibleUnit(false);
                break;
            case enumSignalCustomType.ShadowHide:
                ownerUnit.SetVisibleUnitShadow(false);
                break;
            case enumSignalCustomType.CharacterVisible:
                ownerUnit.SetVisibleUnit(true);
                break;
            case enumSignalCustomType.ShadowVisible:
                ownerUnit.SetVisibleUnitShadow(true);
                break;
            case enumSignalCustomType.MoveToTarget:
            case enumSignalCustomType.MoveToForward:
            case enumSignalCustomType.JumpToTarget:
            case enumSignalCustomType.JumpToForward:
                // The flag is inverted, because the move controller expects true to start a move
                // and false to stop it.
                ownerUnit.signalMoveCtrl?.OnSignal(custom, !isEndFrame);
                break;
            case enumSignalCustomType.AdditiveSignalTrack:
                if (!isEndFrame)
                    ownerUnit.AniCtrl?.PlayTrackAdditiveEvent(custom.str1);
                break;
            default:
                // The other types, such as MaterialColor, go only to the view, and nothing happens
                // if the unit has none.
                ownerUnit.View?.OnSignalCustom(custom, isEndFrame, controllerType);
                break;
        }
    }
}
