/*
 * Tests how a ClipPlayer changes objects as time passes: with each wrap mode, by hand within one
 * call, after a rest, while fading, and with clips from JSON documents. The constructor makes a
 * player with one child, part, and gives it a clip for each of four wrap modes and one more, far.
 * Most tests start a clip, let time pass with Steps(count, seconds), and then read the position of
 * part.
 */
using System.IO;

namespace Gantry.Tests;

public sealed class ClipTests : EngineTest
{
    private readonly ClipPlayer player;
    private readonly Transform part;

    public ClipTests()
    {
        player = Engine.New("unit").Add<ClipPlayer>();
        part = Engine.New("part", player.Transform).Transform;
        // Moves from 0 to 10 within a second.
        Vec3[] steps = [.. Enumerable.Range(0, 31).Select(frame => new Vec3(frame / 3f, 0, 0))];
        // Each clip is added under the name of its mode, so a test can choose it by text. The
        // track missing finds no object, and must not keep part from moving.
        foreach (WrapMode wrap in (WrapMode[])[WrapMode.Once, WrapMode.Loop, WrapMode.PingPong, WrapMode.ClampForever])
            player.Add(
                new Clip("", 1, wrap, new PoseTrack("part", steps, [], []), new PoseTrack("missing", steps, [], [])),
                wrap.ToString()
            );
        // With only one pose, part is at 100 whatever the time in the clip.
        player.Add(new Clip("", 0.5f, WrapMode.Loop, new PoseTrack("part", [new(100, 0, 0)], [], [])), "far");
    }

    /// <summary>
    /// Tests the state after 1.25 times the length of the clip. `share` is the time since the start of the clip, divided by its length; 0 =
    /// the clip has stopped.
    /// </summary>
    [Theory]
    [InlineData("Once", 10, false, 0)]
    [InlineData("Loop", 2.5, true, 1.25)]
    [InlineData("PingPong", 7.5, true, 1.25)]
    [InlineData("ClampForever", 10, true, 1.25)]
    public void A_clip_stops_repeats_or_holds_its_end_as_its_wrap_mode_says(string name, float place, bool playing, float share)
    {
        int finished = 0;
        player.OnFinished.Add(() => finished++);
        Assert.True(player.Play(name));
        Steps(5, 0.25);
        // After 1.25 seconds Loop is 0.25 into its second round, at 2.5, and PingPong is on its
        // way back, at 10 − 2.5 = 7.5.
        Assert.Equal(place, part.LocalPosition.X, 0.001f);
        Assert.Equal((playing, playing), (player.Playing(), player.Playing(name)));
        Assert.Equal(share, player[name]!.Share, 0.001f);
        Assert.Equal(playing ? 0 : 1, finished);
    }

