namespace RuneClash.Battle;

/// <summary>
/// An event of a map's opening animation. <see cref="param1"/> names the object that it changes. In the types with `Unit` in their names it
/// is the id of a card instead, and the event changes the towers of this card in its half of the map. <see cref="param2"/> depends on the
/// type. It is "True" or "False", or names a clip, a shader or a material. For <see cref="enumClipType.ActiveObjs"/> it names the object
/// that is shown instead of the first one.
/// </summary>
[Authored]
public sealed class KestrelClipData
{
    public enumClipType type;
    public string param1 = "";
    public string param2 = "";

    /// <summary>
    /// Each half of the map has its own opening. If this is "True", the event is only executed in the opening of the player's half.
    /// </summary>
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
    /// Whether the event waits until the opening begins. Events do so if they show something, play a clip, or start or stop a sound. The
    /// others hide or replace something, or change a shader or material. They can be executed before, so that the first picture of the
    /// opening is right.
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
