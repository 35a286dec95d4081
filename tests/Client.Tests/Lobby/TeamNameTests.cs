using K.HTTP;
using K.Shop;

namespace RuneClash.Tests.Lobby;

public sealed class TeamNameTests : ServerTest
{
    [Fact]
    public void Renaming_a_team_shows_the_price_first()
    {
        Begin();
        GoToLobby();
        MainSystem.HttpClient!.send<TeamCreateResponse>(new TeamCreateRequest("Lanterns", true, "DE", 0, 1, 0, false));
        Until(static () => Player.PlayerTeam != null);
        ShopData price = ShopManager.Instance.GetDataListProduct(CONTENT_PRODUCT_TYPE.TEAM_NAME_CHANGE)[0];
        int before = Player.GetItemCount(price.priceId, 0);
        GUITeam_PopupCreate.Open(Player.PlayerTeam);
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_TeamCreate>);
        Press<GUIWindow_TeamCreate, GUITeam_PopupCreate>(static popup =>
        {
            popup.m_Input!.value = "Late Bells";
            popup.OnClick_NameChange();
        });
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupGoodsOk>);
        Assert.Equal("Lanterns", Player.PlayerTeam!.name);
        Press<GUIWindow_PopupGoodsOk, PopupGoodsOk>(static popup => popup.OnClick_Confirm());
        Until(static () => Player.PlayerTeam!.name == "Late Bells");
        Assert.Equal(before - price.priceAmount, Player.GetItemCount(price.priceId, 0));
    }
}
