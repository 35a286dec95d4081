using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// Applies abilities of skills to the caster, to the target, or to units in an area that belongs to one of them. It can also only highlight
/// these units. The three virtual methods only inform views. Overrides must not change the battle.
/// </summary>
public class UnitAbilityManager
{
    public enum delegateType
    {
        ApplyAbility = 1,
        Highlight = 2,
    }

    public enum CopyCardType
    {
        None = 0,
        NextCard = 1,
        CardID = 2,
    }

    /// <summary>How many reflected hits are being handled inside each other. See <see cref="BattleFormula.MaxReflectDepth"/>.</summary>
    internal int reflectDepth;

    /// <summary>How many skills are taking effect inside each other, because one triggers the next.</summary>
    internal int skillDepth;

    private readonly Stack<Application> idleApplications = new();
    private readonly Dictionary<AbilityProperty, AbilityProperty> dotReflectRows = new();
    private readonly AbilityParameter dotReflectParams = new();
    private Vector3 pivotOffset = Vector3.zero;

    public virtual void ApplyAbility_ToCardUI(AbilityProperty abilProp, AbilityParameter abilParam, Unit self) { }

    public virtual void RemoveAbility_ToCardUI(AbilityProperty abilProp, Unit self) { }

    public virtual void ShowAbilityGuide(
        Unit self,
        Entity? target,
        int key,
        AbilityProperty abilProp,
        UnitTransform pivot,
        enumTargetFaction faction
    ) { }

    /// <summary>
    /// Moves the centre of the area for the next ability that <see cref="ApplyAbility"/> applies. Nothing calls this method at present.
    /// </summary>
    public void SetPivotOffset(Vector3 offset) => pivotOffset = offset;

    public int ApplyAbility(
        Unit self,
        Vector3 forceDir,
        Entity? targetEntity,
        SkillProperty skillProp,
        int abilityId,
        AbilityParameter? abilParam,
        enumTeam allyTeamWhenUseSkill,
        UnitTransform hitTransform,
        delegateType type,
        int sacrificeNum,
        bool isSacrificeHud,
        Entity? checkDuplicateEntity
    )
    {
        AbilityProperty? row = DB.Instance.FindAbilityProperty(abilityId);
        if (row == null)
        {
            LogicMain.DebugLog_.LogErrorFormat(
                "[E] Not found ability, id={0}, val={1},{2},{3},{4}, SKILL_ID={5}",
                abilityId,
                abilParam?.value1 ?? 0,
                abilParam?.value2 ?? 0,
                abilParam?.value3 ?? 0,
                abilParam?.value4 ?? 0,
                skillProp.SKILL_ID
            );
            return 0;
        }

        Entity? centre = row.APPLY_TARGET switch
        {
            enumApplyTarget.Self => self,
            enumApplyTarget.Target => targetEntity,
            _ => null,
        };
        Application application = idleApplications.Count > 0 ? idleApplications.Pop() : new Application();
        application.Begin(
            self,
            forceDir,
            targetEntity,
            skillProp,
            row,
            abilParam,
            type,
            sacrificeNum,
            isSacrificeHud,
            checkDuplicateEntity
        );
        if (centre != null && row.HasApplyShape())
        {
            if (type == delegateType.ApplyAbility && skillProp.GUIDE_USEGUIDE_ABILITY_ID == abilityId)
            {
                bool isMine = self.Team == self.GameMain_.UserManager_.MyTeam;
                ShowAbilityGuide(
                    self,
                    targetEntity,
                    skillProp.SKILL_ID,
                    row,
                    hitTransform,
                    isMine ? enumTargetFaction.ALLY : enumTargetFaction.ENEMY
                );
            }
            self.GameMain_.CheckCollision_.IsInTarget(
                self.GameMain_.UnitManager_,
                skillProp.TARGET_TYPE,
                skillProp.TARGET_MOVETYPE,
                row.APPLY_FACTION,
                row.ABILITY_TYPE,
                allyTeamWhenUseSkill,
                centre.Position + pivotOffset,
                centre.LocalRotation,
                row.APPLY_RADIUS,
                row.APPLY_DEPTH,
                row.APPLY_PIVOTZ,
                self,
                row.APPLY_SHAPE,
                application.ReachTowards
            );
        }
        else if (row.APPLY_TARGET == enumApplyTarget.Self)
        {
            application.Reach(self);
        }
        else if (centre is Unit { CanBeHit_: true } target)
        {
            application.ReachTowards(target);
        }
        pivotOffset = Vector3.zero;

        if (type == delegateType.ApplyAbility && row.ABILITY_TYPE == enumAbility.SACRIFICE)
        {
            List<Unit> marked = self.GameMain_.UnitManager_.GetisActiveAbilityBuffUnit(enumAbility.SACRIFICE, self.Team);
            SkillSacrifice.Sacrifice(self, skillProp.TARGET_ORDER, application.Param.value1, marked);
        }

        int applied = application.AppliedCount;
        application.End();
        idleApplications.Push(application);
        return applied;
    }

