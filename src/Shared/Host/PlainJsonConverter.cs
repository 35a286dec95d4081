/*
 * Passes the battle logic's JSON conversions to JsonFields, which HomeSettings also uses for its
 * file.
 */
using K.Logic;

namespace RuneClash.Shared;

public sealed class PlainJsonConverter : JsonConverter
{
    public override string ToJson(object obj) => JsonFields.ToJson(obj);

    public override T? FromJson<T>(string json)
        where T : default => JsonFields.FromJson<T>(json);
}
