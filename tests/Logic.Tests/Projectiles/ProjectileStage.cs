using System.Collections.Generic;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests.Projectiles;

/// <summary>
/// A Blue shooter with three Red buildings in front of it. Notes each hit as "step:unit". Steps are counted from the first shot.
/// </summary>
internal sealed class ProjectileStage : TestBattle
{
    private readonly List<(Unit Unit, string Name)> names = [];
    private readonly List<string> events = [];
    private int launchFrame = -1;

    public ProjectileStage(int shooterUnitId = AbilityRows.Post)
    {
        Shooter = Put(enumTeam.Blue, shooterUnitId, 0f, -4f);
        Near = Name("near", Put(enumTeam.Red, AbilityRows.Post, 0f, 0.2f));
        Far = Name("far", Put(enumTeam.Red, AbilityRows.Post, 0f, 3f));
        Side = Name("side", Put(enumTeam.Red, AbilityRows.Post, 3f, 0.2f));
        Name("shooter", Shooter);
        Step();
        Main.Trigger_.UnitEvent_.onDamaged += unit =>
            events.Add($"{Main.Simulator_.CurrentFrameCount - launchFrame}:{names.Find(entry => entry.Unit == unit).Name}");
    }

    public Unit Shooter { get; }

    public Unit Near { get; }

    public Unit Far { get; }

    public Unit Side { get; }

    public List<Projectile> Flying => Main.ProjectileManager_.ListProjectile;

    public Projectile Fire(SignalProjectile signal, Entity? target, SkillProperty? skill = null)
    {
        skill ??= signal.hitType == enumProjectileHitType.DestroyHitTarget ? ProjectileRows.Arrow : ProjectileRows.Splash;
        if (launchFrame < 0)
            launchFrame = Main.Simulator_.CurrentFrameCount;
        Vector3 aim = target?.Position ?? Vector3.zero;
        return signal.isChainMultiCheck
            ? Main.ProjectileManager_.CreateProjectile<ChainProjectile>(Shooter, target, aim, signal, skill, null)
            : Main.ProjectileManager_.CreateProjectile<Projectile>(Shooter, target, aim, signal, skill, null);
    }

    /// <summary>
    /// Steps until no projectile is in the air, at most 200 times. Returns all hits and the end of the last projectile, for example
    /// "10:near 10:over".
    /// </summary>
    public string Fly()
    {
        bool isOver = StepUntil(() => Flying.Count == 0, 200);
        return string.Join(" ", [.. events, isOver ? $"{Main.Simulator_.CurrentFrameCount - 1 - launchFrame}:over" : "flies on"]);
    }

    private Unit Name(string name, Unit unit)
    {
        names.Add((unit, name));
        return unit;
    }
}