    [Fact]
    public void Poses_can_be_set_within_one_call()
    {
        ClipState state = player["Once"]!;
        player.Default = "Once";

        // Play goes on from the time that is set here, Sample applies the pose without a step, and
        // Stop leaves the pose as it is.
        state.Time = state.Length;
        player.Play();
        player.Sample();
        player.Stop();
        Assert.Equal((10, false), (part.LocalPosition.X, player.Playing()));

        player.Rewind();
        player.Play();
        player.Sample();
        player.Stop();
        Assert.Equal((0, false), (part.LocalPosition.X, player.Playing()));

        // `Sample` also works while nothing is playing, and on an inactive object.
        player.Obj.SetActive(false);
        state.Time = 0.5f;
        player.Sample();
        Assert.Equal(5, part.LocalPosition.X, 0.001f);
        player.Obj.SetActive(true);

        // The clip runs backwards from its end: after 0.25 seconds it is at 0.75, so part is at
        // 7.5. At 0 it stops by itself.
        state.Speed = -1;
        state.Time = state.Length;
        player.CrossFade("Once");
        Steps(1, 0.25);
        Assert.Equal(7.5f, part.LocalPosition.X, 0.001f);
        Steps(3, 0.25);
        Assert.Equal((0, false), (part.LocalPosition.X, player.Playing()));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_clip_that_starts_late_in_a_frame_is_applied_in_the_same_frame(bool playsByItself)
    {
        (player.Default, player.PlaysByItself) = ("far", playsByItself);
        // In one case the player is activated late and starts its default clip, in the other it is
        // active already and Play is called.
        player.Obj.SetActive(!playsByItself);
        Engine.New("door").Add<Probe>();
        Probe.Reactions["door.late"] = _ =>
        {
            if (playsByItself)
                player.Obj.SetActive(true);
            else
                player.Play();
        };
        Steps(1, 0.25);
        Assert.Equal(100, part.LocalPosition.X);
    }

    /// <summary>If the object were deactivated without <see cref="SceneObject.Rest"/>, the clip would stop.</summary>
    [Fact]
    public void After_a_rest_a_clip_goes_on_where_it_was()
    {
        player.Play("Once");
        Steps(2, 0.25);
        player.Obj.Rest();
        // These steps don't count for the clip: 0.5 seconds before the rest and 0.25 after it give
        // 7.5.
        Steps(9, 0.25);
        player.Obj.SetActive(true);
        Steps(1, 0.25);
        Assert.Equal((7.5f, true), (part.LocalPosition.X, player.Playing()));
        // If the rest ends while the object is still inactive, the clip stops, as after an
        // ordinary deactivation.
        player.Obj.Rest();
        player.Obj.EndRest();
        Assert.False(player.Playing());
    }

    [Fact]
    public void Fading_blends_poses_and_ends_the_old_clip()
    {
        // This clip stays at 10 after its end and doesn't stop by itself, so it is the fade that
        // ends it.
        player.Play("ClampForever");
        Steps(5, 0.25);
        player.CrossFade("far", 0.4f);
        Steps(1, 0.1);
        // After 0.1 of 0.4 seconds the new clip has a weight of 0.25, which gives 7.5 + 25 = 32.5.
        Assert.Equal(0.75f * 10 + 0.25f * 100, part.LocalPosition.X, 0.01f);
        Assert.True(player.Playing("ClampForever"));
        Steps(4, 0.1);
        Assert.Equal(100, part.LocalPosition.X, 0.01f);
        Assert.False(player.Playing("ClampForever"));

        Assert.False(player.Play("none") || player.CrossFade("none"));
        Assert.Equal((null, 0), (player["none"], player.Length("none")));
        Assert.Equal(player.States.Select(state => state.Name), Engine.Copy(player).States.Select(state => state.Name));
    }

    public sealed class Glow : Component
    {
        public readonly List<string> Told = [];
        /// <summary>
        /// A track can drive this too, although it is a field and has no Authored.
        /// </summary>
        public bool lit;

        [Authored]
        public float Alpha { get; set; }

        [Authored]
        public Color Tint { get; set; }

        [TrellisEventHandler]
        public void OnShown() => Told.Add("shown");

        [LegacyAnimationEventFuntions("r,g,b")]
        public void SetColor(string text) => Told.Add(text);

        [TrellisEventHandler]
        public void Wait(float seconds) => Told.Add($"{seconds}");
    }

    [Fact]
    public void Clips_of_documents_drive_members_and_call_marked_methods()
    {
        // A key is [seconds, value], and an event is [seconds, method, argument]. "alhpa" is misspelled, so that there is a complaint.
        File.WriteAllText(
            Path.Combine(Folders.Assets, "show.json"),
            """
            { "Glow": {}, "ClipPlayer": { "default": "show", "playsByItself": true, "clips": [
                { "name": "show", "length": 0.4, "tracks": [
                    { "set": "Glow.alpha", "keys": [[0, 0], [0.4, 1]] },
                    { "at": "face", "set": "Glow.tint", "keys": [[0, "000000"], [0.4, "ffffff00"]] },
                    { "at": "face", "set": "Glow.lit", "keys": [[0, false], [0.2, true]] },
                    { "at": "face", "set": "pos", "keys": [[0, [0, 0]], [0.4, [8, 4]]] },
                    { "at": "face", "set": "active", "keys": [[0, false], [0.1, true]] },
                    { "at": "face", "set": "Glow.alhpa", "keys": [[0, 0]] } ],
                  "events": [[0, "SetColor", "255,0,0"], [0.2, "Wait", 2], [0.4, "OnShown"]] } ] },
              "children": [{ "name": "face", "Glow": {} }] }
            """
        );
        SceneObject shown = Engine.Copy(Assets.Load<Blueprint>("show")!);
        Glow glow = shown.Get<Glow>()!;
        Glow face = shown.Transform.Find("face")!.Obj.Get<Glow>()!;

        Steps(1, 0.1);
        // After a quarter of the 0.4 seconds, numbers and colors have gone a quarter of their way.
        // The color 000000 counts as opaque, so A has fallen from 1 to 0.75. A bool jumps at its
        // key: lit waits for 0.2, while active has already changed at 0.1.
        Assert.Equal(
            (0.25f, 0.25f, 0.75f, false, 2f, true),
            (glow.Alpha, face.Tint.R, face.Tint.A, face.lit, face.Transform.LocalPosition.X, face.Obj.Active)
        );
        Assert.Equal(["255,0,0"], glow.Told);
        Steps(3, 0.1);
        Assert.Equal((1, true), (glow.Alpha, face.lit));
        // The event at 0.4 is called too, although the clip ends there.
        Assert.Equal(["255,0,0", "2", "shown"], glow.Told);
        // The misspelled track gives one complaint, not one per step, and the other tracks still
        // work.
        Assert.Contains("did you mean 'Alpha'?", Assert.Single(Complaints));
    }
}
