using System.Globalization;
using K.HTTP;
using K.Logic;

namespace RuneClash.Tests.Lobby;

public sealed class BoxClaimTests : ServerTest
{
    /// <summary>The player starts something else just after the server has opened the box.</summary>
    /// <param name="isBattle">Whether he starts a battle. Otherwise he opens a page, and the box appears above it.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_contents_of_a_box_are_shown_even_if_something_else_began_meanwhile(bool isBattle)
    {
        Begin();
        GoToLobby();
        // A victory has filled a box.
        ReturnWithoutGifts("'$.pvp.rewardWins', 1");
        Until(static () => Player.rewardOpens > 0);
        if (isBattle)
        {
            MainSystem.trainingAI.PlayTraining(1, 1201, enumDifficulty.BEGINNER);
            Until(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.SceneChanging);
            Assert.False(MainSystem.GUIMgr.HasVisibleUI());
            SceneGame.Instance!.EndToExit();
        }
        else
        {
            SceneLobby.ShowShopUI();
        }
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_RewardBox>);
        BackToLobby();
        // the next box in the lobby has its normal size, although the clip that opens a box was interrupted
        Assert.Equal(1, MainUI.Shown!.boosterSlot!._rewardArr[0]!.Transform.Parent!.LocalScale.X);
    }

    /// <summary>A player with the season pass gets two boxes at once. A battle begins while he looks at the first one.</summary>
    [Fact]
    public void Both_boxes_of_a_pass_owner_are_shown_after_a_battle_that_closed_the_first_one()
    {
        ReturnWithTwoBoxes();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_RewardBox>);
        FightMeanwhile();
        SeeBoxes(2);
    }

    /// <summary>The shown number grows when a box opens. Until then, it contains the gold of neither box.</summary>
    [Fact]
    public void The_number_of_gold_never_falls_while_two_boxes_open_one_after_the_other()
    {
        ReturnWithTwoBoxes();
        List<int> shown = [];
        Until(() =>
        {
            int gold = int.Parse(MainSystem.GetTopbar()!.Gold!.Label!.text, NumberStyles.Number, CultureInfo.InvariantCulture);
            if (shown.LastOrDefault() != gold)
                shown.Add(gold);
            if (MainSystem.GUIMgr.GetLastWindow() is GUIWindow_RewardBox)
                GoBack();
            // after the last box, the lobby offers new ones
            return MainSystem.GUIMgr.IsTopWindow<GUIWindow_PopupOk>();
        });
        Assert.Equal(3, shown.Count);
        Assert.Equal(shown.Order(), shown);
    }

    /// <summary>A battle begins while the first of two boxes is still closed, or when its contents were shown.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Everything_in_a_package_is_shown_even_if_a_battle_began_meanwhile(bool isOpen)
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        Player.nick = "Otto";
        Reward gold = new()
        {
            type = REWARD_TYPE.ITEM,
            id = UserData.GoldItemId,
            amount = 10,
            receive = 10,
        };
        Goods2 BoxOf(int id) =>
            new()
            {
                reward = new() { type = REWARD_TYPE.RANDOM_BOX, id = id },
                pack = [new() { reward = gold }],
            };
        Goods package = new()
        {
            reward = new() { type = REWARD_TYPE.PACKAGE },
            pack = [BoxOf(2000003), BoxOf(2000004), new() { reward = gold }],
        };
        Gifts.Show(new ShopPackageBuyResponse { goods = package }, null);
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_RewardBox>);
        while (
            isOpen
            && MainSystem.GUIMgr.GetUI<GUIWindow_RewardBox>()!.GetUI<PopupRewardBox>()! is { m_state: not PopupRewardBox.State.Done } box
        )
            box.OnClick_Back();
        FightMeanwhile();
        SeeBoxes(isOpen ? 1 : 2);
        TakeRewards();
    }

    private static void FightMeanwhile()
    {
        MainSystem.trainingAI.PlayTraining(1, 1201, enumDifficulty.BEGINNER);
        Until(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.SceneChanging);
        SceneGame.Instance!.EndToExit();
        Until(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
    }

    /// <summary>Goes back from each window above the lobby until so many different boxes were shown.</summary>
    private static void SeeBoxes(int count)
    {
        HashSet<string> seen = [];
        Until(() =>
        {
            if (MainSystem.GUIMgr.GetLastWindow() is GUIWindow_RewardBox box && box.GetUI<PopupRewardBox>() is { } view)
                seen.Add(view.title!.text);
            if (!MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>())
                GoBack();
            return seen.Count == count && !MainSystem.GUIMgr.IsShow<GUIWindow_RewardBox>();
        });
    }

    [Fact]
    public void A_box_that_the_server_refuses_to_open_is_requested_only_once()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        // Pretend that the player has won enough battles for a box. The server knows that he hasn't.
        Player.PvpInfo!.rewardWins = 1;
        Notice_RankReward notice = NoticeManager.Instance.Add<Notice_RankReward>();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickCancel());
        Until(notice.IsComplete);
        Steps(60);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
    }

    /// <summary>All boxes were opened, and new ones cost more gems than the player has.</summary>
    [Fact]
    public void A_player_without_gems_for_new_boxes_is_led_to_the_shop()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        Player.PvpInfo!.rewardWins = Player.PvpInfo.rewardOpens = Player.matchRewardDataTable.Values.Max(static box => box.point);
        Player.FindChargedItem(UserData.ResetCoinId)!.count = 0;
        Array.Find(Player.items!, static item => item.itemId == UserData.GemItemId)!.count = 0;
        MainUI.Shown!.boosterSlot!.OnClick();
        foreach (string question in (string[])["MATCH_REWARD_RESET_TITLE", "TXT_LABEL_GEM_LACK_MAIN01"])
        {
            Until(() =>
                MainSystem.GUIMgr.GetLastWindow() is GUIWindow_PopupOkCancel window
                && window.GetUI<PopupOkCancel>()!.lb_title!.text == StringTable.Get(question)
            );
            Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickOk());
        }
    }

    /// <summary>The game already offers free boxes, but by the server's clock the time for them hasn't come.</summary>
    [Fact]
    public void A_request_for_free_boxes_that_comes_too_early_costs_nothing()
    {
        Begin();
        GoToLobby();
        int last = Player.matchRewardDataTable.Values.Max(static box => box.point);
        // The player has opened all boxes, and the wait for free ones has just begun.
        ReturnWithoutGifts(
            $$"""
            '$.pvp.rewardWins', {{last}}, '$.pvp.rewardOpens', {{last}},
            '$.chargedItems', json('[{"chargerId":{{UserData.ResetCoinId}},"count":0,"chargeTimestamp":{{KServerTime.GetTime()}}}]')
            """
        );
        BackToLobby();
        UIBoosterSlot slot = MainUI.Shown!.boosterSlot!;
        (int gems, bool isTold) = (Player.gem, false);
        Player.FindChargedItem(UserData.ResetCoinId)!.count = 1;
        slot.Request_MatchRewardResetNotice(() => isTold = true);
        Until(() => isTold);
        Assert.Equal((gems, UIBoosterSlot.UIBoosterBoxStatus.Empty), (Player.gem, slot.m_BoxStatus));
    }

    /// <summary>The list of the new boxes would cover the button that cancels a search, or the window that the player uses.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Free_boxes_wait_until_the_player_has_left_a_search_or_window(bool isSearch)
    {
        const int Day = 86400;
        Begin();
        GoToLobby();
        PutNewsAway();
        Player.PvpInfo!.rewardWins = Player.PvpInfo.rewardOpens = Player.matchRewardDataTable.Values.Max(static box => box.point);
        long now = KServerTime.GetTime();
        Player.Parse_ResponseChargedItem([new() { chargerId = UserData.ResetCoinId, chargeTimestamp = now + 2 - Day }], now, false);
        MainUI.Shown!.boosterSlot!.OnSetting();
        if (isSearch)
            MainUI.Shown.OnClick_Battle();
        else
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSetting>();
        Until(static () => Player.GetRESETCOIN() > 0);
        Assert.Equal((isSearch, false), (MainSystem.IsSearching, MainSystem.HttpClient!.HasRequestInQueue(enumCmd.matchRewardReset)));
        GoBack();
        Until(static () => MainSystem.GUIMgr.IsTopWindow<GUIWindow_PopupOk>());
    }

    /// <summary>Signs in again as an owner of the season pass who has won one more box. The pass doubles it.</summary>
    private void ReturnWithTwoBoxes()
    {
        Begin();
        GoToLobby();
        int last = Player.matchRewardDataTable.Values.Max(static box => box.point);
        ReturnWithoutGifts(
            $"""
            '$.pass.buyPassSeasonId', json_extract(state, '$.pass.joinSeasonId'),
            '$.pvp.rewardWins', {last}, '$.pvp.rewardOpens', {last - 1}
            """
        );
    }

    /// <summary>Signs in again as a player who has a name and no gifts to receive.</summary>
    /// <param name="changes">Other changes of his account: paths and their values, separated by commas.</param>
    private void ReturnWithoutGifts(string changes) =>
        ReturnAfter(
            $"""
            UPDATE player SET state = json_set(state, '$.user.nick', 'Otto',
                '$.attendance.canReceive', json('false'), '$.welcome.canReceive', json('false'), {changes})
            """
        );
}
