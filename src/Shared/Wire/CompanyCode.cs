namespace K.Infra;

/// <summary>The company whose battles a search for replays looks through.</summary>
public enum CompanyCode
{
    VLGames = 101,
    VLOrvick = 201,
    VANTOR = 301,
    TEST = 401,
    VLOrvick_Share = 501,
}
