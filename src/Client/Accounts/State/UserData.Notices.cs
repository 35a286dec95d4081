using K.HTTP;

namespace RuneClash.Accounts;

// Notices from the server, and the player's mail.
public sealed partial class UserData
{
    public ServerNoticeInfo? serverNotice;
    public OrderedDictionary<long, Messages> m_messageDic = [];

    /// <summary>Numbers of the mails that came with the login or were announced since.</summary>
    private readonly HashSet<long> toldMail = [];

    /// <summary>The player has read one or more mails.</summary>
    public event Action? m_successMessageRead;

    public void SetServerNotice(bool exists, ServerNoticeInfo? notice)
    {
        if (!exists)
            serverNotice = null;
        else if (notice?.IsValid() == true)
            serverNotice = notice;
    }

    /// <returns>0 for no popup, 1 for a question with OK and cancel, 2 for a message.</returns>
    public int GetServerNoticePopupType(ServerNoticeEnum filter)
    {
        long now = KServerTime.GetTime();
        if (
            serverNotice is not { } notice
            || DB_OutGame.Instance.FindTPushData(notice.id)?.PUSH_TYPE != (int)filter
            || now < notice.startTimestamp
            || now >= notice.endTimestamp
        )
            return 0;
        if (filter == ServerNoticeEnum.Event)
            return 2;
        return
            notice.textGuideTimestamp - OutGameConfigration.configData.SERVER_CHECK_CONTENT_LIMIT <= now && now < notice.textGuideTimestamp
            ? 1
            : 0;
    }

    /// <summary>
    /// Shows <see cref="serverNotice"/> if it is of this kind and its time has come, and runs <paramref name="onOk"/> when the player has
    /// pressed OK. Otherwise runs <paramref name="onOk"/> at once. With the home server, <see cref="serverNotice"/> is always null.
    /// </summary>
    public void ShowServerNoticePopup(ServerNoticeEnum filter, Action? onOk)
    {
        switch (GetServerNoticePopupType(filter))
        {
            case 1:
                MainSystem.GUIMgr.ShowPopupOkCancel(serverNotice!.GetDesc(), onOk, null, StringTable.Get("TXT_NOTICE"));
                break;
            case 2:
                MainSystem.ShowPopupOk(serverNotice!.GetDesc(), onOk, StringTable.Get("TXT_NOTICE"));
                break;
            default:
                onOk?.Invoke();
                break;
        }
    }

    public void Parse_ResponseMessage(Messages[]? list) => Array.ForEach(list ?? [], Parse_ResponseMessage);

    public void Parse_ResponseMessage(Messages? message)
    {
        if (message != null)
            m_messageDic[message.sn] = message;
    }

    /// <summary>Takes new mail, which any reply can contain.</summary>
    public void TakeLetters(Messages[]? letters)
    {
        if (letters == null)
            return;
        Parse_ResponseMessage(letters);
        RefreshMainUIBadge();
        News.TellMail();
    }

    /// <returns>
    /// The mails of <paramref name="list"/> that did not come with the login and were not announced since. From now on they count as
    /// announced.
    /// </returns>
    public Messages[] TakeUntold(Messages[]? list) => [.. (list ?? []).Where(message => message != null && toldMail.Add(message.sn))];

    public void RemoveMessageSn(long sn) => m_messageDic.Remove(sn);

    public void RemoveMessageSns(long[]? sns) => Array.ForEach(sns ?? [], RemoveMessageSn);

    public void SuccessMessageRead() => m_successMessageRead?.Invoke();

    public List<Messages> GetMessageList() => [.. UsableMessages];

    public bool IsNewMessage() => UsableMessages.Any();

    public Messages? GetFirstSelectTicket() =>
        UsableMessages.FirstOrDefault(static message => message.rewardType == REWARD_TYPE.SELECT_TICKET);

    public bool IsExistSelectTicket() => GetFirstSelectTicket() != null;

    private IEnumerable<Messages> UsableMessages =>
        m_messageDic.Values.Where(static message => message.IsActive() && message.IsUseAbleCard());
}
