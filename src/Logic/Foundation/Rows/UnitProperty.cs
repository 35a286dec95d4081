/*
 * Holds the columns of one unit as public fields and answers questions about them, so that callers
 * needn't know which numbers mean yes. Skills are stored only as ids. GetSkillProp and
 * GetSkillGuide go through the skill slots, look each id up in DB.Instance and pass the rows they
 * find to a callback, so the skill table has to be loaded first. The extension class at the end
 * sorts unit types into groups without needing a row.
 */
using System.Collections.Generic;
using System.Globalization;

namespace K.Logic;

/// <summary>A type of unit that cards, boards or skills can put on the battlefield.</summary>
public class UnitProperty : IProperty<int>
{
    public delegate void SkillPropDelegate(SkillProperty skillProp);

    public int UNIT_ID;
    public int UNIT_GROUP_ID;
    public string UNIT_NAME = "";
    public enumUnitType UNIT_TYPE;
    public enumUnitHUDType HUDUI_SIZE;
    public enumEnemyType ENEMY_TYPE;
    public enumCardColor COLOR_TYPE;
    public int MAX_HP;
    public int ATK;
    public float RADIUS;
    public float SIGHT;
    public float NEUTRAL_SIGHT;
    public enumUnitMoveType MOVETYPE;
    public float MOVESPEED;
    public int JUMP;
    public int CORPSE;
    public float MASS;
    public int CHARGE_ID;
    public int SKILL_ID1;
    public int SKILL_ID2;
    public int SKILL_ID3;
    public int SKILL_ID4;
    public int INSTANT_HR_SKILL_ID;
    public int HR_SKILL_ID;
    public int SKILL_ONCREATE;
    public int SKILL_ONDIE;
    public enumTimerSkill TIMER_SKILL;
    public enumTimerType TIMER_TYPE;
    public int TIMER_VALUE;
    public string MODEL = "";
    public int ROYALTY_COST;
    public float OVERLAP_RADIUS;
    public float MUZZLE_ROTSPD;
    public float LIFETIME;
    public int VISIBLE_SUMMON = 1;
    public int VISIBLE_TURN = 1;
    public string IMMUNE_ABILITY_GROUP_ID = "";
    public int MODEL_MIRROR;
    /// <summary>
    /// Kept as a number and cast by GetScaleType. The initial 2 corresponds to
    /// enumScaleType.Projectile.
    /// </summary>
    public int SCALE_TYPE = 2;
    public float SCALE_VALUE = 1f;
    public float FX_SCALE = 1f;
    public string BUBBLE_THUMBNAIL = "";

    public string debugName = "";
    /// <summary>
    /// Stays empty until SetModelPath is called. It isn't derived from MODEL here.
    /// </summary>
    public string modelPath_ = "";

    private int[]? mIMMUNE_ABILITY_GROUP_IDs;

    /// <summary>Groups of abilities that don't affect the unit. null if the row has none.</summary>
    public int[]? IMMUNE_ABILITY_GROUP_IDs
    {
        get
        {
            // Parses the text, with '_' as separator, on the first read and keeps the array. A
            // later change of IMMUNE_ABILITY_GROUP_ID is therefore ignored once the array exists.
            // An empty text leaves the field null, so callers have to check for null.
            if (mIMMUNE_ABILITY_GROUP_IDs == null && !string.IsNullOrEmpty(IMMUNE_ABILITY_GROUP_ID))
                mIMMUNE_ABILITY_GROUP_IDs = IdList.Parse(IMMUNE_ABILITY_GROUP_ID, '_').ToArray();
            return mIMMUNE_ABILITY_GROUP_IDs;
        }
    }

    public string ModelPath => modelPath_;

    /// <summary>
    /// The pattern covers both types before &amp;&amp; applies, so a herald needs a speed above 0
    /// as well. A creature with MOVESPEED 0 can't move, although IsMoveable is true for its type.
    /// </summary>
    public bool CanMove => UNIT_TYPE is enumUnitType.HERALD or enumUnitType.CREATURE && MOVESPEED > 0f;

    public bool CanJump => JUMP == 1;

    /// <summary>
    /// Not the opposite of IsMoveLand: with enumUnitMoveType.NONE both are false.
    /// </summary>
    public bool IsMoveFly => MOVETYPE == enumUnitMoveType.FLY;

    public bool IsMoveLand => MOVETYPE == enumUnitMoveType.LAND;

    public bool IsRemoveWhenDie => CORPSE != 1;

    public bool HasChargeSkill => CHARGE_ID != 0;

    public int GetKey() => UNIT_ID;

