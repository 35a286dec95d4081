/*
 * Opens a page with a demo found by its name, then asks the UI trigger about every value of
 * BT_TriggerUITypes and compares those it confirms.
 */
using K.Logic.BT;
using RuneClash.Tutorial;

namespace RuneClash.Tests;

/// <summary>The conditions with which lessons wait for a window or for one of its pages. Each demo shows such a page.</summary>
public sealed class ScreenConditionTests : ScreenTest
{
    [Theory]
    [InlineData(nameof(TeamDemos.TeamShop), BT_TriggerUITypes.UI_Team, BT_TriggerUITypes.UI_Team_Shop)]
    [InlineData(nameof(TeamDemos.CardSwapWithoutWish), BT_TriggerUITypes.UI_Team, BT_TriggerUITypes.UI_Team_CardExchange)]
    [InlineData(nameof(TeamDemos.AskForWhich), BT_TriggerUITypes.UI_CardBook, BT_TriggerUITypes.UI_CardBook_CardExchange)]
    [InlineData(nameof(LessonWindowDemos.Deck), BT_TriggerUITypes.UI_Deck, BT_TriggerUITypes.UI_Deck_DeckSlot_1stTab)]
    public void Conditions_tell_the_pages_of_a_window_apart(string demo, params BT_TriggerUITypes[] expected)
    {
        (typeof(TeamDemos).GetMethod(demo) ?? typeof(LessonWindowDemos).GetMethod(demo))!.Invoke(null, null);
        Steps(60);
        // Going through the whole enum also catches conditions that are wrongly true.
        // Enum.GetValues sorts by value, so the expected types must be in that order, with the
        // window before its page.
        Assert.Equal(
            expected,
            Enum.GetValues<BT_TriggerUITypes>()
                .Where(static type => MainSystem.GameMain.Trigger_.UiEvent_.onEnterUI!(new BT_TriggerUI(new() { type = type })))
        );
    }
}
