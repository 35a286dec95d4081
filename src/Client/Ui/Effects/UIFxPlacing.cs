namespace RuneClash.Ui;

/// <summary>
/// The place of an effect in the interface, and whether it follows the position, rotation, scale and alpha of its widget.
/// </summary>
/// <param name="Widget">The effect is drawn one depth in front of this widget or behind it.</param>
/// <param name="Target">The object whose position, rotation and scale the effect can follow. null = the widget.</param>
/// <param name="IsFront">Whether the effect is in front of the widget instead of behind it.</param>
/// <param name="ClipPanel">The panel that clips the effect. null = the effect is not clipped.</param>
/// <param name="FxScale">
/// Whether <see cref="FX.CheckToScale"/> fits the effect to the size of its widget in each frame.
/// </param>
/// <param name="Alpha">
/// Whether the effect follows later changes of the widget's alpha. It does so only if one of the four parameters before this one is true,
/// too.
/// </param>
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
