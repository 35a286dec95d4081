/*
 * Supplies the battle's limits, icons and sending to the base class, which counts the sends and
 * closes the list on a touch outside. MainBtn holds the open state that a click reads. SetOn and
 * SetOff therefore set it together with the list, also when the base closes it.
 */
using K.HTTP;

namespace RuneClash.Battle;

/// <summary>Lets the player send emoticons in battle.</summary>
public sealed class GUIEmoticonQuickSlot : GUIEmoticonQuickSlotBase
{
    public UIButtonSwitch? MainBtn;
    public GUIEmoticonSimpleSlot?[] m_Slots = [];
    public SceneObject? Obj_Mute;

    protected override int Limit => Config.EMOTICON_USE_LIMIT;

    protected override (int Pause, int Ban) Times => (Config.EMOTICON_USE_CHECK_TIME, Config.EMOTICON_BAN_TIME);

    /// <summary>A click that closes the list also triggers the button that it hits.</summary>
    protected override bool TakesTouch => false;

    public override void InitEmoticonData()
    {
        List<Emoticon> equipped = MainSystem.userData.GetEquipedEmoticons();
        for (int i = 0; i < m_Slots.Length; i++)
        {
            // With 3 equipped emoticons and 5 slots, slots 0 to 2 get icons, and 3 and 4 are
            // hidden.
            if (i < equipped.Count)
                m_Slots[i].OrNone()?.SetIcon(equipped[i].emoticonId, this);
            else
                m_Slots[i].Show(false);
        }
        MainBtn.Show(equipped.Count > 0);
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

    public override void SetOn()
    {
        MainBtn.OrNone()?.Set(true);
        base.SetOn();
        RefreshMute();
    }

    public override void SetOff()
    {
        MainBtn.OrNone()?.Set(false);
        base.SetOff();
    }

    [TrellisEventHandler]
    public void RefreshMute() => Obj_Mute.Show(UserData.Option_Emoticon_Mute);

    protected override bool Send(int emoticonId)
    {
        GameUserInput.Instance?.SendEmoticon(emoticonId, MainSystem.GameMain.MainUserId);
        // No receiver has to be chosen here, so each call counts towards the limit.
        return true;
    }
}
