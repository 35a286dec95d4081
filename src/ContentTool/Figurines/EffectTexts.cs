using System.Text.Json;
using Gantry;
using Gantry.Drawing;
using SkiaSharp;

namespace RuneClash.ContentTool.Figurines;

/// <summary>Reads the text of all effects. Every effect exists in each colour, and all sprites share one texture.</summary>
internal sealed class EffectTexts
{
    /// <summary>
    /// Only the visible part of a sprite is drawn. If that part is a ring, it is drawn wider by this number of pixels on both sides,
    /// because linear filtering spreads its edges a little.
    /// </summary>
    private const int Softness = 2;

    private readonly string file;
    private readonly JsonElement root;
    private readonly Dictionary<string, int> cells = [];
    private readonly Lazy<(Vec4 Filled, Vec2 Ring)[]> forms;

    public EffectTexts(string file)
    {
        this.file = file;
        root = JsonText.Read(file);
        foreach (JsonProperty sprite in root.Need("sprites").EnumerateObject())
            cells[sprite.Name] = cells.Count;
        forms = new(FindForms);
        All =
        [
            .. from effect in root.Need("effects").EnumerateObject()
            from colour in root.Need("colours").EnumerateObject()
            select (effect.Name, colour.Name),
        ];
        if (cells.Count > Effect.SheetCells * Effect.SheetCells)
            throw new ContentFault(file, $"{cells.Count} sprites; the picture has room for {Effect.SheetCells * Effect.SheetCells}");
    }

    public IReadOnlyList<(string Effect, string Colour)> All { get; }

    /// <summary>
    /// The qualities for which an effect has layers of its own. "" is for layers that are always drawn, "middle" and "high" are for those
    /// that are added at higher qualities.
    /// </summary>
    public IEnumerable<string> PartsOf(string name) =>
        Guard(
            name,
            text => text.Need("layers").EnumerateArray().Select(static layer => layer.Text("quality", "")).Distinct().Order().ToArray()
        );

    /// <param name="quality">One of <see cref="PartsOf"/>.</param>
    public Effect Bake(string name, string colour, string quality = "") =>
        Guard(name, text => Read(text, root.Need("colours").Need(colour), quality));

    /// <summary>Reads from the text of an effect. A fault in it is reported with the effect's name.</summary>
    private T Guard<T>(string name, Func<JsonElement, T> read) =>
        JsonText.Guard(file, () => read(root.Need("effects").Need(name)), $"effect '{name}'");

    private Effect Read(JsonElement text, JsonElement colours, string quality)
    {
        float life = text.Number("life", 1);
        JsonElement[] layers = text.Need("layers")
            .EnumerateArray()
            .Where(layer => layer.OneOf("quality", "", "middle", "high") == quality)
            .ToArray();
        return new Effect
        {
            Life = life,
            Loops = text.Flag("loop"),
            Layers = Array.ConvertAll(layers, l => ReadLayer(l, colours, life)),
            Paints = Array.ConvertAll(layers, l => ReadPaints(l, colours)),
        };
    }

