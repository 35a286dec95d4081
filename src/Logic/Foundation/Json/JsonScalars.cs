/*
 * Reads and writes the single values: strings, booleans, fractions and whole numbers. Each
 * `TryRead` checks the token type first and skips a value that doesn't fit, so the caller can keep
 * its own value or a default. Results are boxed as exactly the type of the field, because they are
 * set by reflection.
 */
using System;
using System.Globalization;
using System.Text.Json;

namespace K.Logic;

internal sealed class JsonText : JsonShape
{
    public override bool TryRead(ref Utf8JsonReader reader, object? existing, out object? value)
    {
        if (reader.TokenType != JsonTokenType.String)
            return Skip(ref reader, out value);
        value = reader.GetString();
        return true;
    }

    public override void Write(Utf8JsonWriter writer, object value) => writer.WriteStringValue((string)value);
}

internal sealed class JsonFlag : JsonShape
{
    /// <summary>
    /// Boxed once, so that reading a flag doesn't allocate.
    /// </summary>
    private static readonly object True = true;
    private static readonly object False = false;

    public override bool TryRead(ref Utf8JsonReader reader, object? existing, out object? value)
    {
        if (reader.TokenType is not (JsonTokenType.True or JsonTokenType.False))
            return Skip(ref reader, out value);
        value = reader.TokenType == JsonTokenType.True ? True : False;
        return true;
    }

    public override void Write(Utf8JsonWriter writer, object value) => writer.WriteBooleanValue((bool)value);
}

/// <summary>A float or double. JSON has no numbers for NaN and infinity, so these are stored as strings.</summary>
internal sealed class JsonFraction(bool single) : JsonShape
{
    public override bool TryRead(ref Utf8JsonReader reader, object? existing, out object? value)
    {
        double number;
        if (reader.TokenType == JsonTokenType.Number)
        {
            // Parses the text directly as a float, because a detour through double could round
            // twice.
            if (single && reader.TryGetSingle(out float exact))
            {
                value = exact;
                return true;
            }
            number = reader.GetDouble();
        }
        else if (reader.TokenType == JsonTokenType.String && reader.ValueTextEquals("NaN"))
        {
            number = double.NaN;
        }
        else if (reader.TokenType == JsonTokenType.String && reader.ValueTextEquals("Infinity"))
        {
            number = double.PositiveInfinity;
        }
        else if (reader.TokenType == JsonTokenType.String && reader.ValueTextEquals("-Infinity"))
        {
            number = double.NegativeInfinity;
        }
        else
        {
            return Skip(ref reader, out value);
        }
        // Without the cast to object, both branches would become double, and a float field doesn't
        // accept a boxed double.
        value = single ? (object)(float)number : number;
        return true;
    }

    public override void Write(Utf8JsonWriter writer, object value)
    {
        double number = single ? (float)value : (double)value;
        // The writer throws an exception for numbers that aren't finite. Floats are written as
        // floats below, since 0.1f as a double would appear as 0.10000000149011612.
        if (!double.IsFinite(number))
            writer.WriteStringValue(
                double.IsNaN(number) ? "NaN"
                : number > 0 ? "Infinity"
                : "-Infinity"
            );
        else if (single)
            writer.WriteNumberValue((float)value);
        else
            writer.WriteNumberValue(number);
    }
}

/// <summary>Whole numbers of all sizes. Enums are stored as their number.</summary>
internal sealed class JsonInteger(Type type) : JsonShape
{
    /// <summary>
    /// Slightly below the largest long, about 9.223e18, so that the cast from double can't
    /// overflow.
    /// </summary>
    private const double NearlyLargestLong = 9.2e18;

    /// <summary>
    /// For an enum this is the code of its underlying type.
    /// </summary>
    private readonly TypeCode width = Type.GetTypeCode(type);

    public override bool TryRead(ref Utf8JsonReader reader, object? existing, out object? value)
    {
        value = null;
        if (reader.TokenType != JsonTokenType.Number)
            return Skip(ref reader, out value);
        // Fails for fractions, for notations such as 1.0, and for numbers outside the range of
        // long.
        if (!reader.TryGetInt64(out long number))
        {
            // Only an unsigned 64-bit type can hold numbers above the largest long.
            if (width == TypeCode.UInt64 && reader.TryGetUInt64(out ulong large))
            {
                value = type.IsEnum ? Enum.ToObject(type, large) : large;
                return true;
            }
            // Some programs write a whole number as 1.0.
            double written = reader.GetDouble();
            // 2.0 is accepted as 2, while 1.5 and 1e19 are rejected.
            if (written != Math.Floor(written) || Math.Abs(written) >= NearlyLargestLong)
                return false;
            number = (long)written;
        }
        value = Narrow(number);
        return value is not null;
    }

    public override void Write(Utf8JsonWriter writer, object value)
    {
        // `Convert.ToInt64` would throw an exception for values above the largest long. A char is
        // stored as its code, for example 'A' as 65.
        if (width == TypeCode.UInt64)
            writer.WriteNumberValue(Convert.ToUInt64(value));
        else
            writer.WriteNumberValue(width == TypeCode.Char ? (char)value : Convert.ToInt64(value));
    }

    /// <summary>
    /// Converts to the width of the type, or returns null if the number is out of range. For
    /// example, 300 doesn't fit a byte, so `TryRead` returns false.
    /// </summary>
    private object? Narrow(long number)
    {
        object fitting;
        // A shortcut for the int case. 3000000000 changes in the cast, so it goes on to the
        // conversion below, which overflows.
        if (width == TypeCode.Int32 && (int)number == number)
        {
            fitting = (int)number;
        }
        else if (width == TypeCode.Int64)
        {
            fitting = number;
        }
        else
        {
            try
            {
                fitting = Convert.ChangeType(number, width, CultureInfo.InvariantCulture);
            }
            catch (OverflowException)
            {
                return null;
            }
        }
        // `Enum.ToObject` also accepts numbers without a named member, so these are kept.
        return type.IsEnum ? Enum.ToObject(type, fitting) : fitting;
    }
}
