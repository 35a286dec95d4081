using System;
using System.Globalization;
using System.IO;
using System.Threading.Tasks;
using RuneClash.ContentTool.Host;

namespace RuneClash.HomeServer;

internal static class Program
{
    /// <param name="words">The folder with the settings; none = the usual one.</param>
    private static async Task Main(string[] words)
    {
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        string folder = words.Length > 0 ? words[0] : HomeSettings.UsualFolder;
        HomeSettings settings = HomeSettings.Load(folder);
        await using HomeServer server = new(settings, folder, Repository.Find("packed") ?? Path.Combine(AppContext.BaseDirectory, "packed"));
        await server.Start();
        Console.WriteLine($"Rune Clash serves on {settings.host}, ports {settings.httpPort} and {settings.tcpPort}.");
        TaskCompletionSource end = new();
        Console.CancelKeyPress += (_, key) =>
        {
            key.Cancel = true;
            end.TrySetResult();
        };
        AppDomain.CurrentDomain.ProcessExit += (_, _) => end.TrySetResult();
        await end.Task;
    }
}
