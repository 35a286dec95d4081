using Gantry;
using K.Logic.BT;
using RuneClash.Tutorial;
using Trellis;

namespace RuneClash.Tests;

/// <summary>
/// Restarts the game in the middle of several lessons. The player must then get the same lesson again, but never one that he has finished.
/// </summary>
public sealed class BrokenLessonTests : ServerTest
{
    /// <summary>
    /// Arguments of `json_set` for the state of a player who has played for a while. No gifts or mail wait for him in the lobby.
    /// </summary>
    private const string Known =
        "'$.user.nick', 'Otto', '$.pvp.totalWinCount', 3, '$.pvp.seasonPoint', 250, '$.pvp.seasonRank', 3, '$.pvp.topRank', 3, "
        + "'$.pvp.topPoint', 250, '$.pvp.titleReward', 250, "
        + "'$.attendance.canReceive', json('false'), '$.welcome.canReceive', json('false'), '$.mail', json('[]'), "
        + ScreenLessonTests.KnowsRoad;

    /// <summary>Maximum number of frames until a sentence is shown.</summary>
    private const int Patience = 1500;

    private static int Lesson => TutorialManager.Instance!.CurrentTutorialId;

    /// <summary>The text of the current lesson, if the player can read it. Otherwise empty.</summary>
    private static string Said =>
        PopupTutorial.Shown is { _tutorialText.OwnActive: true, owner: { } window } overlay && window.Obj.Get<Panel>()!.alpha > 0
            ? Array.Find(overlay._tutorialTextArr, static slot => slot is { Obj.OwnActive: true })?._label?.text ?? ""
            : "";

    private protected override void Prepare(HomeSettings settings) => settings.lessons = true;

    [Fact]
    public void The_lesson_about_boxes_comes_with_the_first_box_however_it_is_opened()
    {
        ScreenLessonTests.ComeHome();
        WinBox(1);
        OpenBox(isList: false);
        Hear(3, "LESSON_BOX_1");

        WinBox(2);
        OpenBox(isList: true);
        Hear(3, "LESSON_BOX_1");
        Until(static () => Player.IsCleardTutorial(3));

        WinBox(3);
        OpenBox(isList: false);
        Steps(60);
        Assert.NotEqual(3, Lesson);
    }

    [Fact]
    public void A_lesson_that_is_interrupted_begins_again_until_it_is_finished()
    {
        ScreenLessonTests.ComeHome();
        ReturnAfter($"UPDATE player SET state = json_set(state, {Known})");

        // each action leads to the next sentence
        Action[] steps =
        [
            static () => { },
            SceneLobby.ShowDeckEditorUI,
            static () => SceneLobby.ShowCardInfoDetail(OutGameCardDatas.Own(2101), enumPrevUIType.deckedit),
        ];
        for (int last = 0; last < steps.Length; last++)
        {
            for (int i = 0; i <= last; i++)
            {
                steps[i]();
                Hear(2, $"LESSON_UPGRADE_{i + 1}");
            }
            if (last < steps.Length - 1)
                Return();
        }
        // the player looks at another card before he upgrades the right one
        foreach (int card in (int[])[2102, 2101])
        {
            Until(MainSystem.GUIMgr.IsShow<GUIWindow_Cardinfo_Detail>);
            MainSystem.GUIMgr.CloseUI(MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_Detail>());
            Hear(2, "LESSON_UPGRADE_2");
            SceneLobby.ShowCardInfoDetail(OutGameCardDatas.Own(card), enumPrevUIType.deckedit);
        }
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_Cardinfo_Detail>());
        Press<GUIWindow_Cardinfo_Detail, CardInfo_Detail>(static info => info.OnTryUpgrade());
        Press<GUIWindow_Cardinfo_Detail, CardInfo_Detail>(static info => info.OnConfirmUpgrade());
        Hear(2, "LESSON_UPGRADE_4");
        Return();
        Assert.True(Player.IsCleardTutorial(2));

