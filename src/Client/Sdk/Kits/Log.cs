using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>
/// The log of the kits, which are the game's access to the publisher's platform. Also passes the game's own log to the platform.
/// </summary>
public static class Log
{
    private static readonly Kit Kit = new("Log", "com.velmora.gantry.VLGLogGantry");

    /// <summary>Writes the message only if the log of the platform is on.</summary>
    public static void Debug(string message)
    {
        if (Configuration.GetUseLog())
            Gantry.Log.Info(message);
    }

    public static void Warning(string message)
    {
        if (Configuration.GetUseLog())
            Gantry.Log.Warning(message);
    }

    public static void Error(string message) => Gantry.Log.Error(message);

    /// <param name="pcSeq">The player's user id in the game.</param>
    public static void SendGameLog(int logId, int detailId, string pcSeq, IDictionary<string, object?>? logDataDic) =>
        Kit.Ask<object>("vlg_log_sendGameLog", logId, detailId, pcSeq, Utils.ToJson(logDataDic));

    /// <summary>Logs an answer without its secrets.</summary>
    internal static void Reply(string line, CallbackMessage message)
    {
        if (Configuration.GetUseLog())
            Gantry.Log.Info(line + Utils.WithoutSecrets(message.ToString()));
    }
}
