using K.HTTP;
using K.NetworkPackets;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// The result of a card's training. A victory is stored until the server has answered, so that <see cref="Notice_WonTraining"/> can send it
/// again after a restart of the game. If the player gives up after an error, the victory is lost. But if the server may already have given
/// the reward, the game restarts and sends the victory again.
/// </summary>
internal sealed class TrainingResult
{
    public int card;
    public int step;
    public PLAYERCONDITION condition;
    public GamePacket[] commands = [];

    /// <summary>Contains the player's id, because several players may use this computer.</summary>
    private static string Key => $"_wonTraining{MainSystem.userId}";

    /// <summary>The stored victory of which the server may not know yet, or null.</summary>
    public static TrainingResult? Unsaved => JsonFields.FromJson<TrainingResult>(Prefs.GetString(Key, ""));

    /// <param name="then">Gets the reply, or null if the player has given up after an error.</param>
    public static void Save(TrainingResult result, Action<TrainingSaveResponse?> then)
    {
        if (result.condition == PLAYERCONDITION.PLAYERCONDITION_WON)
        {
            Prefs.SetString(Key, JsonFields.ToJson(result));
            Store.Save();
        }
        Server.Ask<TrainingSaveResponse>(
            new TrainingSaveRequest(result.card, result.step, (int)result.condition) { commands = result.commands },
            End,
            () => End(null)
        );

        void End(TrainingSaveResponse? reply)
        {
            Prefs.DeleteKey(Key);
            then(reply);
        }
    }
}
