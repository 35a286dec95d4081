namespace RuneClash.Ui;

/// <summary>Shows a text that depends on the current time, such as "5 h ago", and updates it every second.</summary>
public sealed class AgeingText : Component
{
    private Func<string>? words;
    private long told;

    public void Tell(Func<string> words)
    {
        this.words = words;
        Write();
    }

    protected override void HookFrame()
    {
        if (told != KServerTime.GetTime())
            Write();
    }

    private void Write()
    {
        told = KServerTime.GetTime();
        Obj.Get<UILabel>().Write(words?.Invoke() ?? "");
    }
}
