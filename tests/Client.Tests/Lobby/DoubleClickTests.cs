using Gantry;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>Many players double-click everything. The second click must not undo the first.</summary>
public sealed class DoubleClickTests : ScreenTest
{
    private const int Arrival = 70;
    private const int BetweenClicks = 3;

    [Theory]
    [InlineData("CardDemos.Detail", "PopupCardInfo_Detail/raise", "PopupCardInfo_Detail/confirm")]
    [InlineData("CardDemos.Decks", "gold", "gold/about_gold")]
    [InlineData("CardDemos.Book", "CardBookUI/filter", "CardBookUI/filters")]
    [InlineData("LobbyDemos.Watching", "PopupLumenTv/filter", "PopupLumenTv/filters")]
    [InlineData("ModeDemos.Deck", "Sealed_DeckEditUI2/deck/herald", "Sealed_DeckEditUI2/others")]
    [InlineData("TeamDemos.Chat", "faces/more", "faces/allFaces")]
    [InlineData("TeamDemos.Search", "region", "region/list")]
    [InlineData("TeamDemos.Members", "members/editNotice", "members/write")]
    [InlineData("LobbyDemos.Searching", "search/root/cancel", "search/root/above", false)]
    [InlineData("ProfileDemos.CopyingDeck", "copyPage/close", "copyPage", false)]
    public void Two_clicks_do_the_same_as_one(string demo, string button, string part, bool isSeen = true)
    {
        Demos.All[demo]();
        Steps(Arrival);
        SceneObject changed = Find(part);
        Assert.NotEqual(isSeen, changed.Active);
        Finger.Tap(Find(button));
        Steps(BetweenClicks);
        Feed.Press();
        Feed.Release();
        Steps(Arrival);
        Assert.Equal(isSeen, changed.Active);
    }

    /// <summary>
    /// The first press of Enter ends the input of the name, or shows the effect of the next level. The second one comes so soon after it
    /// that it is ignored.
    /// </summary>
    [Theory]
    [InlineData("TeamDemos.Found", "found", "Quick Hands")]
    [InlineData("CardDemos.Detail", "PopupCardInfo_Detail/confirm", "")]
    public void Two_presses_of_Enter_buy_nothing(string demo, string price, string name)
    {
        Demos.All[demo]();
        Steps(Arrival);
        int paid = 0;
        Find(price).Get<UIButton>()!.onClick.Add(() => paid++);
        if (name != "")
        {
            MainSystem.GUIMgr.Obj.All<InputField>().First(static field => field.Obj.Active).isSelected = true;
            Steps(2);
            Type(name);
        }
        Enter();
        Enter();
        Steps(Arrival);
        Assert.Equal(0, paid);
        Enter();
        Assert.Equal(1, paid);
    }

    /// <summary>
    /// Many players press Enter to go on, for example when an offer has opened by itself. That must not buy anything, except in answer to a
    /// question.
    /// </summary>
    [Theory]
    [InlineData("PassDemos.Promotion", "PopupLumenPassPromotion/price", 0)]
    [InlineData("ShopDemos.Card", "PopupCardInfo_Detail/buy", 0)]
    [InlineData("ShopDemos.Question", "PopupShopProductInfo/price", 1)]
    public void Enter_buys_something_only_in_answer_to_a_question(string demo, string price, int paid)
    {
        Demos.All[demo]();
        Steps(Arrival);
        int pressed = 0;
        Find(price).Get<UIButton>()!.onClick.Add(() => pressed++);
        Enter();
        Assert.Equal(paid, pressed);
    }

    [Fact]
    public void Two_presses_of_Enter_do_not_confirm_a_name()
    {
        LobbyDemos.NewName();
        Steps(Arrival);
        Type("Otto");
        Enter();
        Enter();
        SceneObject question = Find("PopupNickCreate").Transform.Find("answer")!.Obj;
        Assert.True(question.Active);
        Steps(Arrival);
        Enter();
        Assert.False(question.Active);
    }

    private static void Enter()
    {
        Feed.KeyDown(Key.Return);
        Steps(1);
        Feed.KeyUp(Key.Return);
        Steps(BetweenClicks);
    }
}
