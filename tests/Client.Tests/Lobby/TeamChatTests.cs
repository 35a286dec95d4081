/*
 * Runs the team's pages and their pop-ups against local data: a demo opens a page, frames pass,
 * and the tests then touch, type or change the player's data and check what the page shows. Server
 * messages are imitated by `TeamChatManagerSays`, which hands a packet straight to the chat
 * receiver. `Chat` and `List` look up the page that is currently shown, so a demo has to run
 * before they are used. `Rows`, `LowestText` and `AssertStacked` read the text rows that the list
 * has built at that moment. Several tests cover a page with another window and check that it
 * catches up afterwards.
 */
using System.Diagnostics;
using Gantry;
using K.HTTP;
using K.Logic;
using Trellis;
using Xunit.Abstractions;

namespace RuneClash.Tests.Lobby;

/// <summary>The team's page, without a server.</summary>
public sealed class TeamChatTests(ITestOutputHelper output) : ScreenTest
{
    /// <summary>Frames until a window is open.</summary>
    private const int Arrival = 40;

    /// <summary>Frames that two clicks must be apart, so that they don't count as a double click.</summary>
    private const int DoubleClick = 10;

    /// <summary>
    /// A raw chat message, made of fields that are separated by `&amp;`. The text after `msg=` is
    /// what the row shows. One test sends it twice and compares the two rows, which works because
    /// both have the same text.
    /// </summary>
    private const string Tea = "cmd=151&name=Wren&rankId=3&iconId=2&msg=Tea!";

    /// <summary>Number of entries in a long chat.</summary>
    private const int Long = 10_000;

    /// <summary>
    /// Looked up anew on each use, because a demo can replace the shown page. Without an open team
    /// page this throws.
    /// </summary>
    private static GUITeam_ChatTestClass Chat => GUITeam.Shown!.Team_Main!.m_Chat!;

    private static GUIMultipleScrollView List => Chat.m_ScrollView!;

    [Fact]
    public void Ten_thousand_entries_open_at_once_and_scroll_smoothly_up_to_the_first()
    {
        TeamDemos.Chat();
        Steps(Arrival);
        long now = KServerTime.GetTime();
        TEAMCHAT[] talk = [.. Enumerable.Range(0, Long).Select(Entry)];

        long start = Stopwatch.GetTimestamp();
        // The measured time includes the first frame after `Show`, so work that the list puts off
        // until then is counted too.
        Chat.Show(talk, GUIScrollViewScrollType.Top);
        Steps(1);
        output.WriteLine($"{Long} entries: {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms to open");
        // With this scroll type the chat opens at its newest entry, number 9999, which stands
        // lowest.
        Assert.StartsWith($"{Long - 1} ", LowestText(), StringComparison.Ordinal);
        // The upper bound shows that the list builds rows for the visible part and not for all
        // 10,000 entries. The lower bound catches a view that is nearly empty.
        Assert.InRange(List.GetAllSlotsByType<GUITeam_TeamChatSlot>().Count, 3, 60);

        List<double> times = [];
        string before = "";
        // Scrolls 300 times by 60 units, 18,000 in total, towards older entries. The stopwatch
        // covers the move and its frame but not the checks after them, and the checks run on every
        // frame because gaps or overlaps could appear for a single one.
        for (int i = 0; i < 300; i++)
        {
            start = Stopwatch.GetTimestamp();
            List.m_ScrollView!.MoveRelative(new(0, -60, 0));
            Engine.Step(1 / 60.0);
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            AssertStacked();
            Assert.NotEqual("", before = LowestText());
        }
        // In the sorted list of 300 times, index 150 is the median and index 270 is the value that
        // nine of ten stay below. The times are printed and not asserted, so a slow machine
        // doesn't fail the test.
        times.Sort();
        output.WriteLine(
            $"flung by 60 units a frame: {times[times.Count / 2]:0.0} ms a frame, nine of ten below {times[times.Count * 9 / 10]:0.0}"
        );

        // This goes to the oldest entry, the opposite end from where `GUIScrollViewScrollType.Top`
        // opened the chat. The two frames let the list build the rows there.
        List.MoveToTop();
        Steps(2);
        AssertStacked();
        Assert.StartsWith("0 ", Rows()[0].Text, StringComparison.Ordinal);

        // Every third entry is the player's own, and the others come from 12 and 13, so both sides
        // of the chat occur. The text has 1 to 40 words: entry 5 gets 1 + 35 = 36, entry 6 gets 1
        // + 42 % 40 = 3. Neighbours thus differ in height, which puts the stacking to the test.
        // The leading number identifies the entry, and the timestamps rise with it in steps of 20.
        TEAMCHAT Entry(int i)
        {
            long speaker = i % 3 == 0 ? MainSystem.userId : 11 + (i % 3);
            string text = $"{i} " + string.Join(' ', Enumerable.Repeat("kettle", 1 + (i * 7 % 40)));
            return new TEAMCHAT(speaker, "9", "Wren", text, now - (20 * (Long - i)), now, false);
        }
    }

