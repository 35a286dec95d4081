namespace K.Logic;

/// <summary>A row of a table. It knows its key.</summary>
public interface IProperty<out TKey>
{
    TKey GetKey();
}
