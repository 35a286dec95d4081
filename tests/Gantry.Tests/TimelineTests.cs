/*
 * Steps the engine by hand to check that a Director drives its tracks in the right order, and that
 * a VideoScreen reports a missing file.
 */
namespace Gantry.Tests;

public sealed class TimelineTests : EngineTest
{
    private sealed class Noting : TimelineTrack
    {
        public readonly List<string> Told = [];

        public override void Begin() => Told.Add("begin");

        public override void End() => Told.Add("end");

        /// <summary>
        /// Within gives the time since 0.1, but not less than 0: 0.06 becomes 0, and 0.12 becomes
        /// 0.02.
        /// </summary>
        public override void Process(double time) => Told.Add(FormattableString.Invariant($"{Math.Round(Within(time, 0.1), 3)}"));
    }

    [Fact]
    public void A_timeline_can_be_paused_and_started_again_and_stops_at_its_end()
    {
        Director director = Engine.New("intro").Add<Director>();
        Noting track = director.Obj.Add<Noting>();
        director.Duration = 0.2;

        director.Play();
        Steps(2, 0.06);
        director.Pause();
        Steps(2, 0.06);
        Assert.Equal((DirectorState.Paused, 0.12), (director.State, Math.Round(director.Time, 3)));

        director.Stop();
        director.Time = 0;
        director.Play();
        // A step of one second moves the film by only 1/15, so it passes 0.067 and 0.133 and ends
        // at 0.2. The last two steps add nothing.
        Steps(5, 1);
        Assert.Equal(DirectorState.Stopped, director.State);
        Assert.Equal("begin 0 0.02 end begin 0 0.033 0.1 end".Split(' '), track.Told);
    }

    [Fact]
    public void A_film_without_a_file_fails_once()
    {
        VideoScreen screen = Engine.New("film").Add<VideoScreen>();
        int failed = 0;
        screen.Failed += (_, _) => failed++;
        screen.Prepare();
        screen.Play();
        // The failure is told in a later step, not inside Prepare or Play, and once for both
        // calls.
        Assert.Equal(0, failed);
        Steps(3);
        Assert.Equal(1, failed);
        screen.Play();
        screen.Stop();
        Steps(1);
        Assert.Equal(1, failed);
    }
}
