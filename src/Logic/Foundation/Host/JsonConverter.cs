namespace K.Logic;

/// <summary>Turns records into JSON and back by their public fields.</summary>
public abstract class JsonConverter
{
    public abstract string ToJson(object obj);

    /// <summary>Keys without a field are passed over, fields without a key keep what the constructor set. Unreadable text gives none.</summary>
    public abstract T? FromJson<T>(string json);
}
