namespace RuneClash.Ui;

/// <summary>Stands at one place on a 16:9 screen, at another on a 4:3 one, and between the two on all between.</summary>
public class UIPadDevicePositionConverter : Component
{
    private const float Pad = 4 / 3f;
    private const float Wide = 16 / 9f;

    public Vec3 OriginPosition;
    public Vec3 ConvertPosition;

    protected override void HookEnabled() =>
        Transform.LocalPosition = Vec3.Lerp(OriginPosition, ConvertPosition, 1 - float.Clamp((Display.Aspect - Pad) / (Wide - Pad), 0, 1));
}
