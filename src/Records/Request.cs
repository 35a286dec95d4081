namespace K.HTTP;

/// <summary>What every request carries.</summary>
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

    /// <summary>The client signs its requests here; the server reads them as they came.</summary>
    partial void Identify();
}
