namespace K.Logic;

/// <summary>
/// What an ability does to the unit it reaches. A skill's row gives each of its four abilities a duration and four values:
/// VALUE11 to VALUE14 are VALUE1 to VALUE4 of its first ability. Shares are ten-thousandths (10000 is all), times milliseconds;
/// what is not named here is not read. A kind with a duration stays on the unit as a buff, 0 as long as it lives.
/// </summary>
public enum enumAbility
{
    UnKnown = 0,

    /// <summary>
    /// A blow. VALUE1: share of the attacker's attack power; VALUE2: the same against towers, where 0 leaves 1 hit point of
    /// damage.
    /// </summary>
    ATTACK_DAMAGE = 1001,

    /// <summary>Neither walks nor fights. No values.</summary>
    STUN = 1002,

    /// <summary>
    /// Pushed away. VALUE1: nodes; VALUE2: time in hundredths of a frame, 0 by distance; VALUE3: number of the curve.
    /// </summary>
    KNOCKBACK = 1003,

    /// <summary>Stands frozen in its pose. No values.</summary>
    FREEZE = 1004,

    /// <summary>Staggers about. VALUE1: time between two turns.</summary>
    CONFUSE = 1005,

    /// <summary>Takes no damage. No values.</summary>
    IMMORTAL = 1006,

    /// <summary>Does nothing any more.</summary>
    deprecated_SUMMON = 1007,

    /// <summary>No enemy aims at it. VALUE1: ended by 3 being hurt, 4 using a skill, 1 both.</summary>
    HIDING = 1008,

    /// <summary>Dies as soon as its skill has ended. VALUE1: 1 the body stays.</summary>
    SELF_BOMB = 1009,

    /// <summary>The player sees the enemy's next card. The values are for the screen.</summary>
    LOOK_NEXT_CARD = 1010,

    /// <summary>Enemies around turn on it at once. VALUE1: radius in tenths.</summary>
    TAUNT = 1011,

    /// <summary>
    /// A blow that heals the attacker. VALUE1: share of his attack power; VALUE2: share of his full hit points that he gains.
    /// </summary>
    DRAIN = 1012,

    /// <summary>Hits harder. VALUE1: share added to the attack power; VALUE2: kept, but read by nothing.</summary>
    FRENZY = 1013,

    /// <summary>Units of the level use a skill. VALUE1: their group in the level; VALUE2: the skill's slot.</summary>
    LAND_POWER = 1014,

    /// <summary>Fights for the other side. No values.</summary>
    CONTROL = 1015,

    /// <summary>VALUE1: hit points lost.</summary>
    FIXED_DAMAGE = 1016,

    /// <summary>
    /// Damage in ticks. VALUE1: share; VALUE2: time between ticks; VALUE3: share of the victim's 1 hit points left, 2 full hit
    /// points, 3 attack power.
    /// </summary>
    DOT_DAMAGE = 1017,

    /// <summary>Healing in ticks. VALUE1: hit points a tick; VALUE2: time between ticks.</summary>
    DOT_HEAL = 1018,

    /// <summary>VALUE1: hit points gained.</summary>
    HEAL = 1019,

    /// <summary>Takes blows instead of the unit, the last one whole. VALUE1: how many; VALUE2: hit points in all.</summary>
    BARRIER = 1020,

    /// <summary>Ends all curses. No values.</summary>
    DISPEL_DEBUFF = 1021,

    /// <summary>Ends all blessings. No values.</summary>
    DISPEL_BUFF = 1022,

    /// <summary>
    /// Comes back after its death. VALUE1: skill used on its return; VALUE2: time lying dead; VALUE3: share of the hit points
    /// it comes back with, 0 no return.
    /// </summary>
    REVIVE = 1024,

    /// <summary>VALUE1: share added to the pace of its blows; below 0 slower.</summary>
    ATTACK_SPEED_CHANGE = 1025,

