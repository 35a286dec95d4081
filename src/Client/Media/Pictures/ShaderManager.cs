/*
 * Keeps one field for each shader, filled when its property is first read. The two GetShader
 * methods choose among these properties by the quality last given to SetQuality, so a shader of
 * the other quality isn't searched for on their account.
 */
using K.Template;

namespace RuneClash.Media;

/// <summary>Loads each shader at its first use, and selects the shaders of the units for the player's quality setting.</summary>
public sealed class ShaderManager : Singleton<ShaderManager>
{
    private enumQuality shaderQuality = enumQuality.High;
    private Shader? character_shader;
    private Shader? character_alphaShader;
    private Shader? character_outline;
    private Shader? character_outline_alphaShader;
    private Shader? character_shader_low;
    private Shader? character_alphaShader_low;
    private Shader? unlit_Transparent_Colored;

    /// <summary>
    /// If the search finds nothing, the field stays null and the next read searches again. The
    /// properties below work the same way.
    /// </summary>
    public Shader? Character_Shader => character_shader ??= Shader.Find("QRX_cha/TA_ReflSpecSkinRampMask");

    public Shader? Character_AlphaShader => character_alphaShader ??= Shader.Find("QRX_cha/TA_ReflSpecSkinRampMask_Transp");

    public Shader? Character_OutLine => character_outline ??= Shader.Find("QRX_cha/TA_ReflSpecSkinRampMask_OutLine");

    public Shader? Character_AlphaShader_OutLine =>
        character_outline_alphaShader ??= Shader.Find("QRX_cha/TA_ReflSpecSkinRampMask_Transp_Outline");

    public Shader? Character_Shader_low => character_shader_low ??= Shader.Find("QRX_cha/m_char_low");

    public Shader? Character_AlphaShader_low => character_alphaShader_low ??= Shader.Find("QRX_cha/m_char_alpha_low");

    public Shader? Unlit_Transparent_Colored => unlit_Transparent_Colored ??= Shader.Find("Unlit/Transparent Colored");

    /// <summary>
    /// Affects only later calls of the GetShader methods; materials that already have a shader
    /// aren't touched here.
    /// </summary>
    public void SetQuality(enumQuality quality) => shaderQuality = quality;

    /// <summary>
    /// Any quality except Low gets the outline shader, which also applies before SetQuality is
    /// called.
    /// </summary>
    public Shader? GetShader_Unit() => shaderQuality == enumQuality.Low ? Character_Shader_low : Character_OutLine;

    public Shader? GetShader_Unit_Alpha() => shaderQuality == enumQuality.Low ? Character_AlphaShader_low : Character_AlphaShader_OutLine;
}
