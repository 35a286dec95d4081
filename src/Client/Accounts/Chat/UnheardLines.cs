using K.ChatPackets;
using K.HTTP;

namespace RuneClash.Net;

/// <summary>
/// What the player has said to his team, until it comes back from the server: a line that breaks takes along what is on its way.
/// Whoever signs in again reads what the team has heard, and says the rest once more.
/// </summary>
/// <param name="send">Says it on the line as it is, with the place where the others can meet the player.</param>
internal sealed class UnheardLines(Action<CmdNo, string, TcpServer?> send)
{
    /// <summary>More than the server tells of all rooms when somebody signs in.</summary>
    private const int MostKnown = 4 * TeamChatManager.M_MAX_CHAT_DATA_COUNT;

    private readonly List<Said> lines = [];

    /// <summary>What the player knows to be heard, with the server's time; oldest first.</summary>
    private List<(long Time, string Text)> known = [];

    /// <summary>The player has signed in and does not know yet what was heard.</summary>
    private bool isAsking;

    private sealed record Said(CmdNo Command, string Text, TcpServer? Place, long Speaker, long? Team)
    {
        /// <summary>An offer behind which nobody waits any more.</summary>
        public bool IsVoid => Place != null && !TeamHelper.isMatching;
    }

    private static long? Team => MainSystem.userData.PlayerTeam?.id;

    public void Say(CmdNo command, string text, TcpServer? place, bool isConnected)
    {
        // he waits at one table at a time
        if (place != null)
            lines.RemoveAll(static line => line.Place != null);
        lines.Add(new Said(command, text, place, MainSystem.userId, Team));
        if (isConnected && !isAsking)
            send(command, text, place);
    }

    /// <summary>The player has just signed in.</summary>
    public void Return()
    {
        isAsking = Team != null;
        if (isAsking)
            return;
        // nobody tells him anything; the server knows whose team he has just left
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
        // the server takes one after the other: what was said before was heard or refused
        lines.RemoveRange(0, 1 + lines.FindIndex(line => (int)line.Command == heard._cmdno && IsSame(line.Text, heard.content)));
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

    /// <summary>Bad words come back as so many stars.</summary>
    private static bool IsSame(string said, string heard) =>
        said.Length == heard.Length && said.Zip(heard).All(static pair => pair.First == pair.Second || pair.Second == '*');
}
