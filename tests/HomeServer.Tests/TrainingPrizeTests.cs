/*
 * Checks over a signed-in client that the server pays for a training or a lesson once. The
 * training test works out one solving command in a headless match of its own, then sends it to the
 * server in wrong forms, in the right form and once more. Both tests depend on the order of their
 * requests, because the server keeps what the player has already done.
 */
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

public sealed class TrainingPrizeTests : ServerTest
{
    private const int Warden = 2102;

    [Fact]
    public void A_training_pays_once_and_for_nothing_but_its_solution()
    {
        using ScriptedClient player = SignIn("learner");
        GamePacket solution = Solve();
        Assert.Null(Save(player, PLAYERCONDITION.PLAYERCONDITION_LOST, solution));
        Assert.Null(Save(player, PLAYERCONDITION.PLAYERCONDITION_WON));
        // `int2` is the team, and `float1` and `float2` are the position on the board (x and z). z = 12 lies in the opponent's half.
        foreach (
            Action<GamePacket> trick in (Action<GamePacket>[])
                [
                    static command => command.eventTimeMs = 1000,
                    static command => command.int2 = (int)enumTeam.Red,
                    static command => command.userid++,
                    static command => command.float2 = 12,
                    static command => command.float1 = float.NaN,
                ]
        )
        {
            // Each trick gets a fresh copy, so just one field differs from the solution, and the
            // original stays intact for the paid attempt below.
            GamePacket changed = solution.Clone();
            trick(changed);
            Assert.Null(Save(player, PLAYERCONDITION.PLAYERCONDITION_WON, changed));
        }
        // The refused attempts above must not have used up the prize.
        Assert.Equal(6, Save(player, PLAYERCONDITION.PLAYERCONDITION_WON, solution));
        Assert.Null(Save(player, PLAYERCONDITION.PLAYERCONDITION_WON, solution));
    }

    [Fact]
    public void A_lesson_pays_once_and_stays_learned()
    {
        using ScriptedClient player = SignIn("pupil");
        int lesson = DB.Instance.GetTutorialPropList_SortIndex()[0].ID;
        Assert.NotEmpty(Learn().goodsList!);
        // The second answer brings no goods but must still list the lesson, exactly once.
        TutorialSaveResponse again = Learn();
        Assert.Empty(again.goodsList!);
        Assert.Equal(lesson, Assert.Single(again.user!.tutorials!).id);

        TutorialSaveResponse Learn() => player.Ask<TutorialSaveResponse>(new TutorialSaveRequest(lesson));
    }

    /// <summary>
    /// Gives the amount of the reward, or null if the answer has no goods. Without `commands`, an
    /// empty array is sent.
    /// </summary>
    private static int? Save(ScriptedClient player, PLAYERCONDITION condition, params GamePacket[] commands) =>
        player.Ask<TrainingSaveResponse>(new TrainingSaveRequest(Warden, 1, (int)condition) { commands = commands }).goods?.reward!.amount;

    /// <summary>
    /// The solution of the training is to play a Warden after 12.5 seconds, when both rams have come close. The match here only finds the
    /// slot of his card.
    /// </summary>
    private static GamePacket Solve()
    {
        using HeadlessMatch match = new(HeadlessMatchSetup.Of(DB.Instance.FindCardTrainingConfigData(Warden)!));
        // The hand is read only after these frames have run.
        match.Run(untilFrame: GameConfig.FramesPerSecond);
        GamePacket command = GameUserAction.CreateUnit(
            6.5f,
            -2.5f,
            match.Main.GetGameCardDataMgr(TrainingBattle.Pupil)!.handCardArray[0]!.slotUniqueId,
            TrainingBattle.Pupil,
            xManaCost: 0,
            level: 1,
            enumTeam.Blue,
            kickered: false
        );
        // The match stopped long before this moment, so the time is set by hand: 12.5 s * 1000 =
        // 12500 ms.
        command.eventTimeMs = 12500;
        return command;
    }
}