    [Fact]
    public void The_height_of_a_chat_entry_depends_only_on_its_own_text()
    {
        TeamDemos.Chat();
        Steps(Arrival);
        // One row is filled again and again, just as the list reuses its rows while scrolling.
        GUITeam_TeamChatSlot row = List.GetAllSlotsByType<GUITeam_TeamChatSlot>()[0];
        // Runs with the player's own short text and another's long one, then the other way round,
        // because the two sides of a row use different labels.
        foreach ((long one, long other) in (ReadOnlySpan<(long, long)>)[(MainSystem.userId, 11), (11, MainSystem.userId)])
        {
            float height = HeightOf(one, "Tea");
            Assert.True(HeightOf(other, string.Join(' ', Enumerable.Repeat("kettle", 60))) > 2 * height);
            // The row has just held 60 words. If it kept anything of that height, the short text
            // would now come out too high.
            Assert.Equal(height, HeightOf(one, "Tea"));
        }

        // The order counts: the new text needs a frame to be laid out, and the bounds have to be
        // updated before the height is read.
        float HeightOf(long who, string words)
        {
            row.SetInfo(new(who, "9", "Wren", words, KServerTime.GetTime(), KServerTime.GetTime(), false));
            Steps(1);
            row.UpdateBounds();
            return row.Height;
        }
    }

    [Fact]
    public void Windows_about_the_players_team_close_when_he_loses_it()
    {
        Action[] windows =
        [
            TeamDemos.Change,
            TeamDemos.Grade,
            TeamDemos.Invite,
            TeamDemos.Requests,
            TeamDemos.Mission,
            TeamDemos.Steps,
            TeamDemos.Shares,
            TeamDemos.AskForWhich,
            AskForCard,
            TeamDemos.MemberMenu,
            TeamDemos.ChatMenu,
            ReplayDemos.SharedReplays,
        ];
        foreach (Action demo in windows)
        {
            // Each round ends with the player outside any team, so the next demo needs a fresh
            // game.
            FreshGame.Enter();
            demo();
            Steps(Arrival);
            // Makes sure that the window did open. Otherwise the check after the loss of the team
            // would pass without proving anything. The method name in the message tells which demo
            // failed.
            Assert.True(MainSystem.GUIMgr.GetLastWindow() is PopupShell or GUIWindow_CardBook, demo.Method.Name);
            MainSystem.userData.ClearTeamInfo();
            Steps(Arrival);
            Assert.False(MainSystem.GUIMgr.GetLastWindow() is PopupShell or GUIWindow_CardBook, demo.Method.Name);
        }

        static void AskForCard() =>
            TeamDemos.With(static () => SceneLobby.ShowCardInfoDetail(OutGameCardDatas.Own(2402), enumPrevUIType.cardExchange));
    }

    /// <summary>The list of members marks him, so the tab needs no badge.</summary>
    [Fact]
    public void A_member_who_joins_while_the_list_of_members_is_open_counts_as_seen()
    {
        TeamDemos.Members();
        Steps(Arrival);
        GUITeam_Main team = GUITeam.Shown!.Team_Main!;
        Assert.False(team.Badge_Info!._newObj!.Active);
        // The member is added to the data directly, and the page is then told by hand. The tab's
        // badge has to stay off within that same call, while the new member's own row carries the
        // mark.
        MainSystem.userData.PlayerTeam!.members.Add(new() { uid = 99, nick = "Wren" });
        team.OnMembersChanged();
        Assert.False(team.Badge_Info._newObj.Active);
        Assert.Contains(Engine.FindAll<GUITeam_MemberSlot>(), static row => row is { Label_Name.text: "Wren", Obj_Badge.Active: true });
    }

    [Fact]
    public void The_gift_for_a_season_pass_leaves_the_open_chat_when_the_season_ends()
    {
        TeamDemos.Chat();
        Steps(Arrival);
        long now = KServerTime.GetTime();
        MainSystem.userData.GetLumenPassSchedule(MainSystem.userData.lumenPassSeasonId, out LumenPassSchedule season);
        // Moves the end of the season close to the present, and `BeginChat` then fills the chat on
        // that basis. The single gift row confirms the starting point.
        season.endTimestamp = now + 60;
        Chat.BeginChat(GUIScrollViewScrollType.Top);
        Assert.Single(List.GetAllSlotsByType<GUITeam_TeamChatLumenPass>());
        // The clock is set to the end itself and not beyond it, so the gift has to go as soon as
        // the end is reached. Nothing refills the chat here; the open page must notice by itself.
        KServerTime.SetServerTime(season.endTimestamp);
        Steps(2);
        Assert.Empty(List.GetAllSlotsByType<GUITeam_TeamChatLumenPass>());
        // The clock is static, so it is set back to the time before the test.
        KServerTime.SetServerTime(now);
    }

