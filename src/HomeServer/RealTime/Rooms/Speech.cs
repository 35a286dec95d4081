using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>
/// Limits the emoticons that a player or spectator can send in a battle. An unmodified client has a stricter limit of its own.
/// </summary>
/// <param name="owned">Ids of the emoticons that the player or spectator owns.</param>
public sealed class Speech(int[] owned)
{
    /// <summary>Number of emoticons in one battle.</summary>
    private const int Most = 1000;

    private readonly Queue<long> said = [];
    private int count;

    /// <param name="now">Milliseconds.</param>
    /// <returns>Whether the emoticon may be shown to the others.</returns>
    public bool MaySay(EmoticonPacket word, long now)
    {
        GameConfigData config = DB.Instance.ConfigData;
        while (said.TryPeek(out long first) && now - first > config.EMOTICON_USE_CHECK_TIME * 1000L)
            said.Dequeue();
        // allow twice the limit of a player's client, because delayed emoticons can arrive close together
        if (
            said.Count >= 2 * config.EMOTICON_USE_LIMIT
            || count >= Most
            || !owned.Contains(word.emoticonId)
            || DB.Instance.FindEmoticonProperty(word.emoticonId) == null
        )
            return false;
        said.Enqueue(now);
        count++;
        return true;
    }
}
