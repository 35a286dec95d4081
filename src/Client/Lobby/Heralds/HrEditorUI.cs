using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_HrEditor : GUIWindow
{
    public GUIWindow_HrEditor()
    {
        m_PrefabPath = "ui/lobby/hrEditUI2";
        m_IsAutoBoxCollider = false;
    }

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowRoom("bg_deck", true);
}

/// <summary>
/// The player chooses a Herald for the deck that he edits, and a skin for the Herald. Dragging turns the figure of the selected Herald.
/// </summary>
public sealed class HrEditorUI : GUIWindowBase
{
    private static readonly enumCardColor[] Filters =
    [
        enumCardColor.ALL,
        enumCardColor.WHITE,
        enumCardColor.BLUE,
        enumCardColor.BLACK,
        enumCardColor.RED,
        enumCardColor.GREEN,
    ];

    public UIReuseScrollView? cardListReuseScrollView;
    public outGameHrSkinSlot? skinTemplate;
    public Grid? skinGrid;
    public Transform? hrObjectRoot;
    public DragRotateCollider? dragRotateCollider;
    public UIHrMastery? HrMastery;
    public UILabel? nameLabel;
    public UILabel? curSort;
    public UILabel? curColorFilter;
    public UILabel? skinNameLabel;
    public UISprite? colorSprite;
    public UISprite? filterSprite;

    /// <summary>The button that gives the selected Herald to the deck.</summary>
    public SceneObject? selectObj;

    /// <summary>Shown if the selected Herald leads the deck already and wears the selected skin.</summary>
    public SceneObject? alreadyUseObj;

    /// <summary>The button that puts the selected skin on the Herald.</summary>
    public SceneObject? skinSelectObj;

    /// <summary>The button that shows the details of the Herald.</summary>
    public SceneObject? InfoObj;

    /// <summary>The button that shows a small battle with a skin that the player doesn't own.</summary>
    public SceneObject? PreviewObj;

    public GainButton? gain;

    private readonly List<OutGameCardData> heralds = [];

    /// <summary>Heralds with a new skin. They are marked until the player selects them.</summary>
    private readonly HashSet<int> withNewSkin = [];

    private Rows<outGameHrSkinSlot>? skins;
    private enumCardSort sort = enumCardSort.Level;
    private enumCardColor filter = enumCardColor.ALL;
    private int selectHrCardId;
    private int selectHrSkinId;
    private SimpleDeck? deck;
    private Action<int>? change;

    private static UserData User => MainSystem.userData;

    private int DeckHerald => deck?.hrId ?? 0;

