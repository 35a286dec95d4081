/*
 * Keeps the player's team and card exchanges in step with the server. Replies that bring the
 * player's own team go through `TakeTeam`, which tells friends if the tag or name has changed.
 * Leaving or destroying a team clears it instead, so those replies call `TellFriends` themselves.
 * Many replies count some errors as success, and those whose data is valid only without an error
 * test `_error` in `process`. The card exchange replies update the stored exchange, and completing
 * one removes it.
 */
namespace K.HTTP;

public partial class TeamListResponse
{
    public override void process(string serverResponse)
    {
        // The time comes from `KServerTime`, not from a `_now` in the reply as in the shop and
        // pass replies.
        Player.Parse_ResponseChargedItem(chargedItems, KServerTime.GetTime(), false);
        TakeTeam(team);
        TeamHelper.UpdateTeamMissionData(teamMission);
    }
}

public partial class TeamCreateResponse
{
    /// <summary>
    /// Only a refused name has its own text here. `TeamNameChangeResponse` uses the same key.
    /// </summary>
    public override string ErrorMessageStringKey(string json) => _error == (int)Result.NAME_REFUSED ? "TEAM_CREATE_FAIL_NAME_BAD" : "";

    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        TakeTeam(team);
        Player.Parse_ResponseItem(items, true);
        CountLogins();
    }
}

public partial class TeamQuitResponse
{
    public override void process(string serverResponse)
    {
        // Logged first, while the player's data still holds the team that he leaves.
        MainSystem.LogManager.SendLog_LeaveTeam();
        Player.ClearTeamInfo();
        Player.UpdateTeamCoin(accumulateItems);
        Player.Parse_ResponseChargedItem(chargedItems, KServerTime.GetTime(), false);
        // `TakeTeam` is not involved here, so friends must be told explicitly, and only after the
        // team is cleared. Sent earlier, the update would still carry the old team.
        TellFriends();
        CountLogins();
    }
}

public partial class TeamDestroyResponse
{
    public override void process(string serverResponse)
    {
        // As when quitting, the log entry must come before `ClearTeamInfo`.
        MainSystem.LogManager.SendLog_BreakTeam();
        Player.ClearTeamInfo();
        Player.UpdateTeamCoin(accumulateItems);
        Player.Parse_ResponseChargedItem(chargedItems, KServerTime.GetTime(), false);
        TellFriends();
        CountLogins();
    }
}

public partial class TeamNoticeResponse
{
    /// <summary>The player may have lost the right to change the notice while he wrote it.</summary>
    public override bool IsSuccess() => _error is 0 or (int)Result.MEMBER_NOT_AUTHORIZED;

    public override void process(string serverResponse)
    {
        // The stored notice changes only if the server accepted it and the player is still in the
        // team with that tag. If he has moved from team AB to CD meanwhile, a notice for AB is
        // ignored.
        if (_error == 0 && Player.PlayerTeam is { } own && own.tag == tag)
            own.notice = notice;
    }
}

public partial class TeamJoinResponse
{
    public override bool IsSuccess() => _error is 0 or (int)Result.TEAM_JOIN_COOLDOWN;

    /// <summary>
    /// `NEED_REFRESH` means that the server doesn't accept the invitation, for example because another player has used it.
    /// </summary>
    public override bool CanTryAgain() => _error != (int)Result.NEED_REFRESH && base.CanTryAgain();

    public override string ErrorMessageStringKey(string json) => _error == (int)Result.NEED_REFRESH ? "FRIEND_MSG_LINK_INVALID" : "";

    public override void process(string serverResponse)
    {
        // `TEAM_JOIN_COOLDOWN` counts as success, so a reply without a team can get here. The
        // stored team then stays as it is.
        if (team != null)
        {
            TakeTeam(team);
            // Must follow `TakeTeam`, so that it applies to the members of the new team.
            Player.SetAllTeamMemberSeen();
        }
        CountLogins();
    }
}

public partial class TeamJoinRequestResponse
{
    public override bool IsSuccess() => _error is 0 or (int)Result.TEAM_JOIN_COOLDOWN;

    /// <summary>
    /// A request to join does not change the player's team, so there is no team to store.
    /// </summary>
    public override void process(string serverResponse) => CountLogins();
}

public partial class TeamInviteResponse
{
    public override void process(string serverResponse) => CountLogins();
}

public partial class TeamKickResponse
{
    public override bool IsSuccess() => IsTold((Result)_error);

    /// <summary>Success, or an error that the window itself explains to the player.</summary>
    internal static bool IsTold(Result error) =>
        error is Result.OK or Result.MEMBER_NOT_FOUND or Result.MEMBER_NOT_AUTHORIZED or Result.NO_FRIEND_ACCOUNT;

    public override void process(string serverResponse)
    {
        // `IsSuccess` lets three errors through for the window to explain. The team is not taken
        // from such a reply, but the login is still counted.
        if (_error == 0)
            TakeTeam(team);
        CountLogins();
    }
}

public partial class TeamPromoteResponse
{
    /// <summary>
    /// Shares its list of accepted errors with `TeamKickResponse`, so a change to `IsTold` affects
    /// both.
    /// </summary>
    public override bool IsSuccess() => TeamKickResponse.IsTold((Result)_error);

