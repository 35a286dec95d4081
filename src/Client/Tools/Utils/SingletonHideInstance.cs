/*
 * Gives each T its own static instance, which Instance obtains through Install, while the two
 * hooks keep the fields in step with the component's life.
 */
namespace K.Template;

/// <summary>A component that exists only once. The first access finds or creates it. It survives changes of scene.</summary>
public abstract class SingletonHideInstance<T> : Component
    where T : SingletonHideInstance<T>, new()
{
    private static T? instance;

    public static bool wasCreated { get; private set; }

    public static T Instance
    {
        get
        {
            if (!wasCreated || !instance.IsAlive())
                Install();
            return instance!;
        }
    }

    public static void Install()
    {
        string name = $"{typeof(T).FullName} (Don't Destroy)";
        // A component that the engine already has is adopted before a new object is made.
        if (!instance.IsAlive())
            instance = Engine.Find<T>();
        if (instance.IsAlive())
            instance.Obj.Name = name;
        else
            instance = Engine.New(name).Add<T>();
        wasCreated = true;
    }

    protected override void HookCreated()
    {
        // Set before Install, which then finds a living instance and only renames its object
        // instead of searching or creating.
        instance = (T)this;
        Install();
        Engine.Keep(Obj);
    }

    protected override void HookDestroyed()
    {
        instance = null;
        wasCreated = false;
    }
}
