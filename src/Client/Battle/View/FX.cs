using System;
using Gantry;
using K.Logic;
using Trellis;

namespace RuneClash.Battle;

public enum FxScaleType { None = 0, ScaleByRatio = 1, ScaleByWidgetRatio = 2 }

/// <summary>The component on the root of every effect: plays and stops it, sizes it, and hands it back to the pool when its time is over.</summary>
public sealed class FX : Component
{
    public bool playOnEnable = true;

    /// <summary>Seconds; 0 = no limit.</summary>
    public float lifeTime;

    public Vec2 standardWidgetSize;
    public FxScaleType scaleType;
    public bool ScaleByRatio;
    public float uiFx_Scale = 1;

    public UIWidget? TargetWidget { get; set; }

    /// <summary>Given by whoever plays the effect.</summary>
    public string Name { get; set; } = "";

    public bool isUsedPool { get; set; }

    public bool IsPlaying { get; private set; }

    public Transform CachedTM => Transform;

    public void Init(float speed, float toScaleX, float toScaleY, float toScaleZ, Action? onRecycle)
    {
    }

    public void Play(Unit? unit) => IsPlaying = true;

    public void Stop() => IsPlaying = false;

    public void Recycle() => GameObjectPool.Return(Obj);

    public void CheckToScale()
    {
    }

    public void ResetPrevScale()
    {
    }

    public void SetToScale(float x, float y, float z) => Transform.LocalScale = new Vec3(x, y, z);

    public void SetToSpeed(float speed)
    {
    }
}