    /// <summary>The card has level 9, but the player's rank has fallen and now allows only level 5.</summary>
    [Fact]
    public void The_team_shop_shows_a_card_at_the_level_that_counts()
    {
        const int Card = 2101;
        TeamDemos.TeamShop();
        Steps(Arrival);
        MainSystem.userData.GetCard(Card)!.level = 9;
        GUITeam_ShopSlot row = Engine.FindAll<GUITeam_ShopSlot>()[0];
        // Fills the row directly, so that the test doesn't depend on which cards the shop offers.
        // The expected text is that of level 5, although the stored level is 9.
        row.SetInfo(new TeamCardShopCard { id = Card, count = 1 }, false, static () => { });
        Assert.Equal(K.Utils.CardInfo.GetCardLevelTextWithOutLv(5, true), row.m_Card!.lbLevel!.text);

        // A card that the player's rank doesn't unlock yet. The same row is filled a second time,
        // so `SetInfo` has to switch on the lock and name the required rank in a row that showed
        // an available card before.
        const int Later = 2208;
        row.SetInfo(new TeamCardShopCard { id = Later, count = 1 }, false, static () => { });
        Assert.Equal(
            (true, StringTable.GetFormat("TXT_RANK_NAME", DB.Instance.FindCardProperty(Later)!.UNLOCK_RANK)),
            (row.Obj_Locked!.Active, row.Label_LockRank!.text)
        );
    }

    /// <summary>The list changes while the button is pressed. Its first player may have joined another team.</summary>
    [Theory]
    [InlineData(false, 70)]
    [InlineData(true, 0)]
    public void Accepting_a_player_while_the_list_changes_accepts_no_other(bool hasLeft, long letIn)
    {
        TeamDemos.Requests();
        Steps(Arrival);
        GUITeam_JoinRequestList door = MainSystem.GUIMgr.GetUI<GUIWindow_TeamJoinRequestList>()!.GetUI<GUITeam_JoinRequestList>()!;
        TeamJoinUser[] guests =
        [
            .. Enumerable
                .Range(70, 2)
                .Select(static uid => new TeamJoinUser
                {
                    uid = uid,
                    nick = $"Guest {uid}",
                    seasonRank = 2,
                    lastHrId = 1201,
                }),
        ];
        // Starts from 0, so that 0 at the end means that nobody was accepted.
        MainSystem.LogManager.ApproveMemberUid = 0;
        door.Fill(guests);
        // Presses the button of the first guest, number 70, and keeps the finger down while the
        // list is filled again.
        Finger.Press(door.Obj.All<UIButton>().First(static button => button.Obj.Name == "accept").Obj);
        Steps(2);
        // If 70 has left, the list begins with 71, who now stands under the finger. The release
        // must not accept him, hence 0. If the list is the same as before, the release still has
        // to accept 70, even though the rows were filled anew in between.
        door.Fill(hasLeft ? guests[1..] : guests, GUIScrollViewScrollType.Stay);
        Feed.Release();
        Steps(2);
        Assert.Equal(letIn, MainSystem.LogManager.ApproveMemberUid);
    }

    [Fact]
    public void A_requested_card_that_the_player_lacks_is_shown_as_locked()
    {
        TeamDemos.CardSwapWithoutWish();
        Steps(30);
        // The rows are collected once and checked twice, so `OnVisible` has to update these very
        // slots. New slots in their place would leave the old ones unchanged and fail the test.
        GUITeam_CardExchangeSlot[] rows = [.. GUITeam.Shown!.Obj.All<GUITeam_CardExchangeSlot>()];
        Assert.Equal([false, false, false], rows.Select(static row => row.m_Card!.notHaveObj!.Active));
        MainSystem.userData.cards = [];
        GUITeam.Shown.Team_Main!.OnVisible();
        Assert.Equal([true, true, true], rows.Select(static row => row.m_Card!.notHaveObj!.Active));
    }

    [Fact]
    public void A_player_can_give_a_card_as_soon_as_he_may_give_again()
    {
        TeamDemos.CardSwapWithoutWish();
        Steps(30);
        UserData player = MainSystem.userData;
        // With 100 copies of each card, a shortage of cards can't be what disables the button.
        // What remains is the number of times that the player may give.
        Array.ForEach(player.cards!, static card => card.count = 100);
        MayGive(0);
        GUITeam.Shown!.Team_Main!.OnVisible();
        GUITeam_CardExchangeSlot row = GUITeam.Shown.Obj.All<GUITeam_CardExchangeSlot>()[0];
        Assert.Equal((false, true), (row.Btn_Accept_On!.Active, row.Btn_Accept_Off!.Active));
        // This time `OnVisible` is not called. The page has to notice the change by itself within
        // two frames.
        MayGive(1);
        Steps(2);
        Assert.Equal((true, false), (row.Btn_Accept_On.Active, row.Btn_Accept_Off.Active));

        // Sets how often the player may give, by way of the parser for server responses, so that
        // the page learns of it as it would in a running game.
        void MayGive(int count) =>
            player.Parse_ResponseChargedItem(
                [
                    new ChargedItems
                    {
                        chargerId = UserData.CardDonationId,
                        count = count,
                        chargeTimestamp = KServerTime.GetTime(),
                    },
                ],
                KServerTime.GetTime(),
                false
            );
    }

