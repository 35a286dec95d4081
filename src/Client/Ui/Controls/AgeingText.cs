namespace RuneClash.Ui;

/// <summary>Shows a text that depends on the current time, such as "5 h ago", and updates it every second.</summary>
public sealed class AgeingText : Component
{
    private Func<string>? getText;
    private long writtenAt;

    public void SetText(Func<string> getText)
    {
        this.getText = getText;
        Write();
    }

    protected override void HookFrame()
    {
        if (writtenAt != KServerTime.GetTime())
            Write();
    }

    private void Write()
    {
        writtenAt = KServerTime.GetTime();
        Obj.Get<UILabel>().Write(getText?.Invoke() ?? "");
    }
}
