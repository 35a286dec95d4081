using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>Lines of the kits, and the game's log for the publisher.</summary>
public static class Log
{
    private static readonly Kit Kit = new("Log", "com.velmora.gantry.VLGLogGantry");

    /// <summary>Only while the platform's log is switched on.</summary>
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

    /// <param name="pcSeq">The player's number.</param>
    public static void SendGameLog(int logId, int detailId, string pcSeq, IDictionary<string, object?>? logDataDic) =>
        Kit.Ask<object>("vlg_log_sendGameLog", logId, detailId, pcSeq, Utils.ToJson(logDataDic));

    /// <summary>An answer without what nobody but its receiver may know.</summary>
    internal static void Reply(string line, CallbackMessage message)
    {
        if (Configuration.GetUseLog())
            Gantry.Log.Info(line + Utils.WithoutSecrets(message.ToString()));
    }
}
