/*
 * Puts a test's text into the host's resource overrides under a new path and loads it from there;
 * the atomic counter keeps paths apart even between parallel tests.
 */
using System.Threading;
using K.Logic.BT;

namespace RuneClash.Logic.Tests.Ai;

/// <summary>Loads behaviour trees from texts in the tests.</summary>
internal static class TreeText
{
    private static int number;

    public static BT_Root Load(string text, out string path)
    {
        path = $"logics/ai/test-{Interlocked.Increment(ref number)}.json";
        TestContent.Host.Resources.Overrides[path] = text;
        return BT_Root.LoadBehaviorTree(path);
    }

    public static BT_Root Load(string text) => Load(text, out _);
}
