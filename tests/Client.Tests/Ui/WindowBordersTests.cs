using System.IO;
using System.Reflection;
using System.Reflection.Emit;
using System.Text.RegularExpressions;

namespace RuneClash.Tests;

/// <summary>
/// Except in demos, code must not use the fields of a window whose class lies in another folder. It may open the window, give data to it,
/// and listen to <c>MainSystem.userData.News</c>.
/// </summary>
public sealed partial class WindowBordersTests
{
    private static readonly Dictionary<short, OpCode> Codes = typeof(OpCodes)
        .GetFields()
        .Select(static field => (OpCode)field.GetValue(null)!)
        .ToDictionary(static code => code.Value);

    [Fact]
    public void No_code_uses_the_fields_of_a_window_in_another_folder()
    {
        Dictionary<string, string> folders = [];
        foreach (string file in Directory.EnumerateFiles(Repository.Find("src/Client")!, "*.cs", SearchOption.AllDirectories))
        foreach (Match found in ClassName().Matches(File.ReadAllText(file)))
            folders.TryAdd(found.Groups[1].Value, Path.GetDirectoryName(file)!);

        SortedSet<string> reaches = [];
        foreach (Type type in typeof(GUIWindowBase).Assembly.GetTypes())
        {
            Type owner = type;
            while (owner.DeclaringType is { } outer)
                owner = outer;
            string folder = folders.GetValueOrDefault(Plain(owner), "");
            if (owner.Name.EndsWith("Demos", StringComparison.Ordinal) || owner.Name.EndsWith("Demo", StringComparison.Ordinal))
                continue;
            foreach (MethodBase method in MethodsOf(type))
            foreach (FieldInfo field in FieldsUsedBy(method))
                if (
                    field.DeclaringType!.IsSubclassOf(typeof(GUIWindowBase))
                    && field.IsPublic
                    && folders.GetValueOrDefault(Plain(field.DeclaringType), "") != folder
                    && !owner.IsSubclassOf(field.DeclaringType)
                )
                    reaches.Add($"{owner.Name} uses {field.DeclaringType.Name}.{field.Name}");
        }
        Assert.True(
            reaches.Count == 0,
            "Let these listen to MainSystem.userData.News, or ask the window by a method:\n" + string.Join('\n', reaches)
        );
    }

    /// <summary>All methods and constructors that the type itself declares.</summary>
    internal static IEnumerable<MethodBase> MethodsOf(Type type)
    {
        const BindingFlags Declared = BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static;
        return type.GetMembers(Declared | BindingFlags.Public | BindingFlags.NonPublic).OfType<MethodBase>();
    }

    /// <param name="isRead">Whether to leave out fields that the method only writes.</param>
    internal static IEnumerable<FieldInfo> FieldsUsedBy(MethodBase method, bool isRead = false)
    {
        byte[] code = method.GetMethodBody()?.GetILAsByteArray() ?? [];
        Type[] ofType = method.DeclaringType!.IsGenericType ? method.DeclaringType.GetGenericArguments() : [];
        Type[] ofMethod = method.IsGenericMethod ? method.GetGenericArguments() : [];
        // Goes through the instructions of the compiled method. Each begins with its code, which has two bytes if the first is 0xFE. Its
        // operand follows.
        for (int at = 0; at < code.Length; )
        {
            short value = code[at++];
            if (value == 0xFE)
                value = unchecked((short)(0xFE00 | code[at++]));
            OpCode made = Codes[value];
            if (made.OperandType == OperandType.InlineField && !(isRead && made.StackBehaviourPush == StackBehaviour.Push0))
                yield return method.Module.ResolveField(BitConverter.ToInt32(code, at), ofType, ofMethod)!;
            // skip the operand, whose size in bytes follows from its type
            at += made.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + (4 * BitConverter.ToInt32(code, at)),
                _ => 4,
            };
        }
    }

    private static string Plain(Type type) => type.Name.Split('`')[0];

    [GeneratedRegex(@"\b(?:class|struct|record)\s+(\w+)")]
    private static partial Regex ClassName();
}
