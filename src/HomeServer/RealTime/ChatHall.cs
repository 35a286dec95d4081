using System.Globalization;
using System.Text;
using K.ChatPackets;
using K.Network;
using static RuneClash.Net.ChatMsgCommander;
using ChatFriend = K.ChatPackets.Friend;

namespace RuneClash.HomeServer;

/// <summary>
/// The chat server. It tells players which friends and team members are online or in a battle, and passes on messages. Clients write almost
/// all texts themselves, including match invitations and notices about the team. The server drops those that the sender has no right to
/// send.
/// </summary>
public sealed class ChatHall(AccountStore accounts, Func<long> now) : IRole
{
    /// <summary>Milliseconds between two pings.</summary>
    private const int PingEvery = 2500;

    /// <summary>Milliseconds of silence after which a connection is closed.</summary>
    private const int SilentFor = 15_000;

    /// <summary>Largest number of characters in a message.</summary>
    private const int LongestText = 2000;

    /// <summary>Largest number of characters in <see cref="TeamChat.matchingServerId"/>.</summary>
    private const int LongestPlace = 500;

    /// <summary>Largest number of bytes in the history that a client gets.</summary>
    private const int LongestHistory = 24_000;

    /// <summary>
    /// Time after leaving a team in which the player's client may still send some messages to it, see <see cref="TeamJustLeft"/>.
    /// </summary>
    private const int GraceSeconds = 60;

    /// <summary>Number of messages that one player may send to his team within <see cref="MostLinesWithin"/> seconds.</summary>
    private const int MostLines = 40;
    private const int MostLinesWithin = 10;

    /// <summary>
    /// Number of records of any kind that one player may send within <see cref="MostRecordsWithin"/> seconds. An unmodified client sends
    /// fewer.
    /// </summary>
    private const int MostRecords = 200;
    private const int MostRecordsWithin = 10;

    /// <summary>
    /// The client limits how many messages a player can type within some seconds. The server checks the same number over a time that is
    /// this many seconds shorter. Otherwise it could drop allowed messages, because messages can arrive closer together than they were
    /// sent.
    /// </summary>
    private const int Leeway = 2;

    private readonly Dictionary<long, Line> lines = [];
    private readonly Dictionary<long, UserIngameStatus> playing = [];

    /// <summary>When each player has disconnected, in seconds since 1970.</summary>
    private readonly Dictionary<long, long> gone = [];
    private readonly RateLimit recordLimit = new(MostRecords, MostRecordsWithin);
    private readonly RateLimit messageLimit = new(MostLines, MostLinesWithin);
    private readonly RateLimit typedMessageLimit = new(
        Limits.TEAM_CHAT_USE_LIMIT == 0 ? int.MaxValue : Limits.TEAM_CHAT_USE_LIMIT,
        Limits.TEAM_CHAT_USE_CHECK_TIME - Leeway
    );
    private long lastPing;

    private static GameConfigData Limits => DB.Instance.ConfigData;

    public int Count => lines.Count;

    public bool IsThere(long uid) => lines.ContainsKey(uid);

    public long[] AllBut(long uid)
    {
        lock (accounts.Turn)
            return [.. lines.Keys.Where(there => there != uid)];
    }

    public void Hear(Line line, int command, string json)
    {
        lock (accounts.Turn)
        {
            if (line.Uid != 0 && !recordLimit.Allow(line.Uid, now()))
            {
                line.Close();
                return;
            }
            accounts.Do(() =>
            {
                if (command == (int)CmdNo.LOGIN)
                    Enter(line, JsonFields.FromJson<Login>(json) ?? new());
                else if (accounts.Find(line.Uid) is { } speaker)
                    Hear(speaker, (CmdNo)command, json);
                else
                    line.Close();
                return true;
            });
        }
    }

    public void Left(Line line)
    {
        lock (accounts.Turn)
        {
            if (!lines.TryGetValue(line.Uid, out Line? current) || current != line)
                return;
            lines.Remove(line.Uid);
            gone[line.Uid] = now();
            if (accounts.Find(line.Uid) is { } account)
                TellPresence(account);
        }
    }

    /// <summary>Sends pings, and closes connections that no longer answer.</summary>
    /// <returns>Milliseconds until the next call is due. Earlier calls do nothing, so they don't delay the pings.</returns>
    public int Tick()
    {
        long tick = Environment.TickCount64;
        long pause = PingEvery - (tick - lastPing);
        if (pause > 0)
            return (int)pause;
        lastPing = tick;
        lock (accounts.Turn)
        {
            foreach (Line line in lines.Values.ToArray())
            {
                if (tick - line.LastHeard > SilentFor)
                    line.Close();
                else
                    line.Send(new Ping());
            }
        }
        return PingEvery;
    }

