using K.Utils;
using Orvick;
using RuneClash.Lobby;
using VelmoraS;

namespace RuneClash.App;

// On the way to the lobby the publisher may show a page, and give something for reading it.
public sealed partial class SceneTitle
{
    private const int PromotionInReview = 100;

    /// <summary>Also for a player who stands there already: his battle could not go on.</summary>
    private static void GoToLobby()
    {
        Debug.LogAndBreadCrumb("[Title] GoToLobby");
        if (BundleManager.IsEnabled)
            BundleManager.SetPatchStep(int.MaxValue);
        ShowPromotion(static () =>
        {
            if (MainSystem.CurScene == SceneEnum.Lobby && !MainSystem.userData.isExpired)
            {
                SceneLobby.ShowMainUI();
                return;
            }
            ShowRoom();
            MainSystem.ChangeScene(
                SceneEnum.Lobby,
                LoadingUI.SmallIcon,
                ["ui/lobby/MainUI"],
                static () => Gantry.Log.Info($"In the lobby: {MainSystem.userData.nick}")
            );
        });
    }

    /// <summary>It is there already while the lobby is set up in it.</summary>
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
