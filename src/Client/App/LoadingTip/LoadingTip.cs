using System.Collections;
using RuneClash.App;
using RuneClash.Media;
using RuneClash.Net;
using RuneClash.Ui;

namespace LoadingTip;

/// <summary>While content is fetched: a bar alone, or, when it takes longer, the Heralds to read about.</summary>
public sealed class LoadingTip : Component, IBundlePatchEventListener, IHrListMenuClickListener
{
    private const string Invitation = "LOADING_TIP_1_06";

    [Authored]
    public struct Progress
    {
        public ProgressBar? slider;
        public UILabel? label;

        public readonly void Set(float progress)
        {
            slider.OrNone()?.value = progress;
            if (label.IsAlive())
                label.text = StringTable.GetNumber("P2", progress);
        }
    }

    public SceneObject? simpleToggle, tipToggle, completeToggle, continueToggle;
    public Progress simpleProgress, tipProgress;
    public SoundClip? tipBgmAudio;
    public UILabel? infoLabel;
    public HrListPage? hrList;
    public HrInfoPage? hrInfo;

    public void ShowSimple()
    {
        tipToggle.OrNone()?.SetActive(false);
        simpleToggle.OrNone()?.SetActive(true);
        simpleProgress.Set(0);
    }

    public void ShowTip()
    {
        simpleToggle.OrNone()?.SetActive(false);
        tipToggle.OrNone()?.SetActive(true);
        tipProgress.Set(0);
        AudioManager.PlayBGM(tipBgmAudio, true);
        Say(Invitation);
        tipProgress.label.OrNone()?.Obj.SetActive(true);
        completeToggle.OrNone()?.SetActive(false);
        continueToggle.OrNone()?.SetActive(false);
        hrInfo.OrNone()?.SetActive(false);
        hrList.OrNone()?.SetActive(true);
        hrList.OrNone()?.Refresh(this);
    }

    /// <summary>All is there; the player goes on when he likes.</summary>
    public void ShowContinue()
    {
        Say("");
        tipProgress.label.OrNone()?.Obj.SetActive(false);
        completeToggle.OrNone()?.SetActive(true);
        continueToggle.OrNone()?.SetActive(true);
    }

    public bool IsTipVisible() => tipToggle is { Active: true };

    public bool IsContinueVisible() => continueToggle is { Active: true };

    [TrellisEventHandler]
    public void OnContinueClick() => continueToggle.OrNone()?.SetActive(false);

    [TrellisEventHandler]
    public void OnBackClick() => Back();

    /// <summary>From one Herald to all of them.</summary>
    public bool Back()
    {
        if (hrInfo?.IsActive() != true)
            return false;
        Say(Invitation);
        hrInfo.Clear();
        hrInfo.SetActive(false);
        hrList.OrNone()?.SetActive(true);
        return true;
    }

    public void OnCharClick(HrListMenu menu)
    {
        Say("");
        hrList.OrNone()?.SetActive(false);
        hrInfo.OrNone()?.SetActive(true);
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
        simpleProgress.Set(_progress);
        tipProgress.Set(_progress);
    }

    private void Say(string key)
    {
        if (infoLabel.IsAlive())
            infoLabel.text = key.Length == 0 ? "" : StringTable.Get(key);
    }
}
