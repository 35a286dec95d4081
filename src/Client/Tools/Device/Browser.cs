using System.ComponentModel;
using System.Diagnostics;

namespace RuneClash.App;

/// <summary>Opens addresses in the player's browser. Only http and https are allowed.</summary>
public static class Browser
{
    public static bool CanOpen(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps);

    public static bool Open(string address)
    {
        if (!CanOpen(address))
        {
            Debug.LogWarning("Not opened, because it is no http or https address: " + address);
            return false;
        }
        string whole = new Uri(address).AbsoluteUri;
        try
        {
            // Windows finds the browser by itself. The other systems have a program for it.
            using Process? started = Process.Start(
                OperatingSystem.IsWindows()
                    ? new(whole) { UseShellExecute = true }
                    : new ProcessStartInfo(OperatingSystem.IsMacOS() ? "open" : "xdg-open", [whole])
            );
            return true;
        }
        catch (Exception e) when (e is Win32Exception or InvalidOperationException)
        {
            Debug.LogWarning($"{whole} could not be opened: {e.Message}");
            return false;
        }
    }
}
