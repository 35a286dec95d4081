namespace K.Utils;

public static class IO
{
    /// <summary>
    /// The folder that the program passes to <see cref="K.Logic.LogicMain.Initialize"/>. The battle logic never reads it.
    /// </summary>
    public static string Application_DataPath = "";
}