    /// <summary>
    /// The table row for the damage that GIVE_DOT_REFLECT_DAMAGE returns to the attacker: a copy of that ability's row with the type
    /// DOT_REFLECT_DAMAGE.
    /// </summary>
    internal AbilityProperty GetDotReflectRow(AbilityProperty thorns)
    {
        if (!dotReflectRows.TryGetValue(thorns, out AbilityProperty? row))
        {
            row = thorns.Clone();
            row.ABILITY_TYPE = enumAbility.DOT_REFLECT_DAMAGE;
            dotReflectRows.Add(thorns, row);
        }
        return row;
    }

    /// <summary>
    /// The parameters for the damage that GIVE_DOT_REFLECT_DAMAGE returns to the attacker. Each call changes and returns the same object.
    /// That is safe, because buffs copy the values.
    /// </summary>
    internal AbilityParameter GetDotReflectParams(AbilityParameter thorns, int damageEachTick)
    {
        dotReflectParams.CopyFrom(thorns);
        dotReflectParams.value3 = damageEachTick;
        return dotReflectParams;
    }

    /// <summary>
    /// The data of one call of <see cref="ApplyAbility"/>. Calls can be nested, because skills trigger other skills. The objects are
    /// reused, because a battle has very many calls.
    /// </summary>
    private sealed class Application
    {
        /// <summary>Calls <see cref="Reach"/> with the force pointing from the caster to the unit.</summary>
        public readonly CheckCollision.OnContainCallback ReachTowards;

        /// <summary>
        /// A copy of the ability's parameters that all reached units share. If the ability changes a value for one unit, the change also
        /// applies to the units after it.
        /// </summary>
        public readonly AbilityParameter Param = new();

        private Unit self = null!;
        private Vector3 forceDir;
        private Entity? targetEntity;
        private SkillProperty skillProp = null!;
        private AbilityProperty row = null!;
        private delegateType type;
        private int sacrificeNum;
        private bool isSacrificeHud;
        private Entity? checkDuplicateEntity;

        public Application()
        {
            ReachTowards = unit =>
            {
                forceDir = Vector3.Normalize(unit.Position - self.Position);
                Reach(unit);
            };
        }

        public int AppliedCount { get; private set; }

        public void Begin(
            Unit self,
            Vector3 forceDir,
            Entity? targetEntity,
            SkillProperty skillProp,
            AbilityProperty row,
            AbilityParameter? param,
            delegateType type,
            int sacrificeNum,
            bool isSacrificeHud,
            Entity? checkDuplicateEntity
        )
        {
            this.self = self;
            this.forceDir = forceDir;
            this.targetEntity = targetEntity;
            this.skillProp = skillProp;
            this.row = row;
            this.type = type;
            this.sacrificeNum = sacrificeNum;
            this.isSacrificeHud = isSacrificeHud;
            this.checkDuplicateEntity = checkDuplicateEntity;
            Param.CopyFrom(param ?? NoParam);
            AppliedCount = 0;
        }

        public void Reach(Unit unit)
        {
            if (type == delegateType.Highlight)
            {
                unit.SetHighLight();
            }
            else if (
                unit.OnApplyAbility(
                    skillProp.SKILL_ID,
                    row.RANGE_TYPE,
                    self,
                    row,
                    Param,
                    targetEntity,
                    sacrificeNum,
                    forceDir,
                    isSacrificeHud,
                    checkDuplicateEntity
                )
            )
            {
                AppliedCount++;
            }
        }

        /// <summary>Clears the references to entities, so that they are not kept in memory until the object is used again.</summary>
        public void End()
        {
            self = null!;
            targetEntity = null;
            checkDuplicateEntity = null;
        }

        private static readonly AbilityParameter NoParam = new();
    }
}
