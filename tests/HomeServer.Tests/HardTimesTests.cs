/*
 * Brings failures on a server and its files and checks that accounts, goods and settings survive
 * them or are refused with a clear reason. Most tests use the server of the base class and damage
 * its database with SQL through `Write`. Where the file must be free, this happens in the callback
 * of `Restart`, while the server doesn't hold it. Other tests run a server process of their own,
 * or call `HomeSettings` and `HomeServer.OpenAccounts` directly on folders below `Folder`.
 */
using System.IO;
using System.Threading.Tasks;
using K.HTTP;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

/// <summary>Damaged packets, killed servers, full disks, and files that are old, damaged, missing or wrong.</summary>
public sealed class HardTimesTests : ServerTest
{
    /// <summary>SQL that prevents the server from storing accounts, as a full disk does.</summary>
    internal const string FillDisk = "CREATE TRIGGER full_disk BEFORE INSERT ON player BEGIN SELECT RAISE(ABORT, 'disk full'); END";

    /// <summary>
    /// The name must match the trigger in `FillDisk`, or the statement fails and the database goes
    /// on refusing accounts.
    /// </summary>
    internal const string EmptyDisk = "DROP TRIGGER full_disk";

    /// <summary>The fields that an account had in the first version.</summary>
    private static readonly string[] FirstFields =
    [
        "pid",
        "user",
        "pvp",
        "items",
        "chargedItems",
        "accumulateItems",
        "cards",
        "skins",
        "icons",
        "emoticons",
        "emoticonSlot",
        "decks",
        "progress",
        "previousLogin",
        "playCount",
    ];

    [Fact]
    public async Task A_storm_of_forged_and_damaged_packets_harms_nobody()
    {
        using ScriptedClient forger = SignIn("forger");
        using ScriptedClient honest = SignIn("honest");
        // The honest player asks for nothing until the storm is over, so any later difference from
        // this snapshot would be a harm.
        Belongings before = new(honest.Login!);
        StringWriter log = new();
        TextWriter usual = Console.Error;
        // The error output belongs to the whole process, so the server's messages land here too.
        // The synchronized wrapper is needed because a `StringWriter` doesn't support writes from
        // several threads.
        Console.SetError(TextWriter.Synchronized(log));
        Storm storm = new(ServerDoor.To(Server), forger, 5);

        storm.Ask(15_000);
        await storm.Talk(3000);

        // The usual output returns before the assertions, so that what follows is no longer caught
        // in the log.
        Console.SetError(usual);
        // The log may contain lines about texts that can't be read. A stack trace means that there was an unexpected exception.
        string[] traces =
        [
            .. log.ToString().Split('\n').SkipWhile(static line => !line.StartsWith("   at ", StringComparison.Ordinal)).Take(3),
        ];
        // The list is empty only if no line begins like a stack trace. Otherwise the message shows
        // the first such line and up to two after it.
        Assert.True(traces.Length == 0, string.Join('\n', traces));
        // If the server had turned the requests away before they reached a command, the other
        // checks would pass without testing much.
        Assert.True(storm.Accepted > 100, $"only {storm.Accepted} requests reached their command");
        honest.SignIn();
        // The new sign-in fetches the belongings from the server again, so the comparison doesn't
        // rest on the client's older copy.
        Assert.Empty(new Belongings(honest.Login!).Since(before));
        forger.SignIn();
        // Some of the forger's requests are accepted and may change what he owns. So his
        // belongings are not compared with an earlier state, but none of the amounts may fall
        // below zero.
        Assert.All(new Belongings(forger.Login!), static own => Assert.True(own.Value >= 0, $"{own}"));
    }

    /// <summary>Otherwise a player could avoid a defeat by closing his game in time.</summary>
    [Fact]
    public async Task A_server_that_ends_with_its_clients_plays_their_last_battle_to_its_end()
    {
        string folder = Path.Combine(Folder, "alone");
        Directory.CreateDirectory(folder);
        // This server is a separate process with its own folder, because the test has to see it
        // exit and start again.
        ServerProcess.Share(HomeSettings.Load(folder), folder);
        using ServerProcess server = new(folder, speed: 6) { EndsWithClients = true };
        server.Start();
        using (ScriptedClient player = new(server.Door, "loser") { StaysAway = true })
        {
            player.SignIn();
            await player.Fight(leaveAt: 1000);
        }
        // The second start must wait for the exit. The result that is read afterwards then comes
        // from what the first process stored.
        await server.Process!.WaitForExitAsync();
        server.Start();
        using ScriptedClient back = new(server.Door, "loser");
        back.SignIn();
        // One battle was played and none was won, so the battle that he left counts as a defeat.
        Assert.Equal((1, 0), (back.Login!.pvp!.totalPlayCount, back.Login.pvp.totalWinCount));
    }

