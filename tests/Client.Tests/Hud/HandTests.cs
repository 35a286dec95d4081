/*
 * Plays whole battles through simulated touches and checks what becomes of a card between press,
 * drag, release and payment. Open deals a hand, Summon brings the Herald, Win ends the battle and
 * FightAgain starts the next in the same scene. Input fed through Feed and Finger shows its effect
 * once Steps, StepUntil or Engine.Step has advanced the game, so the tests alternate between the
 * two. After Carry the card is still held and the test releases it itself, whereas Drag includes
 * the drop. Results are read from Hand for the interface and from Player, Troops and Match for the
 * battle.
 */
using Gantry;
using K.Logic;
using K.NetworkPackets;
using RuneClash.Battle;
using Trellis;

namespace RuneClash.Tests.Hud;

/// <summary>
/// A card must follow the pointer at once. Whatever interrupts the drag, the card must neither be lost nor be played twice.
/// </summary>
public sealed class HandTests : PlayedBattle
{
    /// <summary>A place in the player's half.</summary>
    private static Vec2 Place => OnField(0, -5);

    /// <summary>
    /// Two units to the side of Place, so that a second drop is not made on the same spot as the
    /// first.
    /// </summary>
    private static Vec2 Beside => OnField(2, -5);

    /// <summary>
    /// Calls Engine.Step once after each input, because the claim is about the very next frame and
    /// a longer wait would hide a delay.
    /// </summary>
    [Fact]
    public void A_card_is_picked_up_in_the_frame_of_the_press_and_stands_on_the_field_in_the_frame_of_the_drop()
    {
        GameHandCard card = Open();

        Finger.Press(card.Obj);
        Engine.Step(1 / 30.0);
        Assert.Same(card, Hand.SelectGameCard);

        Feed.Move(Place);
        Engine.Step(1 / 30.0);
        Assert.True(Hand.previewMan!.isCreatePreviewUnit);
        Vec3 shown = Hand.previewMan.GetSelectPostion();

        Feed.Release();
        Engine.Step(1 / 30.0);
        Assert.Null(Hand.SelectGameCard);
        Assert.Single(Hand.previewMan.GetPreviewObjectList(0)!);

        StepUntil(() => Troops.Length == 1);
        // The height of the preview is used for both points, so only the distance on the ground
        // counts.
        Assert.InRange(Vec3.Distance(shown, new(Troops[0].Position.x, shown.Y, Troops[0].Position.z)), 0, 1);
    }

    /// <summary>
    /// Cards are dealt in a watched battle too, so the wait succeeds, but dragging one must select
    /// nothing.
    /// </summary>
    [Fact]
    public void Who_watches_two_AI_players_cannot_play_their_cards()
    {
        Watch(5);
        StepUntil(static () => Cards.Length == 4);

        Carry(Cards[0], Place);
        Assert.Null(Hand.SelectGameCard);
    }

    [Fact]
    public void A_dealt_card_lies_in_its_place_at_once()
    {
        GameHandCard card = Open();
        Drag(card, Place);
        Assert.False(card.rootObject!.Active);

        StepUntil(() => card.rootObject.Active);

        // No frame may pass between the wait and this check, as the card has to lie at height 0 as
        // soon as it is visible, not after an animation.
        Assert.Equal(0, card.rootObject.Transform.LocalPosition.Y, 1f);
    }

    [Fact]
    public void A_card_that_is_let_go_outside_the_window_goes_home()
    {
        GameHandCard card = Open();
        Carry(card, Place);
        // An x of -40 lies left of the window, so the release happens where there is neither board
        // nor hand.
        Feed.Move(new(-40, 300));
        Steps(1);
        Feed.Release();
        Steps(1);
        AssertAtHome(card);
    }

    /// <summary>
    /// No release is fed in either half, so the loss of the focus alone, or the pause together with
    /// it, has to end the drag. The second Carry also shows that the card can be picked up again
    /// after the first interruption.
    /// </summary>
    [Fact]
    public void A_card_goes_home_when_the_window_loses_the_touch_or_is_minimised()
    {
        GameHandCard card = Open();
        Carry(card, Place);
        Feed.Focus(false);
        Steps(2);
        Feed.Focus(true);
        AssertAtHome(card);

        Carry(card, Place);
        Feed.Pause(true);
        Feed.Focus(false);
        Steps(2);
        Feed.Pause(false);
        Feed.Focus(true);
        Steps(2);
        AssertAtHome(card);
    }

    /// <summary>
    /// Feeds press, release, release while the card is already held. The first release may play the
    /// card, the second must do nothing, and the tap on another card must not drop anything either.
    /// </summary>
    [Fact]
    public void A_second_press_during_a_drag_plays_nothing_twice()
    {
        GameHandCard card = Open();
        Carry(card, Place);
        Feed.Press();
        Steps(1);
        Feed.Release();
        Steps(1);
        Feed.Release();
        Steps(1);
        GameHandCard other = Cards.First(each => each != card);
        Tap(other);

        Steps(60);
        Assert.Single(Troops);
        // Counts the places that hold card data, whether shown or not. After 60 frames the played
        // card has been replaced, so there are four again.
        Assert.Equal(4, Hand.handGrid!.Obj.All<GameHandCard>().Count(each => each.inGameCardData != null));
    }

    /// <summary>The second of two quick touches on a selected card puts it back. Touches on another card must not count.</summary>
    [Fact]
    public void Quick_touches_on_two_cards_are_no_double_tap()
    {
        GameHandCard first = Open();
        GameHandCard second = Cards.First(each => each != first);
        Steps(60);
        // The tap that selects a card does not count as part of a double tap. Taps one and two
        // therefore leave the first card selected. The second card is selected by its first tap,
        // stays so after its second and goes back with its third.
        Tap(first);
        Tap(first);
        Assert.Same(first, Hand.SelectGameCard);
        Tap(second);
        Tap(second);
        Assert.Same(second, Hand.SelectGameCard);
        Tap(second);
        Assert.Null(Hand.SelectGameCard);
    }

