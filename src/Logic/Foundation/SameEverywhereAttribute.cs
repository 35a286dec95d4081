using System;

namespace K.Logic;

/// <summary>
/// Marks fields and properties that influence the battle, and so have to be the same on all machines. <see cref="MatchState"/> calculates a
/// hash of them, by which two machines can compare their battles. It reads the marked members of the match, of the objects that they refer
/// to, and of the entries of lists and ordered dictionaries. Of a struct it reads all fields. Don't mark values that only one machine
/// knows, or references back to an owner.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property, Inherited = false)]
public sealed class SameEverywhereAttribute : Attribute;
