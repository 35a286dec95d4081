using System.Collections;
using System.Threading.Tasks;

namespace K.HTTP;

// Handles failed requests: shows messages, and repeats or gives up the request.
public partial class Client
{
    /// <summary>Shows messages about failed requests, and notices of the server. Null until <c>GUIMgr</c> is created.</summary>
    public static IFailureDialog? Dialog { get; set; }

    private static bool IsAsking => Dialog?.IsOpen == true;

    public static bool IsAutoRetryError(int tryCount, int errorCode) =>
        tryCount <= AutoRetryMaxCount && AutoRetryErrorCodes.Contains((Result)errorCode);

    public static string GetErrorMsg(Result result, Response? response, string text)
    {
        if (
            result == Result.Fail_ExceptionHttpSystem
            && MainSystem.IsGame
            && MainSystem.GameMain.IsPlayMode(K.Logic.enumPlayMode.CardTraining)
        )
            return StringTable.Get("TRAINING_RESULT_RETRY");
        int code = response?._error ?? (int)result;
        if (response != null)
        {
            if (StringTable.ContainKey($"ERR_{code}"))
                return StringTable.Get($"ERR_{code}");
            string own = response.ErrorMessageStringKey(text);
            if (own.Length > 0 && StringTable.ContainKey(own))
                return StringTable.Get(own);
        }
        return StringTable.Get("ERR_CONNECT_FAIL");
    }

    /// <summary>Waits until the current message is closed, so that only one is shown at a time.</summary>
    public static IEnumerator WaitForCloseAsync()
    {
        if (!IsAsking)
            yield break;
        yield return null;
        while (IsAsking)
            yield return null;
    }

    /// <summary>Waits until the message is answered. A message that a new scene has closed gets no answer.</summary>
    private static IEnumerator WaitForAnswer(Failure failure)
    {
        while (IsAsking && !failure.IsAnswered)
            yield return null;
    }

    private static void ShowErrorOkPopup(string msg, string title, string? btnOkText, Action? onOk) =>
        Dialog?.Tell(title, msg, btnOkText ?? StringTable.Get("BTN_OK"), onOk);

    private static void ShowErrorOkCancelPopup(
        string msg,
        string title,
        string btnOkText,
        string btnCancelText,
        Action? onOk,
        Action? onCancel,
        bool isCancelBright = false
    ) => Dialog?.Ask(title, msg, btnOkText, btnCancelText, onOk, onCancel, isCancelBright);

