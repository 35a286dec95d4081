using K.HTTP;
using K.Logic;
using K.Utils;

namespace RuneClash.Tests.Lobby;

/// <summary>The season pass.</summary>
public sealed class PassTests : ServerTest
{
    private static LumenPassWindow? Pass =>
        MainSystem.GUIMgr.IsShow<GUIWindow_LumenPass>() ? MainSystem.GUIMgr.GetUI<GUIWindow_LumenPass>()!.GetUI<LumenPassWindow>() : null;

    [Fact]
    public void The_pass_can_be_bought_and_gives_each_reward_once()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        int gems = Player.gem;
        SceneLobby.ShowLumenPassUI();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupLumenPassNotice>());
        Press<GUIWindow_PopupLumenPassNotice, PopupLumenPassNotice>(static popup => popup.OnBack());
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupLumenPassPromotion>());
        Press<GUIWindow_PopupLumenPassPromotion, PopupLumenPassPromotion>(static popup => popup.OnBuyClick());
        Until(static () => Player.CurrentLumenPass.is_lumen);
        Assert.Equal(gems - 400, Player.gem);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupLumenPassNotice>());
        Press<GUIWindow_PopupLumenPassNotice, PopupLumenPassNotice>(static popup => popup.OnBack());
        Until(static () => Pass is { IsBlocking: false });

        // buy enough points for the first step, and take its rewards
        Pass!.OnPointClick();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupLumenPassBuyPoint>());
        Press<GUIWindow_PopupLumenPassBuyPoint, PopupLumenPassBuyPoint>(static popup => popup.OnBuyClick());
        Until(static () => Player.CurrentLumenPass.GetPoint() >= 50);
        // leave the page while it counts up the points
        Until(static () => Pass is { IsBlocking: true });
        Pass!.onBack();
        Until(static () => Pass == null);
        SceneLobby.ShowLumenPassUI();
        Until(static () => Pass is { IsBlocking: false });
        Assert.True(Player.CurrentLumenPass.IsAvailableRewardExist());
        int letters = Player.GetMessageList().Count;
        Pass.OnReceiveAllClick();
        Until(static () => !Player.CurrentLumenPass.IsAvailableRewardExist());
        Assert.Equal((50, 50), (Player.CurrentLumenPass.free_complete_point, Player.CurrentLumenPass.lumen_complete_point));
        // the ticket for a costume is sent by mail
        Assert.Equal(letters + 1, Player.GetMessageList().Count);
        Assert.Contains(Player.GetMessageList(), static letter => letter.rewardType == REWARD_TYPE.SELECT_TICKET);

        // request the rewards of the next step while its points are still being counted up
        TakeRewards();
        Pass.OnPointClick();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupLumenPassBuyPoint>());
        Press<GUIWindow_PopupLumenPassBuyPoint, PopupLumenPassBuyPoint>(static popup => popup.OnBuyClick());
        Until(static () => Pass is { IsBlocking: true });
        Pass.OnReceiveAllClick();
        Until(static () => Player.CurrentLumenPass.free_complete_point == 100);
    }

    /// <summary>
    /// The player had bought the pass and taken only the rewards of the first step. Now he opens the pass for one of its emoticons.
    /// </summary>
    [Fact]
    public void Rewards_that_were_left_from_the_last_season_are_given_once()
    {
        Begin();
        GoToLobby();
        int last = Player.GetPrevSeasonKey();
        // 160 points complete the steps at 50, 100 and 150 points. The points are an item, so the statement replaces this item.
        ReturnAfter(
            $$"""
            UPDATE player SET state = json_set(state, '$.user.nick', 'Otto',
                '$.attendance.canReceive', json('false'), '$.welcome.canReceive', json('false'),
                '$.pvp.seasonKey', {{last}},
                '$.pass.joinSeasonId', {{last}}, '$.pass.buyPassSeasonId', {{last}}, '$.pass.freeReward', 50, '$.pass.lumenReward', 50,
                '$.items', (SELECT json_group_array(json(value)) FROM json_each(state, '$.items')
                    WHERE value ->> '$.itemId' <> {{UserData.PassPointItemId}}),
                '$.items[#]', json('{"itemId":{{UserData.PassPointItemId}},"count":160}'))
            """
        );
        BackToLobby();
        (int gold, int gems) = (Player.gold, Player.gem);
        PassRewardProperty wanted = DB_OutGame
            .Instance.FindPassRewardDataList(Player.lumenPassGroupId, PassTrack.MainRows)
            .First(static row => row.FREE_REWARD_TYPE == REWARD_TYPE.EMOTICON);
        SceneLobby.ShowLumenPassUI(LumenPassWindowOpenType.None, REWARD_TYPE.EMOTICON, wanted.FREE_REWARD_VALUE);
        Until(static () => Rewards != null);
        Assert.Equal(StringTable.Get("LUMENPASS_UI_PREVIOUS_SEASON_REWARD_POPUP_LABEL"), Rewards!._descLabel!.text);
        TakeRewards();
        // the free rewards are 110 gold and 10 gems, those of the pass are 10 gems and two boxes with more gold
        Assert.Equal((true, gems + 20), (Player.gold > gold + 110, Player.gem));
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupLumenPassNotice>());
        Assert.Equal((false, 0), (Player.PrevLumenPass.IsAvailableRewardExist(), Player.CurrentLumenPass.GetPoint()));
        MeetPass();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupRewardTooltip>);
    }

    /// <summary>While another window covers the pass, its quests change and time passes.</summary>
    [Fact]
    public void The_pass_is_up_to_date_after_another_window_has_covered_it()
    {
        Begin();
        GoToLobby();
        // The player has won often enough for pass and shop, and has completed the quest that the pass shows first.
        ReturnAfter(
            "UPDATE player SET state = json_set(state, '$.user.nick', 'Otto', '$.attendance.canReceive', json('false'), "
                + "'$.welcome.canReceive', json('false'), '$.pvp.totalWinCount', 9, '$.quests[2].count', 1000)"
        );
        BackToLobby();
        OpenPass();
        // The two quests that the pass shows count as seen now. Others may still be new, but that has no effect until they are shown.
        Assert.False(Player.isLumenPassQuestNew);

        // open the shop for gold while the new points are still animated
        LumenPassWindow pass = Pass!;
        string wish = pass.quest0!.descLabel!.text;
        pass.quest0.OnClearClick();
        Until(static () => Pass is { IsBlocking: true });
        MainSystem.GetTopbar()!.OnClick_Gold_Plus();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupShopCategory>());
        Press<GUIWindow_PopupShopCategory, PopupShopCategory>(static popup => popup.OnBack());
        Until(static () => Pass is { IsBlocking: false });
        Assert.NotEqual(wish, pass.quest0.descLabel.text);

        // the first quest disappears while the game asks whether to replace the second one
        UserData.QuestItem[] wishes = [.. Player.GetShownLumenPassQuest()];
        (int slot, int asked) = (wishes[1].slotNo, wishes[1].id);
        pass.quest1!.OnClearClick();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        wishes[0].received = true;
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickOk());
        Until(() => Player.GetQuestItem(slot)!.id != asked);

        // empty the place of the second quest, which then shows the time until the next one comes
        long opened = KServerTime.GetTime();
        Player.Parse_ResponseChargedItem(
            [new() { chargerId = UserData.GetQuestChargerCodeWithType(QUEST_TYPE.Common_Daily), chargeTimestamp = opened }],
            opened,
            false
        );
        pass.quest1.Refresh(pass, null, 0);
        pass.OnUpgradeClick();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupLumenPassUpgrade>());
        pass.timeLabel!.text = pass.quest1.timeLabel!.text = "";
        Press<GUIWindow_PopupLumenPassUpgrade, PopupLumenPassUpgrade>(static popup => popup.OnBack());
        Until(static () => Pass is { IsBlocking: false, timeLabel.text: not "" });
        Assert.NotEqual("", pass.quest1.timeLabel.text);

        long now = KServerTime.GetTime();
        Player.SetEventList(
            isChanged: true,
            [
                new()
                {
                    eventType = (int)UserData.EventEnum.SPARK_BONUS_RATE_GAMEEND,
                    startTimestamp = now + 1,
                    endTimestamp = now + 99,
                },
            ]
        );
        Until(static () => Pass!.pointEventEffect!.Active);
    }

    /// <summary>The server gives several quests at the same time. The pass shows two of them, and then the next ones.</summary>
    [Fact]
    public void The_next_quest_is_marked_as_new_if_the_player_has_not_seen_it()
    {
        PassDemos.Pass();
        Steps(60);
        LumenPassQuest place = Pass!.quest0!;
        long given = Player.GetShownLumenPassQuest()[0].timestamp;
        foreach ((int slot, bool isNew) in ((int, bool)[])[(3, false), (4, true), (5, false)])
        {
            UserData.QuestItem next = new()
            {
                slotNo = slot,
                id = 2,
                timestamp = given,
                newFlag = isNew,
            };
            place.Refresh(Pass!, next, 0);
            Assert.Equal((slot, isNew), (slot, place.badge!._newObj!.Active));
        }
    }

    /// <summary>The player has opened the pass for one of its emoticons, and leaves while new points are counted up.</summary>
    [Fact]
    public void A_wanted_reward_is_explained_only_while_the_pass_is_open()
    {
        const int Emoticon = 8;
        PassDemos.Pass();
        Steps(60);
        Prefs.SetInt($"{Orvick.VelmoraSDK.PlayerId}/lumenpass/last_cached_point", 250);
        Pass!.Refresh(LumenPassWindowOpenType.None, REWARD_TYPE.EMOTICON, Emoticon);
        Steps(2);
        Assert.True(Pass.IsBlocking);
        Pass.onBack();
        Steps(120);
        Assert.Equal((false, false), (Pass != null, MainSystem.GUIMgr.IsShow<GUIWindow_PopupRewardTooltip>()));

        SceneLobby.ShowLumenPassUI(LumenPassWindowOpenType.None, REWARD_TYPE.EMOTICON, Emoticon);
        Steps(60);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupRewardTooltip>());
    }

    /// <summary>The season ends just before the request, so the reply belongs to the next season.</summary>
    [Fact]
    public void A_new_season_is_announced_after_any_reply_that_contains_it()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        Player.CurrentLumenPass.season_id = 1;
        OpenPass();
        MainSystem.HttpClient!.send<LumenPassRewardAllResponse>(new LumenPassRewardAllRequest(true));
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupLumenPassNotice>());
    }

    /// <summary>Opens the pass for the first time and closes the windows that present the season and the pass.</summary>
    private static void OpenPass()
    {
        SceneLobby.ShowLumenPassUI();
        MeetPass();
    }

    private static void MeetPass()
    {
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupLumenPassNotice>());
        Press<GUIWindow_PopupLumenPassNotice, PopupLumenPassNotice>(static popup => popup.OnBack());
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupLumenPassPromotion>());
        Press<GUIWindow_PopupLumenPassPromotion, PopupLumenPassPromotion>(static popup => popup.OnBack());
        Until(static () => Pass is { IsBlocking: false });
    }

    /// <summary>Checks the states of the first steps, with and without the pass.</summary>
    [Fact]
    public void The_rewards_of_steps_can_only_be_taken_in_order()
    {
        MainSystem.Load_LogicMain();
        UserData.LumenPassCurrentSeason season = new() { group_id = 1, free_complete_point = 100 };
        PassTrack free = new(season, false, 210);
        PassTrack paid = new(season, true, 210);
        Assert.Equal(
            [
                LumenPassRewardStateEnum.COMPLETE,
                LumenPassRewardStateEnum.COMPLETE,
                LumenPassRewardStateEnum.GET,
                LumenPassRewardStateEnum.AVAILABLE,
                LumenPassRewardStateEnum.NOT_AVAILABLE,
            ],
            Enumerable.Range(0, 5).Select(i => free.StateOf(free[i], LumenPassRewardEnum.FREE))
        );
        Assert.Equal(
            (LumenPassRewardStateEnum.DISABLE, LumenPassRewardStateEnum.GET),
            (free.StateOf(free[0], LumenPassRewardEnum.LUMEN), paid.StateOf(paid[0], LumenPassRewardEnum.LUMEN))
        );
        Assert.Equal((4, 0.2f), (free.Now, free.ShareOf(4)));
        // Bonus steps come after the normal ones. They exist only with the pass, and appear one by one.
        int main = free.Count;
        free.Point = paid.Point = paid[main].POINT;
        Assert.Equal((main, main + 2), (free.Count, paid.Count));
    }
}
