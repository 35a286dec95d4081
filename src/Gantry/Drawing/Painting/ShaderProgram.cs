using System.IO;
using System.Text;
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>
/// A shader program from the files in Drawing/Shaders. If it does not compile, an error is logged, and a program that draws in bright pink
/// takes its place.
/// </summary>
internal sealed class ShaderProgram
{
    private const string Head = "#version 330\n";

    /// <summary>
    /// Replaces a vertex shader that does not compile. Works whether <c>parts</c> and <c>toPicture</c> are set or not. Uniforms that are
    /// not set are 0.
    /// </summary>
    private const string StandInVertex =
        Head
        + """
            layout(location = 0) in vec3 cornerPlace;
            uniform vec4 parts[3];
            uniform mat4 toPicture;
            void main() {
                vec4 p = vec4(cornerPlace, 1.0);
                if (parts[0] != vec4(0.0)) p.xyz = vec3(dot(parts[0], p), dot(parts[1], p), dot(parts[2], p));
                gl_Position = toPicture != mat4(0.0) ? toPicture * p : p;
            }
            """;

    private const string StandInFragment = Head + "out vec4 picture; void main() { picture = vec4(1.0, 0.0, 0.8, 1.0); }";

    private readonly IGraphicsDevice device;
    private readonly int id;
    private readonly Dictionary<string, int> places = [];

    /// <param name="vertex">Name of a file in Drawing/Shaders, as is <paramref name="fragment"/>.</param>
    /// <param name="variant">Preprocessor symbols that both shaders are compiled with.</param>
    public ShaderProgram(IGraphicsDevice device, string vertex, string fragment, params string[] variant)
    {
        this.device = device;
        string first = Text(vertex, variant);
        id = device.MakeProgram(first, Text(fragment, variant), out string reason);
        if (id != 0)
            return;
        Log.Error($"shader {vertex} + {fragment}: {reason}");
        id = device.MakeProgram(first, StandInFragment, out _);
        if (id == 0)
            id = device.MakeProgram(StandInVertex, StandInFragment, out _);
    }

    public void Use() => device.UseProgram(id);

    /// <summary>
    /// The location of a uniform. The device is asked for it only once. Keep the location in a field if the value is set for every figure.
    /// </summary>
    public int this[string value] => places.TryGetValue(value, out int place) ? place : places[value] = device.PlaceOf(id, value);

    private static string Text(string file, string[] variant)
    {
        StringBuilder text = new(Head);
        foreach (string word in variant)
            text.Append("#define ").Append(word).Append('\n');
        Append(text, file);
        return text.ToString();
    }

    /// <summary>
    /// Adds the text of a file. A line "#include name" is replaced by the file name.glsl. The "#line" directives make error messages name
    /// the right line.
    /// </summary>
    private static void Append(StringBuilder text, string file)
    {
        text.Append("#line 1\n");
        using Stream? stream = typeof(ShaderProgram).Assembly.GetManifestResourceStream($"Shaders/{file}");
        if (stream == null)
        {
            text.Append($"#error there is no file {file}\n");
            return;
        }
        using StreamReader lines = new(stream);
        for (int next = 2; lines.ReadLine() is { } line; next++)
        {
            if (line.StartsWith("#include ", StringComparison.Ordinal))
            {
                Append(text, line[9..].Trim() + ".glsl");
                text.Append($"#line {next}\n");
            }
            else
                text.Append(line).Append('\n');
        }
    }
}
