using System;

namespace K;

/// <summary>Notes the range a data field is meant to keep.</summary>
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
