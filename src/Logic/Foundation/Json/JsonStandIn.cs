/*
 * Wraps the shape of the stored type: writing converts the value first, and reading converts it
 * back afterwards.
 */
using System;
using System.Text.Json;

namespace K.Logic;

/// <summary>Stores a type as another one, see <see cref="JsonFields.StoreAs"/>.</summary>
internal sealed class JsonStandIn<T, TStored>(Func<T, TStored> store, Func<TStored, T> restore) : JsonShape
    where T : notnull
    where TStored : notnull
{
    /// <summary>
    /// Looked up at once, so an unsuitable stored type fails when it is registered, not at the
    /// first record.
    /// </summary>
    private readonly JsonShape stored = Of(typeof(TStored)) ?? throw new ArgumentException($"{typeof(TStored).Name} has no JSON form.");

    public override bool TryRead(ref Utf8JsonReader reader, object? existing, out object? value)
    {
        // The existing value is not passed on, because it is a `T` and the inner shape would fill
        // a `TStored`.
        if (!stored.TryRead(ref reader, null, out object? plain))
        {
            value = null;
            return false;
        }
        value = restore((TStored)plain!);
        return true;
    }

    public override void Write(Utf8JsonWriter writer, object value) => stored.Write(writer, store((T)value));
}
