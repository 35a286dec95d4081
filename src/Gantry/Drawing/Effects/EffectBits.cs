using System;

namespace Gantry.Drawing;

/// <summary>Works out where every bit of an effect is. A bit's way follows from its number and the time alone.</summary>
internal static class EffectBits
{
    private const float Degrees = MathF.PI / 180;

    /// <param name="flat">Gets what lies on the ground, below all figures.</param>
    /// <param name="upright">Gets the rest, turned towards the eye.</param>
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

    /// <summary>The eye's directions in the world.</summary>
    public readonly record struct Eye(Vec3 Right, Vec3 Up, Vec3 Ahead);

    private static void AddBits(in EffectPlay play, in EffectLayer layer, int number, in Eye eye, QuadSheet to)
    {
        Vec3[] paints = play.Effect.Paints[number - 1];
        float life = play.Effect.Life, size = play.Size;
        bool steady = layer.Is(EffectTrait.Steady), lies = layer.Is(EffectTrait.Lies), pops = layer.Is(EffectTrait.Pops), along = layer.Is(EffectTrait.Along), still = layer.Is(EffectTrait.Still);
        Vec3 chest = play.Foot + new Vec3(0, play.Chest, 0);
        Vec3 far = play.Target ?? chest;
        Vec3 start = play.Foot + new Vec3(0, (layer.Is(EffectTrait.Ground) ? 0.06f : play.Chest) + layer.Lift * size, 0);
        int count = layer.Count;
        if (along && play.Target != null)
            count = (int)(count * Math.Clamp((far - play.Foot).Length() / 5, 1, 8));

        for (int i = 0; i < count; i++)
        {
            int id = play.Seed * 7919 + number * 131 + i;
            float chance0 = Chance(id, 1), chance1 = Chance(id, 2), chance2 = Chance(id, 3), chance3 = Chance(id, 4);
            float own = Mix(layer.Life, chance0), born = count > 1 && layer.Emit.Y > layer.Emit.X ? layer.Emit.X + (layer.Emit.Y - layer.Emit.X) * i / count : layer.Emit.X, age = play.Time - born;
            float around = steady ? MathF.Tau * i / count : layer.From == EffectShape.Ring ? MathF.Tau * (i * 0.618034f % 1 + chance1 * 0.5f / count) : MathF.Tau * chance1;
            if (play.Effect.Loops)
                age = steady ? play.Time % life : (age % life + life) % life;

            Vec3 place;
            if (layer.Is(EffectTrait.Head))
            {
                place = OnPath(chest, far, play.Arc, MathF.Min(1, play.Time / life));
                age = own * 0.5f;
            }
            else if (along)
            {
                float share = (i + 0.5f) / count;
                if (!still)
                    age = play.Time - share * life;
                place = still ? Vec3.Lerp(chest, far, share) : OnPath(chest, far, play.Arc, share);
            }
            else
                place = start - eye.Ahead * layer.Near * size;
            if (age < 0 || age > own || born >= play.Until)
                continue;

            float done = age / own, way = layer.Drag > 0 ? (1 - MathF.Exp(-layer.Drag * age)) / layer.Drag : age;
            (float sin, float cos) = MathF.SinCos(around + layer.Orbit * Degrees * (steady ? play.Time : age));
            Vec3 outwards = new(cos, 0, sin);
            float radius = layer.Radius * size * layer.From switch { EffectShape.Disc => MathF.Sqrt(chance2), EffectShape.Ball => chance2, _ => 1 };
            float rise = layer.From == EffectShape.Ball ? (chance3 - 0.4f) * 1.6f : 0;
            place += outwards * radius + new Vec3(0, radius * rise, 0);
            place += (outwards * Mix(layer.Speed, chance2) + new Vec3(0, Mix(layer.Up, chance3) + rise * layer.Speed.X * 0.5f, 0)) * way * (0.6f + 0.4f * size);
            place += new Vec3(0, -layer.Pull * age * age / 2, 0) + layer.Shift * done;
            if (layer.Sway > 0)
                place += eye.Right * MathF.Sin(age * 9 + chance1 * 6) * layer.Sway;
            if (place.Y < 0.05f && !lies)
                place.Y = 0.05f;

            float wide = Mix(layer.Size, lies ? 1 - (1 - done) * (1 - done) : done) * size;
            if (count > 2 && !steady)
                wide *= 0.8f + 0.4f * chance3;
            if (pops)
                wide *= MathF.Min(1, done * 9) * (1 + 0.2f * MathF.Max(0, 1 - done * 6));
            float alpha = layer.Alpha;
            if (!steady)
                alpha *= MathF.Min(1, done * 10 + 0.2f) * MathF.Min(1, (1 - done) * (pops ? 6 : lies || count == 1 ? 2.2f : 3.5f));
            float turn = (layer.Spin * (chance1 > 0.5f ? 1 : -1) * age + (layer.Spin > 0 ? chance2 * 360 : 0)) * Degrees;
            if (layer.Lean > 0)
                turn = layer.Lean * Degrees * Vec3.Dot(outwards, eye.Right) * 1.6f;

            Vec3 right = lies ? Vec3.UnitZ : eye.Right, up = lies ? -Vec3.UnitX : eye.Up;
            (sin, cos) = MathF.SinCos(turn);
            AddQuad(to, place, (right * cos + up * sin) * wide / 2, (up * cos - right * sin) * wide / 2, layer.Cell, 0, ColorOf(paints[i % paints.Length], alpha, layer.Glow, play.Tint));
        }
    }

    private static void AddStrip(in EffectPlay play, in EffectLayer layer, Vec3 paint, in Eye eye, QuadSheet to)
    {
        float done = play.Time / layer.Life.X;
        if (done is < 0 or > 1)
            return;
        float alpha = MathF.Sin(MathF.PI * MathF.Min(1, 0.25f + done * 0.75f));
        Vec3 from = play.Foot + new Vec3(0, play.Chest, 0), far = play.Target ?? play.Foot, along = far - from;
        Vec3 across = Vec3.Cross(along, eye.Ahead);
        if (across.LengthSquared() < 1e-6f)
            return;
        across = Vec3.Normalize(across) * layer.Strip * play.Size * (0.6f + 0.4f * alpha) / 2;
        AddQuad(to, (from + far) / 2, along / 2 * 1.06f, across, layer.Cell, 0.18f, ColorOf(paint, alpha, layer.Glow, play.Tint));
    }

    private static void AddQuad(QuadSheet to, Vec3 middle, Vec3 right, Vec3 up, int cell, float inset, uint color)
    {
        const float side = 1f / Effect.SheetCells;
        float left = (cell % Effect.SheetCells + inset) * side, end = (cell % Effect.SheetCells + 1 - inset) * side, top = cell / Effect.SheetCells * side, bottom = top + side;
        Span<QuadCorner> corners = to.Take(4);
        corners[0] = new QuadCorner(middle - right - up, new Vec2(left, bottom), color);
        corners[1] = new QuadCorner(middle - right + up, new Vec2(left, top), color);
        corners[2] = new QuadCorner(middle + right + up, new Vec2(end, top), color);
        corners[3] = new QuadCorner(middle + right - up, new Vec2(end, bottom), color);
    }

    private static Vec3 OnPath(Vec3 from, Vec3 to, float arc, float share) => Vec3.Lerp(from, to, share) + new Vec3(0, arc * 4 * share * (1 - share), 0);

    private static float Mix(Vec2 range, float share) => range.X + (range.Y - range.X) * share;

    /// <summary>Light that is added covers nothing, so it lacks alpha.</summary>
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
