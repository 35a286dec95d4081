using Gantry;
using K.HTTP;
using K.Logic;
using K.Network;
using K.NetworkPackets;
using RuneClash.Lobby;
using Trellis;
using Xunit;

namespace RuneClash.Tests.Lobby;

public sealed class ArenaTests : ScreenTest
{
    /// <summary>
    /// `NextBox` shows a player with three victories, whose fourth would bring a larger box. `JoinedSealed` shows a player without a
    /// victory, whose first would bring no larger one.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_next_prize_is_shown_only_if_it_is_larger(bool isLarger)
    {
        if (isLarger)
            ModeDemos.NextBox();
        else
            ModeDemos.JoinedSealed();
        Steps(30);
        Assert.Equal(isLarger, Engine.FindAll<DraftNextRewardInfo>().Exists(static shown => shown.Obj.Active));
    }

    /// <summary>The result of the battle and the page of the trial show the change since then.</summary>
    [Fact]
    public void The_victories_before_a_battle_of_the_trial_are_remembered_when_the_player_returns_to_it()
    {
        ModeDemos.JoinedSealed();
        Steps(30);
        UserData player = MainSystem.userData;
        const int trial = (int)GAME_TYPE.Arena_sealed_trial;
        player.curModeData = UserData.ConvertModeInfo(new ModeInfo { eventId = trial }, 0);
        player.SetMode(new Modes { id = trial, win = 2 });
        player.m_LastModeInfo.Reset();

        string battle = JsonFields.ToJson(new ResumeDataWithAI { modeId = trial, aiMatchType = 4 });
        MainSystem.NetClientForGame_.OnRecvPacket(TcpResult.OK, new RecvPacket(TcpResult.OK, (int)CmdNo.resumedata_withai, battle));

        Assert.Equal((trial, 2), (player.m_LastModeInfo.ModeId, player.m_LastModeInfo.OldWinCount));
    }

    [Fact]
    public void Two_quick_clicks_on_an_arrow_lead_two_pages_on()
    {
        ModeDemos.Open();
        Steps(30);
        GUIOutgameModeSystem arena = MainSystem.GUIMgr.GetUI<GUIWindow_OutgameModeSystem>()!.GetUI<GUIOutgameModeSystem>()!;
        Finger.Tap(arena.Btn_Right!);
        Steps(3);
        Finger.Tap(arena.Btn_Right!);
        Steps(30);
        Assert.Equal((2, 0f), (arena.ScrollIndex, arena.CurrentSlot!.Transform.LocalPosition.X));
    }

    /// <summary>
    /// In this arena, four victories bring two boxes. Eight victories would also bring a mythic card, but players of this rank get none
    /// yet. `chance` is that of at least one more card.
    /// </summary>
    [Theory]
    [InlineData(4, "93.24\u00A0%")]
    [InlineData(8, "12\u00A0%")]
    public void The_prize_of_a_run_and_its_tooltip_show_the_same_numbers(int wins, string chance)
    {
        ModeDemos.JoinedSealed();
        Steps(30);
        GUIOutgameModeSystem arena = MainSystem.GUIMgr.GetUI<GUIWindow_OutgameModeSystem>()!.GetUI<GUIOutgameModeSystem>()!;
        MainSystem.userData.GetCurrentModes(202)!.win = wins;
        arena.RefreshSelectSlotUI();
        OutGameModeRewardList prize = arena.CurrentSlot!.RewardList_Started_Joined!;
        prize.OnClick_ShowNextReward();
        Steps(10);
        PopupRewardTooltip now = MainSystem
            .GUIMgr.GetUI<GUIWindow_PopupRewardTooltipTwice>()!
            .GetUI<PopupRewardToolTipTwice>()!
            .m_CurrentSlot!;
        int cards = now
            .partList.Where(static part => part.rootToggle!.Active)
            .Sum(static part => int.Parse(part.countLabel!.text.Trim('×'), null));
        Assert.Equal(
            (prize.Label_RewardName!.text, prize.Label_CurRewardGold!.text, int.Parse(prize.Label_CurRewardCardCount!.text, null)),
            (now.nameLabel!.text, now.goldLabel!.text, cards)
        );
        Assert.Equal(chance, now.percentLabel!.text);
    }

