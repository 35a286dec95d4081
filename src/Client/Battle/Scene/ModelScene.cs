using System;
using System.Linq;
using Gantry;

namespace RuneClash.Battle;

/// <summary>One figure on a bare stage: it turns, and plays each of its clips in turn.</summary>
public sealed class ModelScene : Component
{
    private const float TurnsPerSecond = 0.1f, LeastShown = 1.5f;

    private ClipPlayer? player;
    private float shown;
    private int clip = -1;

    public static bool Show(string name)
    {
        SceneObject? figure = FieldScene.Place("models/" + name, Vec3.Zero, 206, 1, Side.Own);
        if (figure == null)
            return false;
        float height = figure.Named("top_node")?.Transform.LocalPosition.Y ?? 2;
        SceneCamera camera = FieldCamera.Add(new Vec3(0, height * 0.45f, 0), 20, height * 2.9f + 2, 0, 24);
        FieldScene.AddFloor(Color.From255(184, 161, 132));
        figure.Add<ModelScene>();
        return true;
    }

    protected override void HookCreated() => player = Obj.Get<ClipPlayer>();

    protected override void HookFrame()
    {
        Transform.LocalEuler += new Vec3(0, 360 * TurnsPerSecond * Clock.Delta, 0);
        if (player is not { States.Count: > 0 })
            return;
        shown -= Clock.Delta;
        if (shown > 0)
            return;
        clip = (clip + 1) % player.States.Count;
        ClipState next = player.States[clip];
        next.Time = 0;
        player.CrossFade(next.Name, 0.1f);
        shown = MathF.Max(LeastShown, next.Length * (next.Wrap == WrapMode.Loop ? 2 : 1));
        Log.Info($"{Obj.Name}: {next.Name}");
    }
}
