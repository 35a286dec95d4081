namespace Velmora.Utilities;

/// <summary>
/// Base of a component that is reached through <see cref="Instance"/>. The first enabled one that is created registers itself there, and
/// later ones are ignored while it exists. Reading <see cref="Instance"/> never creates one.
/// </summary>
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
