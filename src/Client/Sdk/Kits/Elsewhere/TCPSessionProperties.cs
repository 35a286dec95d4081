/*
 * Converts a property between its object form and the dictionary form used by TCPSession. Execute
 * calls toDictionary to send one, and OnExecuted reaches From, which picks the sealed record that
 * fits the two type numbers. The base record has a member for each kind of value, and the sealed
 * records fill those they don't use with empty values.
 */
using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>A property of the player that <see cref="TCPSession"/> stores: only a key, or a key with a value.</summary>
/// <param name="PropertyType">0 only a key, 1 with a value.</param>
/// <param name="ValueType">0 text, 1 int, 2 long, 3 flag.</param>
public record TCPSessionProperty(
    string? Key,
    string? StringValueProperty,
    int IntValueProperty,
    long LongValueProperty,
    bool BoolValueProperty,
    int PropertyType,
    int ValueType
)
{
    /// <summary>
    /// Fills the base record straight from the keys and does not choose a sealed record as From
    /// does. A missing key gives null, 0 or false. Keys and members differ in name: BooleanValue
    /// fills BoolValueProperty.
    /// </summary>
    public TCPSessionProperty(IDictionary<string, object?> values)
        : this(
            Has(values, "Key") ? values.GetString("Key") : null,
            Has(values, "StringValue") ? values.GetString("StringValue") : null,
            Has(values, "IntValue") ? values.GetInt("IntValue") : 0,
            Has(values, "LongValue") ? values.GetLong("LongValue") : 0,
            Has(values, "BooleanValue") && values.GetBool("BooleanValue"),
            Has(values, "PropertyType") ? values.GetInt("PropertyType") : 0,
            Has(values, "ValueType") ? values.GetInt("ValueType") : 0
        ) { }

    public OrderedDictionary<string, object?> toDictionary()
    {
        OrderedDictionary<string, object?> values = [];
        // Null texts are left out; numbers and the flag are always written. A
        // TCPSessionIntProperty with value 5 gives an empty StringValue, IntValue 5, LongValue 0,
        // BooleanValue false, PropertyType 1 and ValueType 1.
        if (Key != null)
            values.Add("Key", Key);
        if (StringValueProperty != null)
            values.Add("StringValue", StringValueProperty);
        values.Add("IntValue", IntValueProperty);
        values.Add("LongValue", LongValueProperty);
        values.Add("BooleanValue", BoolValueProperty);
        values.Add("PropertyType", PropertyType);
        values.Add("ValueType", ValueType);
        return values;
    }

    /// <summary>
    /// Sealed, so the derived records keep this text; otherwise the compiler would generate one for
    /// each.
    /// </summary>
    public sealed override string ToString() =>
        $"[TCPSessionProperty] Key({Key}), StringValueProperty({StringValueProperty}), IntValueProperty({IntValueProperty}), "
        + $"LongValueProperty({LongValueProperty}), BoolValueProperty({BoolValueProperty}), "
        + $"PropertyType({PropertyType}), ValueType({ValueType})";

    /// <returns>Null for an unknown type of value.</returns>
    internal static TCPSessionProperty? From(IDictionary<string, object?> values)
    {
        string? key = values.GetString("Key");
        // Tested first, because a property with only a key also has ValueType 0 and would
        // otherwise be taken for a text.
        if (values.GetInt("PropertyType") == 0)
            return new TCPSessionKeyOnlyProperty(key);
        return values.GetInt("ValueType") switch
        {
            0 => new TCPSessionStringProperty(key, values.GetString("StringValue")),
            1 => new TCPSessionIntProperty(key, values.GetInt("IntValue")),
            2 => new TCPSessionLongProperty(key, values.GetLong("LongValue")),
            3 => new TCPSessionBoolProperty(key, values.GetBool("BooleanValue")),
            _ => null,
        };
    }

    private static bool Has(IDictionary<string, object?> values, string key) => values.ContainsKey(key);
}

public sealed record TCPSessionKeyOnlyProperty(string? OwnKey) : TCPSessionProperty(OwnKey, "", 0, 0, false, 0, 0);

public sealed record TCPSessionStringProperty(string? OwnKey, string? Value) : TCPSessionProperty(OwnKey, Value, 0, 0, false, 1, 0);

/// <summary>
/// Value is passed on as IntValueProperty, which toDictionary reads. The last two numbers must
/// agree with the cases in From.
/// </summary>
public sealed record TCPSessionIntProperty(string? OwnKey, int Value) : TCPSessionProperty(OwnKey, "", Value, 0, false, 1, 1);

public sealed record TCPSessionLongProperty(string? OwnKey, long Value) : TCPSessionProperty(OwnKey, "", 0, Value, false, 1, 2);

public sealed record TCPSessionBoolProperty(string? OwnKey, bool Value) : TCPSessionProperty(OwnKey, "", 0, 0, Value, 1, 3);
