using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Sends requests of the lobby to the server.</summary>
internal static class Server
{
    /// <summary>
    /// Does nothing. Pass it to `Ask` as `givenUp` if the player can repeat the request later. Without `givenUp`, the game restarts when
    /// the player gives up after an error.
    /// </summary>
    public static readonly Action Stay = static () => { };

    /// <summary>
    /// Sends a request. Nothing is sent while the player still waits for the reply to another one of the same kind, so the second click of
    /// a double click has no effect. Requests of <see cref="Refresh"/> don't count, because the player doesn't wait for them.
    /// </summary>
    /// <param name="then">
    /// Runs when the server has accepted the request, or has refused it with an error that `IsSuccess` of the reply allows. `UserData` has
    /// been updated before.
    /// </param>
    /// <param name="givenUp">
    /// Runs when the player gives up after an error. The game restarts instead if it is null, or if the server may already have taken or
    /// given something.
    /// </param>
    public static void Ask<T>(Request request, Action<T>? then = null, Action? givenUp = null)
        where T : Response, new()
    {
        if (MainSystem.HttpClient is not { } client || client.IsWaitedFor(request.GetCommandEnum()))
            return;
        client.send<T>(
            request,
            reply =>
            {
                then?.Invoke(reply);
                return true;
            },
            givenUp == null ? null : _ => givenUp()
        );
    }

    /// <summary>
    /// Sends a request in the background. It is sent even if another one of the same kind is running, because the reply to the earlier one
    /// may be out of date. The player can go on meanwhile, and isn't told about errors.
    /// </summary>
    /// <param name="lost">Runs when the request has failed.</param>
    public static void Refresh<T>(Request request, Action<T> then, Action? lost = null)
        where T : Response, new() =>
        MainSystem.HttpClient?.send<T>(
            request,
            reply =>
            {
                then(reply);
                return true;
            },
            _ => lost?.Invoke(),
            showIndicator: false
        );
}
