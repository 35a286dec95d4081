namespace K.Infra;

/// <summary>Whose battles are kept apart.</summary>
public enum CompanyCode
{
    VLGames = 101,
    VLOrvick = 201,
    VANTOR = 301,
    TEST = 401,
    VLOrvick_Share = 501,
}
