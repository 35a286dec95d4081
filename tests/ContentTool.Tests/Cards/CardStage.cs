using K;
using K.Logic;
using K.NetworkPackets;
using RuneClash.ContentTool.Arena;
using Xunit;

namespace RuneClash.ContentTool.Tests.Cards;

/// <summary>The real field with two players who do nothing. Tests play a card there and check that it does what its text says.</summary>
public sealed class CardStage : IDisposable
{
    /// <summary>A slow unit with 200 hit points that never attacks.</summary>
    public const int Hen = 14208;

    /// <summary>A large unit with many hit points.</summary>
    public const int Warden = 210201;

    /// <summary>A unit that walks and fights.</summary>
    public const int Squire = 14503;

    /// <summary>A building to which enemies walk.</summary>
    public const int Signpost = 250501;

    private readonly HeadlessMatch match;
    private readonly Dictionary<int, int> playedAt = [];
    private int names;

    /// <param name="blueCards">Blue's deck. If empty, he has the deck of an AI player with the same Herald.</param>
    public CardStage(int blueHerald = 1101, int heraldLevel = 1, params int[] blueCards)
    {
        _ = RealContent.Host;
        PlayerList.Player blue = Contender.FromTraining(blueHerald, enumDifficulty.NORMAL).ToPlayer(enumTeam.Blue);
        blue.deck!.hr = new Card(blueHerald, heraldLevel) { skinId = blue.deck.hr!.skinId };
        if (blueCards.Length > 0)
            blue.deck = new CardDeck
            {
                hr = blue.deck!.hr,
                cards = [.. blueCards.Select(card => new Card(card, 1))],
                mapColor = blue.deck.mapColor,
            };
        match = new HeadlessMatch(
            new HeadlessMatchSetup
            {
                Players = [blue, Contender.FromTraining(1501, enumDifficulty.NORMAL).ToPlayer(enumTeam.Red)],
                Seed = 1,
            }
        );
        Step(90);
    }

    public GameMain Main => match.Main;

    public GameUser Blue => Main.UserManager_.GetUserWithTeam(enumTeam.Blue)!;

    public GameUser Red => Main.UserManager_.GetUserWithTeam(enumTeam.Red)!;

    public GameCardDataManager BlueCards => Main.GetGameCardDataMgr(Blue.UserId)!;

    public IEnumerable<Unit> Units(enumTeam team, int unitId = 0) =>
        Main.UnitManager_.UnitList.Where(unit =>
            unit.Team == team && !unit.IsDead && (unitId == 0 ? !unit.IsTower() : unit.UnitId == unitId)
        );

    /// <summary>Plays a card for Blue, waits for <paramref name="seconds"/>, and returns its units.</summary>
    public Unit[] Play(int card, float x = 0f, float z = 0f, int xMana = 0, float seconds = 1.2f, int level = 1)
    {
        string name = "played" + names++;
        Main.UnitManager_.CreateUnitWithCardProperty(
            DB.Instance.FindCardProperty(card)!,
            skinID: 0,
            emblemGroupID: 0,
            emblemGrade: 0,
            enumTeam.Blue,
            Blue.UserId,
            x,
            z,
            xMana,
            level,
            name,
            baseWayX: 0f,
            baseWayZ: 0f
        );
        Step((int)(seconds * 30));
        Unit[] units = Main.UnitManager_.UnitList.Where(unit => unit.UnitSerialName == name).ToArray();
        foreach (Unit unit in units)
            playedAt.Add(unit.EntityId, Main.Simulator_.CurrentFrameCount - (int)(seconds * 30));
        return units;
    }

    /// <summary>Checks that a building falls after the lifetime in its table row.</summary>
    public void StandsItsTime(Unit building)
    {
        Until(() => building.IsDead, 90);
        Assert.Equal(building.UnitProp.LIFETIME, (Main.Simulator_.CurrentFrameCount - playedAt[building.EntityId]) / 30f, 1.5f);
    }

