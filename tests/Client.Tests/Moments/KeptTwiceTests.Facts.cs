/*
 * Checks that windows of the game agree on what they show of the same fact, such as the player's
 * points or the end of the season. One session runs through the whole test: the changes are made
 * one after another and none is undone. After each change, Show opens the windows of Readable in
 * turn and returns their texts, which are kept under the short window names. The places in Facts
 * then lead to single labels in these texts, and Read reduces each label to what can be compared.
 * Disagreements are gathered over all rounds and reported together at the end.
 */
using System.Text.RegularExpressions;
using Gantry;
using K.HTTP;
using RuneClash.Tests.Live;
using Pages = RuneClash.Lobby.OutGameUserInfoUI_Popup.UserInfoUIWindows;

namespace RuneClash.Tests.Moments;

// Facts that more than one window shows.
public sealed partial class KeptTwiceTests
{
    /// <summary>Windows by the names that <see cref="Facts"/> uses, with the way to open them.</summary>
    private static readonly Dictionary<string, (Type Window, Action Open)> Readable = new()
    {
        ["lobby"] = (typeof(GUIWindow_MainUI), static () => { }),
        ["profile"] = (typeof(GUIWindow_OutGameUserInfoPopup), static () => SceneLobby.ShowUserInfoUI(Player.userId, Pages.BasicInfo)),
        ["battles"] = (typeof(GUIWindow_OutGameUserInfoPopup), static () => SceneLobby.ShowUserInfoUI(Player.userId, Pages.BattleInfo)),
        ["ranking"] = (typeof(GUIWindow_RankInfo), GUIRankInfo.ServerDataRecvAndShowUI),
        ["road"] = (typeof(GUIWindow_PopupRankPointReward), static () => RankPointReward_UI.AskAndShow(false)),
        ["decks"] = (typeof(GUIWindow_DeckEditor), SceneLobby.ShowDeckEditorUI),
        ["card"] = (
            typeof(GUIWindow_Cardinfo_Detail),
            static () =>
                SceneLobby.ShowCardInfoDetail(
                    OutGameCardDatas.Of(Player.GetSimpleDeckByDeckNo(Player.CurrentDeckIndex)!.slots![0].cardBaseId),
                    enumPrevUIType.deckedit
                )
        ),
        ["pass"] = (typeof(GUIWindow_LumenPass), static () => SceneLobby.ShowLumenPassUI()),
        ["upgrade"] = (typeof(GUIWindow_PopupLumenPassUpgrade), static () => PopupLumenPassUpgrade.Open(null)),
        ["friends"] = (typeof(GUIWindow_OutGameUserInfoPopup), SceneLobby.ShowFriends),
        ["friend"] = (
            typeof(GUIWindow_OutGameUserInfoPopup),
            static () => SceneLobby.ShowUserInfoUI(Player.friendTable.Keys.First(), Pages.BasicInfo)
        ),
        ["chat"] = (typeof(GUIWindow_Team), static () => GUITeam.Open()),
        ["members"] = (typeof(GUIWindow_Team), static () => GUITeam.Open(UITeamMainStatus.Info)),
        ["matches"] = (typeof(GUIWindow_Team), static () => GUITeam.Open(UITeamMainStatus.FriendlyMatch)),
        ["door"] = (typeof(GUIWindow_TeamInfo), static () => GUITeam_Info.Open(Player.PlayerTeamTag)),
        ["mission"] = (typeof(GUIWindow_TeamMissionProcess), static () => MainSystem.GUIMgr.ShowUI<GUIWindow_TeamMissionProcess>()),
        ["shares"] = (
            typeof(GUIWindow_TeamContributeListPopup),
            static () => MainSystem.GUIMgr.ShowUI<GUIWindow_TeamContributeListPopup>()
        ),
    };

    /// <summary>Each fact with the labels that show it. A label is given by the name of its window and the end of its path there.</summary>
    private static readonly (string Name, string[] Places)[] Facts =
    [
        (
            "his name",
            [
                "lobby upper left/player/nick",
                "profile name/nick",
                "members view/member_row/player",
                "door view/member_row/player",
                "shares view/share_row/player",
            ]
        ),
        (
            "his points",
            [
                "lobby player/points/label",
                "profile now/points",
                "ranking own/points",
                "road left/points",
                "members view/member_row/points",
                "door view/member_row/points",
            ]
        ),
        ("his best points", ["profile ever/bestPoints", "battles best/value"]),
        ("his rank", ["profile now/rankName", "ranking own/rankName"]),
        ("what he lacks for the season's prize", ["ranking missing/battles", "road missing/battles"]),
        ("the season's end", ["ranking below/rest", "road left/rest", "pass GUILumenPass2/time", "upgrade right/time"]),
        ("the season's name", ["pass left/plate/label", "upgrade right/season"]),
        ("who leads his deck", ["lobby front/herald/label", "decks deck/herald/name", "matches main/matches/name"]),
        ("how strong his Herald is", ["decks deck/herald/level", "battles favorites/first/level"]),
        ("what his cards cost", ["lobby tray/cost", "decks deck/cost"]),
        ("the level of a card", ["decks place0/root/levels/level", "card page/levels/level", "profile card0/front/level/label"]),
        ("its copies", ["decks place0/root/levels/copies/label", "card page/levels/copies/label"]),
        ("his friend's name", ["friends friend/nick", "friend name/nick"]),
        ("his friend's points", ["friends friend/points", "friend now/points"]),
        ("the team's name", ["lobby upper left/player/team", "profile team/teamName", "chat main/bar/label", "door frame/title/label"]),
        ("who is in it", ["members line/count", "door line[2]/count"]),
        ("its points", ["members members/season", "door line/season"]),
        ("its mission", ["chat mission/score", "mission GUITeam_MissionInfoPopup/allCount"]),
        ("the end of that", ["chat mission/rest", "mission GUITeam_MissionInfoPopup/next"]),
        (
            "his share in it",
            ["chat mission/share", "members view/member_row/share", "door view/member_row/share", "shares view/share_row/share"]
        ),
    ];

