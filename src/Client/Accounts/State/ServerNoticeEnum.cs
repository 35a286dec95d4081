namespace RuneClash.Accounts;

public enum ServerNoticeEnum
{
    Maintenance = 100,
    Event = 200,
}
