using System;
using System.IO;
using System.Threading.Tasks;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;

namespace RuneClash.HomeServer;

internal static class Program
{
    /// <summary>More than any honest request has.</summary>
    private const int LongestRequest = 64 * 1024;

    /// <param name="words">The folder with the settings; none = the usual one.</param>
    private static async Task Main(string[] words)
    {
        string folder = words.Length > 0 ? words[0] : HomeSettings.UsualFolder;
        HomeSettings settings = HomeSettings.Load(folder);
        K.AESCipher.SetPromisedPassword(Convert.FromHexString(settings.envelopeKey));
        using AccountStore accounts = new(Path.Combine(settings.accounts.Length > 0 ? settings.accounts : folder, "accounts.db"));
        GameApi api = new(accounts, new Sessions(), () => DateTimeOffset.UtcNow.ToUnixTimeSeconds());

        WebApplicationBuilder builder = WebApplication.CreateSlimBuilder();
        builder.Logging.SetMinimumLevel(LogLevel.Warning);
        builder.WebHost.UseUrls($"http://{settings.host}:{settings.httpPort}");
        builder.WebHost.ConfigureKestrel(server => server.Limits.MaxRequestBodySize = LongestRequest);
        WebApplication site = builder.Build();
        site.MapPost("/api", async (HttpRequest request) =>
        {
            using MemoryStream frame = new();
            await request.Body.CopyToAsync(frame);
            return Results.Bytes(api.Answer(frame.ToArray()));
        });
        await site.StartAsync();
        Console.WriteLine($"Rune Clash serves on {settings.host}, ports {settings.httpPort} and {settings.tcpPort}.");
        await site.WaitForShutdownAsync();
    }
}