    /// <summary>Stores that a player's battle has begun or ended, and tells his friends and his team.</summary>
    public void Play(long uid, UserIngameStatus status)
    {
        lock (accounts.Turn)
        {
            playing[uid] = status;
            if (accounts.Find(uid) is { } account)
                TellPresence(account);
        }
    }

    /// <summary>Tells the members of a team that a player has joined, and sends him their status and the last messages.</summary>
    public void Joined(TeamState team, long uid) =>
        accounts.Then(() =>
        {
            ChatFriend who = PresenceOf(uid);
            Send(
                Members(team),
                new MemberAdd
                {
                    uid = uid,
                    online = who.online,
                    signout = who.signout,
                    ingame = who.ingame,
                }
            );
            if (accounts.Find(uid) is { } guest)
                Send([uid], StatusFor(guest, team));
            Send([uid], HistoryOf(team, uid));
            Send(Members(team).Where(member => member != uid), new Command { _cmdno = (int)CmdNo.NEED_TEAM_MEMBER_UPDATE });
        });

    public void Left(TeamState team, long uid, bool isExpelled)
    {
        WithdrawOffer(team, uid);
        accounts.Then(() =>
        {
            Send(isExpelled ? Members(team).Append(uid) : Members(team), new MemberDelete { uid = uid });
            Send(Members(team), new Command { _cmdno = (int)CmdNo.NEED_TEAM_MEMBER_UPDATE });
        });
    }

    /// <summary>Tells the clients of all members that the team has changed. Windows that show it load it again.</summary>
    public void Changed(TeamState team) =>
        accounts.Then(() => Send(Members(team), new Command { _cmdno = (int)CmdNo.NEED_TEAM_MEMBER_UPDATE }));

    public void Befriended(long uid, long other) =>
        accounts.Then(() =>
        {
            ChatFriend who = PresenceOf(uid);
            Send(
                [other],
                new FriendAddNotify
                {
                    uid = uid,
                    online = who.online,
                    signout = who.signout,
                    ingame = who.ingame,
                }
            );
        });

    public void Unfriended(long uid, long other) => accounts.Then(() => Send([other], new FriendDeleteNotify { uid = uid }));

    /// <summary>
    /// Posts the message about the end of a friendly match in the player's team. His client wrote the text before the battle began.
    /// </summary>
    public void Say(Account speaker, string content)
    {
        if (TeamOf(speaker) is { } team && content.Length <= LongestText && KindOf(content) == Cmd.observerEnd)
            Say(speaker, team, CmdNo.TEAM_CHAT, content, "");
    }

    /// <summary>Withdraws the player's invitation to a friendly match, because he doesn't wait for an opponent any more.</summary>
    public void WithdrawOffer(long uid)
    {
        lock (accounts.Turn)
        {
            if (accounts.Find(uid) is { } host && TeamOf(host) is { } team)
                accounts.Do(() =>
                {
                    WithdrawOffer(team, uid);
                    return true;
                });
        }
    }

    private void WithdrawOffer(TeamState team, long uid)
    {
        if (
            accounts.Find(uid) is { } host
            && Array.Exists(accounts.Talks.Of(team.id).Last(TalkRoom.Matches, int.MaxValue), entry => entry.uid == uid)
        )
            Say(
                host,
                team,
                CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH,
                string.Create(CultureInfo.InvariantCulture, $"cmd={(int)Cmd.friendlyMatch_TeamCancel}&uId={uid}"),
                matchingServerId: ""
            );
    }

    private static IEnumerable<long> Members(TeamState team) => team.team.members.Select(static member => member.uid).ToArray();

    /// <summary>Returns what follows the first occurrence of the key, up to `&amp;` or the given character.</summary>
    private static string ValueOf(string content, string key, char sign = '&')
    {
        int start = content.IndexOf(key, StringComparison.Ordinal);
        if (start < 0)
            return "";
        ReadOnlySpan<char> value = content.AsSpan(start + key.Length);
        int length = value.IndexOfAny(sign, '&');
        return (length < 0 ? value : value[..length]).ToString();
    }

    /// <summary>The kind of a message is a number in its text. Clients treat a text without one as an ordinary message.</summary>
    private static Cmd KindOf(string content) =>
        int.TryParse(ValueOf(content, "cmd="), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int kind) ? (Cmd)kind : 0;

    private static long NumberIn(string content, string key) =>
        long.TryParse(ValueOf(content, key), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out long number) ? number : 0;

