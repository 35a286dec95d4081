using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupRewardList() : PopupShell("ui/popup/PopupRewardList")
{
    public override bool Stackable_ => true;
}

/// <summary>What the player has just got, side by side.</summary>
public sealed class PopupRewardList : GUIWindowBase
{
    public RewardShelf? shelf;

    private bool hasTicket;

    /// <param name="closeFunc">Runs also when there is nothing to show.</param>
    public static void Show(List<Reward>? rewards, Action? closeFunc)
    {
        if (rewards?.RemoveAll(static reward => !reward.IsActive()) == null || rewards.Count == 0)
        {
            closeFunc?.Invoke();
            return;
        }
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupRewardList>(window => window.GetUI<PopupRewardList>()?.OnShow(rewards, closeFunc));
    }

    public void OnShow(List<Reward> rewards, Action? closeFunc)
    {
        _closeFunc = closeFunc;
        hasTicket = rewards.Exists(static reward => reward.type == REWARD_TYPE.SELECT_TICKET);
        shelf.OrNone()?.Fill(rewards, enumPrevUIType.reward);
    }

    /// <summary>A ticket is used at once, and whoever waits for this window waits for that too.</summary>
    public override bool onBack()
    {
        if (hasTicket && SceneLobby.CheckSelectTicket(_closeFunc))
            _closeFunc = null;
        return base.onBack();
    }

    public override void onClose()
    {
        base.onClose();
        _closeFunc = null;
    }
}
