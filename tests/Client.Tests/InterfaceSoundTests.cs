/*
 * Checks which sound clips play when interface controls are touched, windows open or close, and
 * game events are shown. Each test builds one control or starts a named demo, advances the engine
 * by hand with `Steps`, and then asks the engine's sound sources what is playing. `Playing` gives
 * the clips of one moment, while `Tap` collects those heard over a whole touch. Sounds last for
 * several steps, so tests let earlier ones fade before they listen for new ones.
 */
using Gantry;
using RuneClash.App;
using RuneClash.Tutorial;
using Trellis;

namespace RuneClash.Tests;

/// <summary>Sounds of the interface. These tests need no sound card.</summary>
public sealed class InterfaceSoundTests : ScreenTest, IDisposable
{
    /// <summary>
    /// xUnit creates a new instance for each test case, so this runs before every one of them.
    /// </summary>
    public InterfaceSoundTests() => AudioManager.Install();

    /// <summary>
    /// Naming `IDisposable` again on this class makes a call through the interface land here. The
    /// plain `Dispose()` inside is the inherited one, because an explicit implementation can't be
    /// called by its simple name.
    /// </summary>
    void IDisposable.Dispose()
    {
        // The player is static and would otherwise outlive this test.
        UiSound.Player = null;
        Dispose();
    }

    /// <summary>
    /// Each string after the layout stands for one tap and lists its clips, separated by spaces.
    /// The switch is tapped twice, because turning it on and off sound different.
    /// </summary>
    [Theory]
    [InlineData("button_primary", "hover primary release")]
    [InlineData("button_second", "hover press release")]
    [InlineData("button_danger", "hover danger release")]
    [InlineData("button_battle", "hover battle release")]
    [InlineData("button_close", "hover press release")]
    [InlineData("tab", "hover tab")]
    [InlineData("check", "tick")]
    [InlineData("switch", "switch_on", "switch_off")]
    [InlineData("slider", "slider")]
    public void Each_control_has_its_sounds(string layout, params string[] taps)
    {
        SceneObject control = UiTree.Add(UiRoot.NewStage(), Assets.Load<Blueprint>("ui/common/" + layout)!);
        Steps(5);
        foreach (string expected in taps)
        {
            // Both sides are sorted, so the order of the clips doesn't matter, but a missing or
            // additional clip fails the test.
            Assert.Equal(expected.Split(' ').Order(), Tap(control).Order());
            // Clips must end before the next tap, or `Tap` would hear them again. A lingering
            // "switch_on" would spoil the second tap of the switch.
            Steps(60);
        }
        Assert.Empty(Complaints);
    }

    /// <summary>A click on a button often opens a page that hides it.</summary>
    [Fact]
    public void A_button_that_was_hidden_below_the_pointer_sounds_as_before()
    {
        SceneObject button = UiTree.Add(UiRoot.NewStage(), Assets.Load<Blueprint>("ui/common/button_primary")!);
        Steps(5);
        string[] before = Tap(button);
        button.SetActive(false);
        // The pointer leaves while the button is inactive. The second tap therefore has to bring
        // it back, and must sound the same, including the hover.
        Feed.Move(Vec2.Zero);
        Steps(60);
        button.SetActive(true);
        Assert.Equal(before.Order(), Tap(button).Order());
    }

    [Fact]
    public void A_popup_is_heard_when_it_opens()
    {
        UiTree.Add(UiRoot.NewStage(), Assets.Load<Blueprint>("ui/common/popup")!);
        // Nothing is touched here. Opening alone has to start the clip, within two steps.
        Steps(2);
        Assert.Contains(Engine.FindAll<SoundSource>(), static source => source is { IsPlaying: true, Clip.Name: "popup_ui" });
    }

    /// <summary>This also holds the first time, when the page has to be created.</summary>
    [Fact]
    public void The_sound_of_a_page_comes_when_it_appears_and_not_before()
    {
        Demos.Find("LobbyDemos.Lobby")!();
        Steps(60);
        MainSystem.GUIMgr.ShowUI<GUIWindow_Replay>();
        // No step has run since `ShowUI`, so a clip found here would have started during the call
        // itself.
        Assert.DoesNotContain("scene_change", Playing());
        Steps(10);
        Assert.Contains("scene_change", Playing());
    }

    /// <summary>Text that the game itself writes into the field makes no sound.</summary>
    [Theory]
    [InlineData("field")]
    [InlineData("field_name")]
    public void Each_typed_letter_has_a_sound(string layout)
    {
        SceneObject field = UiTree.Add(UiRoot.NewStage(), Assets.Load<Blueprint>("ui/common/" + layout)!);
        field.Get<InputField>()!.value = "b";
        Steps(5);
        Finger.Tap(field);
        Steps(60);
        // Covers both the value written by code and the tap that selects the field. Only the typed
        // letter comes between this check and the next.
        Assert.DoesNotContain("type", Playing());

        Type("a");
        Assert.Contains("type", Playing());
    }

    [Theory]
    [InlineData("SeasonDemos.NewSeason", "season_start")]
    [InlineData("LobbyDemos.MasteryRise", "hr_levelup")]
    [InlineData("LobbyDemos.NewTitle", "rank_reward_get")]
    [InlineData("ResultDemos.Climb", "rank_up")]
    [InlineData("ResultDemos.Fall", "rank_down")]
    [InlineData("PassDemos.Pass", "lumen_pass_entry")]
    [InlineData("BoxDemos.EachBox", "reward_stamp")]
    [InlineData("PassDemos.Running", "lumen_pass_get_point", "lumen_pass_gauge_up", "lumen_pass_gauge_full")]
    [InlineData("LessonWindowDemos.Pointing", "tuto_highlight", "tuto_dialogue", "tuto_finger_guide")]
    [InlineData("ToastDemo.Invitation", "invite")]
    [InlineData("HudDemos.Crowned", "royalty")]
    public void Important_events_have_their_own_sounds(string demo, params string[] clips)
    {
        AudioManager.Initialize();
        Demos.Find(demo)!();
        // The clips of a demo may start and end at different times, so they are gathered over 30
        // steps.
        HashSet<string> heard = [];
        for (int i = 0; i < 30; i++)
        {
            Steps(1);
            heard.UnionWith(Playing());
        }
        // Leaves the expected clips that were not heard. Other clips may play as well.
        Assert.Empty(clips.Except(heard));
    }

