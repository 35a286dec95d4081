using K.HTTP;

namespace RuneClash.Battle;

/// <summary>What somebody who looks on says to one of the players: first whom he means, then what.</summary>
public sealed class GUIEmoticonQuickSlot_Observer : GUIEmoticonQuickSlotBase
{
    /// <summary>Of the player below on the field, and of the one above.</summary>
    public UIButtonSwitch? Btn_BlueTeam;
    public UIButtonSwitch? Btn_RedTeam;

    public SceneObject?[] Obj_Mute = [];
    public UIReuseScrollView? m_ScrollView;

    private List<Emoticon> datas = [];
    private GameUser? target;

    protected override int Limit => 1;

    protected override (int Pause, int Ban) Times => (Config.SPECTATE_EMOTICON_USE_COOLTIME, Config.SPECTATE_EMOTICON_USE_COOLTIME);

    /// <summary>Whoever fights himself has no such panel.</summary>
    public void SetBtnActive(bool isActive) => Obj.SetActive(isActive);

    /// <summary>Those at hand, then all others that he owns.</summary>
    public override void InitEmoticonData() =>
        datas = [
            .. MainSystem.userData.GetEquipedEmoticons(),
            .. MainSystem.userData.GetOwnedUnEquipEmoticons().OrderBy(static own => own.SortId),
        ];

    public override void SetOff()
    {
        target = null;
        base.SetOff();
        RefreshBtn();
    }

    [TrellisEventHandler]
    public void OnClick_BlueTeamBtn() => Choose(MainSystem.GameMain.UserManager_?.BottomUser);

    [TrellisEventHandler]
    public void OnClick_RedTeamBtn() => Choose(MainSystem.GameMain.UserManager_?.TopUser);

    public void RefreshBtn()
    {
        Btn_BlueTeam.OrNone()?.Set(target != null && target == MainSystem.GameMain.UserManager_?.BottomUser);
        Btn_RedTeam.OrNone()?.Set(target != null && target == MainSystem.GameMain.UserManager_?.TopUser);
        foreach (SceneObject? mark in Obj_Mute)
            mark.Show(UserData.Option_Emoticon_Mute);
    }

    protected override bool Send(int emoticonId)
    {
        if (target == null)
            return false;
        GameUserInput.Instance?.SendEmoticonObserver(emoticonId, target.UserId);
        return true;
    }

    /// <summary>The same one again: he has changed his mind.</summary>
    private void Choose(GameUser? user)
    {
        if (user == null || user == target)
        {
            SetOff();
            return;
        }
        target = user;
        SetOn();
        RefreshBtn();
        m_ScrollView
            .OrNone()
            ?.Init(
                datas.Count,
                (item, index) => item.Target?.Get<GUIEmoticonSimpleSlot>()?.SetIcon(datas[index].emoticonId, this),
                null,
                GUIScrollViewScrollType.Top
            );
    }
}
