namespace Gantry.Drawing;

/// <summary>
/// Calculates the positions, sizes and colours of the bits of an effect. A bit is one small sprite. Nothing is stored for it between two
/// frames.
/// </summary>
internal static class EffectBits
{
    private const float Degrees = MathF.PI / 180;
    private const float GoldenSection = 0.618034f;

    /// <summary>Bits that don't lie on the ground stay at least this high above it, in nodes (squares of the board).</summary>
    private const float LeastHeight = 0.05f;

    /// <summary>Height above the unit's foot at which layers with <see cref="EffectTrait.Ground"/> begin, in nodes.</summary>
    private const float GroundHeight = 0.06f;

    /// <summary>
    /// Length in nodes of a trail that has as many bits as <see cref="EffectLayer.Count"/> says. Longer trails have more in proportion, up
    /// to <see cref="MostTrails"/> times as many.
    /// </summary>
    private const float NodesOfAFullTrail = 5;
    private const float MostTrails = 8;

    /// <summary>
    /// Rings that are wider than this, in pixels, are drawn as <see cref="PartsOfRing"/> quads that leave out the empty middle. Smaller
    /// ones are drawn faster as a single quad. With a graphics chip, <see cref="Eye.Scale"/> is 0, and all rings count as small.
    /// </summary>
    private const float Large = 64;

    private const int PartsOfRing = 12;

    /// <param name="flat">Receives the bits that lie flat on the ground, below all figures.</param>
    /// <param name="upright">Receives all other bits. They face the camera.</param>
    public static void Add(in EffectPlay play, in Eye eye, QuadSheet flat, QuadSheet upright)
    {
        for (int i = 0; i < play.Effect.Layers.Length; i++)
        {
            ref readonly EffectLayer layer = ref play.Effect.Layers[i];
            if (layer.Strip > 0)
                AddStrip(play, layer, play.Effect.Paints[i][0], eye, upright);
            else
                AddBits(play, layer, i + 1, eye, layer.Is(EffectTrait.Lies) ? flat : upright);
        }
    }

    /// <summary>The camera: its directions in world space, and how large it shows a bit.</summary>
    /// <param name="Far">
    /// Its dot product with a position (W = 1) is the distance of that position from the camera, measured in the direction of view. With an
    /// orthographic camera the product is always 1. Only used if <paramref name="Scale"/> is not 0.
    /// </param>
    /// <param name="Scale">
    /// Width in pixels of one node at distance 1. Only known in the 3D world without a graphics chip. Otherwise 0, and all sprites are
    /// taken from the sheet in full size.
    /// </param>
    public readonly record struct Eye(Vec3 Right, Vec3 Up, Vec3 Ahead, Vec4 Far = default, float Scale = 0)
    {
        public float PixelsOf(float width, Vec3 at) => width * Scale / MathF.Max(Vec4.Dot(new Vec4(at, 1), Far), 0.1f);
    }

    /// <summary>One bit at one moment.</summary>
    /// <param name="Chance">Four random numbers from 0 to 1. A bit keeps the same ones in every frame.</param>
    /// <param name="Age">Seconds since the bit began.</param>
    /// <param name="Done">Share of its life that is over, from 0 to 1.</param>
    /// <param name="Moved">
    /// Seconds for which it has turned and swung. For steady bits this is the time of the effect, because their age begins again with each
    /// loop, and they would jump then.
    /// </param>
    /// <param name="Outwards">Horizontal direction away from the middle of the effect.</param>
    private readonly record struct Bit(Vec4 Chance, float Age, float Done, float Moved, Vec3 Outwards);

