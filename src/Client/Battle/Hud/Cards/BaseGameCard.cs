/*
 * Turns one stored `BaseGameCardData` into what the layout widgets show. The read-only properties
 * translate the data, or its absence, into names and numbers, and `Refresh` writes them in three
 * steps: picture with frames, cost, icon. The lock and selection frames are not part of `Refresh`;
 * their own On and Off methods switch them through `ShowOnly`. `GameCard` builds on this class and
 * extends `Refresh` with the picture of a card's other form.
 */
namespace RuneClash.Battle;

/// <summary>Shows one card: picture, frames, colour and cost. `SetBaseData` only stores the card. <see cref="Refresh"/> draws it.</summary>
public class BaseGameCard : cUIScrollListBase
{
    // Widgets from the layout. Any of them may be missing.
    public UISprite? card;
    public UISprite? cardRarityFrame;
    public UISprite? cardColorFrame;
    public UISprite? cardGaugeFrame;
    public UISprite?[] cardArrowFrame = [];
    public UISprite?[] cardLevelFrame = [];
    public SceneObject? levelRoot;
    public SceneObject? normalLevel;
    public UILabel? lbl_level;
    public SceneObject? maxLevel;
    public SceneObject? canUpgradeObj;
    public SceneObject? defaultLevelObj;
    public SceneObject? configObj;
    public Panel? clippingPanel;
    public UIFxComponent?[] clippingUiFxCompoonets = [];
    public bool isConfig;
    public bool isMax;
    public SceneObject? costRoot;
    public UILabel? labelCost;

    // Frames for each rarity. The index is the value of enumCardRarity. If `frameSelect` has none for a rarity, the one at index 1 or 0 is
    // used.
    public SceneObject?[] frameLock = [];
    public SceneObject?[] frameSelect = [];

    public SceneObject? rootObject;
    public UISprite? cardIconSprite;
    public UISprite? cardbackSprite;

    /// <summary>
    /// Null while there is no card. The properties below then fall back, for example to level 1,
    /// cost 0 and colourless, so the card can be drawn without data.
    /// </summary>
    protected BaseGameCardData? baseGameCardData;

    public BaseGameCardData? BaseCardData => baseGameCardData;

    public CardProperty? CardProp => baseGameCardData?.CardProp;

    public UnitProperty? UnitProp => baseGameCardData?.UnitProp;

    public int Level => baseGameCardData?.Level ?? 1;

    public int Cost => baseGameCardData?.DisplayCost ?? 0;

    public bool isCanXMana => baseGameCardData is { isCanXMana: true };

    /// <summary>
    /// Its number is also the index into `frameLock` and `frameSelect`. Without a card it is MAX,
    /// so those arrays must be read through `At`, which checks the range.
    /// </summary>
    public enumCardRarity CardRarity => baseGameCardData?.CardRarity ?? enumCardRarity.MAX;

    public enumCardColor CardColor => baseGameCardData?.CardColor ?? enumCardColor.COLORLESS;

    public enumCardType CardType => baseGameCardData?.CardType ?? enumCardType.UNKNOWN;

    /// <summary>
    /// Without a card this names the configured empty picture, so a redraw replaces the picture of
    /// the previous card instead of leaving it.
    /// </summary>
    public virtual string CardAtlas => baseGameCardData?.CardAtlas ?? Config.EMPTY_CARD_ATLAS;

    public virtual string CardImage => baseGameCardData?.CardImage ?? Config.EMPTY_CARD_SPRITENAME;

    public string CardFrameAtlas => Config.CARD_FRAME_ATLAS;

    /// <summary>
    /// The null check keeps the placeholder rarity MAX away from the name lookup. The other frame
    /// names do the same.
    /// </summary>
    public virtual string CardFrameImage => baseGameCardData == null ? "" : CardRarity.GetCardOutFrameSpriteName();

    public string CardGagueFrameAtlas => Config.CARD_GAGUE_FRAME_ATLAS;

    public virtual string CardGagueFrameImage => baseGameCardData == null ? "" : CardRarity.GetCardOutGaugeFrameSpriteName();

    public string CardArrowFrameAtlas => Config.CARD_ARROW_FRAME_ATLAS;

    public virtual string CardArrowFrameImage => baseGameCardData == null ? "" : CardRarity.GetCardArrowFrameSpriteName();

    public string CardLevelAtlas => Config.CARD_LEVEL_FRAME_ATLAS;

    public virtual string CardLevelImage => baseGameCardData == null ? "" : CardRarity.GetCardOutLevelSpriteName();

