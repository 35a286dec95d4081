using K.Utils;

namespace RuneClash.Battle;

/// <summary>A button with emoticons behind it. A touch beside them puts them away; who says too much must be silent for a while.</summary>
public abstract class GUIEmoticonQuickSlotBase : Component
{
    private const float ToastSeconds = 2;

    public SceneObject? Obj_EmoticonList;

    private readonly KTimer timer = new();
    private int sendCount;

    protected static GameConfigData Config => DB.Instance.ConfigData;

    /// <summary>So many in a row.</summary>
    protected abstract int Limit { get; }

    /// <summary>Seconds of silence that count as a new beginning, and those that follow on the last one allowed.</summary>
    protected abstract (int Pause, int Ban) Times { get; }

    protected virtual bool IsMute => UserData.Option_Emoticon_Mute;

    /// <summary>Whoever touches something beside them only to be rid of them does not mean it.</summary>
    protected virtual bool TakesTouch => true;

    public abstract void InitEmoticonData();

    public virtual void Initialize()
    {
        SetOff();
        ResetSendCount();
        InitEmoticonData();
    }

    public virtual void SetOn()
    {
        Obj_EmoticonList.Show(true);
        TrellisExtensions.AddClickDelegate(CameraOnClick, true);
        UICamera.ExpectDoubleClick();
    }

    public virtual void SetOff()
    {
        Obj_EmoticonList.Show(false);
        TrellisExtensions.RemoveClickDelegate(CameraOnClick, false, true);
        UICamera.ExpectDoubleClick();
    }

    /// <summary>A touch on one of them.</summary>
    public void Say(EmoticonProperty row)
    {
        if (IsMute)
            MainSystem.ShowTopToast(StringTable.Get("TXT_EMOTICON_OFF_NOTI"), false, ToastSeconds);
        else if (!CanUseEmoticon())
            MainSystem.ShowTopToast(StringTable.GetFormat("TXT_EMOTICON_RESTRICT", GetRemainTime()), false, ToastSeconds);
        else if (Send(row.ID))
            IncreaseSendCount();
        SetOff();
    }

    public bool CanUseEmoticon() => sendCount < Limit;

    public void IncreaseSendCount()
    {
        sendCount++;
        timer.Start(CanUseEmoticon() ? Times.Pause : Times.Ban, ResetSendCount);
    }

    public void ResetSendCount()
    {
        sendCount = 0;
        timer.Stop();
    }

    public int GetRemainTime() => (int)timer.GetRemainTime();

    /// <returns>false: there is nobody to hear it.</returns>
    protected abstract bool Send(int emoticonId);

    protected override void HookFrame() => timer.Update();

    protected override void HookDisabled() => SetOff();

    private void CameraOnClick(SceneObject? surface)
    {
        if (surface.IsAlive() && surface.Transform.IsBelow(Transform))
            return;
        if (TakesTouch)
            AudioManager.PlaySFXEtc(EnumSoundData.touch_back);
        SetOff();
        TrellisExtensions.RemoveClickDelegate(CameraOnClick, TakesTouch, true);
    }
}
