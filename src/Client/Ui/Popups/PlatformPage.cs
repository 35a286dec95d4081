namespace RuneClash.Ui;

public sealed class GUIWindow_PlatformPage() : PopupShell("ui/popup/platform_page", Topmost)
{
    public override bool Stackable_ => true;
}

/// <summary>A page of the platform: something to read and perhaps an answer to give.</summary>
public sealed class PlatformPage : GUIWindowBase
{
    public UILabel? title, text, closeLabel, answerLabel;
    public SceneObject? answer;
    public Grid? row;
    public UISprite? frame;

    /// <summary>For the title above and the buttons below.</summary>
    private const int Margin = 210, LeastHeight = 300, ButtonsAboveEdge = 30;

    /// <summary>A few lines stand in the middle, more are read from the left.</summary>
    private const int FewLines = 4;

    private Action? onAnswer, onLeft;

    /// <param name="onLeft">Runs when the page goes without an answer, for whatever reason.</param>
    /// <param name="answerText">None = there is only something to read.</param>
    public void Show(string titleText, string message, Action onLeft, string? answerText = null, Action? onAnswer = null)
    {
        (this.onLeft, this.onAnswer) = (onLeft, onAnswer);
        title.Write(titleText);
        text.Write(message);
        closeLabel.Say("BNT_CLOSE");
        answerLabel.Write(answerText ?? "");
        answer.Show(answerText != null);
        row.OrNone()?.Reposition();
        Fit();
    }

    [TrellisEventHandler]
    public void Answer()
    {
        onLeft = null;
        CloseWindow(false);
        onAnswer?.Invoke();
    }

    private void Fit()
    {
        if (!text.IsAlive() || !frame.IsAlive())
            return;
        text.alignment = text.height > FewLines * text.fontSize * 3 / 2 ? UILabel.Alignment.Left : UILabel.Alignment.Center;
        frame.height = int.Max(LeastHeight, text.height + Margin);
        UiRect.AnchorAll(frame.Transform);
        row.OrNone()?.Transform.LocalPosition = new Vec3(0, ButtonsAboveEdge - frame.height / 2f, 0);
    }

    public override void onClose()
    {
        Action? then = onLeft;
        onLeft = null;
        then?.Invoke();
        base.onClose();
    }
}