    private static TalkRoom RoomOf(CmdNo command) =>
        command switch
        {
            CmdNo.CHATMSG_TEAM_CHAT_REPLAY or CmdNo.CHATMSG_TEAM_CHAT_READ_REPLAY => TalkRoom.Replays,
            CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH => TalkRoom.Matches,
            CmdNo.CHATMSG_TEAM_CHAT_CARDEXCHANGE or CmdNo.CHATMSG_TEAM_CHAT_READ_CARDEXCHANGE => TalkRoom.Exchanges,
            _ => TalkRoom.Chat,
        };

    private void Enter(Line line, Login login)
    {
        if (!line.Prove(login.uid, login.sid) || accounts.Find(login.uid) is not { } account)
        {
            line.Send(new Command { _cmdno = (int)CmdNo.ERROR, _retcode = (int)TcpResult.CHATERR_NO_SESSION });
            line.Close();
            return;
        }
        if (lines.TryGetValue(line.Uid, out Line? older) && older != line)
            older.Close();
        lines[line.Uid] = line;
        TeamState? team = TeamOf(account);
        line.Send(StatusFor(account, team));
        if (team != null)
            line.Send(HistoryOf(team, line.Uid));
        TellPresence(account);
    }

    /// <summary>
    /// Status of the player's friends and team members, himself included. His own battle is left out, because his client is not told of its
    /// end and would keep offering to watch it.
    /// </summary>
    private StatusList StatusFor(Account account, TeamState? team) =>
        new()
        {
            friends = [.. account.friends.Select(uid => PresenceOf(uid))],
            members = team == null ? [] : [.. Members(team).Select(uid => PresenceOf(uid, uid != account.user.uid))],
        };

    private void Hear(Account speaker, CmdNo command, string json)
    {
        long uid = speaker.user.uid;
        TeamState? own = TeamOf(speaker);
        switch (command)
        {
            case CmdNo.FRIEND_ADD when JsonFields.FromJson<FriendAdd>(json) is { } asked && speaker.friends.Contains(asked.uid):
                ChatFriend friend = PresenceOf(asked.uid);
                Send(
                    [uid],
                    new FriendAddNotify
                    {
                        uid = friend.uid,
                        online = friend.online,
                        signout = friend.signout,
                        ingame = friend.ingame,
                    }
                );
                break;
            case CmdNo.FRIEND_DELETE when JsonFields.FromJson<FriendDelete>(json) is { } ended:
                // clients answer `FriendDeleteNotify` with `FRIEND_DELETE`, so the notice is sent only if the two were still friends
                if (SocialCommands.EndFriendship(accounts, uid, ended.uid))
                    Unfriended(uid, ended.uid);
                break;
            case CmdNo.FRIEND_CHAT
                when JsonFields.FromJson<FriendChat>(json) is { } said
                    && said.content.Length <= LongestText
                    && speaker.friends.Contains(said.uid):
                Send(
                    [said.uid],
                    new FriendChat
                    {
                        uid = uid,
                        content = said.content,
                        timestamp = now(),
                    }
                );
                break;
            case CmdNo.TEAM_CHAT
            or CmdNo.CHATMSG_TEAM_CHAT_REPLAY
            or CmdNo.CHATMSG_TEAM_CHAT_FRIENDLYMATCH
            or CmdNo.CHATMSG_TEAM_CHAT_CARDEXCHANGE
                when JsonFields.FromJson<TeamChat>(json) is { matchingServerId.Length: <= LongestPlace } said:
                if ((own ?? TeamJustLeft(speaker, said.content)) is { } team && IsHonest(speaker, team, said.content))
                    Say(speaker, team, command, said.content, said.matchingServerId);
                break;
            case CmdNo.TEAM_JOIN
                when JsonFields.FromJson<TeamJoin>(json) is { } joined
                    && own?.id == joined.teamId
                    && IsHonest(speaker, own, joined.content):
                Say(speaker, own, CmdNo.TEAM_CHAT, joined.content, "");
                break;
            case CmdNo.TEAM_CHAT_READ or CmdNo.CHATMSG_TEAM_CHAT_READ_REPLAY or CmdNo.CHATMSG_TEAM_CHAT_READ_CARDEXCHANGE when own != null:
                // Clients count messages before this time as read. The player has also read those of the current second.
                accounts.Talks.Mark(own.id, uid, RoomOf(command), now() + 1);
                break;
            case CmdNo.BROADCAST
                when JsonFields.FromJson<Broadcast>(json) is { } told
                    && KindOf(told.content) == Cmd.friendUpdate
                    && NumberIn(told.content, "uId=") == uid
                    && ValueOf(told.content, "name=") == speaker.user.nick
                    && told.content.Length <= LongestText:
                Send(
                    Acquaintances(speaker),
                    new Broadcast
                    {
                        uid = uid,
                        content = told.content,
                        timestamp = now(),
                    }
                );
                break;
            case CmdNo.NEED_TEAM_MEMBER_UPDATE when own != null && messageLimit.Allow(uid, now()):
                Changed(own);
                break;
            case CmdNo.TEAM_CHAT_REPORT when JsonFields.FromJson<TeamChatReport>(json) is { } report:
                Console.WriteLine($"Player {uid} reports what player {report.reportUid} wrote at {report.reportTimestamp}.");
                break;
        }
    }

