/*
 * Maps the name of a window to a phrase that says when it opens and which test or demo shows it.
 * The table is built once and handed out as read-only. The test and demo names in the phrases are
 * plain strings that the compiler doesn't check, so renaming a test means editing its phrase by
 * hand.
 */
namespace RuneClash.Tests.Live;

/// <summary>
/// Windows that <see cref="CuriousGame"/> doesn't always open. Each text says when the game opens the window, and which test or demo shows
/// it.
/// </summary>
internal static class OtherDoors
{
    /// <summary>
    /// Keys must match exactly, including case. A repeated key would silently replace the earlier
    /// text, and indexing with an absent name throws, so use TryGetValue for a window that may not
    /// be listed.
    /// </summary>
    public static IReadOnlyDictionary<string, string> To { get; } =
        new Dictionary<string, string>
        {
            ["Draft"] = "in a draft against another player: ArenaRunTests",
            ["InGameEndUI"] = "after a battle in the arena, which needs a deck of its own: ArenaRunTests",
            ["PopupDeckSlotSuggest"] = "when a deck with a gap is left: DeckSavingTests",
            ["PopupDeckSelector"] = "with a second Herald, if the walk selects him last: CardDemos.OtherHerald",
            ["PopupGoodsOk"] = "when a team is renamed: TeamNameTests",
            ["PopupHouseCode"] = "on another machine: HouseCodeTests",
            ["SelectAccount"] = "on another machine: HouseCodeTests",
            ["PopupTutorial"] = "in lessons: ScreenLessonTests",
            ["PopupTutorialSkip"] = "in lessons: FirstEveningTests",
            ["TeamMissionRewardPopup"] = "after a team's week: SeasonChangeTests",
            ["PopupTutorialHRInfo"] = "when a new Herald is bought: ShopTests",
            ["PopupReplaySearchOption"] = "never opened by the game: ReplayDemos.SearchReplays",
            ["UISocialReplayPopup"] =
                "from the row of a shared battle, which later messages may have scrolled out of view: ReplayDemos.SharedReplay",
            ["DemoPage"] = "the window manager's own demo",
            ["Crowded"] = "the window manager's own demo",
        };
}