    /// <summary>
    /// A shallow copy: fields can be changed without affecting the source, but an array of immune
    /// groups that has already been parsed is shared by both.
    /// </summary>
    public UnitProperty Clone() => (UnitProperty)MemberwiseClone();

    public void SetModelPath(string path) => modelPath_ = path;

    public bool IsShowReadyTimer() => false;

    public bool IsRotateToOwnerWhenDie() => UNIT_TYPE == enumUnitType.GIMMICK && CORPSE == 1;

    public bool IsRotateMuzzle() => MUZZLE_ROTSPD > 0f;

    public bool IsMotionRotate() => VISIBLE_TURN == 1;

    public bool IsEnemyTypeStructure() => ENEMY_TYPE is enumEnemyType.STRUCTURE or enumEnemyType.STRUCTURE_HERALD;

    /// <summary>
    /// Counts from 1 and knows only SKILL_ID1 to SKILL_ID4. Any other index gives 0, which
    /// FindSkillProperty answers with null. SkillInSlot counts from 0 instead, so the two numbers
    /// can't be exchanged.
    /// </summary>
    public int GetSkillId(int index) =>
        index switch
        {
            1 => SKILL_ID1,
            2 => SKILL_ID2,
            3 => SKILL_ID3,
            4 => SKILL_ID4,
            _ => 0,
        };

    public bool NeedModelMirroring(enumTeam team) => MODEL_MIRROR == 1 && team == enumTeam.Red;

    public bool IsMainGuardian() => UNIT_TYPE == enumUnitType.TOWER && HUDUI_SIZE == enumUnitHUDType.Nexus;

    public bool IsSubGuardian() => UNIT_TYPE == enumUnitType.TOWER && HUDUI_SIZE == enumUnitHUDType.Tower;

    public enumScaleType GetScaleType() => (enumScaleType)SCALE_TYPE;

    /// <summary>Calls <paramref name="callback"/> for each skill in the row.</summary>
    public void GetSkillProp(SkillPropDelegate callback)
    {
        for (int i = 0; i < SkillSlots; i++)
        {
            // An empty slot holds 0, for which the lookup returns null, so it is skipped. A skill
            // that is in two slots is reported twice.
            if (DB.Instance.FindSkillProperty(SkillInSlot(i)) is { } skill)
                callback(skill);
        }
    }

    /// <summary>
    /// Calls <paramref name="callback"/> for the skills that show an area on the board while their card is dragged (see
    /// <see cref="enumGuideType"/>), and for their sub-skills that do so too.
    /// </summary>
    public void GetSkillGuide(SkillPropDelegate callback)
    {
        for (int i = 0; i < SkillSlots; i++)
        {
            if (DB.Instance.FindSkillProperty(SkillInSlot(i)) is { } skill && skill.GUIDE_TYPE != enumGuideType.None)
            {
                callback(skill);
                // Reached only if the skill itself has a guide, so a sub-skill's guide under a
                // skill without one isn't reported. The search goes one level deep: sub-skills of
                // the sub-skill aren't visited.
                GetSkillSubGuide(skill.SUB_SKILL_ID, callback);
            }
        }
    }

    public void GetSkillSubGuide(int subSkillID, SkillPropDelegate callback)
    {
        if (DB.Instance.FindSkillProperty(subSkillID) is { } skill && skill.GUIDE_TYPE != enumGuideType.None)
            callback(skill);
    }

    /// <summary>
    /// Has to match the cases of SkillInSlot. With 9 and no new case, the last arm would return
    /// HR_SKILL_ID a second time.
    /// </summary>
    private const int SkillSlots = 8;

    /// <summary>
    /// The order of the slots is the order in which callbacks receive the skills.
    /// </summary>
    private int SkillInSlot(int slot) =>
        slot switch
        {
            0 => SKILL_ID1,
            1 => SKILL_ID2,
            2 => SKILL_ID3,
            3 => SKILL_ID4,
            4 => SKILL_ONCREATE,
            5 => SKILL_ONDIE,
            6 => INSTANT_HR_SKILL_ID,
            _ => HR_SKILL_ID,
        };
}

public static class UnitPropertyExtension
{
    /// <summary>
    /// Not the opposite of IsActor: SPELL and PROJECTILE belong to neither group, while UnKnown
    /// counts as a structure.
    /// </summary>
    public static bool IsStructure(this enumUnitType type) =>
        type is enumUnitType.UnKnown or enumUnitType.TOWER or enumUnitType.GIMMICK or enumUnitType.BUILDING;

    public static bool IsActor(this enumUnitType type) => type is enumUnitType.HERALD or enumUnitType.CREATURE;

    public static bool IsMoveable(this enumUnitType type) => IsActor(type);

    public static bool IsTeleportable(this enumUnitType type) => IsActor(type);
}