    /// <summary>The tooltips are open at first.</summary>
    [Fact]
    public void The_button_that_opens_the_tooltips_of_the_prizes_also_closes_them()
    {
        ModeDemos.NextBox();
        Steps(60);
        UIButton button = Engine.FindAll<OutGameModeRewardList>()[0].Obj.All<UIButton>().First(static button => button.Obj.Name == "next");
        foreach (bool isShown in (bool[])[false, true, false])
        {
            Finger.Tap(button.Obj);
            Steps(30);
            Assert.Equal(isShown, MainSystem.GUIMgr.IsShow<GUIWindow_PopupRewardTooltipTwice>());
        }
    }

    /// <summary>
    /// `prizes` is the reward group. Group 4 belongs to the trial. Its only reward is gold, and a player gets it once. `taken` is the
    /// highest number of victories for which he got a reward in earlier runs.
    /// </summary>
    [Theory]
    [InlineData(3, 5, 4, "Open the box")]
    [InlineData(4, 3, 0, "Take")]
    [InlineData(4, 3, 3, "OK")]
    public void At_the_end_of_a_run_the_button_says_what_it_does(int prizes, int wins, int taken, string said)
    {
        ModeDemos.Over();
        Steps(30);
        GUIOutgameModeSystem arena = MainSystem.GUIMgr.GetUI<GUIWindow_OutgameModeSystem>()!.GetUI<GUIOutgameModeSystem>()!;
        foreach (ModeInfoData mode in MainSystem.userData.ArenaModeDatas.Append(arena.SelectData!))
            mode.m_RewardTable = K.Logic.DB.Instance.FindModeRewardPropertyByGroupId(prizes);
        K.HTTP.Modes run = MainSystem.userData.GetCurrentModes(203)!;
        (run.win, run.winRewardMax, run.winReward) = (wins, taken, 0);
        arena.RefreshSelectSlotUI();
        Assert.Equal((said, said != "OK"), (arena.CurrentSlot!.Label_Reward_Active!.text, MainSystem.userData.isNewArenaReward));
    }

    /// <summary>
    /// After the player has taken the prize, the arena's page stays open until the server has sent the list of open arenas.
    /// </summary>
    [Fact]
    public void There_is_no_battle_button_after_the_prize_of_a_run_was_taken()
    {
        ModeDemos.Over();
        Steps(30);
        GUIOutgameModeSystem arena = MainSystem.GUIMgr.GetUI<GUIWindow_OutgameModeSystem>()!.GetUI<GUIOutgameModeSystem>()!;
        MainSystem.userData.GetCurrentModes(203)!.rewardTimestamp = 1;
        arena.RefreshSelectSlotUI();
        Assert.False(arena.CurrentSlot!.Btn_Battle!.Obj.Active);
    }

    [Fact]
    public void After_the_end_of_a_run_its_mode_stays_open()
    {
        ModeDemos.Over();
        Steps(30);
        GUIOutgameModeSystem arena = MainSystem.GUIMgr.GetUI<GUIWindow_OutgameModeSystem>()!.GetUI<GUIOutgameModeSystem>()!;
        string played = arena.CurrentSlot!.Label_ModeName!.text;
        UserData player = MainSystem.userData;
        player.GetCurrentModes(203)!.rewardTimestamp = 1;
        ModeInfo[] open = [.. player.ArenaModeDatas.Select(static mode => mode.m_Info!)];
        player.CacheModeDatas(new ModeListResponse { _now = KServerTime.GetTime(), modeList = open });
        arena.OnRecvModeData(KServerTime.GetTime());
        Assert.Equal((null, played), (arena.SelectData, arena.CurrentSlot.Label_ModeName.text));
    }

    [Fact]
    public void The_price_of_a_run_is_no_longer_red_after_the_player_has_bought_gold()
    {
        ModeDemos.Open();
        Steps(30);
        GUIModeSystemSlot seat = MainSystem.GUIMgr.GetUI<GUIWindow_OutgameModeSystem>()!.GetUI<GUIOutgameModeSystem>()!.CurrentSlot!;
        Hold(0);
        seat.SetButtonStatus();
        Assert.Equal(seat.BuyNoColor, seat.Label_Buy_Active!.color);
        seat.OnClick_Info();
        Steps(30);
        Hold(5000);
        MainSystem.GUIMgr.OnBack(false);
        Steps(30);
        Assert.Equal(seat.BuyOkColor, seat.Label_Buy_Active.color);

        static void Hold(int gold) =>
            MainSystem.userData.Parse_ResponseItem([new K.HTTP.Item { itemId = UserData.GoldItemId, count = gold }], true);
    }
}
