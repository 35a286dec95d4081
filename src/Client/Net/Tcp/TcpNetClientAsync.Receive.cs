using System.IO;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Threading.Tasks;

namespace K.Network;

// Receives records on a worker thread. Each call of `Receive` belongs to one socket, and changes nothing after that socket was closed.
public partial class TcpNetClientAsync
{
    private const int BufferSize = 65336;

    private readonly byte[] tempBuf = new byte[BufferSize];
    private readonly RingBuffer recvBuf = new(BufferSize);
    private readonly byte[] header = new byte[AESCipher.HeaderSize];

    private async Task Receive(Socket own, Stream? opened)
    {
        int count;
        do
        {
            TcpResult failure = TcpResult.Fail_DisconnectedFromServer;
            try
            {
                // read only as much as fits; the rest waits in the socket
                Memory<byte> room = tempBuf.AsMemory(0, recvBuf.Free);
                count = await (opened?.ReadAsync(room) ?? own.ReceiveAsync(room)).ConfigureAwait(false);
            }
            catch (Exception e) when (e is SocketException or IOException or ObjectDisposedException)
            {
                count = 0;
                failure = TcpResult.Fail_Unknown;
            }
            lock (socketLock)
            {
                if (own != socket)
                    return;
                if (count <= 0 || !ReadRecords(count))
                {
                    CloseSocket();
                    recvQueue.Enqueue(new RecvPacket(failure, -1, null));
                    return;
                }
            }
        } while (count > 0);
    }

    /// <returns>False if the data is invalid, so that the connection has to be closed.</returns>
    private bool ReadRecords(int count)
    {
        if (!recvBuf.Write(tempBuf, 0, count))
        {
            Logger_.LogError("[received] buffer is full");
            return false;
        }
        while (recvBuf.Peek(header, 0, header.Length) > 0)
        {
            int command;
            int size;
            try
            {
                (command, size, _) = AESCipher.ReadHeader(header, isBigEndianHeader: false);
            }
            catch (CryptographicException e)
            {
                Logger_.LogErrorFormat("[received] ReceiveCallback exception = {0}", e.Message);
                return false;
            }
            // Valid records are shorter. The log calls this length negative, because it would be negative as a `short`.
            if (size > short.MaxValue)
            {
                Logger_.LogErrorFormat("[received] ReceiveCallback exception = {0}", "a record of negative length");
                return false;
            }
            if (recvBuf.BytesLeftToRead() < header.Length + size)
                break;
            byte[] body = new byte[size];
            recvBuf.Read(header, 0, header.Length, true);
            recvBuf.Read(body, 0, size, true);
            if ((WireText.Open(body, MainSystem.EncryptionPassword) ?? WireText.Open(body, AESCipher.PROMISED_PASSWORD)) is { } text)
                handleCommand((short)command, text);
            else
                Logger_.LogErrorFormat("[received] ReceiveCallback exception2 = {0}", $"record {command} can't be opened");
        }
        return true;
    }

    private void handleCommand(int command, string text)
    {
        if (on_RecvPacket == null)
            Logger_.Log("handleCommand on_RecvPacket callback null");
        recvQueue.Enqueue(new RecvPacket(TcpResult.OK, command, text));
    }

    /// <summary>Closes the socket. Call it only while holding <see cref="socketLock"/>.</summary>
    private void CloseSocket()
    {
        if (socket is not { } open)
            return;
        socket = null;
        encrypted = null;
        sending = Task.CompletedTask;
        recvBuf.Clear();
        try
        {
            open.Shutdown(SocketShutdown.Both);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // the socket was already disconnected, or never connected
        }
        open.Dispose();
    }
}
