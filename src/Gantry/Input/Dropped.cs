namespace Gantry;

/// <summary>Files that the player has dropped on the window since the last frame.</summary>
public static class Dropped
{
    private static readonly List<string> Now = [];

    public static IReadOnlyList<string> Files => Now;

    internal static void Begin() => Now.Clear();

    internal static void Take(string path) => Now.Add(path);
}
