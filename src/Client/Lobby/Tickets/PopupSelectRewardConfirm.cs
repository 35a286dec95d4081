using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupSelectRewardConfirm() : PopupShell("ui/popup/PopupItemEtc");

/// <summary>Asks once more before a ticket is gone.</summary>
public sealed class PopupSelectRewardConfirm : GUIWindowBase
{
    public PopupRewardListSlot? slot;
    public SceneObject? enableSelect, disableSelect;

    private Func<bool>? selectAct;

    /// <param name="selectAct">Says whether the reward was taken.</param>
    public void SetData(Reward reward, Func<bool> selectAct)
    {
        this.selectAct = selectAct;
        slot.OrNone()?.SetData(enumPrevUIType.selectConfirm, reward);
        slot.OrNone()?.PlayTween();
        bool isBlocked = MainSystem.userData.IsDuplicateSelected(reward);
        enableSelect.Show(!isBlocked);
        disableSelect.Show(isBlocked);
    }

    [TrellisEventHandler]
    public void OnSelect()
    {
        if (selectAct?.Invoke() == true)
            CloseWindow(true);
    }

    [TrellisEventHandler]
    public void OnDisableSelect() => MainSystem.ShowCenterToast(StringTable.Get("TXT_SELECTION_POPUP_DISABLE"));
}
