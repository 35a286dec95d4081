using Gantry;
using K.HTTP;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>If the server doesn't have a profile or a replay, the player reads a message and stays where he is.</summary>
public sealed class GoneTests : ServerTest
{
    /// <summary>Id of a player and of a battle that don't exist.</summary>
    private const int Nobody = 40001;

    [Fact]
    public void A_deleted_player_or_replay_shows_a_message_in_the_lobby()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        SceneLobby.ShowUserInfoUI(Nobody, OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);
        Until(static () => IsSaid("TXT_PROFILE_UNKNOWN"));

        ReplayHeader battle = ReplayDemos.Battle(Nobody, 0);
        battle.version = new() { logicVer = K.Logic.Version.GetVersion(), resRev = RuneClash.Net.BundleManager.GetDataVersion() };
        Player.UpdateReplayHeader(battle);
        SceneLobby.ShowReplayUI();
        Until(static () => Engine.FindAll<ReplayListScrollItem>().Any());
        Engine.FindAll<ReplayListScrollItem>().First().OnClick_Play();
        Until(static () => IsSaid("TXT_REPLAY_ERROR"));
        Steps(30);
        Assert.Equal(
            (true, false, true),
            (MainSystem.IsLobby, MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>(), Player.LastReplay == null)
        );

        // the search only returns battles that the server still has
        Press<GUIWindow_Replay, SceneReplayList>(static list => list.Search());
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupReplaySearchOption>());
        Press<GUIWindow_PopupReplaySearchOption, PopupReplaySearchOption>(static option => option.OnClick_Search());
        Until(static () => Find("SceneReplayList").Get<SceneReplayList>()!.replayListView!.labelEmpty!.Active);
    }

    private static bool IsSaid(string key) => Engine.FindAll<UILabel>().Any(label => label.text == StringTable.Get(key));
}
