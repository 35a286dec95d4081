/*
 * Prints a text trace of a scene, one console line per shown unit and frame. BehaviourCommand
 * hands Print to Scene.Watch as a callback. Print relies on the stage having just recorded the
 * frame, because it takes the last moment of each track as the present one.
 */
using System.Globalization;
using K;
using Spectre.Console;

namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>Prints what units do in one frame of a scene.</summary>
internal static class SceneTrace
{
    /// <param name="unitNumber">The entity id of the only unit to print. null = all but towers.</param>
    public static void Print(SceneStage stage, int? unitNumber)
    {
        foreach (UnitTrack track in stage.Tracks)
        {
            Unit unit = track.Unit;
            bool isShown = unitNumber == null ? unit.UnitProp.UNIT_TYPE != enumUnitType.TOWER : unit.EntityId == unitNumber;
            // A unit that is dead or has left the board has no living moment for this frame and is
            // skipped, so its last moment isn't printed again.
            if (isShown && track.IsAliveAt(stage.Frame))
                AnsiConsole.WriteLine(Line(stage, unit, track.Moments[^1]));
        }
    }

    private static string Line(SceneStage stage, Unit unit, Moment moment)
    {
        Vector3 place = stage.SeenFromSide(moment.Position);
        List<enumAbility> effects = [];
        unit.BuffCtrl.Callback_ActiveBuff(buff => effects.Add(buff.AbilityType));
        // Place, direction, hit points and state come from the recorded moment, but skill, target
        // and effects from the live unit. Skill 0 means that none is in use.
        return string.Create(
            CultureInfo.InvariantCulture,
            $"{stage.Frame / (float)GameConfig.FramesPerSecond, 5:0.00} {unit.Team, -4} {NameOf(unit), -24} "
                + $"at {place.x, 5:0.00} {place.z, 6:0.00} looks {moment.Direction, 4:0}° {moment.Hp, 5} HP {moment.State, -12} "
                + $"skill {(unit.IsUsingSkill() ? unit.SkillCtrl.CurrentUsingSkill!.skillProp.SKILL_ID : 0), -6} "
                + $"target {(unit.targetCtrl.TargetUnit_ is { } target ? NameOf(target) : "–"), -24} {string.Join(' ', effects)}"
        );
    }

    private static string NameOf(Unit unit) => $"{unit.EntityId} {unit.UnitProp.MODEL}";
}
