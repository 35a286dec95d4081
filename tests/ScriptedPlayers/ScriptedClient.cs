using System.Diagnostics;
using System.IO;
using System.Net.Sockets;
using System.Text;
using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using K.MatchPackets;
using K.NetworkPackets;
using Emoticon = K.NetworkPackets.Emoticon;
using Join = K.NetworkPackets.Join;

namespace RuneClash.HomeServer.Scripted;

/// <summary>
/// A client without a window. It signs in, looks for a battle and plays random cards. The server's pings tell it how far to calculate the
/// battle.
/// </summary>
internal sealed class ScriptedClient(ServerDoor door, string pid) : IDisposable
{
    private readonly List<MatchValue> values = [];
    private readonly Queue<GamePacket> coming = new();

    /// <summary>Time at which the command for each played card takes effect; int.MaxValue until the server has confirmed it.</summary>
    private readonly Dictionary<int, int> playedAt = [];
    private readonly Dictionary<int, long> sent = [];
    private readonly System.Random whims = new(pid.Length > 0 ? pid[^1] : 0);
    private string sid = "";
    private float requestKey;
    private ScriptedLine? line;
    private HeadlessMatch? match;
    private int offers;
    private AIInfo? opponent;

    public long Uid { get; private set; }

    /// <summary>Encryption key of the session.</summary>
    public byte[]? Key { get; private set; }

    public LoginResponse? Login { get; private set; }

    /// <summary>
    /// Hashes of the battle's state after each calculated frame, unless <see cref="IsHasty"/>. Emptied when <see cref="Fight"/> leaves the
    /// battle at `leaveAt`.
    /// </summary>
    public List<ulong> Hashes { get; } = [];

    public GameOver? End { get; private set; }

    /// <summary>Raised with the time that the server took to send a command of this client back.</summary>
    public event Action<TimeSpan>? CommandCameBack;

    /// <summary>Raised at a ping in a running battle, with the time since the previous ping.</summary>
    public event Action<TimeSpan>? Waited;

    /// <summary>Called before the client tells the server that a battle is over.</summary>
    private Action? Reporting { get; set; }

    /// <summary>
    /// Number of his cards that were played. After he comes back to a battle, the cards that he played before are counted again.
    /// </summary>
    public int Played { get; private set; }

    public T Ask<T>(Request request)
        where T : Response
    {
        requestKey++;
        return AskAgain<T>(request);
    }

    /// <summary>Sends a request without increasing the request key. A client does that after a lost reply.</summary>
    public T AskAgain<T>(Request request)
        where T : Response
    {
        Sign(request);
        request._version = Version;
        byte[] frame = K.AESCipher.Pack(
            Uid,
            request._command,
            Encoding.UTF8.GetBytes(JsonFields.ToJson(request)),
            Key,
            isBigEndianHeader: true
        )!;
        return JsonFields.FromJson<T>(Open(door.Ask(frame))!)!;
    }

    public void Sign(Request request)
    {
        request._pid = pid;
        request._sid = sid;
        request._uid = Uid;
        request._ckey = requestKey;
    }

    /// <summary>Sets the fields of a message that name its sender.</summary>
    public T Sign<T>(T record)
        where T : K.NetworkPackets.Command
    {
        record.GetType().GetField("uid")?.SetValue(record, Uid);
        record.GetType().GetField("sid")?.SetValue(record, sid);
        return record;
    }

    /// <summary>Decrypts a reply.</summary>
    public string? Open(byte[] reply) =>
        K.WireText.Open(reply.AsSpan(K.AESCipher.HeaderSize), Key)
        ?? K.WireText.Open(reply.AsSpan(K.AESCipher.HeaderSize), K.AESCipher.PROMISED_PASSWORD);

    /// <summary>Id of the installation, which the client sends when it signs in.</summary>
    public string Device
    {
        get => field ?? pid;
        init;
    }

    /// <summary>Version of the rules of battle.</summary>
    public string Rules { get; init; } = "";

    /// <summary>Version of the game. A later one has a higher number.</summary>
    public int Version { get; init; }

