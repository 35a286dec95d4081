using System.Globalization;
using K;
using K.Logic;
using RuneClash.ContentTool.Arena;
using Xunit;

namespace RuneClash.ContentTool.Tests.Battles;

/// <summary>
/// Some cards have a training, a small battle on a prepared board. After a change of cards, the trainings must still have a solution, and
/// waiting must not be one.
/// </summary>
public sealed class TrainingSolutionTests
{
    private const int AllStars = 3;

    /// <summary>
    /// Players don't click exactly in time. If they play the solution up to half a second early or late, at most one star may be lost.
    /// </summary>
    [Fact]
    public void Each_training_is_lost_by_doing_nothing_and_its_solution_brings_all_stars()
    {
        _ = RealContent.Host;
        string[][] solutions =
        [
            .. RealContent
                .Read("lessons/solutions.txt")
                .Split('\n')
                .Select(static line => line.Split(" | "))
                .Where(static parts => parts.Length > 1),
        ];
        // the boards of Heralds need no solution, because simulated children play them below
        List<string> faults =
        [
            .. DB
                .Instance.CardTrainingConfigTable.Keys.Except(Contender.HeraldIds())
                .Except(solutions.Select(static parts => int.Parse(parts[0])))
                .Select(static board => $"{board}: lessons/solutions.txt has no line for it"),
        ];
        foreach (string[] parts in solutions)
        {
            TrainingConfigData board = DB.Instance.FindCardTrainingConfigData(int.Parse(parts[0]))!;
            if (Play(board, [], 0) > 0)
                faults.Add($"{board.SCRIPT}: won by doing nothing");
            foreach (float late in (float[])[-0.5f, -0.25f, 0, 0.25f, 0.5f])
            {
                int stars = Play(board, parts[1..], late);
                if (stars < (late == 0 ? AllStars : AllStars - 1))
                    faults.Add($"{board.SCRIPT}: {stars} stars, {late} s late");
            }
        }
        Assert.Empty(faults);
    }

    [Fact]
    public void A_training_battle_ends_in_the_last_second_of_its_clock()
    {
        _ = RealContent.Host;
        foreach (TrainingConfigData board in DB.Instance.CardTrainingConfigTable.Values.Where(static board => board.EXTRA_TIME == 0))
        {
            using HeadlessMatch match = new(HeadlessMatchSetup.Of(board));
            // heal all units in each frame, so that only the clock can end the battle
            while (!match.IsOver)
            {
                foreach (Unit unit in match.Main.UnitManager_.UnitList)
                    unit.Status.SetHp(unit.Status.MaxHp);
                match.Step();
            }
            Assert.InRange(match.Main.Rule_.RemainTimeMs, 1, 1000);
        }
    }

    [Fact]
    public void At_least_one_of_thirty_simulated_children_wins_all_stars_against_each_Herald()
    {
        _ = RealContent.Host;
        foreach (int herald in Contender.HeraldIds())
            Assert.Contains(
                Enumerable.Range(0, 30),
                seed => PlayAsChild(DB.Instance.FindCardTrainingConfigData(herald)!, seed) == AllStars
            );
    }

    /// <param name="plan">For each card the second at which it is played, its id and its position, as in `lessons/solutions.txt`.</param>
    private static int Play(TrainingConfigData board, string[] plan, float late)
    {
        using HeadlessMatch match = new(HeadlessMatchSetup.Of(board));
        FieldView field = new(match.Main, enumTeam.Blue);
        foreach (
            float[] step in plan.Select(static step =>
                Array.ConvertAll(step.Split(' '), static number => float.Parse(number, CultureInfo.InvariantCulture))
            )
        )
        {
            UnitCardData? card = null;
            while (!match.IsOver && (match.Frame < (step[0] + late) * GameConfig.FramesPerSecond || card == null))
            {
                match.Step();
                card = Array.Find(field.Cards.handCardArray, one => one?.CardId == step[1] && field.CanPay(one));
            }
            Vector3 place = field.At(step[2], step[3]);
            if (card != null && field.TryFindDrop(card, ref place))
                new Move(MoveKind.Card, place, card).Play(match.Main, field.User);
        }
        return StarsOf(match);
    }

    /// <summary>Lets a simulated child play, who misses about a third of the chances to play a card.</summary>
    private static int PlayAsChild(TrainingConfigData board, int seed)
    {
        System.Random chance = new(seed);
        using HeadlessMatch match = new(HeadlessMatchSetup.Of(board));
        SimplePlayer child = new(match.Main, enumTeam.Blue, leastManaToPush: seed % 4);
        while (!match.IsOver)
        {
            if (chance.Next(3) > 0)
                child.Act();
            match.Step();
        }
        return StarsOf(match);
    }

    private static int StarsOf(HeadlessMatch match)
    {
        match.Run();
        // the script of a Herald's board gives the stars only after the end of the battle
        match.Step();
        return match.Result == enumGameResult.BlueWin ? match.Main.GetGoalCount(enumGoal.Success) : 0;
    }
}
