using Gantry;
using K.HTTP;
using RuneClash.Ui;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>The profiles of players, without a server.</summary>
public sealed class ProfileTests : ScreenTest
{
    private const int Arrival = 40;

    private static bool IsOpen => MainSystem.GUIMgr.IsShow<GUIWindow_OutGameUserInfoPopup>();

    private static OutGameUserInfoUI_Popup View => OutGameUserInfoUI_Popup.View!;

    /// <summary>
    /// After a friendly match with a member of his team, a player can get to his profile before the lobby has opened. Notices are still
    /// held back then, but the popup for a new name must open.
    /// </summary>
    [Fact]
    public void A_player_can_change_his_name_before_he_has_been_in_the_lobby()
    {
        ProfileDemos.OwnProfile();
        Steps(Arrival);
        NoticeManager.Instance.Suspend();
        View.OnClick_Rename();
        Steps(10);
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupNickInput>());
    }

    /// <summary>
    /// Pictures of later season passes are hidden, unless the player has them. The passes are numbered anew each year, so a picture from
    /// last year can belong to a pass with a higher number than the present one.
    /// </summary>
    [Fact]
    public void Pictures_of_earlier_years_can_still_be_used()
    {
        const int Evergreen = 36;
        ProfileDemos.OwnProfile();
        Steps(Arrival);
        MainSystem.userData.PlayerIcons.Find(static icon => icon.id == Evergreen)!.state = 1;
        View.OnClick_PlayerIconChange();
        Steps(Arrival);
        Assert.StartsWith("Your pictures: 6 of", View.PlayerIcon!.Label_UnlockIconCount!.text, StringComparison.Ordinal);

        // the player gets another one in a page above
        SceneLobby.ShowEmoticonUI();
        Steps(Arrival);
        MainSystem.userData.PlayerIcons.Find(static icon => icon.state == 0)!.state = 1;
        MainSystem.GUIMgr.CloseUI<GUIWindow_EmoticonUI>();
        Steps(Arrival);
        Assert.StartsWith("Your pictures: 7 of", View.PlayerIcon.Label_UnlockIconCount.text, StringComparison.Ordinal);
    }

    [Fact]
    public void A_picture_that_the_present_season_pass_does_not_have_names_its_own()
    {
        ProfileDemos.OwnIcons();
        Steps(Arrival);
        MainSystem.userData.lumenPass.current.group_id = 2;
        View.PlayerIcon!.Begin();
        Steps(Arrival);
        Assert.Equal(("From the season pass 1.", "Hangs in the season pass."), (WayOf(8), WayOf(14)));

        static string WayOf(int picture) => Engine.FindAll<PlayerIconSlot>().First(slot => slot.Id == picture).Label_Condition!.text;
    }

    [Theory]
    [InlineData("toBasic")]
    [InlineData("toBattle")]
    [InlineData("toFriends")]
    public void New_pictures_count_as_seen_when_the_player_opens_another_page(string page)
    {
        ProfileDemos.OwnIcons();
        Steps(Arrival);
        Assert.True(MainSystem.userData.isNewOwnPlayerIcon);
        Tap(page);
        Assert.False(MainSystem.userData.isNewOwnPlayerIcon);
    }

    /// <summary>
    /// From the pictures, the back key leads to the profile. From a profile, it does the same as the button "previous": it leads to the
    /// profile or team that was open before. If there is none, it closes the window.
    /// </summary>
    [Fact]
    public void Going_back_from_another_profile_leads_to_the_players_own()
    {
        ProfileDemos.CopyingDeck();
        Steps(Arrival);
        Assert.Equal("Old Ashpan", TextOf("popup_UserInfoUI/name/nick"));
        View.OnClick_PlayerIconChange();
        Assert.False(View.Obj_IconGroup!.Active);

        Tap("previous");
        Steps(Arrival);
        Assert.True(IsOpen);
        Assert.Equal("Tinderbel", TextOf("popup_UserInfoUI/name/nick"));
        Assert.False(View.Btn_PreviousBack!.Active);
        Tap("change");
        Assert.True(View.Obj_IconGroup!.Active);

        View.onBack();
        Assert.True(View.BasicInfo!.Obj.Active);
        View.onBack();
        Steps(Arrival);
        Assert.False(IsOpen);
        Assert.Equal(0, View.CurrentDataCount);
        Assert.Empty(Complaints);
    }

    /// <summary>A player can get from another player's profile to his own through the window of a team.</summary>
    [Fact]
    public void Going_back_from_the_own_friends_leads_to_the_page_of_the_other_profile()
    {
        ProfileDemos.OtherProfile();
        Steps(Arrival);
        View.Begin(
            DemoPlayer.Profile(),
            OutGameUserInfoUI_Popup.UserInfoUIWindows.Friend,
            OutGameUserInfoUI_Popup.CheckReshowDelegate,
            OutGameUserInfoUI_Popup.GetStackDataCount
        );
        Assert.True(View.FriendInfo!.Obj.Active);
        View.onBack();
        Steps(Arrival);
        Assert.Equal((false, false, true), (View.IsOwn, View.FriendInfo.Obj.Active, View.BasicInfo!.Obj.Active));
    }

    /// <param name="besideTeam">Whether the window of a team is open above the profiles.</param>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void A_touch_beside_a_profile_closes_all_profiles(bool afterGoingBack, bool besideTeam)
    {
        ProfileDemos.CopyingDeck();
        Steps(Arrival);
        if (afterGoingBack)
        {
            Tap("previous");
            Steps(Arrival);
        }
        if (besideTeam)
        {
            MainSystem.GUIMgr.ShowUI<GUIWindow_TeamInfo>(static team => team.GetUI<GUITeam_Info>()!.Initialize(new(), false, true));
            Steps(Arrival);
        }
        GUIWindow window = besideTeam
            ? MainSystem.GUIMgr.GetUI<GUIWindow_TeamInfo>()!
            : MainSystem.GUIMgr.GetUI<GUIWindow_OutGameUserInfoPopup>()!;
        window.onClickUI(window.RootCollider);
        Steps(Arrival);
        Assert.False(IsOpen);
        Assert.Equal(0, View.CurrentDataCount);
    }

    /// <param name="lost">Number of cards in the deck that the player doesn't own, beginning with the Herald.</param>
    [Theory]
    [InlineData(0, 7, 7, "")]
    [InlineData(1, 7, 7, "Cards that you lack: 1")]
    [InlineData(3, 7, 7, "Cards that you lack: 3")]
    [InlineData(0, 6, 7, "This deck holds more or fewer cards than yours.")]
    [InlineData(0, 7, 6, "This deck holds more or fewer cards than yours.")]
    public void Only_a_complete_deck_of_owned_cards_can_be_copied(int lost, int filled, int places, string answer)
    {
        ProfileDemos.OtherProfile();
        Steps(Arrival);
        UserInfoResponse shown = View.CurrentData!.Data!;
        int[] cards = [shown.fdeck!.hrId, .. shown.fdeck.slots!.Select(static slot => slot.cardBaseId)];
        foreach (int card in cards.Take(lost))
            MainSystem.userData.GetCard(card)!.state = 0;
        shown.fdeck.slots = [.. shown.fdeck.slots!.Take(filled)];
        shown.fuser!.deckSlots = places;
        MainSystem.userData.decks = [.. MainSystem.userData.decks!.Take(1)];
        View.Begin();
        Assert.Equal(lost == 0, View.BasicInfo!.Btn_DeckCopy!.Active);
        Assert.Equal(lost, View.BasicInfo.Obj.All<CardUiSimple>().Count(static card => card.notHaveObj!.Active));

        View.BasicInfo.OnDeckCopy();
        Steps(5);
        Assert.Equal(answer == "", View.BasicInfo.deckCopySlotPage!.Active);
        Assert.True(answer == "" || Engine.FindAll<UILabel>().Any(label => label.text == answer));
    }

    /// <summary>The list leaves out 1101, a Herald with whom the player has never won, and 2101, which is no Herald.</summary>
    [Fact]
    public void Favourites_are_the_best_known_then_the_most_successful()
    {
        Card[] cards =
        [
            new() { cardBaseId = 1501, winCount = 3 },
            new() { cardBaseId = 1201, winCount = 3 },
            new() { cardBaseId = 1301, winCount = 9 },
            new()
            {
                cardBaseId = 1401,
                winCount = 1,
                masteryPoint = 150,
            },
            new() { cardBaseId = 1101, masteryPoint = 900 },
            new() { cardBaseId = 2101, winCount = 50 },
        ];
        DemoPlayer.SignIn();
        Assert.Equal(
            [1401, 1301, 1201, 1501],
            OutGameUserInfoUI_BattleInfo.GetFavoriteHrList(cards).Select(static card => card.cardBaseId)
        );
    }
}
