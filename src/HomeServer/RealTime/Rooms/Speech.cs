using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>How much somebody may say in a battle. The game holds its player back earlier; whoever gets here has another one, or a slow line.</summary>
public sealed class Speech
{
    /// <summary>Of one battle.</summary>
    private const int Most = 1000;

    private readonly Queue<long> said = [];
    private int count;

    /// <param name="now">Milliseconds.</param>
    /// <returns>Whether others are to hear it.</returns>
    public bool MaySay(EmoticonPacket word, long now)
    {
        GameConfigData config = DB.Instance.ConfigData;
        while (said.TryPeek(out long first) && now - first > config.EMOTICON_USE_CHECK_TIME * 1000L)
            said.Dequeue();
        // a computer's player speaks over the same line
        if (said.Count >= 2 * config.EMOTICON_USE_LIMIT || count >= Most || DB.Instance.FindEmoticonProperty(word.emoticonId) == null)
            return false;
        said.Enqueue(now);
        count++;
        return true;
    }
}
