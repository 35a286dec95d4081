using K.Logic;
using RuneClash.ContentTool.Arena;
using RuneClash.Tutorial;

namespace RuneClash.Tests;

public sealed class TrainingPrizeTests : ServerTest
{
    private const int Warden = 2102, Seconds = 12;

    [Fact]
    public void Whoever_solves_a_training_takes_its_prize_home()
    {
        Begin();
        GoToLobby();
        TrainingStage.Play(DB.Instance.FindCardTrainingDataAtFirst(Warden)!, SceneLobby.ShowMainUI);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_CardTrainingInfo>());
        Press<GUIWindow_CardTrainingInfo, InGameCardTrainingInfo>(static page => page.OnClickStart());
        Steps(Seconds * GameConfig.FramesPerSecond);
        FieldView field = new(MainSystem.GameMain, enumTeam.Blue);
        new Move(MoveKind.Card, field.At(FieldView.LaneX, -2.5f), field.Cards.handCardArray[0]).Play(MainSystem.GameMain, field.User);
        Until(static () =>
        {
            Steps(GameConfig.FramesPerSecond);
            return MainSystem.GUIMgr.IsShow<GUIWindow_CardTrainingInfo>();
        });
        Press<GUIWindow_CardTrainingInfo, InGameCardTrainingInfo>(static page => page.OnExitClick());
        TakeRewards();
        Until(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        Assert.True(CardTrainingManager.Instance.GetTrainingClear(Warden, 1));
    }
}
