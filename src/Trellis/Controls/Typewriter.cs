using Gantry;

namespace Trellis;

/// <summary>Shows the text of the label on its object letter by letter.</summary>
public class Typewriter : Component
{
    public int charsPerSecond = 30;

    /// <summary>Runs when the whole text is visible.</summary>
    public HandlerList onFinished = new();

    private UILabel? label;
    private string typed = "";
    private float shown;

    public bool isActive { get; private set; }

    private UILabel? Label => label.IsAlive() ? label : label = Obj.Get<UILabel>();

    /// <summary>Starts again with the first letter.</summary>
    [TrellisEventHandler]
    public void ResetToBeginning()
    {
        shown = 0;
        typed = Label?.text ?? "";
        // An empty label gets its text later, so don't run `onFinished` for it.
        isActive = typed != "";
        Show(0);
    }

    /// <summary>Shows the whole text at once.</summary>
    [TrellisEventHandler]
    public void Finish()
    {
        if (!isActive)
            return;
        isActive = false;
        Show(-1);
        onFinished.Run(this);
    }

    protected override void HookEnabled() => ResetToBeginning();

    protected override void HookFrame()
    {
        if (Label is not { } shownLabel)
            return;
        if (shownLabel.text != typed)
            ResetToBeginning();
        if (!isActive)
            return;
        shown += Clock.UnscaledDelta * charsPerSecond;
        if (shown >= shownLabel.characterCount)
            Finish();
        else
            Show((int)shown);
    }

    private void Show(int letters)
    {
        if (Label is { } label)
            label.shownCharacters = letters;
    }
}
