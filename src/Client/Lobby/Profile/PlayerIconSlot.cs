using K.Shop;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>A player icon. A click chooses it. If the player does not have it, a click offers it for sale or says how to get it.</summary>
public sealed class PlayerIconSlot : cUIScrollListBase
{
    public UISprite? Spr_Icon;
    public SceneObject? Obj_Select;
    public SceneObject? Obj_Lock;
    public SceneObject? Obj_New;
    public UILabel? Label_Condition;

    private PlayerIconProperty? row;
    private Action<int>? clickAct;

    public int Id => row?.GetKey() ?? 0;

    /// <summary>The product that sells this icon, or null. Icons of a season pass are sold only after the pass has ended.</summary>
    private ShopData? Product =>
        row != null && (row.LUMENPASS_GROUP_ID == 0 || row.LUMENPASS_GROUP_ID < MainSystem.userData.lumenPassGroupId)
            ? ShopManager.Instance.FindProduct(REWARD_TYPE.PLAYER_ICON, row.GetKey())
            : null;

    /// <summary>Names the season pass that had this icon, if it isn't the current one. null for all other icons.</summary>
    private string? PassBefore =>
        row is { LUMENPASS_GROUP_ID: > 0 and int pass } && pass != MainSystem.userData.lumenPassGroupId
            ? StringTable.GetFormat("EMOTICON_HOW_PASS", pass)
            : null;

    private bool IsOwn => row != null && MainSystem.userData.IsHavePlayerIconById(row.GetKey());

    public void SetInfo(PlayerIconProperty row, Action<int>? clickAct)
    {
        this.row = row;
        this.clickAct = clickAct;
        Pictures.Show(Spr_Icon, row.ATLAS, row.IMAGE);
        PlayerIconUtil.SetSpriteColor(Spr_Icon, MainSystem.userData.rankID);
        if (Spr_Icon.IsAlive())
            Spr_Icon.material = IsOwn
                ? MainSystem.AtlasManager.GetNormalMaterial(row.ATLAS)
                : MainSystem.AtlasManager.GetGrayMaterial(row.ATLAS);
        Obj_Lock.Show(!IsOwn);
        Obj_New.Show(IsOwn && !MainSystem.userData.GetCacheOwnPlayerIconSeen(row.GetKey()));
        Label_Condition.Write(
            !IsOwn && Product != null ? StringTable.Get("ICON_HOW_SHOP")
            : DB.Instance.FindTierTitleDataByRewardValue(row.GetKey()) is { } title
                ? StringTable.GetFormat(row.CONDITION, title.UNLOCK_RANK_POINT)
            : PassBefore ?? StringTable.Get(row.CONDITION)
        );
    }

    public void SetSelect(bool isSelect) => Obj_Select.Show(isSelect);

    [TrellisEventHandler]
    public void OnClick()
    {
        if (row == null)
            return;
        if (!IsOwn)
        {
            if (Product is { } product)
                PopupShopProductDetail.Open(product);
            else
                MainSystem.ShowCenterToast(PassBefore ?? StringTable.Get(row.DESC));
            return;
        }
        UserData.SetOwnPlayerIconSeen(row.GetKey(), true);
        clickAct?.Invoke(row.GetKey());
    }
}
