namespace RuneClash.Battle;

/// <summary>Demos that show a Herald in the interface.</summary>
internal static class HeraldDemo
{
    /// <summary>A camera of its own draws the figure above the background and below the windows.</summary>
    [Demo]
    public static void Herald()
    {
        DemoStage stage = new();
        stage.Transform.Find("table")!.Obj.SetActive(false);
        SceneObject room = stage.Picture("ui/pictures/bg_lobby", 800, 450, 1600, 900).Obj;
        SceneObject pedestal = stage.Sprite("pedestal", 800, 740, 420, 150).Obj;
        room.Layer = pedestal.Layer = Layers.Find("2D UI");
        Camera("background", 10, "2D UI");
        Camera("figures", 20, "MainLobby_Character").Transform.Position = new(0, 0, -2000);

        if (Stage.Place("models/maud-carillon", pedestal.Transform.Position + new Vec3(0, 30, 0), 180, 190, Side.Own) is { } figure)
        {
            figure.SetLayerDeep(Layers.Find("MainLobby_Character"));
            // turn it a little, as if seen from above
            figure.Transform.LocalRotation = Quat.CreateFromYawPitchRoll(0, -0.2f, 0) * figure.Transform.LocalRotation;
        }
        stage.Put("tip", "She stands behind this note.", 800, 800, 420, 70);
    }

    /// <summary>The panel appears, the Herald loses a part of his hit points, and a speech bubble opens.</summary>
    [Demo]
    public static void HeraldPanel()
    {
        DemoStage stage = new();
        GameHrContainor panel = stage.Put("demo/herald_panel", 800, 480).Get<GameHrContainor>()!;
        panel.OnInit(new UnitProperty { BUBBLE_THUMBNAIL = "face_1401" }, "Brask Emberlath");
        panel.backHP(1, true);
        panel.forgeHP(0.55f);
        panel.backHP(0.55f, false);
        panel.Show(true);
        panel.DialogShow("Who has left the window open?", 60);
    }

    private static SceneCamera Camera(string name, int order, string layer)
    {
        SceneCamera camera = Engine.New(name).Add<SceneCamera>();
        camera.Order = order;
        camera.Layers = Layers.Mask(layer);
        camera.Orthographic = true;
        camera.ClearsColor = false;
        camera.Size = 450;
        camera.Near = -4000;
        camera.Far = 4000;
        return camera;
    }
}
