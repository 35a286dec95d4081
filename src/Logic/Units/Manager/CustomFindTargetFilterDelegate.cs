namespace K.Logic;

/// <summary>Returns true to exclude the candidate from a target search.</summary>
public delegate bool CustomFindTargetFilterDelegate(Entity candidate);
