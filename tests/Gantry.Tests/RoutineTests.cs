using System.Collections;

namespace Gantry.Tests;

public sealed class RoutineTests : EngineTest
{
    private readonly Probe host;
    private readonly List<string> told = [];

    public RoutineTests() => host = Engine.New("host").Add<Probe>();

    private sealed record Case(Func<RoutineTests, IEnumerator> Steps, int ResumesInFrame, float Scale = 1);

    /// <summary>
    /// Routines that yield once, and the frame in which they continue. They start before frame 1, and each frame takes 0.1 s.
    /// </summary>
    private static readonly Dictionary<string, Case> Waits = new()
    {
        ["nothing"] = new(test => test.Once(null), 1),
        ["a number"] = new(test => test.Once(0.5f), 1),
        ["0 seconds"] = new(test => test.Once(Wait.Seconds(0)), 1),
        ["0.3 seconds"] = new(test => test.Once(Wait.Seconds(0.3f)), 3),
        ["0.3 seconds at half speed"] = new(test => test.Once(Wait.Seconds(0.3f)), 6, 0.5f),
        ["0.3 real seconds at half speed"] = new(test => test.Once(Wait.RealSeconds(0.3f)), 3, 0.5f),
        ["0 seconds while the game stands still"] = new(test => test.Once(Wait.Seconds(0)), 1, 0),
        ["end of frame"] = new(test => test.Once(Wait.FrameEnd), 1),
        ["a nested routine of two frames"] = new(test => test.Once(test.Frames(2)), 2),
        ["a handle of two frames"] = new(test => test.Once(test.host.RunRoutine(test.Frames(2))), 2),
        ["an ended handle"] = new(test => test.Once(test.host.RunRoutine(test.Frames(0))), 0),
        ["a routine that fails"] = new(test => test.Once(test.Failing()), 2),
    };

    public static TheoryData<string> WaitNames => [.. Waits.Keys];

    [Theory]
    [MemberData(nameof(WaitNames))]
    public void A_routine_continues_when_its_wait_is_over(string name)
    {
        Case asked = Waits[name];
        Clock.Scale = asked.Scale;
        Routine routine = host.RunRoutine(asked.Steps(this));
        Assert.Equal("begun", told[0]);
        int frame = 0;
        for (; !routine.Done && frame < 10; frame++)
            Engine.Step(0.1);
        Assert.Equal(asked.ResumesInFrame, frame);
        Assert.Equal(["begun", "ended"], told);
    }

    [Fact]
    public void A_step_begun_in_a_frame_goes_on_in_the_next_and_frame_ends_come_last()
    {
        Probe.Heard.Clear();
        Probe.Reactions["host.frame"] = probe => probe.RunRoutine(FrameEnds());
        Steps(3);
        Assert.Equal(["1", "end 1", "end 2", "2"], told.ConvertAll(line => line));

        IEnumerator FrameEnds()
        {
            told.Add($"{Clock.Frame}");
            yield return Wait.FrameEnd;
            told.Add($"end {Clock.Frame}");
            yield return Wait.FrameEnd;
            told.Add($"end {Clock.Frame}");
            host.RunRoutine(Late());
        }

        IEnumerator Late()
        {
            told.Add($"{Clock.Frame}");
            yield break;
        }
    }

    [Fact]
    public void Stopping_a_routine_disposes_inner_enumerators_first_and_stops_the_routine_that_it_started_and_waits_for()
    {
        Routine? inner = null;
        Routine other = host.RunRoutine(Locked("other"));
        Routine outer = host.RunRoutine(Outer());
        Engine.Step(Tick);

        host.EndRoutine(nameof(Outer));

        Assert.Equal(["inner freed", "nested freed", "outer freed"], told);
        Assert.True(outer.Done && inner!.Done && !other.Done);
        host.EndRoutine(outer);

        IEnumerator Outer()
        {
            using Freed _ = new(this, "outer");
            yield return Nested();
        }

        IEnumerator Nested()
        {
            using Freed _ = new(this, "nested");
            inner = host.RunRoutine(Locked("inner"));
            yield return inner;
        }
    }

    [Fact]
    public void A_routine_that_deactivates_its_own_object_is_disposed_once_after_its_step()
    {
        Routine routine = host.RunRoutine(Hiding());
        Engine.Step(Tick);
        Assert.True(routine.Done);
        Assert.Equal(["hidden", "self freed"], told);

        Routine refused = host.RunRoutine(Frames(1));
        Assert.True(refused.Done);
        Assert.Contains("was not started", Assert.Single(Complaints));

        IEnumerator Hiding()
        {
            using Freed _ = new(this, "self");
            yield return null;
            host.Obj.SetActive(false);
            told.Add("hidden");
            yield return null;
            told.Add("never");
        }
    }

    /// <summary>The routine can also be started while its object is inactive.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_patient_routine_pauses_while_its_object_is_inactive_and_ends_with_EndRest(bool isAskedLate)
    {
        Routine? shown = isAskedLate ? null : host.RunPatiently(Once(null));
        Routine? hasty = host.RunRoutine(Frames(9));
        host.Obj.Rest();
        shown ??= host.RunPatiently(Once(null));
        Steps(3);
        Assert.Equal((false, true), (shown.Done, hasty.Done));
        Assert.DoesNotContain("ended", told);
        host.Obj.SetActive(true);
        Steps(2);
        Assert.Equal(["begun", "ended"], told);

        Routine dropped = host.RunPatiently(Frames(9));
        host.Obj.Rest();
        host.Obj.EndRest();
        Assert.True(dropped.Done);
    }

    [Fact]
    public void A_routine_that_starts_itself_again_keeps_no_ended_routines_in_memory()
    {
        List<WeakReference> rounds = [];
        host.RunRoutine(Round());
        Steps(6);
        GC.Collect();
        Assert.True(rounds.Count > 4);
        Assert.True(rounds.Count(static round => round.IsAlive) <= 2);

        IEnumerator Round()
        {
            yield return null;
            rounds.Add(new(host.RunRoutine(Round())));
        }
    }

    [Fact]
    public void Delayed_calls_use_game_time_and_can_be_cancelled()
    {
        host.CallLater(Call, 0.2f);
        host.CallLater(Other, 0.1f);
        host.CancelLater(Other);
        Clock.Scale = 0.5f;
        Steps(3, 0.1);
        Assert.Empty(told);
        Steps(3, 0.1);
        Assert.Equal(["call"], told);

        void Call() => told.Add("call");
        void Other() => told.Add("other");
    }

    private IEnumerator Once(object? wait)
    {
        told.Add("begun");
        yield return wait;
        told.Add("ended");
    }

    private IEnumerator Frames(int count)
    {
        while (count-- > 0)
            yield return null;
    }

    private IEnumerator Failing()
    {
        yield return null;
        yield return null;
        throw new InvalidOperationException("lost");
    }

    private IEnumerator Locked(string name)
    {
        using Freed _ = new(this, name);
        while (true)
            yield return null;
    }

    private sealed class Freed(RoutineTests test, string name) : IDisposable
    {
        public void Dispose() => test.told.Add($"{name} freed");
    }
}
