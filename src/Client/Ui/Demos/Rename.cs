namespace RuneClash.Ui;

/// <summary>A minimal example of a window. Its layout is demo/rename.json and its test is RenameTests.</summary>
public sealed class Rename : Component
{
    // The layout sets these fields. It may leave out any of them.
    public InputField? field;
    public UIButton? done;
    public UILabel? greeting;

    [Demo]
    public static void Renaming() => new DemoStage().Put("demo/rename", 800, 450);

    // Without this attribute, the layout could not call the method.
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
