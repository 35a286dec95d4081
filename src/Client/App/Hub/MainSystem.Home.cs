using System.Threading.Tasks;
using RuneClash.Net;

namespace RuneClash.App;

// The server that all clients of this machine share.
public sealed partial class MainSystem
{
    /// <summary>None: this client plays alone.</summary>
    internal static HomeServerLink? HomeServer { get; set; }

    /// <summary>Looks for the server while the first pictures show, and again whenever it went silent.</summary>
    /// <returns>false: there is none.</returns>
    internal static async Task<bool> FindHomeServer()
    {
        if (HomeServer is not { } home || !await home.Open().ConfigureAwait(false))
            return false;
        Manifest_.web_svr.url = home.ApiAddress;
        return true;
    }
}
