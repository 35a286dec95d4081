namespace K.Logic;

public static class Vector_Extension
{
    /// <summary>Compares exactly, unlike the == operator of the vectors.</summary>
    public static bool Equal(this Vector3 a, Vector3 b) => a.x == b.x && a.y == b.y && a.z == b.z;
}
