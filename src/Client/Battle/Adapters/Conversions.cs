/*
 * Translates vectors, rotations, curves and crowd velocities between the types of the rules and
 * those of the engine. All of it is stateless extension methods that copy component by component.
 * A curve passes through the array overloads, which convert each key with the single-key ones.
 */
namespace RuneClash.Battle;

/// <summary>Converts vectors between the types of the rules and those of the engine.</summary>
public static class Vector_ExtensionForGantry
{
    public static K.Vector3 ToVector3_K(this Vec3 v) => new(v.X, v.Y, v.Z);

    public static K.Vector2 ToVector2_K(this Vec2 v) => new(v.X, v.Y);

    public static Vec3 ToVector3_Gantry(this K.Vector3 v) => new(v.x, v.y, v.z);

    public static Vec2 ToVector2_Gantry(this K.Vector2 v) => new(v.x, v.y);

    /// <summary>Compares all components exactly. NaN equals NaN.</summary>
    public static bool Equal(this Vec3 a, K.Vector3 b) => a.X.Equals(b.x) && a.Y.Equals(b.y) && a.Z.Equals(b.z);

    /// <summary>
    /// Swaps the operands to reach the overload above, so both orders give the same answer.
    /// </summary>
    public static bool Equal(this K.Vector3 a, Vec3 b) => b.Equal(a);
}

public static class Quaternion_ExtensionForGantry
{
    public static K.Quaternion ToQuaternion_K(this Quat q) => new(q.X, q.Y, q.Z, q.W);

    public static Quat ToQuaternion_Gantry(this K.Quaternion q) => new((float)q.x, (float)q.y, (float)q.z, (float)q.w);
}

public static class KeyFrame_ExtensionForGantry
{
    public static K.Keyframe ToKeyFrame_K(this CurveKey key) => new(key.Time, key.Value, key.In, key.Out);

    public static CurveKey ToKeyFrame_Gantry(this K.Keyframe key) => new(key.m_Time, key.m_Value, key.m_InTangent, key.m_OutTangent);

    /// <summary>
    /// A null array stays null, while an empty one gives an empty array.
    /// </summary>
    public static K.Keyframe[]? ToKeyFrame_K(this CurveKey[]? keys) => keys == null ? null : Array.ConvertAll(keys, ToKeyFrame_K);

    public static CurveKey[]? ToKeyFrame_Gantry(this K.Keyframe[]? keys) => keys == null ? null : Array.ConvertAll(keys, ToKeyFrame_Gantry);
}

public static class Curve_ExtensionForGantry
{
    /// <summary>
    /// A null curve and a curve without keys are both built from null keys. ToCurve_Gantry turns
    /// null keys into an empty list, so its callers get a curve in either case.
    /// </summary>
    public static K.Curve ToCurve_K(this KeyCurve? curve) => new(curve is { Keys.Count: > 0 } ? curve.Keys.ToArray().ToKeyFrame_K() : null);

    public static KeyCurve ToCurve_Gantry(this K.Curve curve) => new(curve.keys.ToKeyFrame_Gantry() ?? []);
}

public static class RvoAgentGantryExtension
{
    public static Vec3 GetVelocityToGantry(this RvoAgent agent, RVO.Simulator crowd) => OnGround(crowd.getAgentVelocity(agent.RvoAgentId));

    /// <summary>
    /// The preferred velocity is the one the agent aims for, before the simulator adjusts it to
    /// avoid others.
    /// </summary>
    public static Vec3 GetPreVelocityToGantry(this RvoAgent agent, RVO.Simulator crowd) =>
        OnGround(crowd.getAgentPrefVelocity(agent.RvoAgentId));

    /// <summary>
    /// The crowd moves on a plane, so its y becomes the engine's z and the height is 0: (3, 4)
    /// becomes (3, 0, 4).
    /// </summary>
    private static Vec3 OnGround(RVO.Vector2 velocity) => new((float)velocity.x_, 0, (float)velocity.y_);
}
