/*
 * Converts document nodes to values, led by the Shape of the member they are for. Fill looks up
 * the member for each key and sets it to what Read returns; Read chooses by the shape's form, and
 * Record and Items lead back to Fill and Read for nested values. A value that doesn't fit throws a
 * DocError, which Document.Try turns into a report, so the remaining values are still read.
 * References and handlers go back to the document and look up its ids, so components must be
 * filled after the whole tree is built.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Gantry;

/// <summary>Converts values of a document to the types of the members that they are for.</summary>
internal sealed class DocValues(Document document)
{
    /// <summary>
    /// A null resets a value type to its default, so an int member becomes 0, while an int? or a
    /// reference becomes null. For data assets, which stand in no tree, at is null.
    /// </summary>
    public object? Read(DocNode node, Shape shape, SceneObject? at)
    {
        if (node.IsNull)
            return shape.Type.IsValueType ? Activator.CreateInstance(shape.Type) : null;
        return shape.Form switch
        {
            Shape.Kind.Plain => Plain(node, Nullable.GetUnderlyingType(shape.Type) ?? shape.Type),
            Shape.Kind.Asset => ReadAsset(node, shape.Type, at),
            Shape.Kind.Thing => document.Refer(node, shape.Type, at),
            Shape.Kind.Handlers => document.Bind(node, at!),
            Shape.Kind.Record => Record(node, shape, at),
            _ => Items(node, shape, at),
        };
    }

    /// <summary>Sets the members that the document names. Reports those that don't exist and values that don't fit.</summary>
    public void Fill(object owner, DocNode node, Member[] members, SceneObject? at)
    {
        // Members that the document leaves out keep what they have, which lets "change" alter
        // single values of an inserted template. A key that stands twice is set twice, so the
        // later one wins.
        foreach ((string key, DocNode value) in node.Members)
        {
            // Members of the class come first, so "enabled" reaches the component's switch if no
            // member has that name.
            if (Member.Find(members, key) is { } member)
                document.Try(value, at, () => member.Set(owner, Read(value, member.Shape, at)));
            else if (key == "enabled" && owner is Component component)
                document.Try(value, at, () => component.Enabled = (bool)Plain(value, typeof(bool)));
            else
                document.Complain(
                    value,
                    at,
                    $"{owner.GetType().Name} has no member \"{key}\"{Nearest.Hint(key, Array.ConvertAll(members, own => own.Name))}"
                );
        }
    }

    /// <summary>
    /// JSON has no literal for NaN, so the text "NaN" is let through. Other texts are refused, even
    /// "1".
    /// </summary>
    public static float Number(DocNode node) =>
        node.IsNumber || node.IsText && node.Text == "NaN"
            ? float.Parse(node.Text, CultureInfo.InvariantCulture)
            : throw new DocError($"{node} is no number.");

    /// <summary>Reads a list of numbers. Missing ones at its end are taken from <paramref name="otherwise"/>.</summary>
    public static Vec4 Numbers(DocNode node, Vec4 otherwise, int most)
    {
        if (!node.IsList || node.Items.Count > most)
            throw new DocError($"{node} is no list of up to {most} numbers.");
        // A scale of [2] becomes (2, 1, 1) because Document passes ones for it; a position of [2]
        // becomes (2, 0, 0).
        for (int i = 0; i < node.Items.Count; i++)
            otherwise[i] = Number(node.Items[i]);
        return otherwise;
    }

    public static object Plain(DocNode node, Type type)
    {
        if (type == typeof(string))
            return node.IsText ? node.Text : throw new DocError($"{node} is no text.");
        if (type == typeof(bool))
            return node.Type switch
            {
                System.Text.Json.JsonTokenType.True => true,
                System.Text.Json.JsonTokenType.False => false,
                _ => throw new DocError($"{node} is neither true nor false."),
            };
        if (type.IsEnum)
        {
            // The number needs no named value, so combined flags can be written as 3 for 1 | 2.
            // Reading it as a long rejects fractions.
            if (node.IsNumber)
                return Enum.ToObject(type, Convert.ToInt64(Plain(node, typeof(long))));
            if (node.IsText && Enum.TryParse(type, node.Text, true, out object? value))
                return value;
            string[] names = Enum.GetNames(type);
            string hint = Nearest.Hint(node.Text, names);
            if (hint == "")
                hint = $"; there are {string.Join(", ", names)}";
            throw new DocError($"{node} is no {type.Name}{hint}");
        }
        if (type == typeof(Color))
            return ReadColor(node);
        if (type == typeof(Vec2))
            return Numbers(node, default, 2).AsVector2();
        if (type == typeof(Vec3))
            return Numbers(node, default, 3).AsVector3();
        if (type == typeof(Vec4))
            return Numbers(node, default, 4);
        if (type == typeof(Quat))
            return Turns.FromEuler(Numbers(node, default, 3).AsVector3());
        if (type == typeof(Area))
        {
            Vec4 sides = Numbers(node, default, 4);
            return new Area(sides.X, sides.Y, sides.Z, sides.W);
        }
        if (type == typeof(float) || type == typeof(double))
            return Convert.ChangeType(Number(node), type, CultureInfo.InvariantCulture);
        if (type == typeof(char) && node.IsText && node.Text.Length == 1)
            return node.Text[0];
        // 1.0 is a whole number too.
        if (
            !node.IsNumber
            || !decimal.TryParse(node.Text, NumberStyles.Float, CultureInfo.InvariantCulture, out decimal whole)
            || whole != decimal.Truncate(whole)
        )
            throw new DocError($"{node} is no whole number.");
        try
        {
            // A decimal holds the whole range of long and ulong exactly, which a float doesn't.
            // ChangeType checks the range: 1e3 fits an int as 1000, but 300 overflows a byte.
            return Convert.ChangeType(whole, type, CultureInfo.InvariantCulture);
        }
        catch (OverflowException)
        {
            throw new DocError($"{node} is too large for {type.Name}.");
        }
    }

    public static KeyCurve Curve(DocNode node)
    {
        if (!node.IsList)
            throw new DocError($"{node} is no list of keys.");
        CurveKey[] keys = new CurveKey[node.Items.Count];
        bool[] straight = new bool[keys.Length];
        for (int i = 0; i < keys.Length; i++)
        {
            if (node.Items[i].Items.Count is not (2 or 4))
                throw new DocError("A key is [time, value] or [time, value, in, out].");
            Vec4 key = Numbers(node.Items[i], default, 4);
            keys[i] = new(key.X, key.Y, key.Z, key.W);
            straight[i] = node.Items[i].Items.Count == 2;
        }
        // Slopes need the next key too, so they wait until the keys are read. For [0, 0], [2, 4],
        // [3, 4] the middle key gets In = 4 / 2 = 2 and Out = 0 / 1 = 0. Where there is no
        // neighbour, before the first key and after the last, the slope stays 0.
        for (int i = 0; i < keys.Length; i++)
        {
            if (!straight[i])
                continue;
            // Keys without slopes get those of straight lines to their neighbours.
            if (i > 0)
                keys[i].In = Slope(keys[i - 1], keys[i]);
            if (i + 1 < keys.Length)
                keys[i].Out = Slope(keys[i], keys[i + 1]);
        }
        return new(keys);
    }

    /// <summary>
    /// Keys at the same time or in falling order give 0, which avoids a division by zero.
    /// </summary>
    private static float Slope(CurveKey from, CurveKey to) => to.Time > from.Time ? (to.Value - from.Value) / (to.Time - from.Time) : 0;

    private static Color ReadColor(DocNode node)
    {
        if (
            node.IsText
            && node.Text.Length is 6 or 8
            && uint.TryParse(node.Text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint hex)
        )
        {
            // Six digits lack alpha and get 255: "ff8000" becomes ff8000ff, which is split into
            // 255, 128, 0 and 255.
            if (node.Text.Length == 6)
                hex = (hex << 8) | 0xff;
            return Color.From255((int)(hex >> 24), (int)(hex >> 16) & 255, (int)(hex >> 8) & 255, (int)hex & 255);
        }
        throw new DocError($"{node} is no colour: write \"rrggbb\" or \"rrggbbaa\".");
    }

    private object? ReadAsset(DocNode node, Type type, SceneObject? at)
    {
        if (node.IsText && node.Text.StartsWith('@'))
        {
            string path = node.Text[1..];
            if (Assets.Load(type, path, true) is { } asset)
                return asset;
            // The content tool checks documents with empty files instead of sounds, pictures and models. These can't be loaded, they only
            // have to exist.
            if (Document.Faults == null || !Assets.Exists(path))
                document.Complain(node, at, $"there is no {type.Name} \"{path}\"{Document.HintAsset(path)}");
            // The fault is reported above instead of thrown, so the member is still set, to what
            // StandInFor returns.
            return Assets.StandInFor(type);
        }
        // Curves and clips may be written out in the document itself; other assets need a path.
        if (type == typeof(KeyCurve))
            return Curve(node);
        if (type == typeof(Clip) && node.IsObject)
        {
            Clip clip = ClipReader.Read(node);
            document.Judge(clip, node, at);
            return clip;
        }
        throw new DocError($"{node} is no {type.Name}: write \"@path\".");
    }

    private object Record(DocNode node, Shape shape, SceneObject? at)
    {
        if (!node.IsObject)
            throw new DocError($"{node} is no {shape.Type.Name}.");
        // A struct is boxed here. Fill has to write into this same box, because values set on a
        // copy would be lost.
        object record = Activator.CreateInstance(Nullable.GetUnderlyingType(shape.Type) ?? shape.Type)!;
        Fill(record, node, shape.Members, at);
        return record;
    }

    private object Items(DocNode node, Shape shape, SceneObject? at)
    {
        if (!node.IsList)
            throw new DocError($"{node} is no list.");
        Shape element = shape.Element!;
        // Lists are gathered in an array too, since adding entries directly would close the gap of
        // a failed one. For ints, [1, "x", 3] gives 1, 0, 3 and one fault.
        Array items = Array.CreateInstance(element.Type, node.Items.Count);
        for (int i = 0; i < items.Length; i++)
        {
            int place = i;
            // An entry that can't be read leaves a gap, because the others must keep their indexes.
            document.Try(node.Items[i], at, () => items.SetValue(Read(node.Items[place], element, at), place));
        }
        if (shape.Form == Shape.Kind.Array)
            return items;
        IList list = (IList)Activator.CreateInstance(shape.Type)!;
        foreach (object? item in items)
            list.Add(item);
        return list;
    }
}

/// <summary>A value of a document doesn't fit. <see cref="Document.Try"/> adds the position to the message.</summary>
internal sealed class DocError(string message) : Exception(message);
