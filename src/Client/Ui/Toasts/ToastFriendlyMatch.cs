namespace RuneClash.Ui;

public enum enumFriendlyMatchToastType
{
    /// <summary>The player's own invitation to one player. The game doesn't show it.</summary>
    Request_Personal,

    /// <summary>The player's own invitation in the team's list of friendly matches. The game doesn't show this toast.</summary>
    Request_Timeline,

    /// <summary>An invitation from another player.</summary>
    Response,
}

/// <summary>
/// An invitation to a friendly match. Disappears when it is answered or withdrawn, when the player leaves the lobby, or when another toast
/// appears. Could also show the player's own invitation, but the game doesn't do that.
/// </summary>
public class ToastFriendlyMatch : ToastBase
{
    public KeyCurve? m_NormalCurve;
    public KeyCurve? m_ShowCurve;
    public UILabel? Label_Text1;
    public UILabel? Label_Text2;
    public SceneObject? Obj_RequestBtns;
    public Table? Obj_ResponseBtns;
    public UISprite? Spr_BG;
    public UISprite? Spr_IsOnline;

    /// <summary>Blocks touches on the rest of the screen. Only for the player's own invitation.</summary>
    public SceneObject? ScreenCollider;

    private long uid;
    private enumFriendlyMatchToastType toastType;
    private bool isHideTweening;
    private int top;

    /// <summary>null until the lobby sets it.</summary>
    public static IInvitations? Invitations { get; set; }

    public bool IsShowing { get; private set; }

    /// <summary>Id of the player who has sent the invitation; 0 for the player's own invitation.</summary>
    public long Uid => toastType == enumFriendlyMatchToastType.Response ? uid : 0;

    private Vec3 Hidden => new(0, (Spr_BG.OrNone()?.height ?? 0) + ScreenTop, 0);

    public void Show(enumFriendlyMatchToastType type, string name, int lev, long uId, Action? closeAct)
    {
        Obj.SetActive(true);
        onClose = closeAct;
        IsShowing = true;
        isHideTweening = false;
        toastType = type;
        uid = uId;
        top = ScreenTop;
        bool isRequest = type != enumFriendlyMatchToastType.Response;
        (string first, string second) = type switch
        {
            enumFriendlyMatchToastType.Request_Personal => (
                StringTable.GetFormat("TXT_FRIENDLY_MATCH_PRIVATE_NAME", lev, name),
                "TXT_FRIENDLY_MATCH_PRIVATE"
            ),
            enumFriendlyMatchToastType.Request_Timeline => (StringTable.Get("TXT_FRIENDLY_MATCH_TITLE"), "TXT_FRIENDLY_MATCH_PUBLIC"),
            _ => (name, "TXT_FRIENDLY_MATCH_RESPONSE"),
        };
        UICamera.Refill(
            Transform,
            () =>
            {
                Label_Text1.Write(first);
                Label_Text2.Say(second);
            }
        );
        Obj_RequestBtns.Show(isRequest);
        Obj_ResponseBtns.Show(!isRequest);
        Obj_ResponseBtns.OrNone()?.Reposition();
        ScreenCollider.Show(isRequest);
        if (tweenPos.IsAlive())
        {
            tweenPos.onFinished.Clear();
            (tweenPos.from, tweenPos.to) = (Hidden, new(0, ScreenTop - 0.05f * (Spr_BG.OrNone()?.height ?? 0), 0));
            (tweenPos.curve, tweenPos.duration) = isRequest ? (m_ShowCurve, 1) : (m_NormalCurve, 3);
            tweenPos.Restart();
        }
        RefreshStatus(uid);
    }

    /// <summary>Slides the toast out, because the invitation was answered or withdrawn, or because the player leaves the lobby.</summary>
    public void SetHideTween()
    {
        isHideTweening = true;
        if (!tweenPos.IsAlive() || Vec3.Distance(Transform.LocalPosition, Hidden) < 1)
        {
            OnEndShowing();
            return;
        }
        (tweenPos.from, tweenPos.to) = (Transform.LocalPosition, Hidden);
        (tweenPos.curve, tweenPos.duration) = (m_ShowCurve, 1);
        tweenPos.onFinished.Set(OnEndShowing);
        tweenPos.Restart();
    }

    [TrellisEventHandler]
    public void OnRejectResponse()
    {
        if (isHideTweening)
            return;
        Invitations?.RemoveMatch(uid);
        OnCancelRequest();
    }

    [TrellisEventHandler]
    public void OnCancelRequest()
    {
        if (isHideTweening)
            return;
        ScreenCollider.Show(false);
        SetHideTween();
    }

    /// <summary>Accepts the invitation if the player can enter a battle. In any case the invitation disappears.</summary>
    [TrellisEventHandler]
    public void OnConfirmResponse()
    {
        if (isHideTweening)
            return;
        if (Invitations?.CanEnterBattle() == true)
            Invitations.Accept(uid);
        OnRejectResponse();
    }

    protected override void HookEnabled()
    {
        Display.Resized += FollowTop;
        if (Invitations is { } invitations)
            invitations.PresenceChanged += RefreshStatus;
    }

    protected override void HookDisabled()
    {
        Display.Resized -= FollowTop;
        if (Invitations is { } invitations)
            invitations.PresenceChanged -= RefreshStatus;
        IsShowing = false;
        Action? callback = onClose;
        onClose = null;
        callback?.Invoke();
    }

    /// <summary>
    /// Keeps the toast at the top of the screen when the size of the window changes. Otherwise it could end up outside of the screen, and
    /// still block the back key.
    /// </summary>
    private void FollowTop()
    {
        Vec3 step = new(0, ScreenTop - top, 0);
        top = ScreenTop;
        Transform.LocalPosition += step;
        if (tweenPos.IsAlive())
            (tweenPos.from, tweenPos.to) = (tweenPos.from + step, tweenPos.to + step);
    }

    private void OnEndShowing()
    {
        // If another invitation follows, the callback waits for it.
        Action? close = onClose;
        onClose = null;
        Obj.SetActive(false);
        Invitations?.SetMarkToast(uid);
        if (Invitations is { } invitations)
            invitations.ShowMatchInfo(close);
        else
            close?.Invoke();
    }

    private void RefreshStatus(long changed)
    {
        if (changed == uid)
            Spr_IsOnline.Show(uid != 0 && Invitations?.IsOnline(uid) == true);
    }
}
