/*
 * Loads a home server with connections, requests, battles and sign-ins until a limit has to act,
 * and checks that other players still get their answers. Scripted clients and raw HTTP or TCP
 * connections create the load. Tests that need a busy server start their work without awaiting it,
 * measure something else meanwhile, and only then let it end. The helpers at the end post a signed
 * request over HTTP, hand a sign-in directly to the server's API with a chosen sender address, or
 * poll a condition.
 */
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading.Tasks;
using K.ChatPackets;
using K.HTTP;
using K.Logic;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

/// <summary>
/// Tests that one player or one computer can't use up the server for all others, and that a replaced key opens no account.
/// </summary>
public sealed class LimitTests : ServerTest
{
    [Fact]
    public async Task A_player_can_have_only_ten_connections()
    {
        using ScriptedClient greedy = SignIn("greedy");
        using ScriptedClient other = SignIn("other");
        List<ScriptedLine> held = [];
        for (int i = 0; i < 300; i++)
        {
            // Every line uses the same uid and key, so all 300 count for one player. They come
            // faster than the server may close them, which is why the count is polled below.
            ScriptedLine line = new(Server.RealTimePort, greedy.Uid, greedy.Key!);
            line.Send(greedy.Sign(new K.MatchPackets.MatchRequest { isFriendly = true, isFriendlyHost = true }));
            held.Add(line);
        }
        // This has to come before the other player opens his chat, because Lines counts the
        // connections of all players.
        await Until(() => Server.Lines <= 10);
        using ScriptedLine chat = other.Chat();
        await chat.Until<StatusList>((int)CmdNo.STATUS_LIST);
        // the newest connection still waits for a friend
        await held[^1].Until<K.MatchPackets.MatchWaitTime>(205);
        held.ForEach(static line => line.Dispose());
    }

    [Fact]
    public void A_player_who_follows_too_many_others_loses_none_of_them()
    {
        using ScriptedClient fan = SignIn("fan");
        using ScriptedClient star = SignIn("star");
        long[] followed = [.. Enumerable.Range(1, 200).Select(static number => (long)number)];
        // The account gets a copy of the array. If the server changed the list in place, the
        // expected value below would stay as it is.
        Give(fan, account => account.follows = [.. followed]);
        Assert.Equal((int)Result.FRIEND_LIST_FULL, fan.Ask<FollowAddResponse>(new FollowAddRequest(star.Uid))._error);
        Assert.Equal(followed, Own(fan).follows);
    }

    /// <summary>Battles that nobody joins count, too.</summary>
    [Fact]
    public async Task A_player_who_begins_too_many_battles_has_to_pause()
    {
        using ScriptedClient greedy = SignIn("greedy");
        using ScriptedClient friend = SignIn("friend");
        Befriend(greedy, friend);
        // Returns how many battles were made before the server stopped answering. If the first
        // four pairs get a battle and the fifth gets none within three seconds, i is 4. The lines
        // are closed at the end of each round without joining the battle.
        Task<int> fights = Task.Run(async () =>
        {
            for (int i = 0; ; i++)
            {
                using ScriptedLine host = greedy.Invite();
                using ScriptedLine guest = new(Server.RealTimePort, friend.Uid, friend.Key!);
                guest.Send(
                    friend.Sign(
                        new K.MatchPackets.MatchRequest
                        {
                            modeId = (int)K.NetworkPackets.GAME_TYPE.pvp,
                            isFriendly = true,
                            fuid = greedy.Uid,
                        }
                    )
                );
                Task<K.MatchPackets.MatchMade> made = host.Until<K.MatchPackets.MatchMade>(203);
                if (await Task.WhenAny(made, Task.Delay(3000)) != made)
                    return i;
            }
        });
        Assert.InRange(await fights, 3, 6);
    }