    /// <param name="change">Gives the deck another Herald.</param>
    public void OnInit(SimpleDeck deck, Action<int> change)
    {
        (this.deck, this.change) = (deck, change);
        OnSelectHr(deck.hrId);
    }

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        User.SetCacheAllOwnCardSeen();
        User.SetCacheAllOwnHeraldSkinSeen();
        withNewSkin.Clear();
        withNewSkin.UnionWith(User.allHrCards.Select(static card => card.cardBaseId).Where(id => !User.GetHeraldSkinAllSeen_HrId(id)));
        User.SetAllOwnHeraldSeen();
        User.SetAllOwnHeraldSkinSeen();
        (sort, filter) = (enumCardSort.Level, enumCardColor.ALL);
    }

    /// <summary>
    /// Shows the figure again if the player returns from a full window to a popup above this one, because it is visible behind the popup.
    /// </summary>
    public override void onEnable()
    {
        base.onEnable();
        if (selectHrCardId > 0)
            ShowFigure();
    }

    /// <summary>
    /// Shows the figure again, and updates the window, because the player may have bought the Herald or the skin in another one.
    /// </summary>
    public override void onVisible()
    {
        base.onVisible();
        if (selectHrCardId > 0)
            Refresh();
    }

    public override void onInvisible()
    {
        base.onInvisible();
        SceneLobby.HideHRObject(hrObjectRoot);
    }

    public override void onClose()
    {
        SceneLobby.HideHRObject(hrObjectRoot);
        selectHrCardId = 0;
        base.onClose();
    }

    public void OnSelectHr(int herald)
    {
        (selectHrCardId, selectHrSkinId) = (herald, User.GetSkinId(herald));
        User.SetCacheOwnCardSeen(herald, true);
        withNewSkin.Remove(herald);
        Refresh();
        Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.BTN_SelectHR);
    }

    public void OnSelectSkin(int skin)
    {
        selectHrSkinId = skin;
        Refresh();
    }

    /// <summary>Asks for confirmation in a window that shows which cards of the deck the new Herald can't lead.</summary>
    [TrellisEventHandler]
    public void OnApplyHr()
    {
        if (deck == null)
            return;
        (int herald, int skin) = (selectHrCardId, selectHrSkinId);
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupDeckSelector>(window =>
            window.GetUI<PopupDeckSelector>()?.Begin(deck, User.GetSkinId(deck.hrId), herald, skin, () => ApplyHr(herald))
        );
    }

    [TrellisEventHandler]
    public void OnApplyHrSkin() =>
        Server.Ask<SaveHeraldSkinResponse>(new SaveHeraldSkinRequest(selectHrCardId, selectHrSkinId), _ => Refresh(), Server.Stay);

    [TrellisEventHandler]
    public void MoveUpgradeInfo()
    {
        SceneLobby.ShowHRUpgradeInfoUI(selectHrCardId, selectHrSkinId, enumPrevUIType.hreditor);
        Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.BTN_HRUpgrade);
    }

    [TrellisEventHandler]
    public void OnPreview()
    {
        int card = DB.Instance.FindCardIDBySkin(selectHrSkinId, selectHrCardId);
        MainSystem.GUIMgr.ShowUI<GUIWindow_CharPreviewSimulatorPopup>(window => window.GetUI<CharPreviewSimulatorPopup>()?.Init(card));
    }

    [TrellisEventHandler]
    public void OnClick_Sort()
    {
        sort = sort == enumCardSort.Level ? enumCardSort.Color : enumCardSort.Level;
        Refresh();
    }

    [TrellisEventHandler]
    public void OnClick_Filter()
    {
        filter = Filters[(Array.IndexOf(Filters, filter) + 1) % Filters.Length];
        Refresh();
    }

    private void Refresh()
    {
        // the player sees the Herald and his skin here, so they are no longer marked as new in other windows
        User.SetOwnCardSeen(selectHrCardId, true);
        if (User.IsHaveSkin(selectHrSkinId))
            UserData.SetOwnHeraldSkinSeen(selectHrSkinId, true);
        ShowList();
        ShowFigure();
        ShowButtons();
    }

    private void ApplyHr(int herald)
    {
        change?.Invoke(herald);
        Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.BTN_ApplyHR);
        CloseWindow(true);
    }

    private void ShowList()
    {
        curSort.Say($"{sort}_Sort");
        curColorFilter.Say($"TXT_FILTER_CARDCOLOR_{filter}");
        Pictures.ShowColor(filterSprite, filter);
        heralds.Clear();
        foreach (Card card in User.allHrCards)
        {
            bool hasColor = (DB.Instance.FindCardProperty(card.cardBaseId)!.CARD_COLOR & filter) != 0;
            if (hasColor && (card.state == (int)CardDataState.Own || IsReleased(card.cardBaseId)))
                heralds.Add(OutGameCardDatas.Of(card.cardBaseId));
        }
        OutGameCardData[] sorted =
        [
            .. heralds
                .OrderBy(herald => sort == enumCardSort.Color ? DB_OutGame.Instance.GetColorSort(herald.CardColor) : 0)
                .ThenByDescending(static herald => herald.state)
                .ThenByDescending(static herald => herald.Level)
                .ThenBy(static herald => DB_OutGame.Instance.GetColorSort(herald.CardColor))
                .ThenBy(static herald => herald.OriginCardId),
        ];
        heralds.Clear();
        heralds.AddRange(sorted);
        cardListReuseScrollView.OrNone()?.Init(heralds.Count, ShowRow, null, GUIScrollViewScrollType.Stay);

        // The default skin comes first. It has the same id as the Herald.
        int[] skinIds =
        [
            selectHrCardId,
            .. (DB.Instance.GetHRSkinPropertyList(selectHrCardId) ?? [])
                .Select(static skin => skin.SKIN_ID)
                .Where(skin => skin != selectHrCardId),
        ];
        skins ??= new(skinTemplate, skinGrid);
        skins.Show(skinIds, (slot, skin, _) => slot.SetData(this, selectHrCardId, skin, skin == selectHrSkinId));
    }

    private void ShowRow(UIListItem item, int index)
    {
        OutGameCardData? herald = index < heralds.Count ? heralds[index] : null;
        bool leadsDeck = herald?.OriginCardId == DeckHerald;
        bool isSelected = herald?.OriginCardId == selectHrCardId;
        bool hasNewSkin = herald != null && withNewSkin.Contains(herald.OriginCardId);
        item.Target?.Get<outGameHrSelect>()?.SetData(this, herald, leadsDeck, isSelected, hasNewSkin);
    }

    /// <summary>Whether the Herald is released. Before that, he is listed only if the player owns him.</summary>
    private static bool IsReleased(int herald) =>
        DB_OutGame.Instance.FindHrSchedulerProp(herald) is { USE_ABLE: true } row && row.GetStartDate() <= KServerTime.GetTime();

    private void ShowFigure()
    {
        CardPortraitProperty? portrait = DB_OutGame.Instance.FindCardPortrait(selectHrCardId, selectHrSkinId);
        nameLabel.Write(portrait == null ? "" : StringTable.Get(portrait.HR_NAME));
        skinNameLabel.Write(
            DB.Instance.GetHRSkinProperty(selectHrSkinId) is { isDefault: false } skin ? StringTable.Get(skin.SKIN_PREFIX) : ""
        );
        if (DB.Instance.FindCardProperty(selectHrCardId) is { } row)
            Pictures.ShowColor(colorSprite, row.CARD_COLOR);
        bool isOwn = User.IsHaveCard(selectHrCardId);
        HrMastery.Show(isOwn);
        if (isOwn)
            HrMastery.OrNone()?.Refresh(User.GetCard(selectHrCardId), false);
        // the figure is hidden together with the window, and `onVisible` shows it again
        if (portrait != null && Obj.Active)
            SceneLobby.InitAndShowHR(portrait.LOBBY_PREFAB, hrObjectRoot, dragRotateCollider, _ => dragRotateCollider.OrNone()?.OnClick());
    }

    private void ShowButtons()
    {
        bool hasHerald = User.IsHaveCard(selectHrCardId);
        bool isDefault = selectHrSkinId == DB.Instance.GetDefaultHrSkinId(selectHrCardId);
        bool hasSkin = isDefault || User.IsHaveSkin(selectHrSkinId);
        bool wears = selectHrSkinId == User.GetSkinId(selectHrCardId);
        bool leads = selectHrCardId == DeckHerald;
        selectObj.Show(hasHerald && hasSkin && wears && !leads);
        alreadyUseObj.Show(hasHerald && hasSkin && wears && leads);
        skinSelectObj.Show(hasHerald && hasSkin && !wears);
        InfoObj.Show(hasSkin);
        PreviewObj.Show(!hasSkin);
        GainPath? path =
            !hasSkin && DB.Instance.GetHRSkinProperty(selectHrSkinId) is { } skin ? GainPath.OfSkin(skin)
            : !hasHerald ? GainPath.OfHerald(selectHrCardId)
            : null;
        gain.OrNone()?.Show(path);
    }
}
