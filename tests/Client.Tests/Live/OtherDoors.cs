namespace RuneClash.Tests.Live;

/// <summary>Windows that a walk of a few minutes doesn't always open, each with the reason and the test or demo that shows it.</summary>
internal static class OtherDoors
{
    public static IReadOnlyDictionary<string, string> To { get; } =
        new Dictionary<string, string>
        {
            ["Draft"] = "when two meet there: ArenaRunTests",
            ["InGameEndUI"] = "after a battle of the arena, which needs a deck from there: ArenaRunTests",
            ["PopupDeckSlotSuggest"] = "from a deck with a gap: DeckSavingTests",
            ["PopupDeckSelector"] = "with a second Herald, if the walk looks at him last: CardDemos.OtherHerald",
            ["PopupGoodsOk"] = "with another name for a team: TeamNameTests",
            ["PopupHouseCode"] = "on another machine: HouseCodeTests",
            ["SelectAccount"] = "on another machine: HouseCodeTests",
            ["PopupTutorial"] = "in lessons: ScreenLessonTests",
            ["PopupTutorialSkip"] = "in lessons: FirstEveningTests",
            ["TeamMissionRewardPopup"] = "after a team's week: SeasonChangeTests",
            ["PopupTutorialHRInfo"] = "with a Herald whom one did not have: ShopTests",
            ["PopupReplaySearchOption"] = "of no use to players, and opened by nothing: ReplayDemos.SearchReplays",
            ["UISocialReplayPopup"] =
                "where the team has gone on talking since a battle was shown to it, its row is out of sight: ReplayDemos.SharedReplay",
            ["DemoPage"] = "the window manager's own demo",
            ["Crowded"] = "the window manager's own demo",
        };
}
