using K.Utils;
using Orvick;
using RuneClash.Lobby;
using VelmoraS;

namespace RuneClash.App;

// Goes to the lobby. Before that, the platform may show a page.
public sealed partial class SceneTitle
{
    private const int PromotionInReview = 100;

    /// <summary>Goes to the lobby. Also called when the lobby is already open, after the player could not return to a battle.</summary>
    private static void GoToLobby()
    {
        Debug.LogAndBreadCrumb("[Title] GoToLobby");
        if (BundleManager.IsEnabled)
            BundleManager.SetPatchStep(int.MaxValue);
        ShowPromotion(static () =>
        {
            if (MainSystem.CurScene != SceneEnum.Lobby)
                LoadLobby();
            else if (!MainSystem.userData.isExpired)
                SceneLobby.ShowMainUI();
            else
                // The player has to be signed in again, which only a change of scenes does. So load the lobby anew.
                MainSystem.UnLoadScene(LoadLobby);
        });
    }

    private static void LoadLobby()
    {
        ShowRoom();
        MainSystem.ChangeScene(
            SceneEnum.Lobby,
            LoadingUI.SmallIcon,
            ["ui/lobby/MainUI"],
            static () => Gantry.Log.Info($"In the lobby: {MainSystem.userData.nick}")
        );
    }

    /// <summary>Shows the background of the lobby before the lobby itself is loaded.</summary>
    private static void ShowRoom()
    {
        OutGameBg.Instance?.RefreshTierBgTexture();
        OutGameBg.Instance?.ShowBackgroundImage(OutGameBg.BGType.TierBG);
    }

    private static void ShowPromotion(Action end)
    {
        Debug.LogAndBreadCrumb("[Title] ShowPromotion");
        VelmoraSDK.ShowPromotionView(
            MainSystem.Manifest_.is_apple_svr ? PromotionInReview : Promotion.MAIN,
            state =>
            {
                if (state == UIViewState.REWARDED)
                    VelmoraSDK.AskForMail(end);
                else if (state != UIViewState.OPENED)
                    end();
            }
        );
    }
}
