using K.Logic;
using K.NetworkPackets;

namespace RuneClash.HomeServer.Scripted;

/// <summary>
/// A battle of two players who keep the rules but have slow connections. A <see cref="Referee"/> follows it. The players play whatever they
/// can, wherever it is allowed. A command takes effect only after its way to the server and back, when the state of the battle may have
/// changed.
/// </summary>
internal sealed class HonestBattle
{
    /// <summary>
    /// Milliseconds between the time at which the server passes a command on and the time at which the command takes effect.
    /// </summary>
    private const int Lead = 484;

    private const int DeckSize = 7;
    private const int FewestCreatures = 4;

    /// <summary>Average number of frames between two attempts of a player to act while his connection works.</summary>
    private const int AverageWait = 20;

    /// <summary>
    /// Milliseconds for which a connection is interrupted now and then. When an interruption begins, the player acts up to six times at
    /// once.
    /// </summary>
    private const int Standstill = 9000;

    /// <summary>Shortest time from the start of one interruption to the start of the next, in milliseconds.</summary>
    private const int BetweenStandstills = 15_000;

    private readonly System.Random chance;
    private readonly int delay;
    private readonly int jitter;
    private readonly HeadlessMatch view;
    private readonly PriorityQueue<(GamePacket Command, int Seen), (int Heard, int Number)> onTheWay = new();
    private readonly Dictionary<long, int> skillSent = [];
    private readonly Dictionary<long, int> lastSent = [];

    /// <summary>Play time in milliseconds at which the connection of each player was last interrupted.</summary>
    private readonly Dictionary<long, int> stands = [];

    /// <summary>
    /// Mana that a player must have before he plays a card. It changes after each card, so that expensive cards are played, too.
    /// </summary>
    private int patience;

    /// <param name="seed">Consecutive seeds go through all pairs of Heralds. The seed also decides how slow the connections are.</param>
    public HonestBattle(int seed)
    {
        chance = new System.Random(seed);
        // the delay to the server and back
        (delay, jitter) = (2 * chance.Next(50, 400), chance.Next(200));
        (int blue, int red) = AiDuel.HeraldsOf(seed);
        PlayerList.Player[] players = [AiDuel.ToPlayer(Deck(blue), enumTeam.Blue), AiDuel.ToPlayer(Deck(red), enumTeam.Red)];
        HeadlessMatchSetup setup = new() { Players = players, Seed = seed };
        view = new HeadlessMatch(setup);
        using Referee referee = new(setup, players.Length);
        while (!view.IsOver)
        {
            int now = GameFrameController.ConvertToTimeMs(view.Frame);
            while (onTheWay.TryPeek(out _, out (int Heard, int Number) due) && due.Heard <= now)
            {
                (GamePacket command, int seen) = onTheWay.Dequeue();
                referee.Hear(command, seen);
            }
            referee.Advance(now);
            foreach (PlayerList.Player player in players)
                Look(view.Main.UserManager_.FindUser(player.uid)!, now);
            view.Step();
        }
        referee.Advance(int.MaxValue);
        Fouls = [.. players.Select(player => referee.DeedsOf(player.uid).Fouls)];
        IsSame =
            referee.Winner
            == view.Result switch
            {
                enumGameResult.BlueWin => enumTeam.Blue,
                enumGameResult.RedWin => enumTeam.Red,
                _ => enumTeam.Neutral,
            };
        view.Dispose();
    }

    public int Commands { get; private set; }

    /// <summary>Number of commands that played copied and transformed cards.</summary>
    public int OddCards { get; private set; }

    /// <summary>Number of commands that the referee took for violations of the rules, for each player.</summary>
    public int[] Fouls { get; }

    /// <summary>The referee has found the same winner as the players.</summary>
    public bool IsSame { get; }

    private CardDeck Deck(int herald)
    {
        enumCardColor color = DB.Instance.FindCardProperty(herald)!.CARD_COLOR;
        CardProperty[] pool =
        [
            .. DB.Instance.CardTable.Values.Where(card =>
                card.USEABLE != 0 && card.CARD_TYPE != enumCardType.HERALD && (card.CARD_COLOR == 0 || (card.CARD_COLOR & color) != 0)
            ),
        ];
        do
        {
            chance.Shuffle(pool);
            // prefer the cards that copy or transform others, if the Herald's colour allows them
            Array.Sort([.. pool.Select(static card => card.CARD_ID is 2208 or 2408 ? 0 : 1)], pool);
        } while (pool.Take(DeckSize).Count(static card => card.CARD_TYPE == enumCardType.CREATURE) < FewestCreatures);
        return AiDuel.NewDeck(herald, [.. pool.Take(DeckSize).Select(static card => new K.NetworkPackets.Card(card.CARD_ID, 1))]);
    }

