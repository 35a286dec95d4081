/*
 * Orders a new name for a team from its settings window and checks that the price popup stands
 * between the order and the change. Cancelling must leave the team as it was, while confirming
 * renames it and takes the price once. The case decides whether the name's own button or the
 * confirmation of all settings starts the order.
 */
using K.HTTP;
using K.Shop;

namespace RuneClash.Tests.Lobby;

public sealed class TeamNameTests : ServerTest
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Renaming_a_team_shows_the_price_first(bool savesSettings)
    {
        Begin();
        GoToLobby();
        MainSystem.HttpClient!.send<TeamCreateResponse>(new TeamCreateRequest("Lanterns", true, "DE", 0, 1, 0, false));
        Until(static () => Player.PlayerTeam != null);
        ShopData price = ShopManager.Instance.GetDataListProduct(CONTENT_PRODUCT_TYPE.TEAM_NAME_CHANGE)[0];
        int before = Player.GetItemCount(price.priceId, 0);
        GUITeam_PopupCreate.Open(Player.PlayerTeam);
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_TeamCreate>);
        Rename();
        Press<GUIWindow_PopupGoodsOk, PopupGoodsOk>(static popup => popup.OnClick_Cancel());
        Press<GUIWindow_TeamCreate, GUITeam_PopupCreate>(static popup => Assert.Equal("Lanterns", popup.m_Input!.value));
        Rename();
        // The second order is waiting in the popup, so neither the typed name nor the switch to
        // private may have reached the team yet.
        Assert.True(Player.PlayerTeam is { name: "Lanterns", isPublic: true });
        Press<GUIWindow_PopupGoodsOk, PopupGoodsOk>(static popup => popup.OnClick_Confirm());
        Until(static () => Player.PlayerTeam!.name == "Late Bells");
        Assert.Equal(before - price.priceAmount, Player.GetItemCount(price.priceId, 0));
        if (savesSettings)
            Until(static () => !Player.PlayerTeam!.isPublic && !MainSystem.GUIMgr.IsShow<GUIWindow_TeamCreate>());

        void Rename()
        {
            Press<GUIWindow_TeamCreate, GUITeam_PopupCreate>(popup =>
            {
                popup.m_Input!.value = "Late Bells";
                popup.OnClick_PrivateTeam();
                // Only OnConfirm also stores the switch to private and closes the window, so the
                // test waits for both only in that case.
                if (savesSettings)
                    popup.OnConfirm();
                else
                    popup.OnClick_NameChange();
            });
            Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupGoodsOk>);
        }
    }
}