    public string CardColorFrameAtlas => Config.CARD_COLOR_FRAME_ATLAS;

    public string CardColorFrameImage => baseGameCardData == null ? "" : CardColor.GetCardColorFrameSpriteName();

    /// <summary>
    /// `GameCard` scales and shakes this transform. If there is no live `rootObject`, it is the
    /// card's own transform, and such changes move the card itself.
    /// </summary>
    public Transform rootTransform => rootObject.IsAlive() ? rootObject.Transform : Transform;

    private static OutGameConfig Config => OutGameConfigration.configData;

    /// <summary>
    /// Null is stored like any other value and empties the card; `debug` only decides whether that
    /// is logged.
    /// </summary>
    public virtual void SetBaseData(BaseGameCardData? data, bool debug)
    {
        baseGameCardData = data;
        isConfig = isMax = false;
        if (data == null && debug)
            LogicMain.DebugLog_.LogError("[E] BaseGameCard. SetBaseData : set null");
    }

    public virtual void RefreshCard()
    {
        Draw(card, CardAtlas, CardImage);
        Draw(cardRarityFrame, CardFrameAtlas, CardFrameImage);
        // A Herald's card has no colour flag, gauge, arrows or level frame.
        bool hasFrames = CardProp is { CARD_TYPE: not enumCardType.HERALD };
        // `hasFrames` is also false when `CardProp` is null, so an empty card hides these frames
        // too. The rarity frame above is drawn in either case.
        DrawFrame(cardColorFrame, hasFrames, CardColorFrameAtlas, CardColorFrameImage);
        DrawFrame(cardGaugeFrame, hasFrames, CardGagueFrameAtlas, CardGagueFrameImage);
        foreach (UISprite? frame in cardArrowFrame)
            DrawFrame(frame, hasFrames, CardArrowFrameAtlas, CardArrowFrameImage);
        foreach (UISprite? frame in cardLevelFrame)
            DrawFrame(frame, hasFrames, CardLevelAtlas, CardLevelImage);
    }

    public virtual void RefreshCost()
    {
        labelCost.Write(isCanXMana ? "X" : Numerals.Of(Cost));
    }

    public virtual void RefreshCardIcon()
    {
        if (cardIconSprite.IsAlive())
            cardIconSprite.spriteName = CardProp?.CARD_ICON ?? "";
    }

    public virtual void Refresh()
    {
        RefreshCard();
        RefreshCost();
        RefreshCardIcon();
    }

    /// <summary>
    /// There is no fallback here: if the rarity has no live entry, all lock frames end up hidden.
    /// </summary>
    public virtual void OnFrameLock() => ShowOnly(frameLock, At(frameLock, (int)CardRarity));

    public virtual void OffFrameLock() => ShowOnly(frameLock, null);

    /// <summary>
    /// With two live entries and a rarity value of 3, index 3 is out of range, so the entry at
    /// index 1 is shown.
    /// </summary>
    public virtual void OnFrameSelect() =>
        ShowOnly(frameSelect, At(frameSelect, (int)CardRarity) ?? At(frameSelect, 1) ?? At(frameSelect, 0));

    public virtual void OffFrameSelect() => ShowOnly(frameSelect, null);

    protected static void Draw(UISprite? sprite, string atlas, string image)
    {
        if (!sprite.IsAlive())
            return;
        sprite.atlas = MainSystem.AtlasManager.GetAtlas(atlas);
        sprite.spriteName = image;
    }

    /// <summary>
    /// Shows one of the objects and hides the others. Several places of the array may hold the same object, so <paramref name="shown"/> is
    /// never hidden in between.
    /// </summary>
    protected static void ShowOnly(SceneObject?[] objects, SceneObject? shown)
    {
        // With `shown` null, every live object is hidden, which is what the Off methods rely on.
        foreach (SceneObject? each in objects)
            if (each != shown && each.IsAlive())
                each.SetActive(false);
        shown.Show(true);
    }

    /// <summary>
    /// Gives null for an index out of range as well as for an object that is no longer alive, so
    /// callers can chain fallbacks with `??`.
    /// </summary>
    protected static SceneObject? At(SceneObject?[] objects, int index) =>
        index >= 0 && index < objects.Length ? objects[index].OrNone() : null;

    private static void DrawFrame(UISprite? frame, bool isShown, string atlas, string image)
    {
        if (!frame.IsAlive())
            return;
        // A hidden frame keeps its old sprite. That is harmless to the display, because it is
        // drawn anew whenever it is shown here.
        frame.Obj.SetActive(isShown);
        if (isShown)
            Draw(frame, atlas, image);
    }
}
