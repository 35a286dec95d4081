namespace Gantry;

/// <summary>Settings kept between runs. A key holds one whole number, real number or text; asked for as another kind it answers the default.</summary>
public static class Store
{
    public static int Get(string key, int otherwise) => otherwise;
    public static float Get(string key, float otherwise) => otherwise;
    public static string Get(string key, string otherwise) => otherwise;
    public static void Set(string key, int value) { }
    public static void Set(string key, float value) { }
    public static void Set(string key, string value) { }
    public static bool Has(string key) => false;
    public static void Delete(string key) { }
    public static void DeleteAll() { }
    public static void Save() { }
}