    public void SignIn()
    {
        Key = null;
        Login = Ask<LoginResponse>(
            new LoginRequest
            {
                deviceId = Device,
                signIn = Guid.NewGuid().ToString(),
                logicVersion = Rules,
            }
        );
        Uid = Login.user!.uid;
        sid = Login.sid[..16];
        Key = Convert.FromBase64String(Login.sid[16..]);
    }

    /// <summary>Result of the last battle that this client has calculated to its end.</summary>
    public enumGameResult Seen { get; private set; }

    /// <summary>He reports another result than <see cref="Seen"/>.</summary>
    public bool Lies { get; init; }

    public Trick Trick { get; init; }

    /// <summary>Colour of the board that he asks for when he joins a new battle.</summary>
    public int Board { get; init; } = 1;

    /// <summary>Milliseconds between his last frame and his report of the end.</summary>
    public int Dawdles { get; init; }

    /// <summary>When he comes back to a battle or watches one, he finishes loading it only after this task.</summary>
    public Task Loading { get; set; } = Task.CompletedTask;

    /// <summary>
    /// When the server sends this message, he closes his connection and doesn't come back to the battle; 0 = never. With `join` he doesn't
    /// join the battle at all, and the connection stays open.
    /// </summary>
    public CmdNo QuitsAt { get; init; }

    /// <summary>He sees his opponent, but never finishes loading. Has no effect in a draft.</summary>
    public bool Hangs { get; init; }

    /// <summary>He doesn't calculate <see cref="Hashes"/>.</summary>
    public bool IsHasty { get; init; }

    /// <summary>Emoticon that he sends with each card; 0 = none.</summary>
    public int Word { get; init; }

    /// <summary>He chooses nothing in a draft, and lets the time run out.</summary>
    public bool IsSilent { get; init; }

    /// <summary>
    /// The draft offer at which he leaves once, counted from 1; 0 = never. He doesn't close his connection at that moment.
    /// </summary>
    public int LeavesAtOffer { get; init; }

    /// <summary>He doesn't come back to a battle that he has left. He stops answering, but doesn't close his connection.</summary>
    public bool StaysAway { get; init; }

    /// <summary>
    /// Milliseconds by which his clock is ahead of the time in the server's last ping. The clocks of real clients are at most 450 ms ahead.
    /// </summary>
    public int Lead { get; init; }

    /// <summary>Message for his team at the end of a friendly match. A client that comes back doesn't send it again.</summary>
    public string LastWords { get; init; } = "";

    /// <summary>Others watch his battle on Lumen TV, as far as the server has told him.</summary>
    public bool IsOnAir { get; private set; }

    /// <summary>Id of the last battle.</summary>
    public long GameId { get; private set; }

    /// <summary><see cref="Fight"/> has left the last battle and come back.</summary>
    public bool HasReturned { get; private set; }

    /// <summary>Looks for a battle and plays it.</summary>
    /// <param name="leaveAt">
    /// Play time in milliseconds at which he leaves once. Unless <see cref="StaysAway"/>, he then comes back with a new connection, as if
    /// the game had been restarted.
    /// </param>
    /// <param name="friend">
    /// -1 = any opponent; 0 = waits for a friend who accepts his invitation; otherwise the user id of the friend who has invited him.
    /// </param>
    public async Task Fight(int leaveAt = int.MaxValue, GAME_TYPE mode = GAME_TYPE.pvp, long friend = -1)
    {
        match?.Dispose();
        match = null;
        opponent = null;
        End = null;
        Ask<GameStartResponse>(new GameStartRequest { modeId = (int)mode });
        Connect();
        line!.Send(
            new MatchRequest
            {
                uid = Uid,
                sid = sid,
                modeId = (int)mode,
                isFriendly = friend >= 0,
                isFriendlyHost = friend == 0,
                fuid = Math.Max(0, friend),
            }
        );
        MatchMadeAI made = await line.Until<MatchMadeAI>(made => made is (int)MatchCmdNo.Made or (int)MatchCmdNo.MadeAI);
        opponent = made.aiinfo;
        GameId = made.gameId;
        HasReturned = false;
        if (QuitsAt == CmdNo.join)
            return;
        await Play(
            new Join
            {
                _cmdno = (int)CmdNo.join,
                uid = Uid,
                sid = sid,
                gameId = made.gameId,
                gameKey = made.gameKey,
                modeId = made.modeId,
                mapColor = Board,
            },
            leaveAt
        );
        if (End != null || StaysAway || QuitsAt != 0)
            return;

        SignIn();
        Temp left = Login!.temp!;
        if (!left.pvpResumeGame)
            throw new InvalidOperationException($"{pid} has no battle to come back to.");
        HasReturned = true;
        await Return(left.gameId, left.gameKey, (GAME_TYPE)left.modeId);
    }

