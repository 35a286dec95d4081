/*
 * Looks up two UI shaders by name once and shares the results.
 */
namespace K.Utils;

public static class TextureUtil
{
    public static readonly Shader? ui_shader_Extenedui = Shader.Find("Extend/UI");
    public static readonly Shader? ui_shader_ExteneduiGray = Shader.Find("Extend/UI_RED_Gray");
}
