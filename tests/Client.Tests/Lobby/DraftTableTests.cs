/*
 * Drives the draft window through demos, direct calls and received packets, and checks what a
 * player sees and can still choose while Heralds, cards and boards are offered. Typically a test
 * opens one phase with a method of DraftDemos, lets it settle, touches something and then reads
 * labels or buttons through the Draft property. The tests of a returning player also feed in the
 * saved state and the offers, because there the order of these steps matters.
 */
using Gantry;
using K.Logic;
using K.Network;
using K.NetworkPackets;
using RuneClash.Lobby;
using Trellis;
using Command = K.NetworkPackets.Command;

namespace RuneClash.Tests.Lobby;

/// <summary>The draft window, where two players choose the Heralds and cards for their battle in the arena.</summary>
public sealed class DraftTableTests : ScreenTest
{
    /// <summary>
    /// Frames that a test waits until an opened window can be touched and read.
    /// </summary>
    private const int Arrival = 60;

    private const long Other = 8;

    private static DraftCardList Pairs
    {
        // Each read builds a new offer, so one sent later in a test is not the object that the
        // window may already hold. Both entries are the same pair, so the result doesn't depend on
        // which one is chosen.
        get
        {
            DraftSelectCardInfo pair = new()
            {
                myCardId = 2101,
                opponentCardId = 2201,
                myCardLevel = 3,
                opponentCardLevel = 3,
            };
            return new()
            {
                cardList = [pair, pair],
                selectionSecond = 60,
                endTime = 60_000,
            };
        }
    }

    /// <summary>
    /// Looks the window up at each use, so it must be open by then. Otherwise the test ends with a
    /// null reference.
    /// </summary>
    private static GUIDraft Draft => MainSystem.GUIMgr.GetUI<GUIWindow_Draft>()!.GetUI<GUIDraft>()!;

    /// <summary>The mode sets the level of the Herald, which can differ from the player's own.</summary>
    [Fact]
    public void The_pages_of_offered_Heralds_show_the_level_of_the_mode()
    {
        DraftDemos.Heralds();
        Steps(Arrival);
        Tap("place/info");
        Assert.Equal(
            K.Utils.CardInfo.GetHrLevelText(GUIDraft.HeraldLevel),
            MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_HR>()!.GetUI<CardInfo_HR>()!.levelLabel!.text
        );
    }

    /// <summary>The server on the same computer sleeps, too. So the player has as much time left as before.</summary>
    [Fact]
    public void The_countdown_does_not_run_while_the_computer_sleeps()
    {
        DraftDemos.Heralds();
        Steps(Arrival);
        string before = Draft.Label_TimerRemain!.text;
        // no frame for 300 seconds, as if the computer had slept
        FrameLoop.GoOn(300);
        // The whole text is compared, so the gap may not cost even one displayed second.
        Assert.Equal(before, Draft.Label_TimerRemain.text);
    }

    /// <summary>
    /// When the time is up, the player gets the Herald that he has selected. So he must see after his return which one that is.
    /// </summary>
    [Fact]
    public void A_returning_player_sees_his_selected_Herald_and_can_change_him()
    {
        DraftDemos.Heralds();
        Steps(Arrival);
        string chosen = Draft.Phase1!.skillName!.text;
        // hrPick marks a Herald who is only selected, whereas the next test uses hrId for one who
        // is already chosen. The data must be in place before the window is set up again and the
        // offer begins.
        MainSystem.userData.ResumeDraftData = new() { draftInfos = [new() { uid = MainSystem.userId, hrPick = 1201 }, new() { uid = 8 }] };
        Draft.Initialize();
        Draft.ResumeDraft();
        Draft.BeginDraft(
            new()
            {
                hrList = [1101, 1201, 1301],
                selectionSecond = 30,
                endTime = 30_000,
            },
            entranceTime: 0
        );
        Steps(3);
        // The name must be the one shown before the return, and the confirm button must still be
        // usable, because a selection is not yet a final choice.
        Assert.Equal((chosen, false), (Draft.Phase1.skillName.text, Draft.Phase1.Btn_Confirm!.m_IsGray));
        Tap("place");
        Assert.NotEqual(chosen, Draft.Phase1.skillName.text);
    }

