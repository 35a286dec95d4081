using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>A card of a deck that somebody looks at, with its level. Its place may be locked, and it may lie on its face.</summary>
public sealed class CardUiSimple : Component
{
    /// <summary>In the layout that all small cards use.</summary>
    public SceneObject? Obj_Front;

    public SceneObject? Obj_Lock;
    public SceneObject? Obj_Cover;

    /// <summary>Across a card that the one who looks lacks.</summary>
    public SceneObject? notHaveObj;

    public UISprite? sprLevelFrame;
    public UILabel? lbLevel;

    /// <summary>Copies that the one who looks has himself; only where a screen has room for them.</summary>
    public GUIGauge? countGauge;

    private bool isLock;
    private bool isCovered;

    /// <param name="rankId">No level counts for more than this rank allows; 0 = any does.</param>
    public void SetData(int rankId, Card card)
    {
        Setlock(false);
        SetHave(true);
        if (DB.Instance.FindCardProperty(card.GetCardId()) is not { } row)
            return;
        if (Obj_Front.IsAlive())
            CardPicture.Show(Obj_Front, row);
        // a Herald is as strong as his player's rank
        sprLevelFrame.Show(row.CARD_TYPE != enumCardType.HERALD);
        sprLevelFrame.OrNone()?.spriteName = row.CARD_RARITY.GetCardOutLevelSpriteName();
        int level = UserData.GetCardConfigLevel(rankId, card.level, out bool isConfig);
        lbLevel.Write(K.Utils.CardInfo.GetCardLevelTextWithOutLv(level, isConfig));
        countGauge.Show(row.CARD_TYPE != enumCardType.HERALD);
        CardCopies.Show(countGauge, row, MainSystem.userData.GetCardCount(card.cardBaseId), card.level, isConfig);
    }

    public void Setlock(bool isLock)
    {
        this.isLock = isLock;
        Obj_Lock.Show(isLock);
        Obj_Front.Show(!isLock && !isCovered);
    }

    public void SetHave(bool isOwn) => notHaveObj.Show(!isOwn);

    public void SetCover(bool isCovered)
    {
        this.isCovered = isCovered;
        Obj_Cover.Show(isCovered);
        Obj_Front.Show(!isLock && !isCovered);
    }
}
