using K.Network;
using K.NetworkPackets;

namespace RuneClash.Net;

/// <summary>Finds the text for an error that the server for battles, or the one that searches for opponents, has reported.</summary>
public static class NetworkExtension
{
    public static string GetErrorMsg(this RecvPacket p) =>
        GetErrorMsg((p.json == null ? null : JsonFields.FromJson<Command>(p.json)) ?? new Command { _cmdno = p.cmdNo });

    public static string GetErrorMsg(this Command cmd)
    {
        Debug.LogWarningFormat("[E] [NET] command={0}, error={1}", cmd._cmdno, cmd._retcode);
        string key = $"ERR_{cmd._retcode}";
        return StringTable.Get(cmd._retcode != 0 && StringTable.ContainKey(key) ? key : "ERR_CONNECT_FAIL");
    }
}
