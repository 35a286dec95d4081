using System.Globalization;
using K.HTTP;

namespace RuneClash.Net;

/// <summary>
/// Writes and parses the texts that game clients send each other through the chat server. A text is <c>cmd=</c> with the number of a
/// <see cref="Cmd"/>, followed by <c>&amp;key=value</c> pairs. Values are not escaped. So a message that a player types comes last, and
/// each <c>&amp;</c> in it is replaced. Names can't contain <c>&amp;</c>.
/// </summary>
public static partial class ChatMsgCommander
{
    private const char PairSeparator = '&';
    private const char ArgumentSeparator = '@';
    private const char AmpersandSubstitute = '＆';
    private const string CommandKey = "cmd=";
    private const string FormatKey = "strFormat=";

    /// <summary>
    /// Prefix of a chat line that shows an emoticon. Typed lines must not begin with it, because the player may not own that emoticon.
    /// </summary>
    internal const string EmoticonKey = "emo=";

    private const int MostArguments = 5;

    private static UserData Player => MainSystem.userData;

    public static string MsgOnline() => Write(Cmd.online);

    public static string MsgPlayingGame() => Write(Cmd.playing_game);

    /// <param name="msg">Made by <see cref="QueryStringFormat"/>, so that each member reads it in his own language.</param>
    public static string MsgTeamNotice(string msg) => Write(Cmd.team_notice, ("msg", msg));

    public static string MsgTeamChat(string typed) =>
        Write(
            Cmd.team_chat,
            ("name", Player.nick),
            ("rankId", Player.rankID),
            ("iconId", Player.PlayerIconId),
            ("msg", typed.Replace(PairSeparator, AmpersandSubstitute))
        );

    public static string MsgTeamMessageChange() => Write(Cmd.team_Message_Change);

    public static string MsgTeamFriendlyGameOverChat(string msg) => Write(Cmd.observerEnd, ("msg", msg));

    public static string MsgFriendlyMatchPrivate(long targetuid) =>
        Write(Cmd.friendlyMatch_private, ("name", Player.nick), ("uId", Player.userId), ("targetuid", targetuid));

    public static string MsgFriendlyMatchCancel(long targetuid) =>
        Write(Cmd.friendlyMatch_cancel, ("uId", Player.userId), ("targetuid", targetuid));

    public static string MsgFriendlyUpdate(
        long uid,
        string nick,
        int rankId,
        int lastHrId,
        int lastHrSkinId,
        int seasonPoint,
        int playerIconId,
        string teamTag,
        string teamName
    ) =>
        Write(
            Cmd.friendUpdate,
            ("uId", uid),
            ("name", nick),
            ("rank", rankId),
            ("lastHrId", lastHrId),
            ("lastHrSkinId", lastHrSkinId),
            ("seasonPoint", seasonPoint),
            ("playerIcon", playerIconId),
            ("teamTag", teamTag),
            ("teamName", teamName)
        );

    /// <param name="deckNo">The player's deck for this match.</param>
    /// <returns>An empty text if there is no such deck.</returns>
    public static string MsgFriendlyMatch_Team(int deckNo)
    {
        if (Player.GetSimpleDeckByDeckNo(deckNo) is not { } deck)
            return "";
        return Write(
            Cmd.friendlyMatch_Team,
            ("uId", Player.userId),
            ("name", Player.nick),
            ("rank", Player.rankID),
            ("hrId", deck.hrId),
            ("hrSkinId", Player.GetSkinId(deck.hrId)),
            ("playerIcon", Player.PlayerIconId),
            ("hrMasteryPoint", Player.GetHaveCard(deck.hrId)?.masteryPoint ?? 0)
        );
    }

    public static string MsgFriendlyMatch_TeamCancel(long userId) => Write(Cmd.friendlyMatch_TeamCancel, ("uId", userId));

    public static string MsgBanish(long targetuid) => Write(Cmd.banish, ("uid", targetuid));

    public static string MsgCardExchangeRequest(int cardId, int amount) =>
        Write(
            Cmd.cardExchange,
            ("uId", Player.userId),
            ("name", Player.nick),
            ("playerIcon", Player.PlayerIconId),
            ("cardId", cardId),
            ("amount", amount),
            ("rank", Player.rankID)
        );

