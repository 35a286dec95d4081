namespace K.Template;

/// <summary>One shared object, which is created at the first access. There is no lock, so only one thread may run then.</summary>
public class Singleton<T>
    where T : class, new()
{
    private static T? instance;

    public static T Instance => instance ??= new T();
}
