using K.HTTP;
using K.Logic;

namespace RuneClash.Tests.Lobby;

/// <summary>After a battle the player stands where he went to it from.</summary>
public sealed class WayBackTests : ServerTest
{
    private static DeckEditorUI Editor => MainSystem.GUIMgr.GetUI<GUIWindow_DeckEditor>()!.GetUI<DeckEditorUI>()!;

    [Fact]
    public void Who_tries_his_deck_has_it_before_him_again_and_chooses_opponents_once_he_has_won()
    {
        Practise();
        Assert.Equal(enumDifficulty.BEGINNER, MainSystem.GameMain.UserAiPlayerInfoMgr_.GetAISetting().difficulty);

        SceneGame.Instance!.EndToExit();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_DeckEditor>);
        Player.PvpInfo!.topPoint = 1;
        Editor.OnClick_Training();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_PopupSelectTraning>);
        MainSystem.GUIMgr.OnBack(false);
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_DeckEditor>);
        Editor.OnClick_Return_Main();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>);
    }

    [Fact]
    public void Who_watched_a_friend_stands_before_his_friends_again()
    {
        Practise();
        Player.observePrevUI = UserData.enumPrevUIType.userInfoFriend;
        SceneGame.Instance!.GoObserve();
        Until(static () => MainSystem.GUIMgr.IsTopWindow<GUIWindow_OutGameUserInfoPopup>() && Gantry.Engine.FindAll<PopupFriend>().Count == 1);
    }

    /// <summary>The server takes its time, and a friend's invitation is accepted meanwhile.</summary>
    [Fact]
    public void What_he_wanted_to_look_at_before_does_not_open_over_his_battle()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        // no other leaves before this one has its answer
        RequestQueuePacket slow = MainSystem.HttpClient!.CreatePacket(new RankerRankRequest(), false);
        GUIRankInfo.ServerDataRecvAndShowUI();
        GUIOutgameModeSystem.OpenArena();
        MainSystem.trainingAI.PlayTraining(1, 1201, enumDifficulty.BEGINNER);
        Until(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.SceneChanging);

        slow.SetState(RequestQueuePacket.State.RecvResponse);
        bool isAnswered = false;
        MainSystem.HttpClient.send<RankerRankResponse>(new RankerRankRequest(), _ => isAnswered = true);
        Until(() => isAnswered);
        Steps(30);
        Assert.False(MainSystem.GUIMgr.HasVisibleUI());
        SceneGame.Instance!.EndToExit();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>);
    }

    private static void Practise()
    {
        Begin();
        GoToLobby();
        (Player.attendance, Player.eventAttendance) = (null, null);
        PutNewsAway();
        SceneLobby.ShowDeckEditorUI();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_DeckEditor>);
        Editor.OnClick_Training();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_PopupOkCancel>);
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickOk());
        Until(static () => SceneGame.Instance is { IsPlayingGame: true });
    }
}
