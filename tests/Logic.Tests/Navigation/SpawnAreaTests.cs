/*
 * Checks in a battle where the two teams may drop their cards and which events open or close
 * ground. The tests change the ground with `AddCircle`, a fallen tower, a played card or the
 * passing of time, and then ask `CanDrop` about a single place. Blue's half has negative z and
 * Red's half positive z, and the places asked about are middles of squares, such as 0.5. Circles
 * are added for Blue, and `AddCircle` refreshes the area itself before a test asks.
 */
using System;
using System.Linq;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests.Navigation;

public sealed class SpawnAreaTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so no circle or fallen tower is
    /// carried over from one test to the next.
    /// </summary>
    private readonly TestBattle battle = new();

    private SpawnArea Areas => battle.Main.SpawnArea_;

    private static CardProperty Card(enumCardType type) => DB.Instance.CardTable.Values.First(card => card.CARD_TYPE == type);

    /// <summary>
    /// The limit of 0.51 accepts a shift of half a square but not one to the next square: asked for
    /// x = 5.5, an answer of 6.5 is 1 away and counts as a refusal.
    /// </summary>
    private bool CanDrop(GameUser owner, enumCardType type, float x, float z)
    {
        Vector3 pos = new(x, 0f, z);
        // `FigureOutCanDrop` may move the card to a free square nearby and return true. Here only the given place counts.
        return Areas.FigureOutCanDrop(owner, Card(type), null, ref pos) && Math.Abs(pos.x - x) < 0.51f && Math.Abs(pos.z - z) < 0.51f;
    }

    /// <summary>
    /// Zero for `time` or `count` means no limit. The default radius of 1.2 takes in the middles of
    /// the four squares beside the centre, which are 1 away, but not the diagonal ones, which are
    /// about 1.41 away.
    /// </summary>
    private void AddCircle(float x, float z, bool forbid = false, float time = 0f, int count = 0, float radius = 1.2f)
    {
        SpawnArea.SpawnAreaData circle = Areas.CreateSpawnAreaData();
        circle.pos = new Vector3(x, 0f, z);
        circle.radius = radius;
        circle.time = time;
        circle.count = count;
        if (forbid)
            Areas.AddForbidDragableArea(enumTeam.Blue, circle);
        else
            Areas.AddDragableArea(enumTeam.Blue, circle);
        // Tests call `CanDrop` straight after this method, with no battle step between, so the
        // refresh has to happen here.
        Areas.RefreshArea(enumTeam.Blue, true);
    }

    [Fact]
    public void A_player_can_drop_units_only_on_his_own_half_however_often_it_is_refreshed()
    {
        // Several rounds would reveal a refresh that adds to the previous result instead of
        // building it anew.
        for (int i = 0; i < 3; i++)
        {
            Areas.RefreshArea(enumTeam.Blue, true);
            Areas.RefreshArea(enumTeam.Red, true);
        }
        Assert.True(CanDrop(battle.Blue, enumCardType.CREATURE, 0.5f, -0.5f));
        Assert.False(CanDrop(battle.Blue, enumCardType.CREATURE, 0.5f, 0.5f));
        Assert.True(CanDrop(battle.Red, enumCardType.CREATURE, 0.5f, 0.5f));
        Assert.False(CanDrop(battle.Red, enumCardType.CREATURE, 0.5f, -0.5f));
        // A spell is not bound to the own half: z = 5.5 lies deep in Red's.
        Assert.True(CanDrop(battle.Blue, enumCardType.SPELL, 0.5f, 5.5f));
    }

    [Fact]
    public void A_circle_opens_ground_for_units_but_not_for_buildings_and_a_forbidden_one_beats_it()
    {
        AddCircle(5.5f, 5.5f);
        Assert.True(CanDrop(battle.Blue, enumCardType.CREATURE, 5.5f, 5.5f));
        Assert.False(CanDrop(battle.Blue, enumCardType.BUILDING, 5.5f, 5.5f));
        // The forbidden circle is smaller than the open one. The middle of the next square, (6.5,
        // 5.5), is 1 away: outside the radius of 0.5, yet inside the open 1.2.
        AddCircle(5.5f, 5.5f, forbid: true, radius: 0.5f);
        Assert.False(CanDrop(battle.Blue, enumCardType.CREATURE, 5.5f, 5.5f));
        Assert.True(CanDrop(battle.Blue, enumCardType.CREATURE, 6.5f, 5.5f));
        // This place is on Blue's own half, so a forbidden circle also closes ground that needs no
        // circle to be open.
        AddCircle(5.5f, -5.5f, forbid: true);
        Assert.False(CanDrop(battle.Blue, enumCardType.CREATURE, 5.5f, -5.5f));
    }

    [Fact]
    public void A_circle_of_open_ground_closes_after_its_time_or_its_number_of_cards()
    {
        // This circle has no limit and must be the one left at both counts below.
        AddCircle(5.5f, 5.5f);
        // Two ticks of 1/30 make about 0.067. The first leaves some of the 0.05, so the result is
        // false, and the second uses it up, so the result is true.
        AddCircle(5.5f, 5.5f, time: 0.05f);
        Assert.False(Areas.CheckDuration_DragableArea(enumTeam.Blue, 1f / 30f));
        Assert.True(Areas.CheckDuration_DragableArea(enumTeam.Blue, 1f / 30f));
        Assert.Single(Areas.GetSummonRange(enumTeam.Blue));

        // Together these two circles take three cards. The first card inside leaves one on the
        // circle of 2, the second closes it, the third closes the circle of 1, and the fourth
        // finds no limited circle.
        AddCircle(-5.5f, 5.5f, count: 2);
        AddCircle(-5.5f, 5.5f, count: 1);
        Vector3 inside = new(-5.5f, 0f, 5f);
        // Each card is counted for at most one circle. The result is true when the card has used up this circle.
        Assert.Equal(
            [false, false, true, true, false],
            [
                Areas.CheckCountDragableArea(enumTeam.Blue, Vector3.zero),
                Areas.CheckCountDragableArea(enumTeam.Blue, inside),
                Areas.CheckCountDragableArea(enumTeam.Blue, inside),
                Areas.CheckCountDragableArea(enumTeam.Blue, inside),
                Areas.CheckCountDragableArea(enumTeam.Blue, inside),
            ]
        );
        Assert.Single(Areas.GetSummonRange(enumTeam.Blue));
    }

    [Fact]
    public void Ground_that_one_card_has_used_up_is_closed_for_the_next_at_once()
    {
        battle.Step(300);
        AddCircle(5.5f, 5.5f, count: 1);
        // This uses up the refresh of the current frame, so playing the card has to close the
        // ground without relying on a later one.
        Areas.RefreshAreaAll(true);
        Assert.True(CanDrop(battle.Blue, enumCardType.CREATURE, 5.5f, 5.5f));
        int slot = battle.Main.GetGameCardDataMgr(TestBattle.BlueId)!.handCardArray[0]!.slotUniqueId;
        Assert.True(CardPlay.Run(battle.Main, GameUserAction.CreateUnit(5.5f, 5.5f, slot, TestBattle.BlueId, 0, 1, enumTeam.Blue, false)));
        Assert.False(CanDrop(battle.Blue, enumCardType.CREATURE, 5.5f, 5.5f));
    }

    [Fact]
    public void When_a_side_tower_falls_its_ground_opens_for_the_enemy_at_once()
    {
        Assert.False(CanDrop(battle.Red, enumCardType.CREATURE, -6.5f, -3.5f));
        Unit tower = battle.Main.UnitManager_.FindUnitbyUnitSerialName(enumTeam.Blue, "sub_left")!;

        // `RefreshAreaAll` does nothing when it is called for the second time in a frame. The ground must open even if another event has
        // already called it.
        Areas.RefreshAreaAll(true);
        // The damage is meant to exceed any health the tower has. The death may take up to five
        // steps, and the ground then gets two more to open.
        tower.Status.AddDamage(1_000_000);
        Assert.True(battle.StepUntil(() => tower.IsDead, 5));
        Assert.True(battle.StepUntil(() => CanDrop(battle.Red, enumCardType.CREATURE, -6.5f, -3.5f), 2));
        // The place on the other side, at x = 6.5, stays closed because that side tower still
        // stands.
        Assert.False(CanDrop(battle.Red, enumCardType.CREATURE, 6.5f, -3.5f));
    }

    /// <summary>
    /// Squares can be closed until double mana or extra time begins. They must also open in a battle without a window, because the server
    /// checks where players drop their cards. At present no board has such squares.
    /// </summary>
    [Theory]
    [InlineData(GameLevel.enumDragableType.ActiveWhenRuneclash, enumGameTimeEvent.ManaDoubleTime)]
    [InlineData(GameLevel.enumDragableType.ActiveWhenExtraTime, enumGameTimeEvent.ExtraTime)]
    public void Ground_that_is_closed_until_the_last_minutes_opens_then(GameLevel.enumDragableType type, enumGameTimeEvent moment)
    {
        // Node (5, 26) is the square around (-5.5, 4.5). It lies on Red's half, so Blue cannot
        // drop there before this entry opens it.
        battle.Main.GameLevel_.dynamicDragAreaInfoDic.Add(
            new()
            {
                team = enumTeam.Blue,
                dragType = type,
                nodeX = 5,
                nodeY = 26,
            },
            new()
        );
        battle.Step();
        Assert.False(CanDrop(battle.Blue, enumCardType.CREATURE, -5.5f, 4.5f));
        // The limit of 10,000 steps makes the test fail instead of running forever if the moment
        // never comes. No extra step follows, so the square must be open as soon as the event is
        // reported.
        Assert.True(battle.StepUntil(() => battle.Main.Rule_.isTimeEvent(moment), 10_000));
        Assert.True(CanDrop(battle.Blue, enumCardType.CREATURE, -5.5f, 4.5f));
    }

    public void Dispose() => battle.Dispose();
}
