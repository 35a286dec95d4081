/*
 * Controls the spectator part of the battle screen. `Init` stores the kind of match and shows the
 * parts that suit it. After that `RefreshActive` switches them together, while only
 * `RefreshObserveCount` brings up the counter. Both lay out the table again, since its visible
 * parts may have changed.
 */
using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>Shows how many spectators a match has. Spectators also see the mode of the match and a button to leave.</summary>
public sealed class InGameObserve : Component
{
    private const int MostCounted = 99;

    public SceneObject? rootObj;
    public Table? uiTable;
    public SceneObject? userCountObj;
    public UILabel? userCountLbl;
    public SceneObject? roomInfoObj;
    public UILabel? roomModeLbl;
    public SceneObject? exitObj;

    private Table? parentUITable;
    private GAME_TYPE playMode = GAME_TYPE.pvp;
    private bool isFriendlyMatch;

    private static GameMain Match => MainSystem.GameMain;

    public void Init(Table? table, GAME_TYPE playMode, bool isFriendlyMatch)
    {
        parentUITable = table;
        this.playMode = playMode;
        this.isFriendlyMatch = isFriendlyMatch;
        userCountObj.Show(false);
        RefreshActive(true);
    }

    /// <summary>
    /// A call with true doesn't bring back a hidden counter; that takes a call of
    /// `RefreshObserveCount` with at least 1.
    /// </summary>
    public void RefreshActive(bool show)
    {
        bool isWatching = show && Match.IsObserve;
        rootObj.Show(show && Match.IsMulti);
        roomInfoObj.Show(isWatching);
        exitObj.Show(isWatching);
        if (!show)
            userCountObj.Show(false);
        else if (roomModeLbl.IsAlive())
            roomModeLbl.text = isWatching ? StringTable.Get(ModeKey) : "NOT OBSERVE";
        uiTable.OrNone()?.Reposition();
    }

    /// <returns>Whether the counter has appeared or disappeared.</returns>
    public bool RefreshObserveCount(int count)
    {
        if (count >= 1 && userCountLbl.IsAlive())
            userCountLbl.text = GetObserverCount(count);
        // With the counter visible, going from 3 to 5 spectators only changes the text. From 1 to
        // 0 the counter disappears, and both tables are laid out again.
        if (userCountObj.OrNone() is not { } counter || (count >= 1 ? counter.OwnActive : !counter.Active))
            return false;
        counter.SetActive(count >= 1);
        uiTable.OrNone()?.Reposition();
        parentUITable.OrNone()?.Reposition();
        return true;
    }

    /// <summary>
    /// 99 is written as it is, 100 as "99+". The text has to be changed together with
    /// `MostCounted`.
    /// </summary>
    public static string GetObserverCount(int count) => count > MostCounted ? "99+" : Numerals.Of(count);

    [TrellisEventHandler]
    public void GotoLobby()
    {
        // The question about leaving is not asked outside a game or while something is loading.
        if (Match.PlayMode_ == enumPlayMode.Max || !MainSystem.IsGame || MainSystem.IsLoadingActive())
            return;
        bool isChannel = Match.PlayMode_ == enumPlayMode.LumenTV;
        MainSystem.gameApplicatonPause.OnPopup(
            isChannel ? "" : "TXT_SPECTATE_EXIT_TITLE",
            isChannel ? "LUMENTV_INGAME_EXIT" : "TXT_SPECTATE_EXIT_DESC"
        );
    }

    /// <summary>
    /// Being friendly goes before the type of the match. Types not listed give an empty key.
    /// </summary>
    private string ModeKey =>
        isFriendlyMatch
            ? "TXT_GAME_MODE_FRIENDLY"
            : playMode switch
            {
                GAME_TYPE.pvp => "TXT_GAME_MODE_RANK",
                GAME_TYPE.Arena_draft => "TXT_GAME_MODE_DRAFT",
                GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_sealed_trial => "TXT_GAME_MODE_SEALED",
                GAME_TYPE.Arena_standard => "TXT_GAME_MODE_STANDARD",
                _ => "",
            };
}
