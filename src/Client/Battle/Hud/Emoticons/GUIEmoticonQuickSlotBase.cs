using K.Utils;

namespace RuneClash.Battle;

/// <summary>
/// A button that opens a list of emoticons. A touch outside closes the list. A player who sends too many has to wait for a while.
/// </summary>
public abstract class GUIEmoticonQuickSlotBase : Component
{
    private const float ToastSeconds = 2;

    public SceneObject? Obj_EmoticonList;

    private readonly KTimer timer = new();
    private int sendCount;

    protected static GameConfigData Config => DB.Instance.ConfigData;

    /// <summary>Number of emoticons that can be sent in a row.</summary>
    protected abstract int Limit { get; }

    /// <summary>
    /// Pause: seconds without an emoticon after which the count starts again. Ban: seconds to wait after the last one that was allowed.
    /// </summary>
    protected abstract (int Pause, int Ban) Times { get; }

    protected virtual bool IsMute => UserData.Option_Emoticon_Mute;

    /// <summary>true: a click outside the list only closes it. false: the click also triggers the button that it hits.</summary>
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

    /// <summary>Sends an emoticon that was touched. If that isn't allowed now, tells the player why.</summary>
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

    /// <returns>false when a spectator has chosen no receiver.</returns>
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
