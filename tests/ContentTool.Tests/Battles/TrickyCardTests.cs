/*
 * Plays single cards into a fresh battle with a fixed seed and checks the one event that each card
 * is about. A table pairs a readable name with a script; the theory takes the names as its data
 * and finds the script again by name, so another card needs only another entry. A script places
 * units directly, plays its card for Blue and then steps the battle until a condition holds or its
 * time is up.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using K;
using K.Logic;

namespace RuneClash.ContentTool.Tests.Battles;

/// <summary>Cards whose point is a turn of events, each played once into a small scene. Their numbers may change, the turn may not.</summary>
public class TrickyCardTests
{
    /// <summary>
    /// An id from the table of units, as `Put` takes it. `Play` takes card ids such as 2303
    /// instead.
    /// </summary>
    private const int Thimble = 210101;
    private const int Warden = 210201;

    private static readonly Dictionary<string, Action<Scene>> Turns = new()
    {
        ["Twice-Lit Monk rises once"] = s =>
        {
            Unit monk = s.Play(2303);
            s.Kill(monk);
            Assert.True(s.Until(() => !monk.IsDead, 6f));
            Assert.InRange(monk.Status.HpPercent, 10, 60);
            s.Kill(monk);
            // This wait must run out: the monk has to stay dead for all 180 frames after the
            // second kill.
            Assert.False(s.Until(() => !monk.IsDead, 6f));
        },
        ["The Long Debt turns an enemy against his own"] = s =>
        {
            Unit[] wardens = [s.Put(enumTeam.Red, Warden, 0f, 2f), s.Put(enumTeam.Red, Warden, 1f, 3f)];
            s.Play(2308);
            // One warden is enough here, but it must side with Blue and aim at a unit of Red in
            // the same frame. The next wait ends only when both are back with Red.
            Assert.True(s.Until(() => wardens.Any(unit => unit.AllyTeamWithConfuse == enumTeam.Blue && unit.targetCtrl.TargetUnit_?.Team == enumTeam.Red), 10f));
            Assert.True(s.Until(() => wardens.All(unit => unit.AllyTeamWithConfuse == enumTeam.Red), 10f));
        },
        ["Acorn Squire grows up"] = s =>
        {
            Unit squire = s.Play(2503);
            Assert.True(s.Until(() => s.Living(14503).Any(), 12f));
            Assert.DoesNotContain(squire, s.Main.UnitManager_.UnitList);
        },
        ["Clerk of Mirrors copies a card and makes a hen of a giant"] = s =>
        {
            Unit giant = s.Put(enumTeam.Red, Warden, 0f, 5f);
            s.Play(2208);
            Assert.NotNull(s.Main.GetGameCardDataMgr(1)!.extraCard);
            Assert.True(s.Until(() => s.Living(14208).Any(), 12f));
            Assert.True(s.Until(() => s.Main.UnitManager_.UnitList.Contains(giant), 6f));
        },
        ["Snuffer Deacon feeds on two small allies"] = s =>
        {
            // They stand at x = -1, 0 and 1. With three on offer, exactly two deaths show the
            // limit.
            Unit[] allies = [.. Enumerable.Range(0, 3).Select(i => s.Put(enumTeam.Blue, Thimble, i - 1f, -2f))];
            Unit deacon = s.Play(2302);
            // Taken from the table row, because the deacon may have fed already while `Play` was
            // stepping, and his status would then hold the raised value.
            int before = deacon.UnitProp.MAX_HP;
            s.Step(10);
            Assert.Equal(2, allies.Count(unit => unit.IsDead));
            Assert.True(deacon.Status.MaxHp > before && deacon.Status.AttackPower > deacon.UnitProp.ATK);
        },
        ["Looking-Glass Twin gives blows back"] = s =>
        {
            Unit twin = s.Play(2203);
            Unit warden = s.Put(enumTeam.Red, Warden, 0f, 8f);
            warden.ClearTarget();
            int hp = warden.Status.Hp;
            twin.OnHit(enumAbility.ATTACK_DAMAGE, enumRangeType.SHORT_RANGE, warden, 100);
            s.Step(1);
            Assert.True(warden.Status.Hp < hp);
        },
        ["Last Wish leaves a stub for the fallen"] = s =>
        {
            Unit ally = s.Put(enumTeam.Blue, Thimble, 0f, -1f);
            s.Play(2307);
            s.Kill(ally);
            Assert.True(s.Until(() => s.Living(14307).Any(unit => unit.Team == enumTeam.Blue), 1f));
        },
        ["Goose Drover's geese come to him and go with him"] = s =>
        {
            Unit drover = s.Play(2507);
            s.Step(5);
            // Copied into an array before the drover falls. `Living` is lazy and leaves out the
            // dead, so a query read after the kill would skip dead geese and the check below could
            // pass on an empty list.
            Unit[] geese = [.. s.Living(14507)];
            Assert.NotEmpty(geese);
            s.Kill(drover);
            Assert.All(geese, goose => Assert.True(goose.IsDead));
        },
        ["Furnace Regent makes the whole hand imps"] = s =>
        {
            s.Play(2408);
            Assert.All(s.Main.GetGameCardDataMgr(1)!.handCardArray!, card => Assert.Equal(2401, card!.CardProp!.CARD_BASE_ID));
        },
        ["Fuse Imp goes off at the first blow"] = s =>
        {
            Unit skater = s.Put(enumTeam.Red, 220101, 0f, 4f);
            Unit imp = s.Play(2401);
            Assert.True(s.Until(() => skater.Status.Hp < skater.Status.MaxHp, 6f));
            Assert.True(s.Until(() => imp.IsDead, 1f));
        },
        ["Crooked Signpost leads walkers astray"] = s =>
        {
            Unit walker = s.Put(enumTeam.Red, Thimble, 6f, 3f);
            Unit signpost = s.Play(2505);
            Assert.True(s.Until(() => walker.MoveTargetPos == signpost.Position || walker.targetCtrl.TargetUnit_ == signpost, 4f));
        },
    };

    public static TheoryData<string> Names => [.. Turns.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void Takes_its_turn(string name)
    {
        using Scene scene = new();
        Turns[name](scene);
    }

    /// <summary>The middle of the field, with full hands.</summary>
    private sealed class Scene : IDisposable
    {
        private readonly HeadlessMatch match;

        public Scene()
        {
            _ = RealContent.Host;
            match = new HeadlessMatch(new HeadlessMatchSetup
            {
                Players =
                [
                    HeadlessMatchSetup.Player(1, enumTeam.Blue, 1101, 2101, 2102, 2103, 2104, 2105, 2106, 2107),
                    HeadlessMatchSetup.Player(2, enumTeam.Red, 1101, 2101, 2102, 2103, 2104, 2105, 2106, 2107),
                ],
                Seed = 1,
            });
            // At 30 frames per second this is a little over 8 s, which pass before any script
            // begins.
            Step(250);
        }

        public GameMain Main => match.Main;

        public IEnumerable<Unit> Living(int unitId) => Main.UnitManager_.UnitList.Where(unit => !unit.IsDead && unit.UnitId == unitId);

        public Unit Put(enumTeam team, int unitId, float x, float z) => Main.UnitManager_.CreateUnit_Internal(UnitCreateParam.Create(
            team, new Vector3(x, 0f, z), null, DB.Instance.FindUnitProperty(unitId), -1, (long)team, enumUnitSummonStyle.None, 1, 0f, 0f,
            false, "", -1, true, null, null, null, false))!;

        /// <summary>Blue plays a card at the middle line; its unit has done what it does on arrival.</summary>
        public Unit Play(int cardId)
        {
            Main.UnitManager_.CreateUnitWithCardProperty(
                DB.Instance.FindCardProperty(cardId)!, 0, 0, 0, enumTeam.Blue, 1, 0f, -0.5f, 0, 1, "", 0f, 0f);
            Step(1);
            // Takes the last unit in the list, one frame after the card was played, as the one it
            // brought. If a card brings several, the caller gets only the last.
            Unit unit = Main.UnitManager_.UnitList[^1];
            Assert.True(Until(() => unit.Fsm.GetCurrentStateEnum() is not (enumUnitState.Ready or enumUnitState.WaitReadyEndAfterGlobalDelay), 4f));
            Step(2);
            return unit;
        }

        /// <summary>
        /// Kills without a blow or a killer, then steps one frame so that effects of the death can
        /// begin before the script goes on.
        /// </summary>
        public void Kill(Unit unit)
        {
            unit.OnDie();
            Step(1);
        }

        /// <summary>
        /// `Run` wants the number of the frame to stop at, so the count is added to the current
        /// one.
        /// </summary>
        public void Step(int frames) => match.Run(untilFrame: match.Frame + frames);

        /// <summary>
        /// Looks before each step and once more after the last, so a condition that holds already
        /// costs no frame, and one met in the very last step still counts. With 6 s it steps at
        /// most 180 times.
        /// </summary>
        public bool Until(Func<bool> holds, float seconds)
        {
            for (int frame = 0; frame < seconds * 30f && !holds(); frame++)
            {
                match.Step();
            }
            return holds();
        }

        public void Dispose() => match.Dispose();
    }
}
