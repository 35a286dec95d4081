namespace Gantry;

/// <summary>Changes the colours of its camera's picture.</summary>
public sealed class ColorCorrection : Component
{
    /// <summary>0 = grey, 1 = as painted.</summary>
    [Authored] public float Saturation { get; set; } = 1;
}

/// <summary>Lets bright places of its camera's picture shine over their edges. Only at high quality.</summary>
public sealed class Bloom : Component
{
    /// <summary>What is darker than that doesn't shine.</summary>
    [Authored] public float Threshold { get; set; } = 0.8f;
    [Authored] public float Intensity { get; set; } = 0.5f;

    /// <summary>Each round widens the shine by this.</summary>
    [Authored] public float BlurSize { get; set; } = 1;
    [Authored] public int BlurIterations { get; set; } = 1;
}
