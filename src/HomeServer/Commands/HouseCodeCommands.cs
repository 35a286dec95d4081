using K.HTTP;

namespace RuneClash.HomeServer;

[Commands]
public static class HouseCodeCommands
{
    public static Response Make(Call call, HouseCodeRequest request) => new HouseCodeResponse { code = call.Api.Codes.Make(call.Account.user.uid, call.Now), minutes = HouseCodes.Minutes };

    /// <summary>Whoever has the code may look whose it is before he decides.</summary>
    public static Response Use(Call call, HouseCodeUseRequest request)
    {
        long uid = call.Api.Codes.Find(request.code, request.deviceId, call.Now);
        if (uid == 0)
            return new HouseCodeUseResponse();
        if (request.deviceId.Length > 0)
        {
            Account account = call.Accounts.Change(uid)!;
            if (!AccountCommands.IsAt(account, request.deviceId))
                account.otherDevices.Add(request.deviceId);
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
