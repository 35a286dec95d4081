namespace K.Logic.Skill;

/// <summary>The events that can fulfil conditions of skills.</summary>
public enum SkillEventKind
{
    UsedSkill,
    Kill,
    Attacked,
    Summon,
    Die,
    UseCard,
    EnterField,
    AbilityDone,
}

/// <summary>
/// An event on the field that is reported to the skill conditions of one unit. <see cref="Self"/> is that unit, or null for UsedSkill.
/// </summary>
public readonly record struct SkillEvent(
    SkillEventKind Kind,
    Unit? Self = null,
    Unit? Other = null,
    CardProperty? Card = null,
    enumTeam Team = enumTeam.Unknown,
    int Value = 0,
    int Value2 = 0
);

/// <summary>Base of skill conditions and of the classes that hold them. Each public method reports one kind of event.</summary>
public abstract class SkillEventReceiver
{
    public void Cumulative_SkillCount(int skillID) => Receive(new SkillEvent(SkillEventKind.UsedSkill, Value: skillID));

    public void Check_Kill(Unit self, Unit other) => Receive(new SkillEvent(SkillEventKind.Kill, self, other));

    public void Check_Attacked(Unit self, Unit other, int damage) =>
        Receive(new SkillEvent(SkillEventKind.Attacked, self, other, Value: damage));

    public void Check_Summon(Unit self, Unit other) => Receive(new SkillEvent(SkillEventKind.Summon, self, other));

    public void Check_Die(Unit self, Unit other) => Receive(new SkillEvent(SkillEventKind.Die, self, other));

    public void Check_UseCard(Unit self, CardProperty cardProp, enumTeam ownerTeam) =>
        Receive(new SkillEvent(SkillEventKind.UseCard, self, Card: cardProp, Team: ownerTeam));

    public void Check_EnterField(Unit self) => Receive(new SkillEvent(SkillEventKind.EnterField, self));

    public void Check_SkillAbilityDone(Unit self, int skillID, int abilityID) =>
        Receive(new SkillEvent(SkillEventKind.AbilityDone, self, Value: skillID, Value2: abilityID));

    internal abstract void Receive(in SkillEvent e);
}
