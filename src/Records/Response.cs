namespace K.HTTP;

/// <summary>Fields that any reply can have.</summary>
public partial class Response
{
    public string _command = "";
    public int _error;
    public string _errormsg = "";
    public long _now;
    public TcpServer[]? matchingServers;
    public TcpServer[]? obServers;
    public TcpServer[]? pvpServers;
    public TcpServer[]? chatServers;
    public BlockInfo? blockInfo;

    /// <summary>Number of days in a row on which the player was active.</summary>
    public int _fq7;
    public User? user;
    public bool isExistedAlarm;
    public ServerNoticeInfo? maintenanceInfo;

    /// <summary>Mail that has arrived since the last reply, whatever the request was.</summary>
    public Messages[]? letters;
}
