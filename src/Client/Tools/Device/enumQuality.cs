namespace RuneClash.App;

/// <summary>Levels for the quality of the picture, and for the frame rate.</summary>
public enum enumQuality
{
    High,
    Middle,
    Low,
}
