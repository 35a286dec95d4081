/*
 * Drags cards from a grid with a simulated pointer and checks where each ends up: in a target with
 * room, back in its cell, or as a copy. Take presses a card and pulls it, Over moves the pointer
 * to a target, and a release or a cancel ends the drag. The tests then let frames pass and compare
 * parents, positions and the static list DragItem.draggedItems, which must be empty once a drag is
 * over. A randomised test repeats this with copied trays and counts the cards.
 */
using CsCheck;
using Gantry;

namespace Trellis.Tests;

/// <summary>Uses four cards in a tray, and two targets above it, of which one is full.</summary>
public sealed class DragTests : EngineTest
{
    private readonly Transform stage;
    private readonly Transform tray;
    private readonly Transform place;
    private readonly Transform full;
    private readonly DragItem card;

    public DragTests()
    {
        stage = UiRoot.NewStage();
        tray = UiTree.Add(stage, "tray").Transform;
        tray.LocalPosition = new(0, -200, 0);
        Grid grid = tray.Obj.Add<Grid>();
        (grid.cellWidth, grid.pivot) = (100, UIWidget.Pivot.Center);
        // With cells 100 wide and a centred pivot, the four cards stand at -150, -50, 50 and 150.
        // When one leaves, the other three move to -100, 0 and 100.
        for (int i = 0; i < 4; i++)
        {
            SceneObject obj = UiTree.Add(tray, $"card {i}");
            obj.Add<UIWidget>().Resize(80, 100);
            obj.Add<BoxArea>();
            // A card hangs under the stage while it is dragged, so any card found directly under
            // the stage after a release has been lost.
            obj.Add<DragItem>().dragRoot = stage;
        }
        grid.Reposition();
        place = Place("place", -200);
        full = Place("full", 200);
        // One child uses up the single place that Place grants, so this target refuses cards.
        UiTree.Add(full, "taken");
        card = tray[1].Obj.Get<DragItem>()!;
        Steps(1);
    }

    /// <summary>
    /// Lists the cards in child order as number and x. The slice drops the five characters of "card
    /// ", so the second card reads "1:-50" at the start. Comparing this text checks order and
    /// position together.
    /// </summary>
    private string Tray =>
        string.Join(' ', Enumerable.Range(0, tray.Count).Select(i => $"{tray[i].Obj.Name[5..]}:{tray[i].LocalPosition.X}"));

