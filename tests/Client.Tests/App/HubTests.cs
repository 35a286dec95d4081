using Gantry;
using K.Utils;
using Trellis;

namespace RuneClash.Tests;

/// <summary>
/// <c>MainSystem</c> during changes of scenes, with touches, keys and popups, and with different sizes of the window and frame rates. Also
/// the tasks of <c>CoroutineHelper</c>.
/// </summary>
public sealed class HubTests : ScreenTest
{
    /// <summary>Errors and warnings, except for those of failed requests.</summary>
    private static IEnumerable<string> ComplaintsOfHub => Complaints.Where(static line => !line.Contains("[http]"));

    public HubTests()
    {
        MainSystem.Begin = static () => DemoPlayer.SignIn();
        MainSystem.LoadMain();
        Steps(3);
    }

    [Fact]
    public void Scenes_follow_each_other_and_only_one_is_there()
    {
        List<string> ended = [];
        MainSystem.ChangeScene(SceneEnum.Title, LoadingUI.None, onProcessEnd: () => ended.Add("title"));
        Assert.True(MainSystem.SceneChanging);
        // this change is ignored, because another one is still running
        MainSystem.ChangeScene(SceneEnum.Lobby, LoadingUI.None, onProcessEnd: () => ended.Add("dropped"));
        Settle();
        Assert.IsType<SceneTitle>(MainSystem.SceneBase_);

        foreach (
            LoadingUI type in (LoadingUI[])
                [LoadingUI.FadeInOut, LoadingUI.FadeInOutAndSmallIcon, LoadingUI.LoadingImage, LoadingUI.SmallIcon]
        )
        {
            MainSystem.ChangeScene(SceneEnum.Lobby, type, onProcessEnd: () => ended.Add($"{type}"));
            Settle();
            Assert.True(MainSystem.IsLobby);
            MainSystem.ChangeScene(SceneEnum.Title, type);
            Settle();
        }

        Assert.Equal(["title", "FadeInOut", "FadeInOutAndSmallIcon", "LoadingImage", "SmallIcon"], ended);
        Assert.Equal("title", Assert.Single(Engine.Scenes.Loaded, static scene => scene.Name != "main").Name);
        Assert.False(MainSystem.IsLoadingActive());
        // at the first start of the game, the title is visible for a second before the terms cover it, without a loading indicator
        Steps(20);
        Assert.False(MainSystem.Instance!.loadingIndicator!.Active);
        Assert.Empty(ComplaintsOfHub);
    }

    /// <summary>
    /// In narrower windows the logo takes a larger share of the width. It stays near the top edge. The size of the window is in pixels,
    /// that of the logo in layout units. The window is at least 1600 of these units wide.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 974, 298)]
    [InlineData(960, 720, 1280, 391)]
    [InlineData(1680, 720, 808, 247)]
    public void The_title_has_a_logo_for_each_shape_of_the_window(int width, int height, int logoWidth, int logoHeight)
    {
        Feed.Resize(width, height);
        MainSystem.ChangeScene(SceneEnum.Title, LoadingUI.None);
        Settle();
        Steps(40);
        AssertLogo(logoWidth, logoHeight);

        // the player changes the size of the window on the title
        Feed.Resize(800, 600);
        Steps(40);
        AssertLogo(1280, 391);
    }

    private static void AssertLogo(int width, int height)
    {
        UITexture logo = Assert.Single(Engine.Find<SelectActiveByAspect>()!.Obj.All<UITexture>(), static picture => picture.Obj.Active);
        Vec3 scale = logo.Transform.LocalScale;
        Vec3 place = logo.Transform.LocalPosition;
        Assert.Equal((width, height), ((int)MathF.Round(logo.width * scale.X), (int)MathF.Round(logo.height * scale.Y)));
        Assert.InRange(-place.Y - height / 2f, 0, 30);
    }

    /// <summary>Both fades take half a second together. Everything else must take hardly any time.</summary>
    [Fact]
    public void A_change_takes_little_longer_than_its_fades()
    {
        MainSystem.ChangeScene(SceneEnum.Title, LoadingUI.None);
        Settle();

        MainSystem.ChangeScene(SceneEnum.Lobby, LoadingUI.FadeInOut);
        int frames = Settle();

        // one fade takes 14 sixtieths of a second, which are 7 frames here
        Assert.InRange(frames, 2 * 7, (2 * 7) + 9);
    }

    [Fact]
    public void A_touch_is_marked_where_it_fell_and_only_for_a_moment()
    {
        MainSystem.ChangeScene(SceneEnum.Lobby, LoadingUI.None);
        Settle();
        SceneObject mark = Engine.Find<TouchPointer>()!.pointer!;
        foreach (Vec2 place in (Vec2[])[new(300, 200), new(900, 500)])
        {
            Assert.False(mark.Active);
            Feed.Move(place);
            Feed.Press();
            Steps(2);
            Assert.True(mark.Active);
            Assert.InRange(Vec2.Distance(Finger.PlaceOf(mark), place), 0, 2);
            Feed.Release();
            Steps(15);
        }
        Assert.False(mark.Active);
    }

