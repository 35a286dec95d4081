using K.Logic;
using Xunit;
using static RuneClash.ContentTool.Tests.Cards.CardStage;

namespace RuneClash.ContentTool.Tests.Cards;

/// <summary>
/// Checks what the text of each Herald's card says. The keys are card ids. Positions are x and z. <c>Until</c> and <c>Blows</c> take
/// seconds, <c>Step</c> takes frames. Shares in the table of skills are ten-thousandths.
/// </summary>
internal static class HeraldPromises
{
    public static readonly Dictionary<int, Action<CardStage>> All = new()
    {
        // Maud: allies near her take less damage. Her skill ends their debuffs and absorbs the next three hits on each of them.
        [1101] = s =>
        {
            Unit friend = s.Friend(Squire, 2, -6);
            Unit foe = s.Foe(z: 12);
            s.Herald(0, -6);
            s.Until(() => friend.Has(enumAbility.DAMAGE_REDUCE), 3);
            s.Hit(friend, foe, 100);
            int felt = 100 - (Skill(11013).VALUE13 / 100);
            Assert.Equal(felt, friend.Lost());

            // slow the friend down: the skill must end that
            friend.BuffCtrl.AddBuff(0, DB.Instance.FindAbilityProperty(102601)!, 60f, BuffState.LifeType.Time).SetValue1(-0.5f);
            s.HeraldSkill(0, -6);
            Assert.True(s.Until(() => friend.Has(enumAbility.BARRIER), 3));
            Assert.False(friend.Has(enumAbility.MOVE_SPEED_CHANGE));
            for (int blow = 0; blow < 3; blow++)
                s.Hit(friend, foe, 100);
            Assert.Equal(felt, friend.Lost());
            s.Hit(friend, foe, 100);
            Assert.Equal(2 * felt, friend.Lost());
        },
        // Corvin: his player gets mana faster (`ManaRegenTime` is mana per second). His skill freezes the enemies around a place.
        [1201] = s =>
        {
            float plain = s.Blue.ManaRegenTime;
            s.Herald(0, -6);
            Assert.True(s.Until(() => s.Blue.ManaRegenTime > plain * 1.05f, 7));
            Unit foe = s.Foe(Squire, 0, 0);
            Unit aside = s.Foe(Squire, 5, 0);
            Unit friend = s.Friend(Squire, 1, 0);
            s.HeraldSkill(0, 0);
            Assert.True(s.Until(() => foe.Has(enumAbility.FREEZE), 3));
            Assert.False(aside.Has(enumAbility.FREEZE) || friend.Has(enumAbility.FREEZE));
            Assert.True(s.Until(() => !foe.Has(enumAbility.FREEZE), 2.2f));
        },
        // Tallowick: each of her attacks heals her. Her skill hits the enemy with the most hit points near her, with twice her attack
        // power.
        [1301] = s =>
        {
            Unit weak = s.Post(enumTeam.Red, 0, -4);
            Unit strong = s.Post(enumTeam.Red, 2, -2);
            strong.Status.SetHP(200000, 200000);
            Unit tallowick = s.Herald(0, -6);
            s.Hit(tallowick, weak, 600);
            int lost = tallowick.Lost();
            Assert.NotEmpty(s.Blows(weak, 2));
            Assert.InRange(tallowick.Lost(), 1, lost - 1);

            s.HeraldSkill(0, -6);
            Assert.True(s.Until(() => strong.Lost() > 0, 4));
            Assert.Equal(2 * tallowick.UnitProp.ATK, strong.Lost());
        },
        // Brask: below half of his hit points he gets stronger for a while, again and again. His skill is fire that hits several times.
        [1401] = s =>
        {
            Unit foe = s.Post(enumTeam.Red, 0, -3);
            Unit brask = s.Herald(0, -6);
            Assert.False(brask.Has(enumAbility.FRENZY));
            s.Hit(brask, foe, brask.Status.MaxHp * 6 / 10);
            for (int again = 0; again < 2; again++)
            {
                Assert.True(s.Until(() => brask.Has(enumAbility.FRENZY), 13));
                Assert.True(s.Until(() => !brask.Has(enumAbility.FRENZY), 13));
            }
            s.HeraldSkill(0, 0);
            int flames = s.Blows(foe, 4).Count(blow => blow == Skill(14015).VALUE11);
            Assert.InRange(flames, 4, 6);
        },
        // Yarrow: he heals himself when nobody has hit him for three seconds. His skill heals him, and raises his maximum hit points by a
        // quarter for a while.
        [1501] = s =>
        {
            Unit yarrow = s.Herald(0, -10);
            int health = yarrow.Status.MaxHp;
            s.Hit(yarrow, s.Foe(z: 12), 600);
            int lost = yarrow.Lost();
            s.Step(60);
            Assert.Equal(lost, yarrow.Lost());
            Assert.True(s.Until(() => yarrow.Lost() < lost, 5));

            lost = yarrow.Lost();
            s.HeraldSkill(0, -10);
            Assert.True(s.Until(() => yarrow.Status.MaxHp > health, 3));
            Assert.Equal(health * 5 / 4, yarrow.Status.MaxHp, 1f);
            Assert.True(yarrow.Status.Hp > health - lost + (health / 4));
            Assert.True(s.Until(() => yarrow.Status.MaxHp == health, 9));
        },
    };

    public static SkillProperty Skill(int id) => DB.Instance.FindSkillProperty(id)!;
}