    /// <summary>
    /// Handles a failed request. Usually it tells the player, waits for his decision, and stores it in <paramref name="failure"/>.
    /// </summary>
    private IEnumerator Fail(
        Failure failure,
        RequestQueuePacket packet,
        int tryCount,
        Result result,
        Response? response,
        string text,
        bool canCancelWhenFail
    )
    {
        int code = response?._error ?? 0;
        if (!packet.showIndicator)
        {
            // The player doesn't know of this request and may be in a battle, so he gets no message. If the problem lasts, the next request
            // that he makes himself shows it.
            Debug.LogWarningFormat("[E] [Http] {0}: result={1}, error={2}, given up", packet.request._command, result, code);
            failure.Again = IsAutoRetryError(tryCount, code);
            failure.GivesUp = !failure.Again;
            yield break;
        }
        MainSystem.ShowLoading(false);
        yield return RunRoutine(WaitForCloseAsync());
        string notice = StringTable.Get("TXT_NOTICE");
        if ((Result)code is Result.SESSION_EXPIRED or Result.WRONG_SESSIONID)
            TalkSystem.Instance.OnWebSessionExpired();
        // the message for the player doesn't contain these numbers, so log them
        Debug.LogWarningFormat(
            "[E] [Http] {0}: result={1}, error={2}, detail={3}",
            packet.request._command,
            result,
            code,
            response?.DetailErrorCode() ?? 0
        );
        switch ((Result)code)
        {
            case Result.WRONG_SESSIONID:
                ShowErrorOkPopup(StringTable.Get("PLAYED_ELSEWHERE"), notice, null, MainSystem.Restart);
                yield break;
            case Result.SESSION_EXPIRED:
                ShowErrorOkPopup(StringTable.Get("ERR_2021"), StringTable.Get("TXT_TITLE_ERROR"), null, MainSystem.Restart);
                yield break;
            // The player used the account of another computer here, and the server no longer allows that. `LeaveLostGame` has switched back
            // to this computer's own account.
            case Result.CHANNEL_ACCOUNT_NOTFOUND when packet.request is LoginRequest && Orvick.VelmoraSDK.LeaveLostGame():
                ShowErrorOkPopup(StringTable.Get("HOUSE_CODE_OVER"), notice, null, MainSystem.Restart);
                yield break;
            // Another try would get the same answer. The player can only start with a new account, or quit.
            case Result.CHANNEL_ACCOUNT_NOTFOUND when packet.request is LoginRequest:
                ShowErrorOkCancelPopup(
                    StringTable.Get("HOUSE_KEY_OLD"),
                    notice,
                    StringTable.Get("HOUSE_KEY_NEW"),
                    StringTable.Get("QUIT_BTN"),
                    BeginAnew,
                    Engine.Quit,
                    isCancelBright: true
                );
                yield break;
            case Result.BLOCK_USER:
                string end = K.Utils.TimeUtil.DateTimeToLocal((response!.blockInfo?.blockExpireTime ?? 0) - response._now);
                string message =
                    response.blockInfo?.IsInfinityBlockUser() == true
                        ? StringTable.Get("TXT_ACCOUNTBLOCK_SUBTEXT02")
                        : StringTable.GetFormat("TXT_ACCOUNTBLOCK_SUBTEXT01", end);
                ShowErrorOkPopup(message, notice, null, MainSystem.Restart);
                yield break;
            case Result.WRONG_VERSION:
                ShowErrorOkCancelPopup(
                    StringTable.Get("TITLE_POPUP_CHECK_VERSION_DESC"),
                    StringTable.Get("TITLE_POPUP_CHECK_TITLE"),
                    StringTable.Get("BTN_OK"),
                    StringTable.Get("BTN_CANCEL"),
                    MainSystem.Manifest_.OpenMarket,
                    MainSystem.Restart
                );
                yield return TryAgain(failure);
                yield break;
            case Result.INVALID_BUNDLE_VERSION:
                ShowErrorOkPopup(StringTable.Get("BUNDLE_UPDATE_REQUIRED"), notice, null, MainSystem.Restart);
                yield return TryAgain(failure);
                yield break;
            case Result.ALREADY_EXISTS_TUTORIAL:
                ShowErrorOkPopup(GetErrorMsg(result, response, text), StringTable.Get("TXT_TITLE_ERROR"), null, MainSystem.Restart);
                yield return TryAgain(failure);
                yield break;
        }
        if (IsAutoRetryError(tryCount, code))
        {
            yield return TryAgain(failure);
            yield break;
        }

        MainSystem.LogManager.SetVLLog_ErrorPopup(code, response);
        string title = result is Result.Fail_ResponseIsNull or Result.Fail_ExceptionHttpSystem
            ? StringTable.Get("TXT_TITLE_ERROR")
            : notice;
        string msg = GetErrorMsg(result, response, text);
        if (canCancelWhenFail && response?.CanTryAgain() == false)
            ShowErrorOkPopup(msg, title, null, () => failure.GivesUp = true);
        else if (canCancelWhenFail)
            ShowErrorOkCancelPopup(
                msg,
                title,
                StringTable.Get("BTN_RETRY"),
                StringTable.Get("BTN_CANCEL"),
                () => failure.Again = true,
                () => failure.GivesUp = true
            );
        else
            ShowErrorOkPopup(msg, title, StringTable.Get("BTN_RETRY"), () => failure.Again = true);
        yield return RunRoutine(WaitForAnswer(failure));
        // A message that was closed without an answer means giving up, except where the player can only try again.
        failure.Again |= !canCancelWhenFail;
        failure.GivesUp = !failure.Again;
        if (failure.Again && result is Result.Fail_ResponseIsNull or Result.Fail_ExceptionHttpSystem)
            yield return RunRoutine(BringServerBack());
    }

    private static void BeginAnew()
    {
        Orvick.VelmoraSDK.LeaveOwnGame();
        MainSystem.Restart();
    }

    /// <summary>
    /// Shows a notice of the server and waits until the player has read it. Stores its hash, so that the same notice isn't shown again.
    /// </summary>
    private IEnumerator Announce(ServerNoticeInfo notice)
    {
        yield return RunRoutine(WaitForCloseAsync());
        Failure read = new();
        ShowErrorOkPopup(notice.GetDesc(), StringTable.Get("TXT_NOTICE"), null, () => read.Again = true);
        MainSystem.userData.LastServerNoticeHash = notice.GetHash();
        yield return RunRoutine(WaitForAnswer(read));
    }

    /// <summary>
    /// Lets the request be repeated in the next frame, even while a message is open, because the buttons of that message don't decide about
    /// the request. If the request fails again, the next message waits until the open one is closed.
    /// </summary>
    private static IEnumerator TryAgain(Failure failure)
    {
        yield return null;
        failure.Again = true;
    }

    /// <summary>Looks for the home server again, because it may have ended. Without it, another try would fail, too.</summary>
    private static IEnumerator BringServerBack()
    {
        MainSystem.ShowLoading(true);
        Task<bool> search = MainSystem.FindHomeServer();
        while (!search.IsCompleted)
            yield return null;
    }

    /// <summary>What to do after a request has failed.</summary>
    private sealed class Failure
    {
        public bool Again { get; set; }

        /// <summary>
        /// Whether the request is given up, by the player or, in the background, automatically. If neither property is set, the buttons of
        /// the message restart or quit the game.
        /// </summary>
        public bool GivesUp { get; set; }

        public bool IsAnswered => Again || GivesUp;
    }
}
