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

/// <summary>Takes over when the player gives up a request that failed.</summary>
public delegate void delegateCancelRetry(string errormsg);

/// <summary>
/// Sends the game's requests to its server, one after the other. A reply is merged into the player's state first, then the caller hears
/// of it, and only then the next request leaves.
/// </summary>
public partial class Client : Component
{
    public const int timeout = 30;

    /// <summary>Seconds. A server may think for long, but its machine opens the door at once, however far away it is.</summary>
    private const double KnockAfter = 2;
    private const double OpenWithin = 8;

    private const int AutoRetryMaxCount = 1;

    private static readonly List<Result> AutoRetryErrorCodes = [Result.DECRYPTION_FAILURE];

    /// <summary>One that nobody opens.</summary>
    private static readonly Task Closed = new TaskCompletionSource().Task;

    /// <summary>How often this machine has got another address.</summary>
    private static volatile int moves;

    private readonly RequestQueue requestQueue = new();
    private HttpClient http = MakeHttp();
    private int madeAfter = moves;

    /// <summary>The server's time when it was last heard.</summary>
    public long lastResponseTimeStamp { get; private set; }

    public static string serverUrl => MainSystem.Manifest_.web_svr.url;

    /// <param name="canCancelWhenFail">false: when it fails the player can only try again.</param>
    /// <param name="cancelRetry">Without it giving up starts the game anew.</param>
    /// <param name="showIndicator">false: the player goes on meanwhile, and is not told when it fails.</param>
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

    /// <summary>The player sees that something is loading until it has its answer.</summary>
    public bool IsWaitedFor(enumCmd command) => requestQueue.HasRequest(command, withIndicator: true);

    /// <summary>Whoever waited for a reply, or was asked about a failure, waits no more.</summary>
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
            NetworkChange.NetworkAddressChanged += static (_, _) => moves++;
        }
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or PlatformNotSupportedException)
        {
            // some systems tell nobody: there an answer is waited for a while longer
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
        // what an answer that came too late still has to ask is as late
        bool isForLobby = MainSystem.IsLobby || MainSystem.GUIMgr is { OpensNothing: true };
        // else he would wait without seeing it, and press again
        if (packet.showIndicator && requestQueue.IsUnseen)
            MainSystem.ShowLoading(true);
        while (!packet.IsReady)
            yield return null;
        packet.request.PostProcessSend();
        bool isInDoubt = false;
        // whoever asks again may get the answer of the first time
        long asked = KServerTime.GetTime();
        for (int tryCount = 1; ; tryCount++)
        {
            if (requestQueue.HasIndicatorRequest)
                MainSystem.ShowLoading(true);
            byte[]? key = packet.request.IsStaticEncryptKey() ? null : MainSystem.EncryptionPassword;
            Task<byte[]> reply = TcpNetClientAsync.Spared(Post(packet.request, key));
            (Task door, double due, int moved) = (Task.CompletedTask, Clock.Awake + KnockAfter, moves);
            // never within the call that asks, however quick the answer: whoever asked has not finished yet
            do yield return null;
            while (!reply.IsCompleted && HasLine(ref door, ref due, ref moved));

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
                    // a frame keeps its time to its end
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

            // what the player has clicked on may be something else now
            if (packet.showIndicator)
                UICamera.ExpectDoubleClick();
            MainSystem.ShowLoading(false);
            if (response.maintenanceInfo is { } notice && notice.IsValid() && notice.GetHash() != MainSystem.userData.LastServerNoticeHash)
                yield return RunRoutine(Announce(notice));
            bool isTold = handleResponse(response, callback, text, isForLobby);
            // whatever it shows goes with the lobby: nobody would ever say that he has seen it
            while (isTold && !response.IsComplete() && !(isForLobby && !MainSystem.IsLobby))
                yield return null;
            Finish(packet);
            if (requestQueue.HasIndicatorRequest)
                MainSystem.ShowLoading(true);
            yield break;
        }
    }

    /// <param name="door">Opens when somebody has knocked at the server's.</param>
    /// <param name="due">When it is looked at next.</param>
    /// <param name="moved">What was known of this machine's moves.</param>
    /// <returns>false: there is no way any more by which an answer could come.</returns>
    private static bool HasLine(ref Task door, ref double due, ref int moved)
    {
        // the server still opens, but it answers where this machine was, unless it is this machine
        if (moved != moves && !new Uri(serverUrl).IsLoopback)
            (door, due, moved) = (Closed, System.Math.Min(due, Clock.Awake + KnockAfter), moves);
        if (Clock.Awake < due)
            return true;
        if (!door.IsCompletedSuccessfully)
            return false;
        (door, due) = (TcpNetClientAsync.Spared(Knock(new(serverUrl))), Clock.Awake + OpenWithin);
        return true;
    }

    private static async Task Knock(Uri server)
    {
        using TcpClient line = new();
        await line.ConnectAsync(server.IdnHost, server.Port).ConfigureAwait(false);
    }

    private void Finish(RequestQueuePacket packet)
    {
        packet.SetState(RequestQueuePacket.State.RecvResponse);
        requestQueue.Next();
    }

    /// <summary>Of what was paid or given nobody knows without an answer, unless the game begins anew: else the player would pay twice.</summary>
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

    /// <summary>A request that can't be built fails like one that the network lost; it never blocks those behind it.</summary>
    private async Task<byte[]> Post(Request request, byte[]? key)
    {
        byte[] frame =
            AESCipher.Pack(MainSystem.userData.userId, request._command, Encoding.UTF8.GetBytes(JsonFields.ToJson(request)), key, true)
            ?? throw new HttpRequestException("The request is too long for a message.");
        using ByteArrayContent content = new(frame);
        content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
        using HttpRequestMessage post = new(HttpMethod.Post, serverUrl) { Content = content };
        if (madeAfter != moves)
        {
            // lines that it keeps begin where this machine was
            http.Dispose();
            (http, madeAfter) = (MakeHttp(), moves);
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

    /// <returns>false: whoever asked broke off, and shows nothing that could be waited for.</returns>
    private static bool handleResponse<T>(T response, Func<T, bool>? callback, string text, bool isForLobby)
        where T : Response
    {
        // on a slow line a battle may have begun meanwhile: what the player wanted to look at before does not open over it
        bool isLate = isForLobby && !MainSystem.IsLobby;
        try
        {
            TcpServerSelector.Instance.SetServers(response);
            MainSystem.userData.TakeLetters(response.letters);
            response.process(text);
        }
        catch (Exception e)
        {
            // whoever asked hears of it all the same, else he would wait for ever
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
            // the queue goes on whatever a screen does with its reply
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
