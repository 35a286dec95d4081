/*
 * Turns the scene of a battle into lines of text with a count for each, so that two moments can be
 * compared without knowing their objects. Take walks down from the roots, one Tell describes an
 * object and its children, the other its components, and both add to the same dictionary through
 * Put. Values are rounded, and positions that an animation may change are left out, so that only
 * lasting differences show in Compare.
 */
using System.Globalization;
using Gantry;
using RuneClash.Battle;
using Trellis;

namespace RuneClash.Tests.Moments;

/// <summary>
/// Describes what is on the screen of a battle, line by line: each visible object, with the values that a layout could set. This class
/// needs no change when the game gets a new mark or gauge.
/// </summary>
internal static class BattlePicture
{
    private static readonly int[] Looks = [.. new[] { "_GrayColor", "_Cutout" }.Select(Material.PropertyId)];
    private static readonly int Ramp = Material.PropertyId("_RampTex");

    public static Dictionary<string, int> Take()
    {
        Dictionary<string, int> lines = [];
        foreach (SceneObject root in Engine.Roots)
            Tell(root, root.Name, false, lines);
        return lines;
    }

    /// <returns>The lines that one of two pictures has more often than the other.</returns>
    public static IEnumerable<string> Compare(Dictionary<string, int> one, Dictionary<string, int> other) =>
        one
            .Keys.Union(other.Keys)
            .Where(line => one.GetValueOrDefault(line) != other.GetValueOrDefault(line))
            .Order(StringComparer.Ordinal)
            .Select(line => $"{line} [{one.GetValueOrDefault(line)}, not {other.GetValueOrDefault(line)}]");

    /// <param name="moves">
    /// Whether clips or tweens may move one of the parents of this object. Its position can then differ at every moment.
    /// </param>
    private static void Tell(SceneObject obj, string path, bool moves, Dictionary<string, int> lines)
    {
        // An inactive object hides its children too, so the whole branch is skipped.
        if (!obj.Active)
            return;
        Transform place = obj.Transform;
        // Covers the object itself and is handed down to its children. A ClipPlayer counts even
        // when disabled, a Tweener only while enabled.
        moves |= obj.Components.Any(static part => part is ClipPlayer || (part is Tweener && part.Enabled));
        // A widget with alpha 0 gets no lines of its own, but its children are still visited
        // below.
        if (obj.Get<UIWidget>() is not { alpha: 0 })
        {
            foreach (Component part in obj.Components.Where(static part => part.Enabled))
                Tell(part, path, moves, lines);
            if (!moves && obj.Components.Count > 0 && place.LocalScale != Vec3.One)
                Put(lines, $"{path} is {place.LocalScale.X:0.0} {place.LocalScale.Y:0.0} large");
            // Objects under a HUDRoot are left out here.
            if (!moves && obj.Get<UIWidget>() != null && obj.Above<HUDRoot>() == null)
                Put(lines, $"{path} lies at {place.LocalPosition.X:0} {place.LocalPosition.Y:0}");
        }
        // Siblings of the same name share a path, so their equal lines are told apart only by the
        // count.
        for (int i = 0; i < place.Count; i++)
            Tell(place[i].Obj, path + "/" + place[i].Obj.Name, moves, lines);
    }

    private static void Tell(Component part, string path, bool moves, Dictionary<string, int> lines)
    {
        // Of the sounds, only loops that are playing are described. A sound played once would
        // depend on the exact moment.
        if (part is SoundSource { IsPlaying: false } or SoundSource { Loop: false })
            return;
        string own = $"{path}:{part.GetType().Name}";
        Put(lines, own);
        if (part is ClipPlayer player)
        {
            foreach (ClipState state in player.States.Where(static state => state.Enabled))
                Put(lines, $"{own} plays {state.Name}");
            // The members of a ClipPlayer are not listed, only the names of its enabled clips.
            return;
        }
        if (part is UnitActor view)
            Put(lines, $"{own} {Say(view.FinallyScale)} large, {Say(view.MaterialCtrl.Alpha)} clear");
        foreach (Material material in (part as Drawable)?.Materials ?? [])
            Put(
                lines,
                $"{own} drawn {material.Shader?.Name} {material.MainTexture?.Name} {material.GetTexture(Ramp)?.Name} "
                    + $"{string.Join(' ', Looks.Select(look => Say(material.GetFloat(look))))}"
            );
        // Under an animation, alpha and color may differ at each moment and are skipped. So are
        // values that Say can't express.
        foreach (Member member in ScreenPicture.MembersOf(part.GetType()))
            if (!(moves && member.Name is "alpha" or "color") && Say(member.Get(part)) is { } value)
                Put(lines, $"{own}.{member.Name} = {value}");
    }

    /// <summary>
    /// A line not seen before counts as 0. Two equal marks in one picture and one in the other thus
    /// give "[2, not 1]" in Compare.
    /// </summary>
    private static void Put(Dictionary<string, int> lines, string line) => lines[line] = lines.GetValueOrDefault(line) + 1;

    /// <summary>
    /// Null means that the value gets no line, as for unknown types and destroyed assets. Numbers
    /// keep one decimal, so 0.52 and 0.54 both become "0.5" and count as equal.
    /// </summary>
    private static string? Say(object? value) =>
        value switch
        {
            string text => text,
            float number => number.ToString("0.0", CultureInfo.InvariantCulture),
            Vec2 two => $"{Say(two.X)} {Say(two.Y)}",
            Vec3 three => $"{Say(three.X)} {Say(three.Y)} {Say(three.Z)}",
            Color color => $"{Say(color.R)} {Say(color.G)} {Say(color.B)} {Say(color.A)}",
            Asset asset => asset.IsAlive() ? asset.Name : null,
            bool or int or Enum => Convert.ToString(value, CultureInfo.InvariantCulture),
            _ => null,
        };
}
