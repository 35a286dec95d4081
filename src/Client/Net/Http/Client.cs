using System.Collections;
using System.Net.Http;
using System.Net.Http.Headers;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Text;
using System.Threading.Tasks;
using K.Network;
using K.Utils;

namespace K.HTTP;

/// <summary>Called when a failed request is given up.</summary>
public delegate void delegateCancelRetry(string errormsg);

/// <summary>
/// Sends requests to the game's server, one after the other. A reply first updates the player's data, then goes to the callback of the
/// caller. Only then the next request is sent.
/// </summary>
public partial class Client : Component
{
    /// <summary>Longest time in seconds for one try of a request.</summary>
    public const int timeout = 30;

    /// <summary>
    /// Seconds without a reply after which a test connection is opened. Also the time limit for a reply after the network address has
    /// changed.
    /// </summary>
    private const double TestAfter = 2;

    /// <summary>
    /// Seconds that the test connection may take. A server may need long for a reply, but it accepts connections at once.
    /// </summary>
    private const double TestTimeout = 8;

    /// <summary>Longest time in milliseconds for which the end of the game waits for replies.</summary>
    private const int LastWait = 2000;

    private const int AutoRetryMaxCount = 1;

    private static readonly List<Result> AutoRetryErrorCodes = [Result.DECRYPTION_FAILURE];

    /// <summary>Stands for a test connection that never succeeds.</summary>
    private static readonly Task NeverConnected = new TaskCompletionSource().Task;

    /// <summary>How often the network address of this computer has changed.</summary>
    private static volatile int addressChanges;

    private readonly RequestQueue requestQueue = new();
    private HttpClient http = MakeHttp();

    /// <summary>Value of <see cref="addressChanges"/> when <see cref="http"/> was created.</summary>
    private int httpAddressChanges = addressChanges;

    /// <summary>The reply to the request that was sent last.</summary>
    private Task lastReply = Task.CompletedTask;

    /// <summary>Server time of the last reply, in seconds since 1970.</summary>
    public long lastResponseTimeStamp { get; private set; }

    public static string serverUrl => MainSystem.Manifest_.web_svr.url;

    /// <param name="canCancelWhenFail">False: the player can't give up the request after a failure.</param>
    /// <param name="cancelRetry">
    /// Called when the request is given up. If it is null, the game restarts instead. It also restarts if the player might otherwise pay
    /// twice.
    /// </param>
    /// <param name="showIndicator">False: the request runs in the background, without a loading icon and without error messages.</param>
    public void send<T>(
        Request request,
        Func<T, bool>? callback = null,
        delegateCancelRetry? cancelRetry = null,
        bool canCancelWhenFail = true,
        bool showIndicator = true
    )
        where T : Response, new() => RunRoutine(doPost(CreatePacket(request, showIndicator), callback, cancelRetry, canCancelWhenFail));

    public void sendWithRequests<T>(
        List<Request> requests,
        Func<T, bool>? callback,
        Action? requestComplated,
        delegateCancelRetry? cancelRetry = null
    )
        where T : Response, new() => RunRoutine(SendInTurn(requests, callback, requestComplated, cancelRetry));

    public RequestQueuePacket CreatePacket(Request request, bool showIndicator)
    {
        RequestQueuePacket packet = RequestQueuePacket.Create(request, showIndicator);
        requestQueue.AddLast(packet);
        requestQueue.Next();
        return packet;
    }

    public bool HasRequestInQueue(enumCmd command) => requestQueue.HasRequest(command);

    /// <summary>Whether such a request is in the queue and shows the loading icon.</summary>
    public bool IsWaitedFor(enumCmd command) => requestQueue.HasRequest(command, withIndicator: true);

    /// <summary>
    /// Sends the requests that still wait in the queue, and waits a moment for the replies. Call this when the game ends, because no frames
    /// follow in which the requests could be completed.
    /// </summary>
    public void FinishAll()
    {
        Request[] waiting = [.. requestQueue.Unsent];
        int time = LastWait / (waiting.Length + 1);
        Task.WaitAny([lastReply], time);
        foreach (Request request in waiting)
        {
            request.PostProcessSend();
            lastReply = TcpNetClientAsync.ObserveErrors(Post(request, KeyFor(request)));
            Task.WaitAny([lastReply], time);
        }
    }

    /// <summary>Drops all requests. Their callbacks don't run any more.</summary>
    public void Clear()
    {
        EndRoutines();
        if (requestQueue.HasIndicatorRequest)
            MainSystem.ShowLoading(false);
        requestQueue.Clear();
    }

