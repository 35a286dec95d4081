namespace RuneClash.Sdk;

/// <summary>An object of the game to which <see cref="HomePlatform"/> can send texts.</summary>
public interface IReceiver
{
    void Receive(string operation, string text);
}