    /// <summary>VALUE1: share added to its walking pace, below 0 slower; VALUE2: speed added, in ten-thousandths.</summary>
    MOVE_SPEED_CHANGE = 1026,

    /// <summary>
    /// Drawn through the air to the caster. VALUE1: nodes left between the two; VALUE2: nodes a second; VALUE3: greatest
    /// height.
    /// </summary>
    PULL = 1028,

    /// <summary>No values.</summary>
    LEAP = 1029,

    /// <summary>
    /// Marks units; then the caster eats marked ones of his own side and uses the skill that their number earns. VALUE1: group
    /// in the table of sacrifices.
    /// </summary>
    SACRIFICE = 1030,

    /// <summary>Looks for another target. No values.</summary>
    TARGET_RESET = 1031,

    /// <summary>
    /// Spells fail on it. VALUE1: those of 1 everybody, 2 its own side, 3 the enemy; VALUE2: how many; VALUE3: only this kind
    /// of ability, 0 any.
    /// </summary>
    SPELL_VOID = 1032,

    /// <summary>
    /// Takes less damage. VALUE1: only blows of this range type, 1 any; VALUE2: only from this type of unit; VALUE3: share that
    /// is kept off.
    /// </summary>
    DAMAGE_REDUCE = 1033,

    /// <summary>More hit points at the most. VALUE1: VALUE2 is 1 hit points, 2 a share; VALUE2: how much.</summary>
    HP_INCREASE = 1034,

    /// <summary>VALUE1: share of the full hit points gained.</summary>
    HEAL_RATIO = 1035,

    /// <summary>Looks larger. VALUE1: share of its size.</summary>
    SCALE_MODEL = 1036,

    /// <summary>Takes its own other body. VALUE1: that unit; VALUE2: 1 its buffs stay; VALUE3: how its cool times start.</summary>
    TRANSFORM = 1037,

    /// <summary>Mana for its player in ticks. VALUE1: mana a tick; VALUE2: time between ticks.</summary>
    DOT_MANA_GAIN = 1038,

    /// <summary>Its player may drop cards around it. VALUE1: how many, 0 any number; VALUE2: radius.</summary>
    ADD_DRAGABLE_AREA = 1039,

    /// <summary>Its walk is shown as a dash. No values.</summary>
    DASH = 1040,

    /// <summary>
    /// Brings units. VALUE1: group in the table of summons; VALUE2: no unit comes where one of this type stands, 0 anywhere.
    /// </summary>
    SUMMON_TABLE = 1041,

    /// <summary>Keeps off curses or blessings. VALUE1: which buff type; VALUE2: how often, 0 always.</summary>
    BARRIER_BUFFTYPE = 1042,

    /// <summary>
    /// Walks to a unit. VALUE1: that one's faction; VALUE2: which unit, 0 any; VALUE3: nodes at which it has arrived.
    /// </summary>
    TOSUBJECT_MOVE = 1043,

    /// <summary>Its player loses all mana. No values.</summary>
    MANA_DRAIN = 1044,

    /// <summary>VALUE1: its player's mana comes at this share of the usual pace.</summary>
    CHANGE_MANAGAIN = 1045,

    /// <summary>
    /// VALUE1: its player waits this share of the usual time for the next card; VALUE2: for so many cards, 0 as long as it
    /// lasts.
    /// </summary>
    CHANGE_HANDGAIN = 1046,

    /// <summary>
    /// The cards in the player's hand change their cost. VALUE1: 1 only cards of type VALUE2; VALUE2: card type; VALUE3: mana
    /// added.
    /// </summary>
    CHANGE_COST = 1047,

    /// <summary>Gives a part of each blow back. VALUE1: how often, 0 always; VALUE2: share.</summary>
    REFLECT_DAMAGE = 1048,

    /// <summary>Something else stands up where it dies. VALUE1: unit; VALUE2: formation; VALUE3: faction.</summary>
    DEATH_SUMMON = 1049,

