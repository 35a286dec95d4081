/*
 * Types a name that is too short and then one that is too long, and checks the greeting and the
 * closing of the window.
 */
using Gantry;
using Trellis;

namespace RuneClash.Tests;

public sealed class RenameTests : ScreenTest
{
    [Fact]
    public void A_name_is_accepted_if_it_is_long_enough()
    {
        Rename.Renaming();
        Steps(10);
        Tap("field");
        Type("Ti");
        Tap("done");
        Assert.Equal("3 to 12 letters", TextOf("greeting"));

        Tap("field");
        // The refused "Ti" is still in the field, so this is added to it and cut after 12
        // characters.
        Type("nder and too much");
        Tap("done");
        Assert.Equal("Welcome, Tinder and t!", TextOf("greeting"));

        // `Find` only sees active objects, so the window must be fetched before it closes.
        SceneObject window = Find("rename");
        Tap("close");
        Steps(10);
        Assert.False(window.Active);
        Assert.Empty(Complaints);
    }
}
