using System.Numerics;

namespace Gantry;

/// <summary>
/// Sets a member of one object from a track of a clip. Numbers, vectors and colours change smoothly between keys, all other values at the
/// keys.
/// </summary>
internal abstract class MemberDrive
{
    public abstract void Apply(float time);

    /// <exception cref="DocError">There is no such member, or a value doesn't fit it.</exception>
    public static MemberDrive Make(MemberTrack track, SceneObject obj)
    {
        if (track.Target == "active")
            return new Steps(obj, track.Keys, typeof(bool), value => obj.SetActive((bool)value!));

        string[] names = track.Target.Split('.');
        Component component =
            obj.Components.FirstOrDefault(own => own.GetType().Name == names[0])
            ?? throw new DocError(
                $"\"{obj.Path}\" has no {names[0]}{Nearest.Hint(names[0], obj.Components.Select(own => own.GetType().Name))}"
            );
        Member member =
            names.Length == 2 && Member.Find(component.Members, names[1]) is { } found
                ? found
                : throw new DocError($"{names[0]} has no such member{Nearest.Hint(names[^1], component.Members.Select(own => own.Name))}");

        Type type = member.Shape.Type;
        if (Setter(member, component, type) is { } set)
            return new Glide(component, Curves(track.Keys, type), set);
        if (member.Shape.Form != Shape.Kind.Plain)
            throw new DocError($"clips can't change a {type.Name}.");
        return new Steps(component, track.Keys, type, value => member.Set(component, value));
    }

    /// <exception cref="DocError">There is no such object or member below the <see cref="ClipPlayer"/>, or a value doesn't fit.</exception>
    public static void Check(MemberTrack track, Transform player)
    {
        Transform at = (track.Path == "" ? player : player.Find(track.Path)) ?? throw new DocError($"nothing stands at \"{track.Path}\".");
        if (track.Target is "pos" or "rot" or "scale")
            Curves(track.Keys, typeof(Vec3));
        else
            Make(track, at.Obj);
    }

    /// <summary>One curve for each number in the value, such as three for a <see cref="Vec3"/>.</summary>
    public static KeyCurve[] Curves(DocNode keys, Type type)
    {
        int parts =
            type == typeof(Vec2) ? 2
            : type == typeof(Vec3) ? 3
            : type == typeof(Vec4) || type == typeof(Color) ? 4
            : 1;
        KeyCurve[] curves = new KeyCurve[parts];
        for (int part = 0; part < parts; part++)
        {
            DocNode one = new(System.Text.Json.JsonTokenType.StartArray, keys.Line);
            foreach (DocNode key in keys.Items)
                one.Items.Add(Part(key, part, type));
            curves[part] = DocValues.Curve(one);
        }
        return curves;
    }

    /// <summary>
    /// Takes one number of the value out of a key, for the curve of this number. A key is [time, value] or [time, value, in, out]. The
    /// slopes "in" and "out" are lists with a slope for each number, or one slope for all.
    /// </summary>
    private static DocNode Part(DocNode key, int part, Type type)
    {
        DocNode own = new(key.Type, key.Line);
        own.Items.Add(key.Items[0]);
        Vec4 value = DocValues.Plain(key.Items[1], type) switch
        {
            Vec2 flat => new(flat, 0, 0),
            Vec3 deep => new(deep, 0),
            Vec4 all => all,
            Color color => new(color.R, color.G, color.B, color.A),
            object number => new(Convert.ToSingle(number, System.Globalization.CultureInfo.InvariantCulture)),
        };
        own.Items.Add(DocNode.Number(value[part], key.Line));
        for (int i = 2; i < key.Items.Count; i++)
            own.Items.Add(key.Items[i].IsList && part < key.Items[i].Items.Count ? key.Items[i].Items[part] : key.Items[i]);
        return own;
    }

    private static Action<Vec4>? Setter(Member member, Component owner, Type type)
    {
        if (type == typeof(float))
            return Wrap(member.SetterFor<float>(owner), static value => value.X);
        if (type == typeof(double))
            return Wrap(member.SetterFor<double>(owner), static value => value.X);
        if (type == typeof(int))
            return Wrap(member.SetterFor<int>(owner), static value => (int)MathF.Round(value.X));
        if (type == typeof(Vec2))
            return Wrap(member.SetterFor<Vec2>(owner), static value => value.AsVector2());
        if (type == typeof(Vec3))
            return Wrap(member.SetterFor<Vec3>(owner), static value => value.AsVector3());
        if (type == typeof(Vec4))
            return member.SetterFor<Vec4>(owner);
        if (type == typeof(Color))
            return Wrap(member.SetterFor<Color>(owner), static value => new Color(value.X, value.Y, value.Z, value.W));
        return null;
    }

    private static Action<Vec4> Wrap<T>(Action<T> set, Func<Vec4, T> convert) => value => set(convert(value));

    private sealed class Glide(Component owner, KeyCurve[] parts, Action<Vec4> set) : MemberDrive
    {
        public override void Apply(float time)
        {
            if (owner.Dead)
                return;
            Vec4 value = default;
            for (int i = 0; i < parts.Length; i++)
                value[i] = parts[i].At(time);
            set(value);
        }
    }

    private sealed class Steps : MemberDrive
    {
        private readonly EngineObject owner;
        private readonly (float Time, object? Value)[] keys;
        private readonly Action<object?> set;
        private int last = -1;

        public Steps(EngineObject owner, DocNode keys, Type type, Action<object?> set)
        {
            this.owner = owner;
            this.set = set;
            this.keys = [.. keys.Items.Select(key => (DocValues.Number(key.Items[0]), (object?)DocValues.Plain(key.Items[1], type)))];
        }

        public override void Apply(float time)
        {
            if (owner.Dead || keys.Length == 0)
                return;
            int at = 0;
            while (at + 1 < keys.Length && keys[at + 1].Time <= time)
                at++;
            // The first value is set in every frame until the second key, so that it is also set when the clip starts again. Each later
            // value is set once, when its key is reached.
            if (at == last && at > 0)
                return;
            last = at;
            set(keys[at].Value);
        }
    }
}
