using System.Threading.Tasks;
using RuneClash.Net;

namespace RuneClash.App;

// The connection to the home server.
public sealed partial class MainSystem
{
    /// <summary>Null if the game was started without a server, for example to show a demo.</summary>
    internal static HomeServerLink? HomeServer { get; set; }

    /// <summary>
    /// Connects to the home server. If it should run on this computer but doesn't, it is started first. Later calls check the connection
    /// again.
    /// </summary>
    /// <returns>False if no server can be used.</returns>
    internal static async Task<bool> FindHomeServer()
    {
        if (HomeServer is not { } home || !await home.Open().ConfigureAwait(false))
            return false;
        Manifest_.web_svr.url = home.ApiAddress;
        return true;
    }
}
