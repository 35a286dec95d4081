using System.Net.Sockets;

namespace K.Network;

public static class SocketExtensions
{
    /// <summary>A socket that is readable but has nothing to read was closed by the other side.</summary>
    /// <param name="wait_timems">Microseconds.</param>
    public static bool IsConnected(this Socket? socket, int wait_timems)
    {
        if (socket == null)
            return false;
        try
        {
            return !(socket.Poll(wait_timems, SelectMode.SelectRead) && socket.Available == 0);
        }
        catch (ObjectDisposedException e)
        {
            Debug.LogErrorFormat("socket IsConnected : {0}", e.Message);
            return false;
        }
        catch (SocketException e)
        {
            Debug.LogError(e.Message);
            return false;
        }
    }
}