    [Fact]
    public void A_target_takes_the_card_and_the_others_close_the_gap()
    {
        Take(card.Obj);
        Assert.Equal(stage, card.Transform.Parent);
        Assert.Same(card, Assert.Single(DragItem.draggedItems));
        Over(place.Obj);
        Assert.Equal(place.Position.X, card.Transform.Position.X, 0.5f);
        Feed.Release();
        // Thirty frames let the card and the grid come to rest, because the positions below are
        // compared exactly.
        Steps(30);
        Assert.Equal(place, card.Transform.Parent);
        Assert.Equal(Vec3.Zero, card.Transform.LocalPosition);
        Assert.Same(card, place.Obj.Get<DropTarget>()!.dropped);
        Assert.Equal("0:-100 2:0 3:100", Tray);
        Assert.Empty(DragItem.draggedItems);

        // The card can be dragged again from there. The full target doesn't take it, so it returns.
        Take(card.Obj);
        Over(full.Obj);
        Feed.Release();
        Steps(30);
        Assert.Equal((place, Vec3.Zero), (card.Transform.Parent, card.Transform.LocalPosition));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_card_that_no_target_takes_returns_to_its_own_cell(bool overFull)
    {
        string before = Tray;
        Take(card.Obj);
        if (overFull)
            Over(full.Obj);
        Feed.Release();
        Steps(30);
        Assert.Equal(before, Tray);
        // The card needs its area enabled again, or the pointer could not pick it up a second
        // time.
        Assert.True(card.Obj.Get<BoxArea>()!.Enabled);
    }

    [Fact]
    public void The_right_mouse_button_returns_the_card_to_its_own_cell()
    {
        string before = Tray;
        Take(card.Obj);
        // The pointer is over a target that has room, so only the cancel can explain why the card
        // goes back.
        Over(place.Obj);
        Feed.GiveUp();
        Steps(30);
        Assert.Equal(before, Tray);
    }

    [Fact]
    public void A_copy_is_dragged_while_the_card_stays()
    {
        card.cloneOnDrag = true;
        Take(card.Obj);
        DragItem copy = Assert.Single(DragItem.draggedItems);
        Assert.NotSame(card, copy);
        Assert.Equal(tray, card.Transform.Parent);
        Over(place.Obj);
        Feed.Release();
        Steps(30);
        Assert.Equal(place, copy.Transform.Parent);
        Assert.Equal(4, tray.Count);
    }

    /// <summary>Drops cards and copies in random places, and sometimes destroys a tray with its cards during the drag.</summary>
    [Fact]
    public void However_cards_are_dragged_none_is_lost_or_doubled() =>
        Gen.Int[0, int.MaxValue]
            .Sample(
                seed =>
                {
                    // All choices come from the seed, so a failing sample can be repeated. Samples
                    // run on one thread because they share the stage, the pointer and the static
                    // list of dragged items.
                    Random random = new(seed);
                    SceneObject own = Engine.Copy(tray.Obj, stage);
                    SceneObject other = Engine.Copy(tray.Obj, stage);
                    other.Transform.LocalPosition = new(0, 50, 0);
                    // The samples work on two copies of the tray. The original is hidden meanwhile
                    // and shown again at the end.
                    tray.Obj.SetActive(false);
                    for (int i = 0; i < 8; i++)
                    {
                        List<DragItem> cards = stage.Obj.All<DragItem>();
                        // This local hides the field of the same name. Cards that earlier rounds
                        // dropped into `place` can be drawn too.
                        DragItem card = cards[random.Next(cards.Count)];
                        card.cloneOnDrag = random.Next(2) == 0;
                        // Counted before the release, so that the difference afterwards tells
                        // whether `place` took something. With a copy dropped on the empty target
                        // it is 1 - 0, and one more card is expected; on a taken target it is 0,
                        // and the copy must vanish. A dragged original never changes the total.
                        int placed = place.Count;
                        int copies = card.cloneOnDrag ? 1 : 0;
                        Take(card.Obj);
                        Over(
                            random.Next(3) switch
                            {
                                0 => place.Obj,
                                1 => full.Obj,
                                _ => own,
                            }
                        );
                        // Once the other tray is gone, `closes` stays false and the counts are
                        // compared in all later rounds.
                        bool closes = other.IsAlive() && random.Next(6) == 0;
                        // Destroyed while the pointer is still down, so the drag may lose the tray
                        // that its card came from. The number of cards left then depends on that
                        // tray, which is why the count is skipped for this round.
                        if (closes)
                            Engine.DestroyNow(other);
                        Feed.Release();
                        Steps(30);
                        Assert.Empty(DragItem.draggedItems);
                        List<DragItem> left = stage.Obj.All<DragItem>();
                        Assert.DoesNotContain(left, item => item.Transform.Parent == stage);
                        // a dragged copy remains only if `place` has taken it
                        if (!closes)
                            Assert.Equal(cards.Count + (copies * (place.Count - placed)), left.Count);
                    }
                    // `place` outlives the sample and has room for one card only, so it must be
                    // empty before the next sample starts.
                    foreach (DragItem item in place.Obj.All<DragItem>())
                        Engine.DestroyNow(item.Obj);
                    Engine.DestroyNow(own);
                    Engine.DestroyNow(other.IsAlive() ? other : null);
                    tray.Obj.SetActive(true);
                },
                iter: 60,
                threads: 1
            );

    [Fact]
    public void In_a_scrolling_list_only_a_drag_across_it_takes_the_card()
    {
        card.restriction = DragItem.Restriction.Horizontal;
        // The pull goes 4 sideways and 30 up, mostly along the list, so it must not pick up the
        // card. The second pull, 30 sideways and 20 up, goes mostly across and does.
        Take(card.Obj, new(4, 30));
        Assert.Empty(DragItem.draggedItems);
        Feed.Release();
        Steps(1);
        Take(card.Obj, new(30, 20));
        Assert.Single(DragItem.draggedItems);
    }

    [Fact]
    public void A_card_that_is_hidden_during_a_drag_returns_to_its_tray()
    {
        Take(card.Obj);
        card.Obj.SetActive(false);
        // No frame passes after hiding, so the drag has to end within SetActive itself. The
        // release that follows finds no drag and must not cause a complaint.
        Assert.Empty(DragItem.draggedItems);
        Assert.Equal(tray, card.Transform.Parent);
        Feed.Release();
        Steps(2);
        Assert.Empty(Complaints);
    }

    private Transform Place(string name, float x)
    {
        SceneObject obj = UiTree.Add(stage, name);
        obj.Transform.LocalPosition = new(x, 200, 0);
        obj.Add<UIWidget>().Resize(120, 140);
        obj.Add<BoxArea>();
        obj.Add<DropTarget>().room = 1;
        return obj.Transform;
    }

    /// <summary>
    /// Press and pull fall into separate frames, so the press is handled before the pointer moves.
    /// The pull is measured from the object's place; without one, the pointer goes 30 up.
    /// </summary>
    private static void Take(SceneObject obj, Vec2? pull = null)
    {
        Finger.Press(obj);
        Steps(1);
        Feed.Move(Finger.PlaceOf(obj) + (pull ?? new(0, 30)));
        Steps(1);
    }

    private static void Over(SceneObject target)
    {
        Finger.Move(target);
        Steps(1);
    }
}