    [Fact]
    public void A_full_disk_takes_no_money_and_the_purchase_works_when_there_is_room()
    {
        using ScriptedClient player = SignIn("buyer");
        ShopPackageListResponse shop = player.Ask<ShopPackageListResponse>(new ShopPackageListRequest());
        // The price is in gems and the reward is gold, so the reward can't hide a change in the
        // number of gems.
        ShopPackageList product = shop.shopPackageList!.First(static product =>
            product.priceValue > 0 && product.priceItemTableItemCode == Prize.Gems && product.rewardValue == Prize.Gold
        );
        ShopPackageBuyRequest buy = new() { shopId = product.id, shopPackageHash = shop.shopPackageHash };
        int gems = Count(player, Prize.Gems);

        Write(FillDisk);
        // The trigger aborts the insertion of the account, and the purchase must report this
        // instead of succeeding in memory alone.
        Assert.Equal((int)Result.DATABASE_ERROR, player.Ask<ShopPackageBuyResponse>(buy)._error);
        Assert.Equal(gems, Count(player, Prize.Gems));
        // a second sign-in of the same player fails, too, so it must not end his first session
        using ScriptedClient elsewhere = new(ServerDoor.To(Server), "buyer");
        Assert.Equal(
            (int)Result.DATABASE_ERROR,
            elsewhere.Ask<LoginResponse>(new LoginRequest { deviceId = "buyer", signIn = "elsewhere" })._error
        );
        Write(EmptyDisk);

        // The request goes out on the first client's session, so its success also shows that the
        // failed sign-in elsewhere did not end that session. The price is then taken exactly once.
        Assert.Equal(0, player.AskAgain<ShopPackageBuyResponse>(buy)._error);
        Assert.Equal(gems - product.priceValue, Count(player, Prize.Gems));
    }

    [Fact]
    public async Task An_account_of_the_first_version_opens()
    {
        using ScriptedClient player = SignIn("elder");
        // A changed name can be told from a default one after the conversion.
        player.Ask<NickChangeResponse>(new NickChangeRequest { nick = "Elder" });
        // Builds the arguments of `json_object`, for example `'decks', state -> 'decks'`. The
        // operator `->` keeps a value as JSON, so lists and objects stay what they are, while
        // `->>` in the statement below yields the plain text for the column `pid`.
        string fields = string.Join(", ", FirstFields.Select(static field => $"'{field}', state -> '{field}'"));
        // The rows move to the table `account` with only the first fields, and version 0 marks the
        // file as an old one. The next start must convert it.
        await Restart(() =>
            Write(
                $"""
                CREATE TABLE account (uid INTEGER PRIMARY KEY, pid TEXT NOT NULL UNIQUE, state TEXT NOT NULL);
                INSERT INTO account SELECT id, state ->> 'pid', json_object({fields}) FROM player;
                DELETE FROM player;
                PRAGMA user_version = 0;
                """
            )
        );

        using ScriptedClient back = SignIn("elder");
        Assert.Equal((player.Uid, "Elder", 2), (back.Uid, back.Login!.user!.nick, back.Login.decks!.Length));
        // Claiming a reward shows that the converted account can be changed as well as read.
        Assert.Equal(0, back.Ask<AttendanceRewardGetResponse>(new AttendanceRewardGetRequest())._error);
        Assert.True(File.Exists(Path.Combine(Folder, "accounts-before-1.db")), "no copy was kept");
        // Items are matched by id, so their order may differ. An item that got lost makes `First`
        // throw.
        Assert.All(player.Login!.items!, item => Assert.Equal(item.count, back.Login.items!.First(own => own.itemId == item.itemId).count));
    }

    [Fact]
    public async Task A_damaged_account_is_lost_for_its_player_and_harms_nobody_else()
    {
        using ScriptedClient unlucky = SignIn("unlucky");
        using ScriptedClient friend = SignIn("friend");
        // The friend's account refers to the one that will be damaged, so a healthy account has to
        // cope with an unreadable one.
        Give(friend, account => account.friends.Add(unlucky.Uid));
        // Keeps the first 900 characters of the JSON text, which breaks off before its end. The
        // row and its id remain.
        await Restart(() => Write($"UPDATE player SET state = substr(state, 1, 900) WHERE id = {unlucky.Uid}"));

        using ScriptedClient back = SignIn("friend");
        using ScriptedClient anew = SignIn("unlucky");
        // One friend was added, but the list has length 0, because an unreadable friend is left
        // out.
        Assert.Equal((friend.Uid, 0), (back.Uid, back.Login!.friends!.Length));
        // The unlucky player signed in before his friend, so his old id is the lower one. An id
        // above the friend's means that a new account was made and the old row was not reused.
        Assert.True(anew.Uid > friend.Uid, "what is left of the damaged account must stay for whoever can mend it");
        await Restart();
        using ScriptedClient later = SignIn("unlucky");
        // After one more start the player must find his new account again, and not be given a
        // third.
        Assert.Equal(anew.Uid, later.Uid);
    }

