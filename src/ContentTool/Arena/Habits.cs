using K;
using K.NetworkPackets;

namespace RuneClash.ContentTool.Arena;

/// <summary>Counts over whole battles how AI players behave, to find habits that look unlike a person's.</summary>
public sealed class Habits
{
    /// <summary>A creature that is dropped within this distance of an enemy counts as dropped on his head.</summary>
    private const float OnTheHead = 0.75f;

    /// <summary>Units within this distance are near each other.</summary>
    private const float Company = 6f;

    /// <summary>A position belongs to one of the two lanes if its x coordinate is farther than this from the middle of the board.</summary>
    private const float LaneBorder = 2f;

    /// <summary>A Herald has died early if he dies within this number of frames after he was summoned.</summary>
    private const int EarlyDeath = 10 * GameConfig.FramesPerSecond;

    private readonly List<float> firstActs = [];
    private int sides;
    private int frames;
    private int fullFrames;
    private int cards;
    private int creatures;
    private int onHeads;
    private int laneChoices;
    private int leftLanes;
    private int heralds;
    private int lonelyHeralds;
    private int earlyDeaths;

    public double CardsPerSide => cards / (double)sides;

    /// <summary>Seconds until a player's first command: the mean and the standard deviation.</summary>
    public (double Mean, double Deviation) FirstAct
    {
        get
        {
            if (firstActs.Count == 0)
                return default;
            double mean = firstActs.Average();
            return (mean, Math.Sqrt(firstActs.Average(act => (act - mean) * (act - mean))));
        }
    }

    /// <summary>The share of time in which a player's mana is full.</summary>
    public double FullPurse => fullFrames / (double)frames;

    /// <summary>
    /// The share of creatures that AI players drop in the left lane, seen from their own side, among those dropped in a lane. Creatures
    /// don't count if an enemy nearby or a fallen tower decides the lane.
    /// </summary>
    public double LeftLane => Share(leftLanes, laneChoices);

    /// <summary>The share of Heralds who are summoned where no creature of their side is near.</summary>
    public double LonelyHeralds => Share(lonelyHeralds, heralds);

    public double DroppedOnHeads => Share(onHeads, creatures);

    public double HeraldsDeadEarly => Share(earlyDeaths, heralds);

    public void Watch(Contender blue, Contender red, int seed)
    {
        using HeadlessMatch match = Duel.Start(blue, red, seed);
        Dictionary<enumTeam, int> heraldSince = [];
        HashSet<enumTeam> acted = [];
        int seen = 0;
        sides += 2;
        while (!match.IsOver)
        {
            match.Step();
            List<GamePacket> commands = match.Main.InputQueue_.GetRunList();
            for (; seen < commands.Count; seen++)
                Count(match, commands[seen], heraldSince, acted);
            foreach (enumTeam team in new[] { enumTeam.Blue, enumTeam.Red })
            {
                GameUser user = match.Main.UserManager_.GetUserWithTeam(team)!;
                frames++;
                fullFrames += user.CostIsFull ? 1 : 0;
                // The summoning is counted before it takes effect, so the Herald may still be missing in the first second.
                if (heraldSince.TryGetValue(team, out int since) && user.HrUnit == null && match.Frame > since + GameConfig.FramesPerSecond)
                {
                    heraldSince.Remove(team);
                    earlyDeaths += match.Frame - since < EarlyDeath ? 1 : 0;
                }
            }
        }
    }

    private void Count(HeadlessMatch match, GamePacket command, Dictionary<enumTeam, int> heraldSince, HashSet<enumTeam> acted)
    {
        GameUser user = match.Main.UserManager_.FindUser(command.userid)!;
        enumTeam team = user.Team;
        if (acted.Add(team))
            firstActs.Add(command.eventTimeMs / 1000f);
        Vector3 place = new(command.float1, 0f, command.float2);
        List<Unit> units = match.Main.UnitManager_.UnitList;
        if (command.Type_ == GamePacket.Type.HrSummon)
        {
            heralds++;
            heraldSince[team] = match.Frame;
            bool hasCompany = units.Any(unit =>
                unit.Team == team && unit.UnitProp.UNIT_TYPE == enumUnitType.CREATURE && IsNear(unit, Company)
            );
            lonelyHeralds += hasCompany ? 0 : 1;
        }
        if (command.Type_ is not (GamePacket.Type.Summon or GamePacket.Type.ExtraSummon))
            return;
        cards++;
        if (user.Deck.GetCardWithUniqueId(command.int1)?.CardType != enumCardType.CREATURE)
            return;
        creatures++;
        onHeads += IsEnemyNear(OnTheHead) ? 1 : 0;
        int enemySideTowers = units.Count(unit => unit.Team != team && unit.UnitProp.HUDUI_SIZE == enumUnitHUDType.Tower && !unit.IsDead);
        // the player chooses a lane freely only if no enemy and no fallen tower decides for him
        if (MathF.Abs(place.x) > LaneBorder && !IsEnemyNear(Company) && enemySideTowers == 2)
        {
            laneChoices++;
            leftLanes += place.x * team.TeamMovingDirZ() < 0 ? 1 : 0;
        }

        bool IsNear(Unit unit, float distance) => !unit.IsDead && (unit.Position - place).magnitude <= distance;

        bool IsEnemyNear(float distance) =>
            units.Any(unit => unit.Team != team && unit.UnitProp.UNIT_TYPE != enumUnitType.TOWER && IsNear(unit, distance));
    }

    private static double Share(int part, int all) => all == 0 ? 0 : part / (double)all;
}