    /// <summary>
    /// Only one request at a time can use the accounts. While one takes long, 150 others wait, which could use up all threads.
    /// </summary>
    [Fact]
    public async Task Many_requests_that_wait_for_the_accounts_do_not_delay_battles()
    {
        await Server.Start();
        using ScriptedClient player = SignIn("fighter");
        int pings = 0;
        // The test only needs to know that pings still arrive, so it counts them and ignores the
        // time that each one reports.
        player.Waited += _ => pings++;
        _ = player.Fight();
        // The battle must already be running before the accounts are blocked, because a player
        // needs the accounts to get into a battle.
        await Until(() => pings > 5);
        using System.Net.Http.HttpClient web = new();
        byte[] frame = K.AESCipher.Pack(0, new RefreshRequest()._command, "{}"u8, null, isBigEndianHeader: true)!;
        using System.Threading.ManualResetEventSlim mayEnd = new();
        // LongRunning gives the blocking call a thread of its own. On a pool thread it would
        // itself take away one of the threads whose shortage is tested here.
        Task longRequest = Task.Factory.StartNew(() => Server.Api.Do(mayEnd.Wait), TaskCreationOptions.LongRunning);
        Task[] asking =
        [
            .. Enumerable.Range(0, 150).Select(_ => web.PostAsync(Server.Address + "/api", new System.Net.Http.ByteArrayContent(frame))),
        ];
        // Counts from zero again, so that only pings that arrive while the accounts are blocked
        // can fulfil the next condition.
        pings = 0;
        await Until(() => pings > 20);
        // Until this is set, neither the long request nor the 150 waiting ones can end, so
        // awaiting them earlier would hang the test.
        mayEnd.Set();
        await longRequest;
        await Task.WhenAll(asking);
    }

    /// <summary>To check a training, the server has to calculate its battle again.</summary>
    [Fact]
    public async Task Replayed_trainings_do_not_delay_other_requests()
    {
        await Server.Start();
        // With 8 processors there are 16 pupils, so their battles would keep every processor busy
        // if nothing limited the calculation.
        ScriptedClient[] pupils = [.. Enumerable.Range(0, 2 * Environment.ProcessorCount).Select(i => SignIn($"pupil {i}"))];
        Task[] judged = [.. pupils.Select(EndTraining)];
        // This request is sent after all trainings. When its answer arrives, at most half of them
        // may be done, for example 8 of 16. Otherwise it has probably waited behind them.
        await Post(pupils[0], new RefreshRequest());
        Assert.InRange(judged.Count(static one => one.IsCompleted), 0, judged.Length / 2);
        await Task.WhenAll(judged);
        Array.ForEach(pupils, static pupil => pupil.Dispose());
    }

    [Fact]
    public async Task Trainings_that_a_player_ends_at_the_same_time_are_refused_except_for_one()
    {
        await Server.Start();
        using ScriptedClient pupil = SignIn("pupil");
        // Each call runs up to its first real wait before the next one starts. The pupil therefore
        // signs one request after the other, and only their handling on the server overlaps.
        Result[] answers = await Task.WhenAll(Enumerable.Range(0, 100).Select(_ => EndTraining(pupil)));
        Assert.Contains(Result.SESSION_EXPIRED, answers);
    }

    private Task<Result> EndTraining(ScriptedClient pupil)
    {
        TrainingSaveRequest training = new(1101, 1, (int)PLAYERCONDITION.PLAYERCONDITION_WON) { commands = [] };
        // The signature has to be in the request before Post turns it into JSON.
        pupil.Sign(training);
        return Post(pupil, training);
    }

