using K.NetworkPackets;

namespace RuneClash.HomeServer.Tests;

public sealed class SpeechTests : ServerTest
{
    /// <summary>An unmodified client lets its player send five emoticons in a row, and then makes him wait.</summary>
    [Fact]
    public void Most_emoticons_of_a_flood_are_dropped()
    {
        Speech speech = new([1, 4711]);
        EmoticonPacket word = new() { emoticonId = 1 };
        Assert.InRange(Enumerable.Range(0, 10_000).Count(now => speech.MaySay(word, now / 2)), 5, 10);
        // after a pause the player can send emoticons again, but only those that exist
        Assert.True(speech.MaySay(word, 60_000));
        Assert.False(speech.MaySay(new EmoticonPacket { emoticonId = 4711 }, 60_000));
    }
}
