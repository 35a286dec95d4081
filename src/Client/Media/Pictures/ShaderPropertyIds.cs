/*
 * Turns the names of shader properties into integer ids once, when the class is initialised, so
 * that code which sets material values can share the ids instead of repeating the strings.
 */
namespace RuneClash.Media;

public static class ShaderPropertyIds
{
    /// <summary>
    /// The ids come from a call at run time, so the fields are readonly and not const. The compiler
    /// can't check the strings, which have to match the names declared in the shaders exactly.
    /// </summary>
    public static readonly int MainTex = Material.PropertyId("_MainTex");
    public static readonly int MainColor = Material.PropertyId("_MainColor");
    public static readonly int Color = Material.PropertyId("_Color");
    /// <summary>
    /// The field name differs from the property name here, as it does for several others, so search
    /// the shaders for the string.
    /// </summary>
    public static readonly int EmissiveColor = Material.PropertyId("_EmisColor");
    public static readonly int Base_RGB_Bright = Material.PropertyId("_BaseRGBBright");
    public static readonly int RimColor = Material.PropertyId("_RimColor");
    public static readonly int RimPower = Material.PropertyId("_RimPower");
    public static readonly int Cutout_Amount = Material.PropertyId("_Cutout");
    public static readonly int DiffuseRampIntensity = Material.PropertyId("_DiffuseRampIntensity");
    public static readonly int AlphaTex = Material.PropertyId("_AlphaTex");
    public static readonly int MaskTex = Material.PropertyId("_MaskTex");
    public static readonly int RampTex = Material.PropertyId("_RampTex");
    public static readonly int TeamMaskColor = Material.PropertyId("_TeamMaskColor");
    public static readonly int GlobalOutlineColor = Material.PropertyId("_GlobalOutlineColor");
    public static readonly int GlobalOutlineWidth = Material.PropertyId("_GlobalOutlineWidth");
    public static readonly int distortion_renderTexture = Material.PropertyId("_RenderTexture");
    public static readonly int distortion_UVOffset = Material.PropertyId("_UVOffset");
    public static readonly int distortion_NormalTexture = Material.PropertyId("_NormalTexture");
    public static readonly int GrayColor = Material.PropertyId("_GrayColor");
}