    /// <summary>
    /// Whether the player may send this message. It must not offer a match, ask for a card or share a replay in another player's name.
    /// </summary>
    private bool IsHonest(Account speaker, TeamState team, string content)
    {
        long named = NumberIn(content, "uId=");
        Cmd kind = KindOf(content);
        // the part of a typed message or notice that clients show
        string shown = ValueOf(content, "msg=");
        if (content.Length is 0 or > LongestText || !messageLimit.Allow(speaker.user.uid, now()))
            return false;
        return kind switch
        {
            // clients treat a text without a kind like a typed message
            0 or Cmd.team_chat => OwnsEmoticon(speaker, shown) && typedMessageLimit.Allow(speaker.user.uid, now()),
            Cmd.team_notice => TeamNotices.IsTrue(
                accounts,
                speaker,
                team,
                ValueOf(shown, "strFormat=", '@'),
                ValueOf(shown, "arg0=", '@'),
                ValueOf(shown, "arg1=", '@')
            ),
            Cmd.team_Message_Change => team.IsGrade(speaker.user.uid, TeamCalls.Master, TeamCalls.SubMaster),
            Cmd.observerEnd => false,
            // clients show the name that is in the text
            Cmd.friendlyMatch_public or Cmd.friendlyMatch_private => named == speaker.user.uid
                && ValueOf(content, "name=") == speaker.user.nick,
            // Clients send `friendlyMatch_TeamCancel` also for another member, when they accept his invitation or remove him from the team.
            // These messages are not needed, because the server withdraws such invitations itself.
            Cmd.friendlyMatch_Team or Cmd.friendlyMatch_TeamCancel or Cmd.friendlyMatch_cancel => named == speaker.user.uid,
            Cmd.replayShare => named == speaker.user.uid && !IsSeen(team, ReplayIn(content)),
            Cmd.cardExchange => named == speaker.user.uid
                && team.exchanges.Exists(exchange => exchange.uid == named && exchange.receiveCardId == NumberIn(content, "cardId=")),
            // another member's request can be cancelled only when it is no longer open, for example because the card was given
            Cmd.cardExchangeCancel => named == speaker.user.uid
                || !team.exchanges.Exists(exchange => exchange.uid == named && exchange.state == K.HTTP.CardExchangeState.PROCEED_EXCHANGE),
            _ => true,
        };
    }

    /// <summary>False if the message is an emoticon that the player doesn't have.</summary>
    private static bool OwnsEmoticon(Account speaker, string shown) =>
        !shown.StartsWith("emo=", StringComparison.Ordinal) || speaker.emoticons.Exists(own => own.emoticonId == NumberIn(shown, "emo="));

    /// <summary>
    /// Whether the replay of a friendly match was shared before. The clients of both players share it, so the second message is dropped.
    /// </summary>
    private bool IsSeen(TeamState team, K.HTTP.ReplayHeader? shown) =>
        shown is { friendly: 1 }
        && Array.Exists(
            accounts.Talks.Of(team.id).Last(TalkRoom.Replays, int.MaxValue),
            entry => ReplayIn(entry.content)?.gameId == shown.gameId
        );

    private K.HTTP.ReplayHeader? ReplayIn(string content) => accounts.ReplayTitles.Find(NumberIn(content, "Sn="))?.header;