    private static void AddBits(in EffectPlay play, in EffectLayer layer, int number, in Eye eye, QuadSheet to)
    {
        Vec3[] paints = play.Effect.Paints[number - 1];
        int count = layer.Count;
        if (layer.Is(EffectTrait.Along) && play.Target is { } far)
            count = (int)(count * Math.Clamp((far - play.Foot).Length() / NodesOfAFullTrail, 1, MostTrails));

        for (int i = 0; i < count; i++)
        {
            int id = play.Seed * 7919 + number * 131 + i;
            Vec4 chance = new(Chance(id, 1), Chance(id, 2), Chance(id, 3), Chance(id, 4));
            if (!Begin(play, layer, eye, i, count, chance, out float age, out Vec3 start))
                continue;
            float moved = layer.Is(EffectTrait.Steady) ? play.Time : age;
            (float sin, float cos) = MathF.SinCos(DirectionOf(layer, i, count, chance.Y) + layer.Orbit * Degrees * moved);
            Bit bit = new(chance, age, age / Mix(layer.Life, chance.X), moved, new Vec3(cos, 0, sin));

            (sin, cos) = MathF.SinCos(TurnOf(layer, bit, eye));
            bool lies = layer.Is(EffectTrait.Lies);
            Vec3 right = lies ? Vec3.UnitZ : eye.Right;
            Vec3 up = lies ? -Vec3.UnitX : eye.Up;
            float half = WidthOf(layer, bit, count, play.Size) / 2;
            uint color = ColorOf(paints[i % paints.Length], AlphaOf(layer, bit, count), layer.Glow, play.Tint);
            Vec3 middle = start + WayOf(play, layer, bit, eye, start);
            float pixels = eye.PixelsOf(half * 2, middle);
            // The −0.5 chooses a sheet half a level sharper than ordinary mipmapping does. Sprites with dark rims look better that way.
            int smaller =
                pixels > 0 ? (int)Math.Clamp(MathF.Round(MathF.Log2(Effect.SpriteSide / pixels) - 0.5f), 0, Effect.SmallerSheets) : 0;
            Spot spot = new(middle, (right * cos + up * sin) * half, (up * cos - right * sin) * half, SpriteOf(layer.Cell, smaller), color);
            if (pixels > Large && layer.Ring != default)
                AddRing(to, spot, layer.Ring);
            else
                AddQuad(to, spot, layer.Filled, 2f * (1 << smaller) / Effect.SpriteSide);
        }
    }

    /// <summary>Calculates the age of a bit and where it starts. Returns false if the bit isn't visible at this time.</summary>
    private static bool Begin(
        in EffectPlay play,
        in EffectLayer layer,
        in Eye eye,
        int i,
        int count,
        Vec4 chance,
        out float age,
        out Vec3 start
    )
    {
        float life = play.Effect.Life;
        float ownLife = Mix(layer.Life, chance.X);
        float born = count > 1 && layer.Emit.Y > layer.Emit.X ? Mix(layer.Emit, (float)i / count) : layer.Emit.X;
        Vec3 chest = play.Foot + new Vec3(0, play.Chest, 0);
        Vec3 far = play.Target ?? chest;
        age = play.Time - born;
        if (play.Effect.Loops)
            age = layer.Is(EffectTrait.Steady) ? play.Time % life : (age % life + life) % life;

        if (layer.Is(EffectTrait.Head))
        {
            start = OnPath(chest, far, play.Arc, MathF.Min(1, play.Time / life));
            age = ownLife * 0.5f;
        }
        else if (layer.Is(EffectTrait.Along))
        {
            float share = (i + 0.5f) / count;
            bool isStraight = layer.Is(EffectTrait.Still);
            start = isStraight ? Vec3.Lerp(chest, far, share) : OnPath(chest, far, play.Arc, share);
            if (!isStraight)
                age = play.Time - share * life;
        }
        else
            start =
                play.Foot
                + new Vec3(0, (layer.Is(EffectTrait.Ground) ? GroundHeight : play.Chest) + layer.Lift * play.Size, 0)
                - eye.Ahead * layer.Near * play.Size;
        return age >= 0 && age <= ownLife && born < play.Until;
    }

    /// <summary>
    /// Angle in radians at which bit number <paramref name="i"/> leaves the middle. <see cref="EffectTrait.Steady"/> bits are evenly
    /// spread. Others that start on a ring follow each other at a golden section of a turn, so that they don't appear side by side.
    /// </summary>
    private static float DirectionOf(in EffectLayer layer, int i, int count, float chance) =>
        layer.Is(EffectTrait.Steady) ? MathF.Tau * i / count
        : layer.From == EffectShape.Ring ? MathF.Tau * (i * GoldenSection % 1 + chance * 0.5f / count)
        : MathF.Tau * chance;

