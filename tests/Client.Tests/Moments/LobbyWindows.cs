namespace RuneClash.Tests.Moments;

/// <summary>Whatever the lobby can show alone, each in one state, by the name of its demo.</summary>
internal static class LobbyWindows
{
    public static KeyValuePair<string, Action>[] All { get; } = [.. Demos.All.Where(static demo => demo.Value.Method.DeclaringType!.Namespace == typeof(LobbyDemos).Namespace)];
}
