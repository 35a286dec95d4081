namespace RuneClash.Ui;

/// <summary>Words that grow old while the player looks at them, such as "5 h ago": they are told anew each second.</summary>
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
