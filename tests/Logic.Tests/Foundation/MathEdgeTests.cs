/*
 * Pins down results at the edges of the maths types, the curves and the seeded shuffle, so that a
 * rewrite which changes them is noticed. The tests are independent of each other and call plain
 * functions on values that they make themselves.
 */
using K;
using K.Logic;

namespace RuneClash.Logic.Tests.Foundation;

public class MathEdgeTests
{
    [Fact]
    public void VectorsThatAreTooShortHaveNoDirection()
    {
        Assert.Equal(Vector3.zero, new Vector3(1e-5f, 0f, 0f).Normalized);
        Assert.Equal(Quaternion.identity, Quaternion.LookRotation(Vector3.zero));
        // A zero vector counts as perpendicular in `Angle180`, whereas `Angle360` gives 0 for it.
        Assert.Equal(90f, Vector3.Angle180(Vector3.zero, Vector3.up));
        Assert.Equal(0f, Vector3.Angle360(Vector3.zero, Vector3.zero));
        Assert.Equal(Quaternion.identity, Quaternion.Slerp(default, default, 0.5f));
    }

    [Fact]
    public void NearbyPlacesAreTheSamePlaceButNotTheSameKey()
    {
        Vector3 a = new(1f, 2f, 3f);
        Vector3 b = new(1.000001f, 2f, 3f);
        // The two x values differ by about 0.000001, which `==` tolerates and `Equals` does not.
        // So vectors that are `==` can still be two keys of a dictionary.
        Assert.True(a == b);
        Assert.False(a.Equals(b));
        Assert.False(a.Equal(b));
        Assert.True(new Vector3(float.NaN, 0f, 0f).Equals(new Vector3(float.NaN, 0f, 0f)));
    }

    [Theory]
    [InlineData(-1f, 0f, 270f)]
    [InlineData(1f, 0f, 90f)]
    [InlineData(0f, -1f, 180f)]
    public void AnglesGoFrom0To360Degrees(float x, float z, float expected) =>
        Assert.Equal(expected, Vector3.Angle360(Vector3.forward, new Vector3(x, 0f, z)), 0.0001f);

    [Fact]
    public void YawTowardsGivesTheSameBitsAsLookRotation()
    {
        System.Random random = new(5);
        float[] edges = [0f, -0f, 1f, -1f, 1e-6f, -1e-6f, 1e-30f, 3e19f, float.NaN];
        // The 9 values make 81 pairs: i = 10 takes `edges[1]` for both x and z, which is -0 and
        // -0.
        int edgePairs = edges.Length * edges.Length;
        for (int i = 0; i < 200_000; i++)
        {
            // first all pairs of edge cases, then random numbers
            float x = i < edgePairs ? edges[i / edges.Length] : random.NextSingle() * 4f - 2f;
            float z = i < edgePairs ? edges[i % edges.Length] : random.NextSingle() * 4f - 2f;
            float expected = Quaternion.YawOf(Quaternion.LookRotation(new Vector3(x, 0f, z), Vector3.up));
            // Comparing bits tells 0 from -0 and lets NaN match NaN. `==` would do neither.
            Assert.True(
                BitConverter.SingleToInt32Bits(expected) == BitConverter.SingleToInt32Bits(Quaternion.YawTowards(x, z)),
                $"{x:R} {z:R}"
            );
        }
    }

    [Fact]
    public void CurvesRunOnBeyondTheirEnds()
    {
        Curve curve = new(2f, 5f);
        Assert.Equal([2f, 3.5f, 5f], [curve.Evaluate(0f), curve.Evaluate(0.5f), curve.Evaluate(1f)]);
        // The result is not held at the end value. A cubic such as 3t² - 2t³ gives 6.75 - 6.75 = 0
        // at 1.5.
        Assert.Equal(0f, Curve.zeroToOne.Evaluate(1.5f));
        Assert.False(float.IsFinite(new Curve([new Keyframe(0f, 1f)]).Evaluate(0f)));
    }

    /// <summary>
    /// The exact orders are expected, so another generator or order of swaps fails here even if it
    /// shuffles just as well.
    /// </summary>
    [Theory]
    [InlineData(0, new[] { 5, 7, 3, 8, 1, 4, 6, 2 })]
    [InlineData(77, new[] { 2, 1, 4, 5, 6, 8, 7, 3 })]
    [InlineData(268435454, new[] { 5, 6, 1, 2, 7, 4, 3, 8 })]
    public void ASeedGivesItsDeckOrderForEver(int seed, int[] expected)
    {
        int[] deck = [1, 2, 3, 4, 5, 6, 7, 8];
        deck.Shuffle(seed);
        Assert.Equal(expected, deck);
    }
}
