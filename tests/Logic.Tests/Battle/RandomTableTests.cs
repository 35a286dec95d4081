using K.Logic;

namespace RuneClash.Logic.Tests.Battle;

public class RandomTableTests
{
    /// <summary>All clients and all stored replays depend on these numbers.</summary>
    [Theory]
    [InlineData(0, new[] { 1, 134775814, 59921379, 64772255, 98446097, 68056259 })]
    [InlineData(12345, new[] { 44455204, 169025947, 74023925, 38181954, 231176491, 124979784 })]
    [InlineData(-1, new[] { 134775812, 61037552, 184615013, 31098413, 3487018, 105731641 })]
    [InlineData(2147483647, new[] { 133659651, 207397911, 83820450, 237337050, 264948445, 162703822 })]
    public void A_seed_always_gives_the_same_numbers(int seed, int[] expected)
    {
        RandomTable table = new();
        table.CreateTable(seed, null!);

        foreach (int number in expected)
            Assert.Equal(number, table.Random());
        // The table has 512 numbers. After the last one, the first one follows again.
        for (int i = expected.Length; i < 512; i++)
            table.Random();
        Assert.Equal(expected[0], table.Random());
    }

    [Fact]
    public void A_range_with_only_one_value_uses_no_random_number()
    {
        RandomTable table = new();
        table.CreateTable(7, null!);

        Assert.Equal(5, table.RandomRange(5, 5));
        Assert.Equal(9, table.RandomRangeIncludeMax(9, 8));
        Assert.Equal(0, table.randomIndex);
        // `RandomRangeIncludeMax` uses a number here, although only 5 is possible.
        Assert.Equal(5, table.RandomRangeIncludeMax(5, 5));
        Assert.Equal(1, table.randomIndex);
    }
}
