namespace K.Template;

/// <summary>
/// One shared object, which is created at the first access. That access has to happen on the main thread, because there is no lock.
/// </summary>
public class Singleton<T>
    where T : class, new()
{
    private static T? instance;

    public static T Instance => instance ??= new T();
}
