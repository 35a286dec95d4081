using System.Collections;

namespace RuneClash.Ui;

/// <summary>Short messages over everything else. There is never more than one: the next takes the place of the last.</summary>
public class Toast : Component
{
    /// <summary>Seconds after which what waited for a message goes on that another has cut short.</summary>
    private const float ReadingTime = 2;

    /// <summary>Seconds until a message has caught the eye, and letters that are read in a second from then on.</summary>
    private const float NoticeTime = 0.8f;
    private const float LettersASecond = 15;

    public SceneObject? topAnchor;
    public ToastMsg? msgTopToast;
    public ToastMsg? msgCenterToast;
    public ToastMsg? msgCenterTouchToast;
    public ToastMsg? ingameMsgCenterToast;
    public ToastProgress? progressToast;
    public ToastFriendlyMatch? friendlyMatchToast;

    // The last one in the middle: while it is read it does not begin anew.
    private string lastText = "";
    private double lastUntil;

    /// <summary>All but invitations, which wait for an answer.</summary>
    private ToastBase?[] Messages => [msgTopToast, msgCenterToast, msgCenterTouchToast, ingameMsgCenterToast, progressToast];

    /// <summary>A message is on the screen, or about to be.</summary>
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

    /// <summary>Stays until it is tapped or closed.</summary>
    /// <param name="duration">Seconds of its fade.</param>
    /// <param name="touch">A tap closes it.</param>
    public void ShowCenterTouch(string msg, bool attachTouchY = false, float duration = 0, bool touch = true, Action? close = null) =>
        Show(msgCenterTouchToast, toast => toast.Show_Touch(true, msg, attachTouchY, duration, touch, close));

    /// <param name="forceClose">At once, else it fades first.</param>
    /// <param name="close">Runs when it is gone, also when there was none.</param>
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

    /// <param name="cur">With the gain.</param>
    /// <param name="add">The gain.</param>
    public void ShowProgress(string msg, int cur, int max, int add, Action? btnClick = null, Action? close = null) =>
        Show(progressToast, toast => toast.Show(msg, cur, max, add, btnClick, close));

    public void ShowFriendlyMatch(enumFriendlyMatchToastType type, string name, int level, long uId, Action? close = null) =>
        Show(friendlyMatchToast, toast => toast.Show(type, name, level, uId, close));

    public ToastFriendlyMatch? GetFriendlyMatchToast() => friendlyMatchToast.OrNone();

    /// <summary>An invitation uses up the back key: it wants an answer.</summary>
    public bool IsOnBack() => friendlyMatchToast is { IsLive: true, IsShowing: true };

    public void OnBack() { }

    /// <summary>The game begins anew: no battle and no news waits any more for what is still read.</summary>
    public void Forget()
    {
        EndRoutines();
        foreach (ToastBase? toast in Messages)
            toast.OrNone()?.TakeClose();
    }

    protected override void HookCreated() => topAnchor.Show(true);

    /// <summary>A long sentence stays until it is read, unless something waits for its end. A sign of the East tells as much as two letters.</summary>
    private static float TimeFor(string msg, float duration, Action? close) =>
        close != null
            ? duration
            : MathF.Max(duration, NoticeTime + ((msg.Length + msg.Count(static letter => letter >= '\u2E80')) / LettersASecond));

    private static IEnumerator GoOnLater(Action then)
    {
        yield return Wait.Seconds(ReadingTime);
        then();
    }

    private void Show<T>(T? shown, Action<T> show)
        where T : ToastBase
    {
        // a battle may wait for the end of the last one, or whatever else the lobby has to tell
        foreach (ToastBase? cut in Messages)
            if (cut.OrNone()?.TakeClose() is { } then)
                RunRoutine(GoOnLater(then));
        foreach (ToastBase? toast in (ReadOnlySpan<ToastBase?>)[.. Messages, friendlyMatchToast])
            if (toast.IsAlive())
                toast.Obj.SetActive(toast == shown);
        if (shown.IsAlive())
            show(shown);
        AudioManager.PlayEtc2D(EnumSoundData.top_toast_open);
    }
}