    /// <summary>
    /// The order matters, because each entry starts from the state that the ones before it have
    /// left. The new name, for example, still holds when the others change and when the season
    /// begins. The season comes last because it moves the clock forward for everything after it.
    /// </summary>
    private static readonly (string Name, Action Do)[] Changes =
    [
        ("he has won", static () => Fight<PvpEndResponse>(new PvpEndRequest(), "Win")),
        (
            "he has raised a card",
            static () =>
                Ask<CardUpgradeResponse>(
                    new CardUpgradeRequest(Player.GetSimpleDeckByDeckNo(Player.CurrentDeckIndex)!.slots![0].cardBaseId, false)
                )
        ),
        ("he has another name", static () => Ask<NickChangeResponse>(new NickChangeRequest { nick = "Ottilie" })),
        ("others have changed", static () => Array.ForEach(["Leave", "Rename", "ChangeFriend"], Act)),
        (
            "a new season has begun",
            static () =>
            {
                // PassTo sets the clocks of server and game together, so the pass below is opened
                // at the new time. What that Show returns is dropped, and the test reads the pass
                // again with the other windows.
                PassTo(Friday.AddDays(DaysLeft));
                // The pass first shows what the player still gets from the last season.
                Show(typeof(GUIWindow_LumenPass), static () => SceneLobby.ShowLumenPassUI());
            }
        ),
    ];

    /// <summary>
    /// Counted from Friday, which is noon in UTC, so the clock stops at noon four days later. It
    /// must reach past the end of the season, or the last change would begin no new one.
    /// </summary>
    private const int DaysLeft = 4;

    /// <summary>
    /// The labels are compared with each other and not with an expected value, so windows that are
    /// all wrong in the same way still pass.
    /// </summary>
    [Fact]
    public void A_fact_is_the_same_in_all_windows_that_show_it()
    {
        ArriveInTeam();
        // The window "friend" opens the first entry of the friend table, and First throws if that
        // is empty. "Leave" and "ChangeFriend" in Changes also come after these two.
        Array.ForEach(["Join", "Befriend"], Act);
        List<string> wrong = [];
        foreach ((string name, Action change) in Changes)
        {
            change();
            Wait();
            // ToDictionary opens all windows here, before the first comparison, so the facts of a
            // round share one set of texts. The key is the short name because several names share
            // a window type, as "profile" and "battles" do.
            Dictionary<string, SortedDictionary<string, string>> read = Readable.ToDictionary(
                static page => page.Key,
                static page => Show(page.Value.Window, page.Value.Open)
            );
            foreach ((string fact, string[] places) in Facts)
            {
                // Only the first space separates window and label, since paths may contain spaces
                // too: "lobby upper left/player/nick" looks for "upper left/player/nick" in
                // "lobby". A window name that Readable lacks throws here.
                string[] told = [.. places.Select(place => Read(read[place.Split(' ')[0]], place[(place.IndexOf(' ') + 1)..]))];
                // If all texts are equal, the first stands for all. An empty one counts as wrong,
                // or a fact whose labels are all missing would pass.
                if (told.Distinct().Count() > 1 || told[0] == "")
                    wrong.Add($"{name}, {fact}: {string.Join(", ", places.Zip(told, static (place, words) => $"{words} ({place})"))}");
            }
        }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    /// <summary>Text of a label. If there are digits in it, only the numbers are returned, because the words around them differ.</summary>
    private static string Read(SortedDictionary<string, string> words, string label)
    {
        // The slash before the label makes it match whole names in the path only. If several lines
        // match, the first in the dictionary's order is taken, and if none does, the result is
        // empty. Colour codes must go first, because the zeros in "[ff0000]Ann" would otherwise be
        // read as a number.
        string text = Colour()
            .Replace(words.FirstOrDefault(line => line.Key.EndsWith($"/{label}:UILabel.text", StringComparison.Ordinal)).Value ?? "", "");
        // Sorting makes the order in the sentence irrelevant: "3 of 10" and "10, now 3" both give
        // "10 3". A name with a digit is reduced to that digit as well.
        return text.Any(char.IsDigit)
            ? string.Join(' ', Number().Matches(text).Select(static number => number.Value).Order(StringComparer.Ordinal))
            : text;
    }

    /// <summary>
    /// Matches from an opening bracket to the next closing one, so "[-]" goes too, as does any
    /// other text in brackets.
    /// </summary>
    [GeneratedRegex(@"\[[^\]]*\]")]
    private static partial Regex Colour();

    /// <summary>
    /// Dots and commas stay in the number, so "1,250" is one match and differs from "1250". A full
    /// stop right after a number is kept as well, while "3:45" gives "3" and "45".
    /// </summary>
    [GeneratedRegex(@"\d[\d.,]*")]
    private static partial Regex Number();
}