    /// <summary>Colours, commands and emoticons in typed text have no effect.</summary>
    [Fact]
    public void Typed_text_is_never_a_command_and_hidden_entries_can_be_shown_again()
    {
        TeamDemos.Chat();
        Steps(Arrival);
        Say("[ff0000]red[-] & emo=7");
        // The brackets appear as typed. The `&` comes back as its full-width form, since a plain
        // one separates the fields of a message and would turn ` emo=7` into a field of its own.
        Assert.Equal("[ff0000]red[-] ＆ emo=7", LowestText());
        Say("emo=999");
        // The space in front is part of the shown text. It keeps the text from starting with the
        // emoticon command.
        Assert.Equal(" emo=999", LowestText());
        // Counted before filtering. The filter has to hide more than three entries, and the
        // message that arrives meanwhile must not get lost: after the second touch there are all
        // the old entries and one more.
        int all = List.GetSlotsCount;
        Tap("filter1");
        Assert.True(List.GetSlotsCount < all - 3);
        Say("not shown");
        Tap("filter1");
        Assert.Equal(all + 1, List.GetSlotsCount);
        Assert.Empty(Complaints);

        // Handles the text as if the server had sent it to all members. `TeamChatManager.SendMsg` inserts the same space, so that typed
        // text doesn't become an emoticon.
        static void Say(string text)
        {
            TeamChatManagerSays(
                RuneClash.Net.ChatMsgCommander.MsgTeamChat(text.StartsWith("emo=", StringComparison.Ordinal) ? " " + text : text)
            );
            Steps(2);
        }
    }

    /// <summary>The season pass can be opened from the chat, and contains emoticons.</summary>
    [Fact]
    public void An_emoticon_that_the_player_gets_while_the_chat_is_covered_can_be_sent_afterwards()
    {
        TeamDemos.Chat();
        Steps(Arrival);
        SceneLobby.ShowLumenPassUI();
        Steps(Arrival);
        UserData player = MainSystem.userData;
        // Picks an emoticon with state 0, which the player doesn't have yet, and hands it over
        // while the pass covers the chat.
        player.SetEmoticon([player.GetAllEmoticon().First(static own => own.state == 0)]);
        MainSystem.GUIMgr.CloseUI<GUIWindow_LumenPass>();
        Steps(Arrival);
        Chat.m_EmoticonQuickSlot!.OnClickBtn();
        // The expected number is counted after the change, so it includes the new emoticon. A list
        // that was filled before the chat was covered would be one short.
        Assert.Equal(player.GetAllEmoticon().Count(static own => own.state != 0), Chat.m_EmoticonQuickSlot.m_ScrollView!.ItemCount);
    }

    [Fact]
    public void The_chats_text_field_keeps_the_focus_after_a_message()
    {
        TeamDemos.Chat();
        Steps(Arrival);
        // The field is selected just this once. The second text is typed without a new touch, so
        // it arrives only if sending with Return has left the focus in place.
        Chat.m_Input!.isSelected = true;
        Type("Good evening!");
        Feed.KeyDown(Key.Return);
        Steps(1);
        Feed.KeyUp(Key.Return);
        Type("Who plays?");
        Assert.EndsWith("Who plays?", Chat.m_Input.value, StringComparison.Ordinal);
    }

    [Fact]
    public void The_chats_list_and_its_scroll_bar_follow_the_button_to_a_gift()
    {
        TeamDemos.Chat();
        Steps(Arrival);
        // The button has to be visible, because the test is about the layout that makes room for
        // it.
        Assert.True(Chat.Obj_RewardGuide!.OwnActive);
        ScrollBar bar = List.m_ScrollView!.verticalBar!;
        float size = bar.barSize;
        // Forces the bar to be computed again. An equal size shows that it already matched the
        // list before.
        List.m_ScrollView.UpdateScrollBars(true);
        Assert.Equal(bar.barSize, size);

        TEAMCHAT line = new(12, "9", "Wren", "Tea!", KServerTime.GetTime(), 0, false);
        Chat.Show([line], GUIScrollViewScrollType.Top);
        Steps(2);
        float top = List.Transform.LocalPosition.Y;
        // The same single line is shown twice. A list that moved a little with each `Show` would
        // end up at another height the second time.
        Chat.Show([line], GUIScrollViewScrollType.Top);
        Steps(2);
        Assert.Equal(List.Transform.LocalPosition.Y, top);
    }