    /// <summary>Comes back to a battle that he has left.</summary>
    public Task Return(long gameId, string gameKey, GAME_TYPE mode = GAME_TYPE.pvp) =>
        Play(
            new Join
            {
                _cmdno = (int)CmdNo.join,
                uid = Uid,
                sid = sid,
                gameId = gameId,
                gameKey = gameKey,
                modeId = mode,
                mapColor = 1,
                resume = true,
            },
            int.MaxValue
        );

    /// <returns>false when the battle could not be played to its end.</returns>
    public bool TryFight(Action ended)
    {
        Reporting = ended;
        try
        {
            Fight().GetAwaiter().GetResult();
            return true;
        }
        catch (Exception e) when (e is IOException or SocketException or InvalidOperationException or OperationCanceledException)
        {
            return false;
        }
    }

    /// <summary>Watches any battle to its end.</summary>
    /// <param name="asFriend">Watches as a friend of a player, and not on Lumen TV.</param>
    public async Task Watch(bool asFriend = false)
    {
        Connect();
        line!.Send(new LumenTvMatchRequest(Uid, sid, (int)enumCardColor.ALL));
        LumenTvMatchMade found = await line.Until<LumenTvMatchMade>((int)MatchCmdNo.LumenTvMade);
        Connect();
        line!.Send(
            new JoinObserver
            {
                _cmdno = (int)CmdNo.joinObserver,
                uid = Uid,
                sid = sid,
                gameId = found.gameId,
                isLumenTv = !asFriend,
            }
        );
        await Follow(int.MaxValue, isPlaying: false);
    }

    /// <summary>Closes the connection, as if the game were closed.</summary>
    public void Leave() => line?.Dispose();

    public void Dispose()
    {
        line?.Dispose();
        match?.Dispose();
    }

    private async Task Play(Join join, int leaveAt)
    {
        Connect();
        line!.Send(join);
        await Follow(leaveAt);
    }

