using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>Emoticons in a battle. Some guests, who are AI players, send one at the beginning and when a tower falls.</summary>
public sealed partial class BattleRoom
{
    /// <summary>Milliseconds after which a guest sends his emoticon.</summary>
    private const int ShortestThought = 800;
    private const int LongestThought = 3000;

    private readonly List<EmoticonPacket> emoticons = [];
    private (int Word, long Due) thought;

    /// <summary>All emoticons so far. Players can still send some while their battle is being stored.</summary>
    public IReadOnlyList<EmoticonPacket> Emoticons
    {
        get
        {
            lock (seats)
                return [.. emoticons];
        }
    }

    private void Say(EmoticonPacket word)
    {
        word.eventFrame = GameFrameController.ConvertTimeMsToFrameCount(PlayTime);
        emoticons.Add(word);
        SendAll(new Emoticon { _emoticon = word }, loadedOnly: true);
    }

    /// <summary>Plans the greeting of a guest, who always uses the same one.</summary>
    private void ThinkOfGreeting() =>
        Think(static row =>
        {
            int[] greetings =
            [
                .. DB
                    .Instance.emoticonTable.Values.Where(static word => word.USE_TYPE == EmoticonAIUseType.Start)
                    .Select(static word => word.ID),
            ];
            return greetings.Length == 0 ? 0 : greetings[row.ID % greetings.Length];
        });

    private void ThinkOfTower(long winner) => Think(row => winner == row.ID ? row.EMOTICON_WIN : row.EMOTICON_LOSE);

    /// <summary>Plans an emoticon of the AI player. It replaces an earlier one that was not sent yet.</summary>
    private void Think(Func<HousePlayerProperty, int> word)
    {
        if (
            Array.Find(seats, static seat => seat.IsComputer) is not { } guest
            || Array.Find(ServerTables.Rewards.Guests, row => row.ID == guest.Player.uid) is not { } row
            || System.Random.Shared.Next(100) >= row.EMOTICON_CHANCE
        )
            return;
        lock (seats)
            thought = (word(row), clock() + System.Random.Shared.Next(ShortestThought, LongestThought));
    }

    private void SayThought(long now)
    {
        if (thought.Word == 0 || now < thought.Due || phase != Phase.Playing)
            return;
        Say(new EmoticonPacket { userid = Array.Find(seats, static seat => seat.IsComputer)!.Player.uid, emoticonId = thought.Word });
        thought = default;
    }
}
