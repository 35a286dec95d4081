using K.Network;
using K.NetworkPackets;

namespace RuneClash.Net;

/// <summary>Puts a real-time server's error into words.</summary>
public static class NetworkExtension
{
    public static string GetErrorMsg(this RecvPacket p) => GetErrorMsg((p.json == null ? null : JsonFields.FromJson<Command>(p.json)) ?? new Command { _cmdno = p.cmdNo });

    public static string GetErrorMsg(this Command cmd)
    {
        if (cmd._retcode == 0)
            return $"error : Response data parse failed. Cmd={cmd._cmdno}, ErrorCode={cmd._retcode}";
        string key = $"ERR_{cmd._retcode}";
        return StringTable.ContainKey(key) ? StringTable.Get(key) : $"error : {cmd._cmdno} / {cmd._retcode}";
    }
}
