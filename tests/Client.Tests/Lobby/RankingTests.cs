/*
 * Drives the ranking, the popup of the last season and the rewards for rank points through a
 * running client and checks what the player sees. The tests sign in with Begin and GoToLobby, open
 * a window, and then wait with Until for a condition or with Steps for a fixed time before they
 * read labels. Where the result depends on points, ReturnAfter first writes them into the stored
 * state; OpenRanking does this for two tests. GiveUpAfter breaks the server's address for the
 * tests about a lost connection and leaves it broken, so a test that needs the server again must
 * restore the address itself.
 */
using Gantry;
using K.HTTP;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>The ranking and the rewards for rank points, with the real server.</summary>
public sealed class RankingTests : ServerTest
{
    /// <summary>
    /// Passed to Steps after a window or list has opened. Until stops as soon as its condition
    /// holds, which can be before the contents have settled.
    /// </summary>
    private const int Arrival = 60;

    /// <summary>
    /// The stored state has 25 points now and 560 at best. Only the rewards at 10 and 20 can be
    /// taken, and then none may wait, so the present points count here and not the best ones.
    /// </summary>
    [Fact]
    public void Rewards_for_rank_points_are_taken_one_by_one_and_only_once()
    {
        Begin();
        GoToLobby();
        ReturnAfter(
            "UPDATE player SET state = json_set(state, '$.pvp.seasonPoint', 25, '$.pvp.seasonTopPoint', 560, '$.pvp.seasonTopRank', 5)"
        );
        PutNewsAway();
        MainUI.Shown!.OnClick_TierInfo();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_PopupRankPointReward>);
        Steps(Arrival);
        // the player's rank has fallen, but the window shows his best rank of the season
        Assert.Equal(
            StringTable.Get(K.Logic.DB.Instance.FindTierRankProperty(5)!.RANK_NAME),
            Assert.Single(Engine.FindAll<RankPointReward_LeftSlot>()).curRankSlot!.Label_RankName!.text
        );
        // a click on a later reward shows which one has to be taken first
        Engine.FindAll<RankPointReward_Slot>().Single(static slot => slot.rankPointLbl!.text == "20").OnClickSlotTooltip();
        // The click was on the reward at 20, but the button that must grow belongs to the one slot
        // that is waiting, the reward at 10.
        Until(static () => Assert.Single(Waiting()).rewardBtnObj!.Transform.LocalScale.X > 1);
        MainSystem.GUIMgr.OnBack(false);
        foreach (int taken in new[] { 10, 20 })
        {
            // Searched again in each round, because the next slot gets its button only when the
            // reward before it has been taken.
            RankPointReward_Slot waiting = Assert.Single(Waiting());
            waiting.OnClickRewardBtn();
            // No step runs between the two clicks, so the second arrives while the first is still
            // being handled. The reward must be given only once all the same.
            waiting.OnClickRewardBtn();
            Until(() => Player.PvpInfo!.lastRankPointReward == taken);
            // close the windows with the reward
            Until(() =>
            {
                // The condition itself presses back at each check. It may do so only while another
                // window is on top, or it would close the rewards too.
                if (!MainSystem.GUIMgr.IsTopWindow<GUIWindow_PopupRankPointReward>())
                    MainSystem.GUIMgr.OnBack(false);
                return waiting.completeStampObj!.Active;
            });
        }
        Assert.Empty(Waiting());

