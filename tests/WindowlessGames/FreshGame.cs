using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using Gantry;
using K.Logic;
using K.Template;
using RuneClash.Sdk;
using VelmoraS.Internal;

namespace RuneClash.Tests;

/// <summary>The game is one for its whole process and keeps much in statics. Between two tests it forgets them all, as a process does that ends.</summary>
internal static class FreshGame
{
    /// <summary>Read from files that no test changes, and too slow to be read again for each.</summary>
    private static readonly HashSet<Type> Kept = [typeof(StringTable), typeof(DB_OutGame)];

    private static readonly List<(FieldInfo Field, object? First)> Values = [];
    private static readonly List<object> Stores = [];
    private static readonly List<FieldInfo> Singles = [];
    private static readonly FieldInfo HasTables = typeof(MainSystem).GetField("hasTables", BindingFlags.Static | BindingFlags.NonPublic)!;
    private static int rows = -1;

    static FreshGame()
    {
        foreach (Type type in typeof(MainSystem).Assembly.GetTypes())
        {
            // the machine and its platform outlive the game
            if (
                Kept.Contains(type)
                || type.Namespace is "RuneClash.Sdk"
                || type.Namespace?.StartsWith("VelmoraS", StringComparison.Ordinal) == true
            )
                continue;
            if (SingleOf(type) is { } single)
                Singles.Add(single);
            if (type.ContainsGenericParameters || type.IsDefined(typeof(CompilerGeneratedAttribute)))
                continue;
            foreach (
                FieldInfo field in type.GetFields(
                    BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                )
            )
            {
                if (field.IsLiteral || field == HasTables || field.FieldType.IsPointer || field.FieldType.IsFunctionPointer)
                    continue;
                object? first = field.GetValue(null);
                if (!field.IsInitOnly)
                    Values.Add((field, first));
                else if (first is ICollection { Count: 0 } and (IDictionary or IList) and not Array)
                    Stores.Add(first);
            }
        }
    }

    /// <summary>Where the game keeps the only one of that type; none for others.</summary>
    public static FieldInfo? SingleOf(Type type) =>
        type.BaseType is { IsConstructedGenericType: true } parent && parent.GetGenericTypeDefinition() == typeof(Singleton<>)
            ? parent.GetField("instance", BindingFlags.Static | BindingFlags.NonPublic)
            : null;

    /// <summary>Nothing is written any more.</summary>
    public static void End() => (ClassLoader.Outside as HomePlatform)?.Finish();

    /// <summary>Into a world in which others may have played.</summary>
    public static void Enter()
    {
        Folders.Assets = Repository.Find("packed")!;
        Engine.Reset();
        MainSystem.AtlasManager.Clear();
        Begin();
    }

    public static void Begin()
    {
        Assets.SweepsSeldom = true;
        foreach (FieldInfo single in Singles)
            single.SetValue(null, null);
        foreach (object store in Stores)
            store.GetType().GetMethod("Clear", [])!.Invoke(store, null);
        foreach ((FieldInfo field, object? first) in Values)
            field.SetValue(null, first is UserData ? new UserData() : first);
        // the texts are kept, and somebody may have played in another language
        if (StringTable.Language_ is not (StringTable.enumLanguage.none or StringTable.enumLanguage.en))
        {
            StringTable.Language_ = StringTable.enumLanguage.en;
            StringTable.Initialize();
        }
        // demos bring rows of their own, and two of them as many as each other: only what was just read can be trusted
        if (CountRows() == rows)
            return;
        HasTables.SetValue(null, false);
        MainSystem.Load_LogicMain();
        rows = CountRows();
        // their files are none that the game has read itself
        Engine.Reset();
    }

    private static int CountRows() =>
        typeof(DB)
            .GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Sum(static table => table.GetValue(DB.Instance) is ICollection all ? all.Count : 0);
}
