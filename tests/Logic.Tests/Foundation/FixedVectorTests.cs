/*
 * Holds inputs and expected bit patterns for angles, vectors, quaternions and curves, and
 * recomputes them. Each row of Cases names an operation; Run picks the code for it, cuts the flat
 * input array into vectors and quaternions with Point and Turn, and flattens the result with
 * Numbers. The test then turns the results into bits and compares them with the row. A new
 * operation therefore needs both rows in the table and an arm in Run.
 */
using System;
using K;

namespace RuneClash.Logic.Tests.Foundation;

/// <summary>
/// Compares results of the battle's arithmetic bit by bit with expected values. If the computers of two players rounded differently, they
/// would see different battles.
/// </summary>
public class FixedVectorTests
{
    /// <summary>The operation, its input as <see cref="Run"/> reads it, and the bits of the expected numbers.</summary>
    public static readonly TheoryData<string, float[], uint[]> Cases = new()
    {
        { "Angle180", [16.226f, 7.45f, 10.66f, 16.185f, -9.607f, 5.429f], [0x4251549D] },
        { "Angle180", [16.198f, 14.885f, 2.918f, -13.225f, -3.539f, 19.754f], [0x42E23342] },
        { "Angle180", [-15.87f, -7.234f, 18.002f, -2.024f, -11.654f, -7.324f], [0x42B911B0] },
        { "Angle360", [16.345f, -6.577f, -2.905f, 5.107f, 12.223f, -0.315f], [0x40D18C54] },
        { "Angle360", [-16.741f, 2.928f, -18.596f, -16.219f, -12.386f, 7.738f], [0x438F3EA7] },
        { "Angle360", [-8.661f, 7.61f, -13.466f, -15.292f, -19.066f, 8.231f], [0x43893A70] },
        { "VectorByAngle", [14.365f, -11.213f, -10.497f, -350.654f], [0x417E1055, 0x00000000, 0xC10065BB] },
        { "VectorByAngle", [5.794f, -7.97f, -14.525f, 105.749f], [0x4146837E, 0x00000000, 0x41184D80] },
        { "VectorByAngle", [3.989f, -2.104f, -13.879f, 99.843f], [0x414FE271, 0x00000000, 0x40C9B138] },
        { "Normalize", [2.228f, -2.684f, -13.413f], [0x3E249E49, 0xBE464F75, 0xBF77C239] },
        { "Normalize", [17.153f, 14.527f, 7.592f], [0x3F39151E, 0x3F1CBF6A, 0x3EA3D638] },
        { "Reflect", [19.84f, 3.214f, -6.209f, -0.962f, 0.27f, 0.049f], [0xC17CC208, 0x41537571, 0xC08C99F0] },
        { "Reflect", [-2.543f, 19.705f, 13.579f, -0.522f, 0.521f, -0.675f], [0xBC071600, 0x4189669B, 0x4186DA86] },
        { "LookRotation", [0.303f, -7.387f, -5.039f, 18.101f, 1.214f, 10.517f], [0x3F3C41FA, 0x3EFB407F, 0xBE791776, 0x3ECC4E50] },
        { "LookRotation", [0.494f, -16.269f, -14.725f, -16.563f, 6.491f, -7.96f], [0xBEE5C8C2, 0x3F4BD750, 0xBEB7F2D4, 0xBE40E346] },
        { "LookRotation", [-3.797f, 13.883f, 16.353f, -8.141f, -5.42f, -8.071f], [0xBE9F1C8A, 0x3E2BA2B2, 0x3F254879, 0x3F2D5760] },
        { "LookRotation", [15.175f, 2.672f, 16.409f, 15.268f, -13.167f, -9.015f], [0x3EB3E0E9, 0xBDE1161C, 0x3F5366FC, 0xBEDAC37A] },
        { "FromEuler", [-354.341f, 249.846f, 212.154f], [0x3F47710E, 0x3E820423, 0x3F09C7E7, 0xBE49F789] },
        { "FromEuler", [-24.91f, 65.767f, 279.48f], [0xBE514EED, 0xBF0588E1, 0x3EE193D6, 0xBF3391B2] },
        { "FromEuler", [-89.655f, 246.337f, -218.975f], [0x3EDCABA0, 0xBF0FC841, 0x3E2CFCF9, 0x3F2F8D4F] },
        { "ToEuler", [0.1974f, -0.1821f, 0.9083f, 0.3206f], [0x41D9BE41, 0x417C7C3A, 0x4310F54D] },
        { "ToEuler", [0.2931f, 0.5824f, -0.6689f, 0.3569f], [0x42A27DB2, 0x410F4A56, 0x4373E50C] },
        { "ToEuler", [-0.0555f, 0.6051f, -0.5762f, 0.5466f], [0x421E2B14, 0x428C5938, 0x4393A930] },
        { "ToEuler", [0.5f, 0.5f, -0.5f, 0.5f], [0x42B40000, 0x42B40000, 0x00000000] },
        { "Rotate", [0.1909f, -0.7043f, 0.0275f, 0.6832f, 17.716f, -9.9f, 11.455f], [0xC0F82F9C, 0xC1858BF6, 0x4164AC53] },
        { "Rotate", [0.8995f, 0.3691f, -0.2314f, 0.033f, 14.479f, 17.712f, 4.363f], [0x419A7042, 0xC08EA4A6, 0xC143D7DC] },
        { "Rotate", [-0.8267f, 0.2087f, 0.4284f, 0.2992f, -10.519f, -19.653f, 14.978f], [0xC02A46DB, 0x41CB8EBF, 0x4102C3F4] },
        {
            "Slerp",
            [0.5803f, 0.4738f, -0.207f, 0.6292f, -0.4232f, 0.6345f, 0.2548f, 0.5945f, 0.597f],
            [0xBC1338C4, 0x3F2E1A5C, 0x3D9BBBBC, 0x3F3AA790]
        },
        {
            "Slerp",
            [0.3721f, -0.57f, 0.6996f, 0.2172f, 0.0116f, -0.6562f, 0.498f, 0.5667f, 0.938f],
            [0x3D105DAB, 0xBF281A3B, 0x3F0409E7, 0x3F0C93C0]
        },
        {
            "Slerp",
            [0.4483f, -0.5924f, 0.3688f, 0.5586f, -0.7594f, -0.3997f, -0.0945f, 0.5046f, 0.649f],
            [0xBECAA59E, 0xBF1C382C, 0x3DD2298D, 0x3F2DB594]
        },
        {
            "Slerp",
            [0.2736f, 0.5765f, 0.1639f, 0.7523f, -0.7264f, 0.0465f, 0.6847f, 0.0374f, 0.36f],
            [0x3F1C4B0A, 0x3EE98E7F, 0xBE652E91, 0x3F1B86CD]
        },
        { "Slerp", [0f, 0.1736f, 0f, 0.9848f, 0f, 0.2079f, 0f, 0.9781f, 0.3f], [0x00000000, 0x3E3C5518, 0x00000000, 0x3F7BA20E] },
        { "Curve", [0.528f, 0.328f, 0.985f, 1.769f, 0.857f, -1.55f, 0.512f], [0x3E91C5C0] },
        { "Curve", [0.559f, 0.338f, 0.109f, -1.076f, 0.628f, 1.847f, -0.767f], [0x3FCED658] },
        { "Curve", [0.979f, 0.085f, 0.614f, 0.759f, 0.973f, -1.268f, 0.92f], [0xBFA18D00] },
        { "Curve", [0.042f, 0.256f, -1.508f, -1.368f, 0.965f, 0.696f, -1.425f], [0xBE2C7B22] },
        { "Curve", [0.305f, 0.23f, -1.146f, 1.322f, 0.569f, -1.185f, -0.682f], [0xBF8A7CE9] },
    };

