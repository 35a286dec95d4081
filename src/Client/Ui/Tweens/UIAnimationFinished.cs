namespace RuneClash.Ui;

/// <summary>Runs handlers when a clip has stopped playing.</summary>
public class UIAnimationFinished : Component
{
    public enum FINISH_CALL_TYPE
    {
        /// <summary>Only once, and only for a clip that plays when this component is created.</summary>
        Once,

        /// <summary>Once after each time that the component is enabled while a clip plays.</summary>
        Enable_Once,

        EveryTime,
    }

    public ClipPlayer? _anim;
    public HandlerList _onFinished = new();
    public FINISH_CALL_TYPE _checkType = FINISH_CALL_TYPE.Enable_Once;

    /// <summary>Whether the clip was playing, and its end was not reported yet.</summary>
    private bool wasPlaying;

    private bool IsPlaying => _anim.IsAlive() && _anim.Playing();

    protected override void HookCreated()
    {
        _anim ??= Obj.Below<ClipPlayer>(true);
        wasPlaying = IsPlaying;
    }

    protected override void HookEnabled()
    {
        if (_checkType == FINISH_CALL_TYPE.Enable_Once)
            wasPlaying = IsPlaying;
    }

    protected override void HookFrame()
    {
        bool isPlaying = IsPlaying;
        if (wasPlaying && !isPlaying)
        {
            wasPlaying = false;
            _onFinished.Run(this);
        }
        if (_checkType == FINISH_CALL_TYPE.EveryTime)
            wasPlaying = IsPlaying;
    }
}
