using System;
using Gantry;
using VelmoraS.Internal;

namespace RuneClash.Tests;

/// <summary>Two players of one house, one after the other at the same machine.</summary>
public sealed class FriendshipTests : ServerTest
{
    private readonly IOutside former = ClassLoader.Outside;

    /// <summary>The host sends what the page gives him; the guest copies it and comes back to his game.</summary>
    [Fact]
    public void An_invitation_travels_by_the_clipboard_and_makes_friends()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        long host = Player.userId;
        MainUI.Shown!.OnClick_Friend();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_OutGameUserInfoPopup>());
        Press<GUIWindow_OutGameUserInfoPopup, PopupFriend>(static page => page.ShareFriendCode());
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
        // whoever has written it is not asked himself
        ComeFromElsewhere();
        Steps(5);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());

        string message = Clipboard.Text;
        ClassLoader.Outside = new Sdk.HomePlatform();
        Orvick.VelmoraSDK.PlayerId = Guid.NewGuid().ToString("N");
        Clipboard.Text = "";
        MainSystem.Restart();
        GoToLobby();
        PutNewsAway();
        Clipboard.Text = $"Ada writes:\n{message}\nBye!";
        ComeFromElsewhere();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickOk());
        Until(() => Player.isExistFriend(host));
        Assert.True(Player.isNewFriend);

        // and once is enough
        ComeFromElsewhere();
        Steps(5);
        Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
    }

    protected override void Dispose(bool disposing)
    {
        ClassLoader.Outside = former;
        base.Dispose(disposing);
    }

    private static void ComeFromElsewhere()
    {
        Feed.Focus(false);
        Steps(1);
        Feed.Focus(true);
        Steps(1);
    }
}
