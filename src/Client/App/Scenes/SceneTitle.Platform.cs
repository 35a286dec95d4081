using System.Collections;
using K.Utils;
using Orvick;
using VelmoraS;

namespace RuneClash.App;

// Starts the publisher's platform. The player accepts its terms and signs in there.
public sealed partial class SceneTitle
{
    private const string InstallKey = "log/app_install";

    /// <summary>Seconds for which the title is visible at the first start of the game, before the terms cover it.</summary>
    private const float FirstLook = 1;

    private static IEnumerator StartPlatform()
    {
        bool isFirstStart = !Prefs.GetBool(InstallKey, false);
        if (isFirstStart)
            yield return Wait.Seconds(FirstLook);
        AppManifest.Velmora settings = MainSystem.Manifest_.velmora;
        VelmoraSDK.Config config = new();
        config.Set(settings.zone, settings.use_log);
        VelmoraSDK.Instance.Initialize(config);
        MainSystem.Welcome(VelmoraSDK.PlayerId);
        if (isFirstStart)
        {
            MainSystem.LogManager.SendLog_Funnel(0, 0);
            Prefs.SetBool(InstallKey, true);
        }
        MainSystem.LogManager.SendLog_Funnel(5, 0);
        if (settings.maintenanceLocation != 0)
        {
            UIViewState read = UIViewState.OPENED;
            VelmoraSDK.ShowPromotionView(settings.maintenanceLocation, state => read = state);
            while (read == UIViewState.OPENED)
                yield return null;
        }
        yield return AgreeToTerms();
        yield return SignInToVelmora();
        LocalPush.Initialize();
        if (!MainSystem.userData.IsNotCreatedNickName())
            MainSystem.LogManager.SendLog_Join();
    }

    private static IEnumerator AgreeToTerms()
    {
        while (true)
        {
            UIViewState? end = null;
            VelmoraSDK.ShowTermsOfService(state => end = state);
            yield return Await(() => end != null);
            if (end != UIViewState.FAILED)
                yield break;
            yield return Tell(StringTable.Get("TITLE_POPUP_CHECK_AGREEMENT_DESC"));
        }
    }

    private static IEnumerator SignInToVelmora()
    {
        while (true)
        {
            Result? result = null;
            VelmoraSDK.Instance.SignIn(answer => result = answer);
            yield return Await(() => result != null);
            if (result!.IsSuccess())
                yield break;
            if (result.Code == Result.IN_PROGRESS)
            {
                Debug.LogWarning("[Title] [VelmoraS] SignIn. result=VelmoraS.Result.IN_PROGRESS", filter: LogFilter.VELMORA_SDK);
                yield break;
            }
            if (result.Code == Result.PLAYERID_MOVED)
                Session.GetInstance()?.ResetSession();
            yield return Tell(StringTable.GetFormat("VLS_FAIL_SIGNIN", result.Code, result.DetailCode));
            if (result.Code != Result.SERVICE)
                yield return AgreeToTerms();
        }
    }

    /// <summary>
    /// Waits for an answer of the platform and blocks the input meanwhile. If the platform shows a page, it unblocks the input, so that the
    /// player can use the page.
    /// </summary>
    private static IEnumerator Await(Func<bool> isAnswered)
    {
        MainSystem.ShowLoading(true);
        try
        {
            while (!isAnswered())
                yield return null;
        }
        finally
        {
            MainSystem.ShowLoading(false);
        }
    }

    /// <summary>Shows a message and waits until the player has closed it.</summary>
    private static IEnumerator Tell(string text)
    {
        bool isRead = false;
        MainSystem.ShowPopupOk(text, () => isRead = true, StringTable.Get("TITLE_POPUP_CHECK_TITLE"));
        while (!isRead)
            yield return null;
    }
}
