using System;

namespace K.Logic;

/// <summary>
/// Marks state that decides how the battle goes on, so that it must be the same on every machine that plays it.
/// <see cref="MatchState"/> reads the marked members of the match, of the objects they hold, and of each entry of a list or an
/// ordered table; of a struct it reads all fields. Never mark what only one machine knows, nor the way back to an owner.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property, Inherited = false)]
public sealed class SameEverywhereAttribute : Attribute;