    [Fact]
    public async Task Unusable_accounts_are_reported_with_the_reason_and_the_file()
    {
        using ScriptedClient player = SignIn("owner");
        string file = Path.Combine(Folder, "accounts.db");
        // The running server holds the file, so a second store is refused.
        Assert.Equal(AccountsTrouble.Held, Open());
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
        await Restart(() =>
        {
            // The bytes are kept before the first change and written back at the end, so the
            // server can start again with the owner's account.
            byte[] whole = File.ReadAllBytes(file);
            Write("PRAGMA user_version = 1000000");
            Assert.Equal(AccountsTrouble.Newer, Open());
            File.WriteAllText(file, "This was a database once, and now it is a letter to nobody in particular.");
            Assert.Equal(AccountsTrouble.Damaged, Open());
            File.Delete(file);
            // A folder in the place of the file can't be opened as a database. `Directory.Delete`
            // below also requires that the failed attempt left nothing in it.
            Directory.CreateDirectory(file);
            Assert.Equal(AccountsTrouble.Closed, Open());
            Directory.Delete(file);
            File.WriteAllBytes(file, whole);
        });
        using ScriptedClient back = SignIn("owner");
        Assert.Equal(player.Uid, back.Uid);

        AccountsTrouble Open()
        {
            // Opening must fail in each case here, and a store that opens fails the test. The
            // message must name the file, so that the reader knows which one is meant.
            AccountsUnusable reason = Assert.Throws<AccountsUnusable>(() => new AccountStore(file));
            Assert.Contains(file, reason.Message, StringComparison.Ordinal);
            return reason.Trouble;
        }
    }

    /// <summary>If the disk with the accounts is missing, the server must not start with an empty database.</summary>
    [Fact]
    public void A_folder_for_accounts_is_created_only_if_the_server_has_never_stored_any()
    {
        string home = Path.Combine(Folder, "home");
        string disk = Path.Combine(Folder, "disk");
        // The first call creates the folder and the accounts in it. From then on, the server must
        // know that accounts exist.
        Open();
        Directory.Move(disk, $"{disk}-gone");
        // The folder is gone, so the knowledge that it once held accounts must come from somewhere
        // outside it.
        Assert.Equal(AccountsTrouble.Missing, Assert.Throws<AccountsUnusable>(Open).Trouble);
        // Had the refused start created the folder, the next start would find an empty one and
        // accept it.
        Assert.False(Directory.Exists(disk));
        Directory.Move($"{disk}-gone", disk);
        Open();

        void Open()
        {
            // `disk` lies outside `home`, so the accounts can vanish while the settings stay. The
            // store is disposed at once, which lets the test move the folder afterwards.
            HomeSettings settings = HomeSettings.Load(home);
            settings.accounts = disk;
            HomeServer.OpenAccounts(settings, home).Dispose();
        }
    }

    /// <summary>The very first start may have been interrupted before anything was written.</summary>
    [Fact]
    public void An_empty_accounts_file_is_an_error_only_if_accounts_were_stored_before()
    {
        string home = Path.Combine(Folder, "home");
        string file = Path.Combine(home, "accounts.db");
        HomeSettings.Load(home);
        File.WriteAllText(file, "");
        Open();
        Assert.True(new FileInfo(file).Length > 0);
        // The file is now the same as before the first call, yet it must be refused. The
        // difference has to be recorded outside this file.
        File.WriteAllText(file, "");
        Assert.Equal(AccountsTrouble.Damaged, Assert.Throws<AccountsUnusable>(Open).Trouble);

        void Open() => HomeServer.OpenAccounts(HomeSettings.Load(home), home).Dispose();
    }

