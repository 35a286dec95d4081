using Gantry;
using K.Logic;
using K.NetworkPackets;
using K.Utils;
using Trellis;
using static RuneClash.Ui.PopupParts;

namespace RuneClash.Lobby;

/// <summary>A card as a picture, in decks, offers and prizes: drawn from its table row alone.</summary>
public class CardUiSimple : Component
{
    // Any of these may be missing in a layout.
    public UISprite? sprCard, sprIcon, sprInnerFrame, sprRarityFrame, sprColorFrame, sprGaugeFrame;
    public UISprite?[] sprArrowFrame = [], sprLevelFrame = [];
    public UILabel? lbCost, lbLevel;
    public SceneObject? costRoot, sprKicker;

    /// <summary>Looks of a level: as it is, held down by the rank, and one that can rise.</summary>
    public SceneObject? defaultLevelObj, configObj, canUpgradeObj;

    /// <summary>The face, and what may take its place or lie over it.</summary>
    public SceneObject? Obj_Front, Obj_Lock, Obj_Cover;

    public SceneObject? Obj_AlreadyOwn, AlreadyOwnHRBGObj, AlreadyOwnBGObj;

    /// <summary>The player's copies on the way to the next level.</summary>
    public GUIGauge? countGauge;

    /// <summary>What is told of a card that the player owns, and of one that he does not.</summary>
    public SceneObject? cardInfoObj, notHaveObj;

    public Table? Table_NotHave;
    public SceneObject? sprNotHaveLockIcon;
    public UILabel? lbNotHaveReaon;

    /// <summary>One for each rarity, at its number.</summary>
    public SceneObject?[] frameLock = [];

    private enumPrevUIType prevUI;
    private CardProperty? cardProp;
    private bool isConfig, isLock, isCovered;

    protected virtual bool isUseGuage => prevUI != enumPrevUIType.reward;

    private static UserData User => MainSystem.userData;

    private static OutGameConfig Config => OutGameConfigration.configData;

    private bool IsUnit => cardProp is { CARD_TYPE: not enumCardType.HERALD };

    private bool IsHerald => cardProp is { CARD_TYPE: enumCardType.HERALD };

    /// <summary>At the level that the player has it.</summary>
    public void SetData(enumPrevUIType prevUI, int cardId, bool alreadyOwn)
    {
        if (User.GetCard(cardId) is { } own)
            SetData(prevUI, own.cardBaseId, User.rankID, own.level, alreadyOwn);
        else
            SetData(prevUI, cardId, 0, 1, false);
    }

    public void SetData(enumPrevUIType prevUI, int rankId, Card card) => SetData(prevUI, card.cardBaseId, rankId, card.level, false);

    /// <param name="rankId">No level counts for more than this rank allows; 0 = any does.</param>
    /// <param name="alreadyOwn">Marks a Herald that nobody needs twice.</param>
    public void SetData(enumPrevUIType prevUI, int cardId, int rankId, int level, bool alreadyOwn)
    {
        this.prevUI = prevUI;
        cardProp = DB.Instance.FindCardProperty(cardId);
        Setlock(false);
        OffFrameLock();
        if (cardProp != null)
            Draw(cardProp);
        ShowUnitParts(rankId, level);
        Show(Obj_AlreadyOwn, IsHerald && alreadyOwn);
        Show(AlreadyOwnHRBGObj, IsHerald);
        Show(AlreadyOwnBGObj, !IsHerald);
        SetHave();
        SetGauge(level);
    }

    public void Setlock(bool isLock)
    {
        this.isLock = isLock;
        Show(Obj_Lock, isLock);
        Show(Obj_Front, !isLock && !isCovered);
    }

    public void SetCover(bool isCovered)
    {
        this.isCovered = isCovered;
        Show(Obj_Cover, isCovered);
        Show(Obj_Front, !isLock && !isCovered);
    }

    public void OnFrameLock()
    {
        OffFrameLock();
        if (cardProp is { } card && (int)card.CARD_RARITY < frameLock.Length)
            Show(frameLock[(int)card.CARD_RARITY], true);
    }