    [Fact]
    public void A_restart_in_the_middle_of_a_change_still_leads_to_the_start()
    {
        MainSystem.ChangeScene(SceneEnum.Title, LoadingUI.None);
        Settle();
        MainSystem.ChangeScene(SceneEnum.Lobby, LoadingUI.FadeInOut);
        Steps(3);
        Assert.True(MainSystem.userData.IsLogined);

        MainSystem.Restart();
        HashSet<string> seen = [];
        for (int i = 0; i < 200; i++)
        {
            Steps(1);
            seen.Add(MainSystem.CurScene!.Name);
        }

        Assert.Contains("logo", seen);
        Assert.False(MainSystem.userData.IsLogined);
        Assert.Empty(ComplaintsOfHub);
    }

    /// <summary>
    /// While Lumen TV, the game's channel with live battles, searches for the next battle, the old scene has ended and no other has begun.
    /// </summary>
    [Fact]
    public void A_restart_between_two_scenes_leads_to_the_start_too()
    {
        MainSystem.ChangeScene(SceneEnum.Lobby, LoadingUI.None);
        Settle();
        bool goesOn = false;
        MainSystem.UnLoadScene(() => goesOn = true);

        MainSystem.Restart();
        Steps(60);

        Assert.IsType<SceneTitle>(MainSystem.SceneBase_);
        Assert.False(goesOn);
    }

    [Fact]
    public void A_new_language_is_used_as_soon_as_the_title_is_open()
    {
        MainSystem.ChangeScene(SceneEnum.Title, LoadingUI.None);
        Settle();
        SceneBase? before = MainSystem.SceneBase_;
        StringTable.Language_ = StringTable.enumLanguage.de;
        MainSystem.Restart();
        while (MainSystem.SceneBase_ is not SceneTitle || MainSystem.SceneBase_ == before)
            Steps(1);

        ((SceneTitle)MainSystem.SceneBase_).OnClick_Option();
        Steps(20);

        Assert.Equal("Optionen", TextOf("popup_option/frame/title/label"));
    }

