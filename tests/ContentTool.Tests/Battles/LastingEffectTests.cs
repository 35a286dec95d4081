using K.Logic;
using RuneClash.ContentTool.Arena.Behaviour;
using RuneClash.ContentTool.Tests.Levels;
using Xunit;

namespace RuneClash.ContentTool.Tests.Battles;

/// <summary>Changes a table for the whole process, so no other test may run at the same time.</summary>
[Collection(ChangedMapCollection.Name)]
public sealed class LastingEffectTests
{
    private const int KettleDrummer = 2402;

    /// <summary>The skill by which he makes allies near him attack faster.</summary>
    private const int Drumming = 24023;

    [Fact]
    public void An_effect_that_outlives_its_cause_is_reported()
    {
        _ = RealContent.Host;
        Scene scene = EffectScenes.Of(KettleDrummer).First();
        Assert.Empty(scene.Watch());

        SkillProperty skill = DB.Instance.FindSkillProperty(Drumming)!;
        int duration = skill.DURATION1;
        ChangeDuration(60_000);
        try
        {
            Assert.Contains(scene.Watch(), static oddity => oddity.Kind == OddityKind.LastingEffect);
        }
        finally
        {
            ChangeDuration(duration);
        }

        void ChangeDuration(int milliseconds)
        {
            skill.DURATION1 = milliseconds;
            skill.Cache_AbilityParams();
        }
    }
}
