using System.Collections.Generic;
using Gantry;

namespace Trellis;

/// <summary>Faces in the order in which a character is looked for.</summary>
public sealed class UiFont : DataAsset
{
    public List<string> faces = [];

    /// <summary>Features of the letter shapes, such as "lnum".</summary>
    public string features = "";
}
