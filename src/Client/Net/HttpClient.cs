using System;
using Gantry;

namespace K.HTTP;

/// <summary>What the player's "cancel" does to a request that failed.</summary>
public delegate void delegateCancelRetry();

/// <summary>Sends the game's requests to its server, one after the other.</summary>
public class Client : Component
{
    public void send<T>(Request request, Func<T, bool>? callback, delegateCancelRetry? cancelRetry = null, bool canCancelWhenFail = true, bool showIndicator = true)
        where T : Response
    {
    }

    public void Clear() { }
}
