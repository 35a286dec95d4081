using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Lets a player use his account on several installations of the game, see <see cref="HouseCodes"/>.</summary>
[Commands]
public static class HouseCodeCommands
{
    /// <summary>Number of further installations on which one account can be opened. A new one replaces the oldest.</summary>
    private const int MostDevices = 20;

    public static Response Make(Call call, HouseCodeRequest request) =>
        new HouseCodeResponse { code = call.Api.Codes.Make(call.Account.user.uid, call.Now), minutes = HouseCodes.Minutes };

    /// <summary>
    /// Opens an account by its code. Without a device id it only tells whose account it is, so that the player can decide whether to open
    /// it.
    /// </summary>
    public static Response Use(Call call, HouseCodeUseRequest request)
    {
        if (request.deviceId.Length > AccountCommands.LongestId)
            throw new Refusal(Result.CHANNEL_ACCOUNT_NOTFOUND);
        long uid = call.Api.Codes.Find(request.code, request.deviceId, call.Now);
        if (uid == 0)
            return new HouseCodeUseResponse();
        if (request.deviceId.Length > 0)
        {
            Account account = call.Accounts.Change(uid)!;
            if (!AccountCommands.IsAt(account, request.deviceId))
                account.otherDevices.Add(request.deviceId);
            if (account.otherDevices.Count > MostDevices)
                account.otherDevices.RemoveAt(0);
        }
        return new HouseCodeUseResponse { pid = call.Accounts.Find(uid)!.pid };
    }

    public static Response End(Call call, HouseCodeEndRequest request)
    {
        if (request.deviceId == call.Account.device)
            call.Account.otherDevices.Clear();
        else
            call.Account.otherDevices.Remove(request.deviceId);
        return new HouseCodeEndResponse();
    }
}
