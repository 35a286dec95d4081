namespace K.Logic;

/// <summary>
/// The kinds of abilities: what an ability does to a unit. "The player" is the owner of this unit. "The attacker" is the unit that uses the
/// ability, even if both are allies. A skill's row gives each of its four abilities a duration and four values. VALUE11 to VALUE14 are
/// VALUE1 to VALUE4 of the first ability. Shares are given in ten-thousandths, so 10000 is the whole, and times in milliseconds. An ability
/// with a lasting effect is a buff that the unit keeps for the duration. For most of these, duration 0 means no time limit.
/// </summary>
public enum enumAbility
{
    UnKnown = 0,

    /// <summary>
    /// Damages the unit. VALUE1: share of the attacker's attack power. VALUE2: the same if the unit is a tower. A share of 0 causes 1 point
    /// of damage.
    /// </summary>
    ATTACK_DAMAGE = 1001,

    /// <summary>The unit can't walk or attack. No values.</summary>
    STUN = 1002,

    /// <summary>
    /// Pushes the unit away. VALUE1: distance in nodes. VALUE2: duration in hundredths of a frame, or 0 for a duration that depends on the
    /// distance. VALUE3: id of the curve for the movement.
    /// </summary>
    KNOCKBACK = 1003,

    /// <summary>The unit's animation stops, and it can't walk or attack. No values.</summary>
    FREEZE = 1004,

    /// <summary>The unit walks in random directions and can't attack. VALUE1: time after which it changes direction.</summary>
    CONFUSE = 1005,

    /// <summary>The unit takes no damage. No values.</summary>
    IMMORTAL = 1006,

    /// <summary>Has no effect.</summary>
    deprecated_SUMMON = 1007,

    /// <summary>Other units can't target the unit. VALUE1: what ends the ability: 3 damage, 4 using a skill, 1 either of them.</summary>
    HIDING = 1008,

    /// <summary>
    /// The unit dies as soon as its present skill ends, or at once if it uses none. VALUE1: 1 if it dies as usual, 0 if it just disappears,
    /// without using its SKILL_ONDIE.
    /// </summary>
    SELF_BOMB = 1009,

    /// <summary>Meant to show something on the player's cards, but the game shows nothing at present.</summary>
    LOOK_NEXT_CARD = 1010,

    /// <summary>Draws the attacks of enemies in the area to this unit. VALUE1: radius in tenths of a node.</summary>
    TAUNT = 1011,

    /// <summary>
    /// Damages the unit and heals the attacker. VALUE1: share of the attacker's attack power. VALUE2: share of the attacker's maximum hit
    /// points that is healed.
    /// </summary>
    DRAIN = 1012,

    /// <summary>Increases the attack power. VALUE1: share that is added.</summary>
    FRENZY = 1013,

    /// <summary>Units that stand on the board from the start use a skill. VALUE1: id of their group. VALUE2: slot of the skill.</summary>
    LAND_POWER = 1014,

    /// <summary>The unit fights for the other team. No values.</summary>
    CONTROL = 1015,

    /// <summary>Damages the unit. VALUE1: hit points.</summary>
    FIXED_DAMAGE = 1016,

    /// <summary>
    /// Damages the unit repeatedly. VALUE1: share. VALUE2: time between two hits. VALUE3: what the share refers to: 1 the unit's present
    /// hit points, 2 its maximum hit points, 3 its attack power.
    /// </summary>
    DOT_DAMAGE = 1017,

    /// <summary>Heals the unit repeatedly. VALUE1: hit points each time. VALUE2: time in between.</summary>
    DOT_HEAL = 1018,

    /// <summary>Heals the unit. VALUE1: hit points.</summary>
    HEAL = 1019,

    /// <summary>
    /// Absorbs damage until one of the limits is reached. The last hit is absorbed completely. VALUE1: number of hits. VALUE2: hit points.
    /// 0 means no limit.
    /// </summary>
    BARRIER = 1020,

    /// <summary>Ends all debuffs of the unit. No values.</summary>
    DISPEL_DEBUFF = 1021,

    /// <summary>Ends the abilities on the unit that are of type <see cref="enumAbilityBuffType.BUFF"/>. No values.</summary>
    DISPEL_BUFF = 1022,

    /// <summary>
    /// The unit returns after its death. VALUE1: id of the skill that it uses then. VALUE2: time that it lies on the ground. VALUE3: share
    /// of its hit points that it has then. 0 means that it doesn't return.
    /// </summary>
    REVIVE = 1024,

    /// <summary>Changes the attack speed. VALUE1: share that is added. Less than 0 makes the unit slower.</summary>
    ATTACK_SPEED_CHANGE = 1025,

    /// <summary>
    /// Changes the walk speed. VALUE1: share that is added. Less than 0 makes the unit slower. VALUE2: speed that is added, in
    /// ten-thousandths of a node per second.
    /// </summary>
    MOVE_SPEED_CHANGE = 1026,