    public static string MsgCardExchangeCancel(long uid) => Write(Cmd.cardExchangeCancel, ("uId", uid));

    public static string MsgReplayShare(long replaySn, long expireTimestamp) =>
        Write(Cmd.replayShare, ("uId", Player.userId), ("Sn", replaySn), ("ExpireTimestamp", expireTimestamp));

    /// <summary>
    /// Encodes the key of a text with one to five arguments, which may be keys themselves. <see cref="ParsingChatMsg"/> decodes it.
    /// </summary>
    public static string QueryStringFormat(string stringKey, params string[] args) =>
        FormatKey + stringKey + string.Concat(args.Select(static (arg, i) => $"{ArgumentSeparator}arg{i}={arg}"));

    /// <param name="key">Including its "=". The first occurrence counts, wherever it is in the text.</param>
    /// <returns>null if the text doesn't contain the key.</returns>
    public static string? QueryParam(string argsString, string key, char indicator)
    {
        int at = argsString.IndexOf(key, StringComparison.Ordinal);
        if (at < 0)
            return null;
        int end = argsString.IndexOf(indicator, at);
        return end < 0 ? argsString[(at + key.Length)..] : argsString[Math.Min(at + key.Length, end)..end];
    }

    /// <summary>Returns 0 if the text doesn't contain the key.</summary>
    /// <exception cref="FormatException">The value is not a number.</exception>
    /// <exception cref="OverflowException">The number is too large.</exception>
    public static int IntParser(string argsString, string key) => checked((int)LongParser(argsString, key));

    /// <inheritdoc cref="IntParser"/>
    public static long LongParser(string argsString, string key) =>
        QueryParam(argsString, key, PairSeparator) is { } value
            ? long.Parse(value, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture)
            : 0;

    public static int QueryParam_RankId(string argsString) => IntParser(argsString, "rankId=");

    public static int QueryParam_IconId(string argsString) => IntParser(argsString, "iconId=");

    public static int QueryParam_EmoticonId(string argsString) => IntParser(argsString, EmoticonKey);

    public static string? QueryParam_Msg(string argsString) => QueryParam(argsString, "msg=", PairSeparator);

    /// <returns>
    /// null for plain text. A bare <see cref="ParseData"/>, which only has the command, if the command has no subclass or its values can't
    /// be used.
    /// </returns>
    public static ParseData? Parse(string content)
    {
        string? command = QueryParam(content, CommandKey, PairSeparator);
        if (!int.TryParse(command, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number))
            return null;
        Cmd cmd = (Cmd)number;
        if (!Enum.IsDefined(cmd))
            Debug.LogErrorFormat("ChatMsgCommand parseFailed. content={0}", content);
        return Try(() => Read(cmd, content)) ?? new ParseData(cmd);
    }

    /// <returns>
    /// The text in the reader's language if <see cref="QueryStringFormat"/> encoded it with arguments, else <paramref name="msg"/> itself.
    /// </returns>
    public static string ParsingChatMsg(string msg)
    {
        if (QueryParam(msg, FormatKey, ArgumentSeparator) is not { Length: > 0 } key)
            return msg;
        List<string> args = [];
        for (int i = 0; i < MostArguments; i++)
        {
            if (QueryParam(msg, $"arg{i}=", ArgumentSeparator) is { Length: > 0 } arg)
                args.Add(StringTable.Get(arg));
        }
        return args.Count == 0 ? msg : StringTable.GetFormat(key, [.. args]);
    }

    /// <returns>
    /// The match server at which the sender of an invitation waits. null if the description is empty or contains an invalid number.
    /// </returns>
    public static TcpServer? ReadServer(string description) =>
        description.Length == 0
            ? null
            : Try(() =>
                new TcpServer
                {
                    port = IntParser(description, "port="),
                    host = QueryParam(description, "host=", PairSeparator) ?? "",
                    name = QueryParam(description, "name=", PairSeparator) ?? "",
                    region = QueryParam(description, "region=", PairSeparator) ?? "",
                    serverId = IntParser(description, "serverId="),
                }
            );

