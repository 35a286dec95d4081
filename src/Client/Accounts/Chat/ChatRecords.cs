/*
 * Holds the values of received chat messages, one class for each kind of content.
 * ChatMsgCommander.Read picks the class by the command and fills it from the key=value pairs; a
 * missing number becomes 0 and most missing texts become "". If no class fits or a number is
 * invalid, Parse returns a bare ParseData, so receivers have to test the type and not only the
 * command.
 */
namespace RuneClash.Net;

/// <summary>A chat message that invites to a friendly match, or withdraws such an invitation.</summary>
public sealed class FriendlyMatchInfo(ChatMsgCommander.Cmd cmd, string name, long uId) : ChatMsgCommander.ParseData(cmd)
{
    /// <summary>
    /// Empty for both kinds of withdrawal, even if the text contains a name. Public and private
    /// invitations without a name don't get this far.
    /// </summary>
    public string name { get; } = name;
    public long uId { get; } = uId;

    /// <summary>For <see cref="FriendlyMatchManager"/>: server time at which the message was sent, or 0 if it has just arrived.</summary>
    public long timeStamp { get; set; }

    /// <summary>
    /// Read fills this and the next four values only for friendlyMatch_Team; for other commands
    /// they stay 0.
    /// </summary>
    public int rankId { get; init; }
    public int hrId { get; init; }
    public int hrSkinId { get; init; }
    public int playerIconId { get; init; }
    public int hrMasteryPoint { get; init; }
    /// <summary>
    /// FriendlyMatchManager shows the first invitation without this mark. It ignores a repeated
    /// invitation while one from the same sender is listed, so the mark survives the repeat.
    /// </summary>
    public bool m_ShowToast { get; set; }
}

public static partial class ChatMsgCommander
{
    /// <summary>A parsed chat message. Subclasses add the values of their commands.</summary>
    public class ParseData(Cmd cmd)
    {
        /// <summary>
        /// May be a number that the enum doesn't define, because Parse logs such a command but
        /// still passes it on.
        /// </summary>
        public Cmd cmd { get; } = cmd;

        /// <summary>User id of the only recipient, or 0 if the text is for everyone.</summary>
        public long whisperTargetUID { get; private set; }

        public void SetWhisperTargetUID(long uid) => whisperTargetUID = uid;

        /// <summary>
        /// With target 0 the result is true for any user; with target 42 only for user 42.
        /// </summary>
        public bool CanReceive(long targetuid) => whisperTargetUID == 0 || whisperTargetUID == targetuid;
    }

    public sealed class ParseDataTeamChatNotice(Cmd cmd, string msg) : ParseData(cmd)
    {
        /// <summary>
        /// Never empty when it comes from Read. It may still be encoded by QueryStringFormat, and
        /// ParsingChatMsg then turns it into readable text.
        /// </summary>
        public string msg { get; } = msg;
    }

    public sealed class ParseDataTeamChatNormal(Cmd cmd, string msg, string name, int rankId, int iconId, int emojiId) : ParseData(cmd)
    {
        public string msg { get; } = msg;
        public string name { get; } = name;
        public int rankId { get; } = rankId;
        public int iconId { get; } = iconId;
        /// <summary>
        /// Taken from the message itself: "emo=12" gives 12, while msg keeps the whole text. 0 if
        /// the message doesn't begin with that prefix.
        /// </summary>
        public int emojiId { get; } = emojiId;
    }

    public sealed class ParseDataTeamMessageChange(Cmd cmd) : ParseData(cmd);

    public sealed class ParseDataBanish(Cmd cmd, long banish_uid) : ParseData(cmd)
    {
        /// <summary>
        /// Read from the key "uid=", whose case differs from the "uId=" of other commands; the
        /// search is case-sensitive.
        /// </summary>
        public long banish_uid { get; } = banish_uid;
    }

    public sealed class ParseDataTeamCardExchange(Cmd cmd, long uid, string name, int playerIconId, int cardId, int amount, int rank)
        : ParseData(cmd)
    {
        public long uid { get; } = uid;
        public string name { get; } = name;
        public int playerIconId { get; } = playerIconId;
        public int cardId { get; } = cardId;
        public int amount { get; } = amount;
        public int rank { get; } = rank;
    }

    public sealed class ParseDataTeamCardExchangeCancel(Cmd cmd, long uid) : ParseData(cmd)
    {
        /// <summary>
        /// Never 0 when it comes from Read, which returns no object of this class without a user
        /// id.
        /// </summary>
        public long uid { get; } = uid;
    }

    public sealed class ParseDataTeamReplayShare(Cmd cmd, long uid, long sn, long expireTime) : ParseData(cmd)
    {
        public long uid { get; } = uid;
        public long sn { get; } = sn;
        public long expireTime { get; } = expireTime;
    }

    public sealed class ParseDataFriendUpdate(Cmd cmd) : ParseData(cmd)
    {
        public long uid { get; init; }
        public string nick { get; init; } = "";
        public int rankId { get; init; }
        public int lastHrId { get; init; }
        public int lastHrSkinId { get; init; }
        public int seasonPoint { get; init; }
        public int playerIconId { get; init; }
        public string teamTag { get; init; } = "";
        public string teamName { get; init; } = "";
    }

    public sealed class ParseDataObserverEnd(Cmd cmd, string msg) : ParseData(cmd)
    {
        public string msg { get; } = msg;
    }
}
