using System.Collections.Concurrent;
using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>What a player did in a battle.</summary>
public sealed class Deeds
{
    /// <summary>Cards by their numbers, each as often as it took the field.</summary>
    public Dictionary<int, int> Cards { get; } = [];

    public int Towers { get; set; }

    /// <summary>The other one's main tower fell.</summary>
    public bool HasToppledMain { get; set; }

    /// <summary>What he did against the rules.</summary>
    public int Fouls { get; set; }
}

/// <summary>
/// Plays a battle along with its players, so that the server knows for itself who has won, and plays for the computer where it has a
/// seat. It follows behind the clock and never runs past what it has been told.
/// </summary>
public sealed class Referee : IDisposable
{
    /// <summary>A card may be taken out of a hand, and a Herald fall, just when they are used. More than that is no accident.</summary>
    private const int MostFouls = 2;

    /// <summary>Cards snap to the next free square, and the ground may change while a command is on its way.</summary>
    private const float NearEnough = 3;

    private readonly HeadlessMatch match;
    private readonly ConcurrentQueue<GamePacket> coming = new();
    private readonly Dictionary<long, Deeds> deeds = [];
    private readonly PlayerList.Player[] players;
    private readonly int people;

    /// <param name="people">So many of the players are human; the computer's are not looked at.</param>
    /// <param name="computer">How the second player is played, and where his commands go; none for a human.</param>
    public Referee(PlayerList.Player[] players, int people, int seed, enumGameMode rule, HeadlessAi? computer, Action<GamePacket>? play)
    {
        (this.players, this.people) = (players, people);
        match = new HeadlessMatch(new HeadlessMatchSetup { Players = players, Seed = seed, Mode = rule, RedAi = computer });
        foreach (PlayerList.Player player in players)
            deeds[player.uid] = new Deeds();
        match.Main.UserAiMgr_?.RegistUserActionProcessor((_, packet) => play?.Invoke(packet.Clone()));
        match.Main.Trigger_.CardEvent_.onUsedCard += (user, card) => deeds[user.UserId].Cards[card.CardProp!.CARD_ID] = deeds[user.UserId].Cards.GetValueOrDefault(card.CardProp.CARD_ID) + 1;
        match.Main.Trigger_.UnitEvent_.onChangeState += CountTower;
    }

    /// <summary>Hears who has toppled one that is not the last.</summary>
    public Action<long>? TowerFell { get; init; }

    public bool IsOver => match.IsOver;

    public int PlayTime => GameFrameController.ConvertToTimeMs(match.Frame);

    public Deeds DeedsOf(long uid) => deeds[uid];

    /// <summary>Who plays by rules of his own has lost, whatever stands on the field.</summary>
    public enumTeam Winner
    {
        get
        {
            PlayerList.Player[] honest = [.. players.Where(player => deeds[player.uid].Fouls <= MostFouls)];
            if (honest is [{ } only] && players.Length > 1)
                return (enumTeam)only.team;
            return match.Result switch { enumGameResult.BlueWin => enumTeam.Blue, enumGameResult.RedWin => enumTeam.Red, _ => enumTeam.Neutral };
        }
    }

    /// <summary>From any thread, in the order in which all players hear it.</summary>
    public void Hear(GamePacket packet) => coming.Enqueue(packet.Clone());

    /// <summary>One call at a time.</summary>
    public void Advance(long playTime)
    {
        while (!match.IsOver && PlayTime < playTime)
        {
            while (coming.TryDequeue(out GamePacket? packet))
                match.Main.InputQueue_.Push(packet);
            foreach (GamePacket packet in match.Main.InputQueue_.packets_input.DataList)
            {
                if (packet.eventFrame == match.Frame && Array.FindIndex(players, player => player.uid == packet.userid) < people && !IsAllowed(packet))
                    deeds[packet.userid].Fouls++;
            }
            match.Step();
        }
    }

    public void Dispose() => match.Dispose();

    /// <summary>What the battle itself lets everybody do without asking. Prices it takes by itself: who can't pay gets nothing.</summary>
    private bool IsAllowed(GamePacket packet)
    {
        if (match.Main.UserManager_.FindUser(packet.userid) is not { } player || match.Main.GetGameCardDataMgr(packet.userid) is not { } hand)
            return false;
        return packet.Type_ switch
        {
            GamePacket.Type.Summon => Array.Exists(hand.handCardArray, card => card?.slotUniqueId == packet.int1) && IsOnOwnGround(packet, player),
            GamePacket.Type.ExtraSummon => hand.extraCard?.slotUniqueId == packet.int1 && IsOnOwnGround(packet, player),
            GamePacket.Type.HrSummon => IsOnOwnGround(packet, player),
            GamePacket.Type.HrSkill => player.HasSkillPointForUseHrSkill,
            _ => false,
        };
    }

    /// <summary>A hand lets its cards go only where they may land.</summary>
    private bool IsOnOwnGround(GamePacket packet, GameUser owner)
    {
        if (CardPlay.DeckCard(packet, owner) is not { CardProp: { } row } card || match.Main.SpawnArea_ is not { } area)
            return true;
        K.Vector3 asked = new(packet.float1, GameConfig.Instance.GroundY, packet.float2), place = asked;
        return area.FigureOutCanDrop(owner, row, card.UnitProp, ref place) && Math.Abs(place.x - asked.x) + Math.Abs(place.z - asked.z) <= NearEnough;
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
