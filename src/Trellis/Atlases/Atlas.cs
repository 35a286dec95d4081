using System;
using System.Collections.Generic;
using Gantry;

namespace Trellis;

/// <summary>One picture of an atlas.</summary>
[Authored]
public sealed class AtlasSprite
{
    public string name = "";

    /// <summary>x, y from the top left, width, height in pixels of the page.</summary>
    public Vec4 rect;

    /// <summary>Left, top, right, bottom in units: what a sliced sprite keeps.</summary>
    public Vec4 border;
}

/// <summary>Many pictures on one page. It stands on an object of its own name and is loaded by path.</summary>
public class Atlas : Component
{
    public Texture? texture;

    /// <summary>Pixels of the page for a layout unit.</summary>
    public float density = 2;

    public List<AtlasSprite> sprites = [];

    /// <summary>Stands in for this one from now on, for all its users.</summary>
    public Atlas? replacement { get; set; }

    public Material spriteMaterial => throw new NotImplementedException();

    public bool Has(string sprite) => Find(sprite) is not null;

    public AtlasSprite? Find(string sprite) => throw new NotImplementedException();
}
