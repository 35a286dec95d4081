/*
 * Answers small questions about enum values with pure functions: which team is the enemy, where a
 * team stands and faces, which sprite or text key belongs to a colour or rarity, and whether a
 * target filter accepts a unit. Blue has its own half at negative z and moves towards positive z,
 * and Red is the mirror image; the direction, area and rotation methods all have to agree on this.
 * Values outside the listed cases get a fallback instead of an exception, and the fallback differs
 * between methods, so check it before adding an enum value.
 */
using System.Globalization;

namespace K.Logic;

/// <summary>Methods for enums that many parts of the game use, such as teams, card colours and kinds of targets.</summary>
public static class UtilExtension
{
    public static readonly Vector3 red_BaseEuler = new(0f, 180f, 0f);
    public static readonly Vector3 blue_BaseEuler = new(0f, 0f, 0f);
    /// <summary>
    /// The same turn as red_BaseEuler. For 180 degrees around y, the half angle is 90 degrees, so y
    /// is sin 90 = 1 and w is cos 90 = 0. Change both fields together.
    /// </summary>
    public static readonly Quaternion red_BaseRotate = new(0.0, 1.0, 0.0, 0.0);
    public static readonly Quaternion blue_BaseRotate = Quaternion.identity;

    /// <summary>
    /// Only Blue and Red have an opponent. Any other value, All included, gives Unknown.
    /// </summary>
    public static enumTeam EnemyTeam(this enumTeam team) =>
        team switch
        {
            enumTeam.Blue => enumTeam.Red,
            enumTeam.Red => enumTeam.Blue,
            _ => enumTeam.Unknown,
        };

    /// <summary>
    /// The order matters: All contains Blue, but Blue doesn't contain All.
    /// </summary>
    public static bool ContainTeam(this enumTeam target, enumTeam team) => target == enumTeam.All || target == team;

    /// <summary>The direction from the team's own half of the board to the other half.</summary>
    public static Vector3 TeamDir(this enumTeam team) => new(0f, 0f, TeamMovingDirZ(team));

    /// <summary>
    /// TeamDir and TeamPositionDirZ are derived from this. Red gives -1 here and so 1 for its own
    /// half, which matches z &gt; 0 in IsInTeamArea. Without a side the result is 0, and TeamDir
    /// becomes a zero vector.
    /// </summary>
    public static int TeamMovingDirZ(this enumTeam team) =>
        team switch
        {
            enumTeam.Blue => 1,
            enumTeam.Red => -1,
            _ => 0,
        };

    /// <summary>The sign of z in the team's own half of the board.</summary>
    public static int TeamPositionDirZ(this enumTeam team) => -TeamMovingDirZ(team);

    /// <summary>
    /// The middle line, z = 0, belongs to neither team.
    /// </summary>
    public static bool IsInTeamArea(this enumTeam team, float z) =>
        team switch
        {
            enumTeam.Blue => z < 0f,
            enumTeam.Red => z > 0f,
            _ => false,
        };

    /// <summary>
    /// Every value except Red gets Blue's rotation, so there is no neutral result for Unknown or
    /// All.
    /// </summary>
    public static Vector3 GetBaseEulerAngle(this enumTeam team) => team == enumTeam.Red ? red_BaseEuler : blue_BaseEuler;

    public static Quaternion GetBaseRotate(this enumTeam team) => team == enumTeam.Red ? red_BaseRotate : blue_BaseRotate;

    /// <summary>
    /// A colourless card fits any target. Otherwise one shared bit is enough: a color that combines
    /// two flags matches a target that has just one of them.
    /// </summary>
    public static bool ContainColor(this enumCardColor target, enumCardColor color) =>
        color == enumCardColor.COLORLESS || (target & color) != 0;

    /// <summary>
    /// A combination of colours is false here, and so is ALL.
    /// </summary>
    public static bool IsSingleColor(this enumCardColor color) =>
        color
            is enumCardColor.COLORLESS
                or enumCardColor.WHITE
                or enumCardColor.BLUE
                or enumCardColor.BLACK
                or enumCardColor.RED
                or enumCardColor.GREEN;

    /// <summary>
    /// The name of the enum member becomes part of the key, for example TXT_CARD_COLOR_RED, so
    /// renaming a member changes the key. Combinations other than ALL give the text "NULL", not a
    /// null reference.
    /// </summary>
    public static string ColorToStringKey(this enumCardColor color) =>
        IsSingleColor(color) || color == enumCardColor.ALL ? "TXT_CARD_COLOR_" + color : "NULL";

    /// <summary>
    /// ALL and combinations of colours share the number 99. A single colour uses its enum value
    /// with at least two digits, so changing the enum's values changes the sprite names.
    /// </summary>
    public static string GetCardColorFrameSpriteName(this enumCardColor color) =>
        Numbered("CARD_FLAG_COLOR_{0:D2}", IsSingleColor(color) ? (int)color : 99);

