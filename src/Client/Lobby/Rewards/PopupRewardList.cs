using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupRewardList() : PopupShell("ui/popup/PopupRewardList")
{
    public override bool Stackable_ => true;
}

/// <summary>Shows several rewards side by side.</summary>
public sealed class PopupRewardList : PopupRewardBase
{
    public RewardShelf? shelf;
    public UILabel? _countLabel;

    /// <summary>
    /// Shows rewards in a popup: a single one in <see cref="PopupRewardOne"/>, several in this class. A new Herald gets a window of his
    /// own.
    /// </summary>
    /// <param name="closeFunc">Runs when the player has seen them, and also when there is nothing to show.</param>
    /// <param name="info">Texts of the popup.</param>
    /// <returns>false: there is nothing to show.</returns>
    public static bool Show(List<Reward>? rewards, Action? closeFunc, CommonReward.PopupInfo info = default)
    {
        List<Reward> got = rewards?.FindAll(static reward => reward.IsActive()) ?? [];
        if (got.Find(IsNewHerald) is { } herald)
        {
            // a new Herald comes last, in a window of his own
            got.Remove(herald);
            Show(got, () => PopupTutorialHRInfo.Welcome(herald.id, closeFunc), info);
            return true;
        }
        if (got.Count == 0)
            closeFunc?.Invoke();
        else if (got.Count == 1)
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupRewardOne>(window => window.GetUI<PopupRewardOne>()?.OnShow(info, got[0], closeFunc));
        else
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupRewardList>(window => window.GetUI<PopupRewardList>()?.OnShow(info, got, closeFunc));
        return got.Count > 0;
    }

    private static bool IsNewHerald(Reward reward) =>
        reward.type == REWARD_TYPE.CARD && !reward.IsOverlap() && DB.Instance.FindCardProperty(reward.id)?.CARD_TYPE == enumCardType.HERALD;

    public void OnShow(CommonReward.PopupInfo info, List<Reward> rewards, Action? closeFunc)
    {
        Set(info, rewards, closeFunc);
        _countLabel.Say("TXT_POPUP_CUSTOM_ITEMLIST_COUNT", rewards.Count);
        shelf.OrNone()?.Fill(rewards, enumPrevUIType.reward);
    }
}
