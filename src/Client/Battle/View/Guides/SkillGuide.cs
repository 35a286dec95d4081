/*
 * Prepares the shapes that show a unit's skill ranges and holds the state for highlighting. Init
 * comes first: it stores the unit and its row, creates the range circle and registers templates
 * with SkillGuideManager under keys made from skill ids. Callers then set a preview root and
 * flags, which HookFrame reads. HideAll_withoutLifetime builds the drag keys again to find the
 * guides, so a change to that key must be made in both places.
 */
namespace RuneClash.Battle;

/// <summary>Shows the ranges of a unit's skills. For a dragged or dropped card, also highlights the units that they would reach.</summary>
public sealed partial class SkillGuide : Component
{
    public SceneObject? skillRangePrefab;
    public List<GuidePrefab> prefabArray = [];

    /// <summary>
    /// Filled by Init once a manager exists, and read again by HideAll_withoutLifetime to find the
    /// guides to hide.
    /// </summary>
    private readonly List<int> skillList = [];
    private FX? skillRange;
    private Transform? previewRootTM;
    private skillGuideFlag activeSkillGuide;
    private Unit? unit;
    private UnitProperty? unitProp;

    [Flags]
    public enum skillGuideFlag
    {
        None = 0,

        /// <summary>The card of a unit or a spell is dragged, or waits on the board until it is played.</summary>
        UnitDrag = 1,

        /// <summary>The card of the Herald's skill is dragged over the board.</summary>
        HrSKillDrag = 2,
    }

    /// <summary>Position at which the player aims the Herald's skill. null for units that are no Heralds.</summary>
    public Transform? HrSkillDragTm { get; private set; }

    private static SkillGuideManager? Manager => SkillGuideManager.Instance;

    public void Init(Unit? unit, UnitActor actor, UnitProperty? unitProp)
    {
        this.unit = unit;
        this.unitProp = unitProp;
        previewRootTM = null;
        if (unitProp == null)
            return;
        // The drag point and the circle are created only if no living one exists, so a repeated
        // Init uses them again.
        if (unitProp.UNIT_TYPE == enumUnitType.HERALD && !HrSkillDragTm.IsAlive())
            HrSkillDragTm = Engine.New("skill target", GameObjectPool.SkillGuideRoot).Transform;
        if (!skillRange.IsAlive() && skillRangePrefab.IsAlive())
        {
            SceneObject circle = Engine.Copy(skillRangePrefab, actor.Transform);
            skillRange = circle.Get<FX>();
            circle.SetActive(false);
        }
        // Registration needs the manager, but the circle above doesn't, so ShowSkillRange still
        // works without one.
        if (Manager == null)
            return;
        // The manager finds the template through the actor's SkillGuide_. If the actor doesn't
        // have one yet, nothing is registered.
        unitProp.GetSkillGuide(skill => SkillPropGuideRegist(skill, actor));
        ListSkills(unitProp);
        foreach (int id in skillList)
        {
            if (DB.Instance.FindSkillProperty(id) is not { } skill)
                continue;
            // skillList doesn't contain sub-skills, so their guides are registered here as well,
            // under their own ids.
            Manager.RegistPrefab(id, actor);
            if (skill.SUB_SKILL_ID > 0)
                Manager.RegistPrefab(skill.SUB_SKILL_ID, actor);
        }
    }

    public void SkillPropGuideRegist(SkillProperty skill, UnitActor actor)
    {
        // The added numbers keep the guides of one skill apart: for id 1203, the drag guide has
        // key 100001203 and the one around the unit 200001203.
        SkillPropGuideRegistByGuideType(actor, SkillGuideManager.DragGuideKey, skill.GUIDE_TYPE, skill.SKILL_ID, skill.GUIDE_PREFABINDEX);
        if (skill.GUIDE_SEC_ABILITY_ID > 0)
            Manager?.RegistPrefab(skill.SKILL_ID + SkillGuideManager.UnitPivotDragGuideKey, skill.GUIDE_SEC_PREFABINDEX, actor);
    }

