using K.HTTP;

namespace RuneClash.Battle;

/// <summary>Lets a spectator send emoticons to a player. He chooses the player first, then the emoticon.</summary>
public sealed class GUIEmoticonQuickSlot_Observer : GUIEmoticonQuickSlotBase
{
    // Buttons that choose a player. The first stands for the one at the bottom of the screen, the second for the one at the top.
    public UIButtonSwitch? Btn_BlueTeam;
    public UIButtonSwitch? Btn_RedTeam;

    public SceneObject?[] Obj_Mute = [];
    public UIReuseScrollView? m_ScrollView;

    private List<Emoticon> datas = [];
    private GameUser? target;

    protected override int Limit => 1;

    protected override (int Pause, int Ban) Times => (Config.SPECTATE_EMOTICON_USE_COOLTIME, Config.SPECTATE_EMOTICON_USE_COOLTIME);

    /// <summary>Shows or hides the panel. Only spectators have it.</summary>
    public void SetBtnActive(bool isActive) => Obj.SetActive(isActive);

    /// <summary>The equipped emoticons come first, then all others that the player owns.</summary>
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

    [TrellisEventHandler]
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

    /// <summary>Opens the list for this player. If he is already chosen, it closes the list.</summary>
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
        m_ScrollView.OrNone()?.Init(datas.Count, ShowItem, null, GUIScrollViewScrollType.Top);
    }

    private void ShowItem(UIListItem item, int index) => item.Target?.Get<GUIEmoticonSimpleSlot>()?.SetIcon(datas[index].emoticonId, this);
}
