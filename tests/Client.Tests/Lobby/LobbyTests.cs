/*
 * Plays through the lobby's screens as a player would and checks what he then sees: labels, active
 * objects, top windows, the scale of the background, the frame rate. A test opens a prepared
 * screen through a demo, lets frames pass with Steps, touches controls or calls the scene's
 * methods, and reads the result. The demo must come first and needs steps to open, because
 * MainUI.Shown and the windows are dereferenced without a check. Player data, open windows and the
 * friends' states are reached through static members, so a test changes them there and then makes
 * the lobby read them again, often with MainUI.Show.
 */
using Gantry;
using K.HTTP;
using K.Logic;
using RuneClash.Tutorial;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>The lobby, without a server.</summary>
public sealed class LobbyTests : ScreenTest
{
    /// <summary>
    /// Steps granted to a screen to open before a test looks at it. Some tests wait for twice as
    /// many, until the welcome is over, and one waits for only a quarter, to look while rewards are
    /// still on their way.
    /// </summary>
    private const int Arrival = 40;

    [Fact]
    public void The_lobby_shows_the_Herald_of_the_current_deck()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        Assert.Equal("Maud Carillon", TextOf("herald/label"));
        Assert.Equal("maud-carillon", Figure());

        // Two changes of deck follow each other without a step between them, so the first figure
        // is still being requested when the second is. Only deck 3 may win.
        MainSystem.userData.CurrentDeckIndex = 2;
        MainUI.Shown!.LoadAndShowHRObject();
        MainSystem.userData.CurrentDeckIndex = 3;
        MainUI.Shown.LoadAndShowHRObject();
        Steps(10);
        // the Herald in between must never appear
        Assert.Equal("Brask Emberlath", TextOf("herald/label"));
        Assert.Equal("brask-emberlath", Figure());
        Assert.Empty(Complaints);

