using System.Collections;

namespace RuneClash.Ui;

/// <summary>Short messages in front of everything else. Only one is visible at a time: a new one replaces the last one.</summary>
public class Toast : Component
{
    /// <summary>The callback of a replaced message runs this many seconds after the replacement.</summary>
    private const float ReadingTime = 2;

    /// <summary>Seconds until a player notices a message.</summary>
    private const float NoticeTime = 0.8f;

    /// <summary>Number of letters that a player reads in a second.</summary>
    private const float LettersASecond = 15;

    public SceneObject? topAnchor;
    public ToastMsg? msgTopToast;
    public ToastMsg? msgCenterToast;
    public ToastMsg? msgCenterTouchToast;
    public ToastMsg? ingameMsgCenterToast;
    public ToastProgress? progressToast;
    public ToastFriendlyMatch? friendlyMatchToast;

    // The last text of `ShowCenter`, and the time at which it disappears. While it is visible, another call with the same text does
    // nothing, unless it has a callback.
    private string lastText = "";
    private double lastUntil;

    /// <summary>All toasts except the invitation, which waits for an answer.</summary>
    private ToastBase?[] Messages => [msgTopToast, msgCenterToast, msgCenterTouchToast, ingameMsgCenterToast, progressToast];

    /// <summary>Whether a message is visible or about to appear.</summary>
    public bool IsRead =>
        Array.Exists(Messages, static toast => toast is { Obj.Active: true, tweenAlpha: { } fade } && (fade.IsLive || fade.value > 0));

    public void ShowTop(string msg, bool attachTouchY = false, float duration = 2, Action? close = null) =>
        Show(msgTopToast, toast => toast.Show(false, msg, attachTouchY, TimeFor(msg, duration, close), close));

    public void ShowCenter(string msg, bool attachTouchY = false, float duration = 2, Action? close = null)
    {
        if (close == null && msg == lastText && Clock.Real <= lastUntil && msgCenterToast is { Obj.Active: true })
            return;
        duration = TimeFor(msg, duration, close);
        (lastText, lastUntil) = (msg, Clock.Real + duration);
        Show(msgCenterToast, toast => toast.Show(true, msg, attachTouchY, duration, close));
    }

    public void ShowInGameCenter(string msg, bool attachTouchY = false, float duration = 2, Action? close = null) =>
        Show(ingameMsgCenterToast, toast => toast.Show(true, msg, attachTouchY, TimeFor(msg, duration, close), close));

    /// <summary>Shows a message that stays until it is touched or closed.</summary>
    /// <param name="duration">Duration of the fade in seconds.</param>
    /// <param name="touch">Whether a touch closes the message.</param>
    public void ShowCenterTouch(string msg, bool attachTouchY = false, float duration = 0, bool touch = true, Action? close = null) =>
        Show(msgCenterTouchToast, toast => toast.Show_Touch(true, msg, attachTouchY, duration, touch, close));

    /// <param name="forceClose">Closes the message at once, without fading it out.</param>
    /// <param name="close">
    /// Runs when the message has gone. Runs immediately if there is none, or with <paramref name="forceClose"/>.
    /// </param>
    public void CloseCenterTouch(bool forceClose, Action? close = null)
    {
        if (msgCenterTouchToast is not { isVisible: true } toast)
        {
            close?.Invoke();
            return;
        }
        if (!forceClose)
        {
            toast.Close(close);
            return;
        }
        toast.OnClick_CenterTouch();
        close?.Invoke();
    }

    /// <param name="cur">The progress, including the gain.</param>
    /// <param name="add">The gain.</param>
    public void ShowProgress(string msg, int cur, int max, int add, Action? btnClick = null, Action? close = null) =>
        Show(progressToast, toast => toast.Show(msg, cur, max, add, btnClick, close));

    public void ShowFriendlyMatch(enumFriendlyMatchToastType type, string name, int level, long uId, Action? close = null) =>
        Show(friendlyMatchToast, toast => toast.Show(type, name, level, uId, close));

    public ToastFriendlyMatch? GetFriendlyMatchToast() => friendlyMatchToast.OrNone();

    /// <summary>Whether an invitation is visible. The back key does nothing then, because the invitation needs an answer.</summary>
    public bool IsOnBack() => friendlyMatchToast is { IsLive: true, IsShowing: true };

    public void OnBack() { }

    /// <summary>
    /// Removes the callbacks of all messages except the invitation. Called before the game restarts, because a callback could start a
    /// battle.
    /// </summary>
    public void Forget()
    {
        EndRoutines();
        foreach (ToastBase? toast in Messages)
            toast.OrNone()?.TakeClose();
    }

    protected override void HookCreated() => topAnchor.Show(true);

    /// <summary>
    /// Returns the seconds for which a message is visible. Long texts get enough time to be read, unless a callback waits for the end of
    /// the message. Chinese, Japanese and Korean characters count as two letters.
    /// </summary>
    private static float TimeFor(string msg, float duration, Action? close) =>
        close != null
            ? duration
            : MathF.Max(duration, NoticeTime + ((msg.Length + msg.Count(static letter => letter >= '\u2E80')) / LettersASecond));

    private static IEnumerator RunLater(Action then)
    {
        yield return Wait.Seconds(ReadingTime);
        then();
    }

    private void Show<T>(T? shown, Action<T> show)
        where T : ToastBase
    {
        // The callback of a replaced message still has to run. For example, it may start a battle.
        foreach (ToastBase? cut in Messages)
            if (cut.OrNone()?.TakeClose() is { } then)
                RunRoutine(RunLater(then));
        foreach (ToastBase? toast in (ReadOnlySpan<ToastBase?>)[.. Messages, friendlyMatchToast])
            if (toast.IsAlive())
                toast.Obj.SetActive(toast == shown);
        if (shown.IsAlive())
            show(shown);
        AudioManager.PlayEtc2D(EnumSoundData.top_toast_open);
    }
}
