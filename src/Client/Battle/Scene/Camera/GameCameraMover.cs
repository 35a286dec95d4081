namespace RuneClash.Battle;

/// <summary>How far the battle camera may go along the field, and whether it may be dragged.</summary>
public sealed class GameCameraMover : Component
{
    private static GameCameraMover? instance;

    public float sensitivity = 0.01f;
    public float boundZ1 = -5;
    public float boundZ2 = 5;

    /// <summary>None outside a battle.</summary>
    public static GameCameraMover? Instance => instance.OrNone();

    /// <summary>What was dragged so far.</summary>
    public float inputX { get; set; }

    /// <summary>Drags count for nothing.</summary>
    public bool isDragLock { get; set; }

    public void Init() { }

    public void OnUpdate() { }

    public void OnDragCamera(Vec2 delta) => OnDragCamera(delta.X);

    public void OnDragCamera(float deltaX)
    {
        if (!isDragLock)
            inputX += deltaX * sensitivity;
    }

    protected override void HookCreated() => instance = this;

    protected override void HookDestroyed()
    {
        if (instance == this)
            instance = null;
    }
}
