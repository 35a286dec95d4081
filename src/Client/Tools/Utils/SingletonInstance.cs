namespace K.Template;

/// <summary>A component that exists once in a scene. The first access finds or creates it. It is destroyed with its scene.</summary>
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