    public Unit Put(enumTeam team, int unitId, float x, float z) =>
        Put(team, DB.Instance.FindUnitProperty(unitId) ?? throw new ArgumentException($"No unit {unitId}."), x, z);

    private Unit Put(enumTeam team, UnitProperty row, float x, float z)
    {
        return Main.UnitManager_.CreateUnit_Internal(
            new UnitCreateParam
            {
                team = team,
                pos = new Vector3(x, 0f, z),
                unitProp = row,
                ownerUserId = (team == enumTeam.Blue ? Blue : Red).UserId,
                level = 1,
            }
        )!;
    }

    /// <param name="side">-1 for the side tower at a negative x, 1 for the one at a positive x.</param>
    public Unit Tower(enumTeam team, int side) =>
        Main.UnitManager_.UnitList.First(unit => unit.IsTower() && unit.Team == team && unit.Position.x * side > 3);

    public Unit Foe(int unitId = Hen, float x = 0f, float z = 1.5f) => Put(enumTeam.Red, unitId, x, z);

    public Unit Friend(int unitId = Hen, float x = 0f, float z = -1.5f) => Put(enumTeam.Blue, unitId, x, z);

    /// <summary>A unit with 90,000 hit points that neither moves nor attacks.</summary>
    public Unit Post(enumTeam team, float x, float z)
    {
        UnitProperty row = DB.Instance.FindUnitProperty(Hen)!.Clone();
        row.MOVESPEED = 0.001f;
        Unit unit = Put(team, row, x, z);
        unit.Status.SetHP(90000, 90000);
        return unit;
    }

    /// <summary>Summons the blue Herald by a command, as a player does.</summary>
    public Unit Herald(float x, float z)
    {
        Send(GameUserAction.CreateHrUnit(x, z, Blue.UserId, Blue.Deck.HeraldCard!.Level, enumTeam.Blue));
        Until(() => Blue.HrUnit != null);
        Step(45);
        return Blue.HrUnit!;
    }

    public void HeraldSkill(float x, float z)
    {
        Send(GameUserAction.CreateHrSkillReserve(Blue.UserId, true, x, z));
        Step(20);
    }

    public void Send(GamePacket command)
    {
        command.eventTimeMs = GameUserAction.GetEventFrameForAI(Main);
        Main.InputQueue_.Push(command);
    }

    /// <summary>
    /// Lists the hit points that a unit loses in each frame during the next <paramref name="seconds"/>. Frames in which it loses none are
    /// left out.
    /// </summary>
    public List<int> Blows(Unit unit, float seconds)
    {
        List<int> blows = [];
        for (int frame = 0; frame < seconds * 30; frame++)
        {
            int before = unit.Status.Hp;
            match.Step();
            if (unit.Status.Hp < before)
                blows.Add(before - unit.Status.Hp);
        }
        return blows;
    }

    public void Step(int frames = 1)
    {
        for (int i = 0; i < frames && !match.IsOver; i++)
            match.Step();
    }

    public bool Until(Func<bool> holds, float seconds = 10f)
    {
        for (int i = 0; i < seconds * 30 && !holds(); i++)
            match.Step();
        return holds();
    }

    public void Hit(Unit unit, Unit by, int damage)
    {
        unit.OnHit(enumAbility.ATTACK_DAMAGE, enumRangeType.SHORT_RANGE, by, damage);
        Step();
    }

    public void Dispose() => match.Dispose();
}

internal static class UnitQuestions
{
    public static bool IsTower(this Unit unit) => unit.UnitProp.UNIT_TYPE == enumUnitType.TOWER;

    public static bool Has(this Unit unit, enumAbility kind) => unit.BuffCtrl.IsActiveBuff(kind);

    public static int Lost(this Unit unit) => unit.Status.MaxHp - unit.Status.Hp;

    public static float DistanceTo(this Unit unit, Unit other) => (unit.Position - other.Position).magnitude;
}
