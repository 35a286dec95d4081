/*
 * Follows the player through battles, pages and popups, and checks which window is on top after
 * each way back and whether it shows current data. Practise and BeginWithTeam bring the game to
 * the two common starting points: a running practice battle begun from the deck editor, and a
 * lobby whose player has a team. From there each test changes something, goes back and waits until
 * the expected window is in front. Windows open and replies arrive over several frames, so each
 * step has to be awaited before the next one presses anything.
 */
using K.HTTP;
using K.Logic;
using RuneClash.Net;

namespace RuneClash.Tests.Lobby;

/// <summary>
/// After a battle or another page the player returns to where he came from. Also tests what the lobby was about to show when a battle
/// began.
/// </summary>
public sealed class WayBackTests : ServerTest
{
    /// <summary>
    /// Looks the page up at each access, because a reference taken before a battle could be
    /// outdated after it. The window must exist, or this throws.
    /// </summary>
    private static DeckEditorUI Editor => MainSystem.GUIMgr.GetUI<GUIWindow_DeckEditor>()!.GetUI<DeckEditorUI>()!;

    [Fact]
    public void A_practice_battle_leads_back_to_the_deck_editor()
    {
        Practise();
        // The difficulty is read while the battle still runs, before leaving it can change the
        // setting.
        Assert.Equal(enumDifficulty.BEGINNER, MainSystem.GameMain.UserAiPlayerInfoMgr_.GetAISetting().difficulty);

        SceneGame.Instance!.EndToExit();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_DeckEditor>);
        Player.PvpInfo!.topPoint = 1;
        // This time the button is expected to open the selection of a training, not the question
        // that Practise confirms with OK. Going back from it must close the selection alone and
        // keep the editor.
        Editor.OnClick_Training();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_PopupSelectTraning>);
        MainSystem.GUIMgr.OnBack(false);
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_DeckEditor>);
        Editor.OnClick_Return_Main();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>);
    }

    /// <summary>A battle releases the picture of the lobby, and practice leads back to the deck editor without showing the lobby.</summary>
    [Fact]
    public void The_shop_shows_a_Herald_in_his_room_after_practice()
    {
        Practise();
        SceneGame.Instance!.EndToExit();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_DeckEditor>);
        // The lobby has not been on top since the battle, so nothing but the opening of this
        // window can have brought the background picture back.
        PopupShopCardModeling.Open(ShopManager.Instance.GetShopData(2100405)!);
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_ShopCardModeling>);
        Assert.NotNull(OutGameBg.Instance!.GetBGImage(OutGameBg.BGType.TierBG)!.uiTexture!.mainTexture);
    }

    [Fact]
    public void Watching_a_friend_leads_back_to_the_page_of_friends()
    {
        Practise();
        // Must be set before the battle is left, since it names the page to return to. The
        // practice battle takes the place of a watched one.
        Player.observePrevUI = UserData.enumPrevUIType.userInfoFriend;
        SceneGame.Instance!.GoObserve();
        // The window alone is not enough: it has several pages, and the one with friends must be
        // the page that is open.
        Until(static () =>
            MainSystem.GUIMgr.IsTopWindow<GUIWindow_OutGameUserInfoPopup>() && Gantry.Engine.FindAll<PopupFriend>().Count == 1
        );
    }

    [Fact]
    public void Going_back_from_a_member_of_a_team_leads_through_all_windows()
    {
        BeginWithTeam();
        SceneLobby.ShowFriends();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_OutGameUserInfoPopup>);
        // The window is handed over in a callback, possibly some frames later. The flag tells when
        // its menu has been filled and can be pressed.
        bool isOpen = false;
        MainSystem.GUIMgr.ShowUI<GUIWindow_FriendPopupMenu>(window =>
        {
            window
                .GetUI<PopupFriend_PopupMenu>()!
                .Begin(Gantry.Engine.FindAll<PopupFriend>().Single(), new() { teamTag = Player.PlayerTeamTag }, default);
            isOpen = true;
        });
        Until(() => isOpen);
        Press<GUIWindow_FriendPopupMenu, PopupFriend_PopupMenu>(static menu => menu.OnClick_TeamInfo());
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_TeamInfo>);
        // The two methods of GUITeam_Info make the profile remember the team's page as the place
        // to return to. The windows now lie in the order friends, team, profile, and the two steps
        // back below must pass them in reverse.
        SceneLobby.ShowUserInfoUI(
            Player.userId,
            OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo,
            GUITeam_Info.CheckReshowDelegate,
            GUITeam_Info.GetStackDataCount
        );
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_OutGameUserInfoPopup>);

        MainSystem.GUIMgr.OnBack(false);
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_TeamInfo>);
        MainSystem.GUIMgr.OnBack(false);
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_OutGameUserInfoPopup>);
        // One entry is left after both steps back. A higher count would mean that a step had added
        // a page instead of removing one.
        Assert.Equal(1, OutGameUserInfoUI_Popup.GetStackDataCount());
    }

    /// <summary>The player comes from his own profile to that of another player, and copies a deck there.</summary>
    [Fact]
    public void Going_back_to_the_own_profile_shows_the_copied_deck()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        SceneLobby.ShowUserInfoUI(Player.userId, OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_OutGameUserInfoPopup>);
        OutGameUserInfoUI_Popup profile = OutGameUserInfoUI_Popup.View!;
        string first = FirstCard();
        // Reversing the slots gives a valid deck of the same cards with another one in front: A,
        // B, C becomes C, B, A, and the first picture changes from A to C. This needs a deck whose
        // first and last cards differ.
        K.NetworkPackets.SimpleDeckSlot[] copied = [.. Player.GetSimpleDeckByDeckNo(Player.CurrentDeckIndex)!.slots!.Reverse()];
        // The same view is filled again with another player's data, so the own profile has to be
        // rebuilt on the way back. The last two arguments put it on the stack of pages.
        profile.Begin(
            new()
            {
                fuser = new() { uid = 1 },
                fdeck = new() { hrId = Player.GetCurrentDeck()!.hrId, slots = copied },
            },
            OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo,
            OutGameUserInfoUI_Popup.CheckReshowDelegate,
            OutGameUserInfoUI_Popup.GetStackDataCount
        );
        profile.BasicInfo!.OnSelectCopyDeck(Player.CurrentDeckIndex);
        // Waits until the player's own data holds the copied deck. Going back earlier could show
        // the old cards rightly.
        Until(() => Player.GetSimpleDeckByDeckNo(Player.CurrentDeckIndex)!.slots![0].cardBaseId == copied[0].cardBaseId);
        profile.OnBack();
        Assert.True(profile.IsOwn);
        // There is no wait after OnBack, so the profile must read the deck anew at once and not
        // reuse the pictures it had.
        Assert.NotEqual(first, FirstCard());

        static string FirstCard() =>
            Find("popup_UserInfoUI/on/info/basic/deck/cards/card0/front/image").Get<Trellis.UISprite>()!.spriteName;
    }

    /// <summary>The player opens his own profile from the list of members, and chooses another picture there.</summary>
    [Fact]
    public void Going_back_to_the_team_shows_the_players_new_picture()
    {
        BeginWithTeam();
        GUITeam.Open(UITeamMainStatus.Info);
        Until(static () => Gantry.Engine.FindAll<GUITeam_MemberSlot>().Count == 1);
        string face = Face();
        SceneLobby.ShowUserInfoUI(Player.userId, OutGameUserInfoUI_Popup.UserInfoUIWindows.PlayerIcon);
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_OutGameUserInfoPopup>);
        Steps(30);
        // The chosen picture must differ from the present one, or the last wait of this test would
        // never end.
        int picture = Player.PlayerIcons.Find(static icon => icon.state == 1)!.id;
        Gantry.Engine.FindAll<PlayerIconSlot>().First(slot => slot.Id == picture).OnClick();
        // The page may be closed only after the new picture is in the player's data, as the list
        // of members is to show it from there.
        Until(() => Player.PlayerIconId == picture);
        OutGameUserInfoUI_Popup.View!.OnClick_ForceExit();
        Until(() => Face() != face);

        static string Face() => Gantry.Engine.FindAll<GUITeam_MemberSlot>().Single().Spr_PlayerIcon!.spriteName;
    }

    /// <summary>A page above the team sells the player a Herald. There he lets another deck lead.</summary>
    [Fact]
    public void Going_back_to_the_team_shows_the_deck_and_Herald_that_the_player_has_selected()
    {
        BeginWithTeam();
        GUITeam.Open(UITeamMainStatus.FriendlyMatch);
        Until(static () => GUITeam.Shown != null);
        // Deck 1 leads first, so that choosing deck 0 later is a real change. The two decks need
        // Heralds with different icons.
        Lead(1);
        Assert.Equal(1, FriendlyMatchManager.SelectedDeckNo);
        GUITeam.Shown!.Team_Main!.OnClick_Info();
        Until(static () => Gantry.Engine.FindAll<GUITeam_MemberSlot>().Count == 1);
        string face = Face();
        Lead(0);
        // Lead returns as soon as the team is on top again, so the row must be up to date by then.
        Assert.NotEqual(face, Face());

        // Shows the window of a new Herald above the team, using the Herald of the given deck, and
        // presses its button to let that deck lead.
        static void Lead(int deck)
        {
            PopupTutorialHRInfo.Welcome(Player.GetSimpleDeckByDeckNo(deck)!.hrId, null);
            Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_PopupTutorialHRInfo>);
            Press<GUIWindow_PopupTutorialHRInfo, PopupTutorialHRInfo>(static window => window.OnLead());
            Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_Team>);
        }

        static string Face() => Gantry.Engine.FindAll<GUITeam_MemberSlot>().Single().Spr_HrIcon!.spriteName;
    }

    /// <summary>
    /// The third victory unlocks the Lumen Pass. The battle begins while the animation for this still waits behind another notice.
    /// </summary>
    [Fact]
    public void The_animation_of_an_opened_lock_is_repeated_after_a_battle()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        Player.PvpInfo!.totalWinCount = 3;
        // This notice goes in first and keeps the one for the opened lock waiting. Without it the
        // animation could play before the battle, and nothing would be left to repeat.
        NoticeManager.Instance.Add<Notice_PopupNickInput>();
        MainUI.Shown!.Show();
        // Proves that the lock's notice is still pending when the battle starts.
        Assert.NotNull(NoticeManager.Instance.Find<Notice_ContentLockProduce>());
        MainSystem.trainingAI.PlayTraining(1, 1201, enumDifficulty.BEGINNER);
        Until(static () => SceneGame.Instance is { IsPlayingGame: true });

        SceneGame.Instance!.EndToExit();
        Until(static () => MainUI.Shown?.Ani_LumenPassFirstEntrance is { Obj.Active: true });
    }

    /// <summary>The replies come when the battle has already begun.</summary>
    [Fact]
    public void A_window_that_was_requested_before_a_battle_does_not_open_above_it()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        // later requests wait until this one has a reply
        RequestQueuePacket slow = MainSystem.HttpClient!.CreatePacket(new RankerRankRequest(), false);
        // Both calls ask the server before they show a window. Their requests queue up behind the
        // one held above, so the replies can't come before the battle.
        GUIRankInfo.ServerDataRecvAndShowUI();
        GUIOutgameModeSystem.OpenArena();
        MainSystem.trainingAI.PlayTraining(1, 1201, enumDifficulty.BEGINNER);
        Until(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.SceneChanging);

        // Marks the held request as answered, which lets the queue go on.
        slow.SetState(RequestQueuePacket.State.RecvResponse);
        bool isAnswered = false;
        // This request is last in the queue. Once it has its reply, the two before it have theirs
        // as well.
        MainSystem.HttpClient.send<RankerRankResponse>(new RankerRankRequest(), _ => isAnswered = true);
        Until(() => isAnswered);
        // Gives a window that was wrongly requested time to appear before the check.
        Steps(30);
        Assert.False(MainSystem.GUIMgr.HasVisibleUI());
        SceneGame.Instance!.EndToExit();
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>);
    }

    /// <summary>
    /// Ends in a running practice battle that was started from the deck editor. That origin
    /// matters, because leaving the battle leads back there.
    /// </summary>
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

    private void BeginWithTeam()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        MainSystem.HttpClient!.send<TeamCreateResponse>(new TeamCreateRequest("Lanterns", true, "DE", 0, 1, 0, false));
        // The team exists for the client only once the reply has been handled, and the tests open
        // its pages right afterwards.
        Until(static () => Player.PlayerTeam != null);
    }
}
