namespace K.HTTP;

/// <summary>One request on its way through the queue.</summary>
public sealed class RequestQueuePacket
{
    /// <summary>
    /// None = waits for the requests in front of it. Ready = its turn has come. RecvResponse = its reply was handled, or it was given up.
    /// </summary>
    public enum State
    {
        None = 0,
        Ready = 1,
        RecvResponse = 2,
    }

    public Request request { get; private init; } = null!;

    /// <summary>Whether the loading icon is shown until the reply comes.</summary>
    public bool showIndicator { get; private init; }

    public State state { get; private set; }

    public bool IsNotReady => state == State.None;
    public bool IsReady => state == State.Ready;
    public bool IsCompleted => state == State.RecvResponse;

    public static RequestQueuePacket Create(Request request, bool showIndicator) =>
        new() { request = request, showIndicator = showIndicator };

    public void SetState(State next) => state = next;
}

/// <summary>Requests in the order in which they are sent. Only the first one can be on its way.</summary>
public sealed class RequestQueue
{
    private readonly LinkedList<RequestQueuePacket> packets = new();

    public bool HasIndicatorRequest => packets.Any(packet => packet.showIndicator);

    /// <summary>Whether the request that is being sent shows no loading icon.</summary>
    public bool IsUnseen => packets.First is { Value.showIndicator: false };

    /// <summary>Requests that were never sent. They get their key when they are sent.</summary>
    public IEnumerable<Request> Unsent => packets.Select(static packet => packet.request).Where(static request => request._ckey == 0);

    public bool HasRequest(enumCmd command, bool withIndicator = false) =>
        packets.Any(packet =>
            !packet.IsCompleted && packet.request.GetCommandEnum() == command && (packet.showIndicator || !withIndicator)
        );

    public void AddLast(RequestQueuePacket packet) => packets.AddLast(packet);

    /// <summary>Adds a request directly behind the one that is being sent. Does nothing if the queue is empty.</summary>
    public void AddNext(RequestQueuePacket packet)
    {
        if (packets.First is { } first)
            packets.AddAfter(first, packet);
    }

    public void Next()
    {
        while (packets.First?.Value.IsCompleted == true)
            packets.RemoveFirst();
        if (packets.First?.Value is { IsNotReady: true } next)
            next.SetState(RequestQueuePacket.State.Ready);
    }

    public void Clear() => packets.Clear();
}
