/*
 * Builds a material from a JSON object: the shader is found first, because it decides which
 * properties are allowed, then each other member is stored by the kind of its value.
 */
using System.IO;

namespace Gantry.Drawing;

/// <summary>
/// Reads materials from JSON, for example <c>{ "shader": "Effect", "queue": 3000, "_MainColor": "80c0ffb0", "_MainTex": "@ui/ice" }</c>.
/// </summary>
internal static class MaterialReader
{
    public static Material Read(string name, byte[] file)
    {
        DocNode text = DocNode.Parse(file);
        string shader = text["shader"]?.Text ?? "Effect";
        Material material = new(Shader.Find(shader) ?? throw new InvalidDataException($"there is no shader \"{shader}\"")) { Name = name };
        foreach ((string? key, DocNode? value) in text.Members)
        {
            if (key == "shader")
                continue;
            if (key == "queue")
            {
                material.RenderQueue = (int)DocValues.Number(value);
                continue;
            }
            int property = Material.PropertyId(key);
            // The Set methods skip unknown properties silently, so a misspelt key has to be caught
            // here.
            if (!material.Has(property))
                throw new InvalidDataException($"line {value.Line}: the shader \"{shader}\" has no property \"{key}\"");
            // The kind of the value picks the setter: a number fills a float, a list a vector,
            // text after an @ names a texture, and other text is a colour.
            if (value.IsNumber)
                material.SetFloat(property, DocValues.Number(value));
            else if (value.IsList)
                material.SetVector(property, DocValues.Numbers(value, default, 4));
            else if (value.Text.StartsWith('@'))
                material.SetTexture(property, Assets.LoadOrStandIn<Texture>(value.Text[1..]));
            else
                material.SetColor(property, (Color)DocValues.Plain(value, typeof(Color)));
        }
        return material;
    }
}
