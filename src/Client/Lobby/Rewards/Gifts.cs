using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>How something given is handed over: a box opens before the player's eyes, all else lies before him.</summary>
internal static class Gifts
{
    public static void Show(RewardResponse reply, Action? end) => Show(reply, reply.goods?.reward?.type ?? REWARD_TYPE.NONE, reply.goods?.reward?.id ?? 0, end);

    /// <param name="end">Runs when the player has seen it.</param>
    public static void Show(RewardResponse reply, REWARD_TYPE type, int id, Action? end)
    {
        if (type == REWARD_TYPE.RANDOM_BOX && DB_OutGame.Instance.FindRandomBoxInfoProperty(id) is { } box)
            MainSystem.GUIMgr.ShowUI<GUIWindow_RewardBox>(window => window.GetUI<PopupRewardBox>()?.Init(reply, box, end));
        else
            PopupRewardList.Show(CommonReward.GetList(reply, null), end);
    }
}