    public void OffFrameLock()
    {
        foreach (SceneObject? frame in frameLock)
            Show(frame, false);
    }

    public void SetImageSize(K.Vector2 size)
    {
        if (sprCard.IsAlive())
            sprCard.SetSize(size);
    }

    public void ActiveGauge(bool isShown)
    {
        countGauge.OrNone()?.Obj.SetActive(isShown);
        if (!isShown)
            Show(canUpgradeObj, false);
    }

    public void SetHave()
    {
        bool isHeld = cardProp == null || User.GetCard(cardProp.CARD_ID) is null or { state: (int)CardDataState.Own };
        bool isOpen = prevUI != enumPrevUIType.teamShop || cardProp == null || User.TopRank >= cardProp.UNLOCK_RANK;
        Show(cardInfoObj, !IsHerald && isHeld);
        Show(notHaveObj, !IsHerald && !(isHeld && isOpen));
        Pictures.Write(lbNotHaveReaon, isOpen ? StringTable.Get("TXT_CARD_NOT_OWNED") : StringTable.GetFormat("TXT_RANK_NAME", cardProp!.UNLOCK_RANK));
        Show(sprNotHaveLockIcon, !isOpen);
        Table_NotHave.OrNone()?.Reposition();
    }

    public void SetGauge(int level)
    {
        if (cardProp != null && countGauge.IsAlive() && countGauge.Obj.Active)
            K.Utils.CardInfo.SetCardGauge(countGauge, cardProp, level, User.GetCardCount(cardProp.CARD_ID), isConfig);
    }

    private void Draw(CardProperty card)
    {
        Pictures.Show(sprCard, card.CARD_ATLAS, card.CARD_IMAGE);
        Pictures.Show(sprInnerFrame, Config.CARD_FRAME_ATLAS, card.CARD_RARITY.GetCardInFrameSpriteName());
        Pictures.Show(sprRarityFrame, Config.CARD_FRAME_ATLAS, card.CARD_RARITY.GetCardOutFrameSpriteName());
        Pictures.Show(sprColorFrame, Config.CARD_COLOR_FRAME_ATLAS, card.CARD_COLOR.GetCardColorFrameSpriteName());
        Pictures.Show(sprGaugeFrame, Config.CARD_GAGUE_FRAME_ATLAS, card.CARD_RARITY.GetCardOutGaugeFrameSpriteName());
        foreach (UISprite? arrow in sprArrowFrame)
            Pictures.Show(arrow, Config.CARD_ARROW_FRAME_ATLAS, card.CARD_RARITY.GetCardArrowFrameSpriteName());
        foreach (UISprite? frame in sprLevelFrame)
            Pictures.Show(frame, Config.CARD_LEVEL_FRAME_ATLAS, card.CARD_RARITY.GetCardOutLevelSpriteName());
        if (sprIcon.IsAlive())
            sprIcon.spriteName = card.CARD_ICON;
        Show(sprKicker, card.IsExistKickerCard());
    }

    /// <summary>A Herald has neither cost nor level.</summary>
    private void ShowUnitParts(int rankId, int level)
    {
        foreach (UISprite? frame in (UISprite?[])[sprColorFrame, sprGaugeFrame, .. sprArrowFrame, .. sprLevelFrame])
            frame.OrNone()?.Obj.SetActive(IsUnit);
        Show(costRoot, IsUnit);
        Pictures.Write(lbCost, !IsUnit ? "" : cardProp!.IsXMANA() ? "X" : Numerals.Of(cardProp.COST));
        ActiveGauge(IsUnit && isUseGuage);
        Pictures.Write(lbLevel, "");
        K.Utils.CardInfo.SetCardLevelObj(
            rankId, cardProp == null ? 0 : User.GetCardCount(cardProp.CARD_ID), level, IsUnit ? cardProp : null, lbLevel, null, null, defaultLevelObj, configObj, canUpgradeObj, out isConfig, out _);
    }
}