        // Assert.Single makes this more than a lookup: if the old figure were left beside the new
        // one, two containers would be found and the test would fail.
        static string Figure() => Assert.Single(Engine.FindAll<DragRotateObjContainor>()).Obj.Name;
    }

    [Fact]
    public void The_background_of_the_lobby_never_moves()
    {
        LobbyDemos.Lobby();
        // The scale is checked after each single step from the start. An opening animation that
        // grows or shrinks the pictures would end at 1 again, so one check after the arrival would
        // miss it.
        for (int frame = 0; frame < Arrival; frame++)
        {
            Steps(1);
            Assert.Equal(1, OutGameBg.Instance!.Obj.Transform.Find("pictures")!.LocalScale.X);
        }
    }

    [Fact]
    public void The_lobby_behind_a_popup_is_unchanged_after_a_page_was_open()
    {
        LobbyDemos.GameSettings();
        Steps(Arrival);
        // The popup leaves the room behind it visible: top bar, mastery and exactly one active
        // Herald. The same three values are compared again after a page has opened above the popup
        // and closed.
        Assert.Equal((true, true, 1), Room());

        SceneLobby.ShowEmoticonUI();
        Steps(20);
        MainSystem.GUIMgr.GetUI<GUIWindow_EmoticonUI>()!.CloseWindow();
        Steps(20);
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_PopupSetting>());
        Assert.Equal((true, true, 1), Room());

        // Only active Heralds are counted, so a hidden figure does not matter, but a second
        // visible one or a missing one does.
        static (bool, bool, int) Room() =>
            (
                MainSystem.GetTopbar()!.topbarObj!.Active,
                MainUI.Shown!.hrMastery!.Obj.Active,
                Engine.FindAll<DragRotateObjContainor>().Count(static herald => herald.Obj.Active)
            );
    }

    [Fact]
    public void Settings_are_stored_when_their_window_closes()
    {
        LobbyDemos.GameSettings();
        Steps(Arrival);
        UserData.Option_Preview = 0;
        // No step passes between closing the window and reloading the file, so the value must be
        // written by then. Writing it in a later frame would be too late.
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupSetting>()!.CloseWindow();
        // reload the settings from the file, as after a crash
        Store.Reload();
        Assert.Equal(0, UserData.Option_Preview);
    }

    [Fact]
    public void The_frame_rate_does_not_fall_while_the_player_scrolls()
    {
        LobbyDemos.Lobby();
        // 190 steps without any input let the frame rate sink to 42. The wheel alone must bring it
        // back to 60 within two steps.
        Steps(Arrival + 150);
        Assert.Equal(42, Display.FrameRate);
        Feed.Wheel(1);
        Steps(2);
        Assert.Equal(60, Display.FrameRate);
        // The finger goes down and is not lifted. The following 150 steps are as long as the idle
        // time above, yet a held touch must keep the rate at 60.
        Feed.Press();
        Steps(150);
        Assert.Equal(60, Display.FrameRate);
    }

    /// <summary>The frame rate can be lower while nobody touches anything, but not higher.</summary>
    [Fact]
    public void A_new_frame_rate_takes_effect_at_once()
    {
        LobbyDemos.GameSettings();
        Steps(Arrival);
        // The touch is held for two steps and then released, so that the button sees a complete
        // click. The 80 steps after it run without input.
        Finger.Press(Find("thirty"));
        Steps(2);
        Feed.Release();
        Steps(80);
        // 30 is the rate just chosen and therefore the upper limit. The lower limit leaves room
        // for the reduced rate of an idle screen, which may already apply after 80 steps.
        Assert.InRange(Display.FrameRate, 20, 30);
    }

    [Fact]
    public void The_first_reward_for_rank_points_is_highlighted_until_it_is_taken()
    {
        LobbyDemos.FirstGift();
        Steps(Arrival);
        // The object is kept in a variable, so the check after the reward was taken looks at the
        // same highlight and not at a new one.
        SceneObject call = MainUI.Shown!.rankGague!.rewardFristEffectObj!;
        Assert.True(call.Active);

        // Raising the last reward taken to 10 marks the first reward as received. Show must read
        // this again and switch the highlight off at once, since no step follows.
        MainSystem.userData.PvpInfo!.lastRankPointReward = 10;
        MainUI.Shown.Show();
        Assert.False(call.Active);
    }

    [Fact]
    public void The_arrow_below_many_battles_of_friends_leads_to_the_last_one()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        // Six friends in battle make the list longer than its window, which is what brings up the
        // arrow. Each timestamp lies further back than the one before, by 901 for the first friend
        // and 906 for the last, so no two battles are equally old.
        for (int uid = 901; uid <= 906; uid++)
        {
            MainSystem.userData.AddFriend(new Friend { uid = uid, nick = "Friend" });
            TcpUserInfoManager.Instance.UpdateTcpInfo(
                uid,
                isOnline: true,
                logoutTimestamp: 0,
                new K.ChatPackets.UserIngameStatus
                {
                    cmd = "setIngame",
                    uid = uid,
                    modeId = 101,
                    timestamp = KServerTime.GetTime() - uid,
                }
            );
        }
        SceneLobby.ShowLumenTV();
        Steps(20);
        SceneObject arrow = MainSystem.GUIMgr.GetUI<GUIWindow_LumenTV>()!.GetUI<LumenTV>()!.Obj_BottomNoticeArrow!;
        Assert.True(arrow.OwnActive);

        // The arrow is only shown while there is more below. Once the tap has brought the list to
        // its end, it must vanish within three steps.
        Finger.Tap(arrow);
        Steps(3);

        Assert.False(arrow.OwnActive);
    }

    /// <summary>Practice brings no rewards that fly through the lobby, so the message appears as soon as the lobby opens.</summary>
    [Fact]
    public void A_battle_that_a_friend_began_while_the_player_practised_is_announced_when_he_returns()
    {
        LobbyDemos.Lobby();
        // until the welcome is over
        Steps(2 * Arrival);
        // The friend has to be known before TellOfFriend reports his battle, since the
        // announcement takes his nick, "Friend", from this entry.
        MainSystem.userData.AddFriend(new Friend { uid = 901, nick = "Friend" });
        MainSystem.Load_LogicMain();
        MainSystem.trainingAI.PlayTraining(1, 1201, enumDifficulty.NORMAL);
        // The pattern also covers the time in which no SceneGame exists yet: a null instance does
        // not match, so the loop goes on stepping until the battle is really being played.
        while (SceneGame.Instance is not { IsPlayingGame: true })
            Steps(1);
        // The report arrives while the battle scene is running and no lobby exists to show it. It
        // has to be kept until the player is back.
        TellOfFriend("setIngame");

        MainSystem.ChangeScene(SceneEnum.Lobby, LoadingUI.FadeInOutAndSmallIcon);
        Steps(Arrival);

        // The expected text is built from the same string table as the label, so a new wording
        // does not break the test. The next check is needed too, because a hidden label could
        // still hold the right text.
        Assert.Equal(StringTable.GetFormat("TXT_LOBBY_SPECTATE_NOTI", "Friend"), TextOf("watch/note/label"));
        Assert.True(Find("watch/note").Active);
    }

    /// <summary>After the player has watched a battle, the list of battles opens before the main window of the lobby.</summary>
    [Fact]
    public void A_battle_that_ended_while_the_list_of_battles_was_open_is_not_announced()
    {
        LobbyDemos.Lobby();
        Steps(2 * Arrival);
        MainSystem.userData.AddFriend(new Friend { uid = 901, nick = "Friend" });
        // The deck editor covers the main window of the lobby, so the report that follows can't be
        // announced at once and stays waiting.
        SceneLobby.ShowDeckEditorUI();
        Steps(Arrival);
        TellOfFriend("setIngame");
        // Proves that a notice was waiting. Without this check, the null at the end could also
        // mean that none had ever been made.
        Assert.NotNull(MainSystem.userData.GetLumenTvNoticeData());
        SceneLobby.ShowLumenTV();
        Steps(Arrival);
        // The battle ends while the list is open, so the waiting notice must be dropped. Otherwise
        // the main window would later announce a battle that is over.
        TellOfFriend("unsetIngame");
        Assert.Null(MainSystem.userData.GetLumenTvNoticeData());
    }

    [Fact]
    public void The_button_that_opens_the_colours_to_watch_closes_them_too()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        SceneLobby.ShowLumenTV();
        Steps(20);
        LumenTV list = MainSystem.GUIMgr.GetUI<GUIWindow_LumenTV>()!.GetUI<LumenTV>()!;
        // Three taps on the same button: open, closed, open. The last one leaves the colours open
        // on purpose, because the second half of the test starts from there.
        foreach (bool isOpen in (bool[])[true, false, true])
        {
            Finger.Tap(list.filterBtn!);
            Steps(12);
            Assert.Equal(isOpen, list.Popup_Filter!.OwnActive);
        }

        // the next touch only closes the list of colours and presses nothing else
        bool isTold = list.Toggle_Alaram!.value;
        // Both taps hit the same switch. If it was on, the first tap only closes the colours,
        // giving (false, true), and the second one turns the switch off, giving (false, false).
        foreach (bool isMeant in (bool[])[false, true])
        {
            Finger.Tap(list.Toggle_Alaram.Obj);
            Steps(12);
            Assert.Equal((false, isMeant ? !isTold : isTold), (list.Popup_Filter!.OwnActive, list.Toggle_Alaram.value));
        }
    }

    /// <summary>
    /// A new day begins while the menu is open. The menu stays open behind the list of events, in which the player can take his attendance
    /// reward.
    /// </summary>
    [Fact]
    public void The_badge_of_the_events_is_shown_in_the_open_menu_until_the_reward_is_taken()
    {
        Attendance calendar = null!;
        // The callback receives the lobby and prepares the state: the reward is marked as not
        // available before the menu opens, so the badge starts hidden. It also sets calendar,
        // which is null until then.
        LobbyDemos.Enter(lobby =>
        {
            calendar = MainSystem.userData.attendance!;
            calendar.canReceive = false;
            lobby.OnClick_SubPopup();
        });
        Steps(Arrival);
        UIBadgeBtn events = MainSystem.GUIMgr.GetUI<GUIWindow_MainUIPopupMenu>()!.Obj.Below<UIBadgeBtnLobbyEvent>()!;
        Assert.False(events._newObj!.Active);
        calendar.canReceive = true;
        // The menu is already open, so the refresh has to reach its buttons directly. The badge is
        // checked without a step in between.
        MainSystem.userData.RefreshMainUIBadge();
        Assert.True(events._newObj.Active);

        Finger.Tap(events.Obj);
        Steps(20);
        // The reward counts as taken while the list of events lies above the menu. The test does
        // not call RefreshMainUIBadge this time: closing the list must be enough to clear the
        // badge.
        calendar.canReceive = false;
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupEventList>()!.CloseWindow();
        Steps(20);
        // The first value guards against a false success: the badge would also be gone if the
        // whole button had been hidden with it.
        Assert.Equal((true, false), (events.Obj.Active, events._newObj.Active));
    }

    /// <summary>
    /// The last reward for rank points comes at 4,600 points. The steps after it are places in the ranking, whose rewards come at the end
    /// of the season.
    /// </summary>
    [Theory]
    [InlineData(5300, 4600, false)]
    [InlineData(5300, 4300, true)]
    [InlineData(6000, 4600, false)]
    [InlineData(6000, 4300, true)]
    public void After_the_last_reward_rank_points_are_highlighted_only_while_one_is_left(int points, int taken, bool isCalling)
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        MainSystem.userData.PvpInfo!.lastRankPointReward = taken;
        UIRankPointRewardGauge gauge = MainUI.Shown!.rankGague!;
        // The bar is full in all four cases, and only the highlight differs. With 4,300 taken, the
        // reward at 4,600 is still open, so the button calls. With 4,600 taken nothing is left,
        // whether the player has 5,300 or 6,000 points.
        gauge.CountRankPoint(points, true);
        Assert.Equal((1, isCalling), (gauge.rankPointRewardGauge!.value, gauge.btnEffectObj!.Active));
    }

    /// <summary>
    /// After a battle, the bar rises from where it was, and is full if the player has reached a reward. It stays full if a reward was
    /// waiting before the battle, or if he has taken the last one.
    /// </summary>
    [Theory]
    [InlineData(35, 50, 30, 0.5f)]
    [InlineData(50, 52, 30, 1)]
    [InlineData(4700, 4720, 4600, 1)]
    public void The_bar_of_rank_points_rises_from_where_it_was_before_the_battle(int before, int now, int taken, float first)
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        UserData player = MainSystem.userData;
        // The player data is set twice, first to the count before the battle and then to the new
        // one, as the server would report them one after the other. For the first case that is 35,
        // then 50, with a gain of 15.
        foreach (int points in (int[])[before, now])
            player.SetPvpInfo(new() { seasonPoint = points, lastRankPointReward = taken });
        player.lastReward_RankRewardPoint = now - before;
        MainUI.Shown!.Show();
        ProgressBar bar = MainUI.Shown.rankGague!.rankPointRewardGauge!;
        // Collects each value that the bar shows, because the end alone would not tell where it
        // started or whether it moved.
        HashSet<float> seen = [];
        for (int i = 0; i < 120; i++)
        {
            Steps(1);
            seen.Add(bar.value);
        }
        // The smallest value seen is where the bar began. From 35 to 50 points with 30 taken it
        // starts at 0.5 and ends at 1, and the label reads 50. In the other two cases it is never
        // below 1.
        Assert.Equal((first, 1, $"{now:N0}"), (seen.Min(), bar.value, TextOf("points/label")));
        // A jump would leave only two values, the start and the end. More than two prove that the
        // bar rose gradually, and a bar that was full from the beginning must not show such a
        // movement.
        Assert.Equal(first < 1, seen.Count > 2);
    }

    /// <summary>
    /// The page about a Herald is a popup without a background of its own. When the shop above it closes, the background of the page below
    /// must return.
    /// </summary>
    [Fact]
    public void A_page_below_a_popup_gets_its_own_background_back()
    {
        CardDemos.Heralds();
        Steps(60);
        SceneLobby.ShowHRUpgradeInfoUI(1501, 1501, enumPrevUIType.hreditor);
        Steps(30);
        // Remembered while the popup about the Herald is open, so this is the background of the
        // page below it.
        OutGameBg.BGType room = OutGameBg.lastBgType;
        SceneLobby.ShowShopUI();
        Steps(30);
        // Makes sure that the shop really brought another background. If it had not, the last
        // check would succeed without anything being restored.
        Assert.NotEqual(room, OutGameBg.lastBgType);
        MainSystem.GUIMgr.CloseUI<GUIWindow_Shop>();
        Steps(30);
        // The popup must still be on top, which shows that the background returned below it and
        // not because the popup was closed as well.
        Assert.Equal((true, room), (MainSystem.GUIMgr.IsTopWindow<GUIWindow_Cardinfo_HR>(), OutGameBg.lastBgType));
    }

    [Fact]
    public void A_new_Herald_is_presented_with_his_deck_after_all_other_rewards()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        // Counts the calls of the callback, so the test notices both a call that comes too early
        // and one that comes twice.
        int met = 0;
        // The Herald's card comes first in the list and the gold second. The presentation must
        // still wait until the window with the rewards has been closed.
        PopupRewardList.Show(
            [
                new()
                {
                    type = REWARD_TYPE.CARD,
                    id = 1401,
                    amount = 1,
                },
                new()
                {
                    type = REWARD_TYPE.ITEM,
                    id = UserData.GoldItemId,
                    amount = 5,
                },
            ],
            () => met++
        );
        Steps(30);
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupRewardOne>()!.GetUI<PopupRewardOne>()!.OnBack();
        // Long enough for the page to open and for all seven cards of the deck to turn to their
        // front, which are counted below.
        Steps(150);
        PopupTutorialHRInfo shown = MainSystem.GUIMgr.GetUI<GUIWindow_PopupTutorialHRInfo>()!.GetUI<PopupTutorialHRInfo>()!;
        // The 0 matters: the callback belongs to the end of the whole sequence, so it must not run
        // while the Herald is still being presented.
        Assert.Equal(
            ("Brask Emberlath", StringTable.Get("HERALD_SKILL_14015"), 0),
            (shown.nameLabel!.text, shown.sheet!.skillName!.text, met)
        );
        Assert.Equal(7, shown._grid!.Obj.All<UIRewardCard>().Count(static card => card.IsFront()));
        // Closing the presentation ends the sequence. Only now is the callback due, exactly once.
        shown.OnBack();
        Steps(10);
        Assert.Equal(1, met);
        Assert.Empty(Complaints);
    }

    [Fact]
    public void All_cards_of_a_new_Herald_are_dealt_even_if_a_page_covers_them()
    {
        CardDemos.NewHerald();
        Steps(Arrival);
        // The page opens while the cards are still being dealt and hides them for 20 steps.
        // Dealing must continue or resume, so that after 90 more steps all seven show their front.
        SceneLobby.ShowEmoticonUI();
        Steps(20);
        MainSystem.GUIMgr.GetUI<GUIWindow_EmoticonUI>()!.CloseWindow();
        Steps(90);
        Assert.Equal(
            7,
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupTutorialHRInfo>()!.Obj.All<UIRewardCard>().Count(static card => card.IsFront())
        );
    }

    /// <summary>The message about a finished quest leads from the new Herald to the season pass, and from there to the shop.</summary>
    [Fact]
    public void Another_new_Herald_does_not_replace_the_one_below_his_page()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        // Receives the id of each Herald when his page is closed, and so records the order in
        // which the pages end.
        List<int> seen = [];
        Welcome(1201);
        Assert.True(First().leadBtn!.Active);
        SceneLobby.ShowShopUI();
        Steps(Arrival);
        // The second page opens above the shop, which itself lies above the first page. Each must
        // remain a window of its own with its own Herald and callback.
        Welcome(1301);
        // Puts the deck of the first Herald, 1201, into use while his page is covered. The button
        // that offers this must therefore be gone when his page appears again.
        MainSystem.userData.CurrentDeckIndex = Array.Find(MainSystem.userData.decks!, static deck => deck.hrId == 1201)!.deckNo;
        MainSystem.GUIMgr.OnBack(false);
        Steps(Arrival);
        MainSystem.GUIMgr.CloseUI<GUIWindow_Shop>();
        Steps(Arrival);
        Assert.False(First().leadBtn!.Active);
        MainSystem.GUIMgr.OnBack(false);
        Steps(Arrival);
        // The pages close from top to bottom, so 1301 comes before 1201. If the second had
        // replaced the first, 1201 would be missing or 1301 would appear twice.
        Assert.Equal([1301, 1201], seen);

        void Welcome(int herald)
        {
            PopupTutorialHRInfo.Welcome(herald, () => seen.Add(herald));
            Steps(Arrival);
        }

        // Looks the page up anew each time instead of keeping a reference, so the test checks the
        // window that is actually on top after the others were closed.
        static PopupTutorialHRInfo First() => MainSystem.GUIMgr.GetLastWindow()!.GetUI<PopupTutorialHRInfo>()!;
    }

    [Fact]
    public void The_clock_of_a_search_stops_when_an_opponent_is_found()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        MainUI lobby = MainUI.Shown!;
        lobby.battleProduce!.Begin(K.NetworkPackets.GAME_TYPE.pvp, null);
        lobby.SetProduceStart();
        Steps(200);
        // This is the moment at which an opponent is found: the search can't be cancelled any
        // more, and the clock must stand still from here on.
        lobby.SetMatchingCancelBtnToGray();
        string found = lobby.battleProduce.Label_EnterBattleTime!.text;
        Steps(200);
        // Two things must agree with the text from that moment: the label 200 steps later, and the
        // waiting time for the log. The log's number is formatted like the label, so a wait of 3
        // becomes "00 : 03".
        Assert.Equal((found, found), (lobby.battleProduce.Label_EnterBattleTime.text, $"00 : {MainSystem.LogManager.MatchWaitTime:00}"));
        // Without this check, a clock that had never started would pass as one that had stopped.
        Assert.NotEqual("00 : 00", found);
    }

    /// <summary>The log of a cancelled search contains this time.</summary>
    [Fact]
    public void A_search_that_is_canceled_before_it_begins_has_taken_no_time()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        OutGameBattleEntryProduce search = MainUI.Shown!.battleProduce!;
        // The search is only scheduled here, and End withdraws it after 40 steps. The tap then
        // begins another search, whose time must start at 0 and not include those steps.
        search.SetBeginByTimer();
        Steps(Arrival);
        search.End();
        Tap("battle");
        Assert.Equal((true, 0), (search.isMatching, search.GetBattleWaitTime()));
    }

    /// <summary>If the lobby took touches again, the next touch of "Battle" would cancel the search.</summary>
    [Fact]
    public void The_lobby_stays_blocked_during_a_search_after_a_message_was_closed()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        Assert.True(TakesTouches());
        // The search itself blocks the lobby. The message opened above it blocks and releases
        // touches too, and closing it must not lift the block of the search.
        Tap("battle");
        MainSystem.ShowPopupOk("Good evening!");
        Steps(3);
        MainSystem.GUIMgr.CloseUI(MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>());
        Steps(3);
        Assert.Equal((true, false), (MainUI.Shown!.battleProduce!.isMatching, TakesTouches()));

        // The counterpart: once the search is cancelled, the lobby must take touches again, so the
        // block has not become permanent.
        MainUI.Shown.OnClick_MatchCancel();
        Steps(3);
        Assert.True(TakesTouches());

        // True as soon as one touch area in any of the four parts is enabled. The expected false
        // is therefore the strict answer: not a single area in them may react.
        static bool TakesTouches() =>
            Array.Exists(
                (string[])["battle", "ways", "modes", "reach"],
                static name => Find(name).All<BoxArea>().Any(static area => area.Enabled)
            );
    }

    [Fact]
    public void A_search_ends_as_soon_as_it_is_canceled()
    {
        LobbyDemos.Searching();
        // While the lobby is still loading, MainUI.Shown is null. The null-conditional pattern
        // treats that like a hidden search panel and keeps stepping.
        while (MainUI.Shown?.battleProduce?.root is not { Active: true })
            Steps(1);
        Steps(12);
        Tap("cancel");
        // Checked without further steps after the tap, so the panel must not wait for an answer or
        // for an animation before it disappears.
        Assert.False(MainUI.Shown.battleProduce.root.Active);
    }

    /// <summary>Decks are chosen in a window of the lobby, and on the team's page for friendly matches.</summary>
    [Theory]
    [InlineData("LobbyDemos.Decks")]
    [InlineData("TeamDemos.Matches")]
    public void A_locked_deck_names_the_Herald_that_it_needs(string demo)
    {
        // The demo is found by its name, so the same test runs for the window of the lobby and for
        // the team's page.
        Demos.Find(demo)!();
        Steps(Arrival);
        // The last deck is locked by taking its Herald from the player: a state of 0 means that he
        // does not have the card.
        int last = MainSystem.userData.decks![^1].hrId;
        MainSystem.userData.GetCard(last)!.state = 0;
        // Each demo opens only one of these two windows. The null-conditional calls refresh the
        // one that exists and skip the other.
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupSimpleDeckSelect>()?.GetUI<PopupSimpleDeckSelect>()!.Refresh();
        MainSystem.GUIMgr.GetUI<GUIWindow_Team>()?.GetUI<GUITeam>()!.RefreshMatches();
        // Searches all UI roots, as the two screens keep their lists in different places. The last
        // lock found is taken because the last deck was locked.
        Finger.Tap(
            UiRoot.list.SelectMany(static root => root.Obj.All<UISprite>()).Last(static sprite => sprite.spriteName == "icon_lock").Obj
        );
        Steps(5);
        Assert.Contains("joins you", MainSystem.Instance!.toast!.msgCenterToast!.label!.text);
    }

    [Fact]
    public void The_list_of_decks_stays_above_its_button_when_the_window_is_resized()
    {
        LobbyDemos.Decks();
        Steps(Arrival);
        PopupSimpleDeckSelect list = MainSystem.GUIMgr.GetUI<GUIWindow_PopupSimpleDeckSelect>()!.GetUI<PopupSimpleDeckSelect>()!;
        // The window becomes square, which moves the button that the list belongs to. One step is
        // all the list gets to follow.
        Feed.Resize(720, 720);
        Steps(1);
        Vec3 place = list.Transform.Position;
        // Refresh works out the position again. If it is the same as before, the list had already
        // followed the resize by itself.
        list.Refresh();
        Assert.Equal(list.Transform.Position, place);
    }

    [Fact]
    public void The_button_of_a_calendar_is_marked_while_its_gift_can_be_taken()
    {
        LobbyDemos.Events();
        Steps(Arrival);
        PopupEventList list = MainSystem.GUIMgr.GetUI<GUIWindow_PopupEventList>()!.GetUI<PopupEventList>()!;
        // Shows that no calendar is marked at first, so the single mark counted below comes from
        // the changed attendance.
        Assert.Equal(0, Marks());
        MainSystem.userData.attendance!.canReceive = true;
        list.Refresh();
        Assert.Equal(1, Marks());

        int Marks() => list.listGrid!.Obj.All<UIBadgeBtnLobbyAttendance>().Count(static way => way._newObj!.Active);
    }

    [Fact]
    public void The_question_for_a_name_comes_after_a_moment_or_with_the_first_touch()
    {
        // A nick like this counts as no name yet, so the lobby has a reason to ask for one.
        LobbyDemos.Enter(nick: "#7");
        Steps(25);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupNickCreate>());
        // After 25 steps the question has not come yet. The touch of "Battle" must bring it
        // forward and must not start a search as well, which the last check confirms.
        Tap("battle");
        Steps(10);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupNickCreate>());
        Assert.False(MainUI.Shown!.battleProduce!.isMatching);
    }

    [Fact]
    public void News_of_the_lobby_wait_until_a_search_is_canceled()
    {
        LobbyDemos.Enter(nick: "#7");
        Steps(25);
        // The search begins before the question for a name was due. Even 60 more steps must not
        // bring it up, because it would cover the search.
        MainUI.Shown!.battleProduce!.Begin(K.NetworkPackets.GAME_TYPE.pvp, null);
        Steps(60);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupNickCreate>());
        // Ending the search releases what was held back: the question must follow within ten
        // steps, without a touch.
        MainUI.Shown.SetProduceEnd();
        Steps(10);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupNickCreate>());
    }

    [Fact]
    public void The_Herald_greets_once_and_again_after_each_touch()
    {
        LobbyDemos.Lobby();
        // 200 steps are enough for the greeting to finish, so the Herald must be idle. A greeting
        // that repeated itself would still be playing.
        Steps(200);
        LobbyHRAniPlayer herald = Assert.Single(Engine.FindAll<LobbyHRAniPlayer>());
        Assert.True(herald.isAniPlayer("idle"));
        Tap("reach");
        // The special animation must start with the touch itself, and 200 steps later he must be
        // idle again.
        Assert.True(herald.isAniPlayer("special"));
        Steps(200);
        Assert.True(herald.isAniPlayer("idle"));
    }

    [Theory]
    [InlineData("   ", "Only letters and digits, with one space between words. And nothing rude.")]
    [InlineData("O", "2 to 14 letters fit on the name plate.")]
    [InlineData("Otto  Reef", "Only letters and digits, with one space between words. And nothing rude.")]
    [InlineData("Otto Reef", "")]
    public void A_name_is_checked_while_it_is_typed(string name, string answer)
    {
        // The four names are only spaces, one letter, two words with two spaces between them, and
        // a valid name. An empty answer means that the name is accepted.
        LobbyDemos.NewName();
        Steps(Arrival);
        Type(name);
        Assert.Equal(answer, TextOf("state"));
        Tap("done");
        // A name with a complaint must not get past "done": the part called "answer" only opens if
        // the state was empty. So the check while typing and the check on the button have to
        // agree.
        Assert.Equal(answer == "", Find("PopupNickCreate").Transform.Find("answer")!.Obj.Active);
    }

    [Fact]
    public void A_player_can_change_his_name_to_two_words()
    {
        LobbyDemos.OtherName();
        Steps(Arrival);
        // The field is touched before typing here, whereas the tests of a first name type straight
        // away because their field already has the focus.
        Tap("field");
        Type("Otto Reef");
        Assert.Equal("Otto Reef", Find("field").Get<CustomInput>()!.value);
    }

    [Fact]
    public void No_name_at_all_is_refused_with_a_reason()
    {
        LobbyDemos.NewName();
        Steps(Arrival);
        // Nothing was typed, so no check has run while typing. The button itself must produce the
        // reason.
        Tap("done");
        Steps(2);
        Assert.Equal("2 to 14 letters fit on the name plate.", TextOf("state"));
        // the text field has the focus again
        Type("Otto");
        Assert.Equal("", TextOf("state"));
        // The valid name only clears the message. The next part stays closed until "done" is
        // touched again.
        Assert.False(Find("PopupNickCreate").Transform.Find("answer")!.Obj.Active);
    }

    [Fact]
    public void Ten_thousand_letters_are_too_many()
    {
        LobbyDemos.NewName();
        Steps(Arrival);
        // Each letter is allowed on its own, so only the length can be refused. The text is the
        // same as for a single letter, because it names both limits.
        Type(new string('a', 10_000));
        Assert.Equal("2 to 14 letters fit on the name plate.", TextOf("state"));
    }

    [Fact]
    public void Practice_starts_a_battle_with_the_selected_Herald_and_difficulty()
    {
        LobbyDemos.Practice();
        Steps(Arrival);
        Finger.Tap(Engine.FindAll<HRButtonSlot>().First(static slot => slot.m_HrId == 1301).Obj);
        Steps(2);
        Tap("hard");
        Tap("play");
        Steps(40);
        // The Herald selected for practice is the one played by the opponent, so the deck of the
        // upper player is read, not the player's own.
        GameUser other = MainSystem.GameMain.UserManager_.TopUser!;
        Assert.Equal(1301, other.Deck.HeraldCard!.CardBaseId);
        Assert.Equal(SceneEnum.GamePvp, MainSystem.CurScene);
    }

    /// <summary>The grades of mastery begin at 0, 150 and 900 points.</summary>
    [Theory]
    [InlineData(149, 150, 1, 2)]
    [InlineData(150, 899, 2, 2)]
    public void A_new_grade_of_mastery_is_announced_once(int before, int now, int gradeBefore, int gradeNow)
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        // This is the player's own card, not a new one. Its points are changed for the test and
        // have to be put back afterwards.
        Card herald = HrMasteryManager.GetCurHr()!;
        (int former, herald.masteryPoint) = (herald.masteryPoint, now);
        // Gives the manager a separate card with the same id and the points from before the
        // battle. The lobby compares the two: 149 against 150 crosses a limit, 150 against 899
        // stays within grade 2.
        MainSystem.HrMasteryManager_.SetPrevHr(new Card { cardBaseId = herald.cardBaseId, masteryPoint = before });
        // The changed points and the previous card are reachable from outside this test, so they
        // are reset in the finally block even if a check fails.
        try
        {
            Assert.Equal((gradeBefore, gradeNow), (HrMasteryManager.GetCurrentGrade(before), HrMasteryManager.GetCurrentGrade(now)));
            MainUI.Shown!.Show();
            Steps(Arrival);
            Assert.Equal(gradeBefore < gradeNow, MainSystem.GUIMgr.IsShow<GUIWindow_PopupMasteryGetTitle>());
            // While the new title is being announced, the gauge behind it still shows the old
            // grade. It may change only after the window has been closed.
            Assert.Equal(gradeBefore, MainUI.Shown!.hrMastery!.GetHRMasteryProperty()!.GRADE);
            // In the case without a new grade there is no window, and the null-conditional call
            // does nothing.
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupMasteryGetTitle>()?.onBack();
            Steps(240);
            Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupMasteryGetTitle>());
            Assert.Equal(gradeNow, MainUI.Shown!.hrMastery!.GetHRMasteryProperty()!.GRADE);
            // Opening the lobby again with the same points must not repeat the announcement: the
            // step from one grade to the next has been dealt with.
            MainUI.Shown!.Show();
            Steps(Arrival);
            Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupMasteryGetTitle>());
        }
        finally
        {
            herald.masteryPoint = former;
            MainSystem.HrMasteryManager_.SetPrevHr(null);
        }
    }

    [Fact]
    public void A_search_with_an_incomplete_deck_shows_a_message_instead()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        // Empties the fourth slot of the deck in use, as a card id of 0 means no card. The touch
        // of "Battle" must then lead to the message and leave the search alone.
        MainSystem.userData.GetSimpleDeckByDeckNo(0)!.slots![3].cardBaseId = 0;
        Tap("battle");
        Assert.Equal("Deck not full", TextOf("title/label"));
        Assert.False(MainUI.Shown!.battleProduce!.isMatching);
    }

    /// <summary>A locked button tells what is missing.</summary>
    [Fact]
    public void Buttons_are_locked_until_the_player_has_won_enough_battles()
    {
        LobbyDemos.Locked();
        Steps(Arrival);
        // Touches the lock on top of the button and not the button itself, which is disabled and
        // could not answer.
        Tap("season/unlock/lock");
        Steps(2);
        Assert.Contains("Three victories light the first lamp of the pass.", Engine.FindAll<UILabel>().Select(static label => label.text));
        Assert.False(Find("season").Get<UIButton>()!.isEnabled);

        // Three victories are what the message asked for. Show has to check the condition again,
        // and the button must be free without another step.
        MainSystem.userData.PvpInfo!.totalWinCount = 3;
        MainUI.Shown!.Show();
        Assert.True(Find("season").Get<UIButton>()!.isEnabled);
    }

    [Fact]
    public void Rewards_are_added_when_they_have_reached_their_gauges()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        string points = TextOf("points/label");
        // The points already include the gain, and only the 30 to be animated are set here. The
        // lobby must therefore begin 30 below the real number and count up to it.
        MainSystem.userData.lastReward_RankRewardPoint = 30;
        MainUI.Shown!.Show();
        Steps(Arrival / 4);
        // After ten steps the reward is still flying. int.Parse accepts no thousands separator in
        // this form, so the demo's player must have fewer than 1,000 points.
        Assert.Equal(
            int.Parse(points, System.Globalization.CultureInfo.InvariantCulture) - 30,
            int.Parse(TextOf("points/label"), System.Globalization.CultureInfo.InvariantCulture)
        );
        // the sum "+30" appears beside the gauge, and must not leave the screen at the top
        float top = MainSystem.GUIMgr.GetRealScreenSize().Y / 2;
        // Heights are measured from the middle of the screen, so its top is half its height.
        // Starting at the bottom edge makes the range check fail if "+30" never appears.
        float highest = -top;
        for (int i = 0; i < 120; i++)
        {
            Steps(1);
            // The label exists only for part of the 120 steps, so it is searched for in each one.
            // Its upper edge counts, which is its position plus half its height.
            if (Engine.FindAll<UILabel>().FirstOrDefault(static label => label.text == "+30") is { } sum)
                highest = MathF.Max(highest, sum.Transform.Position.Y + sum.measuredSize.Y / 2);
        }
        Assert.InRange(highest, 0, top);
        Assert.Equal(points, TextOf("points/label"));
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupLastReward>());
    }

    /// <summary>The log of a battle is written before the lobby opens, and resets the number of points before the battle.</summary>
    [Fact]
    public void Points_for_the_season_pass_fly_to_its_button()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        UserData player = MainSystem.userData;
        int points = player.CurrentLumenPass.GetPoint();
        // The item holds the new total and not the gain: the old points plus 12.
        player.Parse_ResponseItem([new Item { itemId = UserData.PassPointItemId, count = points + 12 }], false);
        // Writing the log makes the new total the number from before the battle, so the difference
        // between the two is gone. The lobby has to rely on the gain of 12 that is set next.
        MainSystem.LogManager.GameEnd(0, 0);
        player.lastReward_LumenPoint = 12;
        MainUI.Shown!.Show();
        bool isShown = false;
        // The label is visible only for a short time, so each step is checked and the loop ends at
        // the first sight of it, or after 240 steps.
        for (int i = 0; i < 240 && !isShown; i++)
        {
            Steps(1);
            isShown = Engine.FindAll<UILabel>().Exists(static label => label.text == "+12");
        }
        Assert.True(isShown);
    }

    /// <summary>Victories count again only when the player gets the next boxes.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_victory_flies_to_the_boxes_unless_all_are_opened(bool areOpened)
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        UserData player = MainSystem.userData;
        int last = player.matchRewardDataTable.Values.Max(static box => box.point);
        // One victory more than the last box needs. If that box needs 10, the player has 11, and
        // has opened up to 10 or only up to 9. In the first case nothing may fly, in the second
        // "+1" must appear.
        player.PvpInfo!.rewardWins = last + 1;
        player.PvpInfo.rewardOpens = areOpened ? last : last - 1;
        player.lastReward_MatchRewardPoint = 1;
        MainUI.Shown!.Show();
        bool isShown = false;
        for (int i = 0; i < 120 && !isShown; i++)
        {
            Steps(1);
            isShown = Engine.FindAll<UILabel>().Exists(static label => label.text == "+1");
        }
        // If all boxes are opened, the loop has run through all 120 steps, so a label that came
        // late would have been noticed too.
        Assert.Equal(!areOpened, isShown);
    }

    [Fact]
    public void A_touch_skips_the_animation_of_a_battles_rewards()
    {
        LobbyDemos.LastReward();
        Steps(10);
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_PopupLastReward>());
        // The touch lands where "Battle" lies below the window. It must only end the animation,
        // and 15 steps later the lobby itself is on top.
        Tap("battle");
        Steps(15);
        Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>());
    }

    /// <summary>
    /// The game asks whether to add a friend, and names the tag from the link. Anybody can create a link, so a tag that could hide the
    /// question is refused. The second and third tag are names in Malayalam and Japanese, the fifth contains a colour code.
    /// </summary>
    [Theory]
    [InlineData("77", true)]
    [InlineData("%E0%B4%AE%E0%B4%BF%E0%B4%A8%E0%B5%81%2399", true)]
    [InlineData("%E5%A5%88%E3%80%85%E3%80%80%E8%8A%B1%2399", true)]
    [InlineData("", false)]
    [InlineData("%5Bff0000%5Dfree%20gems", false)]
    [InlineData("WWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWW", false)]
    public void The_text_of_an_invitation_link_can_not_change_the_question(string tag, bool isAsked)
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        NativePluginCallback.Instance.OnApplicationOpenURL($"https://x.example/friend?cmd=friend&tag={tag}&token=a");
        Steps(10);
        // A refused tag brings up no question at all, not one with a shortened or changed name.
        Assert.Equal(isAsked, MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
    }

    [Fact]
    public void A_link_is_ignored_during_a_lesson()
    {
        LessonWindowDemos.Deck();
        Steps(2 * Arrival);
        // Makes sure that the lesson is really running. The same link leads to a question in the
        // lobby, so only the lesson can be the reason why none appears.
        Assert.True(Lessons.IsRunning);
        NativePluginCallback.Instance.OnApplicationOpenURL("https://x.example/friend?cmd=friend&tag=77&token=a");
        Steps(10);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
    }

    [Fact]
    public void A_link_that_was_opened_is_removed_from_the_clipboard()
    {
        const string link = "https://x.example/friend?cmd=friend&tag=maud%237&token=a";
        LobbyDemos.Lobby();
        Steps(Arrival);
        // The link is part of a longer message, as a friend would send it. It must be recognised
        // inside the text, and the whole clipboard is emptied, not just the link.
        Clipboard.Text = $"Sit down with me!\n{link}";
        NativePluginCallback.Instance.OnApplicationOpenURL(link);
        Steps(20);
        Tap("ok");
        Assert.Equal("", Clipboard.Text);
    }

    [Fact]
    public void The_list_of_battles_does_not_scroll_when_a_friend_comes_online()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        // Ten battles fill more than one page, so the list has something to scroll and a position
        // that could be lost.
        for (long fighter = 100; fighter < 110; fighter++)
        {
            MainSystem.userData.AddFriend(new Friend { uid = fighter, nick = "Fighter" });
            TcpUserInfoManager.Instance.UpdateTcpInfo(
                fighter,
                isOnline: true,
                logoutTimestamp: 0,
                new K.ChatPackets.UserIngameStatus
                {
                    cmd = "setIngame",
                    uid = fighter,
                    modeId = 101,
                    timestamp = KServerTime.GetTime() - fighter,
                }
            );
        }
        SceneLobby.ShowLumenTV();
        Steps(20);
        UIReuseScrollView list = MainSystem.GUIMgr.GetUI<GUIWindow_LumenTV>()!.GetUI<LumenTV>()!.m_ScrollView!;
        // Scrolls to the very end, where rebuilding the list from the top would be noticed at
        // once.
        list.SetDragAmount(0, 1, true);
        Vec3 place = list.Transform.LocalPosition;
        // This report carries no battle, so it adds no entry: the list must still have ten items
        // and stay exactly where it was.
        TcpUserInfoManager.Instance.UpdateTcpInfo(110, true, 0, null);
        Steps(3);
        Assert.Equal((place, 10), (list.Transform.LocalPosition, list.ItemCount));
    }

    /// <summary>The shop opens during this animation if its button was touched just before.</summary>
    [Fact]
    public void A_window_that_opens_during_the_animation_of_a_lock_can_be_closed()
    {
        LobbyDemos.Lobby();
        Steps(60);
        // Notices must be allowed to run before one is added, or the animation would not be under
        // way when the shop opens.
        NoticeManager.Instance.Resume();
        NoticeManager.Instance.Add<Notice_ContentLockProduce>().Initialize([new(Open())]);
        Steps(10);
        SceneLobby.ShowShopUI();
        Steps(60);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_Shop>());
        Tap("back");
        Steps(30);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_Shop>());

        // The animation that the notice plays. It only waits two seconds, so that the shop opens
        // while it is still running.
        static System.Collections.IEnumerator Open()
        {
            yield return Wait.Seconds(2);
        }
    }

    /// <summary>
    /// Reports that friend 901 has begun a battle ("setIngame") or ended it ("unsetIngame"), as the
    /// chat server would. The test must have added a friend with this uid before. The timestamp is
    /// the current server time, so the report counts as fresh.
    /// </summary>
    private static void TellOfFriend(string battle) =>
        TcpUserInfoManager.Instance.UpdateTcpInfo(
            901,
            isOnline: true,
            logoutTimestamp: 0,
            new K.ChatPackets.UserIngameStatus
            {
                cmd = battle,
                uid = 901,
                modeId = 101,
                timestamp = KServerTime.GetTime(),
            }
        );
}
