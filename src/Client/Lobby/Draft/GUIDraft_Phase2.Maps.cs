/*
 * Lets the player select a board by its colour and confirm it. Step4_MapSelect loads the boards
 * and the allowed colours, OnMapSelect sends a pick that can still change, and OnConfirmMapSelect
 * sends the final choice. A replay goes through ShowMap instead, which sends nothing. All of them
 * draw the result with OnRefreshmapSlots.
 */
using K.Network;
using K.NetworkPackets;

namespace RuneClash.Lobby;

// After the cards, the players choose a board. The home server leaves this step out, so only a demo shows it. In the messages about this
// step, `mapId` is the colour of a board.
public sealed partial class GUIDraft_Phase2
{
    public PopupMapBaseBoxSlot? mapTemplate;
    public Grid? mapGrid;
    public SceneObject? Obj_SelectMapGroup;
    public GrayButtonController? Obj_SelecqtMapButton;

    private Rows<PopupMapBaseBoxSlot>? mapSlots;
    private int[] mapIdList = [];
    private int[] allowedColors = [];
    /// <summary>
    /// ALL means that no board is selected yet. `resumedMap` uses COLORLESS for the same purpose,
    /// so the two can't be compared directly.
    /// </summary>
    private enumCardColor selectMapColor;
    private enumCardColor resumedMap;
    private bool isMapConfirmed;

    public void Step4_MapSelect(DraftMapList offer)
    {
        MainSystem.LogManager.DraftLog.SetCardChoiceTime((long)Clock.Now - (long)cardStartTime);
        allowedColors = offer.mapList;
        mapIdList = [.. UserData.GetMapIDList_HR(1, 0)];
        // A restored colour counts as confirmed: it is selected and locked at once. With
        // COLORLESS, the selection starts at ALL and stays open.
        isMapConfirmed = resumedMap != enumCardColor.COLORLESS;
        selectMapColor = isMapConfirmed ? resumedMap : enumCardColor.ALL;
        offerNow = null;
        Refresh();
        OnRefreshmapSlots();
    }

    public void OnMapSelect(enumCardColor color)
    {
        if (IsReplay || isMapConfirmed || !allowedColors.Contains((int)color))
            return;
        selectMapColor = color;
        TcpClients.Instance.game.SendDraftMapPick(new DraftMapPick { mapId = (int)color });
        OnRefreshmapSlots();
    }

    [TrellisEventHandler]
    public void OnConfirmMapSelect()
    {
        if (IsReplay || isMapConfirmed || selectMapColor == enumCardColor.ALL)
            return;
        TcpClients.Instance.game.SendDraftMapChoice(new DraftMapChoice { mapId = (int)selectMapColor });
        isMapConfirmed = true;
        OnRefreshmapSlots();
    }

    public void Replay_OnMapPick(DraftMapPick pick) => ShowMap(pick.mapId, false);

    public void Replay_OnMapSelect(DraftMapChoice choice) => ShowMap(choice.mapId, true);

    private void ShowMap(int color, bool isConfirmed)
    {
        // Ignores a colour that none of the listed boards has. After ResetMaps the list is empty,
        // so every colour is ignored until Step4_MapSelect fills it. An id without a map property
        // gives null, which equals no colour.
        if (!Array.Exists(mapIdList, id => (int?)DB.Instance.FindMapProperty(id)?.MAP_COLOR == color))
            return;
        (selectMapColor, isMapConfirmed) = ((enumCardColor)color, isConfirmed);
        OnRefreshmapSlots();
    }

    private void ResetMaps()
    {
        mapIdList = [];
        selectMapColor = enumCardColor.ALL;
        resumedMap = enumCardColor.COLORLESS;
        isMapConfirmed = false;
        Obj_SelectMapGroup.Show(false);
    }

    private void OnRefreshmapSlots()
    {
        Obj_SelectMapGroup.Show(true);
        Obj_Process.Show(false);
        Label_RemainSelectCardCount.Say(isMapConfirmed && !IsReplay ? "DRAFT_HR_UI_NOTICE_REAR" : "MAP_EDIT_TITLE");
        mapSlots ??= new(mapTemplate, mapGrid);
        mapSlots.Show(
            mapIdList,
            (slot, id, _) =>
            {
                // Boards are compared by colour and not by id, so two boards of the same colour
                // would be marked together.
                enumCardColor color = DB.Instance.FindMapProperty(id)?.MAP_COLOR ?? enumCardColor.COLORLESS;
                slot.SetInfo(id, () => OnMapSelect(color));
                slot.RefreshSelect(allowedColors.Contains((int)color), isMapConfirmed && color == selectMapColor, color == selectMapColor);
            }
        );
        // The button disappears after the confirmation, and a replay doesn't show it at all.
        Obj_SelecqtMapButton.Show(!IsReplay && !isMapConfirmed);
        Obj_SelecqtMapButton.OrNone()?.SetTrigger(selectMapColor == enumCardColor.ALL, true);
    }
}
