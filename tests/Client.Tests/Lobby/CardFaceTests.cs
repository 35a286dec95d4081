/*
 * Checks what CardUiSimple.SetData puts on a card for a given screen, card and state of the
 * player's collection. Face takes a card from the deck demo and gives it the optional parts. The
 * tests then change the player's card or the card's table row before they call SetData, and read
 * the result from the Active flags and the label texts.
 */
using Gantry;
using K.HTTP;
using K.Logic;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>A card as offers, prizes and decks show it.</summary>
public sealed class CardFaceTests : ScreenTest
{
    private const int Watch = 2101, Maud = 1101;

    /// <summary>The player has come to rank 3.</summary>
    [Theory]
    [InlineData(enumPrevUIType.shop, true, 9, "owned")]
    [InlineData(enumPrevUIType.shop, false, 9, "Not yours yet")]
    [InlineData(enumPrevUIType.teamShop, true, 3, "owned")]
    [InlineData(enumPrevUIType.teamShop, false, 3, "Not yours yet")]
    [InlineData(enumPrevUIType.teamShop, false, 4, "Rank 4, locked")]
    public void An_offer_tells_why_the_player_has_no_such_card(enumPrevUIType screen, bool isOwned, int unlockRank, string told)
    {
        CardUiSimple face = Face();
        CardProperty row = DB.Instance.FindCardProperty(Watch)!;
        (int former, row.UNLOCK_RANK) = (row.UNLOCK_RANK, unlockRank);
        // GetCard returns an entry for a card that the player lacks, too; the state alone, 1 or 0,
        // decides here whether it counts as owned.
        MainSystem.userData.GetCard(Watch)!.state = isOwned ? 1 : 0;
        face.SetData(screen, Watch, false);
        // The row belongs to the table in DB.Instance. Its rank is put back before the assertion,
        // so that a failed case can't leave the changed rank behind.
        row.UNLOCK_RANK = former;
        // Turns three parts into one text. At rank 3 in the team shop, an unlock rank of 3 gives
        // "Not yours yet" and 4 gives "Rank 4, locked", while the shop ignores even rank 9.
        Assert.Equal(told, !face.notHaveObj!.Active ? "owned" : face.lbNotHaveReaon!.text + (face.sprNotHaveLockIcon!.Active ? ", locked" : ""));
        Assert.Equal(isOwned, face.cardInfoObj!.Active);
    }

    [Fact]
    public void Copies_are_counted_towards_the_next_level_but_not_for_prizes_and_heralds()
    {
        CardUiSimple face = Face();
        Card own = MainSystem.userData.GetCard(Watch)!;
        (own.level, own.count) = (1, 3);
        int needed = DB.Instance.FindCardUpgradeCostWithNextLevel(DB.Instance.FindCardProperty(Watch)!.CARD_RARITY, 1)!.REQ_COUNT;
        face.SetData(enumPrevUIType.shop, Watch, false);
        // Split and [^1] drop everything up to the last bracket, such as a colour code, and the
        // spaces go as well, so only the bare "3/" and the needed number are compared.
        Assert.Equal((true, $"3/{needed}"), (face.countGauge!.Obj.Active, face.countGauge.Label_Amount!.text.Split(']')[^1].Replace(" ", "", System.StringComparison.Ordinal)));

        // The same face is used again with its gauge still visible, so SetData has to hide it and
        // not merely leave it alone.
        face.SetData(enumPrevUIType.reward, Watch, false);
        Assert.False(face.countGauge.Obj.Active);
        face.SetData(enumPrevUIType.shop, Maud, true);
        Assert.Equal((false, "", ""), (face.countGauge.Obj.Active, face.lbCost!.text, face.lbLevel!.text));
    }

    /// <summary>With all parts that a face can have.</summary>
    private static CardUiSimple Face()
    {
        ReplayDemos.Deck();
        Steps(1);
        CardUiSimple face = Engine.FindAll<CardUiSimple>()[0];
        Transform place = face.Transform;
        // The parts become children of the card and are assigned to its fields, through which the
        // tests read what SetData has done to them.
        face.countGauge = UiTree.Add(place, Assets.Load<Blueprint>("ui/common/gauge_count")!).Get<GUIGauge>();
        (face.notHaveObj, face.cardInfoObj, face.sprNotHaveLockIcon) = (Engine.New("strip", place), Engine.New("info", place), Engine.New("lock", place));
        face.lbNotHaveReaon = Engine.New("reason", place).Add<UILabel>();
        return face;
    }
}
