using System.Collections;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using RuneClash.Net;
using CmdNo = K.ChatPackets.CmdNo;

namespace RuneClash.Tests.Live;

/// <summary>
/// Starts a friendly match between two running games. <see cref="Invite"/> founds a team and invites the player who joins it. In the other
/// game, <see cref="Accept"/> joins this team and accepts the invitation.
/// </summary>
internal static class FriendlyMatch
{
    private const string TeamName = "Lanterns";

    /// <summary>Id of another team member who is online. 0 if there is none.</summary>
    private static long Member =>
        TcpUserInfoManager.Instance.UserTable.Values.FirstOrDefault(static who => who.uid != MainSystem.userId && who.IsOnline())?.uid ?? 0;

    public static IEnumerator Invite()
    {
        MainSystem.HttpClient!.send<TeamCreateResponse>(new TeamCreateRequest(TeamName, isPublic: true, country: "DE", sticker: 1));
        while (Member == 0)
            yield return null;
        long guest = Member;
        NetworkClientForMatch match = MainSystem.NetClientForMatch_;
        match.ConnectGameStart(
            GAME_TYPE.pvp,
            DB.Instance.ConfigData.GAME_MODE,
            deckNo: 0,
            () =>
                match.Connect(() =>
                {
                    match.RequestFriendly(guest, true);
                    TalkSystem.Instance.SendChatMsgToTeamAll(CmdNo.TEAM_CHAT, ChatMsgCommander.MsgFriendlyMatchPrivate(guest));
                })
        );
    }

    public static IEnumerator Accept()
    {
        while (!MainSystem.GUIMgr.IsShow<GUIWindow_PopupNickCreate>())
            yield return null;
        MainSystem.GUIMgr.CloseUI<GUIWindow_PopupNickCreate>();
        NoticeManager.Instance.RemoveAll();
        Team? team = null;
        while (team == null)
        {
            bool isAnswered = false;
            MainSystem.HttpClient!.send<TeamSearchResponse>(
                new TeamSearchRequest(TeamName),
                reply =>
                {
                    team = reply.teams?.FirstOrDefault();
                    return isAnswered = true;
                }
            );
            while (!isAnswered)
                yield return null;
        }
        MainSystem.HttpClient!.send<TeamJoinResponse>(new TeamJoinRequest(team.id, ""));
        while (MainSystem.Instance!.toast!.friendlyMatchToast is not { IsShowing: true })
            yield return null;
        MainSystem.Instance.toast.friendlyMatchToast.OnConfirmResponse();
    }
}
