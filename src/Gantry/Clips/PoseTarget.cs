namespace Gantry;

/// <summary>A transform that clips move, and the weighted sum of their poses.</summary>
internal sealed class PoseTarget(Transform transform)
{
    private Vec3 position;
    private Vec3 scale;
    private Quat rotation;
    private float positionWeight;
    private float rotationWeight;
    private float scaleWeight;

    public Transform Transform { get; } = transform;

    public void Move(Vec3 value, float weight)
    {
        position += value * weight;
        positionWeight += weight;
    }

    public void Turn(Quat value, float weight)
    {
        // A quaternion and its negative are the same rotation. Add the one that is closer to the sum, because otherwise similar rotations
        // could cancel each other out.
        rotation += value * (Quat.Dot(rotation, value) < 0 ? -weight : weight);
        rotationWeight += weight;
    }

    public void Size(Vec3 value, float weight)
    {
        scale += value * weight;
        scaleWeight += weight;
    }

    public void Apply()
    {
        if (!Transform.Dead && positionWeight + rotationWeight + scaleWeight > 0)
            Transform.SetLocal(
                positionWeight > 0 ? position / positionWeight : Transform.LocalPosition,
                rotationWeight > 0 ? Quat.Normalize(rotation) : Transform.LocalRotation,
                scaleWeight > 0 ? scale / scaleWeight : Transform.LocalScale
            );
        position = scale = default;
        rotation = default;
        positionWeight = rotationWeight = scaleWeight = 0;
    }
}
