using K;
using K.Logic;
using Xunit;
using static RuneClash.ContentTool.Tests.Cards.CardStage;
using static RuneClash.ContentTool.Tests.Cards.HeraldPromises;

namespace RuneClash.ContentTool.Tests.Cards;

/// <summary>
/// Tests of what the texts of the black cards promise, by card id. <see cref="CardTests"/> runs them. Positions are x and z. `Until` and
/// `Blows` take seconds, `Step` takes frames. Shares in the table of skills are ten-thousandths.
/// </summary>
internal static class BlackPromises
{
    private const int WickRat = 14301;
    private const int WaxStub = 14307;

    public static readonly Dictionary<int, Action<CardStage>> All = new()
    {
        // Wick Rats: five rats. Their hits do only half the damage to towers.
        [2301] = s =>
        {
            Unit[] rats = s.Play(2301, 6.5f, 6, seconds: 1.8f);
            Assert.Equal(5, rats.Length);
            Unit tower = s.Tower(enumTeam.Red, 1);
            Assert.Contains((rats[0].UnitProp.ATK + 1) / 2, s.Blows(tower, 4));
        },
        // Snuffer Deacon: he kills up to two small allies near him, but no large ones. One gives him hit points, two also give him more
        // attack power (`FRENZY`).
        [2302] = s =>
        {
            Unit giant = s.Friend(Warden, 0, -2);
            Unit a = s.Friend(Hen, 1, 0);
            Unit b = s.Friend(Hen, -1, 0);
            s.Step(30);
            Unit deacon = s.Play(2302, seconds: 2)[0];
            Assert.True(a.IsDead && b.IsDead);
            Assert.False(giant.IsDead);
            Assert.Equal(deacon.UnitProp.MAX_HP + Skill(23024).VALUE12, deacon.Status.MaxHp);
            Assert.True(deacon.Has(enumAbility.FRENZY));

            using CardStage one = new();
            Unit last = one.Friend(Hen, 1, 0);
            Unit large = one.Friend(Warden, -1, 0);
            Unit other = one.Play(2302, seconds: 2)[0];
            Assert.Equal((true, false), (last.IsDead, large.IsDead));
            Assert.Equal(other.UnitProp.MAX_HP + Skill(23023).VALUE12, other.Status.MaxHp);
            Assert.False(other.Has(enumAbility.FRENZY));
        },
        // Twice-Lit Monk: when he falls, he stands up again with a share of his hit points, but only once.
        [2303] = s =>
        {
            Unit monk = s.Play(2303)[0];
            Unit foe = s.Foe(z: 12);
            s.Hit(monk, foe, 5000);
            Assert.True(s.Until(() => !monk.IsDead && monk.Status.Hp > 0, 5));
            Assert.Equal(monk.Status.MaxHp * Skill(23038).VALUE13 / 10000f, monk.Status.Hp, 2f);
            s.Step(60);
            s.Hit(monk, foe, 5000);
            s.Step(150);
            Assert.True(monk.IsDead);
        },
        // Moth Widow: each bite heals her by a share of her maximum hit points.
        [2304] = s =>
        {
            Unit foe = s.Post(enumTeam.Red, 0, 2);
            Unit widow = s.Play(2304)[0];
            s.Hit(widow, foe, 200);
            int bites = s.Blows(foe, 4).Count;
            Assert.Equal(200 - (bites * widow.Status.MaxHp * Skill(23041).VALUE12 / 10000f), widow.Lost(), 2f);

            // Among several enemies she flies to one of them, instead of turning to another one all the time.
            using CardStage around = new();
            Unit[] foes =
            [
                around.Post(enumTeam.Red, 0, 5),
                around.Post(enumTeam.Red, -4, 1),
                around.Post(enumTeam.Red, 4, 1),
                around.Post(enumTeam.Red, 0, -3),
            ];
            around.Play(2304);
            Assert.True(around.Until(() => foes.Any(static foe => foe.Lost() > 0), 4));
        },
        // Candle Cellar: a Wick Rat climbs out every few seconds, and two more when the cellar falls.
        [2305] = s =>
        {
            Unit cellar = s.Play(2305, 0, -6)[0];
            Assert.True(s.Until(() => s.Units(enumTeam.Blue, WickRat).Any(), 5));
            int first = s.Main.Simulator_.CurrentFrameCount;
            Assert.True(s.Until(() => s.Units(enumTeam.Blue, WickRat).Count() == 2, 8));
            // The cooldown begins when the action of the skill has ended. The action takes 0.6 s.
            Assert.Equal(Skill(23052).COOLTIME + 0.6f, (s.Main.Simulator_.CurrentFrameCount - first) / 30f, 0.2f);
            s.Hit(cellar, s.Foe(z: 12), 5000);
            Assert.True(s.Until(() => s.Units(enumTeam.Blue, WickRat).Count() == 4, 2));
        },
        // Burial Chalk: enemies in the area lose a share of their maximum hit points, and then burn for some seconds. For a while, the
        // opponent can drop no figures there.
        [2306] = s =>
        {
            Unit giant = s.Foe(Warden, 0, -6);
            s.Play(2306, 0, 6, seconds: 0.5f);
            // `FigureOutCanDrop` moves `asked` to the square on which Red's card would land. It must not land where the chalk is.
            Vector3 asked = new(0, 0, 6);
            CardProperty guards = DB.Instance.FindCardProperty(2101)!;
            bool canDrop = s.Main.SpawnArea_.FigureOutCanDrop(s.Red, guards, DB.Instance.FindUnitProperty(210101), ref asked);
            Assert.False(canDrop && (asked - new Vector3(0, 0, 6)).magnitude < 1);
            s.Play(2306, 0, -6, seconds: 0.3f);
            float share = Skill(23068).VALUE12 / 10000f;
            Assert.InRange(giant.Lost(), (giant.Status.MaxHp * share) - 1, giant.Status.MaxHp * (share + 0.08f));
            Assert.True(s.Blows(giant, 5).Count >= 3);
        },
        // Last Wish: the allies who are in the area at that moment leave a Wax Stub behind if they fall within some seconds.
        [2307] = s =>
        {
            Unit friend = s.Friend(Hen, 0, 0);
            Unit later = s.Friend(Hen, 1, 0);
            Unit foe = s.Foe(z: 12);
            s.Play(2307, seconds: 0.3f);
            s.Hit(friend, foe, 5000);
            Assert.True(s.Until(() => s.Units(enumTeam.Blue, WaxStub).Any(), 2));
            s.Step(300);
            int stubs = s.Units(enumTeam.Blue, WaxStub).Count();
            s.Hit(later, foe, 5000);
            s.Step(60);
            Assert.Equal(stubs, s.Units(enumTeam.Blue, WaxStub).Count());

            using CardStage late = new();
            late.Friend(Hen, 0, 0);
            late.Play(2307, seconds: 0.3f);
            Unit newcomer = late.Friend(Hen, 1, 0);
            late.Step(3);
            late.Hit(newcomer, late.Foe(z: 12), 5000);
            Assert.False(late.Until(() => late.Units(enumTeam.Blue, WaxStub).Any(), 2));

            // the flames also go out in time when there is no ally
            using CardStage empty = new();
            empty.Play(2307, seconds: 0.3f);
            Unit wish = Assert.Single(empty.Units(enumTeam.Blue));
            Assert.False(empty.Until(() => wish.IsDead, 5));
            Assert.True(empty.Until(() => wish.IsDead, 0.5f));
        },
        // The Long Debt: it takes all mana of its player, and lowers his maximum by 2. Every 10 seconds it makes an enemy fight for it for
        // some seconds. Below a fifth of its hit points it bursts, and hurts the enemies near it.
        [2308] = s =>
        {
            Unit foe = s.Foe(Squire, 0, 4);
            Unit comrade = s.Post(enumTeam.Red, 0, 5.5f);
            Unit debt = s.Play(2308)[0];
            Assert.InRange(s.Blue.CostGauge, 0f, 1f);
            Assert.Equal(8, s.Blue.CostGaugeMax);
            Assert.True(s.Until(() => foe.Has(enumAbility.CONTROL), 8));
            Assert.Contains(foe.UnitProp.ATK, s.Blows(comrade, 4));
            Assert.True(s.Until(() => !foe.Has(enumAbility.CONTROL), 0.5f));
            Unit near = s.Post(enumTeam.Red, debt.Position.x + 2, debt.Position.z);
            s.Hit(debt, near, debt.Status.Hp - (debt.Status.MaxHp / 6));
            Assert.True(s.Until(() => debt.IsDead, 3));
            Assert.True(near.Lost() >= debt.UnitProp.MAX_HP / 5);
        },
    };
}
