using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupSelectRewardConfirm() : PopupShell("ui/popup/PopupItemEtc");

/// <summary>Asks the player to confirm the reward that he has chosen for a ticket.</summary>
public sealed class PopupSelectRewardConfirm : GUIWindowBase
{
    public PopupRewardListSlot? slot;
    public SceneObject? enableSelect;
    public SceneObject? disableSelect;

    private Action<Action>? selectAct;

    /// <param name="selectAct">Called when the player confirms. Its argument closes this window.</param>
    public void SetData(Reward reward, Action<Action> selectAct)
    {
        this.selectAct = selectAct;
        slot.OrNone()?.SetData(enumPrevUIType.selectConfirm, reward);
        slot.OrNone()?.PlayTween();
        bool isBlocked = MainSystem.userData.IsDuplicateSelected(reward);
        enableSelect.Show(!isBlocked);
        disableSelect.Show(isBlocked);
    }

    [TrellisEventHandler]
    public void OnSelect() => selectAct?.Invoke(() => CloseWindow(true));

    [TrellisEventHandler]
    public void OnDisableSelect() => MainSystem.ShowCenterToast(StringTable.Get("TXT_SELECTION_POPUP_DISABLE"));
}
