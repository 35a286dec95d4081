namespace Gantry;

/// <summary>Runs an action. An exception in it is logged, and the caller goes on.</summary>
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
