/*
 * Checks where Box.PlaceFor puts a window that doesn't fit into its room.
 */
using Gantry.Device;

namespace Gantry.Tests;

public sealed class BoxTests
{
    private static readonly Box Room = new(60, 0, 1366, 740);

    /// <summary>
    /// Without 16 and 40 the window is 1600 × 900. It shrinks to 1244 × 700 and is centered.
    /// </summary>
    [Fact]
    public void A_window_that_is_larger_than_its_room_becomes_as_large_as_fits_and_keeps_its_shape() =>
        Assert.Equal(new Box(83, 0, 1343, 740), Room.PlaceFor(new(0, 0, 1616, 940), 16, 40));

    [Fact]
    public void A_window_that_lies_partly_outside_of_its_room_is_moved_and_one_inside_stays()
    {
        Assert.Equal(new Box(313, 100, 1113, 640), Room.PlaceFor(new(-20, 0, 780, 540), 16, 40));
        Assert.Null(Room.PlaceFor(new(60, 200, 860, 740), 16, 40));
    }
}
