using System.Collections.Concurrent;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>What a player did in a battle.</summary>
public sealed class Deeds
{
    /// <summary>How often he played each card, by card id.</summary>
    public Dictionary<int, int> Cards { get; } = [];

    /// <summary>What the player paid for each card that takes any amount of mana.</summary>
    public List<int> FreePrices { get; } = [];

    public int Towers { get; set; }

    /// <summary>He has destroyed the opponent's main tower.</summary>
    public bool HasToppledMain { get; set; }

    /// <summary>Number of his commands that were against the rules.</summary>
    public int Fouls { get; set; }
}

/// <summary>
/// Plays a battle on the server, to find out the result without trusting the clients. Also plays for the AI player, if there is one.
/// </summary>
public sealed class Referee : IDisposable
{
    /// <summary>
    /// Number of commands against the rules that are forgiven in a live battle. After a long gap in the connection a player may still act
    /// on something that has changed.
    /// </summary>
    private const int MostFouls = 2;

    /// <summary>
    /// Distance by which a card, or the target of a skill, may miss the area in which it is allowed. Cards move to the next free square,
    /// and the area may change while a command is on its way.
    /// </summary>
    private const float NearEnough = 3;

    /// <summary>Distance that a Herald is assumed to walk in a second at most.</summary>
    private const float FastestWalk = 1.5f;

    private readonly HeadlessMatch match;
    private readonly ConcurrentQueue<(GamePacket Packet, int Seen)> coming = new();

    /// <summary>For each command that has not taken effect yet: the frame that the player saw when he sent it.</summary>
    private readonly Dictionary<GamePacket, int> seen = [];

    private readonly Dictionary<long, Deeds> deeds = [];
    private readonly Dictionary<long, RecentState> recent = [];
    private readonly PlayerList.Player[] players;

    /// <param name="people">Number of human players, who come first in the setup. Commands of AI players are not checked.</param>
    /// <param name="play">Receives the commands of the AI player.</param>
    public Referee(HeadlessMatchSetup setup, int people, Action<GamePacket>? play = null)
    {
        players = setup.Players;
        match = new HeadlessMatch(setup);
        foreach (PlayerList.Player player in players)
            deeds[player.uid] = new Deeds();
        foreach (PlayerList.Player player in players[..people])
            recent[player.uid] = new RecentState(match.Main, match.Main.UserManager_.FindUser(player.uid)!);
        match.Main.UserAiMgr_?.RegistUserActionProcessor((_, packet) => play?.Invoke(packet.Clone()));
        match.Main.Trigger_.CardEvent_.onUsedCard += CountCard;
        match.Main.Trigger_.UnitEvent_.onChangeState += CountTower;
    }

    /// <summary>Called when a tower other than the main one falls, with the user id of the player who destroyed it.</summary>
    public Action<long>? TowerFell { get; init; }

    public bool IsOver => match.IsOver;

    public int PlayTime => GameFrameController.ConvertToTimeMs(match.Frame);

    public Deeds DeedsOf(long uid) => deeds[uid];

    /// <summary>
    /// The winner, or <see cref="enumTeam.Neutral"/> for a draw. A player who has broken the rules too often has lost, however the battle
    /// has ended, unless his opponent has done the same.
    /// </summary>
    public enumTeam Winner
    {
        get
        {
            PlayerList.Player[] honest = [.. players.Where(player => deeds[player.uid].Fouls <= MostFouls)];
            if (honest is [{ } only] && players.Length > 1)
                return (enumTeam)only.team;
            return match.Result switch
            {
                enumGameResult.BlueWin => enumTeam.Blue,
                enumGameResult.RedWin => enumTeam.Red,
                _ => enumTeam.Neutral,
            };
        }
    }

    /// <summary>
    /// Whether these commands win a card training without breaking a rule. The training ran in the client only, so the server has to replay
    /// it.
    /// </summary>
    public static bool IsSolved(TrainingConfigData board, GamePacket[] commands)
    {
        using Referee referee = new(HeadlessMatchSetup.Of(board), people: 1);
        Array.ForEach(commands, command => referee.Hear(command));
        referee.Advance(int.MaxValue);
        return referee.Winner == enumTeam.Blue
            && referee.DeedsOf(TrainingBattle.Pupil).Fouls == 0
            && Array.TrueForAll(commands, static command => IsFrom(TrainingBattle.Pupil, enumTeam.Blue, command));
    }

    /// <summary>Whether a command is well-formed and comes from that player.</summary>
    public static bool IsFrom(long uid, enumTeam team, GamePacket packet) =>
        packet.userid == uid
        && packet.type is >= (int)GamePacket.Type.Summon and <= (int)GamePacket.Type.ExtraSummon
        && (packet.Type_ == GamePacket.Type.HrSkill || packet.int2 == (int)team)
        && float.IsFinite(packet.float1)
        && float.IsFinite(packet.float2)
        && float.IsFinite(packet.float3);

    /// <summary>Adds a command. Call this in the order in which the players receive the commands. Any thread can do so.</summary>
    /// <param name="seen">
    /// Play time in milliseconds that the player saw when he acted, as his client reports it. At least two seconds are assumed between that
    /// time and the effect of the command. The default stands for two seconds.
    /// </param>
    public void Hear(GamePacket packet, int seen = int.MaxValue) => coming.Enqueue((packet.Clone(), seen));

