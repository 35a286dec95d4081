namespace RuneClash.Tests.Live;

/// <summary>A test that takes minutes. It runs only with WHOLE_RUNS=1.</summary>
internal sealed class PatientFactAttribute : FactAttribute
{
    public PatientFactAttribute() => Skip = Patience.Missing;
}

/// <inheritdoc cref="PatientFactAttribute"/>
internal sealed class PatientTheoryAttribute : TheoryAttribute
{
    public PatientTheoryAttribute() => Skip = Patience.Missing;
}

internal static class Patience
{
    public static bool IsGiven { get; } = Environment.GetEnvironmentVariable("WHOLE_RUNS") == "1";

    public static string? Missing => IsGiven ? null : "takes minutes; WHOLE_RUNS=1 plays it";
}
