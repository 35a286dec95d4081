using System;

namespace K.Logic;

public enum enumCardType
{
    UNKNOWN = 0,
    HERALD = 1,
    CREATURE = 2,
    BUILDING = 3,
    SPELL = 4,
    SPELL_SUMMON = 5,
    GUARDIAN = 6,
}

/// <summary>Five colours, one bit each, and names for all of their combinations.</summary>
[Flags]
public enum enumCardColor
{
    COLORLESS = 0,
    WHITE = 1,
    BLUE = 2,
    BLACK = 4,
    RED = 8,
    GREEN = 16,
    WHITE_BLUE = 3,
    WHITE_BLACK = 5,
    WHITE_RED = 9,
    WHITE_GREEN = 17,
    BLUE_BLACK = 6,
    BLUE_RED = 10,
    BLUE_GREEN = 18,
    BLACK_RED = 12,
    BLACK_GREEN = 20,
    RED_GREEN = 24,
    WHITE_BLUE_BLACK = 7,
    WHITE_BLUE_RED = 11,
    WHITE_BLUE_GREEN = 19,
    WHITE_BLACK_RED = 13,
    WHITE_BLACK_GREEN = 21,
    WHITE_RED_GREEN = 25,
    BLUE_BLACK_RED = 14,
    BLUE_BLACK_GREEN = 22,
    BLUE_RED_GREEN = 26,
    BLACK_RED_GREEN = 28,
    WHITE_BLUE_BLACK_RED = 15,
    WHITE_BLUE_BLACK_GREEN = 23,
    WHITE_BLUE_RED_GREEN = 27,
    WHITE_BLACK_RED_GREEN = 29,
    BLUE_BLACK_RED_GREEN = 30,
    ALL = 31,
}

public enum enumCardRarity
{
    ALL = 0,
    COMMON = 1,
    RARE = 2,
    MYTHIC = 3,
    HERALD = 9,
    MAX = 10,
}

/// <summary>The type of a card, meant for its tooltip. At present no window shows this type.</summary>
public enum enumCardNameType
{
    HR = 1,
    Creature = 2,
    Building = 3,
    Spell = 4,
}
