using K.Network;
using K.NetworkPackets;

namespace RuneClash.Lobby;

// When both decks are made a server may let the players choose where they fight. A board is named by its colour.
public sealed partial class GUIDraft_Phase2
{
    public PopupMapBaseBoxSlot? mapTemplate;
    public Grid? mapGrid;
    public SceneObject? Obj_SelectMapGroup;
    public GrayButtonController? Obj_SelecqtMapButton;

    private Rows<PopupMapBaseBoxSlot>? MapSlots;
    private int[] mapIdList = [], allowedColors = [];
    private enumCardColor m_SelectMapColor, resumedMap;
    private bool isMapConfirmed;

    public void Step4_MapSelect(DraftMapList offer)
    {
        MainSystem.LogManager.DraftLog.SetCardChoiceTime((long)Clock.Now - (long)cardStartTime);
        allowedColors = offer.mapList;
        mapIdList = [.. UserData.GetMapIDList_HR(1, 0)];
        isMapConfirmed = resumedMap != enumCardColor.COLORLESS;
        m_SelectMapColor = isMapConfirmed ? resumedMap : enumCardColor.ALL;
        offerNow = null;
        Refresh();
        OnRefreshMapSlots();
    }

    public void OnMapSelect(enumCardColor color)
    {
        if (IsReplay || isMapConfirmed || !allowedColors.Contains((int)color))
            return;
        m_SelectMapColor = color;
        TcpClients.Instance.game.SendDraftMapPick(new DraftMapPick { mapId = (int)color });
        OnRefreshMapSlots();
    }

    [TrellisEventHandler]
    public void OnConfirmMapSelect()
    {
        if (IsReplay || isMapConfirmed || m_SelectMapColor == enumCardColor.ALL)
            return;
        TcpClients.Instance.game.SendDraftMapChoice(new DraftMapChoice { mapId = (int)m_SelectMapColor });
        isMapConfirmed = true;
        OnRefreshMapSlots();
    }

    public void Replay_OnMapPick(DraftMapPick pick) => ShowMap(pick.mapId, false);

    public void Replay_OnMapSelect(DraftMapChoice choice) => ShowMap(choice.mapId, true);

    private void ShowMap(int color, bool isConfirmed)
    {
        if (!Array.Exists(mapIdList, id => (int?)DB.Instance.FindMapProperty(id)?.MAP_COLOR == color))
            return;
        (m_SelectMapColor, isMapConfirmed) = ((enumCardColor)color, isConfirmed);
        OnRefreshMapSlots();
    }

    private void ResetMaps()
    {
        (mapIdList, m_SelectMapColor, resumedMap, isMapConfirmed) = ([], enumCardColor.ALL, enumCardColor.COLORLESS, false);
        Obj_SelectMapGroup.Show(false);
    }

    private void OnRefreshMapSlots()
    {
        Obj_SelectMapGroup.Show(true);
        Obj_Process.Show(false);
        Label_RemainSelectCardCount.Say(isMapConfirmed && !IsReplay ? "DRAFT_HR_UI_NOTICE_REAR" : "MAP_EDIT_TITLE");
        MapSlots ??= new(mapTemplate, mapGrid);
        MapSlots.Show(mapIdList, (slot, id, _) =>
        {
            enumCardColor color = DB.Instance.FindMapProperty(id)?.MAP_COLOR ?? enumCardColor.COLORLESS;
            slot.SetInfo(id, () => OnMapSelect(color));
            slot.RefreshSelect(allowedColors.Contains((int)color), isMapConfirmed && color == m_SelectMapColor, color == m_SelectMapColor);
        });
        Obj_SelecqtMapButton.Show(!IsReplay && !isMapConfirmed);
        Obj_SelecqtMapButton.OrNone()?.SetTrigger(m_SelectMapColor == enumCardColor.ALL, true);
    }
}
