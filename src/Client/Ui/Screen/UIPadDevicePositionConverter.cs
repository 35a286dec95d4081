namespace RuneClash.Ui;

/// <summary>
/// Puts its object at <see cref="OriginPosition"/> on a 16:9 or wider screen, at <see cref="ConvertPosition"/> on a 4:3 or narrower one,
/// and in between on others. Only a demo uses it.
/// </summary>
public class UIPadDevicePositionConverter : Component
{
    private const float Pad = 4 / 3f;
    private const float Wide = 16 / 9f;

    public Vec3 OriginPosition;
    public Vec3 ConvertPosition;

    protected override void HookEnabled() =>
        Transform.LocalPosition = Vec3.Lerp(OriginPosition, ConvertPosition, 1 - float.Clamp((Display.Aspect - Pad) / (Wide - Pad), 0, 1));
}
