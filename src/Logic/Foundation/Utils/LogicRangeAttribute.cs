using System;

namespace K;

/// <summary>For documenting the range of a data field. Nothing uses it at present.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class LogicRangeAttribute : Attribute
{
    public readonly float min;
    public readonly float max;

    public LogicRangeAttribute(float min, float max)
    {
        this.min = min;
        this.max = max;
    }
}
