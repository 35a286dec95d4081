using K.HTTP;
using K.NetworkPackets;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>How the training of a card went. A victory is kept until the server has answered, also while the player signs in again or has closed the game.</summary>
internal sealed class TrainingResult
{
    public int card;
    public int step;
    public PLAYERCONDITION condition;
    public GamePacket[] commands = [];

    /// <summary>Several may play on one machine.</summary>
    private static string Key => $"_wonTraining{MainSystem.userId}";

    /// <summary>Of which the server may not know yet.</summary>
    public static TrainingResult? Unsaved => JsonFields.FromJson<TrainingResult>(Prefs.GetString(Key, ""));

    /// <param name="then">Hears the answer, or none when the player gives up.</param>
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