    private async Task Follow(int leaveAt, bool isPlaying = true)
    {
        bool isOver = false;
        bool hasBegun = !isPlaying;
        long last = 0;
        while (End == null)
        {
            (int command, string json) = await line!.Read();
            if (QuitsAt != 0 && command == (int)QuitsAt)
            {
                line.Dispose();
                return;
            }
            switch ((CmdNo)command)
            {
                case CmdNo.playerlist when Hangs:
                    break;
                case CmdNo.playerlist when JsonFields.FromJson<PlayerList>(json)! is { modeId: not (int)GAME_TYPE.Arena_draft } list:
                    Begin(list.randomseed, list.gameRule, list.players!);
                    line!.Send(new DoneLoading { gameoverMsg = LastWords });
                    break;
                case CmdNo.observerList:
                    IsOnAir = JsonFields.FromJson<ObserverList>(json)!.isLumenTv;
                    break;
                case CmdNo.draftHrList or CmdNo.draftCardList when ++offers == LeavesAtOffer:
                    return;
                case CmdNo.draftHrList or CmdNo.draftCardList when IsSilent:
                    break;
                case CmdNo.draftHrList:
                    int[] heralds = JsonFields.FromJson<DraftHrList>(json)!.hrList;
                    line.Send(new DraftHrPick { hrId = heralds[0] });
                    line.Send(new DraftHrChoice { hrId = heralds[^1] });
                    break;
                case CmdNo.draftCardList:
                    line.Send(new DraftCardChoice { index = whims.Next(2) });
                    break;
                case CmdNo.draftDone:
                    DraftDone done = JsonFields.FromJson<DraftDone>(json)!;
                    Begin(done.randomseed, done.gameRule, done.players!);
                    line.Send(new DoneLoading());
                    break;
                case CmdNo.resumedata:
                    IsOnAir = false;
                    ResumeData data = JsonFields.FromJson<ResumeData>(json)!;
                    Begin(data.randomseed, data.gameRule, data.players!);
                    Array.ForEach(data.replayInputQueue ?? [], Take);
                    await Loading;
                    line!.Send(new DoneLoading());
                    break;
                case CmdNo.doneloading:
                    line!.Send(new Ready());
                    break;
                case CmdNo.move:
                    Take(JsonFields.FromJson<Move>(json)!.gamePacket!);
                    if (coming.Last().userid == Uid && sent.Remove(coming.Last().int1, out long time))
                        CommandCameBack?.Invoke(Stopwatch.GetElapsedTime(time, line!.Arrived));
                    break;
                case CmdNo.start:
                    hasBegun = true;
                    break;
                case CmdNo.gamePing when match != null && hasBegun:
                    long now = JsonFields.FromJson<GamePing>(json)!.playtime_msec;
                    if (last > 0)
                        Waited?.Invoke(Stopwatch.GetElapsedTime(last, line!.Arrived));
                    last = line!.Arrived;
                    if (now > leaveAt)
                    {
                        match.Dispose();
                        match = null;
                        Hashes.Clear();
                        return;
                    }
                    Advance(now > 0 ? now + Lead : 0);
                    line!.Send(new GamePingAck());
                    if (match.IsOver && !isOver)
                    {
                        isOver = true;
                        Seen = match.Result;
                        if (!isPlaying)
                            return;
                        Reporting?.Invoke();
                        await Task.Delay(Dawdles);
                        line!.Send(
                            new GameOver
                            {
                                // A liar turns `BlueWin` into `RedWin`, and `RedWin` into `BlueWin`.
                                result = Lies
                                    ? (int)enumGameResult.BlueWin + (int)enumGameResult.RedWin - (int)match.Result
                                    : (int)match.Result,
                                totalPlayTimeMs = TimeOf(match.Frame),
                                my = new TcpGameOver(),
                                opponent = new TcpGameOver(),
                            }
                        );
                    }
                    break;
                case CmdNo.gameover:
                    End = JsonFields.FromJson<GameOver>(json);
                    break;
                case CmdNo.error:
                    throw new InvalidOperationException($"{pid}: {json}");
            }
        }
    }

    private void Take(GamePacket packet)
    {
        coming.Enqueue(packet);
        if (packet.userid == Uid)
            playedAt[packet.int1] = packet.eventTimeMs;
    }

    private void Begin(int seed, enumGameMode rule, PlayerList.Player[] players)
    {
        HeadlessAi? ai = null;
        if (opponent is { useServerAI: false } guest)
        {
            players =
            [
                players[0],
                new PlayerList.Player
                {
                    uid = guest.uid,
                    team = (int)enumTeam.Red,
                    rank = guest.rank,
                    deck = new CardDeck
                    {
                        hr = new K.NetworkPackets.Card(guest.deck!.hrId, DB.Instance.FindTierRankProperty(guest.rank)!.HR_LEVEL),
                        cards = [.. guest.deck.slots],
                        mapColor = (int)guest.deck.mapColor,
                    },
                },
            ];
            ai = new HeadlessAi((enumDifficulty)guest.difficulty, guest.judgeBT);
        }
        match = new HeadlessMatch(
            new HeadlessMatchSetup
            {
                Players = players,
                Seed = seed,
                Mode = rule,
                RedAi = ai,
            }
        );
        coming.Clear();
        playedAt.Clear();
        match.Main.Trigger_.CardEvent_.onUsedCard += (user, _) => Played += user.UserId == Uid ? 1 : 0;
        match.Main.UserAiMgr_?.RegistUserActionProcessor((_, packet) => line!.Send(new Move { gamePacket = packet }));
    }

    /// <summary>Frames don't last a whole number of milliseconds. If each were rounded, the client would run ahead of the server.</summary>
    private static int TimeOf(int frame) => frame * 1000 / 30;

