namespace RuneClash.Sdk;

/// <summary>An object of the game that texts from outside can be sent to, by its name.</summary>
public interface IReceiver
{
    void Receive(string operation, string text);
}
