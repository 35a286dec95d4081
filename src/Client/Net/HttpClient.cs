using Gantry;

namespace K.HTTP;

/// <summary>Sends the game's requests to its server, one after the other.</summary>
public class Client : Component
{
    public void Clear() { }
}
