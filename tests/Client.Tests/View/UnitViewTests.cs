/*
 * Checks what players see and hear of units: figures, health bars, effects, marks on the ground
 * and sounds. The constructor opens a stage with towers, and Add puts a unit on it and shows its
 * figure. Many tests pause the stage and call methods of the view directly, while others let the
 * battle run with Steps. Tests with a late spectator open a stage without views, then set
 * LoadActors and call LoadAliveActors, so that the views must be built from the state of a running
 * battle.
 */
using Gantry;
using K.Logic;
using RuneClash.Battle;
using Trellis;
using Xunit;

namespace RuneClash.Tests.View;

public sealed class UnitViewTests : ScreenTest
{
    private readonly UnitStage stage;

    /// <summary>
    /// Tests that open another stage themselves do not use this field afterwards.
    /// </summary>
    public UnitViewTests() => stage = UnitStage.Open(hasTowers: true);

    /// <summary>
    /// A turn of 29 degrees is shown even when no time has passed, but one of 90 needs about 0.3
    /// seconds: after 0.15 seconds half of it is visible, 45 degrees, and after 0.31 all of it.
    /// </summary>
    [Theory]
    [InlineData(29, 0, 29)]
    [InlineData(90, 0, 0)]
    [InlineData(90, 0.15f, 45)]
    [InlineData(90, 0.31f, 90)]
    public void Units_turn_by_small_angles_at_once_and_by_large_ones_with_an_animation(float turn, float seconds, float shown)
    {
        stage.IsPaused = true;
        Unit unit = Add("acorn-squire");
        UnitActor view = unit.GetActor()!;
        Quat before = view.Transform.LocalRotation;
        // Only the logical unit is turned here. The view follows in the next call, which gets the
        // seconds that have passed.
        unit.ActorTransform.LocalRotation_ = (before * Quat.CreateFromYawPitchRoll(turn * MathF.PI / 180, 0, 0)).ToQuaternion_K();
        view.UpdateTransformToGantryActorFromLogicActor(seconds);
        Assert.Equal(shown, Turns.Angle(before, view.Transform.LocalRotation), 0.5f);
    }

    [Fact]
    public void Units_turn_back_to_the_direction_of_their_last_large_turn()
    {
        stage.IsPaused = true;
        Unit unit = Add("oak-squire");
        UnitActor view = unit.GetActor()!;
        // The steps from 90 down to 30 are small, 20 degrees each, but together they make 60. The
        // last turn leads back to 90, the goal of the first large turn, so a view that compared
        // only with that old goal would see nothing to do.
        foreach (float degrees in (ReadOnlySpan<float>)[90, 70, 50, 30, 90])
        {
            unit.ActorTransform.EularAngles = new(0, degrees, 0);
            // Thirty frames make one second, more than an animated turn takes.
            for (int frame = 0; frame < 30; frame++)
                view.UpdateTransformToGantryActorFromLogicActor(1 / 30f);
            Assert.Equal(degrees, view.Transform.LocalEuler.Y, 0.1f);
        }
    }

    [Fact]
    public void A_reused_figure_is_reset()
    {
        stage.IsPaused = true;
        Unit first = Add("oak-squire");
        UnitActor view = first.GetActor()!;
        // Size, transparency, the material lock and the reaction to a hit are all changed, so that
        // the next use of the figure can show whether any of them remains.
        view.ChangeUpScaleRatio(2);
        view.MaterialCtrl.SetAlpha(0.4f);
        view.Material_SetLock_SignalMaterial(true);
        view.OnHitDamge();
        view.DestoryUnit();
        // The new unit belongs to the other team, so the side of the meshes must be set again too.
        UnitActor again = Add("oak-squire", enumTeam.Red).GetActor()!;
        Assert.Same(view, again);
        Assert.Equal((1f, 1f), (again.FinallyScale, again.MaterialCtrl.Alpha));
        Assert.All(again.Model!.All<MeshView>(), mesh => Assert.Equal(Side.Enemy, mesh.Side));
        // The tint is accepted only if the material lock of the first use has been released.
        SignalCustom tint = new() { customType = enumSignalCustomType.MaterialColor };
        again.MaterialCtrl.OnSignal(tint, true, enumSignalControllerType.Unit);
        Assert.Same(tint, again.MaterialCtrl.LastAppliedSignalCustom());
    }

