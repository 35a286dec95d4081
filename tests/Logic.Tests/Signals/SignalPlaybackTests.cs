/*
 * Checks at which update `SignalController` reports the signals of an action, and how the action
 * ends, repeats or gives way to another. Most tests write a small signal file with `File` and
 * `At`, play its action "act" through a `TrackRecorder`, and compare the text of all events.
 * Updates are counted from 0 and the first one plays frame 0, so at normal speed frame 2 falls on
 * update 2, apart from rounding. The last test loads tables without a recorder and compares the
 * order of their signals.
 */
using System.Linq;
using K.Logic;

namespace RuneClash.Logic.Tests.Signals;

public class SignalPlaybackTests
{
    /// <summary>
    /// `action` is pasted as raw JSON members into the record of "act", so it needs its own quotes
    /// but no comma at the end. The second action, "other", gives a test something to switch to.
    /// </summary>
    private static string File(string action, params string[] signals) =>
        $$"""
            {
              "actionList": [ { "actionName": "act", {{action}} }, { "actionName": "other", "totalFrame": 5 } ],
              "signalList_custom": [ {{string.Join(",", signals)}} ]
            }
            """;

    /// <summary>
    /// Type 7 is loaded as a `SignalCustom`, whose `str1` the recorder notes as the name. With
    /// `endFrame` -1 the signal has no end of its own; an end is then reported only under
    /// `repeatMode` 3 and 5.
    /// </summary>
    private static string At(int frame, string name, int endFrame = -1) =>
        $$"""{ "signalType": 7, "aniName": "act", "frame": {{frame}}, "endFrame": {{endFrame}}, "str1": "{{name}}" }""";

    [Theory]
    // Because of rounding, the sum of the frame times sometimes reaches a frame one update late. This must happen at the same frames on all
    // computers.
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    [InlineData(43, 43)]
    [InlineData(44, 45)]
    [InlineData(254, 255)]
    [InlineData(255, 255)]
    [InlineData(677, 677)]
    public void A_signal_fires_at_the_update_that_reaches_its_frame(int frame, int update)
    {
        // 900 frames outlast the 800 updates, so neither "last" nor "end" gets into the result. A
        // late frame doesn't delay the following ones: frames 254 and 255 are both reached at
        // update 255.
        TrackRecorder track = new(File("\"totalFrame\": 900", At(frame, "x")));
        track.Player.SelectTrack("act");
        Assert.Equal($"{update}:x", track.Play(800));
    }

    [Theory]
    // In `events` each event follows the number of its update. "last" comes one frame before the end of an action that is longer than one
    // frame. `repeatMode` 2 repeats the action. With 3 all its signals end with it, and each later update reports all these ends again.
    [InlineData("\"totalFrame\": 4", 6, "0:a 2:b 3:last 4:end")]
    [InlineData("\"totalFrame\": 4, \"repeatMode\": 2", 10, "0:a 2:b 3:last 4:end 5:a 6:b 7:last 8:end 9:a")]
    [InlineData(
        "\"totalFrame\": 4, \"repeatMode\": 2, \"repeatStartFrame\": 2",
        9,
        "0:a 2:b 3:last 4:end 5:b 5:last 6:end 7:b 7:last 8:end"
    )]
    [InlineData("\"totalFrame\": 4, \"repeatMode\": 3", 6, "0:a 2:b 3:last 4:a ends 4:b ends 4:end 5:a ends 5:b ends 5:end")]
    [InlineData("\"totalFrame\": 4, \"speed\": 2", 4, "0:a 1:b 2:last 2:end")]
    [InlineData("\"totalFrame\": 4, \"speed\": 0.5", 9, "0:a 4:b 6:last 8:end")]
    [InlineData("\"totalFrame\": 1", 2, "0:a 1:end")]
    public void An_action_ends_or_repeats_as_its_record_says(string action, int updates, string events)
    {
        // "b" is written before "a" to show that the frame decides, not the place in the file. A
        // repeat is set back during the update that ends the action, so the next update is already
        // one frame further. With `repeatStartFrame` 2, update 4 goes back to frame 2, update 5
        // reaches frame 3 and reports both "b" and "last", and update 6 reaches the end.
        TrackRecorder track = new(File(action, At(2, "b"), At(0, "a")));
        track.Player.SelectTrack("act");
        Assert.Equal(events, track.Play(updates));
    }

    [Fact]
    public void A_long_signal_reports_its_end_unless_one_update_jumps_over_all_of_it()
    {
        string file = File("\"totalFrame\": 20", At(5, "x", 10));
        TrackRecorder slow = new(file);
        slow.Player.SelectTrack("act");
        Assert.Equal("5:x 10:x ends", slow.Play(12));

        TrackRecorder fast = new(file);
        fast.Player.SelectTrack("act");
        // At 12 frames per update, update 1 goes from frame 0 to 12 and so passes both the start
        // at 5 and the end at 10. Only the start is reported.
        fast.Player.SetSpeed(12f);
        Assert.Equal("1:x", fast.Play(2));
    }

