using Gantry;
using K.Logic;
using RuneClash.Battle;

namespace RuneClash.Tests.View;

/// <summary>The figures of all cards, including the skins of Heralds.</summary>
public sealed class DeedTests : ScreenTest
{
    /// <summary>
    /// Largest allowed difference in height between the first two frames of a figure, and largest allowed distance between a new shot and
    /// the hand that it leaves.
    /// </summary>
    private const float LongestStep = 1;

    /// <summary>Frames of a second.</summary>
    private const int Second = 30;

    private readonly List<string> wrong = [];
    private readonly HashSet<ProjectileActor> flying = [];
    private readonly Dictionary<UnitActor, float> firstSeen = [];

    /// <summary>Puts each unit near an enemy, lets Heralds use their skill, turns the unit into a hen for a second, and kills it.</summary>
    [Theory]
    [InlineData(enumTeam.Blue, enumTeam.Red)]
    [InlineData(enumTeam.Red, enumTeam.Blue)]
    public void Every_figure_shows_all_its_actions_and_leaves_nothing_behind(enumTeam side, enumTeam other)
    {
        float home = side == enumTeam.Blue ? -5 : 5;
        // The unit of a card has the id CARD_ID * 100 + 1. Cards without a unit are left out.
        foreach (
            UnitProperty row in DB
                .Instance.CardTable.Values.Select(static card => DB.Instance.FindUnitProperty(card.CARD_ID * 100 + 1))
                .OfType<UnitProperty>()
                .ToArray()
        )
        {
            UnitStage stage = UnitStage.Open(hasTowers: true);
            Unit unit = UnitStage.Add(row, side, 0, home);
            Unit hen = UnitStage.Add("glass-hen", other, 0, 0);
            hen.Status.SetHP(90000, 90000);
            Watch(3 * Second);
            if (unit.IsHerald)
                PreviewBehaviorTree.OnHrSkillReserve(unit, hen.Position.x, hen.Position.z);
            Watch(2 * Second);
            UnitStage.Match.UnitManager_.TransformUnitToUnitByOtherUnit(hen, unit, hen.UnitId, duration: 1);
            Watch(2 * Second);
            // strike four times, because some units leave another unit behind when they die, and some revive
            for (int i = 0; i < 4; i++)
            {
                foreach (Unit one in UnitStage.Match.UnitManager_.UnitList.Where(static one => !one.IsDead && !IsTower(one)).ToArray())
                    one.OnHit(enumAbility.ATTACK_DAMAGE, enumRangeType.SHORT_RANGE, hen, 1000000);
                Watch(2 * Second);
            }
            wrong.AddRange(
                Engine
                    .FindAll<UnitActor>()
                    .Where(static view => !IsTower(view.Unit!))
                    .Select(view => $"{view.Obj.Name} stays after {row.MODEL}")
            );
            wrong.AddRange(
                Engine
                    .FindAll<FX>()
                    .Where(static effect => effect.Alive())
                    .Select(effect => $"{effect.Obj.Name} burns on after {row.MODEL}")
            );
            Engine.DestroyNow(stage.Obj);
        }
        Assert.Empty(wrong.Distinct());
        Assert.Empty(Complaints);
    }

    private static bool IsTower(Unit unit) => unit.UnitProp.UNIT_TYPE == enumUnitType.TOWER;

    private void Watch(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            Steps(1);
            List<UnitActor> views = Engine.FindAll<UnitActor>();
            views.ForEach(Look);
            foreach (UnitActor gone in firstSeen.Keys.Except(views).ToArray())
                firstSeen.Remove(gone);
            List<ProjectileActor> shots = Engine.FindAll<ProjectileActor>();
            foreach (ProjectileActor shot in shots)
                if (
                    flying.Add(shot)
                    && shot.Projectile_?.Owner.GetActor()?.GetNode("hand", null) is { } hand
                    && Vec3.Distance(hand.Position, shot.Transform.Position) > LongestStep
                )
                    wrong.Add($"{shot.Obj.Name} begins beside the hand");
            flying.IntersectWith(shots);
        }
    }

    private void Look(UnitActor view)
    {
        if (
            view.Unit?.AniCtrl is UnitAnimationControllerForGantry animation
            && animation.SignalController_.GetAction(animation.CurrentPlayingActionName)?.GetAniName() is { } clip
            && animation.CurrentPlayingAniState?.Name != clip
        )
            wrong.Add($"{view.Obj.Name} has no clip {clip}");
        float height = view.GetNode("body").Position.Y;
        if (firstSeen.TryAdd(view, height) || float.IsNaN(firstSeen[view]))
            return;
        if (MathF.Abs(height - firstSeen[view]) > LongestStep)
            wrong.Add($"{view.Obj.Name} is seen somewhere else for a frame");
        firstSeen[view] = float.NaN;
    }
}