    private void Look(GameUser user, int now)
    {
        int since = now - stands.GetValueOrDefault(user.UserId, -Standstill);
        if (since < Standstill)
            return;
        if (since > BetweenStandstills && user.HrUnit != null && chance.Next(AverageWait) == 0)
        {
            stands[user.UserId] = now;
            for (int i = 0; i < 6; i++)
                Act(user, now);
        }
        else if (chance.Next(AverageWait) == 0)
        {
            Act(user, now);
        }
    }

    private void Act(GameUser user, int now)
    {
        GameCardDataManager hand = view.Main.GetGameCardDataMgr(user.UserId)!;
        if (
            user.HasSkillPointForUseHrSkill
            && user.HrUnit!.SkillCtrl.HR_SKILL is { IsUsingSkill: false, IsRemainCoolTime: false }
            && skillSent.GetValueOrDefault(user.UserId) <= now
        )
        {
            K.Vector3 aim = user.HrUnit.Position;
            skillSent[user.UserId] = Send(GameUserAction.CreateHrSkillReserve(user.UserId, true, aim.x, aim.z), now);
        }
        else if (
            user.HrUnit == null
            && user.HasRoyaltyCostForUseHr
            && hand.heraldCard is { } herald
            && !view.Main.InputQueue_.HasInput(user.UserId, GamePacket.Type.HrSummon)
            && Place(user, herald) is { } home
        )
        {
            Send(GameUserAction.CreateHrUnit(home.x, home.z, user.UserId, 1, user.Team), now);
        }
        else if (user.CostGauge >= patience && ChooseCard(user, hand) is { } card && Place(user, card) is { } place)
        {
            patience = chance.Next(10);
            int mana = card.isCanXMana ? (int)user.CostGauge : 0;
            user.PromiseCost(card.slotUniqueId, mana > 0 ? mana : card.ActuallyCost);
            GamePacket command =
                card == hand.extraCard
                    ? GameUserAction.CreateExtraUnit(place.x, place.z, card.slotUniqueId, user.UserId, mana, 1, user.Team, false)
                    : GameUserAction.CreateUnit(place.x, place.z, card.slotUniqueId, user.UserId, mana, 1, user.Team, false);
            Send(command, now);
        }
    }

    /// <summary>A random card that the player can pay and has not played yet; null when there is none.</summary>
    private UnitCardData? ChooseCard(GameUser user, GameCardDataManager hand) =>
        hand
            .handCardArray.Append(hand.extraCard)
            .OfType<UnitCardData>()
            .Where(card => !user.IsNotEnoughCost(card.isCanXMana ? 1 : card.ActuallyCost) && !IsOnTheWay(user, card))
            .OrderBy(_ => chance.Next())
            .FirstOrDefault();

    private bool IsOnTheWay(GameUser user, UnitCardData card) =>
        view.Main.InputQueue_.packets_input.DataList.Any(packet =>
            packet.userid == user.UserId && packet.int1 == card.slotUniqueId && packet.eventFrame >= view.Frame
        );

    private K.Vector3? Place(GameUser user, UnitCardData card)
    {
        K.Vector3 place = new(chance.Next(-9, 10), 0, chance.Next(-14, 15));
        return view.Main.SpawnArea_.FigureOutCanDrop(user, card.CardProp!, card.UnitProp, ref place) ? place : null;
    }

    private int Send(GamePacket command, int now)
    {
        int pause = stands.GetValueOrDefault(command.userid, -1) == now ? Standstill : 0;
        int arrival = now + GameConfig.Instance.UnitCreateDelayMs + delay + chance.Next(jitter + 1) + pause;
        // A connection keeps the order of the commands.
        command.eventTimeMs = Math.Max(lastSent.GetValueOrDefault(command.userid), arrival);
        lastSent[command.userid] = command.eventTimeMs;
        onTheWay.Enqueue((command.Clone(), now), (command.eventTimeMs - Lead, Commands++));
        view.Main.InputQueue_.Push(command);
        if (command.Type_ == GamePacket.Type.ExtraSummon || GameConfig.Instance.IsTransformDeckIndex(command.int1))
            OddCards++;
        return command.eventTimeMs;
    }
}
