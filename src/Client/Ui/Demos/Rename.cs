namespace RuneClash.Ui;

/// <summary>The smallest window with everything a window has: its layout is demo/rename.json, its test RenameTests.</summary>
public sealed class Rename : Component
{
    // The layout says which parts these are; any may be missing.
    public InputField? field;
    public UIButton? done;
    public UILabel? greeting;

    [Demo]
    public static void Renaming() => new DemoStage().Put("demo/rename", 800, 450);

    // Only marked methods can be bound in a layout.
    [TrellisEventHandler]
    public void Check()
    {
        if (done.IsAlive())
            done.isEnabled = field?.value.Length >= 3;
    }

    [TrellisEventHandler]
    public void Done()
    {
        greeting.Write($"Welcome, {field?.value}!");
    }
}
