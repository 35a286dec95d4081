namespace RuneClash.ContentTool.Sounds;

/// <summary>
/// A factor or frequency that can change during a sound. Each key is a time in seconds and the value at that time. Between two keys the
/// logarithm of the value changes evenly, because people hear pitch in this way.
/// </summary>
internal sealed class Curve((double Time, double Value)[] keys)
{
    public bool Moves => keys.Length > 1;

    public double Highest => keys.Max(key => key.Value);

    public double At(double time)
    {
        if (time <= keys[0].Time)
            return keys[0].Value;
        for (int i = 1; i < keys.Length; i++)
        {
            if (time >= keys[i].Time)
                continue;
            (double start, double from) = keys[i - 1];
            return from * PortableMath.Pow(keys[i].Value / from, (time - start) / (keys[i].Time - start));
        }
        return keys[^1].Value;
    }
}