    [Fact]
    public void Bars_of_a_crowd_can_all_be_read()
    {
        stage.IsPaused = true;
        // All three units stand at the same place and are hurt, so their bars are shown and would
        // cover each other if nothing moved them apart.
        UnitHud[] bars =
        [
            .. Enumerable
                .Range(0, 3)
                .Select(_ =>
                {
                    Unit unit = Add("oak-squire");
                    unit.Status.SetHp(unit.Status.MaxHp / 2);
                    unit.GetActor()!.OnHitDamge();
                    return unit.GetActor()!.Hud!;
                }),
        ];
        Steps(30);
        // Dividing by the scale turns world heights into the units of the bar. After sorting, only
        // neighbours need comparing: 0, 13 and 26 would pass, 0, 10 and 26 would not.
        float[] heights = [.. bars.Select(static bar => bar.hp_root!.Transform.Position.Y / bar.Transform.WorldScale.Y).Order()];
        Assert.True(heights[1] - heights[0] > 12 && heights[2] - heights[1] > 12, string.Join(' ', heights));
    }

    /// <summary>Bars nearer to the viewer are drawn above the others.</summary>
    [Fact]
    public void A_reused_bar_is_drawn_at_the_depth_of_its_new_unit()
    {
        stage.IsPaused = true;
        // The left call runs first and gives its view back, so the second unit can get the same
        // bar. If the bar kept its old depth, both numbers would be equal and the test would fail.
        Assert.True(DepthAt(5) > DepthAt(0));

        static int DepthAt(float x)
        {
            UnitActor view = UnitStage.Add("oak-squire", enumTeam.Blue, x, -4).GetActor()!;
            Steps(2);
            // Must be read before the unit is destroyed, since the bar is then free for another
            // unit.
            int depth = view.Hud!.spr_hpgauge!.depth;
            view.DestoryUnit();
            return depth;
        }
    }

    [Fact]
    public void A_hit_shows_the_health_bar_and_the_lost_part_shrinks()
    {
        stage.IsPaused = true;
        Unit unit = Add("oak-squire");
        UnitHud hud = unit.GetActor()!.Hud!;
        Assert.False(hud.isShowHpBar());
        unit.Status.SetHp(unit.Status.MaxHp / 2);
        // The view learns of the hit through this call, after the health has been changed.
        unit.GetActor()!.OnHitDamge();
        Assert.True(hud.isShowHpBar());
        Assert.Equal(0.5f, hud.spr_hpgauge!.fillAmount, 0.01f);
        // The extra gauge still shows the full health right after the hit, then shrinks to the
        // main gauge within 30 steps. The difference between them is the lost part.
        Assert.Equal(1, hud.spr_hpExtraGauge!.fillAmount, 0.01f);
        Steps(30);
        Assert.Equal(0.5f, hud.spr_hpExtraGauge.fillAmount, 0.01f);
    }

    [Fact]
    public void The_health_bar_gets_its_colour_back_if_a_unit_is_healed_after_a_hit()
    {
        stage.IsPaused = true;
        UnitActor view = Add("oak-squire").GetActor()!;
        UISprite gauge = view.Hud!.spr_hpgauge!;
        Color own = gauge.color;
        view.OnHitDamge();
        // One step is enough for the hit to colour the gauge. The healing then comes while that
        // colour is still shown.
        Steps(1);
        Assert.NotEqual(own, gauge.color);
        view.OnHealDamge();
        Steps(15);
        Assert.Equal(own, gauge.color);
    }

