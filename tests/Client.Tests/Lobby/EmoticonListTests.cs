/*
 * Tests dragging an emoticon from the editor's list to the deck, once with a drop after the list
 * has scrolled and once with the drag given up. Both tests end by checking that no dragged item is
 * left behind.
 */
using Gantry;
using K.HTTP;
using K.Logic;
using Trellis;

namespace RuneClash.Tests.Lobby;

/// <summary>The list of emoticons is longer than its window, so it scrolls.</summary>
public sealed class EmoticonListTests : ScreenTest
{
    /// <summary>Slots that scroll out of view are used again for other emoticons.</summary>
    [Fact]
    public void A_dragged_emoticon_stays_the_same_while_its_list_scrolls()
    {
        EmoticonDemos.Editor();
        Steps(60);
        GUIEmoticonUI editor = MainSystem.GUIMgr.GetUI<GUIWindow_EmoticonUI>()!.GetUI<GUIEmoticonUI>()!;
        UserData player = MainSystem.userData;
        // Gives the player every emoticon in the table, so the list is long enough to scroll.
        Emoticon[] all = [.. DB.Instance.FindEmoticonPropertyToList().Select(static row => new Emoticon { emoticonId = row.GetKey() })];
        player.SetEmoticon(all);
        // The counter of Select starts at 0, but the places are numbered from 1.
        player.SetEquipedEmoticon([.. all.Take(5).Select(static (own, i) => new Emoticon { emoticonId = own.emoticonId, index = i + 1 })]);
        editor.onVisible();
        Steps(3);
        OutGameEmoticonSlot coming = editor.m_ScrollView!.mList[0].Target!.Get<OutGameEmoticonSlot>()!;
        int taken = coming.Data!.EmoticonId;
        HoldWhileTheListTurns(coming.Obj);
        // Proves that the first item shows another emoticon by now. Without this, the check of the
        // deck would say nothing about slots that are used again.
        Assert.NotEqual(taken, editor.m_ScrollView.mList[0].Target!.Get<OutGameEmoticonSlot>()!.Data!.EmoticonId);
        Finger.Move(editor.m_DeckSlots[2].Obj);
        Steps(2);
        Feed.Release();
        Steps(3);
        Assert.Equal(taken, editor.m_DeckSlots[2].Data!.EmoticonId);
        Assert.Empty(DragItem.draggedItems);
    }

    [Fact]
    public void The_right_mouse_button_puts_a_dragged_emoticon_back()
    {
        EmoticonDemos.Editor();
        Steps(60);
        GUIEmoticonUI editor = MainSystem.GUIMgr.GetUI<GUIWindow_EmoticonUI>()!.GetUI<GUIEmoticonUI>()!;
        OutGameEmoticonSlot dragged = editor.m_ScrollView!.mList[0].Target!.Get<OutGameEmoticonSlot>()!;

        // GiveUp stands in for the drop, so the drag ends while it is over the deck.
        Carry(dragged.Obj, editor.m_DeckSlots[2].Obj, Feed.GiveUp);

        Assert.False(editor.CheckModifyEmoticons());
        Assert.True(dragged.Obj_Front!.Active);
        Assert.Empty(DragItem.draggedItems);
    }
}
