/*
 * Runs the search for a battle to watch, from the first request until the window closes. TryMatch
 * announces the search over HTTP, then connects to the match server, and Ask sends the actual
 * request once connected. The search ends through MatchingDone, which just closes the window, or
 * through Exit, which also returns to the lobby if a battle was watched before. The flag
 * isMatching guards the whole path: late replies and repeated cancels do nothing once it is false.
 * Fades advance in HookFrame, which closes the window after a fade-out.
 */
using K.HTTP;
using K.Network;
using K.NetworkPackets;

namespace RuneClash.Lobby;

public sealed class GUIWindow_MatchingLumenTvBg() : PopupShell("ui/LumenTV/Loading_LumenTV");

/// <summary>Searches for a live battle that the player can watch.</summary>
public sealed class MatchingLumenTvBg : GUIWindowBase, IMatchingScreen
{
    public enum enumFadeType
    {
        None,
        FadeIn,
        FadeOut,
    }

    public SceneObject? firstMatchingObj;
    public SceneObject? nextMatchingObj;
    public SceneObject? defaultMatchingBtn;
    public SceneObject? grayMatchingBtn;
    public List<LumenTVSelectFilterBtn> currentFilterObj = [];
    public Panel? fadePanel;
    public KeyCurve? fadeInCurve;
    public KeyCurve? fadeOutCurve;
    public float fadeInTime = 0.3f;
    public float fadeOutTime = 0.3f;

