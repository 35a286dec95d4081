/*
 * Checks in two ways that players who share a computer don't see each other's data. The first test
 * reads the client's source as text, follows the key of each matched `Prefs` call to its
 * definition, and wants a player's id in it or an entry in `OfTheMachine` or `Handed`. The second
 * test signs players in through `SignIn` and compares two snapshots from `LookAround`, one where
 * the second player was alone and one where he came after a player whose data was changed.
 * `LookAround` walks the fields by reflection, and differences pass if their path starts with an
 * entry of `Kept`.
 */
using System.Collections;
using System.IO;
using System.Reflection;
using System.Text.RegularExpressions;
using System.Threading;
using Orvick;
using RuneClash.Net;
using RuneClash.Tests.Player;

namespace RuneClash.Tests.Moments;

/// <summary>Two players use the same computer in turn. Neither may find personal settings or data of the other.</summary>
public sealed partial class TwoOnOneMachineTests : PlayerTest
{
    /// <summary>Stored settings that all players of a computer share, with the reason.</summary>
    private static readonly Dictionary<string, string> OfTheMachine = new()
    {
        ["_option_quality _option_framerate sfxVolume bgmVolume user_lang"] =
            "depends on the screen, the loudspeakers and the language of the home",
        ["_option_preview _option_summonAlert _option_observeEmoticon _option_observeNotice _option_replayARMode _option_emoticon_mute"] =
            "the settings are shared by all players",
        ["_option_vibrate_runeclash _option_vibrate_match _option_vibrate_cardChange"] = "the settings are shared by all players",
        ["LumenTV_Filter CardBookUI_Sort"] = "order and filter of lists",
        ["user_deckIndex"] = "replaced at each login",
        ["reviewstate"] = "a store accepts one review from each computer",
        ["hr_mastery/user_id hr_mastery/card_id hr_mastery/point"] = "the last battle, stored together with its player",
        ["rejoinfirstregistts localpush_"] = "reminders are managed by the platform",
        ["channelconnect_tried log/app_install logo/film_seen"] = "once for each installation",
        ["bundle/patch_count bundle/update_notice_date"] = "all players use the same files",
    };

    /// <summary>Calls of `Prefs` that get their key as an argument, so it can't be checked here.</summary>
    private static readonly string[] Handed =
    [
        "GameConfigForGantry.Lists.cs: key",
        "LocalPush.cs: key",
        "TalkSystem.cs: roomTag",
        "ShopManager.News.cs: key",
    ];

    /// <summary>Data that may stay after another player has signed in, with the reason.</summary>
    private static readonly Dictionary<string, string> Kept = new()
    {
        ["GoldUnderLid."] = "reset when the open box closes",
        ["ReplayFile."] = "the folder for saved battles is shared by all players",
        ["GameConfigForGantry."] = "set by each sign-in",
        ["ShopManager.products"] = "the same for all players, and requested after each sign-in",
        ["ShopManager.relays"] = "the same for all players, and requested after each sign-in",
    };

