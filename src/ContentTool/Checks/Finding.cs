namespace RuneClash.ContentTool.Checks;

/// <summary>Something in <c>content/</c> that is wrong: in which file, where in it, which value, and what would be right.</summary>
public sealed record Finding(string File, string Place, string Value, string Message)
{
    public override string ToString() => $"{File}, {Place}: '{Value}': {Message}";
}