    public override void process(string serverResponse)
    {
        if (_error == 0)
            TakeTeam(team);
    }
}

public partial class TeamSettingReponse
{
    public override void process(string serverResponse) => TakeTeam(team);
}

public partial class RankerTeamListResponse
{
    public override void process(string serverResponse) => TakeTeam(team);
}

public partial class TeamInfoResponse
{
    public override bool IsSuccess() => _error is 0 or (int)Result.TEAM_WRONG_TAG;

    /// <summary>The player can look at any team, but only his own is stored.</summary>
    public override void process(string serverResponse)
    {
        // If the player has no team, or the reply has none, nothing is stored. A player in AB who
        // looks at CD keeps AB unchanged.
        if (Player.PlayerTeam is { } own && team?.tag == own.tag)
            TakeTeam(team);
    }
}

public partial class TeamJoinRequestAcceptResponse
{
    public override bool IsSuccess() => _error is 0 or (int)Result.TEAM_JOIN_CANCELED;

    public override void process(string serverResponse)
    {
        // A withdrawn request, `TEAM_JOIN_CANCELED`, counts as success but leaves the stored team
        // untouched.
        if (_error != 0)
            return;
        TakeTeam(team);
        Player.SetAllTeamMemberSeen();
    }
}

public partial class TeamCardExchangeResponse
{
    /// <summary>
    /// Never null: it starts empty, and `process` turns a null result into an empty list, so
    /// callers can loop over it without a check.
    /// </summary>
    public List<AccumulateItems> modifyAccumulateItems { get; private set; } = [];

    public override void process(string serverResponse)
    {
        // The user record tells when the next card request is allowed.
        Player.Parse_ResponseUser(user);
        modifyAccumulateItems = Player.UpdateAccumulateItemsWithReturn(accumulateItems) ?? [];
        Player.Parse_ResponseCardExchange(cardExchange);
        CountLogins();
    }
}

public partial class TeamCardExchangeCancelResponse
{
    public override bool IsSuccess() => _error is 0 or (int)Result.CANNOT_CANCEL_TRADE;

    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.Parse_ResponseCardExchange(cardExchange);
    }
}

public partial class TeamCardExchangeAcceptReseponse
{
    /// <summary>
    /// The three errors besides `OK` also count as success, and `process` doesn't tell them apart.
    /// A caller must read `_error` to know whether the trade went through.
    /// </summary>
    public override bool IsSuccess() =>
        (Result)_error is Result.OK or Result.DATABASE_ERROR or Result.EXPIRED_CARD_TRADE or Result.ALREADY_COMPLETE_TRADE;

    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        // Set after `base.process`, so that the base step can't overwrite it. Without a
        // `giveCard`, null is passed instead of a list that contains null.
        modifyCards = Player.Parse_ResponseCardWithReturn(giveCard == null ? null : [giveCard]);
        Player.Parse_ResponseChargedItem(chargedItems, KServerTime.GetTime(), false);
        Player.Parse_ResponseCardExchange(cardExchange);
    }
}

public partial class TeamCardExchangeCompleteResponse
{
    public List<Card>? modifyCard { get; private set; }

    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        modifyCard = Player.Parse_ResponseCardWithReturn(card == null ? null : [card]);
        Player.Parse_ResponseCard(card);
        // The exchange is over, so its stored record is removed, whereas cancelling stores the
        // record from the reply.
        Player.RemoveMyCardExchangeData();
    }
}

public partial class TeamCardExchangeInfoResponse
{
    public override void process(string serverResponse) => Player.Parse_ResponseCardExchange(cardExchanges);
}

public partial class TeamMyClearanceResponse
{
    public override void process(string serverResponse) => Player.UpdateMyTeamClearance(clearance);
}

public partial class TeamNameChangeResponse
{
    public override string ErrorMessageStringKey(string json) => _error == (int)Result.NAME_REFUSED ? "TEAM_CREATE_FAIL_NAME_BAD" : "";

    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        // A new name differs from the one stored before, so `TakeTeam` tells friends and the team
        // without a further call here.
        TakeTeam(team);
        Player.Parse_ResponseItem(items, true);
    }
}

public partial class TeamMissionRewardCheckResponse
{
    public override void process(string serverResponse)
    {
        TakeTeam(team);
        TeamHelper.UpdateTeamMissionData(teamMission);
    }
}

public partial class TeamCardShopTradeResponse
{
    /// <summary>
    /// A caller must read `_error` to tell a finished trade from `NEED_REFRESH`.
    /// </summary>
    public override bool IsSuccess() => _error is 0 or (int)Result.NEED_REFRESH;
}

public partial class TeamBuyPassRewardResponse
{
    /// <summary>
    /// Success here includes a missing member and a missing season, so it doesn't prove that the
    /// reward was bought.
    /// </summary>
    public override bool IsSuccess() => (Result)_error is Result.OK or Result.MEMBER_NOT_FOUND or Result.NO_SEASON;

    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.UpdateTeamLumenPass(lumenPassTeam);
    }
}
