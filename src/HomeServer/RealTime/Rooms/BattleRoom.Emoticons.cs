using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>Emoticons in a battle. AI players may send one at the beginning and when a tower falls.</summary>
public sealed partial class BattleRoom
{
    /// <summary>
    /// Milliseconds from the start of the battle, or from the fall of a tower, until the AI player sends an emoticon: a random number
    /// between these two.
    /// </summary>
    private const int ShortestDelay = 800;
    private const int LongestDelay = 3000;

    private readonly List<EmoticonPacket> emoticons = [];
    private (int Id, long Due) planned;

    /// <summary>
    /// A copy of all emoticons of the players so far, without those of spectators. Players can still send some while their battle is being
    /// stored.
    /// </summary>
    public IReadOnlyList<EmoticonPacket> Emoticons
    {
        get
        {
            lock (seats)
                return [.. emoticons];
        }
    }

    private void SendEmoticon(EmoticonPacket emoticon)
    {
        emoticon.eventFrame = GameFrameController.ConvertTimeMsToFrameCount(PlayTime);
        emoticons.Add(emoticon);
        SendAll(new Emoticon { _emoticon = emoticon }, loadedOnly: true);
    }

    /// <summary>Plans the AI player's greeting at the start of the battle. Each AI player always uses the same one.</summary>
    private void PlanGreeting() =>
        PlanEmoticon(static row =>
        {
            int[] greetings =
            [
                .. DB
                    .Instance.emoticonTable.Values.Where(static emoticon => emoticon.USE_TYPE == EmoticonAIUseType.Start)
                    .Select(static emoticon => emoticon.ID),
            ];
            return greetings.Length == 0 ? 0 : greetings[row.ID % greetings.Length];
        });

    private void PlanTowerEmoticon(long winner) => PlanEmoticon(row => winner == row.ID ? row.EMOTICON_WIN : row.EMOTICON_LOSE);

    /// <summary>
    /// Plans an emoticon of the AI player, with the probability in his table row. It replaces an earlier one that was not sent yet.
    /// </summary>
    private void PlanEmoticon(Func<HousePlayerProperty, int> choose)
    {
        if (
            Array.Find(seats, static seat => seat.IsComputer) is not { } guest
            || Array.Find(ServerTables.Rewards.Guests, row => row.ID == guest.Player.uid) is not { } row
            || System.Random.Shared.Next(100) >= row.EMOTICON_CHANCE
        )
            return;
        lock (seats)
            planned = (choose(row), clock() + System.Random.Shared.Next(ShortestDelay, LongestDelay));
    }

    private void SendPlannedEmoticon(long now)
    {
        if (planned.Id == 0 || now < planned.Due || phase != Phase.Playing)
            return;
        SendEmoticon(
            new EmoticonPacket { userid = Array.Find(seats, static seat => seat.IsComputer)!.Player.uid, emoticonId = planned.Id }
        );
        planned = default;
    }
}
