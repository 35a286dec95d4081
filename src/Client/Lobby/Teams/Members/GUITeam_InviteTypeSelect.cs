/*
 * Lets the player invite friends who have no team yet, singly, all at once or through a shared
 * link. Open shows the window and passes the team to Begin, which picks and sorts the friends
 * once, forgets earlier invitations and fills the list. A row only knows its friend and a
 * callback. Its click comes back to the private Invite, which asks the server, then records the
 * friend's uid and redraws the rows. Inviting all or sharing a link closes the window after the
 * reply.
 */
using K.HTTP;
using Orvick;

namespace RuneClash.Lobby;

public sealed class GUIWindow_TeamInviteTypeSelect() : PopupShell("ui/Team/GUITeam_Invite");

/// <summary>
/// Invites friends to the team: one, all, or anybody by a link. Invited friends find the team at the top of the team search.
/// </summary>
public sealed class GUITeam_InviteTypeSelect : OwnTeamWindow
{
    public UIReuseScrollView? m_ScrollView;
    public SceneObject? Obj_EmptyList;
    public SceneObject? Btn_InviteAll;

    /// <summary>
    /// Uids invited since Begin last ran. Fill reads it to choose between button and mark, because
    /// the Friend objects are not changed here. Opening the window again clears it, so a friend
    /// invited earlier gets his button back.
    /// </summary>
    private readonly HashSet<long> invited = [];
    private Friend[] friends = [];
    private Team team = new();

    public static void Open(Team team) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_TeamInviteTypeSelect>(window => window.GetUI<GUITeam_InviteTypeSelect>()?.Begin(team));

    /// <param name="then">Runs when the friend was invited and the player was told where his friend finds the team.</param>
    public static void Invite(Team team, Friend friend, Action? then = null) =>
        Server.Ask<TeamInviteResponse>(
            new TeamInviteRequest(team.tag, friend.uid),
            _ =>
            {
                MainSystem.ShowCenterToast(StringTable.Get("TXT_FRIEND_ INVITE_SUCCESS"));
                then?.Invoke();
            },
            Server.Stay
        );

    [TrellisEventHandler]
    public void OnClickInvite() =>
        Server.Ask<TeamInviteMassResponse>(
            new TeamInviteMassRequest(team.tag),
            _ =>
            {
                MainSystem.ShowCenterToast(StringTable.GetFormat("TXT_TEAM_INVITE_SEND", team.name));
                CloseWindow(true);
            },
            Server.Stay
        );

    [TrellisEventHandler]
    public void OnClickInviteLink() =>
        Server.Ask<TeamInviteLinkResponse>(
            new TeamInviteLinkRequest(team.tag),
            reply =>
            {
                NativePlugin.instance.ShareText(
                    StringTable.GetFormat("TEAM_INVITE_CODE", team.name),
                    ShareLink.TeamInvite(MainSystem.Manifest_.share_link, reply.tag, reply.token)
                );
                CloseWindow(true);
            },
            Server.Stay
        );

    private void Begin(Team team)
    {
        this.team = team;
        invited.Clear();
        // friends who already have a team can't join another one
        friends =
        [
            .. MainSystem
                .userData.friendTable.Values.Where(static friend => friend.teamTag.Length == 0)
                .OrderBy(static friend => friend.nick, StringComparer.CurrentCulture),
        ];
        Fill(GUIScrollViewScrollType.Top);
    }

    private void Fill(GUIScrollViewScrollType scroll)
    {
        Obj_EmptyList.Show(friends.Length == 0);
        Btn_InviteAll.Show(friends.Length > 0);
        m_ScrollView
            .OrNone()
            ?.Init(
                friends.Length,
                (item, index) =>
                {
                    // The callback reads the field when a row is drawn, so an index left from a
                    // longer list must not reach past the end.
                    if (index < friends.Length)
                        item.GetContent<GUITeam_InviteList>()?.SetFriend(friends[index], invited.Contains(friends[index].uid), Invite);
                },
                scrollType: scroll
            );
    }

    /// <summary>
    /// Nothing is marked until the server has answered. Stay then keeps the scroll position, so the
    /// player can go on with the next friend in a long list.
    /// </summary>
    private void Invite(Friend friend) =>
        Invite(
            team,
            friend,
            () =>
            {
                invited.Add(friend.uid);
                Fill(GUIScrollViewScrollType.Stay);
            }
        );
}

/// <summary>A friend who has no team yet.</summary>
public sealed class GUITeam_InviteList : cUIScrollListBase
{
    public UILabel? Label_Name;
    public UISprite? Spr_PlayerIcon;
    public UISprite? Spr_Tier;
    public SceneObject? Btn_Invite;
    public SceneObject? Obj_Invited;

    private Friend friend = new();
    private Action<Friend>? invite;

    /// <summary>
    /// Sets both the button and the mark on each call, since a reused row may still show the state
    /// of another friend.
    /// </summary>
    public void SetFriend(Friend friend, bool isInvited, Action<Friend> invite)
    {
        (this.friend, this.invite) = (friend, invite);
        Label_Name.Write(friend.nick);
        Pictures.ShowFace(Spr_PlayerIcon, friend.iconId);
        Pictures.ShowRank(Spr_Tier, friend.rank);
        Btn_Invite.Show(!isInvited);
        Obj_Invited.Show(isInvited);
    }

    [TrellisEventHandler]
    public void SetClickSlot() => invite?.Invoke(friend);
}
