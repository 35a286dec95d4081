namespace K.Template;

/// <summary>
/// One shared object, which is created at the first access. There is no lock, so two threads must not make the first access at the same
/// time.
/// </summary>
public class Singleton<T>
    where T : class, new()
{
    private static T? instance;

    public static T Instance => instance ??= new T();
}