    /// <summary>
    /// Encrypts the request with the player's key, sends it over HTTP and decrypts the answer with
    /// the same key. The request must already be signed if the server expects that. Only the error
    /// code of the answer is returned.
    /// </summary>
    private async Task<Result> Post(ScriptedClient player, Request request)
    {
        using System.Net.Http.HttpClient web = new();
        byte[] frame = K.AESCipher.Pack(
            player.Uid,
            request._command,
            Encoding.UTF8.GetBytes(JsonFields.ToJson(request)),
            player.Key,
            isBigEndianHeader: true
        )!;
        using System.Net.Http.HttpResponseMessage answer = await web.PostAsync(
            Server.Address + "/api",
            new System.Net.Http.ByteArrayContent(frame)
        );
        return (Result)
            JsonFields
                .FromJson<Response>(Encoding.UTF8.GetString(K.AESCipher.Unpack(await answer.Content.ReadAsByteArrayAsync(), player.Key)))!
                ._error;
    }

    /// <summary>
    /// The client signs in to the chat many times and doesn't read the replies. Each reply contains the long history of its team's chat.
    /// </summary>
    [Fact]
    public async Task A_client_that_does_not_read_its_replies_is_disconnected()
    {
        using ScriptedClient founder = SignIn("founder");
        Give(founder, static account => account.pvp.topRank = 5);
        Assert.Equal(0, founder.Ask<TeamCreateResponse>(new TeamCreateRequest("Lanterns", true, "DE", 0, 1, 0, false))._error);
        // 100 entries of 200 characters give a history of at least 20,000 characters. They are
        // added directly to the accounts, so this has to happen inside Do.
        Server.Api.Do(() =>
        {
            for (int i = 0; i < 100; i++)
                Server.Api.Accounts.Talks.Add(
                    Own(founder).teamId,
                    TalkRoom.Chat,
                    new HistoryEntry { uid = founder.Uid, content = new string('a', 200) }
                );
        });
        using TcpClient deaf = new("127.0.0.1", Server.RealTimePort) { ReceiveBufferSize = 1024 };
        Login login = founder.Sign(new Login(founder.Uid, ""));
        // The real-time port expects the header in the other byte order than the HTTP requests of
        // this class.
        byte[] ask = K.AESCipher.Pack(
            founder.Uid,
            login._cmdno,
            Encoding.UTF8.GetBytes(JsonFields.ToJson(login)),
            founder.Key,
            isBigEndianHeader: false
        )!;
        try
        {
            // 190 replies of 20,000 characters are about 3.8 million characters, far more than the
            // small receive buffer takes. The rest piles up at the server.
            for (int i = 0; i < 190; i++)
                await deaf.GetStream().WriteAsync(ask);
        }
        catch (IOException)
        {
            // the server has already disconnected him
        }
        await Until(() => Server.Lines == 0);
    }

    [Fact]
    public void Long_ids_open_no_account_and_another_computer_can_create_a_limited_number()
    {
        using ScriptedClient swollen = new(ServerDoor.To(Server), "swollen") { Device = new string('d', 20_000) };
        Assert.Equal(
            (int)Result.CHANNEL_ACCOUNT_NOTFOUND,
            swollen.Ask<LoginResponse>(new LoginRequest { deviceId = swollen.Device })._error
        );

        // The names differ, so each success creates an account. Exactly the first 100 of the 150
        // attempts may succeed, and the limit belongs to the address, as the next line shows.
        Assert.Equal(100, Enumerable.Range(0, 150).Count(i => SignInFrom("192.168.7.7", i)));
        Assert.True(SignInFrom("192.168.7.8", 1000));
        // a player who has an account can still sign in
        Assert.True(SignInFrom("192.168.7.7", 5));
    }

    /// <summary>
    /// A player signs in with the key of his installation. When it is replaced, the old one no longer opens the account, because somebody
    /// may know it. Another computer of the player keeps its own key.
    /// </summary>
    [Fact]
    public void A_new_key_replaces_the_old_one()
    {
        using ScriptedClient player = SignIn("owner");
        using ScriptedClient tablet = new(ServerDoor.To(Server), "owner") { Device = "tablet" };
        Give(player, static account => account.otherDevices.Add("tablet"));
        // The second round names a former key that has already been replaced. A client that
        // repeats its request must still get in.
        for (int i = 0; i < 2; i++)
            Assert.Equal(0, SignInAs("new", "owner"));
        Assert.NotEqual(0, SignInAs("owner", ""));
        // Naming the replaced key as the former one doesn't help a third device either.
        Assert.NotEqual(0, SignInAs("thief", "owner"));
        Assert.Equal((0, 0), (SignInAs("new", ""), SignInAs("tablet", "")));
        Assert.Equal("new", Own(player).device);

        int SignInAs(string device, string former) =>
            SignIn(
                new LoginRequest
                {
                    _pid = "owner",
                    deviceId = device,
                    formerDeviceId = former,
                }
            );
    }

