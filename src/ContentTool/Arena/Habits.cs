using K;
using K.NetworkPackets;

namespace RuneClash.ContentTool.Arena;

/// <summary>How AI players behave, counted over whole battles: what gives them away and what makes them worth beating.</summary>
public sealed class Habits
{
    private const float OnTheHead = 0.75f;
    private const float Company = 6f;
    private const float LaneBorder = 2f;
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

    public double FullPurse => fullFrames / (double)frames;

    public double LeftLane => Share(leftLanes, laneChoices);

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
                Note(match, commands[seen], heraldSince, acted);
            foreach (enumTeam team in new[] { enumTeam.Blue, enumTeam.Red })
            {
                GameUser user = match.Main.UserManager_.GetUserWithTeam(team)!;
                frames++;
                fullFrames += user.CostIsFull ? 1 : 0;
                if (heraldSince.TryGetValue(team, out int since) && user.HrUnit == null && match.Frame > since + GameConfig.FramesPerSecond)
                {
                    heraldSince.Remove(team);
                    earlyDeaths += match.Frame - since < EarlyDeath ? 1 : 0;
                }
            }
        }
    }

    private void Note(HeadlessMatch match, GamePacket command, Dictionary<enumTeam, int> heraldSince, HashSet<enumTeam> acted)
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
            lonelyHeralds += units.Any(unit =>
                unit.Team == team
                && !unit.IsDead
                && unit.UnitProp.UNIT_TYPE == enumUnitType.CREATURE
                && (unit.Position - place).magnitude <= Company
            )
                ? 0
                : 1;
        }
        if (command.Type_ is not (GamePacket.Type.Summon or GamePacket.Type.ExtraSummon))
            return;
        cards++;
        if (user.Deck.GetCardWithUniqueId(command.int1)?.CardType != enumCardType.CREATURE)
            return;
        creatures++;
        onHeads += units.Any(unit =>
            unit.Team != team
            && !unit.IsDead
            && unit.UnitProp.UNIT_TYPE != enumUnitType.TOWER
            && (unit.Position - place).magnitude <= OnTheHead
        )
            ? 1
            : 0;
        if (
            MathF.Abs(place.x) > LaneBorder
            && !units.Any(unit =>
                unit.Team != team
                && !unit.IsDead
                && unit.UnitProp.UNIT_TYPE != enumUnitType.TOWER
                && (unit.Position - place).magnitude <= Company
            )
            && units.Count(unit => unit.Team != team && unit.UnitProp.HUDUI_SIZE == enumUnitHUDType.Tower && !unit.IsDead) == 2
        )
        {
            laneChoices++;
            leftLanes += place.x * team.TeamMovingDirZ() < 0 ? 1 : 0;
        }
    }

    private static double Share(int part, int all) => all == 0 ? 0 : part / (double)all;
}