    private readonly KTimer stopwatch = new();
    private enumFadeType fadeType;
    private float fadeTick;
    private Action? fadeDone;
    private bool isInGame;
    /// <summary>
    /// Kept equal to the visibility of the normal cancel button by ShowExit, so the back key can't
    /// cancel while the gray button is shown.
    /// </summary>
    private bool canBack = true;
    private bool isMatching;

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        OnInit();
    }

    public void OnInit()
    {
        // Showing the window clears isInGame and hides both texts, so Set has to run after this to
        // choose one of them.
        isInGame = isMatching = false;
        firstMatchingObj.Show(false);
        nextMatchingObj.Show(false);
        ShowExit(true);
        Refresh();
        (fadeType, fadeTick) = (enumFadeType.None, 0);
    }

    /// <param name="isFirst">false = the player has watched a battle, and the next one follows.</param>
    public void Set(bool isFirst)
    {
        isInGame = !isFirst;
        firstMatchingObj.Show(isFirst);
        nextMatchingObj.Show(!isFirst);
        if (isFirst)
            Fade(enumFadeType.FadeIn, null);
        Refresh();
    }

    public void TryMatch()
    {
        if (isMatching)
            return;
        // Set before the request goes out, so that a second call during the wait returns above. If
        // the request fails, TryCancle finds the flag set and closes the window.
        isMatching = true;
        MainSystem.HttpClient?.send<GameObserveStartResponse>(
            new GameObserveStartRequest(),
            _ =>
            {
                // the window may have been closed before the reply arrived
                if (isMatching && this.IsAlive())
                    MainSystem.NetClientForMatch_.Connect(Ask);
                return true;
            },
            _ => TryCancle()
        );
    }

    /// <summary>Searches again, because the battle that was found has ended.</summary>
    public void LookOn()
    {
        if (!isMatching)
            return;
        // The exit may have been grayed out for the battle that has now ended, so it is opened
        // again. The HTTP request isn't repeated, just the connection.
        ShowExit(true);
        MainSystem.NetClientForMatch_.Connect(Ask);
    }

    [TrellisEventHandler]
    public void TryExit() => TryCancle();

    public void TryCancle()
    {
        if (!isMatching)
            return;
        // Cleared before disconnecting, so a call of AllUnsetMatchingUI during the disconnect
        // would return at once instead of closing the window twice.
        isMatching = false;
        MainSystem.NetClientForMatch_.DisconnectToMatchServer(true);
        Exit(false);
    }

    public void SetExitBtnToGray() => ShowExit(false);

    public void MatchingDone(bool fadeout)
    {
        // Unlike Exit, this never changes the scene, even if the player came from a battle.
        PreExit();
        Leave(fadeout);
    }

    public void Exit(bool fadeout)
    {
        PreExit();
        if (isInGame)
        {
            MainSystem.MainUINotLoad = false;
            MainSystem.ChangeScene(SceneEnum.Lobby, LoadingUI.FadeInOutAndSmallIcon);
        }
        Leave(fadeout);
    }

    public bool IsMatching() => isMatching;

    public float GetSearchTime() => stopwatch.IsStart() ? stopwatch.GetRemainTime() : 0;

    public override bool onBack()
    {
        if (canBack)
            TryCancle();
        return false;
    }

    // NetworkClientForMatch calls these methods on all visible windows from which a battle can be searched for.
    void IMatchingScreen.OnSetBattleButton(GAME_TYPE gameType, bool isMatching) { }

    void IMatchingScreen.SetProduceStart() { }

    void IMatchingScreen.SetBattleEntryWaitTime(int sec) { }

    void IMatchingScreen.SetMatchingCancelBtnToGray() => SetExitBtnToGray();

    void IMatchingScreen.AllUnsetMatchingUI() => TryCancle();

    protected override void HookFrame()
    {
        if (fadeType == enumFadeType.None)
            return;
        fadeTick -= Clock.Delta;
        ShowFade();
        // The callback waits until the tick is below zero, so at least one frame passes even with
        // a fade time of 0.
        if (fadeTick >= 0)
            return;
        fadeType = enumFadeType.None;
        Action? then = fadeDone;
        // Cleared before the call, because the callback may start another fade, whose own callback
        // would be lost if the field were cleared afterwards.
        fadeDone = null;
        then?.Invoke();
    }

    private void Ask()
    {
        // LookOn comes through here again, so a running stopwatch is left alone and the search
        // time covers all attempts.
        if (!stopwatch.IsStart())
            stopwatch.StartStopWatch();
        MainSystem.NetClientForMatch_.RequestLumenTv(MainSystem.userData.GetLumenTV_Heralds());
    }

    private void PreExit()
    {
        isMatching = false;
        // The time is read before the stopwatch stops, because GetSearchTime returns 0 when it
        // isn't running.
        MainSystem.LogManager.MatchWaitTime = (int)GetSearchTime();
        stopwatch.Stop();
    }

    private void Leave(bool fadeout)
    {
        if (fadeout)
            Fade(enumFadeType.FadeOut, () => CloseWindow(true));
        else
            CloseWindow(true);
    }

    /// <summary>
    /// A new fade replaces a running one, whose callback is then dropped without being called.
    /// </summary>
    private void Fade(enumFadeType type, Action? then)
    {
        (fadeType, fadeTick, fadeDone) = (type, type == enumFadeType.FadeIn ? fadeInTime : fadeOutTime, then);
        ShowFade();
    }

    private void ShowFade()
    {
        (float time, KeyCurve? curve) = fadeType == enumFadeType.FadeIn ? (fadeInTime, fadeInCurve) : (fadeOutTime, fadeOutCurve);
        // Share of the fade that is done. With a time of 0.3 and 0.075 left it is 0.75, so without
        // a curve the alpha is 0.75 when fading in and 0.25 when fading out. A time of 0 counts as
        // finished, which avoids a division by zero.
        float share = time > 0 ? float.Clamp((time - fadeTick) / time, 0, 1) : 1;
        fadePanel.OrNone()?.alpha = curve?.At(share) ?? (fadeType == enumFadeType.FadeIn ? share : 1 - share);
    }

    private void ShowExit(bool isOpen)
    {
        canBack = isOpen;
        defaultMatchingBtn.Show(isOpen);
        grayMatchingBtn.Show(!isOpen);
    }

    private void Refresh()
    {
        foreach (LumenTVSelectFilterBtn filter in currentFilterObj)
            filter.RefreshUI();
    }
}
