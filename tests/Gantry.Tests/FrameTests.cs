using System.Collections;
using System.Threading;
using System.Threading.Tasks;

namespace Gantry.Tests;

public sealed class FrameTests : EngineTest
{
    [Fact]
    public void Quick_clicks_and_keys_arrive_one_change_a_frame_where_they_were_made()
    {
        Feed.Move(new(10, 10));
        Feed.Press();
        Feed.Release();
        Feed.Move(new(500, 10));
        Feed.KeyDown(Key.Escape);
        Feed.KeyUp(Key.Escape);
        Feed.Type("a\b");
        Feed.Press();

        List<string> told = [];
        for (int i = 0; i < 5; i++)
        {
            Engine.Step(Tick);
            string button =
                Pointer.WentDown ? "down"
                : Pointer.WentUp ? "up"
                : Pointer.IsDown ? "held"
                : "";
            string escape =
                Keys.WentDown(Key.Escape) ? " key"
                : Keys.WentUp(Key.Escape) ? " let go"
                : "";
            told.Add($"{Pointer.Position.X} {button}{escape} {Keys.Typed.Length}");
        }
        Assert.Equal(["10 down 0", "10 up 0", "500  key 0", "500 down let go 2", "500 held 0"], told);

        Feed.Focus(false);
        Feed.Release();
        Engine.Step(Tick);
        Assert.Equal((true, true, false), (Pointer.WentUp, Pointer.Cancelled, Pointer.IsDown));
        Engine.Step(Tick);
        Assert.False(Pointer.WentUp);
    }

    /// <summary>The player copies a text in the game, and then a picture in another program.</summary>
    [Fact]
    public void A_picture_in_the_clipboard_replaces_the_text_of_the_game()
    {
        Clipboard.Text = "tag#1";
        Assert.Equal("tag#1", Clipboard.Text);
        Clipboard.Read = static () => null;
        try
        {
            Assert.Equal("", Clipboard.Text);
        }
        finally
        {
            Clipboard.Read = null;
        }
    }

    private sealed class Listener : Component
    {
        public readonly List<string> Told = [];

        protected override void HookPaused(bool paused) => Told.Add($"paused {paused}");

        protected override void HookQuit() => Told.Add("quit");
    }

    [Fact]
    public void Components_are_told_about_pauses_and_the_end_and_quitting_saves_the_settings()
    {
        Listener listener = Engine.New("hub").Add<Listener>();
        Display.Resized += () => listener.Told.Add($"{Display.Width}x{Display.Height}");
        Engine.Paused += paused => listener.Told.Add($"game paused {paused} {Engine.IsPaused}");
        Store.Set("gold", 1);
        Feed.Focus(false);
        Feed.Pause(true);
        Feed.Pause(false);
        Feed.Resize(0, 0);
        Feed.Resize(1920, 1080);
        Engine.Quit();
        Engine.Step(Tick);
        Assert.Equal(
            ["game paused True True", "paused True", "game paused False False", "paused False", "1920x1080", "quit"],
            listener.Told
        );
        Assert.True(Engine.HasQuit);
        Store.Reload();
        Assert.Equal(1, Store.Get("gold", 0));
    }

    [Fact]
    public void After_the_computer_has_slept_the_game_is_told_of_a_pause_and_only_the_unscaled_clock_has_gone_on()
    {
        const int night = 8 * 3600;
        Listener listener = Engine.New("hub").Add<Listener>();
        Engine.Step(Tick);
        (double play, double countdowns) = (Clock.Now, Clock.UnscaledNow);
        FrameLoop.GoOn(night);
        Assert.Equal(["paused True", "paused False"], listener.Told);
        Assert.Equal((play, countdowns + night), (Clock.Now, Clock.UnscaledNow));
    }

    /// <summary>
    /// Timeouts of connections use <see cref="Clock.Awake"/>. It leaves out long gaps, because the server may have stood still at the same
    /// time.
    /// </summary>
    [Theory]
    [InlineData(2, 2)]
    [InlineData(10, 0)]
    [InlineData(300, 0)]
    public void The_awake_clock_leaves_out_long_gaps_between_frames(double gap, double awake)
    {
        Engine.Step(Tick);
        double before = Clock.Awake;
        FrameLoop.GoOn(gap);
        Assert.Equal(before + awake, Clock.Awake, 6);
    }

    [Fact]
    public void Other_threads_and_awaits_come_back_on_the_main_thread_in_order()
    {
        int main = Environment.CurrentManagedThreadId;
        List<string> told = [];
        Thread other = new(() =>
        {
            for (int i = 0; i < 3; i++)
            {
                int number = i;
                Engine.Post(() => told.Add($"post {number} {Environment.CurrentManagedThreadId == main}"));
            }
        });
        other.Start();
        other.Join();
        Engine.Step(Tick);
        Assert.Equal(["post 0 True", "post 1 True", "post 2 True"], told);
        Task work = Work();
        for (int i = 0; i < 500 && !work.IsCompleted; i++)
        {
            Thread.Sleep(1);
            Engine.Step(Tick);
        }
        Assert.Equal("after await True", told[^1]);

        async Task Work()
        {
            await Task.Delay(5);
            told.Add($"after await {Environment.CurrentManagedThreadId == main}");
        }
    }

    private sealed class Busy : Component
    {
        public int Frames;

        protected override IEnumerator HookFirstRun() => Turning();

        protected override void HookFrame() => Frames++;

        protected override void HookLate() => Transform.LocalPosition += Vec3.UnitX * Clock.Delta;

        private IEnumerator Turning()
        {
            Wait pause = Wait.Seconds(0.05f);
            while (true)
            {
                Transform.LocalEuler = new(0, Frames, 0);
                yield return pause;
                yield return null;
            }
        }
    }

    [Fact]
    public void A_steady_frame_allocates_nothing()
    {
        SceneObject template = Engine.New("template");
        template.Add<Busy>();
        template
            .Add<ClipPlayer>()
            .Clips.Add(new Clip("idle", 1, WrapMode.Loop, new PoseTrack("arm", [Vec3.Zero, Vec3.One], [Quat.Identity], [])));
        Engine.New("arm", template.Transform);
        for (int i = 0; i < 100; i++)
            Engine.Copy(template).Get<ClipPlayer>()!.Play("idle");
        Run();

        long before = GC.GetAllocatedBytesForCurrentThread();
        Run();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        static void Run()
        {
            for (int i = 0; i < 120; i++)
            {
                Feed.Move(new(i, i));
                Engine.Step(Tick);
            }
        }
    }
}
