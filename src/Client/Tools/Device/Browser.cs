using System.ComponentModel;
using System.Diagnostics;

namespace RuneClash.App;

/// <summary>Opens addresses outside the game. They come from outside too: only http and https pass, and never through a shell.</summary>
public static class Browser
{
    public static bool CanOpen(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out Uri? uri) && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps);

    public static bool Open(string address)
    {
        if (!CanOpen(address))
        {
            Debug.LogWarning("No page of the web: " + address);
            return false;
        }
        string whole = new Uri(address).AbsoluteUri;
        try
        {
            // Windows itself knows the browser, the others have a program that does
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
