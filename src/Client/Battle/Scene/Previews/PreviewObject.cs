/*
 * Builds a unit outside the battle's own entities and lends it an actor from the object pool, so
 * that a card's result can be seen before it is played. CreatePreviewObject sets up only the unit.
 * BorrowObject then loads the actor, makes it see-through, draws its skill ranges and puts it
 * below a parent, after which Show and Hide only switch it on and off. ReturnObject undoes all of
 * that and gives the actor back, but keeps the unit, so BorrowObject can be called again.
 */
namespace RuneClash.Battle;

/// <summary>A unit that is only shown where a card would summon it. It takes no part in the battle.</summary>
public sealed class PreviewObject
{
    /// <summary>
    /// Stays null when there was no UnitProperty. The other methods check for that and then do
    /// nothing.
    /// </summary>
    private Unit? unit;
    private Transform? objTransform;
    /// <summary>
    /// Local position of the actor as loaded, read before StandBelow changes its parent. Show puts
    /// the actor back there.
    /// </summary>
    private Vec3 initPos;

    public Unit? Unit_ => unit;

    /// <summary>Transform of the actor that was borrowed from the pool. null while there is none.</summary>
    public Transform? ObjTransform => objTransform.OrNone();

    private UnitActor? Actor => unit.GetActor();

    public static PreviewObject CreatePreviewObject(
        enumTeam team,
        CardProperty? cardProp,
        UnitProperty? unitProp,
        K.Vector3 position,
        int level,
        long ownerUserId
    )
    {
        PreviewObject preview = new();
        if (unitProp == null)
            return preview;
        Unit shown = new();
        UnitCreateParam param = new()
        {
            team = team,
            pos = position,
            cardProp = cardProp,
            unitProp = unitProp,
            ownerUserId = ownerUserId,
            level = level,
        };
        shown.Init(MainSystem.GameMain, param, entityId: -1, isDummy: false, isPreview: true);
        shown.InitControllers(new UnitAnimationControllerForGantry(), true);
        preview.unit = shown;
        return preview;
    }

    public void BorrowObject(Transform parent)
    {
        // While an actor is held, a second call loads nothing and only moves it to the new parent.
        if (unit != null && ObjTransform == null)
        {
            unit.LoadActor<UnitActorForGantry>(true);
            if (Actor is { } view)
            {
                objTransform = view.Transform;
                initPos = view.Transform.LocalPosition;
                unit.Actor!.Material_CharacterPreview(MainSystem.ConfigColor.previewAlpha);
                ShowGuides(view);
            }
        }
        StandBelow(parent);
    }

    /// <summary>Moves the unit to another parent. The skill guide then searches for targets from there.</summary>
    public void StandBelow(Transform parent)
    {
        if (ObjTransform is not { } shown)
            return;
        shown.SetParent(parent, keepPlace: false);
        Actor?.SkillGuide_?.SetPreviewRoot(parent);
    }

    public void ReturnObject()
    {
        if (ObjTransform is { } shown && unit != null)
        {
            // The pool hands the same object out again, so the opacity must be back at 1 before
            // the return, or the next user would get a see-through actor.
            unit.Actor?.Material_CharacterPreview(1);
            if (Actor?.SkillGuide_ is { } guide)
            {
                unit.Actor!.ShowSkillRange(false);
                unit.UnitProp.GetSkillGuide(HideRange);
                guide.Disable_GuideHighLight();
            }
            GameObjectPool.Return(shown.Obj);
        }
        Reset();
    }

    public void Show()
    {
        unit?.AniCtrl.PlayAction(enumUnitAni.Idle, null, null, true);
        // An actor that is already switched on keeps its current position. Only one that was
        // hidden goes back to initPos.
        if (ObjTransform is not { Obj.OwnActive: false } shown)
            return;
        shown.LocalPosition = initPos;
        shown.Obj.SetActive(true);
    }

    public void Hide() => ObjTransform?.Obj.SetActive(false);

    /// <summary>
    /// Only forgets the actor and doesn't give it back to the pool. ReturnObject does that first.
    /// </summary>
    public void Reset()
    {
        objTransform = null;
        initPos = Vec3.Zero;
    }

    private void ShowGuides(UnitActor view)
    {
        if (view.SkillGuide_ is not { } guide || unit == null)
            return;
        unit.UnitProp.GetSkillGuide(skill =>
        {
            // highlight the units that the skill would reach
            if (skill.GUIDE_TYPE is enumGuideType.Range or enumGuideType.Ability_ID1)
                guide.AddGuideHighLight(SkillGuide.skillGuideFlag.UnitDrag);
            switch (skill.GUIDE_TYPE)
            {
                case enumGuideType.Range:
                    ShowRange(view, skill, enumApplyShape.Circle, skill.RANGE, 0);
                    break;
                // If the ability isn't found, no case matches and no range is drawn, though the
                // highlight above was already added.
                case enumGuideType.Ability_ID1 when DB.Instance.FindAbilityProperty(skill.ABILITY_ID1) is { } ability:
                    ShowRange(view, skill, ability.APPLY_SHAPE, ability.APPLY_RADIUS, ability.APPLY_PIVOTZ);
                    break;
                // Draws a fixed circle of radius 1, without the highlight.
                case enumGuideType.NoReference:
                    ShowRange(view, skill, enumApplyShape.Circle, 1, 0);
                    break;
            }
        });
    }

    private void ShowRange(UnitActor view, SkillProperty skill, enumApplyShape shape, float radius, float pivotZ) =>
        SkillGuideManager.Instance?.ShowAbilityRangeWithGantryTransform(
            view.CachedTM,
            unit!.EntityId,
            skill.SKILL_ID + SkillGuideManager.DragGuideKey,
            shape,
            radius,
            pivotZ,
            hideDelay: 0,
            enumTargetFaction.ALL
        );

    /// <summary>
    /// Must accept the guide types that ShowGuides draws and build the same key as ShowRange,
    /// otherwise a range would stay on the board.
    /// </summary>
    private void HideRange(SkillProperty skill)
    {
        if (skill.GUIDE_TYPE is enumGuideType.Range or enumGuideType.Ability_ID1 or enumGuideType.NoReference)
            SkillGuideManager.Instance?.HideAbilityRange(unit!.EntityId, skill.SKILL_ID + SkillGuideManager.DragGuideKey, 0);
    }
}