    private void Say(Account speaker, TeamState team, CmdNo command, string content, string matchingServerId)
    {
        long time = now();
        Cmd kind = KindOf(content);
        if (kind is 0 or Cmd.team_chat)
            content = ServerTables.Words.MaskAnywhere(content);
        // Only kinds from `team_notice` on are kept in the history. Lower kinds tell whether a player is online or in a battle, and the
        // game writes no text without a kind.
        if (kind >= Cmd.team_notice)
        {
            TalkRoom room = RoomOf(command);
            bool isMatch = kind is Cmd.friendlyMatch_Team or Cmd.friendlyMatch_TeamCancel;
            bool isExchange = kind is Cmd.cardExchange or Cmd.cardExchangeCancel;
            // each member has only one match invitation and one card request at a time
            if (isMatch || isExchange)
                accounts.Talks.Remove(
                    team.id,
                    isMatch ? TalkRoom.Matches : TalkRoom.Exchanges,
                    entry => NumberIn(entry.content, "uId=") == NumberIn(content, "uId=")
                );
            // the history needs only the last message about a change of the team's notice
            if (kind == Cmd.team_Message_Change)
                accounts.Talks.Remove(team.id, room, static entry => KindOf(entry.content) == Cmd.team_Message_Change);
            if (kind is not Cmd.friendlyMatch_TeamCancel and not Cmd.cardExchangeCancel)
                accounts.Talks.Add(
                    team.id,
                    room,
                    new HistoryEntry
                    {
                        uid = speaker.user.uid,
                        content = content,
                        timestamp = time,
                        matchingServerId = matchingServerId,
                    }
                );
        }
        TeamChat line = new(command, speaker.user.nick, content)
        {
            uid = speaker.user.uid,
            timestamp = time,
            matchingServerId = matchingServerId,
        };
        accounts.Then(() => Send(Members(team), line));
    }

    private TeamState? TeamOf(Account account) =>
        account.teamId != 0 && accounts.Teams.Find(account.teamId) is { } team && team.Find(account.user.uid) != null ? team : null;

    /// <summary>
    /// The team that a player has just left, if this message may still go there. His client posts the notice about it only afterwards, and
    /// the message that withdraws his card request can arrive late.
    /// </summary>
    private TeamState? TeamJustLeft(Account account, string content) =>
        KindOf(content) is Cmd.team_notice or Cmd.cardExchangeCancel && now() - account.leftTeamTime <= GraceSeconds
            ? accounts.Teams.Find(account.leftTeam)
            : null;

    /// <summary>The team's last messages, fewer if they don't fit into one record.</summary>
    private TeamChatHistory HistoryOf(TeamState team, long uid)
    {
        TeamTalk talk = accounts.Talks.Of(team.id);
        for (int length = TalkBook.RoomLength; ; length /= 2)
        {
            TeamChatHistory history = new()
            {
                history = talk.Last(TalkRoom.Chat, length),
                historyReplay = talk.Last(TalkRoom.Replays, length),
                historyFriendlyMatch = talk.Last(TalkRoom.Matches, length),
                historyCardExchange = Array.FindAll(talk.Last(TalkRoom.Exchanges, length), IsOpen),
                readuntil = talk.ReadUntil(uid, TalkRoom.Chat),
                readuntilReplay = talk.ReadUntil(uid, TalkRoom.Replays),
                readuntilCardExchange = talk.ReadUntil(uid, TalkRoom.Exchanges),
            };
            if (length == 0 || Encoding.UTF8.GetByteCount(JsonFields.ToJson(history)) <= LongestHistory)
                return history;
        }

        // a player withdraws an expired card request only when he plays again
        bool IsOpen(HistoryEntry entry) =>
            team.exchanges.Exists(exchange =>
                exchange.uid == entry.uid && exchange.state == K.HTTP.CardExchangeState.PROCEED_EXCHANGE && exchange.expireTimestamp > now()
            );
    }

    private ChatFriend PresenceOf(long uid, bool withBattle = true) =>
        new()
        {
            uid = uid,
            online = IsThere(uid),
            signout = (int)(gone.TryGetValue(uid, out long time) ? time : accounts.Find(uid)?.LastHere ?? 0),
            ingame = (withBattle ? playing.GetValueOrDefault(uid) : null) ?? new UserIngameStatus { cmd = "unsetIngame", uid = uid },
        };

    /// <summary>Sends a player's status to his friends and his team.</summary>
    private void TellPresence(Account account)
    {
        ChatFriend who = PresenceOf(account.user.uid);
        Send(
            Acquaintances(account),
            new StatusUpdate
            {
                uid = who.uid,
                online = who.online,
                signout = who.signout,
                ingame = who.ingame,
            }
        );
    }

    private long[] Acquaintances(Account account)
    {
        IEnumerable<long> members = TeamOf(account) is { } team ? Members(team) : [];
        return [.. account.friends.Union(members).Where(uid => uid != account.user.uid)];
    }

    /// <summary>Sends a record to those players who are connected. It is converted to text only once.</summary>
    private void Send(IEnumerable<long> uids, K.NetworkPackets.Command record)
    {
        byte[]? text = null;
        foreach (long uid in uids)
        {
            if (lines.TryGetValue(uid, out Line? line))
                line.Send(record._cmdno, text ??= Line.Write(record));
        }
    }
}