    /// <summary>
    /// If the file were replaced, the new one would not name the folder of the accounts, and other computers would not know its keys.
    /// </summary>
    [Fact]
    public void Settings_with_a_syntax_error_are_not_overwritten()
    {
        string file = Path.Combine(Folder, HomeSettings.FileName);
        // Without its quotation marks, the address is neither a JSON string nor a JSON number, so
        // the whole file can't be parsed.
        string edited = File.ReadAllText(file).Replace("\"127.0.0.1\"", "192.168.1.5", StringComparison.Ordinal);
        File.WriteAllText(file, edited);
        Assert.Contains(file, Assert.Throws<InvalidDataException>(() => HomeSettings.Load(Folder)).Message, StringComparison.Ordinal);
        Assert.Equal(edited, File.ReadAllText(file));

        // `FolderIn` reads the settings in the folder of an earlier version, and must not fail either
        string data = Path.Combine(Folder, "data");
        string former = Path.Combine(data, "RuneClash-home-1");
        Directory.CreateDirectory(former);
        File.Copy(file, Path.Combine(former, HomeSettings.FileName));
        // An empty accounts file beside the broken settings is enough for `FolderIn` to choose
        // this folder.
        File.WriteAllText(Path.Combine(former, "accounts.db"), "");
        Assert.Equal(former, HomeSettings.FolderIn(data));
    }

    /// <summary>
    /// A wrong value must not be replaced in the file. The default value would surprise the player, and new keys would shut out other
    /// computers.
    /// </summary>
    /// <param name="isShown">Whether the error contains the value. Keys are secret, so it contains only their names.</param>
    [Theory]
    [InlineData("host", "\"192.168.1.300\"")]
    [InlineData("host", "\"http://kitchen\"")]
    [InlineData("host", "\"\"")]
    [InlineData("httpPort", "\"24100\"")]
    [InlineData("tcpPort", "99999999999")]
    [InlineData("tcpPort", "0")]
    [InlineData("opponentWait", "-1")]
    [InlineData("opponentWait", "1E+50")]
    [InlineData("lessons", "\"no\"")]
    [InlineData("accounts", "\"D:\\new\"")]
    [InlineData("buildTarget", "\"{\"")]
    [InlineData("envelopeKey", "\"12\"", false)]
    public void A_setting_that_cannot_be_used_is_reported_by_name_and_not_changed(string name, string value, bool isShown = true)
    {
        string file = Path.Combine(Folder, HomeSettings.FileName);
        OrderedDictionary<string, object?> settings = K.Logic.JsonTree.ParseObject(File.ReadAllText(file))!;
        settings[name] = K.Logic.JsonTree.Parse(value);
        string edited = K.Logic.JsonTree.Write(settings);
        File.WriteAllText(file, edited);
        // The entry must repeat the value in the spelling of the test data, for example
        // `"tcpPort": 0`. For a key, the expected entry is the name alone, `"envelopeKey"`.
        Assert.Equal(isShown ? $"\"{name}\": {value}" : $"\"{name}\"", Assert.Throws<WrongSetting>(() => HomeSettings.Load(Folder)).Entry);
        Assert.Equal(edited, File.ReadAllText(file));
    }

    /// <summary>A player may write the file by hand, with only the settings that he wants.</summary>
    [Fact]
    public void A_few_settings_are_enough()
    {
        string home = Path.Combine(Folder, "home");
        Directory.CreateDirectory(home);
        // The text has a comma after its last setting and a name that the server doesn't know.
        // Both are accepted.
        File.WriteAllText(
            Path.Combine(home, HomeSettings.FileName),
            """{ "host": "kitchen-2.local", "opponentWait": 0.123456789, "later": [1], }"""
        );
        HomeSettings settings = HomeSettings.Load(home);
        Assert.Equal(("kitchen-2.local", 0.123456789f), (settings.host, settings.opponentWait));
        File.WriteAllText(Path.Combine(home, HomeSettings.FileName), """{ "host": "kitchen-2.local", "oponentWait": 2 }""");
        // The unknown name `later` passed above, but a name that is one letter short of
        // `opponentWait` is reported. If it were ignored, the player's value would have no effect
        // and he would not learn why.
        Assert.Equal("\"oponentWait\"", Assert.Throws<WrongSetting>(() => HomeSettings.Load(home)).Entry);
    }

    [Fact]
    public void A_server_that_is_killed_again_and_again_and_has_wrong_clocks_loses_and_doubles_nothing()
    {
        string home = Path.Combine(Folder, "killed");
        using KilledServer server = new(home, seed: 3);
        server.Live(kills: 20);
        // A deed that was cut short by a kill may end up kept or undone, so both are counted.
        int cut = server.Days.Sum(static day => day.Kept + day.Undone);
        // These bounds make sure that the run met enough wrong clocks, days and interrupted deeds
        // to be worth something.
        Assert.True(server.WrongClocks > 3 && server.Days.Count > 4 && cut > 4, $"{server.Days.Count} days, {cut} deeds were cut");
    }
}
