/*
 * Holds what a widget needs to stay over a battlefield point: its target, the two cameras and the
 * switches for when it is out of view. Initialize sets the target.
 */
using System;
using Gantry;

namespace RuneClash.Battle;

/// <summary>Keeps a widget over a point of the battlefield.</summary>
public class UIFollowTarget : Component
{
    public SceneObject? root;
    public Transform? target;
    public SceneCamera? gameCamera;
    public SceneCamera? uiCamera;
    public bool disableIfInvisible;
    public bool moveinsideIfInvisible;
    public float scalingFactor;
    public bool ApplyToChildWhenSetVisible = true;

    public Action? onVisibleChanged { get; set; }

    /// <summary>
    /// A later call replaces the target, so one widget can serve several transforms in turn.
    /// </summary>
    public void Initialize(Transform target, float height) => this.target = target;

    public void SetCamera()
    {
    }

    public void SetOffsetPosition(float x)
    {
    }

    public void SetVisible(bool isVisible)
    {
    }

    protected virtual void OnUpdate(bool isVisible)
    {
    }
}
