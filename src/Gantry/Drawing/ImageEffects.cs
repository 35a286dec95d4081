namespace Gantry;

/// <summary>Changes the colours of its camera's picture.</summary>
public sealed class ColorCorrection : Component
{
    /// <summary>0 = grey, 1 = as painted.</summary>
    [Authored]
    public float Saturation { get; set; } = 1;
}

/// <summary>Lets bright places of its camera's picture shine over their edges. Only at high quality.</summary>
public sealed class Bloom : Component
{
    /// <summary>What is darker than that doesn't shine.</summary>
    [Authored]
    public float Threshold { get; set; } = 0.8f;

    [Authored]
    public float Intensity { get; set; } = 0.5f;

    /// <summary>Each round widens the shine by this.</summary>
    [Authored]
    public float BlurSize { get; set; } = 1;

    [Authored]
    public int BlurIterations { get; set; } = 1;
}

/// <summary>Shows its camera's picture as through a bad lens: worse towards the corners.</summary>
public sealed class Lens : Component
{
    /// <summary>How far red and blue drift apart in the corners, in hundredths of the picture.</summary>
    [Authored]
    public float ChromaticAberration { get; set; }

    /// <summary>0 = sharp, 1 = the corners are wholly blurred.</summary>
    [Authored]
    public float Blur { get; set; }

    /// <summary>How far blurred places reach, in hundredths of the picture.</summary>
    [Authored]
    public float BlurDistance { get; set; } = 1;
}
