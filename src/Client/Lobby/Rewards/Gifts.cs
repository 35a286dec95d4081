using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Shows the player what he got. Boxes open with an animation. Most other rewards are listed in a popup.</summary>
internal static class Gifts
{
    /// <summary>
    /// Largest number of boxes that open one after the other. More boxes open as one, because the player can't leave before he has seen all
    /// of them. A letter with the rewards that he has left in a season pass can contain more than 40.
    /// </summary>
    private const int MostInTurn = 6;

    /// <inheritdoc cref="Show(RewardResponse, REWARD_TYPE, int, Action, CommonReward.PopupInfo)"/>
    public static void Show(RewardResponse reply, Action? end) =>
        Show(reply, reply.goods?.reward?.type ?? REWARD_TYPE.NONE, reply.goods?.reward?.id ?? 0, end);

    /// <param name="end">Runs when the player has seen everything. Doesn't run if a battle has begun before the reply arrived.</param>
    /// <param name="info">Texts of the popup. Not used for boxes.</param>
    public static void Show(RewardResponse reply, REWARD_TYPE type, int id, Action? end, CommonReward.PopupInfo info = default)
    {
        // A battle has begun before the reply arrived, and no window can open. The lobby shows the reward after the battle.
        if (MainSystem.GUIMgr.OpensNothing)
            Notice_Gift.Post(seen => Show(reply, type, id, seen, info));
        else if (reply.goods?.pack is { } pack && pack.Count(IsBox) is > 0 and <= MostInTurn)
            Unpack(
                [
                    .. pack.Where(IsBox)
                        .Select(static part =>
                            (CommonReward.GetList(part, RewardSort.SortList_RandomBox)!, FindBox(part.reward!.type, part.reward.id))
                        ),
                ],
                seen => PopupRewardList.Show(CommonReward.GetList([.. pack.Where(static part => !IsBox(part))], null), seen, info),
                end
            );
        else if (FindBox(type, id) is { } box)
            MainSystem.GUIMgr.ShowUI<GUIWindow_RewardBox>(window => window.GetUI<PopupRewardBox>()?.Init(reply, box, end));
        else
            PopupRewardList.Show(CommonReward.GetList(reply, null), end, info);
    }

    /// <summary>
    /// Shows a reward that the player has chosen himself. For a single card a short message is enough, unless he could not keep all copies.
    /// </summary>
    public static void ShowChosen(RewardResponse reply, Action? end)
    {
        if (!CommonReward.IsToastRewardType(reply))
        {
            Show(reply, end);
            return;
        }
        Reward card = reply.goods!.reward!;
        MainSystem.ShowCenterToast(
            StringTable.GetFormat("TXT_GET_CARD_NOTICE", CommonReward.GetInfo(card.type, card.id, card.amount).name)
        );
        end?.Invoke();
    }

    private static RandomBoxInfoProperty? FindBox(REWARD_TYPE type, int id) =>
        type == REWARD_TYPE.RANDOM_BOX
        && DB_OutGame.Instance.FindRandomBoxInfoProperty(id) is { REWARDBOX_SHOW_TYPE: not RandomBoxInfo_ShowType.None } box
            ? box
            : null;

    private static bool IsBox(Goods2 part) => part is { reward: { } reward, pack.Length: > 0 } && FindBox(reward.type, reward.id) != null;

    /// <summary>
    /// Opens the boxes of a package one after the other, and then runs <paramref name="showRest"/>. If a battle begins meanwhile, the lobby
    /// shows afterwards what the player has not seen.
    /// </summary>
    private static void Unpack((List<Reward> Goods, RandomBoxInfoProperty? Kind)[] boxes, Action<Action?> showRest, Action? end)
    {
        if (boxes is not [var box, .. var others])
        {
            showRest(end);
            return;
        }
        GoldUnderLid.Cover(boxes.Select(static closed => closed.Goods));
        PopupRewardBox.Show(
            box.Goods,
            box.Kind,
            () => Unpack(others, showRest, end),
            isSeen => Notice_Gift.Post(seen => Unpack(isSeen ? others : boxes, showRest, seen))
        );
    }
}
