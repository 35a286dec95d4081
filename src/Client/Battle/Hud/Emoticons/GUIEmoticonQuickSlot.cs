using K.HTTP;
using K.Utils;

namespace RuneClash.Battle;

/// <summary>The player's emoticons in battle. Who says too much must be silent for a while.</summary>
public sealed class GUIEmoticonQuickSlot : Component
{
    private const float ToastSeconds = 2;

    public SceneObject? Obj_EmoticonList;
    public UIButtonSwitch? MainBtn;
    public GUIEmoticonSimpleSlot?[] m_Slots = [];
    public SceneObject? Obj_Mute;

    private readonly KTimer timer = new();
    private int sendCount;

    private static GameConfigData Config => DB.Instance.ConfigData;

    public void Initialize()
    {
        SetOff();
        ResetSendCount();
        InitEmoticonData();
    }

    public void InitEmoticonData()
    {
        List<Emoticon> equipped = MainSystem.userData.GetEquipedEmoticons();
        for (int i = 0; i < m_Slots.Length; i++)
        {
            if (i < equipped.Count)
                m_Slots[i].OrNone()?.SetIcon(equipped[i].emoticonId, this);
            else
                m_Slots[i].OrNone()?.Obj.SetActive(false);
        }
        // nothing to say, nothing to open
        MainBtn.OrNone()?.SetActive(equipped.Count > 0);
        RefreshMute();
    }

    [TrellisEventHandler]
    public void OnClickBtn()
    {
        if (MainBtn is { } button && button.IsOn())
            SetOff();
        else
            SetOn();
    }

    public void SetOn()
    {
        MainBtn.OrNone()?.Set(true);
        Obj_EmoticonList.OrNone()?.SetActive(true);
        RefreshMute();
        TrellisExtensions.AddClickDelegate(CameraOnClick, true);
    }

    public void SetOff()
    {
        MainBtn.OrNone()?.Set(false);
        Obj_EmoticonList.OrNone()?.SetActive(false);
        TrellisExtensions.RemoveClickDelegate(CameraOnClick, false, true);
    }

    [TrellisEventHandler]
    public void RefreshMute() => Obj_Mute.OrNone()?.SetActive(UserData.Option_Emoticon_Mute);

    public void Say(EmoticonProperty row)
    {
        SetOff();
        if (UserData.Option_Emoticon_Mute)
        {
            MainSystem.ShowTopToast(StringTable.Get("TXT_EMOTICON_OFF_NOTI"), false, ToastSeconds);
        }
        else if (!CanUseEmoticon())
        {
            MainSystem.ShowTopToast(StringTable.GetFormat("TXT_EMOTICON_RESTRICT", GetRemainTime()), false, ToastSeconds);
        }
        else
        {
            GameUserInput.Instance?.SendEmoticon(row.ID, MainSystem.userId);
            IncreaseSendCount();
        }
    }

    public bool CanUseEmoticon() => sendCount < Config.EMOTICON_USE_LIMIT;

    public void IncreaseSendCount()
    {
        sendCount++;
        timer.Start(CanUseEmoticon() ? Config.EMOTICON_USE_CHECK_TIME : Config.EMOTICON_BAN_TIME, ResetSendCount);
    }

    public void ResetSendCount()
    {
        sendCount = 0;
        timer.Stop();
    }

    public int GetRemainTime() => (int)timer.GetRemainTime();

    protected override void HookFrame() => timer.Update();

    protected override void HookDisabled() => SetOff();

    private void CameraOnClick(SceneObject? surface)
    {
        if (!surface.IsAlive() || !surface.Transform.IsBelow(Transform))
            SetOff();
    }
}
