/*
 * Lets several accounts play one after the other in the same process and connects them by an
 * invitation or by following. `BecomeSomebodyElse` changes the account and restarts the game. From
 * then on `Player` is the new one, so a test must note the `userId` of the former player
 * beforehand. `ComeFromElsewhere` imitates a switch to another program and back, after which the
 * game looks for an invitation in the clipboard.
 */
using Gantry;
using VelmoraS.Internal;

namespace RuneClash.Tests;

/// <summary>Several players use the same computer, one after the other.</summary>
public sealed class FriendshipTests : ServerTest
{
    /// <summary>
    /// `BecomeSomebodyElse` replaces this static object, so `Dispose` has to put it back for the
    /// next test.
    /// </summary>
    private readonly IOutside former = ClassLoader.Outside;

    /// <summary>
    /// The first player copies an invitation from the friends page. The second one has it in the clipboard when he returns to his game.
    /// </summary>
    [Fact]
    public void An_invitation_in_the_clipboard_makes_two_players_friends()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        long host = Player.userId;
        MainUI.Shown!.OnClick_Friend();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_OutGameUserInfoPopup>());
        Press<GUIWindow_OutGameUserInfoPopup, PopupFriend>(static page => page.ShareFriendCode());
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        // the player who has written the invitation isn't asked about it
        ComeFromElsewhere();
        // A question would need some frames to appear. Without them, the check below would pass
        // even if one was on its way.
        Steps(5);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());

        string message = Clipboard.Text;
        // The clipboard is emptied before the change of player, so that the question doesn't come
        // up during the sign-in. It returns within other text, where the game has to find it.
        Clipboard.Text = "";
        BecomeSomebodyElse();
        Clipboard.Text = $"Ada writes:\n{message}\nBye!";
        // during a search no question is shown, because the battle would close it
        MainUI.Shown!.OnClick_Battle();
        Until(static () => MainSystem.IsSearching);
        ComeFromElsewhere();
        Steps(5);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        // The end of the search is enough to bring up the question; the game needn't get the focus
        // again.
        MainUI.Shown.OnClick_MatchCancel();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickOk());
        Until(() => Player.isExistFriend(host));
        Assert.True(Player.isNewFriend);

        // the question comes only once
        ComeFromElsewhere();
        Steps(5);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());

        // an invitation is valid for one friend
        BecomeSomebodyElse();
        Clipboard.Text = message;
        // the replay of a draft leads to its battle, so the question waits until the player has left it
        MainSystem.GUIMgr.ShowUI<GUIWindow_Draft>();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_Draft>());
        ComeFromElsewhere();
        Steps(5);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        MainSystem.GUIMgr.CloseUI<GUIWindow_Draft>();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        // The question appears for a used invitation too. Only the answer reveals that it is no
        // longer valid.
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickOk());
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        Assert.Equal(
            StringTable.Get("FRIEND_MSG_LINK_INVALID"),
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()!.GetUI<PopupOk>()!.lb_msg!.text
        );
    }

    [Fact]
    public void A_player_can_be_followed_from_his_profile_and_unfollowed_again()
    {
        Begin();
        GoToLobby();
        long other = Player.userId;
        BecomeSomebodyElse();
        // The button exists in the player's own profile too, but is hidden, because he can't
        // follow himself.
        Assert.False(FollowButtonOf(Player.userId).Obj.Active);
        FollowButton button = FollowButtonOf(other);
        Assert.True(button.Obj.Active);
        button.OnClick();
        Until(() => Player.isExistFollow(other));
        Assert.False(button.Obj.Active);

        // The list of followed players is reached through the player's own profile, so the popup
        // changes back from the other one first.
        FollowButtonOf(Player.userId);
        Press<GUIWindow_OutGameUserInfoPopup, OutGameUserInfoUI_Popup>(static profile => profile.OnClick_Friend());
        Press<GUIWindow_OutGameUserInfoPopup, PopupFriend>(static page => page.OnFollowingTab());
        Until(static () => Engine.FindAll<FollowSlot>().Count > 0);
        // The account is new and follows one player, so the first slot is the right one.
        Engine.FindAll<FollowSlot>()[0].OnRemove();
        Until(static () => Engine.FindAll<FollowSlot>().Count == 0);
        Assert.False(Player.isExistFollow(other));
    }

    [Fact]
    public void A_player_who_follows_too_many_others_is_told_so()
    {
        Begin();
        GoToLobby();
        long other = Player.userId;
        BecomeSomebodyElse();
        // Brings the account to its limit on the server, so that the next attempt to follow
        // somebody is refused.
        Moments.ServerActions.Do("FollowMany", Player.userId);
        FollowButton button = FollowButtonOf(other);
        button.OnClick();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        Assert.Equal(StringTable.Get("FRIEND_FOLLOW_MAX"), MainSystem.GUIMgr.GetUI<GUIWindow_PopupOk>()!.GetUI<PopupOk>()!.lb_msg!.text);
        Press<GUIWindow_PopupOk, PopupOk>(static popup => popup.OnClickOk());
        // The button was used, but the refusal makes it available again, and the other player
        // isn't counted as followed.
        Until(() => button.Obj.Active);
        Assert.False(Player.isExistFollow(other));
    }

    private static FollowButton FollowButtonOf(long uid)
    {
        SceneLobby.ShowUserInfoUI(uid, OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);
        // The popup may still show the profile of an earlier call, so its being open isn't enough.
        // As long as any part is missing, the left side is null, which equals no id, and the wait
        // goes on.
        Until(() =>
            MainSystem.GUIMgr.GetUI<GUIWindow_OutGameUserInfoPopup>()?.GetUI<OutGameUserInfoUI_Popup>()?.CurrentData?.Data?.fuser?.uid
            == uid
        );
        // The argument includes hidden buttons, which the check of the player's own profile needs.
        return MainSystem.GUIMgr.GetUI<GUIWindow_OutGameUserInfoPopup>()!.Obj.All<FollowButton>(true)[0];
    }

    private static void BecomeSomebodyElse()
    {
        ClassLoader.Outside = new Sdk.HomePlatform();
        // A random id stands for a player whom the server doesn't know yet. It must be set before
        // the restart, because the sign-in after it uses the id.
        Orvick.VelmoraSDK.PlayerId = Guid.NewGuid().ToString("N");
        MainSystem.Restart();
        GoToLobby();
        PutNewsAway();
    }

    protected override void Dispose(bool disposing)
    {
        ClassLoader.Outside = former;
        base.Dispose(disposing);
    }

    /// <summary>
    /// Each change of focus gets a frame of its own, so that the game notices the loss before the
    /// return.
    /// </summary>
    private static void ComeFromElsewhere()
    {
        Feed.Focus(false);
        Steps(1);
        Feed.Focus(true);
        Steps(1);
    }
}
