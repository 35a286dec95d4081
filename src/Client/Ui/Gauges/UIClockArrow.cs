namespace RuneClash.Ui;

/// <summary>The hand of a round timer. Points to the end of the sprite's filled part.</summary>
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
