using Gantry;
using Trellis;

namespace RuneClash.Tests.Moments;

/// <summary>A part that comes in with an animation must not be visible at its final size for a frame before.</summary>
public sealed class FirstFramesTests : ScreenTest
{
    /// <summary>Maximum number of frames until the lobby is open.</summary>
    private const int Way = 10;

    /// <summary>Frames that are checked after that.</summary>
    private const int Frames = 4;

    /// <summary>Parts with less alpha count as invisible.</summary>
    private const float Seen = 0.15f;

    private readonly record struct Part(string Path, float Size);

    [Fact]
    public void No_part_of_a_window_flashes_up_before_its_animation()
    {
        List<string> faults = [];
        // Leave out the search. It removes the lobby's parts while they still come in.
        foreach ((string name, Action demo) in LobbyWindows.All.Where(static window => window.Key != "LobbyDemos.Searching"))
        {
            FreshGame.Enter();
            demo();
            for (int i = 0; i < Way && !(MainSystem.wasCreated && MainUI.Shown != null); i++)
                Steps(1);
            Dictionary<int, Part> before = [];
            Dictionary<int, Part> now = Look();
            for (int i = 0; i < Frames; i++)
            {
                Steps(1);
                Dictionary<int, Part> next = Look();
                foreach ((int id, Part part) in now)
                {
                    bool isSmallerNext = !next.TryGetValue(id, out Part then) || then.Size < part.Size / 2;
                    if (!before.ContainsKey(id) && isSmallerNext)
                        faults.Add($"{name} {i}: {part.Path}");
                }
                before = now;
                now = next;
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults.Take(50)));
    }

    /// <summary>The visible widgets by their ids.</summary>
    private static Dictionary<int, Part> Look()
    {
        return UiRoot
            .list.SelectMany(static root => root.Obj.All<UIWidget>())
            .Where(static widget => widget.drawCall != null && widget.shownAlpha > Seen)
            .ToDictionary(static widget => widget.ObjectId, static widget => new Part(widget.Obj.Path, DiagonalOf(widget)));

        static float DiagonalOf(UIWidget widget) => (widget.worldCorners[2] - widget.worldCorners[0]).Length();
    }
}
