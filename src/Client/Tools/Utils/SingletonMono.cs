namespace Orvick;

/// <summary>A component that exists only once. The first access creates it. It survives changes of scene.</summary>
public abstract class SingletonMono<T> : Component
    where T : SingletonMono<T>, new()
{
    private static T? mInstance;

    public static T Instance
    {
        get
        {
            if (!IsCreated())
                CreateSingleton();
            return mInstance!;
        }
        set
        {
            if (IsCreated())
                return;
            mInstance = value;
            Engine.Keep(value.Obj);
        }
    }

    public static new bool IsCreated() => mInstance.IsAlive();

    public static void CreateSingleton() => Instance = Engine.New(typeof(T).FullName!).Add<T>();

    public static void DestroySingleton()
    {
        if (IsCreated())
            Engine.Destroy(mInstance!.Obj);
    }

    /// <summary>Creates the instance if there is none yet.</summary>
    public static void Ensure() => _ = Instance;

    protected override void HookDestroyed() => mInstance = null;
}
