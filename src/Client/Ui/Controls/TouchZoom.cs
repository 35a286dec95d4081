namespace RuneClash.Ui;

/// <summary>Two fingers that draw apart or turn. A desktop has one pointer: there the wheel draws apart, and nothing turns.</summary>
public class TouchZoom
{
    /// <summary>Pixels for a step of the wheel.</summary>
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

    /// <summary>The point between the fingers, at the depth that it has already.</summary>
    /// <returns>false: nothing is drawn apart.</returns>
    public bool GetTouchPointToWorldPoint(SceneCamera? camera, ref Vec3 targetPos)
    {
        if (!isOn || camera == null || Pointer.Wheel == 0)
            return false;
        targetPos = camera.FromScreen(new(Pointer.Position, targetPos.Z));
        return true;
    }

    /// <summary>Of the way from one point to another, counter-clockwise from the right.</summary>
    public static float angle(Vec2 pos1, Vec2 pos2)
    {
        float degrees = MathF.Atan2(pos2.Y - pos1.Y, pos2.X - pos1.X) * 180 / MathF.PI;
        return degrees < 0 ? degrees + 360 : degrees;
    }
}