    private static Vec3 WayOf(in EffectPlay play, in EffectLayer layer, in Bit bit, in Eye eye, Vec3 start)
    {
        float size = play.Size;
        float radius =
            layer.Radius
            * size
            * layer.From switch
            {
                EffectShape.Disc => MathF.Sqrt(bit.Chance.Z),
                EffectShape.Ball => bit.Chance.Z,
                _ => 1,
            };
        float rise = layer.From == EffectShape.Ball ? (bit.Chance.W - 0.4f) * 1.6f : 0;
        float flown = layer.Drag > 0 ? (1 - MathF.Exp(-layer.Drag * bit.Age)) / layer.Drag : bit.Age;
        Vec3 speed =
            bit.Outwards * Mix(layer.Speed, bit.Chance.Z) + new Vec3(0, Mix(layer.Up, bit.Chance.W) + rise * layer.Speed.X * 0.5f, 0);

        Vec3 way = bit.Outwards * radius + new Vec3(0, radius * rise, 0);
        way += speed * flown * (0.6f + 0.4f * size);
        way += new Vec3(0, -layer.Pull * bit.Age * bit.Age / 2, 0) + layer.Shift * bit.Done;
        if (layer.Sway > 0)
            way += eye.Right * MathF.Sin(bit.Moved * 9 + bit.Chance.Y * 6) * layer.Sway;
        if (play.HasGround && !layer.Is(EffectTrait.Lies))
            way.Y = MathF.Max(way.Y, LeastHeight - start.Y);
        return way;
    }

    private static float WidthOf(in EffectLayer layer, in Bit bit, int count, float size)
    {
        // bits on the ground grow fast at first and then slow down
        float wide = Mix(layer.Size, layer.Is(EffectTrait.Lies) ? 1 - (1 - bit.Done) * (1 - bit.Done) : bit.Done) * size;
        if (count > 2 && !layer.Is(EffectTrait.Steady))
            wide *= 0.8f + 0.4f * bit.Chance.W;
        if (layer.Is(EffectTrait.Pops))
            wide *= MathF.Min(1, bit.Done * 9) * (1 + 0.2f * MathF.Max(0, 1 - bit.Done * 6));
        return wide;
    }

    private static float AlphaOf(in EffectLayer layer, in Bit bit, int count)
    {
        if (layer.Is(EffectTrait.Steady))
            return layer.Alpha;
        float fading =
            layer.Is(EffectTrait.Pops) ? 6
            : layer.Is(EffectTrait.Lies) || count == 1 ? 2.2f
            : 3.5f;
        return layer.Alpha * MathF.Min(1, bit.Done * 10 + 0.2f) * MathF.Min(1, (1 - bit.Done) * fading);
    }

    private static float TurnOf(in EffectLayer layer, in Bit bit, in Eye eye)
    {
        if (layer.Lean > 0)
            return layer.Lean * Degrees * Vec3.Dot(bit.Outwards, eye.Right) * 1.6f;
        float spun = layer.Spin * (bit.Chance.Y > 0.5f ? 1 : -1) * bit.Moved;
        return (spun + (layer.Spin > 0 ? bit.Chance.Z * 360 : 0)) * Degrees;
    }

    private static void AddStrip(in EffectPlay play, in EffectLayer layer, Vec3 paint, in Eye eye, QuadSheet to)
    {
        float done = play.Time / layer.Life.X;
        if (done is < 0 or > 1)
            return;
        float alpha = MathF.Sin(MathF.PI * MathF.Min(1, 0.25f + done * 0.75f));
        Vec3 from = play.Foot + new Vec3(0, play.Chest, 0);
        Vec3 far = play.Target ?? play.Foot;
        Vec3 along = far - from;
        Vec3 across = Vec3.Cross(along, eye.Ahead);
        if (across.LengthSquared() < 1e-6f)
            return;
        across = Vec3.Normalize(across) * layer.Strip * play.Size * (0.6f + 0.4f * alpha) / 2;
        Vec4 sprite = SpriteOf(layer.Cell, 0);
        // use only the middle of the sprite, without its left and right ends
        sprite.Z *= 0.64f;
        AddQuad(
            to,
            new Spot((from + far) / 2, along / 2 * 1.06f, across, sprite, ColorOf(paint, alpha, layer.Glow, play.Tint)),
            filled: default,
            soft: 0
        );
    }

