namespace RuneClash.Battle;

/// <summary>Shows for a moment which card the opponent has just played.</summary>
public sealed class SummonAlert : Component
{
    public Transform? targetTransform;
    public UISprite? targetSprite;
    public UISprite? targetFrameSprite;
    public UISprite? targetColorSprite;
    public UILabel? targetLabel;
    public SceneObject? costObj;
    public UILabel? costLabel;

    /// <summary>Half of the seconds that the card is shown.</summary>
    public float signalEndTime = 1;

    private float currentSignalTick;
    private bool isAlert;

    public void OnInit() => RemoveSignal();

    /// <param name="param">Mana that was spent on a card for which the player can choose the amount of mana.</param>
    public void AddSignal(CardProperty? cardProp, int param)
    {
        if (isAlert)
            RemoveSignal();
        isAlert = true;
        currentSignalTick = 0;
        if (!targetTransform.IsAlive())
            return;
        OutGameConfig config = OutGameConfigration.configData;
        Draw(targetSprite, cardProp?.CARD_ATLAS, cardProp?.CARD_IMAGE);
        Draw(targetFrameSprite, config.CARD_FRAME_ATLAS, cardProp?.CARD_RARITY.GetCardInFrameSpriteName());
        Draw(targetColorSprite, config.CARD_COLOR_FRAME_ATLAS, cardProp?.CARD_COLOR.GetCardColorFrameSpriteName());
        targetLabel.Say(cardProp?.CARD_NAME_ID);
        bool hasCost = cardProp is { CARD_TYPE: not enumCardType.HERALD };
        costObj.Show(hasCost);
        costLabel.Write(hasCost ? Numerals.Of(cardProp!.IsXMANA() ? param : cardProp.COST) : "");
        targetTransform.Obj.SetActive(true);
    }

    public void RemoveSignal()
    {
        isAlert = false;
        if (!targetTransform.IsAlive())
            return;
        currentSignalTick = 0;
        Draw(targetSprite, "", "");
        targetLabel.Write("");
        targetTransform.Obj.SetActive(false);
    }

    /// <param name="deltaTime">Not used, because the card is shown equally long at every game speed.</param>
    public void OnUpdate(float deltaTime)
    {
        if (!isAlert)
            return;
        currentSignalTick += Clock.UnscaledDelta;
        if (currentSignalTick >= signalEndTime * 2)
            RemoveSignal();
    }

    private static void Draw(UISprite? sprite, string? atlas, string? image)
    {
        if (!sprite.IsAlive())
            return;
        sprite.atlas = image == null ? null : MainSystem.AtlasManager.GetAtlas(atlas ?? "");
        sprite.spriteName = image ?? "";
    }
}