    private static ParseData? Read(Cmd cmd, string text)
    {
        string? msg = QueryParam_Msg(text);
        string? name = QueryParam(text, "name=", PairSeparator);
        // The text that a player typed may contain "uId=", too.
        long uid = cmd == Cmd.team_chat ? 0 : LongParser(text, "uId=");
        switch (cmd)
        {
            case Cmd.team_notice when msg is { Length: > 0 }:
                return new ParseDataTeamChatNotice(cmd, msg);
            case Cmd.team_chat when msg is { Length: > 0 }:
                return new ParseDataTeamChatNormal(
                    cmd,
                    msg,
                    name ?? "",
                    QueryParam_RankId(text),
                    QueryParam_IconId(text),
                    msg.StartsWith(EmoticonKey, StringComparison.Ordinal) ? QueryParam_EmoticonId(msg) : 0
                );
            case Cmd.team_Message_Change:
                return new ParseDataTeamMessageChange(cmd);
            case Cmd.friendlyMatch_public when name is { Length: > 0 }:
                return new FriendlyMatchInfo(cmd, name, uid);
            case Cmd.friendlyMatch_private when name is { Length: > 0 }:
            case Cmd.friendlyMatch_cancel:
                FriendlyMatchInfo whispered = new(cmd, cmd == Cmd.friendlyMatch_cancel ? "" : name ?? "", uid);
                whispered.SetWhisperTargetUID(LongParser(text, "targetuid="));
                return whispered;
            case Cmd.friendlyMatch_Team:
                return new FriendlyMatchInfo(cmd, name ?? "", uid)
                {
                    rankId = IntParser(text, "rank="),
                    hrId = IntParser(text, "hrId="),
                    hrSkinId = IntParser(text, "hrSkinId="),
                    playerIconId = IntParser(text, "playerIcon="),
                    hrMasteryPoint = IntParser(text, "hrMasteryPoint="),
                };
            case Cmd.friendlyMatch_TeamCancel:
                return new FriendlyMatchInfo(cmd, "", uid);
            case Cmd.cardExchange:
                return new ParseDataTeamCardExchange(
                    cmd,
                    uid,
                    name ?? "",
                    IntParser(text, "playerIcon="),
                    IntParser(text, "cardId="),
                    IntParser(text, "amount="),
                    IntParser(text, "rank=")
                );
            case Cmd.cardExchangeCancel when uid != 0:
                return new ParseDataTeamCardExchangeCancel(cmd, uid);
            case Cmd.replayShare:
                return new ParseDataTeamReplayShare(cmd, uid, LongParser(text, "Sn="), LongParser(text, "ExpireTimestamp="));
            case Cmd.friendUpdate:
                return new ParseDataFriendUpdate(cmd)
                {
                    uid = uid,
                    nick = name ?? "",
                    rankId = IntParser(text, "rank="),
                    lastHrId = IntParser(text, "lastHrId="),
                    lastHrSkinId = IntParser(text, "lastHrSkinId="),
                    seasonPoint = IntParser(text, "seasonPoint="),
                    playerIconId = IntParser(text, "playerIcon="),
                    teamTag = QueryParam(text, "teamTag=", PairSeparator) ?? "",
                    teamName = QueryParam(text, "teamName=", PairSeparator) ?? "",
                };
            case Cmd.observerEnd when msg is { Length: > 0 }:
                return new ParseDataObserverEnd(cmd, msg);
            case Cmd.banish:
                return new ParseDataBanish(cmd, LongParser(text, "uid="));
            default:
                return null;
        }
    }

    /// <returns>
    /// The result of <paramref name="read"/>, or null if a number in the text is invalid. The server doesn't check each number.
    /// </returns>
    private static T? Try<T>(Func<T?> read)
        where T : class
    {
        try
        {
            return read();
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            return null;
        }
    }

    private static string Write(Cmd cmd, params ReadOnlySpan<(string Key, object Value)> values)
    {
        System.Text.StringBuilder text = new(CommandKey);
        text.Append(CultureInfo.InvariantCulture, $"{(int)cmd}");
        foreach ((string key, object value) in values)
            text.Append(CultureInfo.InvariantCulture, $"{PairSeparator}{key}={value}");
        return text.ToString();
    }
}