    [Fact]
    public void New_messages_do_not_scroll_a_chat_that_was_scrolled_up()
    {
        TeamDemos.Chat();
        Steps(Arrival);
        // Fills the chat far enough that there is something to scroll. The texts are bare numbers,
        // and the later ones begin with "new ", so a row can be found again by its exact text.
        for (int i = 0; i < 120; i++)
            TeamChatManagerSays($"cmd=151&name=Wren&rankId=3&iconId=2&msg={i}");
        Steps(2);
        List.m_ScrollView!.MoveRelative(new(0, -1500, 0));
        Steps(2);
        (string Text, float Top) seen = Rows().First(static row => row.Top + List.Transform.LocalPosition.Y < 100);
        // A row's place on the screen is its position in the list plus the position of the list
        // itself. A row at -900 in a list at 950, for example, stands at 50. Either value alone
        // may change when messages arrive, but their sum has to stay.
        float there = seen.Top + List.Transform.LocalPosition.Y;
        for (int i = 0; i < 20; i++)
            TeamChatManagerSays($"cmd=151&name=Wren&rankId=3&iconId=2&msg=new {i}");
        Steps(2);
        // Looks the row up by its text, because the list may show the same entry in another slot
        // by now. One unit of tolerance absorbs rounding.
        Assert.Equal(there, Rows().First(row => row.Text == seen.Text).Top + List.Transform.LocalPosition.Y, 1f);
        Assert.True(List.Obj_NewDataNotice!.OwnActive);
        // a new member has joined
        GUITeam.Shown!.Team_Main!.OnMembersChanged();
        Steps(2);
        Assert.Equal(there, Rows().First(row => row.Text == seen.Text).Top + List.Transform.LocalPosition.Y, 1f);
    }

    [Fact]
    public void A_message_that_arrives_while_a_page_covers_the_chat_is_as_high_as_others()
    {
        TeamDemos.Chat();
        Steps(Arrival);
        SceneLobby.ShowLumenPassUI();
        Steps(Arrival);
        // The first copy arrives while the chat is covered, the second one after it is visible
        // again. Both have the same text, so a difference in height could come only from measuring
        // a row while it was hidden.
        TeamChatManagerSays(Tea);
        MainSystem.GUIMgr.CloseUI<GUIWindow_LumenPass>();
        Steps(Arrival);
        TeamChatManagerSays(Tea);
        Steps(2);
        float[] heights = [.. List.GetAllSlotsByType<GUITeam_TeamChatSlot>().TakeLast(2).Select(static row => row.Height)];
        Assert.Equal(heights[1], heights[0]);
    }

    [Fact]
    public void A_member_who_comes_online_while_a_page_covers_the_list_is_marked_afterwards()
    {
        TeamDemos.Members();
        Steps(Arrival);
        int there = Online();
        SceneLobby.ShowLumenPassUI();
        Steps(Arrival);
        // Chooses a member who is offline, so the number of marked rows has to rise by exactly
        // one.
        TcpUserInfoManager.Instance.UpdateTcpInfo(
            MainSystem.userData.PlayerTeam!.members.First(static member => !member.IsConnect).uid,
            isOnline: true,
            logoutTimestamp: 0,
            ingame: null
        );
        MainSystem.GUIMgr.CloseUI<GUIWindow_LumenPass>();
        Steps(Arrival);
        Assert.Equal(there + 1, Online());

        static int Online() => Engine.FindAll<GUITeam_MemberSlot>().Count(static row => row.Switch_IsConnect!.Active);
    }

    /// <summary>Other members may have liked the battles meanwhile.</summary>
    [Fact]
    public void Shared_battles_are_requested_again_when_the_chat_is_opened_again()
    {
        TeamDemos.Chat();
        Steps(Arrival);
        // The battle's expiry lies in the future, so it is the closing of the team window that
        // must remove it, and not its age.
        MainSystem.userData.UpdateSharedReplayHeader(new ReplayHeader { sn = 5, shareExpireTimestamp = (int)KServerTime.GetTime() + 99 });
        // Confirms that the battle was stored, since the check for null at the end would otherwise
        // prove nothing.
        Assert.NotNull(MainSystem.userData.FindSharedReplayBySn(5));
        MainSystem.GUIMgr.CloseUI<GUIWindow_Team>();
        Steps(Arrival);
        Assert.Null(MainSystem.userData.FindSharedReplayBySn(5));
    }

