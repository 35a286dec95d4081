namespace RuneClash.Battle;

/// <summary>
/// Contains the limits for the camera's movement along the board, <see cref="boundZ1"/> and <see cref="boundZ2"/>. The camera doesn't
/// follow drags, so <see cref="inputX"/>, <see cref="Init"/> and <see cref="OnUpdate"/> have no effect.
/// </summary>
public sealed class GameCameraMover : Component
{
    private static GameCameraMover? instance;

    public float sensitivity = 0.01f;
    public float boundZ1 = -5;
    public float boundZ2 = 5;

    /// <summary>null outside a battle.</summary>
    public static GameCameraMover? Instance => instance.OrNone();

    public float inputX { get; set; }

    /// <summary>While true, <see cref="inputX"/> doesn't change, and a touch on the board doesn't show the buttons of a replay.</summary>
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
