using Gantry;
using Trellis;

namespace RuneClash.Tests.Moments;

/// <summary>A part that comes in with an animation must not be visible at its final size for a frame before.</summary>
public sealed class FirstFramesTests : ScreenTest
{
    /// <summary>Most frames until the lobby is open.</summary>
    private const int Way = 10;

    /// <summary>Frames that are checked after that.</summary>
    private const int Frames = 4;

    /// <summary>Parts with less alpha count as invisible.</summary>
    private const float Seen = 0.15f;

    private readonly record struct Part(string Path, float Width);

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
                faults.AddRange(
                    now.Where(part =>
                            !before.ContainsKey(part.Key)
                            && (!next.TryGetValue(part.Key, out Part then) || then.Width < part.Value.Width / 2)
                        )
                        .Select(part => $"{name} {i}: {part.Value.Path}")
                );
                (before, now) = (now, next);
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults.Take(50)));
    }

    private static Dictionary<int, Part> Look() =>
        UiRoot
            .list.SelectMany(static root => root.Obj.All<UIWidget>())
            .Where(static widget => widget.drawCall != null && widget.shownAlpha > Seen)
            .ToDictionary(
                static widget => widget.ObjectId,
                static widget => new Part(widget.Obj.Path, (widget.worldCorners[2] - widget.worldCorners[0]).Length())
            );
}
