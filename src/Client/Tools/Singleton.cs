using System.Threading;
using Debug = RuneClash.App.Debug;

namespace Quillet.Helpers;

/// <summary>
/// A component that exists only once. The first access finds it or creates it. If it was created there, it survives changes of scene.
/// </summary>
public abstract class Singleton<T> : Component
    where T : Singleton<T>, new()
{
    private static readonly Lock _lock = new();
    private static T? instance;

    public static T Instance => instance.OrNone() ?? FindOrMake();

    protected override void HookDestroyed()
    {
        Debug.LogWarning($"[Singleton] Instance '{typeof(T).Name}' will be destroy");
        instance = null;
    }

    private static T FindOrMake()
    {
        lock (_lock)
        {
            List<T> found = Engine.FindAll<T>();
            if (found.Count > 1)
                Debug.LogError(
                    "[Singleton] Something went really wrong  - there should never be more than 1 singleton! Reopening the "
                        + "scene might fix it."
                );
            if (found.Count > 0)
            {
                instance = found[0];
                return instance;
            }
            instance = Engine.New("(singleton) " + typeof(T).Name).Add<T>();
            Engine.Keep(instance.Obj);
            return instance;
        }
    }
}
