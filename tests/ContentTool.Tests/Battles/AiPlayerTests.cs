using K.Logic;
using RuneClash.ContentTool.Arena;

namespace RuneClash.ContentTool.Tests.Battles;

[Collection(RealContent.Maps)]
public sealed class AiPlayerTests
{
    /// <summary>Every Herald against every other with decks as players build them: none may stumble.</summary>
    [Fact]
    public void A_hundred_battles_end_without_an_error()
    {
        // Other tests write to the same log, from their own threads.
        List<string> errors = [];
        int thread = Environment.CurrentManagedThreadId;
        RealContent.Host.Log.Written += line =>
        {
            if (line.Level == LogicLogLevel.ERROR && Environment.CurrentManagedThreadId == thread)
                errors.Add(line.Text);
        };
        System.Random random = new(7);
        int[] heralds = Contender.HeraldIds();
        for (int i = 0; i < 100; i++)
        {
            Contender blue = Contender.Random(heralds[i % heralds.Length], random), red = Contender.Random(heralds[i / heralds.Length % heralds.Length], random);
            MatchReport report = BalanceRun.Play(blue, red, seed: i);
            Assert.True(report.BluePlays.Values.Sum() > 0 && report.RedPlays.Values.Sum() > 0, $"A player of battle {i} never played a card.");
        }
        Assert.Empty(errors);
    }
}
