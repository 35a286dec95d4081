using Gantry;

namespace RuneClash.Tests.Moments;

/// <summary>
/// Windows present their content with animations. A player who presses Escape again and again must be back in the lobby soon all the same.
/// </summary>
public sealed class HasteTests : ScreenTest
{
    /// <summary>Maximum number of frames until a window is open in front of the lobby.</summary>
    private const int Way = 60;

    /// <summary>Frames between two presses of Escape.</summary>
    private const int Pause = 3;

    /// <summary>Maximum number of frames until the player is back in the lobby.</summary>
    private const int Longest = 20;

    /// <summary>Frames after which a window counts as one that can't be left.</summary>
    private const int Patience = 120;

    /// <summary>Windows that need more frames, with the reason.</summary>
    private static readonly Dictionary<string, (int Frames, string Why)> Exceptions = new()
    {
        ["BoxDemos.EachBox"] = (45, "a box is opened, and all its pages are shown"),
        ["LobbyDemos.LastReward"] = (75, "the rewards fly through the lobby, and a click speeds them up"),
        ["LobbyDemos.MasteryRise"] = (42, "changes to its next grade and flies to its place in the lobby"),
        ["LobbyDemos.NewName"] = (Patience, "the player must choose a name"),
        ["LobbyDemos.NewTitle"] = (36, "flies to its place in the lobby"),
        ["ModeDemos.Search"] = (30, "the search is canceled first"),
        ["PassDemos.Running"] = (35, "the points are counted up to the end, but faster"),
        ["SeasonDemos.NewSeason"] = (27, "opens and closes with an animation"),
        ["TeamDemos.MatchesAsked"] = (Patience, "asks each time whether to end the invitation"),
    };

    [Fact]
    public void Each_window_can_be_left_before_it_has_shown_everything()
    {
        List<string> slow = [];
        int left = 0;
        foreach ((string name, Action demo) in LobbyWindows.All)
        {
            int frames = Leave(demo);
            if (frames > (Exceptions.TryGetValue(name, out (int Frames, string Why) other) ? other.Frames : Longest))
                slow.Add($"{name}: {frames} frames");
            left += frames > 0 ? 1 : 0;
        }
        Assert.True(slow.Count == 0, string.Join('\n', slow));
        Assert.True(left > 100);
    }

    private static bool IsAway =>
        MainSystem.wasCreated
        && MainSystem.IsLobby
        && MainSystem.GUIMgr.GetLastWindow() is { } front and not GUIWindow_MainUI
        && !LobbyWindows.Held.Contains(front.GetType());

    /// <returns>
    /// Number of frames from the first Escape until the player is back in the lobby, at most <see cref="Patience"/>. 0 if there was no
    /// window to leave.
    /// </returns>
    private static int Leave(Action demo)
    {
        FreshGame.Enter();
        Chance.Begin(1);
        demo();
        for (int i = 0; i < Way && !IsAway; i++)
            Steps(1);
        int frames = 0;
        for (; IsAway && frames < Patience; frames++)
        {
            if (frames % Pause == 0)
            {
                Feed.KeyDown(Key.Escape);
                Feed.KeyUp(Key.Escape);
            }
            Steps(1);
        }
        return frames;
    }
}
