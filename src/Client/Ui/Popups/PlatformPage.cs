using System;
using Gantry;
using Trellis;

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

    private Action? onAnswer, onLeft;

    /// <param name="onLeft">Runs when the page goes without an answer, for whatever reason.</param>
    /// <param name="answerText">None = there is only something to read.</param>
    public void Show(string titleText, string message, Action onLeft, string? answerText = null, Action? onAnswer = null)
    {
        (this.onLeft, this.onAnswer) = (onLeft, onAnswer);
        PopupParts.Write(title, titleText);
        PopupParts.Write(text, message);
        PopupParts.Write(closeLabel, StringTable.Get("BNT_CLOSE"));
        PopupParts.Write(answerLabel, answerText ?? "");
        answer.OrNone()?.SetActive(answerText != null);
        row.OrNone()?.Reposition();
    }

    [TrellisEventHandler]
    public void Answer()
    {
        onLeft = null;
        CloseWindow(false);
        onAnswer?.Invoke();
    }

    public override void onClose()
    {
        Action? then = onLeft;
        onLeft = null;
        then?.Invoke();
        base.onClose();
    }
}
