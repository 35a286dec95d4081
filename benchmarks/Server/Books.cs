/*
 * Runs the home server in this process and checks what its API answers. `Run` hooks `Read` into
 * the server, `Read` keeps a copy of each request and reply and decrypts the reply, and `Check`
 * compares the gold and gems in it with the amounts remembered in `purses`. A mismatch is only
 * printed; the client still gets the reply unchanged.
 */
using System.Collections.Concurrent;
using System.IO;
using System.Text.Json;
using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using Microsoft.AspNetCore.Http;
using RuneClash.HomeServer;

namespace RuneClash.Benchmarks.Server;

/// <summary>
/// A home server that checks its own replies. If a reply shows more gold or gems than the player had before, it must also say that he won
/// them.
/// </summary>
internal static class Books
{
    private static readonly int[] Money = [Prize.Gold, Prize.Gems];
    private static readonly string[] Winnings = ["goods", "goodsList", "bonusGoods", "passBonus"];

    private static int balances;

    /// <summary>Last known amounts, by player and item.</summary>
    private static readonly ConcurrentDictionary<(long Uid, int Item), long> purses = new();

    public static async Task Run(string folder, int speed)
    {
        // The server's clock is this computer's tick count times `speed`: at 60, one real second
        // moves it on by 60,000 ms.
        await using HomeServer.HomeServer server = new(
            HomeSettings.Load(folder),
            folder,
            ContentFolder.FindRepositoryFolder("packed"),
            () => Environment.TickCount64 * speed
        );
        server.Disturb = (context, next) => context.Request.Path == "/api" ? Read(server, context, next) : null;
        await server.Start();
        await server.Asked;
    }

    private static async Task Read(HomeServer.HomeServer server, HttpContext context, RequestDelegate next)
    {
        using MemoryStream request = new();
        using MemoryStream reply = new();
        // The body is needed twice: by the server, and afterwards for the user id in its header.
        // Copying leaves the position at the end, so without the reset to 0 the server would read
        // an empty request.
        await context.Request.Body.CopyToAsync(request);
        request.Position = 0;
        context.Request.Body = request;
        Stream line = context.Response.Body;
        context.Response.Body = reply;
        await next(context);
        context.Response.Body = line;
        if (request.Length > K.AESCipher.HeaderSize && reply.Length > K.AESCipher.HeaderSize)
        {
            long uid = K.AESCipher.ReadHeader(request.ToArray(), isBigEndianHeader: true).Uid;
            byte[] body = reply.ToArray()[K.AESCipher.HeaderSize..];
            byte[]? key = server.Api.Sessions.Find(uid)?.Key;
            // The reply to a sign-in is encrypted with the common key, because the client doesn't know the key of the session yet.
            if ((K.WireText.Open(body, key) ?? K.WireText.Open(body, K.AESCipher.PROMISED_PASSWORD)) is { } text)
                Check(uid, JsonDocument.Parse(text).RootElement);
        }
        // Sent only after the check, so that a client that waits for each reply can't have its
        // next one compared with outdated amounts.
        await line.WriteAsync(reply.ToArray());
    }

    private static void Check(long uid, JsonElement reply)
    {
        string command = reply.GetProperty("_command").GetString()!;
        bool isSignIn = command is nameof(enumCmd.login) or nameof(enumCmd.firstLogin);
        // After a sign-in, the account named in the reply counts, not the id in the request's
        // header.
        if (isSignIn && reply.TryGetProperty("user", out JsonElement user) && user.ValueKind == JsonValueKind.Object)
            uid = user.GetProperty("uid").GetInt64();
        if (uid == 0 || !reply.TryGetProperty("items", out JsonElement items) || items.ValueKind != JsonValueKind.Array)
            return;
        foreach (int kind in Money)
        {
            JsonElement item = items.EnumerateArray().FirstOrDefault(item => item.GetProperty("itemId").GetInt32() == kind);
            if (item.ValueKind == JsonValueKind.Undefined)
                continue;
            long now = item.GetProperty("count").GetInt64();
            // An amount seen for the first time is compared with itself, so a player's starting
            // money isn't reported.
            long before = purses.GetValueOrDefault((uid, kind), now);
            long won = Winnings.Sum(name => reply.TryGetProperty(name, out JsonElement goods) ? Count(goods, kind) : 0);
            // Having less is allowed, because spending isn't announced. With 500 before and 100
            // won, 600 and 550 pass, but 601 is reported. A sign-in must show exactly the last
            // known amount, so there even 499 instead of 500 is reported.
            if (now > before + won || now < 0 || (isSignIn && now != before))
                Console.WriteLine(
                    $"the books don't balance: with {command} player {uid} has {now} of {kind}, had {before} and was told of {won}"
                );
            // Stored even after a mismatch, so that one error isn't reported again with each later
            // reply.
            purses[(uid, kind)] = now;
            if (System.Threading.Interlocked.Increment(ref balances) % 25 == 0)
                Console.WriteLine($"# {balances} balances were looked at");
        }
    }

    /// <summary>Adds up one kind of money in the goods, also inside packages and boxes.</summary>
    private static long Count(JsonElement goods, int kind)
    {
        if (goods.ValueKind == JsonValueKind.Array)
            return goods.EnumerateArray().Sum(part => Count(part, kind));
        if (goods.ValueKind != JsonValueKind.Object)
            return 0;
        long inside = goods.TryGetProperty("pack", out JsonElement pack) ? Count(pack, kind) : 0;
        if (!goods.TryGetProperty("reward", out JsonElement reward) || reward.ValueKind != JsonValueKind.Object)
            return inside;
        // A reward has two places for goods, and both count. With 100 in `receive`, 20 in
        // `addAmount` and 50 in the package, all of this kind, the result is 170.
        return inside + Of("type", "id", "receive") + Of("addType", "addId", "addAmount");

        long Of(string type, string id, string count) =>
            reward.GetProperty(type).GetInt32() == (int)REWARD_TYPE.ITEM && reward.GetProperty(id).GetInt32() == kind
                ? reward.GetProperty(count).GetInt64()
                : 0;
    }
}
