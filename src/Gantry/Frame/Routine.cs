namespace Gantry;

/// <summary>Handle of a running enumerator; compare by identity. Keep it only while it runs.</summary>
public sealed class Routine
{
    internal Routine() { }

    /// <summary>Ended by itself or stopped.</summary>
    public bool Done => true;
}