    [Fact]
    public void A_window_that_changes_its_size_keeps_the_card_under_the_finger()
    {
        GameHandCard card = Open();
        Carry(card, Place);
        Feed.Resize(900, 700);
        Steps(1);
        // the picture behind a popup is taken in this frame
        Assert.All(Cards.Where(other => other != card), static other => Assert.Equal(0, other.rootObject!.Transform.LocalPosition.Y, 1f));
        Steps(1);
        Assert.Same(card, Hand.SelectGameCard);

        // Place is computed anew whenever it is read, so this aims at the same spot of the field
        // in the resized window.
        Feed.Move(Place);
        Steps(1);
        Feed.Release();
        StepUntil(() => Troops.Length == 1);
        Steps(60);
        Assert.Single(Troops);
    }

    [Fact]
    public void A_card_that_became_too_expensive_during_the_drag_is_not_played()
    {
        GameHandCard card = Open();
        Carry(card, Place);
        // The mana is spent while the card is held, so it could be paid at the press but not at
        // the release. With an empty gauge the card must not be reserved either.
        Player.ConsumeCost(Player.CostGauge);
        Feed.Release();
        Steps(10);
        Assert.Empty(Troops);
        Assert.Null(Hand.ReserveGameCard);
        AssertAtHome(card);
    }

    [Fact]
    public void A_card_that_lacks_a_little_mana_waits_on_the_board_and_is_played_once()
    {
        GameHandCard card = Open();
        // Leaves exactly half a point too little. With a gauge of 5 and a cost of 3 it consumes
        // 2.5, and 2.5 remain. The card is then reserved on the board until the gauge has
        // refilled.
        Player.ConsumeCost(Player.CostGauge - card.Cost + 0.5f);
        Drag(card, Place);
        Assert.Same(card, Hand.ReserveGameCard);
        Assert.Empty(Troops);

        StepUntil(() => Troops.Length == 1);
        // The extra frames give a second play of the same card time to show up.
        Steps(60);
        Assert.Single(Troops);
        Assert.Null(Hand.ReserveGameCard);
    }

    /// <summary>When a tower falls, only the Herald's card may change.</summary>
    [Fact]
    public void A_card_stays_in_the_hand_while_a_tower_falls()
    {
        GameHandCard card = Open();
        Carry(card, Place);
        int royalty = Player.Royalty;
        Match.UnitManager_.UnitList.First(static unit => unit.Team != Player.Team && unit.UnitProp.IsSubGuardian()).Status.SetHp(0);
        // The rise of Royalty tells that the game has counted the fall. Two more frames let the
        // interface react to it before the selection is checked.
        StepUntil(() => Player.Royalty > royalty);
        Steps(2);
        Assert.Same(card, Hand.SelectGameCard);
    }

    [Fact]
    public void The_name_of_a_dragged_card_and_the_buttons_are_in_front_of_the_bars_of_units()
    {
        Carry(Open(), Place);
        UIWidget name = Hand.previewMan!.selectPreviewUnitHudObj!.Get<UnitPreviewHud>()!.lb_name!;
        foreach (UIWidget front in (UIWidget[])[name, Scene.inGameUI!.exitBtnRoot!.Get<UISprite>()!])
            Assert.All(HUDRoot.go!.All<UnitHud>(), bar => Assert.True(Order(front).CompareTo(Order(bar.spr_hpgauge!)) > 0));

        // Tuples compare their first item first, so the depth of the panel decides and the
        // widget's own depth matters only within equal panels: (5, 0) is in front of (4, 9).
        static (int, int) Order(UIWidget widget) => (widget.panel!.depth, widget.depth);
    }

    [Fact]
    public void A_dragged_card_leaves_an_area_that_gets_forbidden()
    {
        Carry(Open(), Place);
        Vec3 shown = Hand.previewMan!.GetSelectPostion();
        // The forbidden circle has its middle at the preview and a radius of 2. The pointer does
        // not move, so a shift of more than 1 can only come from the preview giving way.
        CloseGround(shown);
        Steps(5);
        Assert.True(Vec3.Distance(shown, Hand.previewMan.GetSelectPostion()) > 1);
    }

    [Fact]
    public void A_waiting_card_returns_to_the_hand_if_its_area_gets_forbidden()
    {
        GameHandCard card = Open();
        Player.ConsumeCost(Player.CostGauge - card.Cost + 0.5f);
        Drag(card, Place);
        Assert.Same(card, Hand.ReserveGameCard);
        // The position of the reserve is used, as the card is no longer held and waits on the
        // board.
        CloseGround(Hand.previewMan!.GetReservePostion());
        StepUntil(() => Hand.ReserveGameCard == null);
        AssertAtHome(card);
    }

    /// <summary>
    /// Both copies are shown by the same interface card, so the reserve could go on pointing to it
    /// although its content has changed. The waiting copy must be given up without being played,
    /// and the card must be visible with its new content.
    /// </summary>
    [Fact]
    public void A_waiting_copied_card_returns_if_another_one_replaces_it()
    {
        Open();
        GameCardDataManager hand = Match.GetGameCardDataMgr(Player.UserId)!;
        hand.CopyCardIDtoExtraCard(2402, 0, 1);
        Steps(60);
        GameCard card = Hand.extraCardUI!;
        Player.ConsumeCost(Player.CostGauge - card.Cost + 0.5f);
        Drag(card, Place);
        Assert.Same(card, Hand.ReserveGameCard);

        hand.CopyCardIDtoExtraCard(2401, 0, 1);
        Steps(90);
        Assert.Null(Hand.ReserveGameCard);
        Assert.Empty(Troops);
        Assert.True(card.rootObject!.Active);
    }

    [Fact]
    public void A_copied_card_sounds_like_others_when_it_is_refused_or_played()
    {
        Open();
        Match.GetGameCardDataMgr(Player.UserId)!.CopyCardIDtoExtraCard(2402, 0, 1);
        Steps(60);
        Drag(Hand.extraCardUI!, Place);
        // PacketCostGauge is above zero while a card has been requested but not yet paid. Emptying
        // the mana in just this gap makes the payment fail, and the return to zero shows that the
        // request is settled. Other tests below use the same sequence.
        StepUntil(static () => Player.PacketCostGauge > 0);
        Player.ConsumeCost(Player.CostGauge);
        StepUntil(static () => Player.PacketCostGauge == 0);
        Assert.True(SoundOf(GameCardManager.enumSoundEvent.Refused).GetPlayed());

        Player.AddCost(10);
        Drag(Hand.extraCardUI!, Place);
        StepUntil(static () => Troops.Length > 0);
        Assert.True(SoundOf(GameCardManager.enumSoundEvent.CardUse).GetPlayed());
    }