    /// <summary>With TLS, a connection costs the server more before the player has proven who he is.</summary>
    [Fact]
    public async Task Unfinished_handshakes_do_not_keep_players_out()
    {
        if (OwnPorts.Address is not { } address || !OperatingSystem.IsLinux())
            return;
        string folder = Path.Combine(Folder, "sealed");
        HomeSettings settings = HomeSettings.Load(folder);
        OwnPorts.Take(settings);
        settings.host = address;
        // The client below loads its settings from this folder, so the changed host and ports have
        // to be in the file.
        File.WriteAllText(Path.Combine(folder, HomeSettings.FileName), JsonFields.ToJson(settings));
        await using HomeServer server = new(settings, folder, ContentFolder.FindRepositoryFolder("packed"));
        await server.Start();
        List<TcpClient> silent = [];
        for (int i = 0; i < 2500; i++)
        {
            // The sender address is fixed, so that these connections count for another computer
            // than the player's.
            TcpClient line = new(new IPEndPoint(IPAddress.Parse("127.0.0.2"), 0));
            // Added before it connects, so that a line whose connection fails is disposed, too.
            silent.Add(line);
            try
            {
                await line.ConnectAsync(address, i % 2 == 0 ? settings.tcpPort : settings.httpPort);
                // the beginning of a TLS handshake that is never completed
                await line.GetStream().WriteAsync(new byte[] { 22, 3, 1, 2, 0, 1 });
            }
            catch (Exception e) when (e is SocketException or IOException)
            {
                // this address already has too many connections
            }
        }
        using ScriptedClient player = new(ServerDoor.To(HomeSettings.Load(folder)), "player");
        // All silent connections are still held open here. They are closed only after the player
        // has signed in and received his chat status.
        player.SignIn();
        using ScriptedLine chat = player.Chat();
        await chat.Until<StatusList>((int)CmdNo.STATUS_LIST);
        silent.ForEach(static line => line.Dispose());
    }

    private bool SignInFrom(string address, int number) =>
        SignIn(new LoginRequest { _pid = $"newcomer-{number}", deviceId = "x" }, IPAddress.Parse(address)) == 0;

    /// <summary>
    /// Calls the API without a network connection, which lets the caller choose the sender address.
    /// A player who signs in has no key yet, so the frame carries uid 0 and no password, and the
    /// reply is opened with the promised password after its header is skipped.
    /// </summary>
    private int SignIn(LoginRequest request, IPAddress? from = null)
    {
        byte[] frame = K.AESCipher.Pack(
            uid: 0,
            request._command,
            Encoding.UTF8.GetBytes(JsonFields.ToJson(request)),
            password: null,
            isBigEndianHeader: true
        )!;
        byte[] reply = Server.Api.Answer(frame, "", from);
        return JsonFields.FromJson<Response>(K.WireText.Open(reply.AsSpan(K.AESCipher.HeaderSize), K.AESCipher.PROMISED_PASSWORD))!._error;
    }

    /// <summary>
    /// Checks every 100 ms, for about 30 seconds at most. The condition is evaluated once more at
    /// the end, so it should stay true once it has become true.
    /// </summary>
    private static async Task Until(Func<bool> isSo)
    {
        for (int i = 0; i < 300 && !isSo(); i++)
            await Task.Delay(100);
        Assert.True(isSo());
    }
}
