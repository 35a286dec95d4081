using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Shows pictures, for example of players, Heralds and rewards.</summary>
internal static class Pictures
{
    /// <summary>Backs of common, rare and mythic cards, in this order.</summary>
    public static readonly string[] Backs = ["card_back_common", "card_back_uncommon", "card_back_rare"];

    /// <summary>Shows a picture from an atlas. If one of the names is null or empty, nothing is drawn.</summary>
    public static void Show(UISprite? sprite, string? atlas, string? image)
    {
        if (!sprite.IsAlive())
            return;
        sprite.atlas = string.IsNullOrEmpty(atlas) ? null : MainSystem.AtlasManager.GetAtlas(atlas);
        sprite.spriteName = image ?? "";
        // Otherwise the button would show the picture from the layout again with the next touch.
        if (sprite.Obj.Get<UIButton>() is { tinted: null } button)
            button.normalSprite = sprite.spriteName;
    }

    /// <summary>
    /// Shows a reward: a card or a skin on <paramref name="card"/>, and everything else on <paramref name="icon"/>. The picture of gold and
    /// gems depends on the amount.
    /// </summary>
    /// <param name="card">An object with the layout "ui/common/card". null = <paramref name="icon"/> shows all rewards.</param>
    public static void ShowReward(UISprite? icon, SceneObject? card, REWARD_TYPE type, int id, int amount)
    {
        CardProperty? row = card.IsAlive() ? CommonReward.FindCard(type, id) : null;
        card.Show(row != null);
        icon.Show(row == null);
        if (row != null)
            CardPicture.Show(card!, row);
        else if (icon.IsAlive() && type == REWARD_TYPE.ITEM && GoodsIconExtension.IsCanGoodsSprite(id))
            GoodsIconExtension.SetGoodsSprite(id, icon, amount);
        else if (CommonReward.FindCommonProperty(type, id) is { ATLAS.Length: > 0 } look)
            Show(icon, look.ATLAS, look.IMAGE);
        else
            Show(icon, "Ui_Shop", "package_box");
    }

    public static void ShowHerald(UISprite? sprite, int hrId, int skinId)
    {
        CardPortraitProperty? row = DB_OutGame.Instance.FindCardPortrait(hrId, skinId);
        Show(sprite, row?.REPLAY_ATLAS, row?.REPLAY_PREFAB);
    }

    public static void ShowRank(UISprite? sprite, int rankId)
    {
        TierRankProperty? row = DB.Instance.FindTierRankProperty(rankId);
        Show(sprite, row?.ATLAS, row?.IMAGE);
    }

    public static void ShowFace(UISprite? sprite, int iconId)
    {
        PlayerIconProperty? row = DB_OutGame.Instance.FindPlayerIconProperty(iconId);
        Show(sprite, row?.ATLAS, row?.IMAGE);
    }

    public static void ShowColor(UISprite? sprite, enumCardColor color) =>
        Show(sprite, DB_OutGame.Instance.GetColorIconAtlas(color), DB_OutGame.Instance.GetColorIconSpriteName(color));

    /// <summary>Shows the frame for a player's mastery of a Herald.</summary>
    public static void ShowMastery(UISprite? sprite, int points)
    {
        HRMasteryProperty? row = HrMasteryManager.GetCurGradeData(points);
        Show(sprite, row?.ATLAS, row?.FRAME);
    }

    /// <param name="plates">The first sprite shows the frame of the title, the others show the sign on it.</param>
    public static void ShowTitle(UILabel? label, UISprite?[] plates, TierTitleProperty row)
    {
        Write(label, StringTable.Get(row.NAME));
        PlayerIconUtil.SetLabelColorByPreset(label, row.COLOR_PRESET);
        for (int i = 0; i < plates.Length; i++)
            Show(plates[i], row.ATLAS, i == 0 ? row.TITLE_FRAME : row.TITLE_FRAME_SUB);
    }

    public static void Write(UILabel? label, string text) => label.Write(text);
}
