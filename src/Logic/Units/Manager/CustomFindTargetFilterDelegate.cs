namespace K.Logic;

/// <summary>True leaves the candidate out of a target search.</summary>
public delegate bool CustomFindTargetFilterDelegate(Entity candidate);
