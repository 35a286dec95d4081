using System;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;
using System.Threading.Tasks;
using K.Logic;

namespace RuneClash.App;

/// <summary>
/// The first call of a method waits until the runtime has compiled it. Here that happens beforehand, on another thread, while the
/// player still looks at the title. Nothing of it runs.
/// </summary>
internal sealed class HeadStart
{
    /// <summary>What is called deeper down is seldom reached.</summary>
    private const int Deepest = 10;

    private const BindingFlags All = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>Windows and battles come later, if at all.</summary>
    private static readonly HashSet<string?> Later = ["RuneClash.Battle", "RuneClash.Lobby", "RuneClash.Media", "RuneClash.Ui", "Gantry", "Trellis"];

    private static readonly Dictionary<short, OpCode> Codes = typeof(OpCodes).GetFields().Select(static field => (OpCode)field.GetValue(null)!).ToDictionary(static code => code.Value);

    private readonly HashSet<(Module, int, string)> seen = [];
    private readonly HashSet<Type> made = [];
    private readonly Queue<(MethodBase Method, int Depth)> next = [];

    /// <summary>To these methods and to all that they call, the nearest first.</summary>
    public static Task Give(params Delegate[] first) => Task.Run(() => new HeadStart().Follow(first));

    private void Follow(Delegate[] first)
    {
        foreach (Delegate one in first)
            Add(one.Method, 0);
        while (next.TryDequeue(out (MethodBase Method, int Depth) one))
        {
            try
            {
                RuntimeHelpers.PrepareMethod(one.Method.MethodHandle, [.. TypesOf(one.Method).Select(static type => type.TypeHandle)]);
                if (one.Depth < Deepest && one.Method.GetMethodBody()?.GetILAsByteArray() is { } body)
                    Read(one.Method, body, one.Depth + 1);
            }
            catch (Exception e) when (e is ArgumentException or NotSupportedException or InvalidOperationException or TypeLoadException or BadImageFormatException)
            {
                // then it is compiled when it is called
            }
        }
    }

    private void Read(MethodBase method, byte[] body, int depth)
    {
        Type[] ofType = method.DeclaringType!.GetGenericArguments(), ofMethod = method.IsGenericMethod ? method.GetGenericArguments() : [];
        for (int at = 0; at < body.Length;)
        {
            OpCode code = body[at] == 0xFE ? Codes[(short)(0xFE00 | body[at + 1])] : Codes[body[at]];
            at += code.Size;
            if (code.OperandType == OperandType.InlineMethod && method.Module.ResolveMethod(BitConverter.ToInt32(body, at), ofType, ofMethod) is { } called)
            {
                Add(called, depth);
                if (code == OpCodes.Newobj)
                    Make(called.DeclaringType!, depth);
            }
            at += code.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + (BitConverter.ToInt32(body, at) * 4),
                _ => 4,
            };
        }
    }

    /// <summary>Who makes an object will call it, often by an interface.</summary>
    private void Make(Type type, int depth)
    {
        if (!made.Add(type))
            return;
        foreach (MethodInfo method in type.GetMethods(All).Where(static method => method.IsVirtual))
            Add(method, depth);
        if (type.BaseType is { IsGenericType: true } parent)
            Make(parent, depth);
    }

    private void Add(MethodBase method, int depth)
    {
        if (method.IsAbstract || method.ContainsGenericParameters || method.DeclaringType is not { } type || type.IsSubclassOf(typeof(Delegate)) || IsLater(type))
            return;
        string values = ValuesOf(TypesOf(method));
        // the runtime brings its own methods compiled, but not for our values
        bool isCompiled = values.All(static letter => letter == ',') && !type.Assembly.GetName().Name!.StartsWith("RuneClash", StringComparison.Ordinal);
        if (isCompiled || !seen.Add((method.Module, method.MetadataToken, values)))
            return;
        next.Enqueue((method, depth));
        if (type.TypeInitializer is { } initializer)
            Add(initializer, depth);
    }

    /// <summary>Of a battle's rules only the tables are read before one begins.</summary>
    private static bool IsLater(Type type) =>
        Later.Contains(type.Namespace) || (type.Namespace == typeof(DB).Namespace && !type.IsGenericType && type != typeof(DB) && type.DeclaringType != typeof(DB));

    private static Type[] TypesOf(MethodBase method) => [.. method.DeclaringType?.GetGenericArguments() ?? [], .. method.IsGenericMethod ? method.GetGenericArguments() : []];

    /// <summary>All classes share the code that is compiled for one; each kind of value has its own.</summary>
    private static string ValuesOf(Type[] types) => string.Join(',', types.Select(static type => type.IsValueType ? $"{type.Namespace}.{type.Name}<{ValuesOf(type.GetGenericArguments())}>" : ""));
}