    /// <summary>No card that is dropped freely may come around it. VALUE1: by 1 its own side, 2 the enemy; VALUE2: radius.</summary>
    FORBID_SUMMON_AREA = 1050,

    /// <summary>Stands still until it ends. No values.</summary>
    STATE_IDLE = 1051,

    /// <summary>Walks to whoever summoned it. VALUE1: nodes at which it has arrived.</summary>
    TOSUMMONER_MOVE = 1052,

    /// <summary>VALUE1: of the hit points 1 left, 2 at the most; VALUE2: share lost; VALUE3: the same for structures.</summary>
    PERCENT_DAMAGE = 1053,

    /// <summary>
    /// Vanishes and appears elsewhere. VALUE1: 1 a place on the map, 2 sideways, 3 along its lane, 4 seen from its main tower;
    /// VALUE2 and VALUE3: x and z in nodes.
    /// </summary>
    TELEPORT = 1054,

    /// <summary>Another unit dies with it. VALUE1: of 1 its own side, 2 the enemy; VALUE2: which unit.</summary>
    BOTH_DIE = 1055,

    /// <summary>VALUE1: the most that its <see cref="DOT_BARRIER"/> holds from now on.</summary>
    MAX_BARRIER = 1057,

    /// <summary>
    /// A coat that grows and takes blows whole while anything is left of it. VALUE1: share of the most, a tick; VALUE2: time
    /// between ticks; VALUE3: time without a blow before it grows; VALUE4: the most it holds.
    /// </summary>
    DOT_BARRIER = 1058,

    /// <summary>
    /// Bursts: damage by its own hit points to others, and dies. VALUE1: of its 1 full hit points, 2 hit points left; VALUE2:
    /// share; VALUE3: skill whose targets are hit.
    /// </summary>
    TARGET_STAT_DAMAGE = 1059,

    /// <summary>
    /// Thorns: it takes only a share of each blow, and whoever strikes it takes as much, tick by tick; the rest is gone. VALUE1: time
    /// between ticks; VALUE2: that share.
    /// </summary>
    GIVE_DOT_REFLECT_DAMAGE = 1060,

    /// <summary>
    /// What thorns leave on the attacker; made by them, not by tables. VALUE1: time between ticks; VALUE3: hit points a tick.
    /// </summary>
    DOT_REFLECT_DAMAGE = 1061,

    /// <summary>Turned into another unit for a while. VALUE1: that unit for walkers; VALUE2: for flyers.</summary>
    deprecated_TARGET_TRANSFORM = 1062,

    /// <summary>
    /// Closes the ground around it. VALUE1: for 1 everybody, 2 its own side, 3 the enemy; VALUE2: nodes to each side; VALUE3:
    /// behind; VALUE4: in front.
    /// </summary>
    BLOCK_PATH_NODE = 1063,

    /// <summary>VALUE1: so much less mana fits into its player's gauge.</summary>
    MAX_MANA_REDUCE = 1064,

    /// <summary>Fights nobody but the caster. No values.</summary>
    TAUNT_NEW = 1065,

    /// <summary>
    /// Dashes in a straight line. VALUE1: 1 sideways, 2 ahead, 3 to its target; VALUE2: distance; VALUE3: speed; VALUE4: aura
    /// skill that goes along.
    /// </summary>
    RUSH = 1066,

    /// <summary>Walks to where the caster stands now. No values.</summary>
    MOVE_TO_THIS_UNIT_POS = 1067,

    /// <summary>From here on, kinds that act on a player's cards.</summary>
    UserAbiliyMin = 5000,

    /// <summary>The player sees the enemy's cards. The values are for the screen.</summary>
    LOOK_CARD = 5003,

    /// <summary>
    /// An extra card as long as whoever grants it lives. VALUE1: 1 a copy of the next card, 2 a certain one; VALUE2: which.
    /// </summary>
    COPY_CARD = 5004,

    /// <summary>The whole hand turns into one card. VALUE1: which.</summary>
    CHANGE_CARD = 5005,
}
