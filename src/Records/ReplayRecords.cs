/*
 * Carries recorded battles: the header shown in lists, the recording itself, and the requests to
 * list, search, download, share and like them. A player first gets ReplayHeader objects from a
 * list or search, then uses their numbers in the other requests. The recording arrives separately
 * in ReplayDownload, which adds the draft and the emoticons to K.Logic.ReplayBase.
 */
namespace K.HTTP;

public partial class ReplayHeader
{
    /// <summary>
    /// ReplayDownloadRequest takes this number, while the list, share and like requests take sn.
    /// Both are long, so the compiler doesn't notice when they are mixed up.
    /// </summary>
    public long gameId;
    public long owner;
    public int modeId;
    /// <summary>
    /// In milliseconds: 90000 is a minute and a half.
    /// </summary>
    public int playLengthMs;
    public int like;
    /// <summary>
    /// HasPlayer treats null like an empty list and answers false. Otherwise one player whose nick
    /// or teamName matches is enough; spaces around the words are cut off first, so " ab " searches
    /// for "ab".
    /// </summary>
    public K.NetworkPackets.PlayerList.Player[]? players;
    public long sn;
    public int gameResult;
    public int createTimestamp;
    public int shareExpireTimestamp;
    public ReplayVersion? version;
    public int friendly;

    /// <summary>Whether the name of one of the players, or of his team, contains this text.</summary>
    public bool HasPlayer(string words) =>
        Array.Exists(players ?? [], player => Spelling.Has(player.nick, words.Trim()) || Spelling.Has(player.teamName, words.Trim()));
}

public partial class ReplayVersion
{
    public string resRev = "";
    public string logicVer = "";
}

public partial class ReplayLike
{
    public long expireTimestamp;
    public long sn;
}

public partial class ReplayDownload : K.Logic.ReplayBase
{
    public int modeId;
    public ReplayDraftQueue[]? draftQueue;
    public K.NetworkPackets.EmoticonPacket[]? emoticonQueue;
}

public partial class ReplayDraftQueue
{
    public long uid;
    public long eventTimeMs;
    public long endTimeMs;
    public int _cmdno;
    /// <summary>
    /// The lists in this class are each null unless set, since one class serves for choosing a
    /// Herald, cards and a map. Check a list before reading it.
    /// </summary>
    public int[]? hrList;
    public int hrId;
    public K.NetworkPackets.DraftHRSelect[]? choiceList;
    public K.NetworkPackets.DraftSelectCardInfo[]? cardList;
    public int index;
    public int[]? mapList;
    public int mapId;
}

public partial class ReplayListRequest(long[]? sns = null) : Request(enumCmd.replaylist)
{
    public long[]? sns = sns;
}

public partial class ReplayListResponse : Response
{
    public ReplayHeader[]? replayHeaders;
}

/// <param name="companyCode">Decides which battles are searched, see <see cref="K.Infra.CompanyCode"/>.</param>
/// <param name="tag">A part of the name of a player or team. Empty for all battles.</param>
public partial class ReplaySearchRequest(K.Infra.CompanyCode companyCode = K.Infra.CompanyCode.VLOrvick, string tag = "")
    : Request(enumCmd.replaySearch)
{
    public K.Infra.CompanyCode companyCode = companyCode;
    public string tag = tag;
}

/// <summary>Contains the newest battle first.</summary>
public partial class ReplaySearchResponse : Response
{
    public ReplayHeader[]? replayHeaders;
}

public partial class ReplayDownloadRequest(long gameId = 0) : Request(enumCmd.replaydownload)
{
    public long gameId = gameId;
}

public partial class ReplayDownloadResponse : Response
{
    public ReplayDownload? replay;
    public bool isEditor;
}

public partial class ReplayEndRequest() : Request(enumCmd.replayEnd);

public partial class ReplayEndResponse : Response;

public partial class ReplayShareRequest(long sn = 0, int createTimestamp = 0) : Request(enumCmd.replayShare)
{
    public long sn = sn;
    /// <summary>
    /// An int like ReplayHeader.createTimestamp, so the value of the header can be passed on
    /// without a cast.
    /// </summary>
    public int createTimestamp = createTimestamp;
}

public partial class ReplayShareResponse : Response
{
    public ReplayHeader? replayHeader;
    public ChargedItems[]? chargedItems;
    public int isExistReplay;
}

public partial class ReplayLikeRequest(long sn = 0) : Request(enumCmd.replayLike)
{
    public long sn = sn;
}

public partial class ReplayLikeResponse : UserResponse
{
    public ReplayLike? replayLike;
    /// <summary>
    /// Stands beside replayLike, which holds only sn and expireTimestamp and not the count.
    /// </summary>
    public int likeCount;
    public Item[]? items;
    public ChargedItems[]? chargedItems;
}
