namespace K.Template;

/// <summary>One shared object, made when first asked for. No lock: the first access belongs to the main thread.</summary>
public class Singleton<T>
    where T : class, new()
{
    private static T? instance;

    public static T Instance => instance ??= new T();
}
