namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupTooltip() : NoteShell("ui/popup/PopupTooltip");

/// <summary>A short text beside the object that it explains. Closes with the next click, or after a given time.</summary>
public sealed class PopupTooltip : GUITooltip
{
    private const int Margin = 26;

    /// <summary>The background. Its size follows the text.</summary>
    public UISprite? bgSprite;

    public Table? words;
    public UILabel? titleLabel;
    public UILabel? descLabel;

    private float left = float.MaxValue;

    /// <param name="anchor">The point of the tooltip that is placed at <paramref name="offset"/> from the middle of the target.</param>
    /// <param name="timeOut">Seconds until the tooltip closes by itself.</param>
    /// <param name="callback">Runs when the tooltip closes.</param>
    public static void Show(
        Transform target,
        string title,
        string msg,
        Vec2 offset = default,
        UIWidget.Pivot anchor = UIWidget.Pivot.TopLeft,
        float timeOut = float.MaxValue,
        Action? callback = null
    )
    {
        if (title != "" || msg != "")
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupTooltip>(window =>
                window.GetUI<PopupTooltip>()?.Fill(target, title, msg, offset, anchor, timeOut, callback)
            );
    }

    protected override void HookFrame()
    {
        if (left < float.MaxValue && (left -= Clock.Delta) <= 0)
            CloseWindow(true);
    }

    private void Fill(Transform target, string title, string msg, Vec2 offset, UIWidget.Pivot anchor, float timeOut, Action? callback)
    {
        (left, _closeFunc) = (timeOut, callback);
        titleLabel.WriteOrHide(title);
        descLabel.WriteOrHide(msg);
        if (!words.IsAlive() || !bgSprite.IsAlive())
            return;
        words.Reposition();
        Box content = UiBounds.Of(words.Transform, Transform);
        (bgSprite.width, bgSprite.height) = (
            (int)(content.Max.X - content.Min.X) + 2 * Margin,
            (int)(content.Max.Y - content.Min.Y) + 2 * Margin
        );
        bgSprite.Transform.LocalPosition = (content.Min + content.Max) / 2;
        // the nine values of Pivot go row by row from the top left to the bottom right
        Vec2 point = new((int)anchor % 3 / 2f, 1 - (int)anchor / 3 / 2f);
        TooltipPlace.Put(Transform, bgSprite, point, target, new(0.5f, 0.5f), offset);
    }
}