    [Theory]
    [InlineData(enumAbility.FREEZE, "frozen")]
    [InlineData(enumAbility.STUN, "daze")]
    [InlineData(enumAbility.DOT_DAMAGE, "blaze")]
    [InlineData(enumAbility.MOVE_SPEED_CHANGE, "slow")]
    [InlineData(enumAbility.BARRIER, "ward")]
    public void The_effect_of_a_condition_is_visible_as_long_as_it_lasts(enumAbility kind, string sign)
    {
        // The duration is in milliseconds, so 1000 lasts 30 steps. The sign must be there at once
        // and after 15 steps, and be gone after 45.
        Apply(Add("oak-squire"), kind, duration: 1000);
        Assert.Single(Signs());
        Steps(15);
        Assert.Single(Signs());
        Steps(30);
        Assert.Empty(Signs());
        // Only the beginning of the path is compared, so an ending such as a colour makes no
        // difference.
        IEnumerable<FX> Signs() =>
            Engine.FindAll<FX>().Where(fx => fx.SignalData?.PrefabPath.StartsWith("fx/" + sign, StringComparison.Ordinal) == true);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_frozen_figure_keeps_its_pose_while_its_unit_is_slowed(bool isSeenFromTheBeginning)
    {
        UnitStage.Open(hasTowers: true, hasViews: isSeenFromTheBeginning);
        Unit unit = Add("oak-squire", z: -8);
        Steps(60);
        // 4000 milliseconds are 120 steps. The pose is taken 20 steps later and compared for 30
        // more, so the unit is still frozen at the end of the loop.
        unit.ApplyRetainBuffAbility(0, RowOf(enumAbility.FREEZE), new AbilityParameter { duration = 4000 }, null);
        GameConfig.Instance.LoadActors = true;
        // If the unit had no view until now, its figure is created here and must take over the
        // frozen state from the unit.
        UnitStage.Match.UnitManager_.LoadAliveActors();
        Steps(20);
        Vec3[] frozen = Pose();
        // the slowness begins and ends while the unit is frozen
        unit.ApplyRetainBuffAbility(0, RowOf(enumAbility.MOVE_SPEED_CHANGE), new AbilityParameter { duration = 500, value1 = -4000 }, null);
        // The slowness lasts 500 milliseconds, or 15 steps, so these 30 steps cover both its start
        // and its end. Either one could set the animation going again.
        for (int i = 0; i < 30; i++)
        {
            Steps(1);
            Assert.Equal(frozen, Pose());
        }
        // The freezing has run out by now, 170 steps after it began, and the figure must move
        // again.
        Steps(120);
        Assert.NotEqual(frozen, Pose());

        Vec3[] Pose() => [.. Joints(unit.GetActor()!.Model!.Transform)];
        // Collects the positions of a joint and of everything below it, parents first. The fixed
        // order lets two poses be compared entry by entry.
        static IEnumerable<Vec3> Joints(Transform joint) =>
            Enumerable.Range(0, joint.Count).SelectMany(i => Joints(joint[i])).Prepend(joint.Position);
    }

    [Fact]
    public void A_barrier_has_sounds_for_hits_and_for_its_end()
    {
        stage.IsPaused = true;
        Unit unit = Add("oak-squire");
        Apply(unit, enumAbility.BARRIER, duration: 60000, value: 100);
        // The barrier must be stronger than the first blow of 1, or that blow would break it.
        Assert.True(unit.Status.Barrier > 1, $"{unit.Status.Barrier}");
        Assert.Equal((false, false), Heard());

        int damage = 1;
        unit.CheckBarrier(ref damage);
        Assert.Equal((true, false), Heard());
        // CheckBarrier gets the damage by reference and can change it, so it is set anew for the
        // second blow.
        damage = 1000000;
        unit.CheckBarrier(ref damage);
        Assert.Equal((true, true), Heard());

        // A sound counts as heard while it has playing time left. The hit sound of the first blow
        // may therefore still count after the second.
        static (bool Hit, bool Break) Heard() =>
            (AudioManager.GetLeftTimeMultiOutput("barrier_hit") > 0, AudioManager.GetLeftTimeMultiOutput("barrier_break") > 0);
    }

    [Fact]
    public void Figures_at_the_same_place_are_shown_side_by_side_while_both_are_there()
    {
        stage.IsPaused = true;
        Unit one = Add("oak-squire");
        Unit other = Add("oak-squire");
        (K.Vector3, K.Vector3) places = (one.Position, other.Position);
        Steps(60);
        // Only the figures move apart. The logical positions, compared in the next line, must stay
        // the same, because the battle depends on them.
        Assert.InRange(Vec3.Distance(Shown(one), Shown(other)), 1.5f, 3.4f);
        Assert.Equal(places, (one.Position, other.Position));
        other.GetActor()!.DestoryUnit();
        // The remaining figure gets 20 seconds to drift back. Its unit stands at the origin, so
        // the length of its position is its distance from there.
        Steps(600);
        Assert.InRange(Shown(one).Length(), 0, 0.05f);
        static Vec3 Shown(Unit unit) => unit.GetActor()!.Model!.Transform.Position;
    }

    [Fact]
    public void The_figure_of_a_dragged_card_stands_where_the_player_points()
    {
        stage.IsPaused = true;
        // Two figures at one place push each other aside. They go back to the pool in that state,
        // and the preview must not take over the shift.
        UnitActor[] crowd = [Add("oak-squire").GetActor()!, Add("oak-squire").GetActor()!];
        Steps(60);
        foreach (UnitActor view in crowd)
            view.DestoryUnit();
        Transform pointer = Engine.New("pointer").Transform;
        PreviewObject preview = PreviewObject.CreatePreviewObject(enumTeam.Blue, null, UnitStage.RowOf("oak-squire"), default, 1, 0);
        preview.BorrowObject(pointer);
        preview.Show();
        Steps(1);
        UnitActor figure = preview.Unit_.GetActor()!;
        // Makes sure that the preview really uses one of the shifted figures. With a new figure
        // the test would prove nothing.
        Assert.Contains(figure, crowd);
        Assert.InRange(Vec3.Distance(pointer.Position, figure.Model!.Transform.Position), 0, 0.01f);
    }

    [Fact]
    public void A_unit_is_not_pushed_aside_by_its_hidden_former_shape()
    {
        Unit squire = Add("oak-squire", z: -8);
        squire.IsReady = true;
        Steps(60);
        UnitStage.Match.UnitManager_.TransformUnitToUnitByOtherUnit(squire, squire, UnitStage.RowOf("glass-hen")!.UNIT_ID, 3);
        // Half a second into a change of three seconds, the squire still exists but is hidden. The
        // hen stands at its place and must not make room for it.
        Steps(15);
        UnitActor hen = UnitStage.Match.UnitManager_.UnitList.First(static unit => unit.UnitProp.MODEL == "glass-hen").GetActor()!;
        Assert.InRange(Vec3.Distance(hen.Transform.Position, hen.Model!.Transform.Position), 0, 0.01f);
    }

    [Fact]
    public void A_deadly_blow_is_seen_where_it_lands()
    {
        Unit attacker = Add("oak-squire");
        Unit victim = Add("wick-rat", enumTeam.Red, 1.2f);
        // With one point of health left, the first blow kills. The view of the victim may then be
        // on its way out when the effect needs its position.
        victim.Status.SetHp(1);
        FX? hit = null;
        // Stops in the first frame that has an effect aimed at a target, or gives up after ten
        // seconds.
        for (int i = 0; i < 300 && hit == null; i++)
        {
            Steps(1);
            hit = Engine.FindAll<FX>().Find(static fx => fx.SignalData?.target == enumEffectTarget.Target);
        }
        Assert.NotNull(hit);
        // The attacker stands at x = 0 and the victim at about 1.2, so the effect has to be nearer
        // to the victim.
        Assert.True(
            Vec3.Distance(hit.Transform.Position, victim.Position.ToVector3_Gantry())
                < Vec3.Distance(hit.Transform.Position, attacker.Position.ToVector3_Gantry())
        );
    }

    [Fact]
    public void The_arrival_of_a_unit_is_not_repeated_when_its_animation_is_synchronised()
    {
        stage.IsPaused = true;
        Unit unit = Add("oak-squire");
        unit.AniCtrl.PlayAction(enumUnitAni.Idle, null, null, true);
        unit.AniCtrl.PlayAction(enumUnitAni.Summon, null, null, true);
        // The stage is paused, so the animation is advanced by hand for two seconds, until the
        // arrival is over.
        for (int i = 0; i < 60; i++)
        {
            unit.AniCtrl.OnUpdate(1 / 30f);
            Steps(1);
        }
        float height = unit.GetActor()!.GetNode("body").Position.Y;
        // If this call started the arrival again, the body would leave its height in one of the
        // next 20 frames.
        unit.AniCtrl.SyncAnimationBySignalControll();
        for (int i = 0; i < 20; i++)
        {
            Steps(1);
            Assert.Equal(height, unit.GetActor()!.GetNode("body").Position.Y, 0.01f);
        }
    }

    /// <summary>Most spells are units that die in the frame in which they take effect. The player must still see their effects.</summary>
    [Fact]
    public void Every_spell_is_seen()
    {
        // Level 1 of each spell is enough. Its UNIT_ID ends in 01.
        foreach (
            UnitProperty row in DB
                .Instance.UnitTable.Values.Where(static row => row.UNIT_TYPE == enumUnitType.SPELL && row.UNIT_ID % 100 == 1)
                .ToArray()
        )
        {
            UnitStage.Add(row, enumTeam.Blue, 0, 0).SetReadyState(false);
            bool isSeen = false;
            for (int i = 0; i < 60 && !isSeen; i++)
            {
                Steps(1);
                // Only effects with signal data for one of these three actions count, so other
                // effects on the stage do not make a spell pass.
                isSeen = Engine.FindAll<FX>().Exists(static fx => fx.IsPlaying && fx.SignalData is { aniName: "idle" or "skill" or "die" });
            }
            Assert.True(isSeen, row.MODEL);
            // The search above does not ask which unit an effect belongs to. The pause of four
            // seconds lets the effects of this spell end before the next one is tried.
            Steps(120);
        }
    }

    /// <summary>A unit without a model gets a substitute, and the battle goes on.</summary>
    [Fact]
    public void Missing_models_and_units_that_live_for_one_frame_cause_no_error()
    {
        // The row is copied because the one in the table is shared, and a changed model would
        // reach other units too.
        UnitProperty row = UnitStage.RowOf("oak-squire")!.Clone();
        (row.MODEL, row.modelPath_) = ("nobody", "");
        Unit lost = UnitStage.Add(row, enumTeam.Blue, 0, 0);
        lost.ShowActor(true);
        Assert.True(lost.GetActor()!.Model.IsAlive());
        Assert.Contains(Complaints, line => line.Contains("unit/nobody"));

        Unit brief = Add("wick-rat");
        // The damage is far more than the unit has, so it dies almost as soon as it appears.
        brief.Status.AddDamage(100000);
        Steps(90);
        Assert.True(brief.IsDead);
        Assert.DoesNotContain(Log.Recent, entry => entry.Kind == LogKind.Exception);
    }

    [Fact]
    public void Three_hundred_units_fight_on()
    {
        string[] models = ["thimble-watch", "oak-squire", "wick-rat", "kettle-drummer", "mole-surveyor", "moth-widow"];
        // Fills rows of 18 from x = -8.5 to 8.5, with z from -8 to 8. Teams alternate with the
        // index, and as there are six models, each of them fights for one team only.
        for (int i = 0; i < 300; i++)
            Add(models[i % models.Length], i % 2 == 0 ? enumTeam.Blue : enumTeam.Red, i % 18 - 8.5f, i / 18 - 8);
        Steps(60);
        Assert.DoesNotContain(Log.Recent, entry => entry.Kind == LogKind.Exception);
        // A visible health bar proves that units were hit. Without this check, a crowd that merely
        // stood still would pass.
        Assert.Contains(Engine.FindAll<UnitHud>(), hud => hud.isShowHpBar());
    }

    [Fact]
    public void Units_of_the_last_battle_do_not_block_those_of_the_next()
    {
        Add("oak-squire");
        Steps(2);
        Assert.NotEmpty(UnitStage.Match.RvoSimulator.agents_);
        // The simulator must lose its agents with the reset, or invisible obstacles would remain
        // in the next battle.
        Engine.Reset();
        Assert.Empty(UnitStage.Match.RvoSimulator.agents_);
    }

    /// <summary>Graphics must not change the battle: with and without them its state must be the same.</summary>
    [Fact]
    public void The_view_never_changes_the_battle()
    {
        Assert.Equal(Fight(hasViews: false), Fight(hasViews: true));

        static List<string> Fight(bool hasViews)
        {
            // Both runs have to begin from the same state, so nothing of the first may remain for
            // the second.
            Engine.Reset();
            UnitStage.Open(hasTowers: true, hasViews: hasViews);
            string[] models = ["thimble-watch", "oak-squire", "wick-rat", "kettle-drummer", "mole-surveyor", "furnace-regent"];
            // Places the units in four rows of six, three apart: x runs from -8 to 7 and z from -5
            // to 4.
            for (int i = 0; i < 24; i++)
                UnitStage.Add(models[i % models.Length], i % 2 == 0 ? enumTeam.Blue : enumTeam.Red, i % 6 * 3 - 8, i / 6 * 3 - 5);
            List<string> frames = [];
            List<MatchValue> state = [];
            for (int i = 0; i < 60; i++)
            {
                Steps(10);
                MatchState.Read(UnitStage.Match, state);
                // One hash for every ten steps shows roughly when two battles part, because the
                // first unequal entry names the place.
                frames.Add($"frame {i * 10}: {MatchState.Hash(state):x16}");
            }
            // Guards the comparison itself: the run with views must really have had some, and the
            // other none.
            Assert.Equal(hasViews, Engine.FindAll<UnitActor>(true).Count > 0);
            return frames;
        }
    }

    [Fact]
    public void A_charging_unit_leaves_after_images_that_fade()
    {
        Unit rider = Add("ladle-lancer", enumTeam.Blue, 0, -8);
        rider.IsReady = Add("oak-squire", enumTeam.Red, 0, 1).IsReady = true;
        int most = 0;
        // Runs until an image has been seen and the rush is over, for at most 60 steps. The
        // highest number of images at one time is kept.
        for (int i = 0; i < 60 && (most == 0 || rider.Fsm.IsState(enumUnitState.Rush)); i++)
        {
            Steps(1);
            most = Math.Max(most, Shown());
        }
        Assert.InRange(most, 1, 4);
        Steps(30);
        Assert.Equal(0, Shown());

        // Disabled images are left out, so a faded one may still exist.
        static int Shown() => Engine.FindAll<MeshView>().Count(static view => view.Obj.Name == "after image" && view.Enabled);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_ground_shows_how_far_an_aura_reaches_until_its_bearer_falls(bool isSeenFromTheBeginning)
    {
        UnitStage.Open(hasTowers: true, hasViews: isSeenFromTheBeginning);
        Unit drummer = Add("kettle-drummer", enumTeam.Blue, 0, -8);
        drummer.IsReady = true;
        // Waits until the aura works in the battle. In the case without views the ring can only
        // come from LoadAliveActors, after the aura has begun.
        for (int i = 0; i < 60 && drummer.AuraCtrl.AuraStateList.Count == 0; i++)
            Steps(1);
        GameConfig.Instance.LoadActors = true;
        UnitStage.Match.UnitManager_.LoadAliveActors();
        Steps(60);
        SkillGuideManager.Guide ring = Assert.Single(SkillGuideManager.Instance!.GetActiveGuideList(drummer.EntityId));
        Assert.Equal(drummer.Position.z, ring.Root.Position.Z, 0.5f);

        drummer.OnDie();
        // No step lies between the death and this check, so the ring must vanish at once.
        Assert.False(ring.IsVisible);
    }

    [Theory]
    [InlineData("brask-emberlath", enumTeam.Blue, enumQuality.High)]
    [InlineData("brask-cook", enumTeam.Red, enumQuality.Middle)]
    [InlineData("brask-engine", enumTeam.Blue, enumQuality.Low)]
    public void The_ground_before_Brask_burns_while_he_breathes_fire(string model, enumTeam team, enumQuality quality)
    {
        UserData.Option_Quality = (int)quality;
        Unit brask = Add(model, team, 0, -8);
        SkillProperty breath = DB.Instance.FindSkillProperty(brask.UnitProp.HR_SKILL_ID)!;
        brask.GetActor()!.ShowAbilityRange(breath);
        SkillGuideManager.Guide sector = Assert.Single(SkillGuideManager.Instance!.GetActiveGuideList(brask.EntityId));
        // Turns milliseconds into frames and stops two before the end: at 30 frames per second, a
        // duration of 3000 would give 90 - 2 = 88 steps.
        Steps(breath.AURA_DURATION * GameConfig.FramesPerSecond / 1000 - 2);
        Assert.Contains(sector.Root.Obj.All<Particles>(), static fire => fire.IsShowing);
        // Two frames past the end, the sector must be gone.
        Steps(4);
        Assert.False(sector.IsVisible);
    }

    [Fact]
    public void The_ring_of_an_aura_is_hidden_while_its_unit_has_another_shape()
    {
        Unit drummer = Add("kettle-drummer", enumTeam.Blue, 0, -8);
        drummer.IsReady = true;
        Steps(60);
        Assert.Equal(1, Rings());
        UnitStage.Match.UnitManager_.TransformUnitToUnitByOtherUnit(drummer, drummer, UnitStage.RowOf("glass-hen")!.UNIT_ID, 1);
        // After 10 steps the change, which lasts one second, is still in force. After the next 60
        // it is over, and the ring must be back.
        Steps(10);
        Assert.Equal(0, Rings());
        Steps(60);
        Assert.Equal(1, Rings());
        drummer.OnDie();
        Assert.Equal(0, Rings());

        // Rings are counted under the id of the drummer, so one that belonged to the other shape
        // would not be found here.
        int Rings() => SkillGuideManager.Instance!.GetActiveGuideList(drummer.EntityId).Count;
    }

    [Fact]
    public void A_late_spectator_sees_units_that_change_their_shape_or_revive()
    {
        UnitStage.Open(hasTowers: true, hasViews: false);
        Unit acorn = Add("acorn-squire", x: -8, z: -8);
        Unit monk = Add("twice-lit-monk", z: -8);
        Unit henned = Add("oak-squire", x: 8, z: -8);
        Unit grown = Add("oak-squire", x: 4, z: -8);
        Steps(45);
        monk.OnDie();
        // `acorn` turns `henned` into a hen for three seconds
        UnitStage.Match.UnitManager_.TransformUnitToUnitByOtherUnit(acorn, henned, UnitStage.RowOf("glass-hen")!.UNIT_ID, 3);
        grown.Status.AddDamage(100);
        // the ability SCALE_MODEL makes `grown` 20 % larger for three seconds
        BuffState growth = grown.BuffCtrl.AddBuff(
            0,
            DB.Instance.FindAbilityProperty(103601)!,
            new AbilityParameter { duration = 3000, value1 = 12000 },
            BuffState.LifeType.Time
        );
        // Half a second has passed, so the hen and the growth are both still in force when the
        // views are created.
        Steps(15);
        GameConfig.Instance.LoadActors = true;
        UnitStage.Match.UnitManager_.LoadAliveActors();
        // The value 12000 stands for a factor of 1.2, in ten-thousandths.
        Assert.Equal(1.2f, grown.GetActor()!.FinallyScale, 2);
        // The hen is shown in place of this squire, so its own figure has to be created hidden.
        Assert.False(henned.GetActor()!.Obj.Active);
        Assert.Equal((true, false), (grown.GetActor()!.Hud!.isShowHpBar(), acorn.GetActor()!.Hud!.isShowHpBar()));

        // Together with the 15 steps before, this makes 4.5 seconds, more than the three that the
        // hen and the growth last.
        Steps(120);
        Assert.Equal((false, 1f), (growth.IsActive, grown.GetActor()!.FinallyScale));
        // the acorn squire has become an oak squire, which is a new unit
        Unit oak = UnitStage.Match.UnitManager_.UnitList.First(unit =>
            unit.UnitProp.MODEL == "oak-squire" && unit != henned && unit != grown
        );
        foreach (Unit unit in new[] { monk, henned, oak })
            Assert.Equal((false, true), (unit.IsDead, unit.GetActor() is { Obj.Active: true }));
    }

    [Fact]
    public void A_charged_ram_has_its_effect_until_it_strikes()
    {
        Unit ram = Add("rivet-ram", enumTeam.Blue, 0, -8);
        Add("glazing-booth", enumTeam.Red, 0, 4);
        SkillCharge charge = ram.SkillCtrl.Charge!;
        Steps(60);
        // Two seconds are too short for the charge and four are enough. The effect must agree with
        // the state both times.
        Assert.False(charge.IsCharged || IsUnderSteam());

        Steps(60);
        Assert.True(charge.IsCharged && IsUnderSteam());
        // The loop has no limit of its own. The assertion inside makes the test fail after 1200
        // steps, or 40 seconds, instead of hanging.
        for (int i = 0; charge.IsCharged; i++)
        {
            Assert.True(i < 1200, "it never struck");
            Steps(1);
        }
        Steps(30);
        Assert.False(IsUnderSteam());

        static bool IsUnderSteam() => Engine.FindAll<FX>().Any(static fx => fx.SignalData?.PrefabPath == "fx/charged-red");
    }

    [Fact]
    public void The_health_bar_is_full_again_after_additional_health_has_ended()
    {
        Unit squire = Add("oak-squire");
        Steps(45);
        // twice the maximum health for two seconds
        squire
            .BuffCtrl.AddBuff(0, RowOf(enumAbility.HP_INCREASE), new AbilityParameter { duration = 2000 }, BuffState.LifeType.Time)
            .SetValue2(1);
        Steps(15);
        // MaxHp is already doubled here. If it was 100 before, the unit now has 100 of 200, and a
        // quarter of 200 makes 150, which is 0.75 of the bar.
        squire.Heal(squire.Status.MaxHp / 4);
        Steps(30);
        UnitHud bar = squire.GetActor()!.Hud!;
        Assert.Equal(0.75f, bar.spr_hpgauge!.fillAmount, 0.01f);
        // The two seconds are over after 105 steps. The health is cut to the old maximum, 100 in
        // the example, and the bar must be full, not stay at 0.75.
        Steps(60);
        Assert.Equal((squire.Status.MaxHp, 1f), (squire.Status.Hp, bar.spr_hpgauge.fillAmount));
    }

    [Fact]
    public void A_late_spectator_sees_the_shields_of_units()
    {
        UnitStage.Open(hasTowers: true, hasViews: false);
        Unit squire = Add("oak-squire");
        Steps(45);
        squire.ApplyRetainBuffAbility(0, RowOf(enumAbility.BARRIER), new AbilityParameter { duration = 5000, value2 = 50 }, null);
        // Lowers the shield from 50 to 30 before any view exists. The bar has to show what is left
        // of the whole, 30 / 50 = 0.6.
        squire.BuffCtrl.GetActiveFirstBuff(enumAbility.BARRIER)!.SetValue2(30);
        GameConfig.Instance.LoadActors = true;
        UnitStage.Match.UnitManager_.LoadAliveActors();
        UnitHud bar = squire.GetActor()!.Hud!;
        Assert.Equal((true, 0.6f), (bar.barrier_root!.OwnActive, bar.spr_barriergauge!.fillAmount));
    }

    [Fact]
    public void A_unit_that_changes_its_lane_keeps_its_health_bar()
    {
        Unit skater = Add("puddle-skater", x: -6);
        Steps(45);
        skater.OnHit(enumAbility.ATTACK_DAMAGE, enumRangeType.SHORT_RANGE, Add("oak-squire", enumTeam.Red, 0, 20), 10);
        // The hit makes the skater change from the left lane to the right one. The loop ends as
        // soon as it is no longer left of the middle.
        for (int i = 0; i < 90 && skater.Position.x < 0; i++)
            Steps(1);
        Assert.InRange(skater.Position.x, 1, 11);
        Assert.True(skater.GetActor()!.Hud!.isShowHpBar());
    }

    [Fact]
    public void A_unit_that_changes_its_lane_still_shows_its_conditions()
    {
        Unit skater = Add("puddle-skater", x: -6);
        Steps(45);
        // 5000 milliseconds are 150 steps, more than the 90 that the change of lane may take, so
        // the condition is still active afterwards.
        Apply(skater, enumAbility.DOT_DAMAGE, duration: 5000);
        skater.OnHit(enumAbility.ATTACK_DAMAGE, enumRangeType.SHORT_RANGE, Add("oak-squire", enumTeam.Red, 0, 20), 10);
        for (int i = 0; i < 90 && skater.Position.x < 0; i++)
            Steps(1);
        Assert.True(skater.Position.x > 0 && skater.BuffCtrl.IsActiveBuff(enumAbility.DOT_DAMAGE));
        // Fails if the effect was lost on the way, and also if it was started a second time
        // without ending the first.
        FX fire = Assert.Single(
            Engine.FindAll<FX>(),
            static fx => fx.IsPlaying && fx.Obj.Name.StartsWith("blaze", StringComparison.Ordinal)
        );
        Steps(2);
        Assert.InRange(Vec3.Distance(fire.Transform.Position, skater.GetActor()!.Transform.Position), 0, 0.1f);
    }

    [Fact]
    public void A_unit_that_dies_while_it_arrives_has_no_health_bar()
    {
        Unit acorn = Add("acorn-squire");
        // Makes the acorn change without waiting for its time, so that the oak squire is still
        // arriving two steps later.
        acorn.SkillCtrl.TransformSkill!.SetReserveTransform(0, true, UnitSkill.CoolTimeResetType.First_CoolTime);
        Steps(2);
        Unit oak = UnitStage.Match.UnitManager_.UnitList.First(static unit => unit.UnitProp.MODEL == "oak-squire");
        Assert.True(oak.Fsm.IsState(enumUnitState.Ready));
        oak.OnDie();
        Steps(5);
        Assert.Equal((true, false), (oak.IsDead, oak.GetActor()!.Hud!.Obj.Active));
    }

    [Theory]
    [InlineData("candle-cellar", true)]
    [InlineData("furnace-regent", true)]
    [InlineData("glazing-booth", false)]
    [InlineData("oak-squire", false)]
    public void Units_with_a_timed_skill_show_the_remaining_time(string model, bool hasClock)
    {
        Unit unit = Add(model);
        Steps(60);
        UISprite gauge = unit.GetActor()!.Hud!.spr_skillWaitingGauge!;
        Assert.Equal(hasClock, gauge.Obj.Active);
        // Where there is a clock, ten steps must lower the gauge. For the other models the gauge
        // is hidden and must not shrink.
        float left = gauge.fillAmount;
        Steps(10);
        Assert.Equal(hasClock, gauge.fillAmount < left);
    }

    /// <summary>
    /// Applies a condition through the same entry as a skill, with the unit as its own source. The
    /// duration is in milliseconds.
    /// </summary>
    private static void Apply(Unit unit, enumAbility kind, int duration, int value = 1) =>
        unit.OnApplyAbility(
            skillId: 1,
            enumRangeType.NONE,
            unit,
            RowOf(kind),
            new AbilityParameter
            {
                duration = duration,
                value1 = value,
                value2 = 500,
            },
            targetEntity: null,
            sacrificeNum: 0,
            K.Vector3.zero,
            isSacrificeHud: false,
            checkDuplicateEntity: null
        );

    /// <summary>
    /// Takes the first row of the kind and throws if there is none. Tests pass their own durations
    /// and values beside it.
    /// </summary>
    private static AbilityProperty RowOf(enumAbility kind) => DB.Instance.abilityTable.Values.First(row => row.ABILITY_TYPE == kind);

    /// <summary>
    /// Shows the actor at once, so that tests with views can use GetActor without waiting for a
    /// step.
    /// </summary>
    private static Unit Add(string model, enumTeam team = enumTeam.Blue, float x = 0, float z = 0)
    {
        Unit unit = UnitStage.Add(model, team, x, z);
        unit.ShowActor(true);
        return unit;
    }
}