    /// <summary>
    /// Plays on up to that time in milliseconds. All commands that take effect before that time must have been passed to
    /// <see cref="Hear"/>. Only one call at a time is allowed.
    /// </summary>
    public void Advance(long playTime)
    {
        while (!match.IsOver && PlayTime < playTime)
        {
            while (coming.TryDequeue(out (GamePacket Packet, int Seen) command))
            {
                match.Main.InputQueue_.Push(command.Packet);
                seen[command.Packet] = GameFrameController.ConvertTimeMsToFrameCount(command.Seen);
            }
            foreach (RecentState state in recent.Values)
                state.Look();
            foreach (GamePacket packet in match.Main.InputQueue_.packets_input.DataList)
            {
                if (packet.eventFrame != match.Frame || !seen.Remove(packet, out int shown))
                    continue;
                if (!recent.TryGetValue(packet.userid, out RecentState? known) || IsAllowed(packet, known, known.SeenBy(shown)))
                    continue;
                deeds[packet.userid].Fouls++;
                if (deeds[packet.userid].Fouls <= MostFouls + 1)
                    Console.Error.WriteLine(
                        $"Player {packet.userid} broke the rules: {packet.Type_} of {packet.int1} at {packet.float1} "
                            + $"{packet.float2}, frame {match.Frame}."
                    );
            }
            match.Step();
        }
    }

    public void Dispose() => match.Dispose();

    /// <summary>
    /// Whether a command keeps the rules. The player's mana is not checked, because without enough of it a command has no effect.
    /// </summary>
    /// <param name="since">The frame that the player saw when he acted.</param>
    private bool IsAllowed(GamePacket packet, RecentState known, int since)
    {
        if (match.Main.UserManager_.FindUser(packet.userid) is not { } player)
            return false;
        bool isExtra = packet.int1 == GameConfig.Instance.ExtraDeckIndex;
        return packet.Type_ switch
        {
            GamePacket.Type.Summon => !isExtra
                && known.Held(packet.int1, since)
                && HasPrice(packet, player)
                && IsOnOwnGround(packet, player, known, since),
            GamePacket.Type.ExtraSummon => isExtra
                && known.Held(packet.int1, since)
                && HasPrice(packet, player)
                && IsOnOwnGround(packet, player, known, since),
            GamePacket.Type.HrSummon => IsOnOwnGround(packet, player, known, since),
            GamePacket.Type.HrSkill => known.HadSkill(since) && IsInReach(packet, player, match.Frame - since),
            _ => false,
        };
    }

    /// <summary>
    /// Whether a card with a variable price is played for at least its lowest price. Below that it would have no effect, but the player
    /// would get rid of it and draw the next one.
    /// </summary>
    private static bool HasPrice(GamePacket packet, GameUser owner) =>
        CardPlay.DeckCard(packet, owner) is not { isCanXMana: true, CardProp: { } row } card
        || packet.xManaCost >= row.FindMinimumCost(card.Level);

    /// <summary>Whether the target is within the skill's range. The Herald may have walked on while the command was on its way.</summary>
    /// <param name="frames">Number of frames for which the command was on its way.</param>
    private static bool IsInReach(GamePacket packet, GameUser player, int frames)
    {
        if (
            player.HrUnit is not { SkillCtrl.HR_SKILL.skillProp: { } skill } herald
            || !skill.IsUserInputDummyTargetType()
            || !skill.HasMaxRange()
        )
            return true;
        K.Vector3 aim = new(packet.float1, herald.Position.y, packet.float2);
        return (aim - herald.Position).magnitude <= skill.RANGE + NearEnough + (FastestWalk * frames / GameConfig.FramesPerSecond);
    }

    /// <summary>Whether the card may be dropped at that place. An unmodified client allows no other places.</summary>
    private bool IsOnOwnGround(GamePacket packet, GameUser owner, RecentState known, int since)
    {
        if (CardPlay.DeckCard(packet, owner) is not { CardProp: { } row } card || match.Main.SpawnArea_ is not { } area)
            return true;
        K.Vector3 asked = new(packet.float1, GameConfig.Instance.GroundY, packet.float2);
        K.Vector3 place = asked;
        bool isOpen = area.FigureOutCanDrop(owner, row, card.UnitProp, ref place);
        if (isOpen && Math.Abs(place.x - asked.x) + Math.Abs(place.z - asked.z) <= NearEnough)
            return true;
        if (area.CheckUseSpawnBasic(row, match.Main))
            return false;
        return known.WasOpen(asked, NearEnough, since) || known.HasClosed(asked, since);
    }

    private void CountCard(GameUser user, UnitCardData card)
    {
        Dictionary<int, int> used = deeds[user.UserId].Cards;
        used[card.CardProp!.CARD_ID] = used.GetValueOrDefault(card.CardProp.CARD_ID) + 1;
        if (card.isCanXMana)
            deeds[user.UserId].FreePrices.Add(card.ActuallyCost);
        recent.GetValueOrDefault(user.UserId)?.Play(card.slotUniqueId);
    }

    private void CountTower(enumUnitState state, Unit unit)
    {
        if (state != enumUnitState.Die || unit.UnitProp is not { } row || (!row.IsSubGuardian() && !row.IsMainGuardian()))
            return;
        if (match.Main.UserManager_.GetUserWithTeam(UtilExtension.EnemyTeam(unit.Team)) is not { } winner)
            return;
        deeds[winner.UserId].Towers++;
        deeds[winner.UserId].HasToppledMain |= row.IsMainGuardian();
        if (!row.IsMainGuardian())
            TowerFell?.Invoke(winner.UserId);
    }
}
