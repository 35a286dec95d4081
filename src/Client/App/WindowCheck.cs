using System.Collections;
using System.Globalization;

namespace RuneClash.App;

/// <summary>
/// Shows at a glance whether drawing and input work on a computer. Red must be at the left, green at the right and yellow in front of blue.
/// Each touch is logged.
/// </summary>
public sealed class WindowCheck : Component
{
    private string told = "";
    private (int Width, int Height) size;

    [Demo]
    public static void Window()
    {
        SceneCamera camera = Engine.New("camera").Add<SceneCamera>();
        camera.FieldOfView = 60;
        camera.ClearColor = Color.Black;
        camera.Transform.Position = new Vec3(0, 0, -10);
        AddCard("red", new Vec3(-6, 0, 0), 4, new Color(1, 0, 0));
        AddCard("green", new Vec3(6, 0, 0), 4, new Color(0, 1, 0));
        // The near card is created first, so only its position can bring it to the front.
        AddCard("yellow", new Vec3(0, 0, -1), 2, new Color(1, 1, 0));
        AddCard("blue", new Vec3(0, 0, 1), 5, new Color(0, 0, 1));
        AddMonitor(camera);
        camera.Obj.Add<WindowCheck>();
    }

    /// <summary>
    /// Shows what a second camera sees, both on a card in the scene and in the interface at the lower right. White must be above pink.
    /// </summary>
    private static void AddMonitor(SceneCamera main)
    {
        const int hidden = 7;
        main.Layers &= ~(1 << hidden);
        SceneCamera second = Engine.New("second camera").Add<SceneCamera>();
        second.Order = -1;
        second.Layers = 1 << hidden;
        second.Target = Texture.NewTarget(64, 64, depth: true);
        second.Transform.Position = new Vec3(0, 0, -10);
        AddCard("white", new Vec3(0, 6, 0), 12, Color.White).Obj.Layer = hidden;
        AddCard("pink", new Vec3(0, -6, 0), 12, new Color(1, 0, 1)).Obj.Layer = hidden;
        AddCard("monitor", new Vec3(0, -4.2f, 0), 2, Color.White).SharedMaterials[0].MainTexture = second.Target;
        UITexture picture = Engine.New("picture", UiRoot.NewStage()).Add<UITexture>();
        picture.Transform.LocalPosition = new Vec3(700, -350, 0);
        picture.mainTexture = second.Target;
    }

    protected override IEnumerator? HookFirstRun()
    {
        Log.Info("ready");
        return null;
    }

    protected override void HookFrame()
    {
        string at = string.Create(CultureInfo.InvariantCulture, $"{Pointer.Position.X:0}, {Pointer.Position.Y:0}");
        if (at != told && Pointer.IsDown)
            Log.Info($"moved to {told = at}");
        if ((Display.Width, Display.Height) != size)
        {
            size = (Display.Width, Display.Height);
            Log.Info($"size {size.Width} × {size.Height}");
        }
        if (Pointer.WentDown)
            Log.Info($"pressed at {at}");
        if (Pointer.WentUp)
            Log.Info($"released at {at}");
    }

    private static MeshView AddCard(string name, Vec3 at, float side, Color color)
    {
        MeshView view = Engine.New(name).Add<MeshView>();
        view.Transform.Position = at;
        view.Mesh = Mesh.NewQuad(name, side, side);
        view.SharedMaterials.Add(new Material(Shader.Find("Unlit/Transparent Colored")) { Color = color });
        return view;
    }
}
