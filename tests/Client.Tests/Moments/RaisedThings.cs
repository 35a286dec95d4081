using System.Globalization;
using System.Reflection;
using Gantry;
using Trellis;

namespace RuneClash.Tests.Moments;

/// <summary>Reads values that a window, lesson or scene can change and forget to reset, such as flags, speeds and event handlers.</summary>
internal static class RaisedThings
{
    /// <summary>Fields that need no reset.</summary>
    private static readonly HashSet<string> Passing =
    [
        // Only the first game in a process changes these, and the tests run several. `isStale` also changes when an assembly is loaded.
        "Log.Written",
        "Log.Unhandled",
        "DebugLogForGantry.<Shows>k__BackingField",
        "ClassTable.isStale",
        // Reset when the settings are saved.
        "Store.changed",
        // these may keep the value of their last use
        "MusicDip.least",
        "FigureStance.viewerHeading",
        "GameObjectPool.isClear",
        "MainSystem.<gameMode>k__BackingField",
        "ShaderManager.shaderQuality",
        "UICamera.sinceClick",
        "UICamera.hasChanged",
        "LobbyDemos.<Opened>k__BackingField",
    ];

    private static readonly FieldInfo[] Statics =
    [
        .. new[] { typeof(MainSystem), typeof(UICamera), typeof(Engine) }
            .SelectMany(static type => type.Assembly.GetTypes())
            .Where(static type => !type.ContainsGenericParameters && !type.Name.StartsWith('<'))
            .SelectMany(static type => SwitchesOf(type, BindingFlags.Static)),
    ];

    private static readonly FieldInfo[] Singles =
    [
        .. typeof(MainSystem).Assembly.GetTypes().Select(FreshGame.SingleOf).OfType<FieldInfo>(),
    ];

    /// <summary>The current values, by the names of their fields.</summary>
    public static Dictionary<string, string> Now()
    {
        Dictionary<string, string> lines = [];
        foreach (FieldInfo field in Statics)
            Put(field, null);
        object?[] lastingObjects =
        [
            .. Singles.Select(static single => single.GetValue(null)),
            MainSystem.Instance,
            MainSystem.GUIMgr,
            MainSystem.userData,
            MainSystem.userData.News,
            MainUI.Shown,
        ];
        foreach (object lasting in lastingObjects.OfType<object>())
        {
            for (Type? type = lasting.GetType(); type != null && type != typeof(object) && type != typeof(Component); type = type.BaseType)
                foreach (FieldInfo field in SwitchesOf(type, BindingFlags.Instance))
                    Put(field, lasting);
        }
        lines["the screen takes no touches"] = $"{MainSystem.Instance!.loadingIndicator is { Active: true }}";
        lines["the lobby is dimmed"] = $"{MainSystem.GUIMgr.popupBg is { Obj.Active: true }}";
        return lines;

        void Put(FieldInfo field, object? owner) =>
            lines[NameOf(field)] = field.GetValue(owner) is Delegate handlers
                ? NamesOf(handlers)
                : Convert.ToString(field.GetValue(owner), CultureInfo.InvariantCulture) ?? "";
    }

    private static string NamesOf(Delegate handlers)
    {
        IEnumerable<string> names = handlers
            .GetInvocationList()
            .Select(static one => $"{one.Method.DeclaringType?.Name}.{one.Method.Name}");
        return string.Join(" + ", names.Order(StringComparer.Ordinal));
    }

    private static IEnumerable<FieldInfo> SwitchesOf(Type type, BindingFlags where)
    {
        return type.GetFields(where | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
            .Where(static field => !field.IsLiteral && !Passing.Contains(NameOf(field)) && IsSwitch(field.FieldType));

        static bool IsSwitch(Type type) =>
            type == typeof(bool) || type == typeof(float) || type.IsEnum || typeof(Delegate).IsAssignableFrom(type);
    }

    private static string NameOf(FieldInfo field) => $"{field.DeclaringType!.Name}.{field.Name}";
}
