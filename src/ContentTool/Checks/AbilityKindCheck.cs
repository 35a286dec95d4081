using System.IO;
using System.Text.RegularExpressions;
using RuneClash.ContentTool.Tables;
using RuneClash.ContentTool.Views;

namespace RuneClash.ContentTool.Checks;

/// <summary>Finds out what a new kind of ability still needs before cards can use it, and in which source file that belongs.</summary>
internal static class AbilityKindCheck
{
    private const string Kinds = "src/Logic/Foundation/Rows/enumAbility.cs";

    /// <summary>These kinds have no effect, so nothing implements them.</summary>
    private static readonly enumAbility[] WithoutEffect = [enumAbility.UnKnown, enumAbility.LEAP, enumAbility.UserAbiliyMin];

    public static void Run(ContentCheck check)
    {
        if (Repository.Find("src/Logic") is not { } logic || !Directory.Exists(logic))
            return;
        string code = string.Concat(Directory.EnumerateFiles(logic, "*.cs", SearchOption.AllDirectories).Select(File.ReadAllText));
        foreach (enumAbility kind in Enum.GetValues<enumAbility>().Except(WithoutEffect))
        foreach (string missing in MissingFor(kind, $"{kind}", code))
            check.Add(Kinds, 0, "", $"{kind}", missing);
    }

    /// <param name="name">The name of the kind in <see cref="enumAbility"/>.</param>
    /// <param name="code">The source code of the battle logic.</param>
    internal static IEnumerable<string> MissingFor(enumAbility kind, string name, string code)
    {
        if (!Regex.IsMatch(code, $@"\benumAbility\.{name}\b"))
            yield return "is not implemented: add it to src/Logic/Units/Abilities/Unit.ImmediateAbility.cs if it acts once, "
                + "or to Unit.RetainAbility.cs if it stays on the unit";
        if (!AbilityNeeds.Knows(kind))
            yield return "has no list of its values: add it to src/ContentTool/Checks/AbilityNeeds.cs";
        if (!StateRule.Knows(kind))
            yield return "has no sign that players see: add it to Signs in src/ContentTool/Views/StateRule.cs, "
                + "or to WithoutSign if players see its effect anyway";
        if (!ScoreTables.Knows(kind))
            yield return "has no value for AI players: add it to SharesTaken in src/ContentTool/Tables/ScoreTables.cs, "
                + "or to WithoutScore if it doesn't take units out of the fight";
    }
}
