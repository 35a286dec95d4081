using K.Logic;
using RuneClash.ContentTool.Arena;
using RuneClash.Tutorial;

namespace RuneClash.Tests;

public sealed class TrainingPrizeTests : ServerTest
{
    private const int Warden = 2102;

    /// <summary>Seconds from the start of the battle until the player plays the card that wins it.</summary>
    private const int Seconds = 12;

    [Fact]
    public void A_finished_training_gives_its_reward()
    {
        Solve();
        // the back key skips the pause before the result
        MainSystem.ProcessBackButton();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_CardTrainingInfo>());
        Assert.True(IsPraised);
        // the back key closes the result, too
        MainSystem.ProcessBackButton();
        TakeRewards();
        Until(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        Assert.True(CardTrainingManager.Instance.GetTrainingClear(Warden, 1));
    }

    /// <summary>The game starts another server, which doesn't know the player's session. So he has to sign in again.</summary>
    [Fact]
    public void After_a_failure_of_the_server_the_reward_of_a_training_comes_with_the_next_sign_in()
    {
        Solve(LoseServer);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickOk());
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        Press<GUIWindow_PopupOk, PopupOk>(static popup => popup.OnClickOk());
        GoToLobby();
        Assert.False(CardTrainingManager.Instance.GetTrainingClear(Warden, 1));
        int had = Prize;
        PutOtherNewsAway();
        TakeRewards();
        Assert.True(CardTrainingManager.Instance.GetTrainingClear(Warden, 1));
        int has = Prize;
        Assert.Equal(had + DB.Instance.FindCardTrainingDataAtFirst(Warden)!.REWARD_COUNT, has);

        MainSystem.Restart();
        GoToLobby();
        Assert.Equal((has, null), (Prize, TrainingResult.Unsaved));
    }

    [Fact]
    public void A_solution_that_the_server_refuses_does_not_look_like_a_victory()
    {
        Solve();
        // the server plays other commands than the player has seen
        foreach (K.NetworkPackets.GamePacket command in MainSystem.GameMain.InputQueue_.GetRunList())
            command.eventTimeMs = 1000;
        MainSystem.ProcessBackButton();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_CardTrainingInfo>());
        Assert.False(IsPraised);
    }

    private static int Prize => Player.GetCardCount(Warden);

    private static bool IsPraised =>
        MainSystem.GUIMgr.GetUI<GUIWindow_CardTrainingInfo>()!.GetUI<InGameCardTrainingInfo>()!.successToggle!.OwnActive;

    /// <summary>Removes the news that would come before the reward: the question for the player's name and the gifts of the day.</summary>
    private static void PutOtherNewsAway()
    {
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupNickCreate>());
        foreach (
            enumNoticeType type in (enumNoticeType[])
                [enumNoticeType.Popup_Attendance, enumNoticeType.Popup_AttendanceGrand, enumNoticeType.Popup_NickInput]
        )
            NoticeManager.Instance.RemoveAllByType(type);
        MainSystem.GUIMgr.CloseUI(MainSystem.GUIMgr.GetUI<GUIWindow_PopupNickCreate>());
        NoticeManager.Instance.OnUpdate();
    }

    /// <param name="beforeEnd">Called after the player has played the card that wins the battle.</param>
    private static void Solve(Action? beforeEnd = null)
    {
        Begin();
        GoToLobby();
        TrainingStage.Play(DB.Instance.FindCardTrainingDataAtFirst(Warden)!, SceneLobby.ShowMainUI);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_CardTrainingInfo>());
        Press<GUIWindow_CardTrainingInfo, InGameCardTrainingInfo>(static page => page.OnClickStart());
        Steps(Seconds * GameConfig.FramesPerSecond);
        FieldView field = new(MainSystem.GameMain, enumTeam.Blue);
        new Move(MoveKind.Card, field.At(FieldView.LaneX, -2.5f), field.Cards.handCardArray[0]).Play(MainSystem.GameMain, field.User);
        beforeEnd?.Invoke();
        Until(static () =>
        {
            Steps(GameConfig.FramesPerSecond);
            return MainSystem.GameMain.IsGameOver;
        });
    }
}
