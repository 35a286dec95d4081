/*
 * Mutable data for Curve, whose Evaluate shapes a section with the out tangent of its first key
 * and the in tangent of its last.
 */
namespace K;

/// <summary>One key of a <see cref="Curve"/>.</summary>
public struct Keyframe
{
    public float m_Time;
    public float m_Value;
    public float m_InTangent;
    public float m_OutTangent;
    public int m_TangentMode;

    /// <summary>
    /// Both slopes are 0, so a section between two such keys is flat at its ends.
    /// </summary>
    public Keyframe(float time, float value)
        : this(time, value, 0f, 0f) { }

    public Keyframe(float time, float value, float inTangent, float outTangent)
    {
        m_Time = time;
        m_Value = value;
        m_InTangent = inTangent;
        m_OutTangent = outTangent;
        m_TangentMode = 0;
    }

    public float time
    {
        readonly get => m_Time;
        set => m_Time = value;
    }

    public float value
    {
        readonly get => m_Value;
        set => m_Value = value;
    }

    public readonly float inTangent => m_InTangent;

    public readonly float outTangent => m_OutTangent;
}