    /// <summary>
    /// Pulls the unit through the air to the attacker. VALUE1: distance that is left between them, in nodes. VALUE2: speed in nodes per
    /// second. VALUE3: maximum height.
    /// </summary>
    PULL = 1028,

    /// <summary>Stays on the unit as a buff, but has no effect. No values.</summary>
    LEAP = 1029,

    /// <summary>
    /// Kills units of the attacker's team that the ability reaches. The sacrifice table says how many of them die, and which skill the
    /// attacker uses after that. VALUE1: group in this table.
    /// </summary>
    SACRIFICE = 1030,

    /// <summary>The unit drops its target and searches again. No values.</summary>
    TARGET_RESET = 1031,

    /// <summary>
    /// Spells don't affect the unit. VALUE1: whose spells: 1 all, 2 those of its own team, 3 those of the enemy. VALUE2: number of spells
    /// after which the ability ends, whatever its duration is. VALUE3: only this kind of ability, or 0 for all.
    /// </summary>
    SPELL_VOID = 1032,

    /// <summary>
    /// Reduces the damage that the unit takes. VALUE1: only from attacks of this <see cref="enumRangeType"/>, or 1 for all. VALUE2: only
    /// from units of this <see cref="enumTargetUnitType"/>, or 1 for all. VALUE3: share by which the damage is reduced.
    /// </summary>
    DAMAGE_REDUCE = 1033,

    /// <summary>
    /// Increases the maximum hit points. VALUE1: whether VALUE2 is given in hit points (1) or as a share (2). VALUE2: increase.
    /// </summary>
    HP_INCREASE = 1034,

    /// <summary>Heals the unit. VALUE1: share of its maximum hit points.</summary>
    HEAL_RATIO = 1035,

    /// <summary>Shows the unit in another size. VALUE1: the new size, as a share of the old one.</summary>
    SCALE_MODEL = 1036,

    /// <summary>
    /// The unit turns into another one. VALUE1: id of that unit. VALUE2: 1 if it keeps its buffs. VALUE3: the cool time with which its old
    /// skills begin when it turns back: 0 FIRST_COOL_TIME, 1 COOLTIME.
    /// </summary>
    TRANSFORM = 1037,

    /// <summary>
    /// The owner of the unit that uses the ability gets mana repeatedly. VALUE1: mana each time. VALUE2: time in between.
    /// </summary>
    DOT_MANA_GAIN = 1038,

    /// <summary>
    /// The player can play creature cards around the unit. VALUE1: number of cards, or 0 for any number. VALUE2: radius in nodes.
    /// </summary>
    ADD_DRAGABLE_AREA = 1039,

    /// <summary>The unit plays its dash animation while it walks. No values.</summary>
    DASH = 1040,

    /// <summary>
    /// Summons units. VALUE1: group in the summon table. VALUE2: <see cref="enumUnitType"/> of units that block a square for the summoned
    /// ones, or 0 if none do.
    /// </summary>
    SUMMON_TABLE = 1041,

    /// <summary>
    /// Blocks abilities of one type, such as <see cref="enumAbilityBuffType.DEBUFF"/>, which includes damage. VALUE1:
    /// <see cref="enumAbilityBuffType"/>. VALUE2: how many it blocks, or 0 for all.
    /// </summary>
    BARRIER_BUFFTYPE = 1042,

    /// <summary>
    /// The unit walks to another one, the nearest that fits. VALUE1: <see cref="enumTargetFaction"/> of that unit. VALUE2: its id, or 0 for
    /// any. VALUE3: distance in nodes at which the walk ends.
    /// </summary>
    TOSUBJECT_MOVE = 1043,

    /// <summary>The player loses all mana. No values.</summary>
    MANA_DRAIN = 1044,

    /// <summary>Changes how fast the player gets mana. VALUE1: share of the usual speed.</summary>
    CHANGE_MANAGAIN = 1045,

    /// <summary>
    /// Changes how long the player waits for the next card. VALUE1: share of the usual time. VALUE2: number of cards, or 0 for all until
    /// the ability ends.
    /// </summary>
    CHANGE_HANDGAIN = 1046,

    /// <summary>
    /// Changes the costs of the cards in the player's hand. VALUE1: 1 if only one type of cards is affected. VALUE2: that type, as in
    /// <see cref="enumCardType"/>. VALUE3: mana that is added.
    /// </summary>
    CHANGE_COST = 1047,

    /// <summary>
    /// Returns a part of the damage to the units that hit this one. VALUE1: number of hits, or 0 for all. VALUE2: share that is returned.
    /// The unit takes only the rest.
    /// </summary>
    REFLECT_DAMAGE = 1048,

    /// <summary>
    /// Units are summoned where this one dies. VALUE1: their id. VALUE2: their formation. VALUE3: their team: 1 that of the unit that has
    /// used this ability, 2 the enemy of that team, 3 neutral.
    /// </summary>
    DEATH_SUMMON = 1049,