    /// <summary>
    /// The expected numbers are the bits of 32-bit floats: 0x42B40000, for example, is 90, so the
    /// ToEuler row with the four halves expects 90, 90 and 0 degrees.
    /// </summary>
    [Theory]
    [MemberData(nameof(Cases))]
    public void EveryMachineGetsTheSameBits(string operation, float[] input, uint[] expected)
    {
        // Comparing bits leaves no tolerance, so a difference in the last binary digit fails. It
        // also tells 0 from -0, which are equal as floats but have the bits 0x00000000 and
        // 0x80000000.
        Assert.Equal(expected, Array.ConvertAll(Run(operation, input), BitConverter.SingleToUInt32Bits));
    }

    /// <summary>
    /// The meaning of the input depends on the operation, and its length is not checked: a row that
    /// is too short fails with an index exception, while surplus numbers are ignored.
    /// </summary>
    private static float[] Run(string operation, float[] a)
    {
        // Built for every operation, so a row needs at least three numbers. The operations on
        // quaternions and the curve do not use it and read the array themselves.
        Vector3 first = new(a[0], a[1], a[2]);
        // Slerp needs the longest input: two quaternions at 0 and 4 and the share at 8. Curve is
        // evaluated at a[0], with its two keys starting at a[1] and a[4]. In three rows a[0] lies
        // between them; 0.979 lies above 0.973 and 0.042 below 0.256, so positions outside the
        // keys are covered too. A misspelled operation throws instead of being skipped.
        return operation switch
        {
            "Angle180" => [Vector3.Angle180(first, Point(a, 3))],
            "Angle360" => [Vector3.Angle360(first, Point(a, 3))],
            "VectorByAngle" => Numbers(Vector3.VectorByAngle(first, a[3])),
            "Normalize" => Numbers(first.Normalized),
            "Reflect" => Numbers(Vector3.Reflect(first, Point(a, 3))),
            "LookRotation" => Numbers(Quaternion.LookRotation(first, Point(a, 3))),
            "FromEuler" => Numbers(Quaternion.Internal_FromEulerRad(first)),
            "ToEuler" => Numbers(Turn(a, 0).eulerAngles),
            "Rotate" => Numbers(Turn(a, 0) * Point(a, 4)),
            "Slerp" => Numbers(Quaternion.Slerp(Turn(a, 0), Turn(a, 4), a[8])),
            "Curve" => [Curve.Evaluate(a[0], new Keyframe(a[1], a[2], 0f, a[3]), new Keyframe(a[4], a[5], a[6], 0f))],
            _ => throw new ArgumentOutOfRangeException(nameof(operation), operation, null),
        };
    }

    /// <summary>
    /// Takes three numbers in a row, so Point(a, 3) reads a[3] to a[5], right behind the first
    /// vector, and Point(a, 4) reads those behind a quaternion.
    /// </summary>
    private static Vector3 Point(float[] a, int at) => new(a[at], a[at + 1], a[at + 2]);

    /// <summary>
    /// Takes four numbers in the order x, y, z, w and does not normalise them. The inputs are
    /// rounded to four decimals: the squares of 0.1974, -0.1821, 0.9083 and 0.3206 add up to about
    /// 0.9999, and the expected bits include the effect of that.
    /// </summary>
    private static Quaternion Turn(float[] a, int at) => new(a[at], a[at + 1], a[at + 2], a[at + 3]);

    /// <summary>
    /// The order x, y, z must match the order of the expected bits in the table.
    /// </summary>
    private static float[] Numbers(Vector3 v) => [v.x, v.y, v.z];

    /// <summary>
    /// The casts turn the components into 32-bit floats, so quaternions can be compared through the
    /// same bit conversion as vectors. The real part w comes last, as in Turn.
    /// </summary>
    private static float[] Numbers(Quaternion q) => [(float)q.x, (float)q.y, (float)q.z, (float)q.w];
}
