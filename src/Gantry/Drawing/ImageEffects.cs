namespace Gantry;

/// <summary>Makes the colours in the picture of its camera weaker or stronger.</summary>
public sealed class ColorCorrection : Component
{
    /// <summary>0 = grey, 1 = the usual colours.</summary>
    [Authored]
    public float Saturation { get; set; } = 1;
}

/// <summary>Makes bright places in the picture of its camera glow beyond their edges. Works only at high quality.</summary>
public sealed class Bloom : Component
{
    /// <summary>Brightness from 0 to 1 above which places glow.</summary>
    [Authored]
    public float Threshold { get; set; } = 0.8f;

    [Authored]
    public float Intensity { get; set; } = 0.5f;

    /// <summary>
    /// Distance between two samples of the blur, in pixels of the blurred picture. That has a quarter of the width and height of the
    /// camera's picture.
    /// </summary>
    [Authored]
    public float BlurSize { get; set; } = 1;

    [Authored]
    public int BlurIterations { get; set; } = 1;
}

/// <summary>
/// Shows the picture of its camera as through a bad lens: towards the corners, the colours drift apart and the picture gets blurred.
/// </summary>
public sealed class Lens : Component
{
    /// <summary>Distance between red and blue in the corners, in percent of the picture's width and height.</summary>
    [Authored]
    public float ChromaticAberration { get; set; }

    /// <summary>How strongly the outer parts are blurred; 0 = not at all.</summary>
    [Authored]
    public float Blur { get; set; }

    /// <summary>Radius of the blur, in percent of the picture's width and height.</summary>
    [Authored]
    public float BlurDistance { get; set; } = 1;
}
