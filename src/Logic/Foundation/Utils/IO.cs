namespace K.Utils;

public static class IO
{
    public static string Application_DataPath = "";
}
