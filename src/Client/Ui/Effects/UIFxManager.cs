using K.Template;

namespace RuneClash.Ui;

/// <summary>Creates and updates effects in front of widgets or behind them. A change of the scene removes all of them.</summary>
[Order(late: 20)]
public sealed class UIFxManager : SingletonInstance<UIFxManager>
{
    private readonly List<GUIFxComponent> all = [];

    /// <summary>
    /// Creates a copy of an effect and plays it. Returns null if the template has no <see cref="FX"/>, or if template or widget are
    /// missing.
    /// </summary>
    public FX? AddFx(SceneObject? template, in UIFxPlacing placing)
    {
        if (!template.IsAlive())
        {
            Debug.LogWarning("[FxManager]fxPrefab is null");
            return null;
        }
        if (!placing.Widget.IsAlive())
        {
            Debug.LogWarning("[FxManager]target Widget is null");
            return null;
        }
        SceneObject copy = Engine.Copy(template, Transform);
        if (copy.Get<FX>() is not { } fx)
        {
            Debug.LogWarning($"[FxManager]not found fx component = {copy.Name}");
            Engine.DestroyNow(copy);
            return null;
        }
        copy.SetLayerDeep(placing.Widget.Obj.Layer);
        copy.Transform.LocalRotation = Quat.Identity;
        copy.Transform.LocalScale = Vec3.One;
        copy.Transform.Position = (placing.Target.OrNone() ?? placing.Widget.Transform).Position + placing.Offset;
        all.Add(new(fx, placing));
        fx.Play(null);
        return fx;
    }

    public void RemoveFx(FX? fx)
    {
        int index = fx == null ? -1 : all.FindIndex(kept => kept.Fx == fx);
        if (index < 0)
            return;
        if (fx.IsAlive())
            fx.Stop();
        all[index].Dispose();
        all.RemoveAt(index);
    }

    public void ClearFx()
    {
        foreach (GUIFxComponent kept in all)
            kept.Dispose();
        all.Clear();
    }

    protected override void HookCreated()
    {
        base.HookCreated();
        Obj.Layer = Layers.Find("UI");
    }

    protected override void HookLate()
    {
        for (int i = all.Count - 1; i >= 0; i--)
        {
            if (all[i].Update())
                continue;
            all[i].Dispose();
            all.RemoveAt(i);
        }
    }
}
