namespace Velmora.Utilities;

/// <summary>A component that exists only once. The first one that is created registers itself. An access never creates it.</summary>
public abstract class SingletonForGameObject<T> : Component
    where T : SingletonForGameObject<T>
{
    public bool destroyOnLoad;

    private static T? instance;

    public static T? Instance => instance.OrNone();

    protected virtual void Initialize() { }

    protected virtual void Terminate() { }

    protected override void HookCreated()
    {
        if (!Enabled || instance.IsAlive())
            return;
        instance = (T)this;
        Initialize();
        if (!destroyOnLoad)
            Engine.Keep(Obj);
    }

    protected override void HookQuit()
    {
        if (instance == this)
            Terminate();
    }
}
