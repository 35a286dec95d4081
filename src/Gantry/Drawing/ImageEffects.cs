namespace Gantry;

/// <summary>Changes the colours of its camera's picture.</summary>
public sealed class ColorCorrection : Component
{
    /// <summary>0 = grey, 1 = as painted.</summary>
    [Authored] public float Saturation { get; set; } = 1;
}

/// <summary>Lets bright places shine over their edges.</summary>
public sealed class Bloom : Component
{
    [Authored] public float Threshold { get; set; } = 0.8f;
    [Authored] public float Intensity { get; set; } = 0.5f;
    [Authored] public float BlurSize { get; set; } = 1;
    [Authored] public int BlurIterations { get; set; } = 1;
}

/// <summary>Darkens and blurs the corners of the picture; off at rest.</summary>
public sealed class VignetteAndChromaticAberration : Component
{
    [Authored] public float ChromaticAberration { get; set; }
    [Authored] public float Blur { get; set; }
    [Authored] public float BlurDistance { get; set; }
}