    private EffectLayer ReadLayer(JsonElement layer, JsonElement colours, float life)
    {
        string sprite = layer.Text("sprite", "glow");
        if (colours.TryGetProperty(sprite, out JsonElement own))
            sprite = own.GetString()!;
        if (!cells.TryGetValue(sprite, out int cell))
            throw new FormatException($"no sprite '{sprite}'{Nearest.Hint(sprite, cells.Keys)}");

        EffectTrait traits = EffectTrait.None;
        if (layer.OneOf("at", "chest", "ground") == "ground")
            traits |= EffectTrait.Ground;
        foreach (
            (string? key, EffectTrait trait) in (ReadOnlySpan<(string, EffectTrait)>)
                [
                    ("lie", EffectTrait.Lies),
                    ("steady", EffectTrait.Steady),
                    ("pop", EffectTrait.Pops),
                    ("head", EffectTrait.Head),
                    ("along", EffectTrait.Along),
                    ("still", EffectTrait.Still),
                ]
        )
            if (layer.Flag(key))
                traits |= trait;

        return new EffectLayer
        {
            Cell = cell,
            Count = layer.Whole("count", 1),
            Traits = traits,
            From = Enum.Parse<EffectShape>(layer.OneOf("from", "point", "ring", "disc", "ball"), ignoreCase: true),
            Emit = layer.Range("emit", 0),
            Life = layer.Range("life", life),
            Speed = layer.Range("speed", 0),
            Up = layer.Range("up", 0),
            Size = layer.Range("size", 1),
            Radius = layer.Number("radius", 0),
            Lift = layer.Number("lift", 0),
            Pull = layer.Number("pull", 0),
            Drag = layer.Number("drag", 0),
            Spin = layer.Number("spin", 0),
            Orbit = layer.Number("orbit", 0),
            Sway = layer.Number("sway", 0),
            Lean = layer.Number("lean", 0),
            Near = layer.Number("near", 0),
            Alpha = layer.Number("alpha", 1),
            Glow = layer.Number("glow", 0),
            Filled = forms.Value[cell].Filled,
            Ring = forms.Value[cell].Ring,
            Strip = layer.Number("strip", 0),
            Shift = layer.Vector("shift", Vec3.Zero),
        };
    }

    private static Vec3[] ReadPaints(JsonElement layer, JsonElement colours)
    {
        JsonElement paint = layer.Need("paint");
        if (paint.ValueKind == JsonValueKind.String)
            paint = colours.Need(paint.GetString()!);
        return paint.GetArrayLength() > 0
            ? paint.EnumerateArray().Select(hex => Palette.Hex(hex.GetString()!)).ToArray()
            : throw new FormatException("a layer has no colour");
    }

    /// <summary>The colour in which magic of this colour glows, as hexadecimal digits.</summary>
    public string GlowOf(string colour) => root.Need("colours").Need(colour).Need("glowing")[0].GetString()!;

    /// <summary>
    /// Draws the sheet of all sprites and its smaller copies. Without a graphics chip, small sprites are drawn from these copies.
    /// </summary>
    public SKBitmap PaintSprites()
    {
        const int side = Effect.SheetCells * Effect.SpriteSide;
        SKBitmap sheet = new(new SKImageInfo(side, (int)(side * Effect.SheetHeight), SKColorType.Rgba8888, SKAlphaType.Premul));
        sheet.Erase(SKColors.Transparent);
        using SKCanvas canvas = new(sheet);
        foreach (JsonProperty sprite in root.Need("sprites").EnumerateObject())
        {
            int cell = cells[sprite.Name];
            canvas.Save();
            canvas.Translate((cell % Effect.SheetCells + 0.5f) * Effect.SpriteSide, (cell / Effect.SheetCells + 0.5f) * Effect.SpriteSide);
            canvas.Scale(Effect.SpriteSide * 0.94f / 100);
            JsonText.Guard(file, () => PaintSprite(canvas, sprite.Value), $"sprite '{sprite.Name}'");
            canvas.Restore();
        }
        for (int smaller = 1; smaller <= Effect.SmallerSheets; smaller++)
        {
            using SKImage before = SKImage.FromBitmap(sheet);
            canvas.DrawImage(before, AreaOf(smaller - 1), AreaOf(smaller), new SKSamplingOptions(SKFilterMode.Linear));
        }
        return sheet;

        static SKRect AreaOf(int smaller)
        {
            Vec3 at = Effect.SheetAt(smaller) * side;
            return SKRect.Create(at.X, at.Y, at.Z, at.Z);
        }
    }

