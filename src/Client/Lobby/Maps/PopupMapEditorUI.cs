using K.NetworkPackets;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupMapEditorUI() : PopupShell("ui/popup/PopupMapEditorUI");

/// <summary>The player chooses a board for his deck. A small battle is shown on the board that he is looking at.</summary>
public sealed class PopupMapEditorUI : PopupMapUI
{
    private static readonly enumCardColor[] Colors =
    [
        enumCardColor.WHITE,
        enumCardColor.BLUE,
        enumCardColor.BLACK,
        enumCardColor.RED,
        enumCardColor.GREEN,
    ];

    public PopupMapEditorUI_Preview? MapPreview;

    /// <summary>Pictures of the formations in which towers can stand, by `TOWER_FORMATION`.</summary>
    public SceneObject?[] TowerFormation = [];

    /// <summary>Covers the preview until it is loaded.</summary>
    public SceneObject? Loading;

    public PopupMapBaseBoxSlot? slotPrefab;
    public Grid? m_Grid;
    public UIButton? Obj_SelectBtn;

    private Rows<PopupMapBaseBoxSlot>? slots;
    private DeckBase? deck;
    private int[] mapIdArray = [];
    private int[] useableMapIdArray = [];
    private int index;

    /// <summary>
    /// Opens the window for a deck that can use all boards of the tier (a group of ranks), whatever colours its Herald has.
    /// </summary>
    /// <param name="closeAction">Runs when the window closes, whether the player has chosen a board or not.</param>
    public static void Open(DeckBase deck, int tierId, int rankId, Action? closeAction)
    {
        int[] boards = [.. UserData.GetMapIDList_HR(tierId, 0)];
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMapEditorUI>(window =>
            window.GetUI<PopupMapEditorUI>()?.OnInit(deck, deck.mapColor, boards, boards, rankId, closeAction)
        );
    }

    /// <param name="deck">Its `mapColor` is set to the colour of the board that the player chooses.</param>
    public void OnInit(
        DeckBase deck,
        enumCardColor curMapColor,
        int[] mapIdArray,
        int[] useableMapIdArray,
        int curRank,
        Action? closeAction
    )
    {
        this.deck = deck;
        this.mapIdArray = mapIdArray;
        this.useableMapIdArray = useableMapIdArray;
        if (mapIdArray.Length == 0)
        {
            Debug.LogError("[MapEditorUI]mapIdArray length is zero");
            CloseWindow(true);
            return;
        }
        MapPreview.OrNone()?.InitDelegate(() => Loading.Show(false));
        index = Math.Max(0, Array.FindIndex(mapIdArray, id => DB.Instance.FindMapProperty(id)?.MAP_COLOR == curMapColor));
        OnInit(mapIdArray[index], curRank, closeAction);
    }

    [TrellisEventHandler]
    public void OnSelectMap()
    {
        if (Map == null || deck == null)
            return;
        if (!useableMapIdArray.Contains(Map.LEVEL_ID))
        {
            TellColors();
            return;
        }
        deck.mapColor = Map.MAP_COLOR;
        CloseWindow(true);
    }

    public override bool onBack() => MapPreview.OrNone()?.IsLoading() != true && base.onBack();

    public override void onClose()
    {
        MapPreview.OrNone()?.Close();
        base.onClose();
    }

    protected override void Show(int mapId)
    {
        base.Show(mapId);
        slots ??= new(slotPrefab, m_Grid);
        slots.Show(
            mapIdArray,
            (slot, id, i) =>
            {
                slot.SetInfo(id, () => OnClickSlot(i));
                slot.RefreshSelect(useableMapIdArray.Contains(id), slot.MapData?.MAP_COLOR == deck?.mapColor, i == index);
            }
        );
        for (int i = 0; i < TowerFormation.Length; i++)
            TowerFormation[i].Show(i == Map?.TOWER_FORMATION);
        Obj_SelectBtn.OrNone()?.normalSprite = useableMapIdArray.Contains(mapId) ? "btn_primary_nor" : "btn_primary_off";
        Loading.Show(true);
        if (Map != null)
            MapPreview.OrNone()?.Begin(Map);
    }

    private void OnClickSlot(int slot)
    {
        if (slot == index || MapPreview.OrNone()?.IsLoading() == true)
            return;
        index = slot;
        Show(mapIdArray[index]);
    }

    /// <summary>Tells the player which boards he can choose, if the deck's Herald has one or two colours.</summary>
    private void TellColors()
    {
        enumCardColor led = UserData.GetDefaultSelectColor_HR(deck!.hrId);
        object[] names = [.. Colors.Where(color => (led & color) != 0).Select(static color => StringTable.Get(color.ColorToStringKey()))];
        if (names.Length is 1 or 2)
            MainSystem.ShowCenterToast(StringTable.GetFormat($"TXT_DISABLE_GUARDIAN_SELECT_{names.Length}", names));
    }
}
