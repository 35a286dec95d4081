namespace K.Utils;

public static class IO
{
    /// <summary>The folder of the packed content, from <see cref="K.Logic.LogicMain.Initialize"/>. Nothing reads this field.</summary>
    public static string Application_DataPath = "";
}
