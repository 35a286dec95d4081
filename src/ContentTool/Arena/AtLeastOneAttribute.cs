using Spectre.Console;
using Spectre.Console.Cli;

namespace RuneClash.ContentTool.Arena;

/// <summary>Refuses 0 and negative numbers, because without a battle there is nothing to show.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class AtLeastOneAttribute() : ParameterValidationAttribute("")
{
    public override ValidationResult Validate(CommandParameterContext context) =>
        context.Value is int and < 1
            ? ValidationResult.Error($"--{context.Parameter.PropertyName.ToLowerInvariant()} must be at least 1.")
            : ValidationResult.Success();
}