    private void Advance(long now)
    {
        while (coming.TryDequeue(out GamePacket? packet))
            match!.Main.InputQueue_.Push(packet);
        while (!match!.IsOver && TimeOf(match.Frame) < now)
        {
            match.Step();
            if (!IsHasty)
            {
                MatchState.Read(match.Main, values);
                Hashes.Add(MatchState.Hash(values));
            }
        }
        if (!match.IsOver && whims.Next(8) == 0)
            PlayCard((int)now);
    }

    private void PlayCard(int now)
    {
        if (match!.Main.userManager.FindUser(Uid) is not { } me)
            return;
        UnitCardData?[] hand = match.Main.GetGameCardDataMgr(Uid)!.handCardArray;
        UnitCardData? card = Trick is Trick.CardFromDeck or Trick.ExtraCard
            ? me.Deck.UnitCardList.First(card => !Array.Exists(hand, held => held?.slotUniqueId == card.slotUniqueId))
            : hand[whims.Next(hand.Length)];
        if (card == null || GameFrameController.ConvertTimeMsToFrameCount(playedAt.GetValueOrDefault(card.slotUniqueId, -1)) >= match.Frame)
            return;
        int mana = card.isCanXMana ? (int)me.CostGauge : 0;
        if (card.isCanXMana && mana == 0)
            return;
        float side = me.Team == enumTeam.Blue ? -1 : 1;
        K.Vector3 place = new(whims.Next(-6, 7), GameConfig.Instance.GroundY, side * whims.Next(3, 10));
        // moves the position to a square on which the card can be played, because it may lie in water, for example
        if (!match.Main.SpawnArea_.FigureOutCanDrop(me, card.CardProp!, card.UnitProp, ref place))
            return;
        playedAt[card.slotUniqueId] = int.MaxValue;
        GamePacket packet = GameUserAction.CreateUnit(place.x, place.z, card.slotUniqueId, Uid, mana, level: 1, me.Team, kickered: false);
        if (Trick == Trick.ExtraCard)
            packet.type = (int)GamePacket.Type.ExtraSummon;
        else if (Trick == Trick.EnemyGround)
        {
            packet.float1 = 0;
            packet.float2 = -side * 9;
        }
        else if (Trick == Trick.FreeSkill)
            packet = GameUserAction.CreateHrSkillReserve(Uid, true, 0, 0);
        packet.eventTimeMs = now + 500;
        sent[card.slotUniqueId] = Stopwatch.GetTimestamp();
        for (int i = Trick == Trick.Flood ? 200 : 1; i > 0; i--)
        {
            line!.Send(new Move { gamePacket = packet });
            if (Trick == Trick.Flood)
                line.Send(
                    new Emoticon
                    {
                        _emoticon = new EmoticonPacket { userid = Uid, emoticonId = 1 },
                    }
                );
        }
        if (Word != 0)
            line!.Send(
                new Emoticon
                {
                    _emoticon = new EmoticonPacket { userid = Uid, emoticonId = Word },
                }
            );
    }

    /// <summary>Opens a connection to the chat.</summary>
    public ScriptedLine Chat()
    {
        ScriptedLine chat = Open();
        chat.Send(new K.ChatPackets.Login(Uid, sid));
        return chat;
    }

    /// <summary>Opens a connection on which he waits for a friend who accepts his invitation.</summary>
    public ScriptedLine Invite()
    {
        ScriptedLine wait = Open();
        wait.Send(
            Sign(
                new MatchRequest
                {
                    modeId = (int)GAME_TYPE.pvp,
                    isFriendly = true,
                    isFriendlyHost = true,
                }
            )
        );
        return wait;
    }

    /// <summary>Opens a connection and asks to join a battle that doesn't exist.</summary>
    public ScriptedLine Join()
    {
        ScriptedLine battle = Open();
        battle.Send(Sign(new Join { _cmdno = (int)CmdNo.join }));
        return battle;
    }

    private ScriptedLine Open() => new(door.RealTimePort, Uid, Key!, door);

    private void Connect()
    {
        line?.Dispose();
        line = Open();
    }
}
