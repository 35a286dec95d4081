using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>What windows ask the server.</summary>
internal static class Server
{
    /// <summary>For questions that the player may give up without losing anything.</summary>
    public static readonly Action Stay = static () => { };

    /// <summary>One question of a kind at a time: who presses twice is asked for once. One that nobody waits for keeps no player from his own.</summary>
    /// <param name="then">Runs when the server agreed; the player's state has the answer already.</param>
    /// <param name="givenUp">Runs when the player has had enough of an error. Without it the game starts anew.</param>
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

    /// <summary>After news. Each asks anew, for an answer on its way may not know of it yet; the player goes on meanwhile, and is not told of an error.</summary>
    /// <param name="lost">Runs when no answer came.</param>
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
