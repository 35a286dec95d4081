using System;
using Gantry;

namespace Trellis;

public enum AnchorMode { OnEnable, EachFrame, ByHand }

/// <summary>One edge tied to a place between the two opposite edges of its target.</summary>
[Authored]
public sealed class AnchorEdge
{
    /// <summary>A rectangle or a plain object; none = the screen.</summary>
    public SceneObject? target;

    /// <summary>0 = the target's left or bottom edge, 1 = its right or top edge.</summary>
    public float relative;

    /// <summary>Units added.</summary>
    public float absolute;
}

public abstract partial class UiRect
{
    /// <summary>none = this edge is free.</summary>
    public AnchorEdge? leftAnchor, rightAnchor, bottomAnchor, topAnchor;

    public AnchorMode anchorMode;

    public bool hasAnchors => leftAnchor is not null || rightAnchor is not null || bottomAnchor is not null || topAnchor is not null;

    public virtual float left_Anchor_relative => leftAnchor?.relative ?? 0;

    public virtual float right_Anchor_relative => rightAnchor?.relative ?? 0;

    public virtual float bottom_Anchor_relative => bottomAnchor?.relative ?? 0;

    public virtual float top_Anchor_relative => topAnchor?.relative ?? 0;

    /// <summary>Lays out now.</summary>
    public void UpdateAnchors() => throw new NotImplementedException();

    /// <summary>Looks the targets up again.</summary>
    public void FindAnchors() => throw new NotImplementedException();
}
