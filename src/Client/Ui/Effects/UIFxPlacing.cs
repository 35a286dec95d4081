namespace RuneClash.Ui;

/// <summary>Where an effect stands in the interface, and in what it follows its widget.</summary>
/// <param name="Target">What it follows; none = the widget.</param>
/// <param name="IsFront">Before the widget, else behind it.</param>
/// <param name="ClipPanel">Cuts it; none = it is whole.</param>
public readonly record struct UIFxPlacing(
    UIWidget Widget,
    Transform? Target = null,
    bool IsFront = false,
    Vec3 Offset = default,
    Panel? ClipPanel = null,
    bool Position = true,
    bool Rotation = false,
    bool Scale = false,
    bool FxScale = false,
    bool Alpha = true
);
