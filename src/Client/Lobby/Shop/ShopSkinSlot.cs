/*
 * Adds the product's description and shop texture to what the base slot shows, and, once the
 * base's click check passes, opens PopupShopCardModeling if the product is a ShopData.
 */
namespace RuneClash.Lobby;

/// <summary>A costume of a Herald in a list of products.</summary>
public sealed class ShopSkinSlot : ShopSlotBase
{
    public UILabel? _descLabel;
    public UITexture? _iconTex;

    protected override void UIRefresh()
    {
        base.UIRefresh();
        _descLabel.Say(m_base!.desc);
        _iconTex.OrNone()?.mainTexture = MainSystem.TextureManager.GetTexture(K.Resources.GetShopTexture(m_base.image));
    }

    protected override void ProcessClick()
    {
        if (m_data is { } product)
            PopupShopCardModeling.Open(product);
    }
}
