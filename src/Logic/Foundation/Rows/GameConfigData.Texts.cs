/*
 * Turns text and id settings of the config into typed values: start points, colours and scale
 * curves. Each value is built on first access and then kept in a private field, so a later change
 * to the source setting has no effect. Numbers that can't be read don't throw: a point logs an
 * error and uses 0 for that coordinate, while a colour gets 0 without a log entry. The arrays are
 * handed out without copying, so a caller that writes to one changes it for everyone.
 */
using System.Globalization;

namespace K.Logic;

public partial class GameConfigData
{
    private Vector3[]? fireOffset;
    private float[]? skillGuideAlly_RGBA;
    private float[]? skillGuideEnemy_RGBA;
    private Curve hitScaleJsonX;
    private Curve hitScaleJsonY;
    private Curve hitScaleJsonZ;

    /// <summary>
    /// Some projectiles fly to the unit that created them. They start at one of these points of the map, wherever the unit stands. For the
    /// Blue team the points are mirrored.
    /// </summary>
    public Vector3[] FIRE_OFFSET =>
        fireOffset ??= [
            ToPoint(FIRE_OFFSET_0),
            ToPoint(FIRE_OFFSET_1),
            ToPoint(FIRE_OFFSET_2),
            ToPoint(FIRE_OFFSET_3),
            ToPoint(FIRE_OFFSET_4),
            ToPoint(FIRE_OFFSET_5),
            ToPoint(FIRE_OFFSET_6),
            ToPoint(FIRE_OFFSET_7),
            ToPoint(FIRE_OFFSET_8),
            ToPoint(FIRE_OFFSET_9),
        ];

    public float[] SKILL_GUIDE_ALLY_RGBA => skillGuideAlly_RGBA ??= ToColor(SKILL_GUIDE_ALLY_COLOR);

    public float[] SKILL_GUIDE_ENEMY_RGBA => skillGuideEnemy_RGBA ??= ToColor(SKILL_GUIDE_ENEMY_COLOR);

    /// <summary>The position for a name like "FIRE_OFFSET_3".</summary>
    public Vector3 GetFireOffest(string name)
    {
        // "FIRE_OFFSET_3" splits into "FIRE", "OFFSET" and "3", so the number is the third part.
        // If it is missing or unreadable, the index is 0; "FIRE_OFFSET_12" is clamped to 9, the
        // last point.
        string[] parts = name.Split('_');
        int index = 0;
        if (parts.Length > 2)
            int.TryParse(parts[2], NumberStyles.Integer, CultureInfo.InvariantCulture, out index);
        return FIRE_OFFSET[Utils.Math.Clamp(index, 0, FIRE_OFFSET.Length - 1)];
    }

    public Curve GetScaleJsonX() => Load(ref hitScaleJsonX, SCALE_X);

    public Curve GetScaleJsonY() => Load(ref hitScaleJsonY, SCALE_Y);

    public Curve GetScaleJsonZ() => Load(ref hitScaleJsonZ, SCALE_Z);

    /// <summary>
    /// Takes the field by reference so that the loaded curve is stored in it. As long as the stored
    /// curve is null, each call asks the database again.
    /// </summary>
    private static Curve Load(ref Curve curve, int curveId)
    {
        if (curve.IsNull)
            curve = DB.Instance.GetJsonKCurve(curveId);
        return curve;
    }

    /// <summary>
    /// "0.5_1_-2" becomes (0.5, 1, -2). Empty text gives the zero point without an error, and parts
    /// after the third are ignored.
    /// </summary>
    private static Vector3 ToPoint(string text)
    {
        if (string.IsNullOrEmpty(text))
            return Vector3.zero;
        string[] parts = text.Split('_');
        return new Vector3(ToCoordinate(text, parts, 0), ToCoordinate(text, parts, 1), ToCoordinate(text, parts, 2));
    }

    private static float ToCoordinate(string text, string[] parts, int index)
    {
        if (index >= parts.Length)
        {
            LogicMain.DebugLog_.LogErrorFormat(
                "[E] StringToKVector3 Out of Index. TargetStr({0}) Length({1}) Try Index({2})",
                text,
                parts.Length,
                index
            );
            return 0f;
        }
        string part = parts[index];
        if (float.TryParse(part, NumberStyles.Float, CultureInfo.InvariantCulture, out float value))
            return value;
        if (part.Length == 0)
            LogicMain.DebugLog_.LogError("[E] StringTofloat TryParse Fail. Empty");
        else
            LogicMain.DebugLog_.LogErrorFormat("[E] StringTofloat float TryParse Fail. Try string({0})", part);
        LogicMain.DebugLog_.LogErrorFormat(
            index < 2
                ? "[E] StringToKVector3 StringTofloat Fail. TargetStr({0}) Try Index({1})"
                : "[E] FIRE_OFFSET StringTofloat Fail. TargetStr({0}) Try Index({1})",
            text,
            index
        );
        return 0f;
    }

    /// <summary>
    /// The values are taken over unscaled: "255_128_0" gives 255, 128, 0, 0, because a missing part
    /// leaves its channel at 0. The text must not be null.
    /// </summary>
    private static float[] ToColor(string text)
    {
        float[] color = new float[4];
        string[] parts = text.Split('_');
        for (int i = 0; i < color.Length && i < parts.Length; i++)
            float.TryParse(parts[i], NumberStyles.Float, CultureInfo.InvariantCulture, out color[i]);
        return color;
    }
}
