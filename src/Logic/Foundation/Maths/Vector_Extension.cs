namespace K.Logic;

public static class Vector_Extension
{
    /// <summary>Exact equality of all three numbers, unlike the tolerant == of the vectors.</summary>
    public static bool Equal(this Vector3 a, Vector3 b) => a.x == b.x && a.y == b.y && a.z == b.z;
}
