using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// What all windows about a card have in common: its picture, what it is and does in words, its level with the copies for the next
/// one, and its figures. These come from the rows with which the battle works.
/// </summary>
public sealed class CardInfoPage : Component
{
    /// <summary>In the layout that all small cards use.</summary>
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

    /// <summary>In place of copies, for a card that the player lacks.</summary>
    public SceneObject? missing;

    public SceneObject? levelRoot;
    public SceneObject? levelNextRoot;
    public SceneObject? levelConfig;
    public ClipPlayer? frameEffect;
    public GUIGauge? countGauge;
    public StatusSlot? templateObj;
    public Grid? grid;

    /// <summary>Figures behind one of the figures: those of a unit that the card's own brings along. Any touch puts them away.</summary>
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
        // the window may have been closed while the last card's frame flared
        frameEffect.RewindAnimation();
        nameLabel.Write(row.GetCARD_NAME());
        cardTypeLabel.Write(
            string.Join(
                " · ",
                (
                    (string[])
                        [
                            CardInfo.GetCardType(row.CARD_TYPE),
                            row.CARD_TYPE == enumCardType.HERALD ? "" : row.GetCARD_RARITY(),
                            ColorOf(row.CARD_COLOR),
                        ]
                ).Where(static word => word != "")
            )
        );
        cardDescLabel.Write(row.GetCARD_OUTGAME_DESC());
        cardFlavorLabel.Write(row.GetCARD_OUTGAME_CARD_FLAVOR());
        leadersLabel.Write(LeadersOf(row));
        Pictures.Show(normaltypeIcon, "Ui_Common", row.CARD_ICON);
        foreach (UISprite frame in cardLevelFrame)
            frame.spriteName = row.CARD_RARITY.GetCardOutLevelSpriteName();
    }

    /// <param name="level">What the card counts for.</param>
    /// <param name="nextLevel">One that the player tries out; the same for none.</param>
    /// <param name="realLevel">What it would be without the limit of the rank.</param>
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
        fill = (slot, info) =>
            slot.SetData(info, isConfig ? realLevel : level, isConfig ? level : nextLevel, isConfig, isProduced, OnSlotClick);
        rows.Show(FactsOf(row.CARD_ID), (slot, info, _) => fill(slot, info));
    }

    [TrellisEventHandler]
    public void OnPopupSlotClose() => popupRoot.Show(false);

    /// <summary>The copies towards the next level; the player tries no level at the moment.</summary>
    public void ShowCopies(CardProperty row, int count, int level, bool isConfig)
    {
        countGauge.Show(true);
        CardCopies.Show(countGauge, row, count, level, isConfig);
    }

    public void HideCopies() => countGauge.Show(false);

    /// <summary>The card has risen: its frame flares, and the level jumps.</summary>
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

    /// <summary>In whose decks it can stand, and whether the player has none of them yet; empty for a Herald, and for what stands in all.</summary>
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

    /// <summary>One colour by its name, two joined.</summary>
    private static string ColorOf(enumCardColor color) =>
        color == enumCardColor.COLORLESS
            ? StringTable.Get("TXT_CARD_COLOR_COLORLESS")
            : string.Join(
                " + ",
                ((enumCardColor[])[enumCardColor.WHITE, enumCardColor.BLUE, enumCardColor.BLACK, enumCardColor.RED, enumCardColor.GREEN])
                    .Where(one => (color & one) != 0)
                    .Select(static one => StringTable.Get($"TXT_CARD_COLOR_{one}"))
            );
}
