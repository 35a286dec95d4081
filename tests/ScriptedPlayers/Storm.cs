using System.IO;
using System.Net.Http;
using System.Net.Sockets;
using System.Text;
using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.HomeServer.Scripted;

/// <summary>A player who sends forged, damaged, shortened and oversized packets to the HTTP API and the real-time port.</summary>
internal sealed class Storm(ServerDoor door, ScriptedClient player, int seed)
{
    private const int RecordsOnOneLine = 25;

    private static readonly Type[] Requests =
    [
        .. typeof(Request)
            .Assembly.GetTypes()
            .Where(static type => type.IsSubclassOf(typeof(Request)) && !type.IsAbstract && K.Utils.Reflection.FindMaker(type) != null),
    ];
    private static readonly Type[] Records =
    [
        .. typeof(Command).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(Command)) && !type.IsAbstract),
    ];
    private static readonly int[] Openings =
    [
        (int)K.MatchPackets.MatchCmdNo.Request,
        (int)K.MatchPackets.MatchCmdNo.LumenTvRequest,
        (int)CmdNo.join,
        (int)CmdNo.joinObserver,
        (int)K.ChatPackets.CmdNo.LOGIN,
        (int)CmdNo.pingCheck,
    ];

    private readonly System.Random chance = new(seed);

    // Gets some valid ids, so that requests get past the server's first checks.
    private readonly Inventor inventor = new(
        new System.Random(seed),
        [
            player.Uid,
            player.Uid + 1,
            .. player.Login!.cards!.Select(static card => (long)card.cardBaseId),
            .. player.Login.items!.Select(static item => (long)item.itemId),
            .. player.Login.messages!.Select(static letter => letter.sn),
        ]
    );

    /// <summary>Number of requests that the server answered without an error, although their values are random.</summary>
    public int Accepted { get; private set; }

    /// <summary>Sends packets to the HTTP API.</summary>
    public void Ask(int packets)
    {
        for (int i = 0; i < packets; i++)
        {
            Request request = (Request)inventor.Fill(K.Utils.Reflection.FindMaker(inventor.Pick(Requests))!());
            player.Sign(request);
            byte[] frame = Damage(Seal(request._command, Twist(JsonFields.ToJson(request)), isBigEndianHeader: true));
            byte[] reply = [];
            try
            {
                reply = door.Ask(frame);
            }
            catch (HttpRequestException e) when (e.HttpRequestError != HttpRequestError.ConnectionError) { }
            if (reply.Length == 0)
                continue; // too long: the web server itself has refused it
            switch ((Result?)JsonFields.FromJson<Response>(player.Open(reply))?._error)
            {
                case 0:
                    Accepted++;
                    break;
                case null or Result.SESSION_EXPIRED:
                case Result.DECRYPTION_FAILURE when chance.Next(5) == 0:
                    // All requests since the last sign-in have the same `_ckey`, and a session carries out only one of them.
                    player.SignIn();
                    break;
            }
        }
    }

    /// <summary>
    /// Sends packets to the real-time port. Most connections first sign in to the chat or ask for a battle, with a packet that may be
    /// damaged.
    /// </summary>
    public async Task Talk(int packets)
    {
        while (packets > 0)
        {
            using TcpClient line = new("127.0.0.1", door.RealTimePort) { NoDelay = true };
            Task hearing = Hear(line);
            try
            {
                if (chance.Next(4) > 0)
                    await line.GetStream().WriteAsync(Seal(Opening(), isBigEndianHeader: false));
                for (int i = 0; i < RecordsOnOneLine && !hearing.IsCompleted; i++, packets--)
                    await line.GetStream().WriteAsync(Damage(Seal(Forge(), isBigEndianHeader: false)));
            }
            catch (Exception e) when (e is IOException or SocketException)
            {
                // the server has closed the connection, as it should
            }
            packets--;
            line.Client.Shutdown(SocketShutdown.Send);
            await hearing;
        }
    }

    private static async Task Hear(TcpClient line)
    {
        try
        {
            await line.GetStream().CopyToAsync(Stream.Null);
        }
        catch (Exception e) when (e is IOException or SocketException or ObjectDisposedException) { }
    }

    private Command Opening() =>
        chance.Next(3) switch
        {
            0 => player.Sign(new K.ChatPackets.Login(player.Uid, "")),
            1 => player.Sign(new K.MatchPackets.MatchRequest { modeId = (int)GAME_TYPE.pvp }),
            _ => player.Sign(new K.MatchPackets.LumenTvMatchRequest(player.Uid, "", (int)enumCardColor.ALL)),
        };

    private Command Forge()
    {
        Command record = (Command)inventor.Make(inventor.Pick(Records));
        record._cmdno = chance.Next(4) == 0 ? inventor.Pick(Openings) : chance.Next(300);
        return player.Sign(record);
    }

    private byte[] Seal(Command record, bool isBigEndianHeader) =>
        K.AESCipher.Pack(player.Uid, record._cmdno, Encoding.UTF8.GetBytes(Twist(JsonFields.ToJson(record))), player.Key, isBigEndianHeader)
        ?? [];

    private byte[] Seal(string command, string text, bool isBigEndianHeader) =>
        K.AESCipher.Pack(player.Uid, command, Encoding.UTF8.GetBytes(text), player.Key, isBigEndianHeader) ?? [];

    /// <summary>Changes a text as a broken or modified client would. Half of the texts stay as they are.</summary>
    private string Twist(string text)
    {
        int at = chance.Next(text.Length);
        int length = chance.Next(text.Length - at);
        return chance.Next(12) switch
        {
            0 => text[..at],
            1 => text.Remove(at, length),
            2 => text.Insert(at, text.Substring(at, length)),
            3 => text.Remove(at, 1)
                .Insert(at, inventor.Pick(["{", "}", "[", "]", "\"", ",", ":", "\\", "\0", "-", "9", "e9", "\uD83E", "null", "true"])),
            4 => text.Insert(at, new string(inventor.Pick(['[', '{', ' ', '9']), chance.Next(40_000))),
            5 => text.Replace(":0", ":-1", StringComparison.Ordinal),
            _ => text,
        };
    }

    /// <summary>Damages a message as a bad connection would. Most messages stay as they are.</summary>
    private byte[] Damage(byte[] frame)
    {
        if (frame.Length == 0 || chance.Next(8) > 2)
            return frame;
        switch (chance.Next(4))
        {
            case 0:
                return frame[..chance.Next(frame.Length)];
            case 1:
                return [.. frame, .. new byte[chance.Next(100_000)]];
            default:
                frame[chance.Next(frame.Length)] ^= (byte)(1 << chance.Next(8));
                return frame;
        }
    }
}