        static RankPointReward_Slot[] Waiting() =>
            [.. Engine.FindAll<RankPointReward_Slot>().Where(static slot => slot.rewardBtnObj is { Active: true })];
    }

    /// <summary>
    /// Otto has 5999 points from OpenRanking, which the row shows as "5,999". They must put him in
    /// first place.
    /// </summary>
    [Fact]
    public void The_ranking_leads_to_players_teams_and_Heralds()
    {
        OpenRanking();
        // The smallest negated height is the greatest height, so this is the top row on the
        // screen, in whatever order FindAll returns the rows.
        GUIRankUserRankSlot first = Engine.FindAll<GUIRankUserRankSlot>().MinBy(static row => -row.Transform.Position.Y)!;
        Assert.Equal(("Otto", "5,999", true), (first.Label_Name!.text, first.Label_Point!.text, first.Obj_MineBG!.Active));
        Assert.Equal("Place 1", TextOf("RankingSystemUI/own/place"));
        GUIRankInfo_Rank ranking = Engine.FindAll<GUIRankInfo_Rank>().Single();
        foreach (Action change in (Action[])[ranking.OnClick_Local, () => ranking.OnClick_All(false)])
        {
            change();
            // Checked before any step runs: the old list must vanish with the click itself, so
            // that it is never shown under the newly chosen tab.
            Assert.False(ranking.ScrollView_Rank!.Obj.Active);
            Until(() => ranking.ScrollView_Rank.Obj.Active);
        }
        foreach ((string tab, string shown) in new[] { ("toTeams", "teams"), ("toHeralds", "players"), ("toPlayers", "players") })
        {
            Tap($"RankingSystemUI/page/{tab}");
            // A list without entries shows "empty" instead of its view, so either one ends the
            // wait. Heralds and players share the page "players".
            Until(() => Find($"RankingSystemUI/page/{shown}/view").Active || Find("RankingSystemUI/page/empty").Active);
            Steps(Arrival);
        }
        // The shared page may still hold rows of the Heralds' list, so its view alone proves
        // nothing. While there are no rows, MinBy returns null and the wait goes on.
        Until(static () =>
            Engine.FindAll<GUIRankUserRankSlot>().MinBy(static row => -row.Transform.Position.Y)?.Label_Name?.text == "Otto"
        );
    }

    /// <summary>
    /// The player changes his name, his picture and his deck, founds a team and changes its sticker, all in windows above the ranking.
    /// </summary>
    [Fact]
    public void The_ranking_shows_what_the_player_has_changed_above_it()
    {
        OpenRanking();
        GUIRankUserRankSlot own = Engine.FindAll<GUIRankUserRankSlot>().Single(static row => row.Obj_MineBG!.Active);
        (string face, string herald) = (own.Spr_PlayerIcon!.spriteName, own.Spr_HrIcon!.spriteName);
        own.OnClick();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_OutGameUserInfoPopup>);
        // The picture must be one that the player owns but doesn't wear, or the comparison with
        // the old face fails below.
        int picture = Player.PlayerIcons.Find(static icon => icon.state == 1)!.id;
        MainSystem.HttpClient!.send<ChangePlayerIconResponse>(new ChangePlayerIconRequest(picture));
        MainSystem.HttpClient.send<NickChangeResponse>(new NickChangeRequest { nick = "Ottilie" });
        // Skips empty deck places and decks with the present Herald, because the row shows only
        // the Herald and his icon has to change.
        SimpleDeck other = Player.decks!.First(deck => deck != null && deck.hrId != Player.GetCurrentDeck()!.hrId)!;
        MainSystem.HttpClient.send<SaveDeckResponse>(new SaveDeckRequest(other.deckNo, other.hrId, 0, other.slots!, 0));
        // Waits for the results of all three requests before the profile is closed. Saving a deck
        // also makes it the current one.
        Until(() => (Player.PlayerIconId, Player.nick, Player.CurrentDeckIndex) == (picture, "Ottilie", other.deckNo));
        Press<GUIWindow_OutGameUserInfoPopup, OutGameUserInfoUI_Popup>(static profile => profile.OnBack());
        Steps(Arrival);
        // The row is looked up again, so the checks don't depend on the list keeping its old row
        // objects.
        own = Engine.FindAll<GUIRankUserRankSlot>().Single(static row => row.Obj_MineBG!.Active);
        Assert.Equal("Ottilie", own.Label_Name!.text);
        Assert.NotEqual(face, own.Spr_PlayerIcon!.spriteName);
        Assert.NotEqual(herald, own.Spr_HrIcon!.spriteName);

        Tap("RankingSystemUI/page/toTeams");
        // Nobody has founded a team yet. The list has to be seen empty first, so that the player's
        // team can only appear through the change above it.
        Until(static () => Find("RankingSystemUI/page/empty").Active);
        MainSystem.HttpClient.send<TeamCreateResponse>(new TeamCreateRequest("Lanterns", true, "DE", 0, 1, 0, false));
        Until(static () => Player.PlayerTeam != null);
        GUITeam.Open();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_Team>);
        // Closing the team window uncovers the ranking, which must then show the new team without
        // another tap on the tab.
        MainSystem.GUIMgr.CloseUI<GUIWindow_Team>();
        Until(static () => Find("RankingSystemUI/team/ourTeam").Active);

        GUIRankInfo_TeamInfo team = Engine.Find<GUIRankInfo_TeamInfo>()!;
        string sticker = team.Spr_Sticker!.spriteName;
        GUITeam_Info.Open(Player.PlayerTeamTag);
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_TeamInfo>);
        MainSystem.HttpClient.send<TeamSettingReponse>(new TeamSettingRequest(sticker: 3, isPublic: true, rankLimit: 0));
        Until(static () => Player.PlayerTeam!.sticker == 3);
        MainSystem.GUIMgr.CloseUI<GUIWindow_TeamInfo>();
        // The same object is read before and after, so the open page must renew its sticker in
        // place.
        Until(() => team.Spr_Sticker.spriteName != sticker);
    }

    /// <summary>The player loses the connection, opens another list and gives up.</summary>
    [Fact]
    public void A_player_who_gives_up_a_list_sees_the_last_one_again()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        GUIRankInfo.ServerDataRecvAndShowUI();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_RankInfo>);
        Steps(Arrival);
        // Kept because GiveUpAfter overwrites the address.
        string server = MainSystem.Manifest_.web_svr.url;
        string[] players = See();
        foreach (string tab in (string[])["toTeams", "toHeralds", "local"])
            GiveUp(() => Tap($"RankingSystemUI/page/{tab}"), players);

        // The list of Heralds must really load, to become the new list to which the player falls
        // back.
        MainSystem.Manifest_.web_svr.url = server;
        Tap("RankingSystemUI/page/toHeralds");
        Until(static () => Find("RankingSystemUI/page/players/view").Active || Find("RankingSystemUI/page/empty").Active);
        Steps(Arrival);
        string[] heralds = See();
        // If both lists looked alike, the comparisons below would prove nothing.
        Assert.NotEqual(players, heralds);
        GiveUp(static () => Engine.FindAll<GUIRank_HeraldItemSlot>().First(static slot => !slot.Obj_Select!.Active).OnClick(), heralds);
        GiveUp(static () => Tap("RankingSystemUI/page/toPlayers"), heralds);

        // Runs one failed attempt and compares everything visible with the state before it. The
        // question about the connection must not come back after the refusal. See leaves out the
        // label "time", whose text may change by itself.
        void GiveUp(Action open, string[] last)
        {
            GiveUpAfter(open);
            Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
            Assert.Equal(last, See());
        }

        // all visible texts, the chosen tabs and the chosen Herald
        static string[] See() =>
            [
                .. Find("RankingSystemUI")
                    .All<UILabel>()
                    .Where(static label => label.Obj.Name != "time")
                    .Select(static label => label.text),
                .. Find("RankingSystemUI").All<Toggle>().Where(static tab => tab.value).Select(static tab => tab.Obj.Name),
                .. Engine
                    .FindAll<GUIRank_HeraldItemSlot>()
                    .Where(static slot => slot.Obj_Select!.Active)
                    .Select(static slot => slot.Label_Name!.text),
            ];
    }

    /// <summary>
    /// A toggle moves with the tap, before the list has arrived. After the failure it must be back
    /// at the world list, which is still the one shown.
    /// </summary>
    [Fact]
    public void The_popup_of_the_last_season_keeps_the_tab_of_its_list_when_the_player_gives_up()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        MainSystem.GUIMgr.ShowUI<GUIWindow_RankSeasonPopup>();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_RankSeasonPopup>);
        // The first list must have arrived before the address is broken, or its own request could
        // fail instead of the one for the local list.
        Until(static () => !MainSystem.HttpClient!.HasRequestInQueue(K.HTTP.enumCmd.rankerList));
        Steps(Arrival);
        GUIRankLastSeasonPopup popup = Engine.FindAll<GUIRankLastSeasonPopup>().Single();
        GiveUpAfter(popup.OnLocalRank);
        Assert.Equal((true, false), (popup.Toggle_World!.value, popup.Toggle_Local!.value));
    }

    /// <summary>The connection is lost before the player opens something. He doesn't try again.</summary>
    private static void GiveUpAfter(Action open)
    {
        // This points to the own computer, at a port where normally nothing listens, so the
        // request fails quickly. The address stays like this afterwards.
        MainSystem.Manifest_.web_svr.url = "http://127.0.0.1:1/";
        open();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickCancel());
        Steps(Arrival);
    }

    /// <summary>Opens the ranking as a player who has fought enough battles for it.</summary>
    private void OpenRanking()
    {
        Begin();
        GoToLobby();
        // The player must have been in the lobby before, since an UPDATE changes only rows that
        // exist.
        ReturnAfter(
            "UPDATE player SET state = json_set(state, '$.user.nick', 'Otto', '$.pvp.seasonPoint', 5999, '$.pvp.seasonPlayCount', 50)"
        );
        GUIRankInfo.ServerDataRecvAndShowUI();
        Until(MainSystem.GUIMgr.IsShow<GUIWindow_RankInfo>);
        Steps(Arrival);
    }
}
