/*
 * Plays through the question whether to download the remaining files: the player refuses and later
 * loses the server, accepts at once, or keeps refusing. Each test copies the small set of assets
 * to a temporary folder, points `Folders` at it and at an empty player folder, and enables
 * `BundleManager` before `Begin` starts the game. `Until` and `Press` then drive the windows, and
 * `SkipLesson` ends the first lesson. `BundleManager` is shared static state, so each test unloads
 * and disables it at the end, even after a failure.
 */
using System.IO;
using Gantry;
using RuneClash.Battle;
using RuneClash.Net;
using RuneClash.Tutorial;

namespace RuneClash.Tests;

/// <summary>
/// Starts the game with only the files that <see cref="ContentTool.BuiltInCommand"/> copies. They are enough for the first lesson. The game
/// downloads the other files.
/// </summary>
public sealed class BuiltInTests : ServerTest
{
    /// <summary>
    /// The tests wait for a running `SceneGame` right after the first question, so the server has
    /// to offer the lessons.
    /// </summary>
    private protected override void Prepare(HomeSettings settings) => settings.lessons = true;

    /// <summary>The player tries again, and the game doesn't restart.</summary>
    [Fact]
    public void A_download_can_be_repeated_after_the_server_has_failed()
    {
        string small = Directory.CreateTempSubdirectory("built-in-").FullName;
        // Reads from the full assets, so it must run before `Folders.Assets` is pointed at the
        // small copy.
        ContentTool.BuiltInCommand.Copy(Folders.Assets, small);
        (Folders.Assets, Folders.Data, BundleManager.IsEnabled) = (small, Directory.CreateTempSubdirectory("player-").FullName, true);
        try
        {
            Begin();
            Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
            // the question says that the first lesson is there already
            string read = MainSystem.GUIMgr.GetUI<GUIWindow_PopupOkCancel>()!.GetUI<PopupOkCancel>()!.lb_msg!.text;
            // Compares only the part before the first placeholder, because the game fills in
            // values from there on.
            Assert.StartsWith(StringTable.Get("TITLE_POPUP_CHECK_CDNUPDATE_LESSON").Split('{')[0], read, StringComparison.Ordinal);
            // the installed files, more than 150 MB, were copied, so the game doesn't download them
            Assert.True(
                Directory.GetFiles(Path.Combine(Folders.Data, "bundle"), "bundle_*").Sum(static file => new FileInfo(file).Length)
                    > 150 << 20,
                read
            );
            // Cancel refuses the download, but the lesson starts all the same, because its files
            // are there.
            Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickCancel());
            Until(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.SceneChanging);
            SkipLesson();
            // The condition also acts: it closes the list of rewards, which can come before the
            // question. The question returns after the lesson because the download was refused.
            Until(static () =>
            {
                if (MainSystem.GUIMgr.IsShow<GUIWindow_PopupRewardList>())
                    MainSystem.GUIMgr.OnBack(false);
                return MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>();
            });

            // The server goes before the player accepts, so the download fails and a message with
            // a single button appears. Its OK repeats the download without a restart.
            LoseServer();
            Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickOk());
            Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOk>());
            Press<GUIWindow_PopupOk, PopupOk>(static popup => popup.OnClickOk());
            Until(static () =>
            {
                // during a long download `LoadingTip` presents the Heralds, and then the player has to press a button to go on
                if (Engine.Find<LoadingTip.LoadingTip>() is { } tip && tip.IsContinueVisible())
                    tip.OnContinueClick();
                return MainSystem.IsLobby && !MainSystem.SceneChanging;
            });
            // The small copy lacks this map, as the next test checks at its start, so it must have
            // come from the download.
            Assert.True(Assets.Exists("maps/kiln-yards"));
        }
        finally
        {
            BundleManager.Unload();
            BundleManager.IsEnabled = false;
        }
    }

    [Fact]
    public void The_first_lesson_can_be_played_during_the_download()
    {
        string small = Directory.CreateTempSubdirectory("built-in-").FullName;
        ContentTool.BuiltInCommand.Copy(Folders.Assets, small);
        (Folders.Assets, Folders.Data, BundleManager.IsEnabled) = (small, Directory.CreateTempSubdirectory("player-").FullName, true);
        try
        {
            // Makes sure that the copy is really incomplete. Otherwise the test would pass without
            // any download.
            Assert.False(Assets.Exists("maps/kiln-yards"));
            Begin();
            Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
            Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickOk());
            Until(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.SceneChanging);
            // The download must still be running here, or the 200 frames that follow would say
            // nothing about playing during it.
            Assert.True(BundleManager.IsPatching);
            Steps(200);
            // Complaints about the chat are let through, and any other one fails the test.
            Assert.DoesNotContain(Complaints, static said => !said.Contains("[chat]", StringComparison.Ordinal));

            SkipLesson();
            // The player has accepted already, so no second question is expected. The wait ends in
            // the lobby, where the download must be over.
            Until(() =>
            {
                if (MainSystem.GUIMgr.IsShow<GUIWindow_PopupRewardList>())
                    MainSystem.GUIMgr.OnBack(false);
                return MainSystem.IsLobby && !MainSystem.SceneChanging;
            });
            Assert.False(BundleManager.IsPatching);
            Assert.NotEmpty(Player.decks!);
        }
        finally
        {
            BundleManager.Unload();
            BundleManager.IsEnabled = false;
        }
    }

    /// <summary>
    /// After the lesson the game needs the download. If the player refuses, it restarts and asks again. If he refuses again, it ends,
    /// because another restart would only lead to the same question.
    /// </summary>
    [Fact]
    public void Refusing_the_download_after_the_lesson_and_again_at_the_title_ends_the_game()
    {
        string small = Directory.CreateTempSubdirectory("built-in-").FullName;
        ContentTool.BuiltInCommand.Copy(Folders.Assets, small);
        (Folders.Assets, Folders.Data, BundleManager.IsEnabled) = (small, Directory.CreateTempSubdirectory("player-").FullName, true);
        try
        {
            Begin();
            // The first refusal leads to the lesson, the second, after the lesson, to a restart,
            // and the third, at the title, to the end of the game.
            Refuse();
            Until(static () => SceneGame.Instance is { IsPlayingGame: true } && !MainSystem.SceneChanging);
            SkipLesson();
            Refuse();
            // Waits for the title, so that the third refusal answers the question asked there and
            // not the one before the restart.
            Until(static () => MainSystem.SceneBase_ is SceneTitle && !MainSystem.SceneChanging);
            Refuse();
            Until(static () => Engine.HasQuit);
        }
        finally
        {
            BundleManager.Unload();
            BundleManager.IsEnabled = false;
        }

        // Also closes the list of rewards that can appear between the lesson and the question.
        static void Refuse()
        {
            Until(static () =>
            {
                if (MainSystem.GUIMgr.IsShow<GUIWindow_PopupRewardList>())
                    MainSystem.GUIMgr.OnBack(false);
                return MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>();
            });
            Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickCancel());
        }
    }

    /// <summary>
    /// Needs a running lesson, so callers first wait until the battle is playing and the scene has
    /// stopped changing. The skip button only opens a window, and its OK ends the lesson.
    /// </summary>
    private static void SkipLesson()
    {
        TutorialManager.Instance!.OnClickSkip();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupTutorialSkip>());
        Press<GUIWindow_PopupTutorialSkip, PopupTutorialSkip>(static popup => popup.OnClickOk());
    }
}
