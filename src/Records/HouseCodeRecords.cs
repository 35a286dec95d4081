namespace K.HTTP;

// One account on several installations of a house. Those who ask bear the key of their installation.

/// <summary>Wants a code that opens this account elsewhere.</summary>
public partial class HouseCodeRequest() : Request(enumCmd.houseCode);

public partial class HouseCodeResponse : Response
{
    public string code = "";

    /// <summary>So long it is good.</summary>
    public int minutes;
}

/// <summary>Whose account a code opens; with the key of the installation that shall play it from now on, it does.</summary>
public partial class HouseCodeUseRequest(string code = "", string deviceId = "") : Request(enumCmd.houseCodeUse)
{
    public string code = code;
    public string deviceId = deviceId;
}

public partial class HouseCodeUseResponse : Response
{
    /// <summary>None = nobody's.</summary>
    public string pid = "";
}

/// <summary>The account leaves this installation. Leaves the one on which it began, it leaves all others.</summary>
public partial class HouseCodeEndRequest(string deviceId = "") : Request(enumCmd.houseCodeEnd)
{
    public string deviceId = deviceId;
}

public partial class HouseCodeEndResponse : Response;
