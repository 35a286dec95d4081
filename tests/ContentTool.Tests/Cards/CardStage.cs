using System;
using System.Collections.Generic;
using System.Linq;
using K;
using K.Logic;
using RuneClash.ContentTool.Arena;

namespace RuneClash.ContentTool.Tests.Cards;

/// <summary>The real field with two players who do nothing: a card is played and its text is held against what happens.</summary>
public sealed class CardStage : IDisposable
{
    /// <summary>Harmless, and strong enough for most blows.</summary>
    public const int Hen = 14208;
    public const int Squire = 14503;

    private readonly HeadlessMatch match;
    private int names;

    public CardStage(int blueHerald = 1101)
    {
        _ = RealContent.Host;
        match = new HeadlessMatch(new HeadlessMatchSetup
        {
            Players = [Contender.FromTraining(blueHerald, enumDifficulty.NORMAL).ToPlayer(enumTeam.Blue), Contender.FromTraining(1501, enumDifficulty.NORMAL).ToPlayer(enumTeam.Red)],
            Seed = 1,
        });
        Step(90);
    }

    public GameMain Main => match.Main;

    public GameUser Blue => Main.UserManager_.GetUserWithTeam(enumTeam.Blue)!;

    public GameUser Red => Main.UserManager_.GetUserWithTeam(enumTeam.Red)!;

    public GameCardDataManager BlueCards => Main.GetGameCardDataMgr(Blue.UserId)!;

    public IEnumerable<Unit> Units(enumTeam team, int unitId = 0) =>
        Main.UnitManager_.UnitList.Where(unit => unit.Team == team && !unit.IsDead && (unitId == 0 ? !unit.IsTower() : unit.UnitId == unitId));

    /// <summary>Plays a card for Blue and waits until what it brings can act.</summary>
    public Unit[] Play(int card, float x = 0f, float z = 0f, int xMana = 0, float seconds = 1.2f)
    {
        string name = "played" + names++;
        Main.UnitManager_.CreateUnitWithCardProperty(DB.Instance.FindCardProperty(card)!, 0, 0, 0, enumTeam.Blue, Blue.UserId, x, z, xMana, 1, name, 0f, 0f);
        Step((int)(seconds * 30));
        return Main.UnitManager_.UnitList.Where(unit => unit.UnitSerialName == name).ToArray();
    }

    public Unit Put(enumTeam team, int unitId, float x, float z)
    {
        UnitProperty row = DB.Instance.FindUnitProperty(unitId) ?? throw new ArgumentException($"No unit {unitId}.");
        return Main.UnitManager_.CreateUnit_Internal(UnitCreateParam.Create(
            team, new Vector3(x, 0f, z), null, row, -1, (team == enumTeam.Blue ? Blue : Red).UserId, enumUnitSummonStyle.None, 1, 0f, 0f, false, "", -1,
            true, null, null, null, false))!;
    }

    public Unit Foe(int unitId = Hen, float x = 0f, float z = 1.5f) => Put(enumTeam.Red, unitId, x, z);

    public Unit Friend(int unitId = Hen, float x = 0f, float z = -1.5f) => Put(enumTeam.Blue, unitId, x, z);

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
