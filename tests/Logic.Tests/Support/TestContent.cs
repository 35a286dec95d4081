using System;
using K.Logic;

namespace RuneClash.Logic.Tests;

/// <summary>
/// The sample content, loaded once for all tests that don't load their own tables. Battles on many threads read its tables. So rows that a
/// test needs are added here, before the first battle, with ids that the sample doesn't use.
/// </summary>
public static class TestContent
{
    private static readonly Lazy<PlainHost> Started = new(Start);

    public static PlainHost Host => Started.Value;

    private static PlainHost Start()
    {
        PlainHost host = PlainHost.Start(ContentFolder.FindRepositoryFolder("tests/Logic.Tests/Fixtures/sample"));
        AbilityRows.AddTo(DB.Instance);
        UnitRows.AddTo(DB.Instance);
        Projectiles.ProjectileRows.AddTo(DB.Instance);
        States.AimingHerald.AddTo(DB.Instance);
        ConditionRows.AddTo(DB.Instance);
        SkillRows.AddTo(DB.Instance);
        return host;
    }
}
