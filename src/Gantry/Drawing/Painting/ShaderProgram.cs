using System;
using System.Collections.Generic;
using System.IO;
using System.Text;
using Gantry.Device;

namespace Gantry.Drawing;

/// <summary>A program made from the texts in Drawing/Shaders. One that does not compile is reported, and bright pink stands in for it.</summary>
internal sealed class ShaderProgram
{
    private const string StandIn = "out vec4 picture; void main() { picture = vec4(1.0, 0.0, 0.8, 1.0); }";

    private readonly IGraphicsDevice device;
    private readonly int id;
    private readonly Dictionary<string, int> places = [];

    /// <param name="vertex">File name, as for <paramref name="fragment"/>.</param>
    public ShaderProgram(IGraphicsDevice device, string vertex, string fragment)
    {
        this.device = device;
        string first = Text(vertex), second = Text(fragment);
        id = device.MakeProgram(first, second, out string reason);
        if (id != 0) return;
        Log.Error($"shader {vertex} + {fragment}: {reason}");
        id = device.MakeProgram(first, Head + StandIn, out _);
    }

    private const string Head = "#version 330\n";

    public void Use() => device.UseProgram(id);

    /// <summary>Where a value lives. The device is asked once; what is set for every figure is better kept in a field.</summary>
    public int this[string value] => places.TryGetValue(value, out int place) ? place : places[value] = device.PlaceOf(id, value);

    private static string Text(string file)
    {
        var text = new StringBuilder(Head);
        Append(text, file);
        return text.ToString();
    }

    /// <summary>A line "#include name" stands for the file name.glsl.</summary>
    private static void Append(StringBuilder text, string file)
    {
        using var stream = typeof(ShaderProgram).Assembly.GetManifestResourceStream($"Shaders/{file}");
        if (stream == null)
        {
            Log.Error($"shader {file}: there is no such file");
            return;
        }
        using var lines = new StreamReader(stream);
        while (lines.ReadLine() is { } line)
        {
            if (line.StartsWith("#include ", StringComparison.Ordinal)) Append(text, line[9..].Trim() + ".glsl");
            else text.Append(line).Append('\n');
        }
    }
}