    static Client()
    {
        try
        {
            NetworkChange.NetworkAddressChanged += static (_, _) => addressChanges++;
        }
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or PlatformNotSupportedException)
        {
            // Some systems don't report a new address. Then it takes longer until a lost reply is noticed.
        }
    }

    protected override void HookDestroyed() => http.Dispose();

    private static HttpClient MakeHttp()
    {
        HttpClient http = new(SealedLine.MakeHandler(TimeSpan.FromSeconds(timeout))) { Timeout = TimeSpan.FromSeconds(timeout) };
        http.DefaultRequestHeaders.ExpectContinue = false;
        http.DefaultRequestHeaders.CacheControl = new CacheControlHeaderValue { NoCache = true, NoStore = true };
        http.DefaultRequestHeaders.TryAddWithoutValidation("User-Agent", SysInfo.Platform);
        return http;
    }

    private IEnumerator SendInTurn<T>(
        List<Request> requests,
        Func<T, bool>? callback,
        Action? requestComplated,
        delegateCancelRetry? cancelRetry
    )
        where T : Response, new()
    {
        foreach (Request request in requests)
            yield return RunRoutine(doPost(CreatePacket(request, true), callback, cancelRetry, true));
        requestComplated?.Invoke();
    }

    private IEnumerator doPost<T>(
        RequestQueuePacket packet,
        Func<T, bool>? callback,
        delegateCancelRetry? cancelRetry,
        bool canCancelWhenFail
    )
        where T : Response, new()
    {
        // Whether the request belongs to the lobby. If the player has left the lobby when the reply comes, the callback must not open
        // windows. `OpensNothing` is true while such a callback runs. Requests that it sends belong to the lobby, too.
        bool isForLobby = MainSystem.IsLobby || MainSystem.GUIMgr is { OpensNothing: true };
        // This request waits behind one that shows no loading icon. Show the icon now, because the player might press the button again.
        if (packet.showIndicator && requestQueue.IsUnseen)
            MainSystem.ShowLoading(true);
        while (!packet.IsReady)
            yield return null;
        packet.request.PostProcessSend();
        bool isInDoubt = false;
        // `IsWrong` compares this time with the time in the reply. Keep the time of the first try, because the server may answer a repeated
        // request with its stored reply to the first one.
        long asked = KServerTime.GetTime();
        for (int tryCount = 1; ; tryCount++)
        {
            if (requestQueue.HasIndicatorRequest)
                MainSystem.ShowLoading(true);
            byte[]? key = KeyFor(packet.request);
            Task<byte[]> reply = TcpNetClientAsync.ObserveErrors(Post(packet.request, key));
            lastReply = reply;
            Task test = Task.CompletedTask;
            double testEnd = Clock.Awake + TestAfter;
            int seenChanges = addressChanges;
            // Wait for at least one frame, because the caller of send has to finish before its callback runs.
            do
            {
                yield return null;
            } while (!reply.IsCompleted && IsServerReachable(ref test, ref testEnd, ref seenChanges));

            (Result result, T? response, string text) = Decode<T>(reply, key);
            isInDoubt = response == null && (isInDoubt || MayHaveArrived(reply));
            if (response != null)
            {
                packet.request.GenerateCkey();
                lastResponseTimeStamp = response._now;
                MainSystem.userData.SetServerNotice(response.isExistedAlarm, response.maintenanceInfo);
                if (KServerTime.IsWrong(asked, response._now))
                {
                    long shift = response._now - KServerTime.GetTime();
                    KServerTime.SetServerTime(response._now);
                    // KServerTime doesn't change within a frame
                    yield return null;
                    MainSystem.userData.CountAnew(shift);
                }
            }
            if (response == null || !response.IsSuccess())
            {
                Failure failure = new();
                yield return RunRoutine(Fail(failure, packet, tryCount, result, response, text, canCancelWhenFail));
                if (failure.Again)
                    continue;
                if (failure.GivesUp)
                {
                    Finish(packet);
                    if (cancelRetry != null && !(isInDoubt && MovesGoods(new T())))
                        cancelRetry(response?._errormsg ?? "data_null");
                    else
                        MainSystem.Restart();
                }
                yield break;
            }

            // the reply may change the screen, so ignore the second click of a double click
            if (packet.showIndicator)
                UICamera.ExpectDoubleClick();
            // a reply in the background must not end a block by others, for example before a battle
            if (requestQueue.HasIndicatorRequest)
                MainSystem.ShowLoading(false);
            if (response.maintenanceInfo is { } notice && notice.IsValid() && notice.GetHash() != MainSystem.userData.LastServerNoticeHash)
                yield return RunRoutine(Announce(notice));
            bool hasCallbackRun = handleResponse(response, callback, text, isForLobby);
            // Some replies hold back the next request until the player has closed a window. If he has left the lobby, that window is gone,
            // too.
            while (hasCallbackRun && !response.IsComplete() && !(isForLobby && !MainSystem.IsLobby))
                yield return null;
            Finish(packet);
            if (requestQueue.HasIndicatorRequest)
                MainSystem.ShowLoading(true);
            yield break;
        }
    }

    /// <summary>Whether a reply can still be expected. Tests the connection to the server while a request waits for its reply.</summary>
    private static bool IsServerReachable(ref Task test, ref double testEnd, ref int seenChanges)
    {
        // After a change of this computer's address the reply may be lost, because the server sends it to the former address. A loopback
        // address never changes.
        if (seenChanges != addressChanges && !new Uri(serverUrl).IsLoopback)
        {
            test = NeverConnected;
            testEnd = System.Math.Min(testEnd, Clock.Awake + TestAfter);
            seenChanges = addressChanges;
        }
        if (Clock.Awake < testEnd)
            return true;
        if (!test.IsCompletedSuccessfully)
            return false;
        test = TcpNetClientAsync.ObserveErrors(TestConnection(new(serverUrl)));
        testEnd = Clock.Awake + TestTimeout;
        return true;
    }

    private static async Task TestConnection(Uri server)
    {
        using TcpClient line = new();
        await line.ConnectAsync(server.IdnHost, server.Port).ConfigureAwait(false);
    }

    private static byte[]? KeyFor(Request request) => request.IsStaticEncryptKey() ? null : MainSystem.EncryptionPassword;

    private void Finish(RequestQueuePacket packet)
    {
        packet.SetState(RequestQueuePacket.State.RecvResponse);
        requestQueue.Next();
    }

    /// <summary>
    /// Whether the game restarts if such a request is given up after its reply was lost. The client doesn't know then whether the server
    /// has carried it out, so the player might pay twice.
    /// </summary>
    private static bool MovesGoods(Response kind) =>
        kind
            is RewardResponse
                or ShopDailyResetResponse
                or MatchRewardResetResponse
                or LumenPassBuyPassResponse
                or LumenPassBuyPointResponse
                or ModeJoinResponse
                or CardUpgradeResponse
                or TeamCreateResponse
                or TeamNameChangeResponse;

    private static bool MayHaveArrived(Task reply) =>
        reply.Exception?.InnerException
            is not HttpRequestException { HttpRequestError: HttpRequestError.ConnectionError or HttpRequestError.NameResolutionError };

    /// <summary>
    /// Sends a request. If it can't be packed, that counts as a network error, so that the requests behind it are still sent.
    /// </summary>
    private async Task<byte[]> Post(Request request, byte[]? key)
    {
        byte[] frame =
            AESCipher.Pack(MainSystem.userData.userId, request._command, Encoding.UTF8.GetBytes(JsonFields.ToJson(request)), key, true)
            ?? throw new HttpRequestException("The request is too long for a message.");
        using ByteArrayContent content = new(frame);
        content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
        using HttpRequestMessage post = new(HttpMethod.Post, serverUrl) { Content = content };
        if (httpAddressChanges != addressChanges)
        {
            // the open connections of the old client use the former address of this computer
            http.Dispose();
            http = MakeHttp();
            httpAddressChanges = addressChanges;
        }
        post.Headers.ConnectionClose = !MainSystem.Manifest_.web_svr.keepalive;
        using HttpResponseMessage answer = await http.SendAsync(post).ConfigureAwait(false);
        return await answer.Content.ReadAsByteArrayAsync().ConfigureAwait(false);
    }

    private static (Result Result, T? Response, string Text) Decode<T>(Task<byte[]> reply, byte[]? key)
        where T : Response, new()
    {
        if (!reply.IsCompletedSuccessfully)
        {
            Exception? reason = reply.Exception?.InnerException;
            Debug.LogErrorFormat("[http][E] response is null. exception={0}", reason?.Message ?? "time-out");
            return (reason == null ? Result.Fail_ResponseIsNull : Result.Fail_ExceptionHttpSystem, null, "");
        }
        byte[] body = reply.Result;
        string? text = Open(body, key) ?? (key == null ? null : Open(body, null));
        if (text == null)
            return (Result.Fail_Decrypt, null, "");
        return JsonFields.FromJson<T>(text) is { } response ? (Result.OK, response, text) : (Result.Fail_ExceptionJsonParse, null, text);
    }

    private static string? Open(byte[] reply, byte[]? key) =>
        reply.Length < AESCipher.HeaderSize ? null : WireText.Open(reply.AsSpan(AESCipher.HeaderSize), key ?? AESCipher.PROMISED_PASSWORD);

    /// <returns>False if the callback failed, so that there is no window to wait for.</returns>
    private static bool handleResponse<T>(T response, Func<T, bool>? callback, string text, bool isForLobby)
        where T : Response
    {
        // With a slow connection a battle may have begun meanwhile. Windows of the lobby must not open over it.
        bool isLate = isForLobby && !MainSystem.IsLobby;
        try
        {
            TcpServerSelector.Instance.SetServers(response);
            MainSystem.userData.TakeLetters(response.letters);
            response.process(text);
        }
        catch (Exception e)
        {
            // go on, because the caller still waits for its callback
            Debug.LogException(e);
        }
        try
        {
            if (isLate)
                MainSystem.GUIMgr.OpensNothing = true;
            callback?.Invoke(response);
            return true;
        }
        catch (Exception e)
        {
            // an error in a screen must not stop the queue
            Debug.LogException(e);
            return false;
        }
        finally
        {
            if (isLate)
                MainSystem.GUIMgr.OpensNothing = false;
        }
    }
}
