namespace Gantry;

/// <summary>
/// Calculates with rotations, and converts them between quaternions, Euler angles in degrees and directions. The battle logic has its own
/// conversions, which can give other results.
/// </summary>
public static class Turns
{
    private const float Degrees = 180 / MathF.PI;

    public static Quat FromEuler(Vec3 degrees) =>
        Quat.CreateFromYawPitchRoll(degrees.Y / Degrees, degrees.X / Degrees, degrees.Z / Degrees);

    /// <summary>
    /// Returns Euler angles with x within ±90, written as 0 to 90 or 270 to 360. So a turn by 180° about y gives (0, 180, 0), not (180, 0,
    /// 180), which is the same rotation.
    /// </summary>
    public static Vec3 ToEuler(Quat q)
    {
        Vec3 ahead = Vec3.Transform(Vec3.UnitZ, q);
        float x = MathF.Atan2(-ahead.Y, MathF.Sqrt(ahead.X * ahead.X + ahead.Z * ahead.Z));
        float y;
        float z;
        if (MathF.Abs(ahead.Y) > 0.999999f)
        {
            // When the object looks straight up or down, y and z turn it about the same axis. The whole rotation is given to y.
            Vec3 right = Vec3.Transform(Vec3.UnitX, q);
            y = MathF.Atan2(-right.Z, right.X);
            z = 0;
        }
        else
        {
            y = MathF.Atan2(ahead.X, ahead.Z);
            z = MathF.Atan2(Vec3.Transform(Vec3.UnitX, q).Y, Vec3.Transform(Vec3.UnitY, q).Y);
        }
        return new(Positive(x), Positive(y), Positive(z));
    }

    /// <summary>
    /// The rotation of an object that looks in the direction <paramref name="ahead"/>. If one of the two vectors has length 0, the result
    /// is no rotation.
    /// </summary>
    public static Quat Look(Vec3 ahead, Vec3 up)
    {
        if (ahead.LengthSquared() < 1e-12f || up.LengthSquared() < 1e-12f)
            return Quat.Identity;
        Vec3 z = Vec3.Normalize(ahead);
        Vec3 x = Vec3.Cross(up, z);
        // If `ahead` and `up` are parallel, another axis replaces `up`.
        x =
            x.LengthSquared() < 1e-12f
                ? Vec3.Normalize(Vec3.Cross(MathF.Abs(z.Y) > 0.9f ? -Vec3.UnitZ * MathF.Sign(z.Y) : Vec3.UnitY, z))
                : Vec3.Normalize(x);
        Vec3 y = Vec3.Cross(z, x);
        return Quat.Normalize(Quat.CreateFromRotationMatrix(new(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1)));
    }

    public static Quat Look(Vec3 ahead) => Look(ahead, Vec3.UnitY);

    /// <summary>The angle between two rotations in degrees, from 0 to 180.</summary>
    public static float Angle(Quat a, Quat b) => 2 * MathF.Acos(MathF.Min(MathF.Abs(Quat.Dot(a, b)), 1)) * Degrees;

    /// <summary>
    /// Whether two quaternions are nearly equal. A quaternion and its negative are the same rotation, but count as different here.
    /// </summary>
    public static bool Same(Quat a, Quat b) => Quat.Dot(a, b) > 0.999999f;

    /// <summary>Blends two rotations on the shortest way. <paramref name="share"/> is limited to 0 to 1.</summary>
    public static Quat Blend(Quat from, Quat to, float share) => Quat.Slerp(from, to, float.Clamp(share, 0, 1));

    private static float Positive(float radians)
    {
        float degrees = radians * Degrees;
        // A rounding error just below 0 would become 360, and an animation between the returned values would turn once around.
        if (degrees < 0)
            degrees = degrees > -1e-4f ? 0 : degrees + 360;
        return degrees;
    }
}
