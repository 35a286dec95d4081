namespace K.Logic;

/// <summary>A table row that knows the key under which it is kept.</summary>
public interface IProperty<out TKey>
{
    TKey GetKey();
}