    /// <summary>
    /// Finds the visible area of each sprite, so that the empty rest need not be drawn. <c>Filled</c> is its rectangle. <c>Ring</c> is its
    /// inner and outer radius if it has a large hole in the middle, or else 0.
    /// </summary>
    private (Vec4 Filled, Vec2 Ring)[] FindForms()
    {
        const float half = Effect.SpriteSide / 2f;
        using SKBitmap sheet = PaintSprites();
        (Vec4 Filled, Vec2 Ring)[] found = new (Vec4 Filled, Vec2 Ring)[cells.Count];
        for (int cell = 0; cell < found.Length; cell++)
        {
            float inner = half;
            float outer = 0;
            float left = half;
            float right = -half;
            float bottom = half;
            float top = -half;
            for (int y = 0; y < Effect.SpriteSide; y++)
            for (int x = 0; x < Effect.SpriteSide; x++)
            {
                int sheetX = cell % Effect.SheetCells * Effect.SpriteSide + x;
                int sheetY = cell / Effect.SheetCells * Effect.SpriteSide + y;
                if (sheet.GetPixel(sheetX, sheetY).Alpha == 0)
                    continue;
                left = MathF.Min(left, x - half);
                right = MathF.Max(right, x + 1 - half);
                bottom = MathF.Min(bottom, half - y - 1);
                top = MathF.Max(top, half - y);
                float distance = new Vec2(x + 0.5f - half, y + 0.5f - half).Length();
                inner = MathF.Min(inner, distance);
                outer = MathF.Max(outer, distance);
            }
            Vec2 ring = inner > half / 2 ? new Vec2(inner - Softness, MathF.Min(outer + Softness, half)) / half : default;
            found[cell] = (new Vec4(left, bottom, right, top) / half, ring);
        }
        return found;
    }

    private static void PaintSprite(SKCanvas canvas, JsonElement sprite)
    {
        if (sprite.TryGetProperty("soft", out JsonElement stops))
            PaintSoft(canvas, stops);
        else
            PaintShapes(canvas, sprite);
    }

    private static void PaintSoft(SKCanvas canvas, JsonElement stops)
    {
        (float At, float Alpha)[] list = stops.EnumerateArray().Select(s => (At: s[0].GetSingle(), Alpha: s[1].GetSingle())).ToArray();
        using SKShader shader = SKShader.CreateRadialGradient(
            new SKPoint(0, 0),
            50,
            Array.ConvertAll(list, s => SKColors.White.WithAlpha((byte)(s.Alpha * 255))),
            Array.ConvertAll(list, s => s.At),
            SKShaderTileMode.Clamp
        );
        using SKPaint brush = new() { IsAntialias = true, Shader = shader };
        canvas.DrawCircle(0, 0, 50, brush);
    }

    /// <summary>
    /// Draws grey shapes, which the effect tints. A shape consists of a path, a shade of grey and an opacity. A sprite can also have a dark
    /// rim, which makes it visible on bright ground. The rim consists of a width and a shade of grey.
    /// </summary>
    private static void PaintShapes(SKCanvas canvas, JsonElement sprite)
    {
        static SKColor Grey(JsonElement value, float alpha)
        {
            byte grey = (byte)(value.GetSingle() * 255);
            return new SKColor(grey, grey, grey, (byte)(alpha * 255));
        }

        JsonElement[] shapes = sprite.Need("shapes").EnumerateArray().ToArray();
        if (sprite.TryGetProperty("rim", out JsonElement rim))
        {
            float width = rim[0].GetSingle();
            canvas.Scale(50 / (50 + width));
            using SKPaint pen = new()
            {
                IsAntialias = true,
                IsStroke = true,
                StrokeWidth = width * 2,
                StrokeJoin = SKStrokeJoin.Round,
                Color = Grey(rim[1], 1),
            };
            foreach (JsonElement shape in shapes.Where(s => s[2].GetSingle() > 0.85f))
                Draw(canvas, shape, pen);
        }
        using SKPaint brush = new() { IsAntialias = true };
        foreach (JsonElement shape in shapes)
        {
            brush.Color = Grey(shape[1], shape[2].GetSingle());
            Draw(canvas, shape, brush);
        }
    }

    private static void Draw(SKCanvas canvas, JsonElement shape, SKPaint paint)
    {
        using SKPath path = SKPath.ParseSvgPathData(shape[0].GetString()!) ?? throw new FormatException($"'{shape[0]}' is no path");
        path.FillType = SKPathFillType.EvenOdd;
        canvas.DrawPath(path, paint);
    }
}