    public void SkillPropGuideRegistByGuideType(UnitActor actor, int keyBase, enumGuideType type, int skillId, int index)
    {
        if (HasGuide(type))
            Manager?.RegistPrefab(keyBase + skillId, index, actor);
    }

    /// <summary>
    /// Compares the entry's own number, not its place in the list; with duplicates the first entry
    /// wins. On null the manager registers nothing.
    /// </summary>
    public SceneObject? GetGuidePrefabWithGuideIndex(int index) => prefabArray.Find(entry => entry.index == index)?.prefab.OrNone();

    public void SetPreviewRoot(Transform? root) => previewRootTM = root;

    /// <summary>
    /// Flags add up until Disable_GuideHighLight clears them all, so showing another card doesn't
    /// remove an earlier flag.
    /// </summary>
    public void AddGuideHighLight(skillGuideFlag flag) => activeSkillGuide |= flag;

    public bool GetGuideHighLight(skillGuideFlag flag) => (activeSkillGuide & flag) != 0;

    public bool IsActiveGuideHighLight() => activeSkillGuide != skillGuideFlag.None;

    public void Disable_GuideHighLight()
    {
        previewRootTM = null;
        activeSkillGuide = skillGuideFlag.None;
    }

    public void ShowSkillRange(bool isVisible) => ShowRange(isVisible, 1);

    public void ShowSkillRangeWithRange(float range) => ShowRange(true, range);

    public void HideAll_withoutLifetime()
    {
        ShowSkillRange(false);
        Disable_GuideHighLight();
        // The circle and the flags belong to this component, so they are reset before this check,
        // even without a manager or unit.
        if (Manager is not { } manager || unit == null || unitProp == null)
            return;
        unitProp.GetSkillGuide(skill =>
        {
            if (HasGuide(skill.GUIDE_TYPE))
                manager.HideAbilityRange_withoutLifeTime(unit.EntityId, skill.SKILL_ID + SkillGuideManager.DragGuideKey);
        });
        foreach (int id in skillList)
        {
            if (DB.Instance.FindSkillProperty(id) is not { } skill)
                continue;
            // Guides are looked up under the skill's id and under the ability's id. A key with no
            // visible guide of this unit is passed over.
            manager.HideAbilityRange_withoutLifeTime(unit.EntityId, id);
            if (skill.GUIDE_USEGUIDE_ABILITY_ID > 0)
                manager.HideAbilityRange_withoutLifeTime(unit.EntityId, skill.GUIDE_USEGUIDE_ABILITY_ID);
        }
    }

    /// <summary>
    /// Depends on the order of enumGuideType: a new type that has a guide must lie between these
    /// two.
    /// </summary>
    private static bool HasGuide(enumGuideType type) => type is >= enumGuideType.Range and <= enumGuideType.HR_Ability_ID2;

    private void ShowRange(bool isVisible, float range)
    {
        if (skillRange.OrNone() is not { } circle)
            return;
        // Only x and z grow with the range; the height stays 1. Hiding leaves the scale as it is.
        if (isVisible)
            circle.SetToScale(range, 1, range);
        circle.Obj.SetActive(isVisible);
    }

    /// <summary>Lists the skills in the unit's row, and those that follow them as combos.</summary>
    private void ListSkills(UnitProperty row)
    {
        skillList.Clear();
        row.GetSkillProp(skill =>
        {
            skillList.Add(skill.SKILL_ID);
            SkillProperty? last = skill;
            // The Contains test stops combos that lead back: with 10 → 11 → 10, the list gets 10
            // and 11, then the loop ends. A combo id without a row is still listed, but ends the
            // chain because last becomes null.
            while (last is { COMBO_SKILL_ID: > 0 and int combo } && !skillList.Contains(combo))
            {
                skillList.Add(combo);
                last = DB.Instance.FindSkillProperty(combo);
            }
        });
    }

    [Authored]
    public sealed class GuidePrefab
    {
        /// <summary>Number by which `GUIDE_PREFABINDEX` and similar fields of <see cref="SkillProperty"/> name this template.</summary>
        public int index;

        public SceneObject? prefab;
    }
}
