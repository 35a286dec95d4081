/*
 * Drives the download screen, which has a simple view with a bar and a tip view with a list of
 * Heralds and a page for one of them. ShowSimple and ShowTip switch between the views,
 * OnPatchProgressUpdate feeds the bars, and ShowContinue swaps the tip view's progress label for a
 * button. No field records the current state: the methods read it from which scene objects are
 * active.
 */
using System.Collections;
using RuneClash.App;
using RuneClash.Media;
using RuneClash.Net;
using RuneClash.Ui;

namespace LoadingTip;

/// <summary>
/// Shown while content is downloaded. First shows only a progress bar. If the download takes longer, the player can read about the Heralds.
/// </summary>
public sealed class LoadingTip : Component, IBundlePatchEventListener, IHrListMenuClickListener
{
    private const string Invitation = "LOADING_TIP_1_06";

    [Authored]
    public struct Progress
    {
        public ProgressBar? slider;
        public UILabel? label;

        /// <summary>
        /// Takes a share of the whole, not a percentage: 30 of 100 arrives as 0.3.
        /// </summary>
        public readonly void Set(float progress)
        {
            slider.OrNone()?.value = progress;
            label.Write(StringTable.GetNumber("P2", progress));
        }
    }

    public SceneObject? simpleToggle;
    public SceneObject? tipToggle;
    public SceneObject? completeToggle;
    public SceneObject? continueToggle;
    public Progress simpleProgress;
    public Progress tipProgress;
    public SoundClip? tipBgmAudio;
    public UILabel? infoLabel;
    public HrListPage? hrList;
    public HrInfoPage? hrInfo;

    public void ShowSimple()
    {
        tipToggle.Show(false);
        simpleToggle.Show(true);
        simpleProgress.Set(0);
    }

    public void ShowTip()
    {
        simpleToggle.Show(false);
        tipToggle.Show(true);
        // Starts at 0 even in the middle of a download; the next OnPatchProgressUpdate brings the
        // true value.
        tipProgress.Set(0);
        AudioManager.PlayBGM(tipBgmAudio, true);
        Say(Invitation);
        tipProgress.label.Show(true);
        completeToggle.Show(false);
        continueToggle.Show(false);
        hrInfo.Show(false);
        hrList.Show(true);
        hrList.OrNone()?.Refresh(this);
    }

    /// <summary>Called when the download is complete. Shows a button, with which the player goes on when he has read enough.</summary>
    public void ShowContinue()
    {
        Say("");
        tipProgress.label.Show(false);
        completeToggle.Show(true);
        continueToggle.Show(true);
    }

    public bool IsTipVisible() => tipToggle is { Active: true };

    public bool IsContinueVisible() => continueToggle is { Active: true };

    [TrellisEventHandler]
    public void OnContinueClick() => continueToggle.Show(false);

    [TrellisEventHandler]
    public void OnBackClick() => Back();

    /// <summary>Returns from one Herald to the list. False if no Herald is shown.</summary>
    public bool Back()
    {
        // A missing page gives null, which also differs from true, so it counts as no Herald
        // shown.
        if (hrInfo?.IsActive() != true)
            return false;
        // While the continue button is visible the invitation stays away, as ShowContinue has
        // cleared it.
        Say(IsContinueVisible() ? "" : Invitation);
        hrInfo.Clear();
        hrInfo.SetActive(false);
        hrList.Show(true);
        return true;
    }

    public void OnCharClick(HrListMenu menu)
    {
        Say("");
        hrList.Show(false);
        hrInfo.Show(true);
        // Without data the page is still shown, but not refreshed.
        if (menu.GetData() is { } row)
            hrInfo.OrNone()?.Refresh(row, 0);
    }

    public void OnPatchPrepared() { }

    public void OnCheckingProgressUpdate(float _progress) { }

    public IEnumerator WaitForTitleSequenceAsync()
    {
        yield break;
    }

    public void OnPatchStarted(bool _existPath) { }

    public void OnPatchProgressUpdate(int _downloadedCount, int _totalCount, float _progress)
    {
        // Both bars are set, whichever view is visible.
        simpleProgress.Set(_progress);
        tipProgress.Set(_progress);
    }

    private void Say(string key)
    {
        // An empty key clears the text without a table lookup.
        infoLabel.Write(key.Length == 0 ? "" : StringTable.Get(key));
    }
}