    /// <summary>The opponent's choice of a Herald and the offer of cards arrive while the game still announces the match.</summary>
    [Fact]
    public void A_player_who_returns_just_before_the_cards_are_offered_sees_them()
    {
        LobbyDemos.Lobby();
        Steps(Arrival);
        // The player already has Herald 1101, but the opponent has none yet, so his choice is
        // still to be announced.
        Hear(CmdNo.resumeDraft, new ResumeDraft { draftInfos = [new() { uid = MainSystem.userId, hrId = 1101 }, new() { uid = Other }] });
        Hear(
            CmdNo.draftHrList,
            new DraftHrList
            {
                hrList = [1101, 1201, 1301],
                selectionSecond = 30,
                endTime = 30_000,
            }
        );
        // After only 15 frames, the next two messages come in while the match is still being
        // announced. Neither may get lost: 300 frames later the cards must be there and open to
        // choice.
        Steps(Arrival / 4);
        Hear(
            CmdNo.draftHrChoiceAnnounce,
            new DraftHrChoiceAnnounce { choiceList = [new() { uid = MainSystem.userId, hrId = 1101 }, new() { uid = Other, hrId = 1401 }] }
        );
        Hear(CmdNo.draftCardList, Pairs);
        Steps(5 * Arrival);
        Assert.Equal((true, false), (Draft.Phase2!.Obj.Active, Draft.Phase2.Btn_LeftSelect!.m_IsGray));

        // Turns the record into JSON and hands it in as a received packet, so the test also covers
        // the way from the command number to the window.
        static void Hear(CmdNo number, Command record) =>
            MainSystem.NetClientForGame_.OnRecvPacket(TcpResult.OK, new RecvPacket(TcpResult.OK, (int)number, JsonFields.ToJson(record)));
    }

    /// <summary>The opponent has already chosen, so the next pairs arrive at once.</summary>
    [Fact]
    public void A_double_click_takes_one_pair_and_not_the_next_one_too()
    {
        DraftDemos.Pair();
        Steps(Arrival);
        Finger.Tap(Draft.Phase2!.Btn_LeftSelect!.Obj);
        Steps(3);
        Draft.OnRecvSelectSet(Pairs);
        // This tap comes three frames after the first one and meets the new pairs. If it counted,
        // the label would already be empty instead of showing one remaining choice.
        Finger.Tap(Draft.Phase2.Btn_LeftSelect.Obj);
        Steps(Arrival);
        Assert.Equal(StringTable.GetFormat("TXT_EVENT_SELECT_COUNT", 1), Draft.Phase2.Label_RemainSelectCardCount!.text);
        Finger.Tap(Draft.Phase2.Btn_LeftSelect.Obj);
        Steps(Arrival);
        Assert.Equal("", Draft.Phase2.Label_RemainSelectCardCount.text);
    }

    [Fact]
    public void A_touch_shows_the_page_of_each_card_that_is_not_face_down()
    {
        DraftDemos.Pair();
        Steps(Arrival);
        foreach (DraftDeck? deck in (DraftDeck?[])[Draft.Phase2!.leftDeck, Draft.Phase2.rightDeck])
        {
            Finger.Tap(deck!.cards[1]!.Obj);
            Steps(3);
            Assert.Equal(
                K.Utils.CardInfo.GetCardLevelTextWithOutLv(3, false),
                MainSystem.GUIMgr.GetUI<GUIWindow_Cardinfo_Simple>()!.GetUI<CardInfo_Simple>()!.page!.levelLabel!.text
            );
            MainSystem.GUIMgr.OnBack(false);
            Steps(30);
            // The last place holds a card that is face down, so this touch must open nothing and
            // leave the draft on top. The page of the other card had to be closed first, or it
            // would still be the top window.
            Finger.Tap(deck.cards[^1]!.Obj);
            Steps(3);
            Assert.True(MainSystem.GUIMgr.IsTopWindow<GUIWindow_Draft>());
        }
    }

    [Fact]
    public void Only_an_open_board_can_be_chosen_and_only_once()
    {
        DraftDemos.Boards();
        Steps(Arrival);
        PopupMapBaseBoxSlot[] boards = [.. Draft.Phase2!.mapGrid!.Obj.All<PopupMapBaseBoxSlot>()];
        Assert.Equal(enumCardColor.RED, Chosen());
        // White is not open, so the mark must stay on red, which is selected from the start.
        Touch(enumCardColor.WHITE);
        Assert.Equal(enumCardColor.RED, Chosen());
        Touch(enumCardColor.GREEN);
        Assert.Equal(enumCardColor.GREEN, Chosen());
        Finger.Tap(Draft.Phase2.Obj_SelecqtMapButton!.Obj);
        Steps(3);
        // The button has made the choice of green final. A touch on another board may not move the
        // mark any more, and the button must be gone.
        Touch(enumCardColor.BLUE);
        Assert.Equal((enumCardColor.GREEN, false), (Chosen(), Draft.Phase2.Obj_SelecqtMapButton.Obj.Active));

        // Single throws unless exactly one board carries the mark, so each call also checks that
        // the old mark was taken away.
        enumCardColor? Chosen() => boards.Single(static board => board.Obj_SelectMap!.OwnActive).MapData?.MAP_COLOR;

        void Touch(enumCardColor color)
        {
            Finger.Tap(boards.Single(board => board.MapData?.MAP_COLOR == color).Obj);
            Steps(3);
        }
    }
}