        SceneLobby.ShowDeckEditorUI();
        Hear(4, "LESSON_DECK_1");
        Return();
        SceneLobby.ShowDeckEditorUI();
        Hear(4, "LESSON_DECK_1");
        Lessons.Tell(BT_TriggerUITypes.CardEquip);
        Hear(4, "LESSON_DECK_2");
        Return();
        Assert.True(Player.IsCleardTutorial(4));

        // the server ends before the game can tell it that the lesson is finished
        SceneLobby.ShowShopUI();
        Hear(5, "LESSON_SHOP_1");
        LoseServer();
        Until(static () =>
            Lesson == 0 || MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>() || MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>()
        );
        Return();
        Assert.True(Player.IsCleardTutorial(5));

        ScreenLessonTests.EnterArena();
        Hear(6, "MODE_POPUP_REWARD");
        Return();
        ScreenLessonTests.EnterArena();
        Hear(6, "MODE_POPUP_REWARD");
        ScreenLessonTests.LeaveArena();
        Until(static () => Player.IsCleardTutorial(6));

        FindTeam();
        Hear(7, "LESSON_TEAM_1");
        Return();
        FindTeam();
        Hear(7, "LESSON_TEAM_1");
        SceneLobby.ShowMainUI();
        Until(static () => Player.IsCleardTutorial(7));

        // the player founds a team during the lesson, and goes on to the page with the next one
        Player.TutorialClearDic[7] = false;
        FindTeam();
        Hear(7, "LESSON_TEAM_1");
        MainSystem.HttpClient!.send<K.HTTP.TeamCreateResponse>(new K.HTTP.TeamCreateRequest("Lanterns", true, "DE", 0, 1, 0, false));
        Until(static () => Player.PlayerTeam != null);
        GUITeam.Open();
        Until(static () => GUITeam.Shown is { CurrentWindowStatus: GUITeamWindowList.Team_Main });
        GUITeam.Shown!.Team_Main!.OnClick_CardExchange();
        Hear(8, "LESSON_TEAM_2");
    }

    /// <summary>Opens the page to find a team and puts one into the list. Without a team there is no lesson.</summary>
    private static void FindTeam()
    {
        GUITeam.Open();
        Until(static () => Engine.Find<GUITeam_TeamSearch>() is { Obj.Active: true });
        Steps(30);
        Engine.Find<GUITeam_TeamSearch>()!.Show([new K.HTTP.Team { tag = "7", name = "Potters" }]);
    }

    private static void Return()
    {
        MainSystem.Restart();
        GoToLobby();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>);
    }

    private static void Hear(int lesson, string key)
    {
        int frames = 0;
        int read = 0;
        Until(() =>
            (read = Lesson == lesson && Said == StringTable.Get(key) ? read + 1 : 0) > ScreenLessonTests.LongEnough || ++frames > Patience
        );
        Assert.True(
            frames <= Patience,
            $"{key} is not said; lesson {Lesson} says '{Said}', learned are "
                + $"{string.Join(' ', Player.TutorialClearDic.Where(static one => one.Value).Select(static one => one.Key))}"
        );
    }

    /// <summary>Sets the number of the player's victories and signs him in again.</summary>
    private void WinBox(int wins) =>
        ReturnAfter($"UPDATE player SET state = json_set(state, {Known}, '$.pvp.totalWinCount', {wins}, '$.pvp.rewardWins', {wins})");

    private static void OpenBox(bool isList)
    {
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_RewardBox>);
        PopupRewardBox box = MainSystem.GUIMgr.GetUI<GUIWindow_RewardBox>()!.GetUI<PopupRewardBox>()!;
        if (isList)
        {
            box.OnClick_TotalView();
            TakeRewards();
        }
        Until(() =>
        {
            if (MainSystem.GUIMgr.IsShow<GUIWindow_RewardBox>())
                box.OnBack();
            return !MainSystem.GUIMgr.IsShow<GUIWindow_RewardBox>();
        });
    }
}
