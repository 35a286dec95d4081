/*
 * Plays queued steps on a panel and lowers a delayed health bar. Show and DialogShow append steps,
 * and HookFrame starts at most one per frame, holding the next until the wait of the current one
 * is over. The event_ methods do the visible work and bypass the queue when called directly.
 * OnInit drops pending steps, hides the panel and empties both bars.
 */
namespace RuneClash.Battle;

/// <summary>
/// A panel with a Herald, his health and what he says. Only a demo shows it. <see cref="Show"/> and <see cref="DialogShow"/> queue their
/// actions, which run one after the other.
/// </summary>
public sealed class GameHrContainor : Component
{
    public float showTime = 3;
    public UISprite? spr_Icon;
    public PositionTween? rootTweenPos;
    public AlphaTween? rootTweenAlpha;
    public UILabel? msgLabel;
    public UILabel? dialogTxt;
    public UIWidget? dialogWidget;
    public PositionTween? dialogTweenPos;
    public AlphaTween? dialogTweenAlpha;

    /// <summary>Sinks slowly to the new health, while <see cref="fg_gauge"/> shows it at once.</summary>
    public UISprite? bg_gauge;

    public UISprite? fg_gauge;

    private readonly List<eventAction> queueAction = [];
    private float destBackHpRatio;

    /// <summary>An action of the queue, and the seconds until the next one. With a negative number the queue stops there.</summary>
    private sealed class eventAction(Action? curAction, float nextActionTime)
    {
        public Action? curAction { get; set; } = curAction;

        public float nextActionTime { get; set; } = nextActionTime;
    }

    public void OnInit(UnitProperty? unit, string message)
    {
        if (spr_Icon.IsAlive())
            spr_Icon.spriteName = unit?.BUBBLE_THUMBNAIL ?? "";
        msgLabel.Write(message);
        queueAction.Clear();
        event_Active(false);
        event_Show(false);
        event_Dialog("", false, true);
        backHP(0, true);
        forgeHP(0);
    }

    public void Show(bool isShown)
    {
        queueAction.Add(new(() => event_Show(isShown), showTime));
        // Runs at the call and not in the queue, so an old dialog is gone before the panel
        // appears.
        if (isShown)
            event_Dialog("", false, true);
        else
            queueAction.Add(new(() => event_Active(false), 0));
    }

    public void DialogShow(string text, float hideTime)
    {
        queueAction.Add(new(() => event_Dialog(text, true, false), hideTime));
        // Leaves a second for the dialog to disappear before the next step. After a negative
        // hideTime this step is not reached, and the text stays until OnInit.
        queueAction.Add(new(() => event_Dialog("", false, false), 1));
    }

    public void backHP(float ratio, bool immediately)
    {
        // Without immediately, a higher ratio doesn't raise the bar, since HookFrame only lowers
        // it.
        destBackHpRatio = ratio;
        if (immediately && bg_gauge.IsAlive())
            bg_gauge.fillAmount = ratio;
    }

    public void forgeHP(float ratio)
    {
        if (fg_gauge.IsAlive())
            fg_gauge.fillAmount = ratio;
    }

    public void event_Active(bool isOn)
    {
        // Switches only the children, so the object that runs the queue keeps its own state.
        for (int i = 0; i < Transform.Count; i++)
            Transform[i].Obj.SetActive(isOn);
    }

    public void event_Show(bool isShown)
    {
        if (isShown)
            event_Active(true);
        rootTweenPos.OrNone()?.Restart(isShown);
        rootTweenAlpha.OrNone()?.Restart(isShown);
    }

    public void event_Dialog(string text, bool isShown, bool immediately)
    {
        dialogTweenPos.OrNone()?.Restart(isShown);
        if (!immediately)
        {
            dialogTweenAlpha.OrNone()?.Restart(isShown);
        }
        else
        {
            // A running tween could overwrite the alpha that is set below.
            if (dialogTweenAlpha.IsAlive())
                dialogTweenAlpha.Enabled = false;
            if (dialogWidget.IsAlive())
                dialogWidget.alpha = isShown ? 1 : 0;
        }
        dialogTxt.Write(text);
    }

    protected override void HookFrame()
    {
        if (queueAction.Count > 0)
        {
            eventAction head = queueAction[0];
            Action? step = head.curAction;
            // Cleared before the call, so that the step runs only once while its entry waits in
            // the queue.
            head.curAction = null;
            step?.Invoke();
            if (head.nextActionTime >= 0)
            {
                head.nextActionTime -= Clock.Delta;
                if (head.nextActionTime <= 0)
                    queueAction.Remove(head);
            }
        }
        // Sinks by 1 per second, so from 1 to 0.4 it takes 0.6 seconds.
        if (bg_gauge.IsAlive() && bg_gauge.fillAmount > destBackHpRatio)
            bg_gauge.fillAmount = MathF.Max(bg_gauge.fillAmount - Clock.Delta, destBackHpRatio);
    }
}
