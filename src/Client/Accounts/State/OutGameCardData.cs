namespace RuneClash.Accounts;

/// <summary>A card as the lobby shows it.</summary>
public class OutGameCardData : BaseGameCardData
{
    public CardDataState state = CardDataState.Lock;
    public bool isSelect;
    public bool isFilter;
    public bool isRequireChange;

    public CardDataState State => state;
    public bool IsSelect => isSelect;
    public bool IsFilter => isFilter;
    public bool IsRequireChange => isRequireChange;

    public bool isNew => state == CardDataState.Own && !UserData.GetOwnCardSeen(OriginCardId);

    /// <summary>
    /// Like <see cref="isNew"/>, but for the marks in an open window. When the card book opens, all its cards count as seen. This value
    /// still tells which of them were new before, except for those that the player has opened since.
    /// </summary>
    public bool isCacheNew => state == CardDataState.Own && !MainSystem.userData.GetCacheOwnCardSeen(OriginCardId);

    public void SetData(int cardID, CardDataState state, int count, int level)
    {
        cardId = cardID;
        this.state = state;
        this.count = count;
        this.level = level;
        isRequireChange = isSelect = false;
        isFilter = true;
    }

    public void SetSkinId(int skinId)
    {
        if (skinId < 1)
            SetDefaultSkinId();
        else
            this.skinId = skinId;
    }

    public OutGameCardData Clone()
    {
        OutGameCardData copy = new();
        copy.SetData(cardId, state, count, level);
        copy.SetEffectCardID(effectCardId);
        copy.SetUseCost(previewUseCost);
        copy.SetEffectCost(effectCost);
        copy.SetSkinId(skinId);
        copy.Init_SkinEffect();
        copy.isSelect = isSelect;
        copy.isFilter = isFilter;
        copy.isRequireChange = isRequireChange;
        return copy;
    }

    public void SetSelect(bool isSelect) => this.isSelect = isSelect;

    public void SetColor(bool isFilter) => this.isFilter = isFilter;

    public void SetRequireChange(bool isChange) => isRequireChange = isChange;
}
