using Gantry;

namespace Trellis;

/// <summary>Shows the text of the label on its object letter by letter.</summary>
public class Typewriter : Component
{
    public int charsPerSecond = 30;

    /// <summary>Runs when the last letter stands.</summary>
    public HandlerList onFinished = new();

    private UILabel? label;
    private string typed = "";
    private float shown;

    public bool isActive { get; private set; }

    private UILabel? Label => label.IsAlive() ? label : label = Obj.Get<UILabel>();

    /// <summary>From the first letter.</summary>
    [TrellisEventHandler]
    public void ResetToBeginning()
    {
        shown = 0;
        typed = Label?.text ?? "";
        // Nothing to write is no end to tell of: the text comes later.
        isActive = typed != "";
        Show(0);
    }

    /// <summary>All at once.</summary>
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
