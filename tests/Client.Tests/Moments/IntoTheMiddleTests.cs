using System.Text.RegularExpressions;
using K.Logic;
using RuneClash.App;
using RuneClash.Tests.Battle;

namespace RuneClash.Tests.Moments;

/// <summary>Whoever comes late to a battle is shown it as it has become, not as it began.</summary>
public sealed partial class IntoTheMiddleTests : BattleTest
{
    private const int Wait = 3;

    /// <summary>What has its own moment, which is another one for who has come in since.</summary>
    [GeneratedRegex("^VLGameObject|^step-|^soil_|^after image|^field/plane/|/life_lost:|/(life|barrier)_now:UISprite\\.(alpha|color)|^[a-z-]*(/figure)? is ")]
    private static partial Regex Momentary();

    /// <summary>In these battles units grow, heal, rise again, change their shape and stand under shields, and Heralds come and fall.</summary>
    [Theory]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(11)]
    public void Whoever_comes_into_a_battle_soon_sees_what_the_others_see(int seed)
    {
        List<string> faults = [];
        Dictionary<int, Dictionary<string, int>> there = [];
        Watch(seed);
        foreach (int second in (int[])[45, 70, 95, 150, 195])
            if (GoTo(second + Wait))
                there[second] = BattlePicture.Take();
        foreach ((int second, Dictionary<string, int> seen) in there)
        {
            FreshGame.Enter();
            Watch(seed, from: second);
            GoTo(second + Wait);
            faults.AddRange(BattlePicture.Compare(BattlePicture.Take(), seen).Where(static line => !Momentary().IsMatch(line)).Select(line => $"{second} s: {line}"));
        }

        Assert.True(there.Count > 2);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    private static bool GoTo(int second)
    {
        GameMain match = MainSystem.GameMain;
        StepUntil(() => match.IsGameOver || match.Simulator_.CurrentFrameCount >= second * GameConfig.FramesPerSecond);
        return !match.IsGameOver;
    }
}
