namespace K.Template;

/// <summary>One for each scene: found or made at the first access, gone with its scene.</summary>
public abstract class SingletonInstance<T> : Component
    where T : SingletonInstance<T>, new()
{
    private static T? instance;

    public static bool wasCreated { get; private set; }

    public static T Instance
    {
        get
        {
            if (!wasCreated || !instance.IsAlive())
            {
                instance = instance.OrNone() ?? Engine.Find<T>() ?? Engine.New(typeof(T).FullName!).Add<T>();
                wasCreated = true;
            }
            return instance;
        }
    }

    protected override void HookCreated()
    {
        instance = (T)this;
        wasCreated = true;
    }

    protected override void HookDestroyed()
    {
        instance = null;
        wasCreated = false;
    }
}
