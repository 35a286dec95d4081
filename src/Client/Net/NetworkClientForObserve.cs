namespace RuneClash.Net;

/// <summary>The session with a battle server that only watches.</summary>
public class NetworkClientForObserve
{
}
