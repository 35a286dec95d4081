using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using Gantry;
using K.Logic;
using K.Template;
using RuneClash.Sdk;
using VelmoraS.Internal;

namespace RuneClash.Tests;

/// <summary>Resets the static fields of `src/Client` between two tests, as if the process had ended and started again.</summary>
internal static class FreshGame
{
    /// <summary>
    /// These types keep their data. It comes from files that no test changes, and reading them again for each test is too slow.
    /// </summary>
    private static readonly HashSet<Type> Kept = [typeof(StringTable), typeof(DB_OutGame)];

    private static readonly List<(FieldInfo Field, object? First)> Values = [];

    /// <summary>Lists and dictionaries in readonly fields that are empty at the beginning. <see cref="Begin"/> clears them.</summary>
    private static readonly List<object> Stores = [];

    /// <summary>Fields that hold the instances of singletons.</summary>
    private static readonly List<FieldInfo> Singles = [];
    private static readonly FieldInfo HasTables = typeof(MainSystem).GetField("hasTables", BindingFlags.Static | BindingFlags.NonPublic)!;

    /// <summary>Number of rows in all tables of <see cref="DB"/> right after they were loaded. -1 before that.</summary>
    private static int rows = -1;

    static FreshGame()
    {
        foreach (Type type in typeof(MainSystem).Assembly.GetTypes())
        {
            // The publisher's platform isn't part of the game and keeps its state.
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

    /// <summary>The field that holds the instance of a singleton type. null for other types.</summary>
    public static FieldInfo? SingleOf(Type type) =>
        type.BaseType is { IsConstructedGenericType: true } parent && parent.GetGenericTypeDefinition() == typeof(Singleton<>)
            ? parent.GetField("instance", BindingFlags.Static | BindingFlags.NonPublic)
            : null;

    /// <summary>Waits until the platform has written all its files.</summary>
    public static void End() => (ClassLoader.Outside as HomePlatform)?.Finish();

    /// <summary>Prepares a new game in a process in which other games may have run.</summary>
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
        // Otherwise AI players would play other cards in each run, and tests that compare two battles would sometimes fail.
        K.Utils.Random.SetSeed(1);
        foreach (FieldInfo single in Singles)
            single.SetValue(null, null);
        foreach (object store in Stores)
            store.GetType().GetMethod("Clear", [])!.Invoke(store, null);
        foreach ((FieldInfo field, object? first) in Values)
            field.SetValue(null, first is UserData ? new UserData() : first);
        // `MainSystem.GameMain` remains the same object. An AI player of a battle that an earlier test prepared but never ended would also
        // play in the next battle.
        MainSystem.GameMain.UserAiPlayerInfoMgr_.Clear();
        // `StringTable` keeps its texts, and an earlier test may have loaded another language.
        if (StringTable.Language_ is not (StringTable.enumLanguage.none or StringTable.enumLanguage.en))
        {
            StringTable.Language_ = StringTable.enumLanguage.en;
            StringTable.Initialize();
        }
        // Demos add rows to the tables, so load the tables again if the number of rows has changed.
        if (CountRows() == rows)
            return;
        HasTables.SetValue(null, false);
        MainSystem.Load_LogicMain();
        rows = CountRows();
        // Forget the files that were read for the tables: the game under test hasn't read any yet.
        Engine.Reset();
    }

    private static int CountRows() =>
        typeof(DB)
            .GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Sum(static table => table.GetValue(DB.Instance) is ICollection all ? all.Count : 0);
}
