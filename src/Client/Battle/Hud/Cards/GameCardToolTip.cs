using K.Utils;

namespace RuneClash.Battle;

/// <summary>Tooltip that tells what a card does.</summary>
public sealed class GameCardToolTip : Component
{
    public UISprite? cardType_Icon;
    public UISprite? cardColor_Icon;
    public UILabel? cardDesc;
    public SceneObject? ToolTipSlot1_Obj;
    public UISprite? slot1_icon;
    public UILabel? slot1_value;
    public SceneObject? ToolTipSlot2_Obj;
    public UISprite? slot2_icon;
    public UILabel? slot2_value;
    public SceneObject? ToolTipSlot3_Obj;
    public UISprite? slot3_icon;
    public UILabel? slot3_value;
    public SceneObject? ToolTipSlot4_Obj;
    public UISprite? slot4_icon;
    public UILabel? slot4_value;

    /// <summary>
    /// Widths of the description, of which only the first one is used. It applies to cards with a <see cref="SlotLayoutProperty"/>. Empty =
    /// the description keeps the width that its layout gives it.
    /// </summary>
    public int[] DescWidth = [];

    public UILabel? cardName;

    public void SetData(
        CardProperty? origin,
        CardProperty? cardProp,
        SkillProperty? skill,
        BaseGameCardData? card,
        SlotLayoutProperty? layout,
        GameCard.CardMode mode
    )
    {
        // Layouts may contain slots for values, but the tooltip never fills them.
        ToolTipSlot1_Obj.Show(false);
        ToolTipSlot2_Obj.Show(false);
        ToolTipSlot3_Obj.Show(false);
        ToolTipSlot4_Obj.Show(false);
        if (cardType_Icon.IsAlive())
            cardType_Icon.spriteName = cardProp?.CARD_ICON ?? "";
        if (cardColor_Icon.IsAlive())
            cardColor_Icon.spriteName = cardProp == null ? "" : CardDefineSprite.GetMapColorSpriteName(cardProp.CARD_COLOR);
        cardName.Write(
            cardProp == null ? ""
            : mode == GameCard.CardMode.Skill && skill != null ? StringTable.Get(skill.SKILL_NAME)
            : StringTable.Get(cardProp.CARD_NAME_ID)
        );
        if (!cardDesc.IsAlive())
            return;
        if (origin != null && cardProp != null && card != null && layout != null && DescWidth.Length > 0)
            cardDesc.width = DescWidth[0];
        cardDesc.text = StringTable.Get(mode == GameCard.CardMode.Skill ? skill?.SKILL_TOOLTIP_DESC : cardProp?.CARD_TOOLTIP);
    }
}
