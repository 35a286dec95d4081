using Gantry;

namespace Trellis;

/// <summary>Draws the caret and the selection of a text field over its label.</summary>
internal sealed class CaretMark : ColorBox
{
    private const float Thickness = 2.5f;

    private static readonly Color Ink = Color.From255(0x2b, 0x17, 0x10);
    private static readonly Color Marked = Color.From255(0x1f, 0x91, 0x8c, 90);

    private readonly List<Vec4> boxes = [];
    private Vec4 caret;
    private bool isLit = true;

    public bool IsLit
    {
        get => isLit;
        set
        {
            if (value == isLit)
                return;
            isLit = value;
            Redraw();
        }
    }

    /// <summary>
    /// Returns the mark of a label. Creates one only if the label has none, because a copied text field already contains a copy of the
    /// mark.
    /// </summary>
    public static CaretMark Below(UILabel label)
    {
        SceneObject obj = label.Transform.Find("caret")?.Obj ?? Engine.New("caret", label.Transform);
        CaretMark mark = obj.Get<CaretMark>() ?? obj.Add<CaretMark>();
        mark.mExceptBound = true;
        return mark;
    }

    public void Show(UILabel label, int from, int to, int caretIndex)
    {
        depth = label.depth + 1;
        float up = label.fontSize * 0.85f;
        float down = label.fontSize * 0.25f;
        Vec2 place = label.PlaceOf(caretIndex);
        caret = new(place.X + Thickness / 2, place.Y - down, Thickness, up + down);
        boxes.Clear();
        float rightEdge = label.drawingDimensions.Z;
        for (int i = int.Max(from, 0); i < to && label.LineOf(i) < label.SeenLines; i++)
        {
            Vec2 start = label.PlaceOf(i);
            Vec2 end = label.PlaceOf(i + 1);
            // The last character of a line gets a fixed width, because the next one is on another line.
            float width = MathF.Min(end.Y == start.Y ? end.X - start.X : label.fontSize * 0.3f, rightEdge - start.X);
            // A selection can go on beyond the visible part of the text.
            if (width > 0)
                boxes.Add(new(start.X, start.Y - down, width, up + down));
        }
        isLit = true;
        Redraw();
    }

    protected override void OnFill(List<Vec3> vertices, List<Vec2> uvs, List<Color> colors)
    {
        foreach (Vec4 box in boxes)
            Add(box, Marked, vertices, uvs, colors);
        if (isLit)
            Add(caret, Ink, vertices, uvs, colors);
    }
}
