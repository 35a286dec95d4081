namespace RuneClash.Battle;

/// <summary>One event of a map's opening: what happens, and to whom.</summary>
[Authored]
public sealed class KestrelClipData
{
    public enumClipType type;
    public string param1 = "";
    public string param2 = "";

    /// <summary>"True": only on the side of the player who watches.</summary>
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

    /// <summary>What shows, moves or sounds waits for the opening itself; what hides or repaints already sets its first picture up.</summary>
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

/// <summary>Such an event at its place in the timeline.</summary>
[Authored]
public sealed class KestrelClipBase
{
    public double start;
    public KestrelClipData clipData = new();
}
