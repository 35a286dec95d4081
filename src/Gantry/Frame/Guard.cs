namespace Gantry;

/// <summary>A call that throws is logged and ends only itself.</summary>
internal static class Guard
{
    public static void Run(Action action, string where)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            Log.Exception(error, where);
        }
    }
}
