namespace K.Logic;

/// <summary>Converts records to JSON and back. Only public fields are stored.</summary>
public abstract class JsonConverter
{
    public abstract string ToJson(object obj);

    /// <summary>
    /// Ignores keys without a field. Fields without a key keep the value that the constructor has set. Returns null if the text can't be
    /// read.
    /// </summary>
    public abstract T? FromJson<T>(string json);
}