    public static string GetCardOutFrameSpriteName(this enumCardRarity rarity) => Numbered("CARD_FRAME_OUT_{0:D2}", (int)rarity);

    public static string GetCardInFrameSpriteName(this enumCardRarity rarity) => Numbered("CARD_FRAME_IN_{0:D2}", (int)rarity);

    public static string GetCardOutGaugeFrameSpriteName(this enumCardRarity rarity) => Numbered("CARD_FRAME_OUT_GAUGE_{0:D2}", (int)rarity);

    public static string GetCardOutLevelSpriteName(this enumCardRarity rarity) => Numbered("CARD_FRAME_OUT_LEVEL_{0:D2}", (int)rarity);

    /// <summary>
    /// D1 adds no leading zero, unlike the D2 of the frames: a rarity with the value 3 gives
    /// lvup_arrow_3, but CARD_FRAME_OUT_03.
    /// </summary>
    public static string GetCardArrowFrameSpriteName(this enumCardRarity rarity) => Numbered("lvup_arrow_{0:D1}", (int)rarity);

    public static string DifficultyToStringKey(this enumDifficulty difficulty) =>
        difficulty switch
        {
            enumDifficulty.BEGINNER => "TXT_TRAINING_CHOICE_BEGINNER",
            enumDifficulty.EASY => "TXT_TRAINING_EASY",
            enumDifficulty.NORMAL => "TXT_TRAINING_NORMAL",
            enumDifficulty.HARD => "TXT_TRAINING_HARD",
            _ => "EMPTY",
        };

    /// <summary>
    /// Only LAND and FLY restrict the target; any other value accepts all kinds of movement.
    /// </summary>
    public static bool Contain_TargetMoveType(this enumTargetMoveType target, enumUnitMoveType moveType) =>
        target switch
        {
            enumTargetMoveType.LAND => moveType == enumUnitMoveType.LAND,
            enumTargetMoveType.FLY => moveType == enumUnitMoveType.FLY,
            _ => true,
        };

    /// <summary>
    /// NONE means no restriction here, not "no target". SPELL accepts projectiles as well. An
    /// unlisted value accepts nothing, the opposite of the fallback in Contain_TargetMoveType.
    /// </summary>
    public static bool Contain_TargetUnitType(this enumTargetUnitType target, enumUnitType unitType) =>
        target switch
        {
            enumTargetUnitType.NONE or enumTargetUnitType.ALL_UNIT => true,
            enumTargetUnitType.ACTOR => unitType.IsActor(),
            enumTargetUnitType.STRUCTURE => unitType.IsStructure(),
            enumTargetUnitType.HERALD => unitType == enumUnitType.HERALD,
            enumTargetUnitType.CREATURE => unitType == enumUnitType.CREATURE,
            enumTargetUnitType.TOWER => unitType == enumUnitType.TOWER,
            enumTargetUnitType.GIMMICK => unitType == enumUnitType.GIMMICK,
            enumTargetUnitType.BUILDING => unitType == enumUnitType.BUILDING,
            enumTargetUnitType.SPELL => unitType is enumUnitType.SPELL or enumUnitType.PROJECTILE,
            _ => false,
        };

    /// <summary>
    /// Only teams are compared, so ALLY_NOT_SELF gives the same result as ALLY and can't tell a
    /// unit from its allies. ENEMY accepts any team other than allyTeam, including Unknown.
    /// </summary>
    public static bool Contain_TargetFaction(this enumTargetFaction faction, enumTeam targetTeam, enumTeam allyTeam) =>
        faction switch
        {
            enumTargetFaction.ALLY or enumTargetFaction.ALLY_NOT_SELF => targetTeam == allyTeam,
            enumTargetFaction.ENEMY => targetTeam != allyTeam,
            _ => true,
        };

    /// <summary>Returns true if the projectile searches for targets during its whole flight.</summary>
    public static bool isConstantlyCheck(this enumProjectileHitType hitType) => hitType != enumProjectileHitType.DestroyHitTarget;

    /// <summary>Returns true if the projectile ends with a hit.</summary>
    public static bool isHitArriveCheck(this enumProjectileHitType hitType) =>
        hitType is enumProjectileHitType.DestroyHitTarget or enumProjectileHitType.DestroyHitAny;

    /// <summary>Returns true if the projectile flies on after a hit, but can hit each unit only once.</summary>
    public static bool isDuplicateCheck(this enumProjectileHitType hitType) => hitType == enumProjectileHitType.PenetrationOnce;

    /// <summary>
    /// The invariant culture keeps the sprite names independent of the device's language settings.
    /// </summary>
    private static string Numbered(string format, int number) => string.Format(CultureInfo.InvariantCulture, format, number);
}