    [Theory]
    [InlineData("CardDemos.BookFilters")]
    [InlineData("TeamDemos.ChatFaces")]
    public void A_touch_that_only_closes_a_menu_has_a_sound(string demo)
    {
        AudioManager.Initialize();
        Demos.Find(demo)!();
        Steps(50);
        Feed.Move(new(5, 5));
        Feed.Press();
        Feed.Release();
        Steps(3);
        Assert.Contains("touch_back", Playing());
    }

    /// <summary>The closing sound of the gift's window must not replace the sound of the stamp that follows.</summary>
    [Fact]
    public void The_sound_after_a_closed_window_is_louder_than_that_of_its_closing()
    {
        AudioManager.Initialize();
        Demos.Find("TicketDemos.OneReward")!();
        Steps(40);
        PopupRewardOne gift = MainSystem.GUIMgr.GetUI<GUIWindow_PopupRewardOne>()!.GetUI<PopupRewardOne>()!;
        gift.closeFunc = static () => AudioManager.PlaySFXEtc(EnumSoundData.reward_stamp);
        // No step follows, so the stamp has to be playing as soon as this call returns.
        gift.OnBack();
        Assert.Contains("reward_stamp", Playing());
    }

    /// <summary>The music is silent during most of the fanfare. If the fanfare stopped, there would be silence.</summary>
    [Theory]
    [InlineData("HudDemos.Won")]
    [InlineData("HudDemos.WonForLife")]
    public void Moving_over_a_button_does_not_stop_the_fanfare(string demo)
    {
        AudioManager.Initialize();
        Demos.Find(demo)!();
        Assert.Contains("result_win", Playing());
        Finger.Move(Engine.FindAll<BaseInGameEndUI>().Single().tapNextBtnObj!);
        Steps(6);
        // The first set is the required minimum. Requiring "hover" proves that the pointer really
        // reached the button.
        Assert.Superset(new HashSet<string> { "hover", "result_win" }, Playing().ToHashSet());
    }

    /// <summary>A hand shows again and again how to drag something. The sound plays each time, until the hand is hidden.</summary>
    [Fact]
    public void A_lesson_s_hand_is_heard_as_it_drags()
    {
        Demos.Find("LessonWindowDemos.Pointing")!();
        Steps(30);
        PopupTutorial view = PopupTutorial.Shown!;
        view.Hide(PopupTutorial.TutorialUIType.Finger, false);
        // The demo has already shown a finger with its own sound, which must end before the new
        // one is observed.
        Steps(60);
        view.Finger(default, new(200, 0), angle: 0, duration: 3);
        Assert.DoesNotContain("tuto_finger_guide", Playing());
        Assert.Equal(2, Count(4.5));
        view.Hide(PopupTutorial.TutorialUIType.Finger, false);
        // A clip still playing at the first step would count as a start, so 0 also means that
        // hiding the hand has silenced it.
        Assert.Equal(0, Count(4.5));

        static int Count(double seconds)
        {
            int begun = 0;
            bool isHeard = false;
            // Counts 30 steps as a second, so 4.5 seconds are 135 steps.
            for (int i = 0; i < seconds * 30; i++)
            {
                Steps(1);
                bool was = isHeard;
                isHeard = Playing().Contains("tuto_finger_drag");
                // Counts changes from silence to sound. Silent, heard, heard, silent, heard gives
                // 2.
                begun += isHeard && !was ? 1 : 0;
            }
            return begun;
        }
    }

    /// <summary>In a training, the player has another user id than in the lobby.</summary>
    [Fact]
    public void Full_mana_is_heard_in_a_training()
    {
        AudioManager.Initialize();
        Demos.Find("LessonWindowDemos.TrainingStars")!();
        bool isHeard = false;
        // Waits for at most 1800 steps, a minute at 30 steps per second, and stops at the first
        // sound.
        for (int i = 0; i < 60 * 30 && !isHeard; i++)
        {
            Steps(1);
            isHeard = Playing().Contains("mana_full");
        }
        Assert.True(isHeard);
    }

    /// <summary>
    /// The query is lazy: each enumeration looks at the sources anew. A clip appears twice if two
    /// sources play it.
    /// </summary>
    private static IEnumerable<string> Playing() =>
        Engine
            .FindAll<SoundSource>()
            .Where(static source => source is { IsPlaying: true, Clip: not null })
            .Select(static source => source.Clip!.Name);

    /// <summary>The clips that play during a slow tap.</summary>
    private static string[] Tap(SceneObject control)
    {
        string[] heard = [];
        Finger.Move(control);
        Listen();
        Feed.Press();
        Listen();
        Feed.Release();
        Listen();
        return heard;

        // Adds to the `heard` of the enclosing method, so the three calls build one result over 18
        // steps. The union keeps each name once, however many steps it plays.
        void Listen()
        {
            for (int i = 0; i < 6; i++)
            {
                Steps(1);
                heard =
                [
                    .. heard.Union(Engine.FindAll<SoundSource>().Where(source => source.IsPlaying).Select(source => source.Clip!.Name)),
                ];
            }
        }
    }
}