    [Theory]
    [InlineData(2206)]
    [InlineData(2406)]
    public void Units_that_a_dragged_spell_would_hit_are_highlighted(int spell)
    {
        Open();
        // Puts the spell into the first place of the hand, which is why Cards[0] is the spell from
        // here on.
        Match.GetGameCardDataMgr(Player.UserId)!.AddCardIDtoHandCard(spell, 0, 1);
        Unit enemy = UnitStage.Add("oak-squire", Player.EnemyTeam, 0, 3);
        StepUntil(() => enemy.IsReady);
        // The battle almost stands still, so the enemy stays where it is aimed at, while the
        // interface goes on reacting to frames.
        Match.Simulator_.GameSpeed = 0.01f;

        // Aims in line with the enemy but far in front of it: it was placed at z = 3 and the
        // pointer is at z = -6, about nine units away. This proves that the later highlight comes
        // from the aim and not from picking up the card.
        Carry(Cards[0], OnField(enemy.Position.x, -6));
        Assert.Equal(1, Shine(enemy));
        Feed.Move(OnField(enemy.Position.x, enemy.Position.z));
        Steps(2);

        Assert.True(Shine(enemy) > 1);
    }

    [Fact]
    public void Units_that_a_dropped_spell_will_hit_are_highlighted_until_it_does()
    {
        Open();
        Match.GetGameCardDataMgr(Player.UserId)!.AddCardIDtoHandCard(2206, 0, 1);
        Unit enemy = UnitStage.Add("oak-squire", Player.EnemyTeam, 3, 5);
        // Stands almost six units from the target at (3, 5), outside the reach of the spell, and
        // so serves as the comparison.
        Unit other = UnitStage.Add("oak-squire", Player.EnemyTeam, 0, 0);
        StepUntil(() => enemy.IsReady && other.IsReady);
        Match.Simulator_.GameSpeed = 0.01f;

        Drag(Cards[0], OnField(enemy.Position.x, enemy.Position.z));
        Steps(5);

        Assert.True(Shine(enemy) > 1);
        Assert.Equal(1, Shine(other));
        // At the slow speed the highlight could be seen before the spell took effect. Normal speed
        // lets it land, after which the guide ends and the enemy must lose its highlight.
        Match.Simulator_.GameSpeed = 1;
        StepUntil(static () => SkillGuideManager.Instance!.GetActiveGuideList(-1).Count == 0);
        Steps(30);
        Assert.Equal(1, Shine(enemy));
    }

    /// <summary>
    /// Lets the payment fail after the request was sent, once for a card that was dropped with
    /// enough mana and once for one that had first waited half a point on the board. The guide, the
    /// figures and the request must all be gone, and the card must be back.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_card_that_can_not_be_paid_after_all_leaves_nothing_on_the_field(bool hasWaited)
    {
        Open();
        Match.GetGameCardDataMgr(Player.UserId)!.AddCardIDtoHandCard(2406, 0, 1);
        GameHandCard card = Cards[0];
        if (hasWaited)
            Player.ConsumeCost(Player.CostGauge - card.Cost + 0.5f);
        Drag(card, Place);
        StepUntil(static () => Player.PacketCostGauge > 0);
        Player.ConsumeCost(Player.CostGauge);
        StepUntil(static () => Player.PacketCostGauge == 0);
        Steps(2);

        Assert.Empty(SkillGuideManager.Instance!.GetActiveGuideList(-1));
        Assert.All(FiguresOf(card.slotUniqueId), Assert.Null);
        AssertAtHome(card);
    }

    [Fact]
    public void A_card_that_has_waited_for_its_mana_stays_in_its_place_when_the_next_begins_to_wait()
    {
        GameHandCard first = Open();
        GameHandCard second = Cards[1];
        int slot = first.slotUniqueId;
        Player.ConsumeCost(Player.CostGauge - first.Cost + 0.5f);
        Drag(first, Place);
        Vec3 before = FiguresOf(slot)[0]!.Position;
        StepUntil(static () => Player.PacketCostGauge > 0);
        // The first card has been requested but not paid, so its cost is still in the gauge. With
        // costs of 3 and 4 the gauge rises from about 3 to about 6.5, of which 3.5 are left for
        // the second card. It lacks half a point and has to wait too.
        Player.AddCost(second.Cost - 0.5f);

        Drag(second, Beside);

        Assert.Same(second, Hand.ReserveGameCard);
        // The reserve now belongs to the second card, but the figure of the first must not jump to
        // the new place.
        Assert.Equal(before, FiguresOf(slot)[0]!.Position);
    }

    /// <summary>A card can be dropped early if at most one point of mana is missing. It can be dragged if two points are missing.</summary>
    [Fact]
    public void A_waiting_card_stays_on_the_board_when_another_one_is_dropped_too_early()
    {
        Open();
        (GameHandCard waiting, GameHandCard equallyDear) = (Cards[1], Cards[2]);
        Player.ConsumeCost(Player.CostGauge - waiting.Cost + 0.5f);
        Drag(waiting, Place);
        // The gauge was half a point short and is now about 1.5 short. For a card of the same cost
        // that is too much for an early drop but little enough for a drag, so the second card
        // reaches the board and is refused there.
        Player.ConsumeCost(1);

        Drag(equallyDear, Beside);

        Assert.Same(waiting, Hand.ReserveGameCard);
        StepUntil(static () => Troops.Length > 0);
        Assert.Null(Hand.ReserveGameCard);
    }

