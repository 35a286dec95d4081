using System.IO;
using System.Text.RegularExpressions;

namespace RuneClash.Tests;

/// <summary>
/// The folders of the client have an order, and code may only use the folders before its own. For the other direction there are events and
/// interfaces.
/// </summary>
public sealed partial class RoomTests
{
    private static readonly string[] Rooms =
    [
        "Tools",
        "Media",
        "Net",
        "Accounts",
        "Sdk",
        "Ui",
        "Battle",
        "Lobby",
        "Tutorial",
        "App",
        "TestBridge",
    ];

    /// <summary>
    /// Exceptions from this rule: files, the types of later folders that they use, and the reason. Add one only where an event or an
    /// interface would hide what happens.
    /// </summary>
    private static readonly (string Place, string Types, string Why)[] Exceptions =
    [
        ("", "MainSystem GameMain Program", "all meet at the hub"),
        ("", "SceneBase", "a scene of any room is one"),
        ("App/Hub/MainSystem.cs", "QuilletSDK", "starts the bridge for test programs"),
        (
            "Tools/Device/NativePlugin.cs",
            "NativePluginCallback AppManifest IOutsideObject ClassLoader",
            "the device is reached through the publisher's kit"
        ),
        ("Net/Http/", "TalkSystem TcpServerSelector", "a reply may end the session or name other servers"),
        (
            "Net/Patch/BundleManager.Patch.cs",
            "enumLoginType GUIWindow GUIWindow_PopupOk GUIWindow_PopupOkCancel PopupOk PopupOkCancel",
            "the player is asked before much is fetched"
        ),
        ("Net/Tcp/TcpNetClient", "UserData ChatMsgCommander NetworkPacketsExtension", "a connection tells who comes"),
        ("Accounts/Chat/FriendlyMatchManager.cs", "ToastFriendlyMatch enumFriendlyMatchToastType", "an invitation is shown at once"),
        ("Accounts/Logs/LogManager.Readers.cs", "GameMainForGantry", "the log tells of the battle that runs"),
        (
            "Accounts/Sessions/",
            "SceneGame GameUserInput WatchedBattle TrainingAI AiBattle GUIDraft GUIWindow GUIWindow_Draft GUIWindow_PopupOk PopupOk",
            "a session leads into its battle, and out of it"
        ),
        (
            "Sdk/",
            "GUIWindow_PlatformPage PlatformPage GUIWindow_PopupHouseCode PopupHouseCode GUIWindow_SelectAccount "
                + "PopupSelectAccount GUIWindow_PopupOkCancel GUIWindow_PopupQuit PopupOkCancel PopupRewardList DemoPlayer HomeAgent "
                + "QuilletInternal",
            "the publisher's pages are windows of ours"
        ),
        ("Ui/Effects/", "FX FxScaleType", "widgets burn as units do"),
        ("Ui/Screen/LetterBoxSystem.cs", "GameCameraSetting", "bars follow the battle's camera"),
        ("Battle/Results/", "NoticeBase UIRewardCard", "the result shows rewards as the lobby does"),
        (
            "Battle/Scene/SceneGame.",
            "SceneLobby MainUI GUITeam UITeamMainStatus GUIOutgameModeSystem GUIWindow_MatchingLumenTvBg MatchingLumenTvBg "
                + "PopupRewardList LoadingTutorialBg",
            "the ways out of a battle lead there"
        ),
        ("Lobby/", "TrainingStage", "a card's training begins at its window"),
    ];

    [Fact]
    public void No_folder_uses_a_later_one()
    {
        string client = Repository.Find("src/Client")!;
        Dictionary<string, string> files = Rooms
            .SelectMany(room => Directory.EnumerateFiles(Path.Combine(client, room), "*.cs", SearchOption.AllDirectories))
            .ToDictionary(
                file => Path.GetRelativePath(client, file).Replace('\\', '/'),
                static file => NotCode().Replace(File.ReadAllText(file), "")
            );
        // The client adds members to the partial classes of `src/Records`. These classes belong to no folder of the client, so all folders
        // may use them.
        Dictionary<string, string> records = Directory
            .EnumerateFiles(Repository.Find("src/Records")!, "*.cs")
            .ToDictionary(static file => Path.GetFileName(file), File.ReadAllText);
        ILookup<string, int> homes = files
            .Concat(records)
            .SelectMany(TypesIn)
            .Distinct()
            .ToLookup(static type => type.Name, static type => type.Room);

        List<string> uses = [];
        foreach ((string file, string text) in files)
        {
            // skip names that are also members or variables in this file
            HashSet<string> others = [.. OtherName().Matches(text).Select(static found => found.Groups["name"].Value)];
            foreach (string name in Name().Matches(text).Select(static found => found.Value).Distinct())
                if (
                    homes[name].ToArray() is [var home]
                    && home > RoomOf(file)
                    && !others.Contains(name)
                    && !Exceptions.Any(known =>
                        file.StartsWith(known.Place, StringComparison.Ordinal) && known.Types.Split(' ').Contains(name)
                    )
                )
                    uses.Add($"{file} uses {name} of {Rooms[home]}");
        }
        Assert.True(uses.Count == 0, string.Join('\n', uses));

        // nested types, whose declarations are indented, belong to no folder: -1
        static IEnumerable<(string Name, int Room)> TypesIn(KeyValuePair<string, string> file) =>
            TypeName().Matches(file.Value).Select(found => (found.Groups[2].Value, found.Groups[1].Length > 0 ? -1 : RoomOf(file.Key)));
    }

    [Fact]
    public void No_project_compiles_files_from_the_folder_of_another()
    {
        string root = Repository.Find("")!;
        string[] projects =
        [
            .. ((string[])["src", "tests", "benchmarks"]).SelectMany(folder =>
                Directory.EnumerateFiles(Path.Combine(root, folder), "*.csproj", SearchOption.AllDirectories)
            ),
        ];
        Assert.NotEmpty(projects);
        Assert.DoesNotContain(projects, static project => ForeignFile().IsMatch(File.ReadAllText(project)));
    }

    private static int RoomOf(string file) => Array.IndexOf(Rooms, file.Split('/')[0]);

    [GeneratedRegex("""//.*|"(\\.|[^"\\\n])*"|^(global )?using [^(\n]*;|^namespace .*""", RegexOptions.Multiline)]
    private static partial Regex NotCode();

    [GeneratedRegex("""<Compile\s+Include="([^"]*;)?\.\./""")]
    private static partial Regex ForeignFile();

    [GeneratedRegex(@"^([ \t]*)(?:[a-z]+ )*(?:class|struct|interface|enum|record) (\w+)", RegexOptions.Multiline)]
    private static partial Regex TypeName();

    [GeneratedRegex(@"(?<![.\w])[A-Za-z_]\w*")]
    private static partial Regex Name();

    // Finds three kinds of names: those of variables, parameters, methods and properties, which follow a type; those before a colon or =,
    // as in named arguments and initializers; and those alone in a line, as in enums.
    [GeneratedRegex(
        @"(?<!\b(?:new|return|is|as|case|not|or|and|out|ref|class|else|in|where|await))(?<=[\w>\]?)]) (?<name>\w+)\s*(?:=|\(|\{ *(?:get|init)|[,;)])"
            + @"|[({,]\s*(?<name>\w+)\s*(?::(?!:)|=(?![=>]))|^\s*(?<name>\w+)(?: = [^;\n]*)?,\s*$",
        RegexOptions.Multiline
    )]
    private static partial Regex OtherName();
}
