using K.NetworkPackets;

namespace K.HTTP;

public partial class ChannelAccountInfoResponse
{
    public override bool IsSuccess() => _error is 0 or (int)Result.CHANNEL_ACCOUNT_NOTFOUND;

    public override void process(string serverResponse) => KServerTime.SetServerTime(_now);
}

public partial class LoginResponse
{
    public Card? GetCard(int id) => Array.Find(cards ?? [], card => card != null && card.cardBaseId == id);

    /// <summary>
    /// Only takes the settings of the server, and prepares the replays. <see cref="UserData.ProcessLoginAsync"/> takes everything else,
    /// over several frames.
    /// </summary>
    public override void process(string serverResponse)
    {
        foreach (ReplayHeader? header in replayHeaders ?? [])
            header?.PostProcess();
        MainSystem.configByServer = config;
    }
}

public partial class FirstLoginResponse
{
    /// <summary>
    /// Does nothing. `SceneTitle` itself takes the user record and the session id from the reply. <see cref="UserData.ReloginAsync"/> loads
    /// everything else before the new player sees the lobby.
    /// </summary>
    public override void process(string serverResponse) { }
}

public partial class GetBundleVersionResponse
{
    public override void process(string serverResponse) => KServerTime.SetServerTime(_now);
}

public partial class NickChangeResponse
{
    /// <summary>Takes the name from the server, which may have trimmed it.</summary>
    public override void process(string serverResponse)
    {
        Player.nick = nick;
        TellFriends();
    }

    public override string ErrorMessageStringKey(string json) => "TXT_NICKNAME_FAIL_BADWORD";
}

public partial class ChangePlayerIconResponse
{
    public override void process(string serverResponse)
    {
        if (user != null)
            Player.Parse_PlayerIcon(user.iconId);
    }
}

public partial class UserInfoResponse
{
    /// <summary>An unknown user id is no error. <see cref="fuser"/> is null then.</summary>
    public override bool IsSuccess() => _error is 0 or (int)Result.NO_FRIEND_ACCOUNT;

    public int GetSkinId(int cardBaseId) =>
        FindCard(cardBaseId) is { skinId: > 0 } card ? card.skinId : Logic.DB.Instance.GetDefaultHrSkinId(cardBaseId);

    public override void process(string serverResponse)
    {
        // a Herald's level depends on the rank alone, whatever level the reply contains
        foreach (Card herald in (fcards ?? []).Where(static card => card != null && UserData.IsHRCard(card.cardBaseId)))
            herald.level = PlayerList.HeraldLevelOfRank(fpvp?.seasonRank ?? 1);
        foreach (SimpleDeckSlot slot in (fdeck?.slots ?? []).Where(static slot => slot != null))
        {
            if (FindCard(slot.cardBaseId) is { } card)
                slot.level = card.level;
        }
        fdeck?.PostProcess(fpvp?.seasonRank ?? 1);
    }

    private Card? FindCard(int id) => Array.Find(fcards ?? [], card => card != null && card.cardBaseId == id);
}