    [Fact]
    public void A_waiting_card_stays_on_the_board_when_Yarrow_uses_his_skill()
    {
        Open("yarrow");
        Summon();
        GameHandCard waiting = Cards[1];
        // Lacks 0.9, just within the one point that an early drop allows. The long wait leaves
        // time to use the skill while the card is still reserved.
        Player.ConsumeCost(Player.CostGauge - waiting.Cost + 0.9f);
        Drag(waiting, Place);

        Drag(Hand.heraldSkillCardUI!, Beside);
        StepUntil(static () => Hand.heraldSkillCardUI!.SkillLock(true));

        Assert.Same(waiting, Hand.ReserveGameCard);
        // Both conditions are needed, because an empty reserve alone could also mean that the card
        // went back to the hand.
        StepUntil(static () => Hand.ReserveGameCard == null && Troops.Length > 0);
    }

    [Fact]
    public void Each_tap_on_the_board_is_answered_when_mana_is_missing_for_the_selected_card()
    {
        GameHandCard card = Open();
        Player.ConsumeCost(Player.CostGauge);
        Steps(2);
        Tap(card);
        Feed.Move(Place);
        GameCardManager.CardMgrSoundEvent refusal = SoundOf(GameCardManager.enumSoundEvent.Refused);
        for (int tap = 0; tap < 2; tap++)
        {
            // Forgets the previous refusal, so that GetPlayed can only be true if this very tap
            // was answered.
            refusal.ClearCache();
            Feed.Press();
            Steps(2);
            Feed.Release();
            Steps(2);
            Assert.Same(card, Hand.SelectGameCard);
            Assert.True(refusal.GetPlayed());
        }
    }

    [Fact]
    public void A_card_that_was_dragged_to_the_board_with_far_too_little_mana_is_not_played_by_the_next_tap()
    {
        GameHandCard card = Open();
        Player.ConsumeCost(Player.CostGauge);
        Steps(2);
        Drag(card, Place);
        // Now the card could be paid. If the failed drag had left it selected, the next press on
        // the board would play it.
        Player.AddCost(10);
        Feed.Press();
        Steps(2);
        Feed.Release();
        AssertAtHome(card);
    }

    [Fact]
    public void A_card_that_was_dropped_as_the_battle_ended_leaves_no_preview()
    {
        GameHandCard card = Open();
        int slot = card.slotUniqueId;
        Drag(card, Place);
        // No frames are run between the drop and the end, so the battle can end before the units
        // replace their preview.
        Win();

        Assert.True(Match.IsGameOver);
        Assert.All(FiguresOf(slot), Assert.Null);
    }

    [Fact]
    public void A_skill_is_no_longer_aimed_when_the_battle_is_over()
    {
        Open();
        Summon();
        Carry(Hand.heraldSkillCardUI!, Beside);
        Unit herald = Player.HrUnit!;
        // A guide is found by the unit's entity id and this sum. The offset keeps the range shown
        // during a drag apart from other guides of the same skill.
        int aimed = SkillGuideManager.DragGuideKey + herald.UnitProp.HR_SKILL_ID;
        Assert.NotNull(SkillGuideManager.Instance!.GetActiveGuide(herald.EntityId, aimed));

        Win();

        Assert.Null(SkillGuideManager.Instance!.GetActiveGuide(herald.EntityId, aimed));
    }

    [Theory]
    [InlineData("maud", true)]
    [InlineData("brask", false)]
    public void Units_around_the_Herald_are_highlighted_while_his_skill_is_aimed(string herald, bool isForAllies)
    {
        Open(herald);
        Summon();
        K.Vector3 here = Player.HrUnit!.Position;
        Unit reached = UnitStage.Add("oak-squire", isForAllies ? Player.Team : Player.EnemyTeam, here.x + 2, here.z);
        // This enemy stands two units on the other side of the Herald. With maud it must stay dark
        // because only allies are reached, with brask because the skill is aimed away from it.
        Unit other = UnitStage.Add("oak-squire", Player.EnemyTeam, here.x - 2, here.z);
        StepUntil(() => reached.IsReady && other.IsReady);
        Match.Simulator_.GameSpeed = 0.01f;

        Carry(Hand.heraldSkillCardUI!, OnField(reached.Position.x, reached.Position.z));
        Steps(2);

        Assert.True(Shine(reached) > 1);
        Assert.Equal(1, Shine(other));
    }

    [Fact]
    public void The_end_of_the_battle_takes_the_card_out_of_the_players_hand()
    {
        GameHandCard card = Open();
        Carry(card, Place);
        Win();
        Assert.True(Match.IsGameOver);
        Assert.Null(Hand.SelectGameCard);

        // The finger is lifted only after the end of the battle, and this late release must not
        // play the card that was taken away.
        Feed.Release();
        Steps(30);
        Assert.Empty(Troops);
        Assert.Empty(Complaints);
    }

    [Fact]
    public void The_Herald_comes_and_uses_his_skill()
    {
        Open();
        Summon();
        int points = Player.SkillPoint;

        Drag(Hand.heraldSkillCardUI!, Beside);

        // The lost skill point proves that the battle has accepted the skill and not only the
        // interface.
        StepUntil(() => Player.SkillPoint == points - 1);
        Assert.True(
            Hand.cardMgrSoundEventList.Find(static sound => sound.soundEventType == GameCardManager.enumSoundEvent.heraldSkillUse)!
                .GetPlayed()
        );
        Unit herald = Player.HrUnit!;
        Assert.Null(
            SkillGuideManager.Instance!.GetActiveGuide(herald.EntityId, SkillGuideManager.DragGuideKey + herald.UnitProp.HR_SKILL_ID)
        );
        Assert.Empty(Complaints);
    }

    /// <summary>When the double mana begins, the Herald's cards are shown again with an animation, during which they are locked.</summary>
    [Fact]
    public void The_double_mana_does_not_take_away_a_skill_that_is_being_aimed()
    {
        Open();
        Summon();
        int points = Player.SkillPoint;
        Carry(Hand.heraldSkillCardUI!, Beside);

        // Raises the event directly instead of waiting for the battle to reach that time. The
        // release follows five frames later, while the cards are still locked by their animation.
        Scene.OnTimeEvent(enumGameTimeEvent.ManaDoubleTime);
        Steps(5);
        Feed.Release();
        Steps(60);

        Assert.Equal(points - 1, Player.SkillPoint);
    }

