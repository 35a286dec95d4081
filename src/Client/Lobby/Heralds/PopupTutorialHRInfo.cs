using System.Collections;
using System.Globalization;
using K.HTTP;
using K.Logic.BT;

namespace RuneClash.Lobby;

/// <summary>
/// The window that introduces a Herald. It is a full window and no popup: the figure of the Herald stands behind all windows, so a window
/// that stays open below a popup would cover it.
/// </summary>
public sealed class GUIWindow_PopupTutorialHRInfo : GUIWindow
{
    public GUIWindow_PopupTutorialHRInfo() => m_PrefabPath = "ui/popup/PopupTutorialHRInfo";

    /// <summary>The player can get another Herald on a page that covers this window.</summary>
    public override bool Stackable_ => true;

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowBackgroundImage(OutGameBg.BGType.TierBG);
}

/// <summary>Introduces a Herald: his figure, his skill, and his cards one after the other.</summary>
public sealed class PopupTutorialHRInfo : GUIWindowBase
{
    /// <summary>
    /// Whether the window also shows the Herald's cards. Only `TutorialReward` does that. The other values all mean the same.
    /// </summary>
    public enum Status
    {
        None = 0,
        OneColorHR = 1,
        TwoColorHR = 2,
        TutorialReward = 3,
    }

    [Authored]
    public sealed class Item
    {
        public Status status;
        public SceneObject? obj;
    }

    /// <summary>Objects that are shown for one status only.</summary>
    public Item[] _items = [];

    public Grid? _grid;
    public UIRewardCard? card;

    /// <summary>Seconds between two cards.</summary>
    public float _delayEachTime = 0.2f;

    /// <summary>Seconds before the first card.</summary>
    public float _playWaitTime = 0.5f;

    public HRObjectModel? herald;
    public HeraldSheet? sheet;
    public UISprite? color;
    public UILabel? nameLabel;

    /// <summary>Selects the Herald's deck for the next battle.</summary>
    public SceneObject? leadBtn;

    public Table? ways;

    private Rows<UIRewardCard>? slots;
    private Status status;
    private string value = "";
    private CardProperty? leader;
    private Routine? dealing;

    private static UserData User => MainSystem.userData;

    private SimpleDeck? HisDeck => Array.Find(User.decks ?? [], deck => deck?.hrId == leader?.CARD_ID);

    /// <summary>Introduces a new Herald, with the deck that he brings.</summary>
    /// <param name="end">Runs when the player closes the window.</param>
    public static void Welcome(int herald, Action? end)
    {
        int[] cards = DB.Instance.deckDefaultTable.Values.FirstOrDefault(row => row.HR_ID == herald)?.CARD_ID_LIST.ToArray() ?? [];
        string value = string.Join(',', [herald, .. cards]);
        // the player sees all these cards now, so they are not marked as new afterwards
        foreach (int card in (int[])[herald, .. cards])
            User.SetOwnCardSeen(card, true);
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupTutorialHRInfo>(window =>
            window.GetUI<PopupTutorialHRInfo>()?.onShow(Status.TutorialReward, value, end)
        );
    }

    /// <param name="value">
    /// Ids of cards, separated by commas. The first Herald among them is introduced. The other cards are shown only with
    /// <see cref="Status.TutorialReward"/>.
    /// </param>
    public void onShow(Status status, string value, Action? closeFunc)
    {
        this.status = status;
        this.value = value;
        _closeFunc = closeFunc;
        UIRefresh();
    }

    [TrellisEventHandler]
    public void OnLead()
    {
        if (HisDeck is { } deck)
            Server.Ask<SelectDeckResponse>(new SelectDeckRequest(deck.deckNo), _ => onBack(), Server.Stay);
    }

    /// <summary>Updates the button, because the player may have selected another deck on a page that covered the window.</summary>
    public override void onVisible()
    {
        base.onVisible();
        ShowLead();
    }

    public override bool onBack()
    {
        Lessons.Tell(BT_TriggerUITypes.BTN_TutorialHRInfo_OnClose);
        return base.onBack();
    }

    private void UIRefresh()
    {
        foreach (Item item in _items)
            item.obj.Show(item.status == status);
        CardProperty[] cards =
        [
            .. value
                .Split(',')
                .Select(static part =>
                    int.TryParse(part, CultureInfo.InvariantCulture, out int id) ? DB.Instance.FindCardProperty(id) : null
                )
                .OfType<CardProperty>(),
        ];
        leader = Array.Find(cards, static card => card.CARD_TYPE == enumCardType.HERALD);
        herald.Show(leader != null);
        if (leader != null)
            ShowHerald(leader);
        ShowLead();
        if (status == Status.TutorialReward)
            Deal([.. cards.Where(card => card != leader).OrderBy(static card => card.CARD_RARITY).ThenBy(static card => card.COST)]);
    }

    private void ShowLead()
    {
        leadBtn.Show(HisDeck is { } deck && deck.deckNo != User.CurrentDeckIndex);
        ways.OrNone()?.Reposition();
    }

    private void ShowHerald(CardProperty row)
    {
        nameLabel.Write(row.GetCARD_NAME());
        Pictures.ShowColor(color, row.CARD_COLOR);
        herald.OrNone()?.SetData(row.CARD_ID, row.CARD_ID);
        sheet.OrNone()?.Show(row.CARD_ID);
        AudioManager.PlayEtc2D(EnumSoundData.lobby_enter);
    }

    private void Deal(CardProperty[] cards)
    {
        EndRoutine(dealing);
        slots ??= new(card, _grid);
        slots.Show(cards, static (shown, row, _) => shown.SetInfo(row, false, null));
        dealing = RunPatiently(Dealing(slots));
    }

    private IEnumerator Dealing(Rows<UIRewardCard> slots)
    {
        yield return Wait.Seconds(_playWaitTime);
        for (int i = 0; i < slots.Count; i++)
            slots[i].Play(i * _delayEachTime);
    }
}
