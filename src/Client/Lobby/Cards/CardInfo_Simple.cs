namespace RuneClash.Lobby;

public sealed class GUIWindow_Cardinfo_Simple() : PopupShell("ui/popup/PopupCardInfo_Simple");

/// <summary>What a card is and does, in words, and the way to see it at work.</summary>
public sealed class CardInfo_Simple : GUIWindowBase
{
    /// <summary>In the layout that all small cards use.</summary>
    public SceneObject? card;

    public UILabel? titleLabel, typeLabel, descLabel, flavorLabel;
    public SceneObject? playBtn, selectBtn;
    public Grid? buttons;

    private CardProperty? shown;
    private Func<bool>? choose;

    /// <param name="choose">Says whether the player got the card.</param>
    public void SetData(CardProperty row, Func<bool>? choose)
    {
        (shown, this.choose) = (row, choose);
        if (card.IsAlive())
            CardPicture.Show(card, row);
        Pictures.Write(titleLabel, row.GetCARD_NAME());
        Pictures.Write(typeLabel, $"{K.Utils.CardInfo.GetCardType(row.CARD_TYPE)} · {row.GetCARD_RARITY()}");
        Pictures.Write(descLabel, row.GetCARD_OUTGAME_DESC());
        Pictures.Write(flavorLabel, row.GetCARD_OUTGAME_CARD_FLAVOR());
        playBtn.OrNone()?.SetActive(DB.Instance.FindCardPreviewProperty(row.CARD_ID) != null);
        selectBtn.OrNone()?.SetActive(choose != null);
        buttons.OrNone()?.Reposition();
    }

    [TrellisEventHandler]
    public void OnSelect()
    {
        if (choose?.Invoke() == true)
            CloseWindow(true);
    }

    [TrellisEventHandler]
    public void OnPlay()
    {
        if (shown is { } row)
            MainSystem.GUIMgr.ShowUI<GUIWindow_CharPreviewSimulatorPopup>(window => window.GetUI<CharPreviewSimulatorPopup>()?.Init(row.CARD_ID));
    }
}