    /// <summary>The player can take the cards on the page for card exchange. A mark leads him there from any other page.</summary>
    [Fact]
    public void A_mark_leads_to_the_cards_that_another_member_has_given()
    {
        TeamDemos.Chat();
        Steps(Arrival);
        MainSystem.userData.SetContentPref(ContentPrefsKey.TEAM_CARD_REQUEST_TAB_FIRST_OPEN, true);
        MainSystem.userData.Parse_ResponseCardExchange(
            new CardExchange
            {
                uid = MainSystem.userId,
                receiveCardId = 2101,
                state = CardExchangeState.PROCEED_EXCHANGE,
            }
        );
        SceneObject notice = GUITeam.Shown!.Team_Main!.Notice_CardExchange!;
        TeamChatManager.Instance.Clear(false);
        // Members also send this message when they have given the cards. The first one closes the request of player 12, the second one that
        // of this player.
        TeamChatManagerSays(RuneClash.Net.ChatMsgCommander.MsgCardExchangeCancel(12));
        // The cancelled request belongs to player 12, so the mark stays off. No frames pass
        // between a message and its check here, so the receiver has to update the mark at once.
        Assert.False(notice.OwnActive);
        TeamChatManagerSays(RuneClash.Net.ChatMsgCommander.MsgCardExchangeCancel(MainSystem.userId));
        Assert.True(notice.OwnActive);
        Assert.True(MainSystem.userData.isNewTeamMessage);

        // the player has taken the cards
        MainSystem.userData.RemoveMyCardExchangeData();
        Assert.False(notice.OwnActive);
    }

    [Fact]
    public void The_mark_for_join_requests_disappears_with_the_last_one()
    {
        TeamDemos.Members();
        Steps(Arrival);
        GUITeam_Info page = GUITeam.Shown!.Team_Main!.m_Info!;
        page.OnClick_RequestListPopup();
        Steps(Arrival);
        GUITeam_JoinRequestList door = MainSystem.GUIMgr.GetUI<GUIWindow_TeamJoinRequestList>()!.GetUI<GUITeam_JoinRequestList>()!;
        // Two requests and then none: the mark has to appear with the text "2" and disappear again
        // with "0". The window fills its own list, and the page beneath it must follow.
        foreach (int left in (int[])[2, 0])
        {
            door.Fill([.. Enumerable.Range(0, left).Select(static i => new TeamJoinUser { uid = 70 + i })]);
            Assert.Equal((left > 0, $"{left}"), (page.Notice_Requests!.OwnActive, page.Label_RequestCount!.text));
        }
    }

    [Fact]
    public void A_new_member_does_not_interrupt_writing_the_teams_notice()
    {
        TeamDemos.Notice();
        Steps(Arrival);
        GUITeam_Info page = GUITeam.Shown!.Team_Main!.m_Info!;
        // The demo has already opened the field for editing, so the test types without touching it
        // first.
        page.Input_Notice!.value = "";
        Type("Come in");
        page.OnMembersChanged();
        Steps(2);
        // Typing continues without a new touch. If the change of members closed the field, took
        // its focus or reset its text, the two halves would not join up.
        Type(", all!");
        Assert.Equal((true, "Come in, all!"), (page.Input_Notice.Obj.Active, page.Input_Notice.value));
    }

    [Theory]
    [InlineData(UITeamMainStatus.Chat, false, true)]
    [InlineData(UITeamMainStatus.Chat, true, false)]
    [InlineData(UITeamMainStatus.Info, false, false)]
    public void A_new_team_notice_is_marked_except_for_its_author_and_where_it_is_visible(UITeamMainStatus page, bool isOwn, bool isNews)
    {
        // The demo decides which page is visible. The one with the members is the info page, where
        // the notice itself can be seen, so a change needs no mark there.
        if (page == UITeamMainStatus.Info)
            TeamDemos.Members();
        else
            TeamDemos.Chat();
        Steps(Arrival);
        TeamChatManagerSays(RuneClash.Net.ChatMsgCommander.MsgTeamMessageChange(), isOwn ? MainSystem.userId : 12);
        Assert.Equal(isNews, TeamChatManager.TeamMessageChange);
    }

    [Fact]
    public void A_team_notice_is_stored_by_a_touch_outside_and_discarded_by_Escape()
    {
        TeamDemos.Notice();
        Steps(Arrival);
        GUITeam_Info page = GUITeam.Shown!.Team_Main!.m_Info!;
        string old = page.Label_Notice!.text;
        page.Input_Notice!.value = "";
        Type("Never mind");
        // Escape leaves the field and must bring back the old text, although the field was emptied
        // and filled anew.
        Feed.KeyDown(Key.Escape);
        Steps(1);
        Feed.KeyUp(Key.Escape);
        Steps(2);
        Assert.Equal((false, true, old), (page.Input_Notice.Obj.Active, page.Label_Notice.Obj.Active, page.Label_Notice.text));

        page.OnClick_EditNotice();
        page.Input_Notice.value = "";
        Type("Come in");
        // Touch the place of the edit button. It must not start editing again.
        Finger.Tap(page.Btn_EditNotice!);
        // The touch ends the editing and also lands where the edit button is. The frames give a
        // second effect time to show, which would make the field active again.
        Steps(3);
        Assert.Equal((false, true, "Come in"), (page.Input_Notice.Obj.Active, page.Label_Notice.Obj.Active, page.Label_Notice.text));
    }

