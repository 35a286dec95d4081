namespace K.HTTP;

// Requests with which a player uses one account on several computers.

/// <summary>Asks for a code that opens this account on another computer.</summary>
public partial class HouseCodeRequest() : Request(enumCmd.houseCode);

public partial class HouseCodeResponse : Response
{
    public string code = "";

    /// <summary>Minutes for which the code can be used.</summary>
    public int minutes;
}

/// <summary>Asks to which account a code belongs. With a device id, that device can use the account from then on.</summary>
public partial class HouseCodeUseRequest(string code = "", string deviceId = "") : Request(enumCmd.houseCodeUse)
{
    public string code = code;
    public string deviceId = deviceId;
}

public partial class HouseCodeUseResponse : Response
{
    /// <summary>Player id of the account. Empty if the code is not valid.</summary>
    public string pid = "";
}

/// <summary>Ends the use of the account on this device. If the account was created on this device, ends it on all others instead.</summary>
public partial class HouseCodeEndRequest(string deviceId = "") : Request(enumCmd.houseCodeEnd)
{
    public string deviceId = deviceId;
}

public partial class HouseCodeEndResponse : Response;
