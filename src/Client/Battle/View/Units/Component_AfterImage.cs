using System.Collections;

namespace RuneClash.Battle;

/// <summary>
/// Copies the current pose of a figure at short intervals, and shows each copy for a moment. These times don't depend on the speed of the
/// game.
/// </summary>
public sealed class Component_AfterImage : Component
{
    public string colorName = "_TintColor";
    public Color characterColor = Color.White;

    /// <summary>Seconds between two copies.</summary>
    public float density = 0.01f;

    /// <summary>Greatest number of copies of each mesh. When all are visible, new ones have to wait.</summary>
    public int maxImageCount = 7;

    private readonly List<Ghost> imageList = [];
    private readonly List<MeshView> renderers = [];
    private float fadeTime;
    private Routine? capture;

    /// <param name="interval">Has no effect. <see cref="density"/> is the time between two copies.</param>
    public void Play(float duration, float interval, float fadeTime)
    {
        if (renderers.Count == 0)
            Obj.All(renderers);
        this.fadeTime = fadeTime;
        EndRoutine(capture);
        capture = RunRoutine(Capture(duration));
    }

    /// <summary>Makes no new copies. Those that are visible disappear at the end of their time.</summary>
    public void Stop() => EndRoutine(capture);

    protected override void HookLate()
    {
        foreach (Ghost ghost in imageList)
            if (ghost.View.Enabled && Clock.UnscaledNow > ghost.Until)
                ghost.View.Enabled = false;
    }

    protected override void HookDisabled()
    {
        foreach (Ghost ghost in imageList)
            Engine.Destroy(ghost.View.Obj);
        imageList.Clear();
    }

    private IEnumerator Capture(float duration)
    {
        double start = Clock.UnscaledNow;
        float waited = density;
        while (true)
        {
            if (waited >= density)
            {
                CreateImage();
                waited = 0;
                if (Clock.UnscaledNow - start > duration)
                    break;
            }
            yield return null;
            waited += Clock.UnscaledDelta;
        }
    }

    private void CreateImage()
    {
        if (imageList.Count >= maxImageCount * renderers.Count && !imageList.Exists(static ghost => !ghost.View.Enabled))
            return;
        foreach (MeshView renderer in renderers)
        {
            if (!renderer.IsAlive())
                continue;
            Ghost? ghost = imageList.Find(static ghost => !ghost.View.Enabled);
            if (ghost == null)
            {
                ghost = new Ghost(Engine.New("after image").Add<MeshView>());
                imageList.Add(ghost);
            }
            ghost.Until = Clock.UnscaledNow + fadeTime;
            ghost.View.FreezePoseOf(renderer);
            ghost.View.CastsShadow = false;
            Material material = new(renderer.Materials[0]);
            material.Shader = ShaderManager.Instance.GetShader_Unit_Alpha() ?? renderer.Materials[0].Shader;
            material.SetColor(Material.PropertyId(colorName), characterColor);
            ghost.View.Materials = [material];
            ghost.View.Enabled = true;
        }
    }

    private sealed class Ghost(MeshView view)
    {
        public MeshView View { get; } = view;

        public double Until { get; set; }
    }
}