    [Fact]
    public void A_list_of_emoticons_that_fits_has_no_scroll_bar()
    {
        TeamDemos.ChatFaces();
        Steps(Arrival);
        Assert.False(Chat.m_EmoticonQuickSlot!.m_ScrollView!.verticalBar!.Obj.Active);
    }

    [Fact]
    public void The_touch_that_closes_the_emoticons_presses_nothing_else()
    {
        TeamDemos.ChatFaces();
        Steps(Arrival);
        SceneObject faces = Chat.m_EmoticonQuickSlot!.Obj_EmoticonList!;
        // Counting the entries reveals whether the filter was pressed. The first touch may only
        // close the emoticons, so the number stays the same. After the pause the identical touch
        // does filter, which proves that it hits the button.
        int all = List.GetSlotsCount;
        Assert.True(faces.Active);
        Tap("filter1");
        Assert.Equal((false, all), (faces.Active, List.GetSlotsCount));
        Steps(DoubleClick);
        Tap("filter1");
        Assert.True(List.GetSlotsCount < all);
    }

    [Fact]
    public void A_player_who_is_accepted_into_a_team_can_not_ask_others_any_more()
    {
        TeamDemos.Info();
        Steps(Arrival);
        GUITeam_Info door = MainSystem.GUIMgr.GetUI<GUIWindow_TeamInfo>()!.GetUI<GUITeam_Info>()!;
        // Opens the list of requests above the team's page, so that two windows have to react to
        // the new team.
        MainSystem.GUIMgr.ShowUI<GUIWindow_TeamRequestList>();
        Steps(Arrival);
        Assert.True(door.Btn_Join!.OwnActive);
        // Changes nothing but the player's data, as an acceptance by the server would. Both the
        // button and the upper window have to follow from that.
        MainSystem.userData.UpdateTeam(
            new Team
            {
                id = 9,
                tag = "9",
                name = "Lanterns",
            }
        );
        Steps(Arrival);
        Assert.Equal((false, false), (door.Btn_Join.OwnActive, MainSystem.GUIMgr.IsShow<GUIWindow_TeamRequestList>()));
    }

    [Fact]
    public void The_goods_bar_is_visible_while_a_team_is_founded()
    {
        TeamDemos.Search();
        Steps(Arrival);
        GUITeam_PopupCreate.Open(null);
        Steps(Arrival);
        // The search page beneath has no goods bar, as the check after closing shows. The bar
        // belongs to the window for founding.
        Assert.True(MainSystem.GetTopbar()!.IsVisible());
        Tap("GUITeam_Create2/frame/close");
        Steps(Arrival);
        Assert.False(MainSystem.GetTopbar()!.IsVisible());
    }

