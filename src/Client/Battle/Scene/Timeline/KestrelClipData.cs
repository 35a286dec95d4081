namespace RuneClash.Battle;

/// <summary>
/// An event of a map's opening animation. <see cref="param1"/> names an object, or the card of the units to which the event applies. <see
/// cref="param2"/> depends on the type: "True" or "False", a clip, a shader, a material or another object.
/// </summary>
[Authored]
public sealed class KestrelClipData
{
    public enumClipType type;
    public string param1 = "";
    public string param2 = "";

    /// <summary>"True" when only the track in the half of the player's team executes the event.</summary>
    public string param3 = "";

    public enum enumClipType
    {
        ActiveUnit = 0,
        UnitAnimationPlay = 1,
        ActiveObj = 2,
        ObjAnimationPlay = 3,
        UnitShaderChange = 4,
        ObjShaderChange = 5,
        UnitAudioSourcePlay = 6,
        ObjAudioSourcePlay = 7,
        ObjMaterialChange = 8,
        ActiveObjs = 9,
    }

    /// <summary>
    /// Events that only show something, or play a clip or a sound, wait for the start of the opening. All others can apply before it, so
    /// that its first frame is right.
    /// </summary>
    internal bool WaitsForStart =>
        type switch
        {
            enumClipType.ActiveUnit or enumClipType.ActiveObj => IsTrue(param2),
            enumClipType.UnitAnimationPlay
            or enumClipType.ObjAnimationPlay
            or enumClipType.UnitAudioSourcePlay
            or enumClipType.ObjAudioSourcePlay => true,
            _ => false,
        };

    internal static bool IsTrue(string text) => bool.TryParse(text, out bool value) && value;
}

/// <summary>An event and the time in seconds at which it happens.</summary>
[Authored]
public sealed class KestrelClipBase
{
    public double start;
    public KestrelClipData clipData = new();
}
