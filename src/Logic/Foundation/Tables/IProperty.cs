namespace K.Logic;

/// <summary>A row of a table. It knows the key by which it can be found.</summary>
public interface IProperty<out TKey>
{
    TKey GetKey();
}
