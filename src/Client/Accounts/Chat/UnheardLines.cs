using K.ChatPackets;
using K.HTTP;

namespace RuneClash.Net;

/// <summary>
/// Messages of the player that the server has not yet passed on to the team. They can get lost when the connection breaks. After the next
/// login the chat history shows which ones arrived, and the others are sent again.
/// </summary>
/// <param name="send">
/// Sends a message over the current connection. The last argument is only for an invitation to a friendly match: the match server at which
/// the player waits for an opponent. Otherwise it is null.
/// </param>
internal sealed class UnheardLines(Action<CmdNo, string, TcpServer?> send)
{
    /// <summary>Maximum length of <see cref="known"/>. The chat history that the server sends after a login is not longer.</summary>
    private const int MostKnown = 4 * TeamChatManager.M_MAX_CHAT_DATA_COUNT;

    private readonly List<Said> lines = [];

    /// <summary>Messages of the player that the server has passed on, with server time, oldest first.</summary>
    private List<(long Time, string Text)> known = [];

    /// <summary>The client has logged in to the chat server, and waits for the chat history.</summary>
    private bool isAsking;

    private sealed record Said(CmdNo Command, string Text, TcpServer? Place, long Speaker, long? Team)
    {
        /// <summary>An invitation to a friendly match, but the player no longer waits for an opponent.</summary>
        public bool IsVoid => Place != null && !TeamHelper.isMatching;
    }

    private static long? Team => MainSystem.userData.PlayerTeam?.id;

    public void Say(CmdNo command, string text, TcpServer? place, bool isConnected)
    {
        // a new invitation to a match replaces the earlier one
        if (place != null)
            lines.RemoveAll(static line => line.Place != null);
        lines.Add(new Said(command, text, place, MainSystem.userId, Team));
        if (isConnected && !isAsking)
            send(command, text, place);
    }

    /// <summary>Call this right after a login at the chat server.</summary>
    public void Return()
    {
        isAsking = Team != null;
        if (isAsking)
            return;
        // Without a team the server sends no history, so send everything again. If the player has just left a team, its members still have
        // to learn that his card request is cancelled.
        Said[] last = [.. lines.Where(static line => line.Speaker == MainSystem.userId)];
        lines.Clear();
        Array.ForEach(last, line => send(line.Command, line.Text, line.Place));
    }

    public void Hear(TeamChat heard)
    {
        if (heard.uid != MainSystem.userId)
            return;
        known.Add((heard.timestamp, heard.content));
        if (known.Count > MostKnown)
            known.RemoveAt(0);
        // The server handles messages in order. All that were sent before this one have been passed on or refused.
        int at = lines.FindIndex(line => (int)line.Command == heard._cmdno && IsSame(line.Text, heard.content));
        lines.RemoveRange(0, at + 1);
    }

    public void Hear(TeamChatHistory history)
    {
        List<(long Time, string Text)> own =
        [
            .. new[] { history.history, history.historyReplay, history.historyFriendlyMatch, history.historyCardExchange }
                .SelectMany(static room => room ?? [])
                .Where(static entry => entry?.uid == MainSystem.userId)
                .Select(static entry => (entry.timestamp, entry.content)),
        ];
        if (isAsking)
        {
            isAsking = false;
            List<(long Time, string Text)> news = [.. own];
            known.ForEach(entry => news.Remove(entry));
            lines.RemoveAll(line => line.Speaker != MainSystem.userId || line.Team != Team || line.IsVoid || Take(news, line.Text));
            lines.ForEach(line => send(line.Command, line.Text, line.Place));
        }
        known = [.. own.OrderBy(static entry => entry.Time)];
    }

    private static bool Take(List<(long Time, string Text)> news, string said)
    {
        int at = news.FindIndex(entry => IsSame(said, entry.Text));
        if (at >= 0)
            news.RemoveAt(at);
        return at >= 0;
    }

    /// <summary>
    /// Compares a message with the text that the server has passed on. In that text, stars replace bad words, one for each character except
    /// spaces.
    /// </summary>
    private static bool IsSame(string said, string heard) =>
        said.Length == heard.Length && said.Zip(heard).All(static pair => pair.First == pair.Second || pair.Second == '*');
}
