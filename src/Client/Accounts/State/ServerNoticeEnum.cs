namespace RuneClash.Accounts;

/// <summary>Kinds of notices from the server: values of `PUSH_TYPE` in <c>t_push.csv</c>.</summary>
public enum ServerNoticeEnum
{
    Maintenance = 100,
    Event = 200,
}