    /// <summary>
    /// Works on the text alone, without running the client. A key passes if its text or the
    /// definitions behind it name the player, if they contain a listed literal, or if the call is
    /// in `Handed`.
    /// </summary>
    [Fact]
    public void Each_stored_setting_belongs_to_one_player_or_is_listed_as_shared()
    {
        HashSet<string> known = [.. OfTheMachine.Keys.SelectMany(static keys => keys.Split(' '))];
        // Names are taken out of `left` when a key uses them, so what remains at the end is listed
        // but not stored any more.
        HashSet<string> left = [.. known];
        List<string> faults = [];
        int own = 0;
        foreach (
            IGrouping<string?, string> folder in Directory
                .EnumerateFiles(Repository.Find("src/Client")!, "*.cs", SearchOption.AllDirectories)
                .Where(static file =>
                    !file.EndsWith("Prefs.cs", StringComparison.Ordinal) && !file.EndsWith("Demos.cs", StringComparison.Ordinal)
                )
                .GroupBy(Path.GetDirectoryName)
        )
        {
            // Definitions are searched in all files of the same folder, because a key may be used
            // in one file and defined in its neighbour.
            Dictionary<string, string> files = folder.ToDictionary(static file => Path.GetFileName(file), File.ReadAllText);
            foreach ((string file, string text) in files)
            foreach (string key in StoredKey().Matches(text).Select(static found => found.Groups[1].Value).Distinct())
            {
                // The key, followed by the definitions of the names that it contains, up to three levels deep.
                string whole = key;
                // For the key `KeyOf(id)`, the first round adds the definition of `KeyOf`, the
                // second adds those of the names in that definition, and the third goes one step
                // further. Definitions found before are added again, which does no harm because
                // the text is only searched.
                for (int i = 0; i < 3; i++)
                {
                    IEnumerable<string> names = Name().Matches(whole).Select(static name => name.Value).Distinct();
                    whole += string.Concat(names.Select(name => DefinitionOf(name, string.Join('\n', files.Values))));
                }
                // The player's id is looked for first. So a listed name whose key also contains
                // the id isn't removed from `left`, and the test then fails until the name is
                // taken off the list.
                if (whole.Contains("userId", StringComparison.Ordinal) || whole.Contains("PlayerId", StringComparison.Ordinal))
                    own++;
                else if (Literal().Matches(whole).FirstOrDefault(name => known.Contains(name.Groups[1].Value)) is { } name)
                    left.Remove(name.Groups[1].Value);
                else if (!Handed.Contains($"{file}: {key}"))
                    faults.Add($"{file} stores {key} for all players: put the player into the key, or the key into the list above");
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.Empty(left);
        // Without a lower limit the test would also pass if the patterns matched nothing.
        Assert.InRange(own, 15, 99);

        // Finds `string Name = ...;`, `string Name(...) => ...;` or a further name after a comma,
        // up to the semicolon. The result is empty if nothing matches, so unknown names add
        // nothing.
        static string DefinitionOf(string name, string code) =>
            Regex.Match(code, $@"(?:string|,) {name}(?:\([^)]*\))? =>?\s+([^;]+);").Value;
    }

    /// <summary>The first player's data is changed before the second player signs in.</summary>
    [Fact]
    public void A_player_who_signs_in_after_another_one_finds_none_of_his_data()
    {
        string own = VelmoraSDK.PlayerId;
        FreshGame.Enter();
        SignIn("second");
        // The picture to compare with: what the second player sees when nobody was there before
        // him.
        Dictionary<string, string> alone = LookAround(isSpoilt: false);
        FreshGame.End();
        FreshGame.Enter();
        SignIn("first");
        // The snapshot itself isn't needed here, only the changes. If a number is 5 for both
        // players, it becomes 6 now, and a 6 in `after` shows that it wasn't reset.
        LookAround(isSpoilt: true);
        SignIn("second");
        Dictionary<string, string> after = LookAround(isSpoilt: false);
        VelmoraSDK.PlayerId = own;
        Assert.InRange(alone.Count, 300, 9999);
        // The union also finds paths that exist in one snapshot only; the missing side is then
        // empty in the message.
        string[] left =
        [
            .. alone
                .Keys.Union(after.Keys)
                .Where(path => alone.GetValueOrDefault(path) != after.GetValueOrDefault(path) && !Kept.Keys.Any(path.StartsWith))
                .Select(path => $"{path}: {alone.GetValueOrDefault(path)} -> {after.GetValueOrDefault(path)}"),
        ];
        Assert.True(
            left.Length == 0,
            $"Data of the first player is left for the second one (see MainSystem.Welcome):\n{string.Join('\n', left)}"
        );
    }

    /// <summary>
    /// Starts the game if it isn't running and restarts it otherwise, so a second call in the same
    /// game is a change of player. Then it waits for the title and logs in with a prepared reply.
    /// </summary>
    private static void SignIn(string id)
    {
        VelmoraSDK.PlayerId = id;
        if (MainSystem.wasCreated)
            MainSystem.Restart();
        else
        {
            MainSystem.Begin = static () => MainSystem.ChangeScene(SceneEnum.Title, LoadingUI.None);
            MainSystem.LoadMain();
        }
        Steps(2);
        // The title needs many frames until it is ready.
        for (int i = 0; i < 5000 && (MainSystem.SceneChanging || MainSystem.SceneBase_ is not SceneTitle { IsReady: true }); i++)
        {
            Steps(1);
            // The pause gives other threads time to finish loading, which frames alone would not.
            Thread.Sleep(1);
        }
        // The loop also ends when its 5000 rounds are used up, so check that the title was really
        // reached.
        Assert.True(MainSystem.SceneBase_ is SceneTitle { IsReady: true });
        Player.PreProcessLogin();
        Login(Player, Reply());
    }

    /// <summary>Reads what the client remembers, such as plain values and the sizes of collections, by their paths.</summary>
    /// <param name="isSpoilt">Whether to change values after reading them.</param>
    private static Dictionary<string, string> LookAround(bool isSpoilt)
    {
        // `DeclaredOnly` leaves out inherited fields, because `Visit` goes through the base types
        // itself and would meet some of them twice. Each use has to add `Static` or `Instance`, or
        // no fields are returned.
        const BindingFlags All = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        Dictionary<string, string> seen = [];
        // Compares by reference, so objects with equal content are both visited, while objects
        // that refer to each other don't cause endless recursion.
        HashSet<object> met = new(ReferenceEqualityComparer.Instance);
        // Static fields of open generic types can't be read, so these types are left out.
        foreach (
            Type type in typeof(MainSystem).Assembly.GetTypes().Where(static type => !type.ContainsGenericParameters && IsOfPlayer(type))
        )
        {
            if (FreshGame.SingleOf(type) is { } single)
            {
                // This creates the instance if there is none yet.
                type.BaseType!.GetProperty("Instance")!.GetValue(null);
                Visit(type.Name, single, null);
            }
            foreach (
                FieldInfo field in type.GetFields(BindingFlags.Static | All).Where(static field => !field.IsLiteral && !field.IsInitOnly)
            )
                Visit($"{type.Name}.{field.Name}", field, null);
        }
        // Visited last: objects that were already met above keep their first path and aren't
        // repeated under `player`.
        Visit("player", typeof(MainSystem).GetField($"<{nameof(MainSystem.userData)}>k__BackingField", BindingFlags.Static | All)!, null);
        return seen;

        // Handles plain values, collections, objects to walk into, and missing records, in this
        // order. Anything else is neither recorded nor changed.
        void Visit(string path, FieldInfo field, object? owner)
        {
            object? value = field.GetValue(owner);
            // A null value has no type of its own, so the declared one is used. A null text is
            // therefore recorded as empty, and becomes "!" when spoilt.
            Type type = value?.GetType() ?? field.FieldType;
            if (Another(type, value) is { } other)
            {
                seen[path] = $"{value}";
                // If `isExpired` is true, the next change of the scene signs the player in again, so leave it as it is.
                if (isSpoilt && !field.IsInitOnly && field.Name != nameof(UserData.isExpired))
                    field.SetValue(owner, other);
            }
            else if (value is ICollection all)
            {
                // The number of elements stands for the content; the elements aren't visited.
                seen[path] = $"{all.Count} in it";
                Type[] of = type.GetGenericArguments();
                // An array can't grow, and a new element needs a value type or a public
                // constructor without parameters. A `List<string>` therefore stays as it is, while
                // a `List<int>` gets a 0.
                if (!isSpoilt || type.IsArray || !Array.TrueForAll(of, static one => one.IsValueType || one.GetConstructor([]) != null))
                    return;
                // The indexer accepts a key that is already there, such as 0, where `Add` would
                // throw. Collections that are neither dictionary nor list, such as a queue, are
                // left unchanged.
                if (value is IDictionary map)
                    map[Activator.CreateInstance(of[0])!] = Activator.CreateInstance(of[1]);
                else if (value is IList list)
                    list.Add(Activator.CreateInstance(of[0]));
            }
            else if (value != null && (IsOfPlayer(type) || IsRecord(type)) && met.Add(value))
            {
                // Private fields of a base class are returned only when that class itself is
                // asked, hence the walk up to `object`.
                for (Type? part = value.GetType(); part != null && part != typeof(object); part = part.BaseType)
                    // Leave out parameters of primary constructors, which are set when the object is created. Their fields end with `>P`.
                    foreach (
                        FieldInfo inner in part.GetFields(BindingFlags.Instance | All)
                            .Where(static inner => !inner.Name.EndsWith(">P", StringComparison.Ordinal))
                    )
                        Visit($"{path}.{inner.Name}", inner, value);
            }
            else if (value == null && IsRecord(type))
            {
                // An existing record is seen through the paths of its fields, so a missing one
                // needs its own entry to make the difference visible.
                seen[path] = "none";
                if (isSpoilt && !field.IsInitOnly && !type.IsAbstract && type.GetConstructor([]) != null)
                    field.SetValue(owner, Activator.CreateInstance(type));
            }
        }
    }

    /// <summary>
    /// Types of these namespaces are walked into, and an empty instance is put in place of null
    /// when spoiling. Types that only `IsOfPlayer` accepts are walked into but not created.
    /// </summary>
    private static bool IsRecord(Type type) => type.Namespace is "K.HTTP" or "K.Shop" or "K.NetworkPackets" or "K.MatchPackets";

    /// <summary>
    /// Chooses the types where the search starts, and also decides which objects it enters on the
    /// way.
    /// </summary>
    private static bool IsOfPlayer(Type type) =>
        (type.Namespace is "RuneClash.Accounts" or "RuneClash.Lobby" || type == typeof(TalkSystem) || type == typeof(FriendlyMatchManager))
        && !typeof(Gantry.Component).IsAssignableFrom(type)
        && type != typeof(DB_OutGame);

    /// <returns>A different value of the same type, if possible. null for types that are not listed here.</returns>
    private static object? Another(Type type, object? value) =>
        value switch
        {
            bool truth => !truth,
            int number => number + 1,
            long number => number + 1,
            float number => number + 1,
            double number => number + 1,
            Enum => Enum.GetValues(type).Cast<object>().LastOrDefault(other => !other.Equals(value)) ?? value,
            _ => type == typeof(string) ? value + "!" : null,
        };

    /// <summary>
    /// Words of two or more characters that begin with a capital letter, and `key`. Other
    /// lower-case names, such as parameters, aren't followed.
    /// </summary>
    [GeneratedRegex(@"\b[A-Z]\w+|\bkey\b")]
    private static partial Regex Name();

    /// <summary>
    /// Captures the first argument, up to a comma or the closing bracket. One level of inner
    /// brackets is allowed, so `Prefs.SetInt(KeyOf(a, b), 1)` gives `KeyOf(a, b)`.
    /// </summary>
    [GeneratedRegex(@"Prefs\.(?:Get|Set|Has|Delete)\w+\(\s*((?:[^(),]|\([^()]*\))+)")]
    private static partial Regex StoredKey();

    /// <summary>
    /// The group holds the text without its quotes, which must equal a listed name exactly.
    /// </summary>
    [GeneratedRegex("\"([^\"]+)\"")]
    private static partial Regex Literal();
}