    [Fact]
    public void A_player_who_was_accepted_into_a_team_can_not_found_one()
    {
        TeamDemos.Members();
        Steps(Arrival);
        // The player is already a member here, but the window is opened all the same, as if he had
        // been accepted while it was on its way. Pressing the button then has to close it without
        // a complaint.
        GUITeam_PopupCreate.Open(null);
        Steps(Arrival);
        Tap("GUITeam_Create2/input");
        Type("Lanterns");
        Tap("GUITeam_Create2/buy/found");
        Steps(Arrival);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_TeamCreate>());
        Assert.Empty(Complaints);
    }

    [Fact]
    public void The_field_for_a_new_team_name_restores_the_old_one_if_it_stays_empty()
    {
        TeamDemos.Change();
        Steps(Arrival);
        CustomInput name = Find("GUITeam_Create2/input").Get<CustomInput>()!;
        string own = name.value;
        Assert.NotEqual("", own);
        Tap("GUITeam_Create2/input");
        // A touch empties the field while it holds the current name, and leaving it empty brings
        // that name back.
        Assert.Equal("", name.value);
        name.isSelected = false;
        Assert.Equal(own, name.value);
        Tap("GUITeam_Create2/input");
        Type("Late Bel");
        name.isSelected = false;
        Tap("GUITeam_Create2/input");
        // A name that the player has typed survives both leaving the field and touching it again.
        // Emptying applies to the old name and not to his own input.
        Assert.Equal("Late Bel", name.value);

        // a name that is refused is not kept
        name.value = "L";
        Tap("GUITeam_Create2/keep");
        Steps(Arrival);
        Assert.Equal((true, own), (MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>(), name.value));
    }

    [Fact]
    public void The_page_for_matches_shows_the_Heralds_costume_and_locks_the_deck()
    {
        TeamDemos.MatchesAsked();
        Steps(Arrival);
        GUITeam_FriendlyMatch tables = GUITeam.Shown!.Team_Main!.m_FriendlyMatch!;
        // The card's standard image must not be the one on display, since the demo's Herald wears
        // a costume.
        Assert.NotEqual(
            DB.Instance.FindCardProperty(MainSystem.userData.GetCurrentDeck()!.hrId)!.CARD_IMAGE,
            tables.m_HrCard!.Transform.Find("image")!.Obj.Get<UISprite>()!.spriteName
        );
        // During the search for an opponent one of the five decks, the first, stays usable and the
        // others are gray.
        Assert.Equal([false, true, true, true, true], AreGray());
        TeamHelper.isMatching = false;
        // The flag alone changes nothing on the page. `RefreshUI` reads it and enables the decks
        // again.
        tables.RefreshUI();
        Assert.DoesNotContain(true, AreGray());

        bool[] AreGray() => Array.ConvertAll(tables.m_DeckBtns, static deck => deck!.Obj.Get<GrayButtonController>()!.m_IsGray);
    }

    /// <summary>The buttons are disabled while the player waits for an opponent himself.</summary>
    [Fact]
    public void Invitations_in_the_chat_can_be_accepted_again_after_the_search_for_an_opponent()
    {
        TeamDemos.Chat();
        Steps(Arrival);
        TeamHelper.isMatching = true;
        // Fills the chat again so that its invitations take over the flag. The check that follows
        // makes sure that a disabled button exists before the search is cancelled.
        Chat.BeginChat(GUIScrollViewScrollType.Stay);
        Assert.Contains(true, AreGray());
        // The chat isn't filled again after this, so the rows that are already open have to enable
        // their buttons themselves.
        MainSystem.NetClientForMatch_.CancelMatchingUI();
        Steps(2);
        Assert.DoesNotContain(true, AreGray());

        static bool[] AreGray() =>
            [.. List.GetAllSlotsByType<GUITeam_TeamChatReplayAndFriendly>().Select(static row => row.Btn_Challenge!.m_IsGray)];
    }

    /// <summary>A member who loses his connection can ask again before the server has withdrawn his first request.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_new_request_of_a_member_replaces_his_earlier_one_in_the_open_chat(bool isForCard)
    {
        TeamDemos.Chat();
        Steps(Arrival);
        string request = isForCard
            ? RuneClash.Net.ChatMsgCommander.MsgCardExchangeRequest(2101, 1)
            : RuneClash.Net.ChatMsgCommander.MsgFriendlyMatch_Team(0);
        TeamChatManagerSays(request);
        Steps(2);
        // Counted with the first request in place. The text adds one entry, and the second request
        // adds another but removes the first, so the sum is one more. Without the replacement it
        // would be two more. Both requests come from the default speaker, 12, which makes them
        // requests of the same member.
        int all = List.GetSlotsCount;
        TeamChatManagerSays("cmd=151&name=Wren&rankId=3&iconId=2&msg=Again!");
        TeamChatManagerSays(request);
        Steps(2);
        Assert.Equal(all + 1, List.GetSlotsCount);
    }

    /// <summary>
    /// Hands a message to the receiver as if it had just come from the server, with the current
    /// server time. The default speaker is another member; pass `MainSystem.userId` for a message
    /// of the player himself.
    /// </summary>
    private static void TeamChatManagerSays(string content, long speaker = 12) =>
        RuneClash.Net.TalkSystemReceiver.ReceiveChatMsg(
            new K.ChatPackets.TeamChat(K.ChatPackets.CmdNo.TEAM_CHAT, "", content) { uid = speaker, timestamp = KServerTime.GetTime() }
        );

    /// <summary>
    /// Returns the text rows from top to bottom, so index 0 is the highest. Of the two labels in a
    /// row, the one on the active side holds the text. Other kinds of entries, such as gifts and
    /// invitations, are left out, and so are entries for which the list has no row at the moment.
    /// </summary>
    private static (string Text, float Top)[] Rows() =>
        [
            .. List.GetAllSlotsByType<GUITeam_TeamChatSlot>()
                .Select(static row =>
                    ((row.Obj_Mine!.OwnActive ? row.Label_Mine_Text : row.Label_Other_Text)!.text, row.Transform.LocalPosition.Y)
                )
                .OrderByDescending(static row => row.Y),
        ];

    /// <summary>
    /// Needs at least one text row and throws if there is none.
    /// </summary>
    private static string LowestText() => Rows()[^1].Text;

    /// <summary>Checks that the rows near the view don't overlap, and that the gaps between them are small.</summary>
    private static void AssertStacked()
    {
        GUITeam_TeamChatSlot[] rows =
        [
            .. List.GetAllSlotsByType<GUITeam_TeamChatSlot>().OrderByDescending(static row => row.Transform.LocalPosition.Y),
        ];
        // The gap is the upper row's top minus its height minus the lower row's top. With tops at
        // -100 and -150 and a height of 40 it is 10. A negative result means that the rows
        // overlap, and more than 80 means a hole in the list. Fewer than two rows pass unchecked.
        for (int i = 1; i < rows.Length; i++)
            Assert.InRange(rows[i - 1].Transform.LocalPosition.Y - rows[i - 1].Height - rows[i].Transform.LocalPosition.Y, 0, 80);
    }
}
