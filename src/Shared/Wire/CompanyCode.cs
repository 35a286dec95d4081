namespace K.Infra;

/// <summary>
/// The company whose battles a search for replays covers. The home server has only battles of <see cref="VLOrvick"/>.
/// <see cref="VLOrvick_Share"/> finds only those battles that are shared with a team at present.
/// </summary>
public enum CompanyCode
{
    VLGames = 101,
    VLOrvick = 201,
    VANTOR = 301,
    TEST = 401,
    VLOrvick_Share = 501,
}
