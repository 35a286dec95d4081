using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_TeamSharedReplayPopup() : PopupShell("ui/Team/GUITeam_SharedReplayPopup");

/// <summary>
/// Lists the replays that members of the team share, the last shared one first. Replays that are shared meanwhile appear at the top.
/// </summary>
public sealed class GUITeam_SharedReplayPopup : OwnTeamWindow
{
    public UIReuseScrollView? m_ScrollView;
    public SceneObject? Obj_EmptyList;

    private readonly List<TEAMCHAT> shares = [];

    private static TeamChatManager Chat => TeamChatManager.Instance;

    private static UserData User => MainSystem.userData;

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        Begin();
        Chat.AddRefreshUI(RecvChatData, enumChatContainer.Replay);
        Chat.AddHistoryRefreshUI(Begin, enumChatContainer.Replay);
    }

    public override void onClose()
    {
        Chat.RemoveRefreshUI(RecvChatData, enumChatContainer.Replay);
        Chat.RemoveHistoryRefreshUI(Begin, enumChatContainer.Replay);
        Chat.Send_ReadChatRoom(enumChatContainer.Replay);
        base.onClose();
    }

    private void Begin()
    {
        shares.Clear();
        shares.AddRange(Chat.GetAllTeamChatByContainerType(enumChatContainer.Replay));
        CheckReplayShare();
    }

    private void RecvChatData(TEAMCHAT entry)
    {
        if (entry.FilterType != TeamChatFilter.Replay)
            return;
        shares.Add(entry);
        CheckReplayShare();
    }

    /// <summary>
    /// Shows the replays. The chat entries contain the numbers of the replays, but not their headers. So this requests the headers that the
    /// game does not have yet.
    /// </summary>
    private void CheckReplayShare()
    {
        shares.RemoveAll(static share => share.expireTimeStamp < KServerTime.GetTime());
        long[] missing = [.. shares.Select(static share => share.replaySn).Where(static sn => User.FindSharedReplayBySn(sn) == null)];
        BeginScrollView();
        if (missing.Length == 0)
            return;
        MainSystem.HttpClient?.send<ReplayListResponse>(
            new ReplayListRequest(missing),
            _ =>
            {
                // Remove the requested replays that the server no longer has. Other missing ones may have a request of their own.
                shares.RemoveAll(share => missing.Contains(share.replaySn) && User.FindSharedReplayBySn(share.replaySn) == null);
                if (this.IsAlive())
                    BeginScrollView();
                return true;
            },
            static _ => { }
        );
    }

    private void BeginScrollView()
    {
        ReplayHeader[] shown =
        [
            .. shares
                .OrderByDescending(static share => share.TimeStamp)
                .Select(static share => User.FindSharedReplayBySn(share.replaySn))
                .OfType<ReplayHeader>(),
        ];
        Obj_EmptyList.Show(shares.Count == 0);
        if (m_ScrollView.IsAlive())
            m_ScrollView.Init(
                shown.Length,
                (item, index) =>
                    item.GetContent<ReplayListScrollItemRoot>()
                        ?.OnInit()
                        ?.SetReplayData(shown[index], true, shown[index].owner, m_ScrollView.panel)
            );
    }
}