    /// <summary>
    /// Forbids playing creature cards around the unit. VALUE1: for whom: 1 its own team, 2 the enemy. VALUE2: radius in nodes.
    /// </summary>
    FORBID_SUMMON_AREA = 1050,

    /// <summary>The unit stands still until the ability ends. No values.</summary>
    STATE_IDLE = 1051,

    /// <summary>The unit walks to the unit that has summoned it. VALUE1: distance in nodes at which the walk ends.</summary>
    TOSUMMONER_MOVE = 1052,

    /// <summary>
    /// Damages the unit. VALUE1: what the share refers to: 1 its present hit points, 2 its maximum hit points. VALUE2: share. VALUE3: the
    /// same if the unit is a structure.
    /// </summary>
    PERCENT_DAMAGE = 1053,

    /// <summary>
    /// The unit disappears and returns at another position. VALUE1: what x and z are: 1 a position on the map, 2 a distance along x towards
    /// the middle of the map, 3 a distance along z towards the middle, 4 a distance from its main tower. VALUE2: x in nodes. VALUE3: z in
    /// nodes.
    /// </summary>
    TELEPORT = 1054,

    /// <summary>
    /// Other units die together with this one. VALUE1: whose units: 1 those of its own team, 2 those of the enemy. VALUE2: id of these
    /// units.
    /// </summary>
    BOTH_DIE = 1055,

    /// <summary>Changes the maximum of the unit's <see cref="DOT_BARRIER"/>. VALUE1: new maximum.</summary>
    MAX_BARRIER = 1057,

    /// <summary>
    /// A barrier that grows over time. It absorbs each hit completely while anything is left of it. VALUE1: share of the maximum by which
    /// it grows each time. VALUE2: time in between. VALUE3: time without <see cref="ATTACK_DAMAGE"/> after which it grows. VALUE4: maximum
    /// in hit points.
    /// </summary>
    DOT_BARRIER = 1058,

    /// <summary>
    /// The unit dies and damages others. VALUE1: what the share refers to: 1 its maximum hit points, 2 its present ones. VALUE2: share.
    /// VALUE3: id of the skill that chooses the victims.
    /// </summary>
    TARGET_STAT_DAMAGE = 1059,

    /// <summary>
    /// The unit takes only a share of each hit's damage. The unit that has hit it then takes this reduced damage repeatedly
    /// (<see cref="DOT_REFLECT_DAMAGE"/>). VALUE1: time between two repetitions. VALUE2: share.
    /// </summary>
    GIVE_DOT_REFLECT_DAMAGE = 1060,

    /// <summary>
    /// The repeated damage that <see cref="GIVE_DOT_REFLECT_DAMAGE"/> causes. VALUE1: time between two hits. VALUE3: hit points each time.
    /// </summary>
    DOT_REFLECT_DAMAGE = 1061,

    /// <summary>
    /// Turns the unit into another one for a while. VALUE1: id of that unit, if this one is on the ground. VALUE2: id if it flies.
    /// </summary>
    deprecated_TARGET_TRANSFORM = 1062,

    /// <summary>
    /// Blocks the squares around the unit, unless the unit itself can walk. VALUE1: for whom: 1 all, 2 its own team, 3 the enemy. VALUE2:
    /// number of squares to each side. VALUE3: number of squares behind it. VALUE4: number of squares in front of it.
    /// </summary>
    BLOCK_PATH_NODE = 1063,

    /// <summary>Reduces the maximum of the player's mana. VALUE1: mana.</summary>
    MAX_MANA_REDUCE = 1064,

    /// <summary>The unit prefers the unit that has used this ability on it to all other targets. No values.</summary>
    TAUNT_NEW = 1065,

    /// <summary>
    /// The unit dashes in a straight line. VALUE1: direction: 1 sideways, 2 forward, 3 to its target. VALUE2: distance in nodes, except to
    /// a target. VALUE3: speed in nodes per second. VALUE4: id of an aura skill that is active during the dash.
    /// </summary>
    RUSH = 1066,

    /// <summary>The unit walks to the place where the unit that uses this ability stands now. No values.</summary>
    MOVE_TO_THIS_UNIT_POS = 1067,

    /// <summary>Kinds from here on concern a player's cards.</summary>
    UserAbiliyMin = 5000,

    /// <summary>Meant to show something on the player's cards, but the game shows nothing at present.</summary>
    LOOK_CARD = 5003,

    /// <summary>
    /// The player gets an extra card, and loses it when his last unit with this ability dies. VALUE1: 1 for a copy of his next card, 2 for
    /// a certain card. VALUE2: id of that card.
    /// </summary>
    COPY_CARD = 5004,

    /// <summary>Fills the player's hand with copies of one card. VALUE1: id of that card.</summary>
    CHANGE_CARD = 5005,
}
