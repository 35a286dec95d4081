using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>
/// A card with its level, for example in the deck of a replay or in the shop of a team. The slot may be locked, and the card may lie face
/// down.
/// </summary>
public sealed class CardUiSimple : Component
{
    /// <summary>The picture of the card, made from the layout `ui/common/card`.</summary>
    public SceneObject? Obj_Front;

    public SceneObject? Obj_Lock;
    public SceneObject? Obj_Cover;

    /// <summary>Marks a card that the player of this computer doesn't own.</summary>
    public SceneObject? notHaveObj;

    public UISprite? sprLevelFrame;
    public UILabel? lbLevel;

    /// <summary>The number of copies that the player of this computer has. null in layouts without room for it.</summary>
    public GUIGauge? countGauge;

    private bool isLock;
    private bool isCovered;

    /// <param name="rankId">Limits the level that is shown. 0 means no limit.</param>
    public void SetData(int rankId, Card card)
    {
        Setlock(false);
        SetHave(true);
        if (DB.Instance.FindCardProperty(card.GetCardId()) is not { } row)
            return;
        if (Obj_Front.IsAlive())
            CardPicture.Show(Obj_Front, row);
        // A Herald has no level of his own. The rank of his player decides how strong he is.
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