    /// <summary>The quad on which a sprite is shown.</summary>
    /// <param name="Right">From its middle to its right edge, in world space.</param>
    /// <param name="Up">From its middle to its upper edge, in world space.</param>
    /// <param name="Sprite">The sprite in the texture: X and Y = its middle, Z and W = half its width and half its height.</param>
    private readonly record struct Spot(Vec3 Middle, Vec3 Right, Vec3 Up, Vec4 Sprite, uint Color)
    {
        /// <summary>A point of the quad. −1 is its left or lower edge, 1 its right or upper edge.</summary>
        public QuadCorner Corner(float x, float y) =>
            new(Middle + Right * x + Up * y, new Vec2(Sprite.X + Sprite.Z * x, Sprite.Y - Sprite.W * y), Color);
    }

    /// <param name="smaller">
    /// The sheet from which the sprite is taken: 0 = the one in full size, 1 = its copy at half the size, and so on.
    /// </param>
    private static Vec4 SpriteOf(int cell, int smaller)
    {
        Vec3 sheet = Effect.SheetAt(smaller);
        float half = sheet.Z / Effect.SheetCells / 2;
        Vec2 middle = new(sheet.X + (cell % Effect.SheetCells * 2 + 1) * half, sheet.Y + (cell / Effect.SheetCells * 2 + 1) * half);
        return new Vec4(middle.X, middle.Y / Effect.SheetHeight, half, half / Effect.SheetHeight);
    }

    /// <param name="filled">
    /// The visible part of the sprite: left, bottom, right and top, where −1 and 1 are the edges of the sprite. All 0 = the whole sprite.
    /// </param>
    /// <param name="soft">
    /// Width of one pixel of the sheet, in the same unit. The visible part is enlarged by it on each side, because smaller copies of a
    /// sprite have blurred edges.
    /// </param>
    private static void AddQuad(QuadSheet to, in Spot spot, Vec4 filled, float soft)
    {
        if (filled == default)
            filled = new Vec4(-1, -1, 1, 1);
        float left = MathF.Max(filled.X - soft, -1);
        float bottom = MathF.Max(filled.Y - soft, -1);
        float right = MathF.Min(filled.Z + soft, 1);
        float top = MathF.Min(filled.W + soft, 1);
        Span<QuadCorner> corners = to.Take(4);
        corners[0] = spot.Corner(left, bottom);
        corners[1] = spot.Corner(left, top);
        corners[2] = spot.Corner(right, top);
        corners[3] = spot.Corner(right, bottom);
    }

    private static void AddRing(QuadSheet to, in Spot spot, Vec2 ring)
    {
        // the outer edge consists of straight parts, so their corners must lie outside the circle
        float inner = ring.X;
        float outer = ring.Y / MathF.Cos(MathF.PI / PartsOfRing);
        (float sin, float cos) = (0, 1);
        for (int i = 1; i <= PartsOfRing; i++)
        {
            Span<QuadCorner> corners = to.Take(4);
            corners[0] = spot.Corner(cos * outer, sin * outer);
            corners[1] = spot.Corner(cos * inner, sin * inner);
            (sin, cos) = MathF.SinCos(MathF.Tau * i / PartsOfRing);
            corners[2] = spot.Corner(cos * inner, sin * inner);
            corners[3] = spot.Corner(cos * outer, sin * outer);
        }
    }

    private static Vec3 OnPath(Vec3 from, Vec3 to, float arc, float share) =>
        Vec3.Lerp(from, to, share) + new Vec3(0, arc * 4 * share * (1 - share), 0);

    private static float Mix(Vec2 range, float share) => range.X + (range.Y - range.X) * share;

    /// <summary>
    /// Packs a colour that is premultiplied by alpha. A high <paramref name="glow"/> lowers alpha but not the colour, so that the bit adds
    /// light instead of covering what lies behind.
    /// </summary>
    private static uint ColorOf(Vec3 paint, float alpha, float glow, Color tint)
    {
        alpha *= tint.A;
        return SolidCorner.Pack(paint.X * tint.R * alpha, paint.Y * tint.G * alpha, paint.Z * tint.B * alpha, alpha * (1 - glow));
    }

    private static float Chance(int bit, int question)
    {
        uint hash = (uint)(bit * 374761393 + question * 668265263 + 1274126177);
        hash = (hash ^ hash >> 13) * 1274126177;
        return ((hash ^ hash >> 16) & 0xffffff) / 16777216f;
    }
}
