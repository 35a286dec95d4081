namespace K.HTTP;

/// <summary>Fields that all requests have.</summary>
public abstract partial class Request
{
    public string _command = "";
    public string _pid = "";
    public string _sid = "";
    public long _uid;
    public float _ckey;
    public int _version;
    public int _level;

    private readonly enumCmd commandEnum;

    protected Request(enumCmd command)
    {
        commandEnum = command;
        _command = command.ToCmd();
        Identify();
    }

    public enumCmd GetCommandEnum() => commandEnum;

    public int GetCommandEnumToInt() => (int)commandEnum;

    /// <summary>
    /// Fills in the ids of player and session, and the version of the game. Only the client implements this; the server leaves the fields
    /// as it has received them.
    /// </summary>
    partial void Identify();
}
