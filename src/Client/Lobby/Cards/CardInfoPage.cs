using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// The part that all windows about a card share: its picture, texts, level, copies and values. The values come from the tables that battles
/// use.
/// </summary>
public sealed class CardInfoPage : Component
{
    /// <summary>The picture of the card. It has the layout "ui/common/card".</summary>
    public SceneObject? card;

    public UILabel? nameLabel;
    public UILabel? cardTypeLabel;
    public UILabel? cardDescLabel;
    public UILabel? cardFlavorLabel;
    public UILabel? leadersLabel;
    public UILabel? levelLabel;
    public UILabel? levelNextLabel;
    public UILabel? levelLimitLabel;
    public UISprite? normaltypeIcon;
    public UISprite[] cardLevelFrame = [];

    /// <summary>Tells that the player doesn't own the card.</summary>
    public SceneObject? missing;

    public SceneObject? levelRoot;
    public SceneObject? levelNextRoot;
    public SceneObject? levelConfig;
    public ClipPlayer? frameEffect;
    public GUIGauge? countGauge;
    public StatusSlot? templateObj;
    public Grid? grid;

    /// <summary>
    /// A panel with the values of another unit that belongs to the card. A click on the row with the unit's name opens it, and the next
    /// click closes it.
    /// </summary>
    public SceneObject? popupRoot;

    public UILabel? popupTitle;
    public StatusSlot? popupTemplate;
    public Grid? popupGrid;

    private Rows<StatusSlot>? rows;
    private Rows<StatusSlot>? popupRows;
    private Action<StatusSlot, SlotInfoProperty>? fill;

    public void Show(CardProperty row)
    {
        if (card.IsAlive())
            CardPicture.Show(card, row);
        // the effect of the last upgrade may have been interrupted when the window was closed
        frameEffect.RewindAnimation();
        nameLabel.Write(row.GetCARD_NAME());
        string rarity = row.CARD_TYPE == enumCardType.HERALD ? "" : row.GetCARD_RARITY();
        string[] words = [CardInfo.GetCardType(row.CARD_TYPE), rarity, ColorOf(row.CARD_COLOR)];
        cardTypeLabel.Write(string.Join(" · ", words.Where(static word => word != "")));
        cardDescLabel.Write(row.GetCARD_OUTGAME_DESC());
        cardFlavorLabel.Write(row.GetCARD_OUTGAME_CARD_FLAVOR());
        leadersLabel.Write(LeadersOf(row));
        Pictures.Show(normaltypeIcon, "Ui_Common", row.CARD_ICON);
        foreach (UISprite frame in cardLevelFrame)
            frame.spriteName = row.CARD_RARITY.GetCardOutLevelSpriteName();
    }

    /// <param name="level">The level whose values are shown. It is lower than `realLevel` if the player's rank limits the card.</param>
    /// <param name="nextLevel">
    /// The level with which the card is compared. Equal to `level` if nothing is compared, and whenever a rank limits the card.
    /// </param>
    /// <param name="realLevel">The level to which the player has upgraded the card.</param>
    /// <param name="isProduced">Whether the numbers count from the last values to the new ones. Otherwise they change at once.</param>
    public void ShowLevel(CardProperty row, int level, int nextLevel, int realLevel, bool isProduced)
    {
        bool isConfig = realLevel != level;
        levelRoot.Show(row.CARD_TYPE != enumCardType.HERALD);
        levelLabel.Write(CardInfo.GetCardLevelTextWithOutLv(level, isConfig));
        levelNextRoot.Show(nextLevel != level);
        levelNextLabel.Write(CardInfo.GetCardLevelTextWithOutLv(nextLevel, isConfig));
        levelConfig.Show(isConfig);
        levelLimitLabel.Say("CARD_LEVEL_LIMITED", realLevel, level);
        OnPopupSlotClose();
        rows ??= new(templateObj, grid);
        // If the player's rank limits the card, the rows show its values at `level`. Values that differ at `realLevel` have another colour.
        fill = (slot, info) =>
            slot.SetData(info, isConfig ? realLevel : level, isConfig ? level : nextLevel, isConfig, isProduced, OnSlotClick);
        rows.Show(FactsOf(row.CARD_ID), (slot, info, _) => fill(slot, info));
    }

    [TrellisEventHandler]
    public void OnPopupSlotClose() => popupRoot.Show(false);

    /// <summary>Shows how many copies the player has for the next level.</summary>
    public void ShowCopies(CardProperty row, int count, int level, bool isConfig)
    {
        countGauge.Show(true);
        CardCopies.Show(countGauge, row, count, level, isConfig);
    }

    public void HideCopies() => countGauge.Show(false);

    /// <summary>Plays the effects of an upgrade.</summary>
    public void OnFrameEffect()
    {
        frameEffect.PlayAnimation();
        if (levelLabel.IsAlive())
            Motion.Jump(levelLabel.Obj, 1.4f);
        AudioManager.PlayEtc2D(Assets.Load<SoundClip>("sound/UI/card_levelup"));
    }

    private static SlotInfoProperty[] FactsOf(int layout) =>
        [.. (DB.Instance.FindSlotLayoutProperty(layout)?.SlotInfoList ?? []).OfType<SlotInfoProperty>()];

    private void OnSlotClick(SlotInfoProperty parent)
    {
        popupRoot.Show(true);
        popupTitle.Say(parent.TITLE_STRING);
        popupRows ??= new(popupTemplate, popupGrid);
        popupRows.Show(FactsOf(parent.SLOT_LAYOUT_ID), (slot, info, _) => fill!(slot, info));
    }

    /// <summary>
    /// Names the Heralds whose decks can contain the card, and says if the player has none of them. Empty for a Herald, and for a card that
    /// all decks can contain.
    /// </summary>
    internal static string LeadersOf(CardProperty row)
    {
        if (row.CARD_TYPE == enumCardType.HERALD || row.CARD_COLOR == enumCardColor.COLORLESS)
            return "";
        List<CardProperty> leaders = DB.Instance.FindAllHRBaseCardList().FindAll(herald => (herald.CARD_COLOR & row.CARD_COLOR) != 0);
        IEnumerable<string> names = leaders.Select(static herald => herald.GetCARD_NAME());
        bool isAny = leaders.Exists(static herald => MainSystem.userData.IsHaveCard(herald.CARD_ID));
        return StringTable.GetFormat(
            "TXT_CARD_LEADERS",
            string.Join("\u00a0· ", isAny ? names : names.Append(StringTable.Get("HERALD_MISSING")))
        );
    }

    /// <summary>The name of the colour. Two colours are joined by a plus sign.</summary>
    private static string ColorOf(enumCardColor color)
    {
        if (color == enumCardColor.COLORLESS)
            return StringTable.Get("TXT_CARD_COLOR_COLORLESS");
        enumCardColor[] all = [enumCardColor.WHITE, enumCardColor.BLUE, enumCardColor.BLACK, enumCardColor.RED, enumCardColor.GREEN];
        IEnumerable<enumCardColor> parts = all.Where(part => (color & part) != 0);
        return string.Join(" + ", parts.Select(static part => StringTable.Get($"TXT_CARD_COLOR_{part}")));
    }
}
