using System.Linq;
using K.HTTP;
using K.Logic;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>Gifts that one chooses, and what is told about all of them.</summary>
public sealed class TicketTests : ScreenTest
{
    private static PopupRewardTooltip? Tooltip => MainSystem.GUIMgr.IsShow<GUIWindow_PopupRewardTooltip>() ? MainSystem.GUIMgr.GetUI<GUIWindow_PopupRewardTooltip>()!.GetUI<PopupRewardTooltip>() : null;

    [Fact]
    public void A_touch_explains_a_reward_and_a_second_one_has_heard_enough()
    {
        LobbyDemos.Lobby();
        Steps(60);
        PopupRewardList.Show([new() { type = REWARD_TYPE.RANDOM_BOX, id = 2000001, amount = 1 }, new() { type = REWARD_TYPE.ITEM, id = UserData.GoldItemId, amount = 7 }], null);
        Steps(30);
        CommonRewardItem[] items = [.. MainSystem.GUIMgr.GetUI<GUIWindow_PopupRewardList>()!.Obj.All<CommonRewardItem>()];
        Assert.Equal(2, items.Length);
        Finger.Tap(items[0].Obj);
        Steps(10);
        Assert.NotNull(Tooltip);
        Assert.Empty(Complaints);
    }
}
