namespace RuneClash.Ui;

/// <summary>
/// Calculates a zoom from steps of the mouse wheel, which replace two fingers on a touch screen. At present the game calls only
/// <see cref="SetEnableMultiTouch"/>, because <see cref="DragCardPanel"/> zooms the battle.
/// </summary>
public class TouchZoom
{
    /// <summary>Each step of the wheel counts as a change of this many pixels in the distance between the fingers.</summary>
    private const float WheelStep = 60;

    private static bool isOn;

    private float distance;

    public static void SetEnableMultiTouch(bool enable) => isOn = enable;

    public void SetDefaultDistance(float defautlDistance) => distance = defautlDistance;

    public float GetTouchDistance(float distanceMin, float distanceMax)
    {
        if (isOn)
            distance += Pointer.Wheel * WheelStep;
        return distance = distance < distanceMin ? distanceMin : MathF.Min(distance, distanceMax);
    }

    public float GetTrunAngle(float pinchTurnRatio, float minTurnAngle) => 0;

    /// <summary>Converts the position of the pointer to world space, at the distance <c>targetPos.Z</c> in front of the camera.</summary>
    /// <returns>false if the player is not zooming. <paramref name="targetPos"/> is unchanged then.</returns>
    public bool GetTouchPointToWorldPoint(SceneCamera? camera, ref Vec3 targetPos)
    {
        if (!isOn || camera == null || Pointer.Wheel == 0)
            return false;
        targetPos = camera.FromScreen(new(Pointer.Position, targetPos.Z));
        return true;
    }

    /// <summary>Direction from one point to another in degrees, counter-clockwise from the right.</summary>
    public static float angle(Vec2 pos1, Vec2 pos2)
    {
        float degrees = MathF.Atan2(pos2.Y - pos1.Y, pos2.X - pos1.X) * 180 / MathF.PI;
        return degrees < 0 ? degrees + 360 : degrees;
    }
}
