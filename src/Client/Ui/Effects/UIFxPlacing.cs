namespace RuneClash.Ui;

/// <summary>The place of an effect in the interface, and what it takes over from its widget.</summary>
/// <param name="Target">The object that the effect follows. null = the widget.</param>
/// <param name="IsFront">Whether the effect is in front of the widget instead of behind it.</param>
/// <param name="ClipPanel">The panel that clips the effect. null = the effect is not clipped.</param>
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