    [Fact]
    public void Escape_closes_what_is_in_front_then_asks_whether_to_quit()
    {
        MainSystem.ChangeScene(SceneEnum.Title, LoadingUI.None);
        Settle();
        MainSystem.ShowPopupOk("first");
        Steps(20);

        Escape();
        Assert.False(MainSystem.GUIMgr.HasVisibleUI());
        Escape();
        Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupQuit>());
        Escape();
        Assert.False(MainSystem.GUIMgr.HasVisibleUI());
        Assert.False(Engine.HasQuit);
    }

    /// <summary>A player who waits for a server that doesn't answer must be able to quit, or to go on waiting.</summary>
    [Fact]
    public void The_question_whether_to_quit_can_be_answered_while_the_game_waits()
    {
        MainSystem.ChangeScene(SceneEnum.Title, LoadingUI.None);
        Settle();
        // until the title is ready, it shows and hides the loading indicator itself
        Assert.True(
            System.Threading.SpinWait.SpinUntil(
                static () =>
                {
                    Steps(1);
                    return MainSystem.SceneBase_ is SceneTitle { IsReady: true };
                },
                TimeSpan.FromSeconds(60)
            )
        );
        MainSystem.ShowLoading(true);
        // in the first second after the input was blocked, Escape does nothing, because the player probably wanted to close a window, not
        // the game
        Escape();
        Assert.False(MainSystem.GUIMgr.HasVisibleUI());
        Steps(60);
        for (int i = 0; i < 2; i++)
        {
            Escape();
            Assert.True(MainSystem.GUIMgr.IsShow<GUIWindow_PopupQuit>());
            Escape();
            Assert.False(MainSystem.GUIMgr.HasVisibleUI());
        }
        Escape();
        Steps(20);
        Tap("cancel");
        Assert.False(MainSystem.GUIMgr.HasVisibleUI());
        MainSystem.ShowLoading(false);
    }

    [Fact]
    public void A_popup_waits_for_no_scene_but_a_blocker_holds_every_touch_except_on_a_message()
    {
        MainSystem.ChangeScene(SceneEnum.Title, LoadingUI.None);
        Settle();
        Steps(60);
        MainSystem.AllBlockUI(true);
        Steps(2);

        Tap("start");
        Assert.False(MainSystem.SceneChanging);
        bool isAnswered = false;
        MainSystem.ShowPopupOk("The line is lost.", () => isAnswered = true);
        Steps(20);
        Tap("ok");
        Assert.True(isAnswered);
        MainSystem.AllBlockUI(false);
        Steps(2);
        Tap("start");
        Assert.True(MainSystem.SceneChanging);
    }

    [Fact]
    public void Frames_become_fewer_while_nobody_touches_anything()
    {
        int[] rates = [.. new[] { enumQuality.High, enumQuality.Middle, enumQuality.Low }.Select(RateAtRest)];

        Assert.Equal([42, 31, 21], rates);
        MainSystem.AddFrameDropFlag(MainSystem.enumFrameDropFlag.CardPreview, true);
        Assert.Equal(30, Display.FrameRate);
        MainSystem.StartDropFrameRate();
        Steps(200);
        Assert.Equal(30, Display.FrameRate);
        MainSystem.RemoveFrameDropFlag(MainSystem.enumFrameDropFlag.CardPreview);

        static int RateAtRest(enumQuality quality)
        {
            MainSystem.SetFrameRate(quality);
            MainSystem.StartDropFrameRate();
            Steps(200);
            return Display.FrameRate;
        }
    }

    /// <summary>
    /// An open card preview keeps the frame rate from falling. If the game ended with an open preview, this must not affect the next start.
    /// </summary>
    [Fact]
    public void A_preview_that_ended_with_the_game_does_not_change_the_frame_rate()
    {
        MainSystem.AddFrameDropFlag(MainSystem.enumFrameDropFlag.CardPreview, false);
        Engine.Reset();
        MainSystem.LoadMain();
        Steps(3);

        Frames_become_fewer_while_nobody_touches_anything();
    }

    [Fact]
    public void Areas_that_a_screen_cuts_out_are_kept_free()
    {
        // widths in pixels at the left, bottom, right and top
        Environment.SetEnvironmentVariable("RUNECLASH_CUTOUT", "132,0,10,5");
        try
        {
            MainSystem.InitDeviceScreen();
            Assert.Equal(new Area(132, 0, Display.Width - 142, Display.Height - 5), UISafeArea.SafeArea);
        }
        finally
        {
            Environment.SetEnvironmentVariable("RUNECLASH_CUTOUT", null);
        }
        Assert.Equal(enumQuality.High, NativePlugin.instance.GetDeviceQuality());
    }

    /// <summary>
    /// The drawn width is the largest of some fixed widths that is below the longer side of the window, but at least 640.
    /// </summary>
    [Theory]
    [InlineData(2340, 1080, 1920, 886)]
    [InlineData(1080, 2340, 1920, 886)]
    [InlineData(1920, 1080, 1600, 900)]
    [InlineData(1280, 720, 1024, 576)]
    [InlineData(600, 400, 640, 426)]
    public void The_battle_is_drawn_a_little_smaller_than_the_screen(int width, int height, int drawnWidth, int drawnHeight)
    {
        Feed.Resize(width, height);
        Steps(1);

        MainSystem.InitDeviceScreen();
        MainSystem.ResetScreenResolution();

        Assert.Equal((drawnWidth, drawnHeight), (MainSystem.selectedMaxScreenWidth, Display.SceneHeight));
    }

    [Fact]
    public void Tasks_are_found_and_stopped_by_name_and_tag()
    {
        List<string> told = [];
        CoroutineHelper.StartCoroutineTask(Wait(1), () => told.Add("one"), () => told.Add("one stopped"));
        CoroutineHelper.StartCoroutineTaskWithTag(null, "kept", Wait(5), () => told.Add("five"));
        CoroutineHelper.StartCoroutineTask(Nothing(), () => told.Add("nothing"));
        Steps(2);
        Assert.Equal(["nothing"], told);
        Assert.Single(CoroutineHelper.GetCoroutineTasksWithTag("kept"));

        CoroutineHelper.StopCoroutineTasks(CoroutineHelper.GetCoroutineTasksWithMethodName("Wait")[0]);
        Steps(20);

        Assert.Equal(["nothing", "one stopped", "five"], told);
        Assert.Empty(CoroutineHelper.GetCoroutineTasksWithMethodName("Wait"));

        static System.Collections.IEnumerator Wait(int frames)
        {
            for (int i = 0; i < frames + 3; i++)
                yield return null;
        }

        static System.Collections.IEnumerator Nothing()
        {
            yield break;
        }
    }

    /// <returns>Number of frames until the change was over.</returns>
    private static int Settle()
    {
        for (int frames = 0; ; frames++)
        {
            if (!MainSystem.SceneChanging)
                return frames;
            Assert.True(frames < 300, "the change never ends");
            Steps(1);
        }
    }

    private static void Escape()
    {
        Feed.KeyDown(Key.Escape);
        Steps(1);
        Feed.KeyUp(Key.Escape);
        Steps(20);
    }
}