    /// <summary>An AI player repeats a request that was refused. The skill's card must not flicker for spectators then.</summary>
    [Fact]
    public void A_refused_skill_does_not_change_its_card_unless_the_player_has_used_it()
    {
        Open();
        Summon();
        Assert.True(Hand.heraldSkillCardUI!.heraldSkill_card!.Obj.Active);

        // Reports a refusal although no skill was requested through the card. No frame is run
        // before the check, so even a short disappearance would be noticed.
        Player.SetHrSkillReserve(false, GameUserAction.CreateHrSkillReserve(Player.UserId, false, 0, 0));

        Assert.True(Hand.heraldSkillCardUI.heraldSkill_card.Obj.Active);
    }

    [Fact]
    public void A_skill_that_was_touched_as_the_Herald_fell_can_be_used_by_the_next_one()
    {
        Open();
        Player.AddRoyaltyByGameEvent(enumGameEvent.EnemySubGuardianDeatroyed);
        Summon();
        // The press is held while the Herald falls and ends only after he is gone. Anything that
        // the card remembers of this touch must not block the next Herald's skill.
        Finger.Press(Hand.heraldSkillCardUI!.Obj);
        Player.HrUnit!.Status.SetHp(0);
        StepUntil(static () => Player.HrUnit == null);
        Steps(5);
        Feed.Release();
        StepUntil(static () => Hand.heraldCardUI is { CardLock: false, Obj.Active: true });
        Summon();
        int points = Player.SkillPoint;

        Drag(Hand.heraldSkillCardUI!, Beside);

        StepUntil(() => Player.SkillPoint == points - 1);
    }

    /// <summary>The skill of Mother Tallowick finds its target itself. Its card is covered while there is none.</summary>
    [Fact]
    public void A_skill_that_was_aimed_as_the_Herald_fell_is_not_aimed_for_the_next_one()
    {
        Open("tallowick");
        Player.AddRoyaltyByGameEvent(enumGameEvent.EnemySubGuardianDeatroyed);
        Summon();
        Unit enemy = UnitStage.Add("oak-squire", Player.EnemyTeam, Player.HrUnit!.Position.x + 2, Player.HrUnit.Position.z);
        StepUntil(static () => !Hand.heraldSkillCardUI!.SkillLock(true));
        Carry(Hand.heraldSkillCardUI!, Beside);
        Assert.NotNull(SkillRange);

        // The target dies together with the Herald, so that the next one finds none and his card
        // begins fully covered, with a fill amount of 1.
        enemy.Status.SetHp(0);
        Player.HrUnit.Status.SetHp(0);
        StepUntil(static () => Hand.heraldCardUI is { CardLock: false, Obj.Active: true });
        Feed.Release();
        Summon();
        Steps(2);
        Assert.Equal(1, Hand.heraldSkillCardUI!.heraldSkill_block!.fillAmount);

        UnitStage.Add("oak-squire", Player.EnemyTeam, Player.HrUnit!.Position.x + 2, Player.HrUnit.Position.z);
        StepUntil(static () => !Hand.heraldSkillCardUI.SkillLock(true));
        Steps(2);
        // SkillRange looks up the current Herald at each call, so this asks about the new one, for
        // whom no drag has begun.
        Assert.Null(SkillRange);
    }

    /// <summary>
    /// The sound of a Herald's skill makes the music quieter, but not while the skill's card is dragged. Maud's skill has an animation,
    /// which plays the sound. Yarrow's skill takes effect at once, without an animation.
    /// </summary>
    [Theory]
    [InlineData("maud")]
    [InlineData("yarrow")]
    public void A_Heralds_skill_is_heard_above_the_music(string herald)
    {
        Open(herald);
        Summon();
        Steps(60);
        Carry(Hand.heraldSkillCardUI!, Beside);
        // The music must be at its full level just before the release, or the change after it
        // would prove nothing about the skill.
        Assert.Equal(1, MusicDip.Level);

        Feed.Release();
        Steps(30);

        Assert.NotEqual(1, MusicDip.Level);
    }

    [Fact]
    public void The_Heralds_skill_has_a_tooltip_like_each_card()
    {
        HudDemos.SkillTold();

        GameCardToolTip told = Hand.tooltip!;
        Assert.True(told.Obj.Active);
        Assert.Equal("Dragon’s Breath", told.cardName!.text);
        Assert.StartsWith("Breathes fire", told.cardDesc!.text);
    }

