namespace RuneClash.App;

/// <summary>Of the picture, and of the number of frames.</summary>
public enum enumQuality
{
    High,
    Middle,
    Low,
}
