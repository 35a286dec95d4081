namespace RuneClash.Ui;

/// <summary>The hand of a round timer: points at the end of its filling.</summary>
[Order(late: 10)]
public class UIClockArrow : Component
{
    public UISprite? radialSprite;

    protected override void HookLate()
    {
        if (!radialSprite.IsAlive())
            return;
        float angle = radialSprite.fillAmount * 360;
        Transform.Rotation = Quat.CreateFromAxisAngle(Vec3.UnitZ, (radialSprite.inverted ? -angle : angle) * MathF.PI / 180);
    }
}
