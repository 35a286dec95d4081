/*
 * Plays films in their window or in the logo scene and checks that they can be skipped, paused or
 * missing without holding up the game. Begin opens the film window from the lobby and passes a
 * callback that counts how often the film has ended. The tests then let frames pass, touch buttons
 * and compare that count with whether the window is still shown.
 */
using Gantry;
using Trellis;

namespace RuneClash.Tests;

/// <summary>Films, such as the story before the first tutorial. They can be skipped, and the game must always go on after them.</summary>
public sealed class FilmTests : ScreenTest
{
    private static PopupFullscreenVideo Film => MainSystem.GUIMgr.GetUI<GUIWindow_PopupFullscreenVideo>()!.GetUI<PopupFullscreenVideo>()!;

    private static bool IsSeen => MainSystem.GUIMgr.IsShow<GUIWindow_PopupFullscreenVideo>();

    /// <summary>
    /// Must be exactly 1 after a film. With 0 the game would not go on, and with 2 it would go on
    /// twice.
    /// </summary>
    private int ended;

    [Fact]
    public void A_new_player_is_asked_before_he_skips_the_film_and_it_pauses_meanwhile()
    {
        Begin(PopupFullscreenVideo.VideoEnum.Worldview_Tutorial);
        Steps(60);
        string words = TextOf("words");
        Assert.Contains("candle", words);
        MainSystem.GUIMgr.OnBack(false);
        Steps(5);
        double stopped = Film.videoPlayer!.videoPlayer!.Time;
        Steps(60);
        // While the question is open, the time must be exactly the same after 60 more frames.
        Assert.Equal((true, stopped), (IsSeen, Film.videoPlayer.videoPlayer.Time));
        Tap("cancel");
        Steps(120);
        // Other words than at the start show that the film runs again after the player has
        // cancelled.
        Assert.NotEqual(words, TextOf("words"));

        Tap("skip");
        Steps(5);
        Tap("ok");
        Steps(10);
        Assert.Equal((false, 1), (IsSeen, ended));
        Assert.Empty(Complaints);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_film_from_the_settings_can_be_skipped_without_a_question(bool isLeft)
    {
        Begin(PopupFullscreenVideo.VideoEnum.Worldview);
        Steps(30);
        if (isLeft)
            Tap("skip");
        // A skipped film must be gone after 10 frames. Otherwise 540 frames, or 18 seconds, let it
        // run to its own end.
        Steps(isLeft ? 10 : 18 * 30);
        Assert.Equal((false, 1), (IsSeen, ended));
    }

    [Fact]
    public void A_missing_film_does_not_stop_the_game()
    {
        // The path is replaced before the film starts, so loading fails and the callback must come
        // all the same.
        Begin(PopupFullscreenVideo.VideoEnum.Worldview_Tutorial, static film => film.videoPropList[1].videoPath = "films/none.webp");
        Steps(30);
        Assert.Equal((false, 1), (IsSeen, ended));
    }

    [Theory]
    [InlineData(720, 720)]
    [InlineData(1280, 540)]
    public void A_film_covers_the_window_after_its_shape_has_changed(int width, int height)
    {
        // One of the two shapes is narrower than the later 1280 × 720 window and the other is
        // wider, so a film that kept its old size could fall short in either direction.
        Begin(PopupFullscreenVideo.VideoEnum.Worldview);
        Feed.Resize(width, height);
        Steps(3);
        (UITexture film, UIWidget screen) = (Film.videoTexture!, Film.screenWidget!);
        Feed.Resize(1280, 720);
        Assert.True(
            film.width >= screen.width && film.height >= screen.height,
            $"{film.width} × {film.height} is less than {screen.width} × {screen.height}"
        );
    }

    [Fact]
    public void Skipping_the_first_film_stops_its_sound_and_shows_the_second_logo()
    {
        Sdk.HomePages.HasReader = true;
        // Lets the game start directly in the logo scene.
        MainSystem.Begin = static () => MainSystem.ChangeScene(SceneEnum.Logo, LoadingUI.None);
        MainSystem.LoadMain();
        for (int i = 0; i < 60 && !AudioManager.IsPlayingBgm; i++)
            Steps(1);
        // Without music at this point, the later check for silence would prove nothing.
        Assert.True(AudioManager.IsPlayingBgm);
        Feed.Press();
        Steps(2);
        Feed.Release();
        // No frame is stepped after the release, so the sound must have stopped by then.
        Assert.False(AudioManager.IsPlayingBgm);
        Steps(30);
        Assert.True(Assert.IsType<SceneLogo>(MainSystem.SceneBase_).tessarLogo!.Active);
    }

    private void Begin(PopupFullscreenVideo.VideoEnum which, Action<PopupFullscreenVideo>? change = null)
    {
        LobbyDemos.Lobby();
        Steps(30);
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupFullscreenVideo>(window =>
        {
            PopupFullscreenVideo film = window.GetUI<PopupFullscreenVideo>()!;
            // Changes must come before Refresh, which starts the film with the properties it
            // finds.
            change?.Invoke(film);
            film.Refresh(which, () => ended++);
        });
        Steps(2);
    }
}
