namespace RuneClash.Ui;

public sealed class GUIWindow_PlatformPage() : PopupShell("ui/popup/platform_page", Topmost)
{
    public override bool Stackable_ => true;
}

/// <summary>
/// Replaces the pages of the publisher's platform, for example the one in which the player enters the code of a coupon. Shows a text, and
/// can ask for an answer.
/// </summary>
public sealed class PlatformPage : GUIWindowBase
{
    public UILabel? title;
    public UILabel? text;
    public UILabel? closeLabel;
    public UILabel? answerLabel;
    public SceneObject? answer;
    public Grid? row;
    public UISprite? frame;

    /// <summary>Text field for an answer. Visible only if the page asks for a text.</summary>
    public InputField? field;

    /// <summary>Tells what is wrong with the text in <see cref="field"/>.</summary>
    public UILabel? complaint;

    /// <summary>Space for the title above the text and the buttons below it.</summary>
    private const int Margin = 210;
    private const int LeastHeight = 300;
    private const int ButtonsAboveEdge = 30;
    private const int FieldHeight = 110;
    private const int TextAboveMiddle = 8;

    /// <summary>A text with up to this many lines is centred. A longer one is left-aligned.</summary>
    private const int FewLines = 4;

    private Action? onAnswer;
    private Action? onLeft;
    private Action<string>? onWritten;

    /// <param name="onLeft">Runs when the page closes without an answer, for any reason.</param>
    /// <param name="answerText">Text of the answer button. null = there is no button.</param>
    public void Show(string titleText, string message, Action onLeft, string? answerText = null, Action? onAnswer = null)
    {
        this.onLeft = onLeft;
        this.onAnswer = onAnswer;
        onWritten = null;
        field.Show(false);
        title.Write(titleText);
        text.Write(message);
        closeLabel.Say("BNT_CLOSE");
        answerLabel.Write(answerText ?? "");
        answer.Show(answerText != null);
        row.OrNone()?.Reposition();
        Fit();
    }

    /// <param name="onWritten">
    /// Gets the text that the player has typed. The page stays open until the caller or the player closes it.
    /// </param>
    /// <param name="onLeft">Runs when the page closes, even after an answer.</param>
    public void Ask(string titleText, string message, Action onLeft, string answerText, Action<string> onWritten)
    {
        Show(titleText, message, onLeft, answerText);
        this.onWritten = onWritten;
        if (field.IsAlive())
            field.value = "";
        field.Show(true);
        Complain("");
        Fit();
    }

    public void Complain(string words)
    {
        complaint.Write(words);
        if (!field.IsAlive())
            return;
        field.isWrong = words.Length > 0;
        if (field.isWrong)
            Motion.Refuse(field.Obj);
    }

    [TrellisEventHandler]
    public void Answer()
    {
        if (onWritten != null)
        {
            if (field.OrNone()?.value.Trim() is { Length: > 0 } written)
                onWritten(written);
            else if (field.IsAlive())
                field.isSelected = true;
            return;
        }
        onLeft = null;
        CloseWindow(false);
        onAnswer?.Invoke();
    }

    private void Fit()
    {
        if (!text.IsAlive() || !frame.IsAlive())
            return;
        text.alignment = text.height > FewLines * text.fontSize * 3 / 2 ? UILabel.Alignment.Left : UILabel.Alignment.Center;
        int asked = onWritten == null ? 0 : FieldHeight;
        frame.height = int.Max(LeastHeight, text.height + Margin) + asked;
        text.Transform.LocalPosition = text.Transform.LocalPosition with { Y = TextAboveMiddle + asked / 2f };
        field.OrNone()?.Transform.LocalPosition = new Vec3(0, TextAboveMiddle + (asked - text.height - FieldHeight) / 2f, 0);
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