    [Fact]
    public void Signals_that_stop_with_their_action_end_when_another_action_begins()
    {
        TrackRecorder track = new(File("\"totalFrame\": 9, \"repeatMode\": 5", At(0, "a"), At(7, "b")));
        track.Player.SelectTrack("act");
        // Updates 0 and 1 belong to "act", so the switch happens when the counter is at 2. "b"
        // reports its end there although its frame 7 was never reached. "other" then plays its
        // frame 0 at update 2 and ends 5 updates later, at 7.
        track.Play(2);
        track.Player.SelectTrack("other");
        Assert.Equal("0:a 2:a ends 2:b ends 6:last 7:end", track.Play(6));
    }

    [Fact]
    public void An_action_started_from_an_event_plays_from_its_own_beginning()
    {
        TrackRecorder track = new(File("\"totalFrame\": 4", At(0, "a"), At(3, "b")));
        track.Player.SelectTrack("act");
        track.Then = what =>
        {
            // The restart happens inside the callback, during update 3. So "end" is never noted,
            // and update 4 already reaches frame 1 of the new pass. Each further pass therefore
            // takes 3 updates: "a" at 4, "b" at 6.
            if (what == "last")
                track.Player.SelectTrack("act");
        };
        Assert.Equal("0:a 3:b 3:last 4:a 6:b 6:last 7:a", track.Play(9));
    }

    [Fact]
    public void All_signals_of_a_track_can_be_fired_at_once()
    {
        TrackRecorder track = new(File("\"totalFrame\": 40", At(0, "a"), At(39, "b")));
        track.Player.PlayImmediatelyAll("act");
        // The counter is still 0 for the whole call, so even "b" of frame 39 is noted under update
        // 0.
        Assert.Equal("0:a 0:b 0:last 0:end", track.Play(1));
        Assert.False(track.Player.HasTrackSignal);
    }

    [Fact]
    public void Two_speed_ups_make_an_action_three_times_as_fast_and_end_completely()
    {
        TrackRecorder track = new(File("\"totalFrame\": 9"));
        // The same object is added twice. Each time adds its surplus of 1 to the normal speed, so
        // the result is 1 + 1 + 1 = 3 and not 2 * 2 = 4. The first removal takes away both, and
        // the second changes nothing.
        SignalActionTimeControl twice = new() { timeMultiplication = 2f };
        float[] speeds =
        [
            .. new[] { true, true, false, false }.Select(on =>
            {
                if (on)
                    track.Player.AddActionTimeControl(twice);
                else
                    track.Player.RemoveActionTimeControl(twice);
                return track.Player.GetSpeed();
            }),
        ];
        Assert.Equal([2f, 3f, 1f, 1f], speeds);
    }

    [Theory]
    [InlineData("")]
    [InlineData("{ \"actionList\": [ { \"actionName\": \"act\", \"totalF")]
    [InlineData("[]")]
    [InlineData("{ \"actionList\": null, \"signalList_skill\": null, \"signalList_custom\": [ null ] }")]
    [InlineData("{ \"actionList\": [ null, {} ], \"signalList_custom\": [ {} ] }")]
    public void Without_a_valid_signal_file_each_action_takes_one_second(string json)
    {
        TrackRecorder track = new(json);
        Assert.False(track.Player.HasAction("act"));
        track.Player.SelectTrack("act");
        // One second is 30 updates. The 10 updates after that show that nothing more is reported.
        Assert.Equal("29:last 30:end", track.Play(40));
    }

    [Fact]
    public void Signals_of_one_frame_play_in_the_order_that_the_whole_file_gives_them()
    {
        // The file name must begin with the model name "order" that both tables ask for. The
        // `order` numbers serve as labels here: the expected lists show that they don't sort the
        // signals.
        TestContent.Host.Resources.Overrides["logics/unit/order_signal.json"] = """
            {
              "signalList_skill": [ { "signalType": 1, "aniName": "act", "frame": 3, "order": 1 } ],
              "signalList_custom": [
                { "signalType": 7, "aniName": "act", "frame": 3, "order": 2 },
                { "signalType": 7, "aniName": "act", "frame": 3, "order": 3 }
              ],
              "signalList_sound": [ { "signalType": 3, "aniName": "act", "frame": 3, "order": 4 } ]
            }
            """;
        UnitAnimationTrackTable bare = new();
        bare.InitTrackTable(1, "order");
        UnitAnimationTrackTable whole = new SignalTrackLibrary().Find(1, "order");
        // The sort can change the order of signals at the same frame, and the result depends on how many signals there are. `bare` doesn't
        // read the sound, so it gets another order than the client. So battles without views read the sounds, too, as `whole` does.
        Assert.Equal([3, 2, 1], bare.GetTrack("act")!.signalList.Select(signal => signal.order));
        Assert.Equal([3, 4, 1, 2], whole.GetTrack("act")!.signalList.Select(signal => signal.order));
    }
}
