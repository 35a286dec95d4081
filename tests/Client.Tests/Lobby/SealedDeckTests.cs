using K.NetworkPackets;
using RuneClash.Lobby;

namespace RuneClash.Tests.Lobby;

/// <summary>A player opens boxes, and builds his deck for the sealed arena from their cards.</summary>
public sealed class SealedDeckTests : ScreenTest
{
    [Fact]
    public void After_the_boxes_a_Herald_has_to_be_chosen_and_gaps_are_filled_at_the_end()
    {
        ModeDemos.Boxes();
        Steps(60);
        MainSystem.GUIMgr.OnBack(false);
        SealedDeckEditor_UI editor = MainSystem.GUIMgr.GetUI<GUIWindow_SealedDeckEditor>()!.GetUI<SealedDeckEditor_UI>()!;
        Steps(45);
        Assert.True(editor.hrPageRoot!.OwnActive);
        Tap("others/frame/close");
        string frame = FrameOfHerald();
        Tap("done");
        Steps(30);
        Assert.True(editor.hrPageRoot.OwnActive);
        Tap("other");
        Tap("done");
        Steps(30);
        Tap("PopupDeckSlotSuggest/ok");
        K.HTTP.ModeDeck deck = MainSystem.userData.GetModeDeck((int)GAME_TYPE.Arena_sealed)!;
        Assert.True(UserData.AvailableSealedDeck(deck));
        Assert.Distinct(deck.slots!.Select(static slot => slot.cardBaseId));
        // for each card of another kind, the editor suggests two creatures
        Assert.InRange(
            deck.slots!.Count(static slot =>
                K.Logic.DB.Instance.FindCardProperty(slot.cardBaseId)!.CARD_TYPE == K.Logic.enumCardType.CREATURE
            ),
            4,
            5
        );

        // his card lies face down again when the next run begins
        Assert.NotEqual(frame, FrameOfHerald());
        deck.hrId = 0;
        editor.AllRefresh();
        Assert.Equal(frame, FrameOfHerald());

        string FrameOfHerald() => editor.Obj_HrCard!.Transform.Find("frame")!.Obj.Get<Trellis.UISprite>()!.spriteName;
    }
}
