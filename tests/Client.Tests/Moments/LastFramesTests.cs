using Gantry;
using RuneClash.Battle;
using Trellis;

namespace RuneClash.Tests.Moments;

/// <summary>A popup that the player has left fades out for a moment. Until then it must look the same as before.</summary>
public sealed class LastFramesTests : ScreenTest
{
    /// <summary>Frames until a popup is open and has shown everything.</summary>
    private const int Arrival = 30;

    /// <summary>Maximum number of steps back that a player may need to leave a popup.</summary>
    private const int Way = 40;

    [Fact]
    public void No_part_of_a_popup_disappears_before_the_popup_itself()
    {
        List<string> faults = [];
        int faded = 0;
        foreach ((string name, Action demo) in LobbyWindows.All)
        {
            FreshGame.Enter();
            demo();
            Steps(Arrival);
            if (
                !MainSystem.wasCreated
                || MainSystem.GUIMgr.GetLastWindow() is not { IsAllHide: false } popup
                || LobbyWindows.Held.Contains(popup.GetType())
            )
                continue;
            (UIWidget Part, string Path)[] before = [];
            for (int i = 0; i < Way && popup.IsVisible(); i++)
            {
                before = [.. popup.Obj.All<UIWidget>().Where(IsPart).Select(static part => (part, part.Obj.Path))];
                MainSystem.GUIMgr.OnBack(false);
                Steps(1);
            }
            if (!popup.IsAlive() || !popup.Obj.Active || popup.IsVisible())
                continue;
            faded++;
            faults.AddRange(
                before.Where(static known => !known.Part.IsAlive() || !known.Part.Obj.Active).Select(known => $"{name}: {known.Path}")
            );
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults.Take(50)));
        Assert.True(faded > 50);
    }

    /// <summary>The bars above units and the effects around pictures are left out. Nobody sees that they end a little earlier.</summary>
    private static bool IsPart(UIWidget widget) => widget is not CustomDrawCallWidget && widget.Obj.Above<HUDRoot>() == null;
}
