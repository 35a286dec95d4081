namespace K.Logic.Skill;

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

/// <summary>Something that happened on the field, told to the conditions of one unit (<see cref="Self"/>).</summary>
public readonly record struct SkillEvent(
    SkillEventKind Kind,
    Unit? Self = null,
    Unit? Other = null,
    CardProperty? Card = null,
    enumTeam Team = enumTeam.Unknown,
    int Value = 0,
    int Value2 = 0
);

/// <summary>
/// A node of the condition tree. The named entries are the same on every level; a subclass only says where an event goes next.
/// </summary>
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