    [Fact]
    public void The_crown_of_a_fallen_tower_is_counted_at_the_Heralds_card()
    {
        HudDemos.Crowned();
        Assert.Equal(2, Player.Royalty);
        Assert.True(Hand.hrCardGainEffectLabel!.Playing());
        Steps(60);
        // if the number stayed active, its sound would play again in the next battle
        Assert.False(Hand.hrCardGainEffectLabel.Transform.Find("number")!.Obj.OwnActive);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_skill_without_an_animation_blocks_the_hand_only_until_it_was_used_or_refused(bool isLate)
    {
        Open("yarrow");
        Summon();
        // Has to be taken before the skill is used, because Cards is empty while the hand is
        // blocked.
        GameHandCard barred = Cards[0];
        Drag(Hand.heraldSkillCardUI!, Beside);
        Assert.Empty(Cards);
        Tap(barred);
        GameCardManager.CardMgrSoundEvent refusal = SoundOf(GameCardManager.enumSoundEvent.Refused);
        Assert.True(refusal.GetPlayed());
        refusal.ClearCache();

        if (isLate)
        {
            // Takes the request out of the queue and returns it with a time of 0, which has long
            // passed in the battle, so that it is refused. In the other case the request stays as
            // it was sent.
            GamePacket sent = Match.InputQueue_.packets_input.DataList.Single(static command => command.Type_ == GamePacket.Type.HrSkill);
            Match.InputQueue_.packets_input.DataList.Remove(sent);
            sent.eventTimeMs = 0;
            Match.InputQueue_.Push(sent);
        }
        Steps(30);

        Assert.Equal(4, Cards.Length);
        // A request in time gives (true, false), the sound of the skill and no refusal. A late one
        // gives (false, true). The refusal caused by the tap does not count, as it was cleared
        // before.
        Assert.Equal((!isLate, isLate), (SoundOf(GameCardManager.enumSoundEvent.heraldSkillUse).GetPlayed(), refusal.GetPlayed()));
    }

    [Fact]
    public void A_card_that_is_held_becomes_its_stronger_form_and_a_double_tap_takes_that_back()
    {
        Open();
        Match.GetGameCardDataMgr(Player.UserId)!.AddCardIDtoHandCard(2407, 0, 1);
        GameHandCard card = Cards[0];
        Finger.Press(card.Obj);
        StepUntil(() => card.inGameCardData!.CardId == 2417);
        Steps(3);
        Feed.Release();
        Steps(20);
        Assert.Equal(2417, card.inGameCardData!.CardId);

        // The release after holding leaves the card selected, so these two taps form the double
        // tap: the first changes nothing, the second brings back the normal form.
        Tap(card);
        Assert.Equal(2417, card.inGameCardData!.CardId);
        Tap(card);

        Assert.Equal(2407, card.inGameCardData!.CardId);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void A_card_is_held_equally_long_for_its_stronger_form_however_often_the_screen_is_drawn(int frameRate)
    {
        Open();
        Match.GetGameCardDataMgr(Player.UserId)!.AddCardIDtoHandCard(2407, 0, 1);
        GameHandCard card = Cards[0];
        Finger.Press(card.Obj);
        double since = Clock.UnscaledNow;
        // Real time is measured, not frames, so both rates must reach the same duration. The limit
        // of five seconds ends the loop if the card does not change, and the comparison below then
        // fails.
        while (card.inGameCardData!.CardId == 2407 && Clock.UnscaledNow < since + 5)
            Engine.Step(1.0 / frameRate);
        Assert.Equal(DB.Instance.ConfigData.CARD_TRANSFORM_TIME / 1000.0, Clock.UnscaledNow - since, 0.1);
    }

    /// <summary>Cards must react to each press, even if it comes as quickly as that of a double click.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_card_reacts_to_each_touch_however_soon_it_comes(bool isSkillAtRest)
    {
        GameCard card = Open();
        if (isSkillAtRest)
        {
            Summon();
            Drag(card = Hand.heraldSkillCardUI!, Beside);
            // The skill is now cooling down, and the card must still feel touches in that state.
            StepUntil(static () => Player.HrUnit!.SkillCtrl.HR_SKILL is { IsRemainCoolTime: true });
        }
        SceneObject? felt = null;
        // Remembers only objects that were pressed. A release keeps the last value, so that it can
        // still be read after the finger is up.
        UICamera.onPress.Add((pressed, isDown) => felt = isDown ? pressed : felt);
        for (int frames = 1; frames < 9; frames++)
        {
            Finger.Tap(card.Obj);
            // The gap before the second press grows from 2 to 9 frames, which covers touches quick
            // enough for a double click as well as slower ones. Clearing the variable afterwards
            // makes sure that only the second press counts.
            Steps(1 + frames);
            felt = null;
            Feed.Press();
            Feed.Release();
            Steps(20);
            Assert.Same(card.Obj, felt);
        }
    }

    [Fact]
    public void A_card_has_its_normal_form_again_after_it_was_played()
    {
        Open();
        Match.GetGameCardDataMgr(Player.UserId)!.AddCardIDtoHandCard(2407, 0, 1);
        GameHandCard card = Cards[0];
        int slot = card.slotUniqueId;
        Finger.Press(card.Obj);
        StepUntil(() => card.inGameCardData!.CardId == 2417);
        Feed.Release();
        // Waits for enough mana to pay for the stronger form, so that the card is played at once
        // and doesn't wait on the board.
        StepUntil(static () => Player.CostGauge > 6);
        float mana = Player.CostGauge;
        Drag(card, Place);

        StepUntil(static () => Troops.Length == 3);
        Assert.True(Player.CostGauge < mana - 3);
        // Looks the card up in the deck by its slot, since the place in the hand may already show
        // another card.
        Assert.Equal(2407, Player.Deck.GetCardWithUniqueId(slot)!.CardId);
    }

    [Fact]
    public void A_hand_that_changes_while_a_card_is_played_shows_all_its_cards()
    {
        GameHandCard card = Open();
        Drag(card, Place);
        // Replaces the card in the place from which one was just dragged, before its units exist,
        // so that the play and the change of the hand overlap.
        Match.GetGameCardDataMgr(Player.UserId)!.AddCardIDtoHandCard(2401, 0, 1);
        StepUntil(static () => Troops.Length > 0);
        Steps(60);

        Assert.Equal(4, Cards.Length);
        Assert.All(Cards, static each => Assert.True(each.rootObject!.Active));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_card_that_left_the_hand_and_could_not_be_paid_leaves_no_preview(bool isExtra)
    {
        GameCard card = Open();
        GameCardDataManager hand = Match.GetGameCardDataMgr(Player.UserId)!;
        if (isExtra)
        {
            hand.CopyCardIDtoExtraCard(2406, 0, 1);
            card = Hand.extraCardUI!;
            Steps(60);
        }
        // The slot is kept because the preview is found by it, also after the card has left the
        // hand.
        int slot = card.slotUniqueId;
        Drag(card, Place);
        Assert.NotNull(FiguresOf(slot)[0]);
        if (isExtra)
            hand.extraCard = null;
        else
            hand.AddCardIDtoHandCard(2401, 0, 1);
        Player.ConsumeCost(Player.CostGauge);
        StepUntil(static () => Player.PacketCostGauge == 0);
        Steps(2);

        Assert.Empty(Troops);
        Assert.All(FiguresOf(slot), Assert.Null);
    }

    [Fact]
    public void A_returning_player_sees_the_cards_that_he_has_after_his_hand_has_changed()
    {
        GameHandCard card = Open();
        GameCardDataManager hand = Match.GetGameCardDataMgr(Player.UserId)!;
        Drag(card, Place);
        // the game doesn't show the part of the battle that the player has missed
        GameConfig.Instance.LoadActors = false;
        // NextUpdate advances the battle without drawing frames, so the interface sees nothing of
        // this. The hand is changed in the middle of dealing, and the second loop runs until the
        // dealing is over.
        while (hand.nextCardSlot!.State_ != GameCardDataManager.NextCardSlot.State.Begin_DrawNextToHand)
            Match.Simulator_.NextUpdate();
        hand.AddCardIDtoHandCard(2401, 0, 1);
        while (hand.nextCardSlot.State_ == GameCardDataManager.NextCardSlot.State.Begin_DrawNextToHand)
            Match.Simulator_.NextUpdate();
        GameConfig.Instance.LoadActors = true;
        Steps(60);

        // Compares the slots in their order, so a right card in a wrong place fails as well.
        Assert.Equal(hand.handCardArray.Select(static own => own!.slotUniqueId), Cards.Select(static each => each.slotUniqueId));
    }

    [Fact]
    public void A_returning_player_gets_a_dealt_card_at_its_place()
    {
        GameHandCard card = Open();
        GameCardDataManager hand = Match.GetGameCardDataMgr(Player.UserId)!;
        // Sends the play straight to the battle at the coordinates of Place, without a touch, so
        // the interface takes no part in it.
        GameUserInput.Instance!.CreateUnit(0, -5, card.slotUniqueId, Player.UserId, 0, 1, false);
        GameConfig.Instance.LoadActors = false;
        while (hand.nextCardSlot!.State_ != GameCardDataManager.NextCardSlot.State.Begin_DrawNextToHand)
            Match.Simulator_.NextUpdate();
        // Brings the playing time up to where the battle already is, as after a return to a
        // running battle.
        Match.Simulator_.FrameController.SetCurrentPlayingTime(Match.Simulator_.CurrentPlayTimeMs);
        GameConfig.Instance.LoadActors = true;
        Steps(10);

        Player.AddCost(10);
        // The index names the place in which the dealt card belongs. Dragging it only works if the
        // interface put it there.
        Drag(Cards[hand.nextCardSlot.drawToHandIndex], Beside);
        Steps(120);

        Assert.Equal(4, Cards.Length);
    }

    /// <summary>After a loss of the connection the battle is ahead of the animations on the screen.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Changes_of_a_card_while_it_is_dealt_are_visible_afterwards(bool turns)
    {
        GameHandCard card = Open();
        GameCardDataManager hand = Match.GetGameCardDataMgr(Player.UserId)!;
        Drag(card, Place);
        StepUntil(() => hand.handCardArray[0] == null);
        // First the frames run until the place is empty, then only the battle runs until it is
        // filled again. So the card is already dealt in the data while the screen still lags
        // behind.
        while (hand.handCardArray[0] == null)
            Match.Simulator_.NextUpdate();

        // Either the whole card is replaced or only the cost of the hand is changed. Both happen
        // before the interface has shown the dealt card.
        if (turns)
            hand.AddCardIDtoHandCard(2401, 0, 1);
        else
            hand.SetHandCardCost(enumCardType.UNKNOWN, -1);
        Steps(60);

        UnitCardData own = hand.handCardArray[0]!;
        Assert.Equal((own.slotUniqueId, own.ActuallyCost), (card.slotUniqueId, card.Cost));
    }

    [Fact]
    public void The_next_battle_in_the_same_scene_has_its_intro_and_its_hints_again()
    {
        Open();
        ClipPlayer finger = Scene.ingameGuide!.Tween_Finger!;
        // The hint has to appear once in the first battle, otherwise its appearance in the second
        // would not show that it was reset.
        StepUntil(() => finger.Obj.Active);

        AiBattle.Again();
        StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true });
        Assert.NotNull(Scene.mapFxPlayer!.FindIntroCameraTM()!.Obj.Below<Particles>(true));
        StepUntil(() => finger.Obj.Active);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(900, 900)]
    [InlineData(600, 1000)]
    public void The_finger_that_shows_how_to_play_a_card_releases_it_over_the_board(int width, int height)
    {
        Feed.Resize(width, height);
        Open();
        foreach (InGameGuideType type in (InGameGuideType[])[InGameGuideType.Card, InGameGuideType.Hr])
        {
            Scene.ingameGuide!.SetFinger(type);
            float highest = 0;
            for (int i = 0; i < 60; i++)
            {
                Steps(1);
                // The peak of the finger's path over 60 frames is taken as the point where it lets
                // the card go. It has to lie between the screen heights of the two ends of the
                // board's middle line, in wide and in narrow windows.
                highest = MathF.Max(highest, Finger.PlaceOf(Scene.ingameGuide.hand!.Obj).Y);
            }
            Assert.InRange(highest, OnField(9, 0).Y, OnField(-9, 0).Y);
        }
    }

    [Fact]
    public void A_hint_disappears_with_the_hand_and_does_not_come_back_in_a_replay()
    {
        Open();
        ClipPlayer finger = Scene.ingameGuide!.Tween_Finger!;
        StepUntil(() => finger.Obj.Active);
        Win();
        StepUntil(static () => MainSystem.GUIMgr.Obj.All<BaseInGameEndUI>().Count > 0);
        Assert.False(finger.Obj.OwnActive);

        K.HTTP.ReplayDownload recorded = PlaybackDemos.Record();
        Scene.OnClear(false);
        new K.HTTP.ReplayDownloadResponse { replay = recorded }.process("");
        Scene.OnReStart(true);
        StepUntil(static () => Scene.IsPlayingGame);
        // Runs two seconds longer than the time after which the hint would come, at 30 frames a
        // second. A time of 5 gives 7 * 30 = 210 frames.
        Steps((int)(DB.Instance.ConfigData.INGAMEEVENT_DONOTPLAY_CARD_TIME + 2) * 30);
        Assert.False(finger.Obj.OwnActive);
    }

    [Fact]
    public void A_touched_card_returns_to_its_place_in_the_next_battle_of_the_same_scene_too()
    {
        Open();
        Summon();
        FightAgain();
        Summon();
        // Read only after the second battle has begun, as the card of that battle is to be
        // checked.
        GameCard card = Hand.heraldSkillCardUI!;

        Tap(card);
        Steps(30);

        Assert.Equal(0, card.rootObject!.Transform.LocalPosition.Y, 1f);
    }

    [Fact]
    public void A_skill_that_was_requested_as_the_battle_ended_locks_no_card_in_the_next_one()
    {
        Open("yarrow");
        Summon();
        Drag(Hand.heraldSkillCardUI!, Beside);
        // Ends the battle right after the skill was requested. The hand is blocked while such a
        // request is open, and if that block survived, the extra card below could not be played.
        FightAgain();

        Match.GetGameCardDataMgr(Player.UserId)!.CopyCardIDtoExtraCard(2402, 0, 1);
        Steps(60);
        Drag(Hand.extraCardUI!, Place);

        StepUntil(static () => Troops.Length > 0);
    }

    /// <returns>The first card of a hand that was just dealt.</returns>
    private static GameHandCard Open(string? herald = null)
    {
        Begin(3, herald: herald);
        // Until the dealing is finished there are fewer than four cards, and Cards[0] might not
        // exist.
        StepUntil(static () => Cards.Length == 4);
        return Cards[0];
    }

    /// <summary>Plays the Herald's card and waits until his skill can be used.</summary>
    private static void Summon()
    {
        Drag(Hand.heraldCardUI!, Place);
        // The unit and its skill card become ready independently, so both are awaited. A caller
        // may drag the skill card at once.
        StepUntil(static () => Player.HrUnit is { IsReady: true } && Hand.heraldSkillCardUI is { CardLock: false, Obj.Active: true });
    }

    /// <summary>
    /// Takes all hit points from the enemy's main guardian. The five frames let the battle notice
    /// it and the interface react.
    /// </summary>
    private static void Win()
    {
        Match.UnitManager_.UnitList.First(static unit => unit.Team != Player.Team && unit.UnitProp.IsMainGuardian()).Status.SetHp(0);
        Steps(5);
    }

    /// <summary>Wins the battle and begins the next one in the same scene.</summary>
    private static void FightAgain()
    {
        Win();
        StepUntil(static () => Engine.Find<BaseInGameEndUI>() != null);
        Steps(40);
        // The result is closed through the window that contains it, before the next battle is
        // started.
        Engine.Find<BaseInGameEndUI>()!.Obj.Above<GUIWindow>()!.CloseWindow();
        AiBattle.Again();
        // Also waits for a full hand, so that callers can use cards immediately, as after Open.
        StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true } && Cards.Length == 4);
    }

    /// <summary>The preview figures that are shown for a card until its units exist.</summary>
    private static Transform?[] FiguresOf(int slot) =>
        [.. (Hand.previewMan!.GetPreviewObjectList(slot) ?? []).Select(static figure => figure.ObjTransform)];

    /// <summary>The range that is shown while the card of the Herald's skill is dragged.</summary>
    private static SkillGuideManager.Guide? SkillRange =>
        SkillGuideManager.Instance!.GetActiveGuide(
            Player.HrUnit!.EntityId,
            SkillGuideManager.DragGuideKey + Player.HrUnit.UnitProp.HR_SKILL_ID
        );

    /// <summary>
    /// Reads the highlight from the first material of the unit's model: 1 is the normal look, more
    /// means highlighted. It needs a loaded model, so the tests wait for IsReady first.
    /// </summary>
    private static float Shine(Unit unit) =>
        unit.GetActor()!.Model!.Below<MeshView>(true)!.Materials[0].GetFloat(Material.PropertyId("_DiffuseRampIntensity"));

    /// <summary>
    /// Find gives null if the hand has no entry for the type, and the caller then fails at its
    /// first access.
    /// </summary>
    private static GameCardManager.CardMgrSoundEvent SoundOf(GameCardManager.enumSoundEvent type) =>
        Hand.cardMgrSoundEventList.Find(sound => sound.soundEventType == type)!;

    /// <summary>
    /// The three frames are few enough for two calls in a row to count as a double tap.
    /// </summary>
    private static void Tap(GameCard card)
    {
        Finger.Tap(card.Obj);
        Steps(3);
    }

    /// <summary>
    /// Forbids a circle with a radius of 2 to the player's own team. Only the place on the ground
    /// is used and the height is set to 0.
    /// </summary>
    private static void CloseGround(Vec3 middle)
    {
        SpawnArea.SpawnAreaData circle = Match.SpawnArea_.CreateSpawnAreaData();
        (circle.pos, circle.radius) = (new(middle.X, 0, middle.Z), 2);
        Match.SpawnArea_.AddForbidDragableArea(Player.Team, circle);
    }

    /// <summary>
    /// Checks that a card is back and that nothing was paid for it. The mana is read before the 30
    /// frames, so a lower gauge afterwards reveals a payment, and a PacketCostGauge of 0 rules out
    /// an open request. It expects an empty board, so it can't be used once units have been played.
    /// </summary>
    private static void AssertAtHome(GameHandCard card)
    {
        float mana = Player.CostGauge;
        Steps(30);
        Assert.Null(Hand.SelectGameCard);
        Assert.Empty(Troops);
        Assert.True(card.rootObject!.Active);
        // A lock is accepted only if the card costs more than the mana that was there at the
        // beginning.
        Assert.False(card.CardLock && card.Cost <= mana);
        Assert.True(Player.CostGauge >= mana && Player.PacketCostGauge == 0);
        Assert.True(Vec3.Distance(card.rootObject.Transform.Position, card.Transform.Position) < 5, "the card hangs beside its place");
        GameHandCard other = Hand.handGrid!.Obj.All<GameHandCard>().First(each => each != card);
        // Another card of the hand gives the normal size, so a card that kept its scale from the
        // drag is noticed.
        Assert.Equal(SeenSize(other), SeenSize(card), 0.5f);
    }

    /// <summary>
    /// The distance from the card's middle to its cost label grows with the scale of the card and
    /// so serves as a measure of its size.
    /// </summary>
    private static float SeenSize(GameCard card) => Vec3.Distance(card.costRoot!.Transform.Position, card.Transform.Position);
}
