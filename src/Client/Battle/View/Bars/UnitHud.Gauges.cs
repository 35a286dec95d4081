/*
 * Turns the hit points and barrier of a unit into fills and colours of two gauges, each with a
 * paler twin. Changes go through SetHp and SetBarrier into a TrailingGauge, which sets the fills
 * at once or leaves a rest that Update_Default closes frame by frame. Colours take a separate
 * path: InitColors picks those of the team, OnDamage starts a flash by setting hitColorTime, and
 * FadeHitColor blends back from it. InitColors has to run for each new unit, because a pooled bar
 * still has the colours of its last one.
 */
namespace RuneClash.Battle;

// The gauges for hit points and barrier, and their latest change.
public sealed partial class UnitHud
{
    private const float TrailAlpha = 0.5f;

    private TrailingGauge hp;
    private TrailingGauge barrier;
    private Color hpTeamColor = Color.White;
    private Color barrierTeamColor = Color.White;
    private float hitColorTime;

    private static Color Faint(Color color) => color with { A = TrailAlpha };

    public void SetHp(int hp, int maxHp, bool immediately)
    {
        // The cast comes before the division, as whole numbers would turn 300 of 400 into 0
        // instead of 0.75. A maximum of 0 gives an empty gauge.
        this.hp.Set(spr_hpgauge, spr_hpExtraGauge, maxHp > 0 ? (float)hp / maxHp : 0, guageHpTime, immediately);
        Update_HpGaugeSplit(maxHp);
        if (UseHpText)
            label_hp.OrNone()?.SetNumber(hp);
    }

    public void SetBarrier(int barrier, int maxBarrier, bool immediately)
    {
        this.barrier.Set(
            spr_barriergauge,
            spr_barrierExtraGauge,
            maxBarrier > 0 ? (float)barrier / maxBarrier : 0,
            guageBarrierTime,
            immediately
        );
        if (UseHpText)
            label_barrier.OrNone()?.SetNumber(barrier);
    }

    public void UpdateWithUnit(Unit? unit)
    {
        if (unit != null)
            SetHp(unit.Status.Hp, unit.Status.MaxHp, true);
    }

    public void OnDamage(Unit? unit, bool immediately)
    {
        if (unit == null)
            return;
        // A further hit during a flash restarts it at full length.
        hitColorTime = MainSystem.ConfigColor.hudHitAniTimeSec;
        OnUpdateHUD(unit, immediately);
    }

    public void OnHeal(Unit? unit, bool immediately)
    {
        if (unit == null)
            return;
        // end the flash of a hit, so that the bar gets its own colours back
        hitColorTime = 0;
        ShowColors();
        OnUpdateHUD(unit, immediately);
    }

    public void OnUpdateHUD(Unit? unit, bool immediately)
    {
        if (unit == null)
            return;
        // Choosing the gauge anew on each update is what swaps hit points and barrier when a
        // barrier was gained or used up.
        ShowHpBar(true);
        ShowEnemyMarker(false);
        // While a tutorial controls the gauge, the real hit points must not overwrite its values.
        if (DisplayDataType == HUD_DisplayDataType.Unit)
            SetHp(unit.Status.Hp, unit.Status.MaxHp, immediately);
        SetBarrier(unit.Status.Barrier, unit.Status.MaxBarrier, immediately);
    }

    /// <summary>Divides the gauge with marks. Their number depends on the maximum hit points.</summary>
    public void Update_HpGaugeSplit(int maxHp)
    {
        if (!spr_hpgauge_split.IsAlive())
            return;
        // Fewer than 2 sections need no marks, and counts above 10 use the last sprite, so 14
        // gives hpgauge_split_10.
        int count = DB.Instance.ConfigData.GetHpSplitCoverCount(maxHp);
        SetActive(spr_hpgauge_split.Obj, count >= 2);
        if (count >= 2)
            spr_hpgauge_split.spriteName = SplitNames[Math.Min(count, SplitNames.Length - 1)];
    }

    private static readonly string[] SplitNames = [.. Enumerable.Range(0, 11).Select(static count => $"hpgauge_split_{count}")];

    private void InitColors(Unit unit)
    {
        GameMain match = unit.GameMain_;
        GameConfigAsset.Colors colors = MainSystem.ConfigColor;
        // A preview counts Red as the own side, whereas a match goes by BottomTeam.
        bool isOwn = match.IsCharPreview ? unit.Team == enumTeam.Red : unit.Team == match.UserManager_.BottomTeam;
        hpTeamColor = isOwn ? colors.hpColorAlly : colors.hpColorEnemy;
        barrierTeamColor = isOwn ? colors.barrierColorAlly : colors.barrierColorEnemy;
        ShowColors();
    }

    /// <summary>
    /// FadeHitColor does nothing once hitColorTime is 0, so code that ends a flash early relies on
    /// this method to remove the hit colour.
    /// </summary>
    private void ShowColors()
    {
        foreach (UISprite icon in spr_BoxIcon)
            Paint(icon, hpTeamColor);
        Paint(spr_hpgauge, hpTeamColor);
        Paint(spr_hpExtraGauge, Faint(hpTeamColor));
        Paint(spr_barriergauge, barrierTeamColor);
        Paint(spr_barrierExtraGauge, Faint(barrierTeamColor));
    }

    private static void Paint(UISprite? sprite, Color color)
    {
        if (sprite.IsAlive())
            sprite.color = color;
    }

    private void FadeHitColor()
    {
        if (hitColorTime <= 0)
            return;
        GameConfigAsset.Colors colors = MainSystem.ConfigColor;
        hitColorTime = MathF.Max(0, hitColorTime - Clock.Delta);
        // Runs from 0 at the hit to 1 at the end: with 0.1 of 0.4 seconds left it is 0.75. The
        // time is cut off at exactly 0, so the last blend is still painted before the check above
        // ends the work.
        float done = colors.hudHitAniTimeSec > 0 ? 1 - hitColorTime / colors.hudHitAniTimeSec : 1;
        float share = colors.hudHitAniCurve?.At(done) ?? done;
        Paint(spr_hpgauge, Color.Mix(colors.hudHitColor, hpTeamColor, share));
        Paint(spr_barriergauge, Color.Mix(colors.hudHitColor, barrierTeamColor, share));
    }

    private void Update_Default()
    {
        hp.Follow(spr_hpgauge, spr_hpExtraGauge);
        barrier.Follow(spr_barriergauge, spr_barrierExtraGauge);
    }

    /// <summary>A gauge and its paler twin, which shows the latest loss or gain.</summary>
    private struct TrailingGauge
    {
        /// <summary>
        /// Ratio of the latest Set, from which the next animation starts.
        /// </summary>
        private float last;
        private float shown;
        private float wanted;
        private float perSecond;

        public void Set(UISprite? gauge, UISprite? trail, float ratio, float time, bool immediately)
        {
            float clamped = Math.Clamp(ratio, 0, 1);
            if (immediately)
            {
                shown = wanted = clamped;
                SetFill(gauge, clamped);
                SetFill(trail, clamped);
            }
            else
            {
                // Starts at the previous target even if the animation hasn't arrived there. On the
                // way from 1 to 0.6, a Set to 0.5 continues from 0.6, and a Set to 0.6 again ends
                // the animation.
                shown = last;
                wanted = clamped;
                bool isRising = wanted > shown;
                // One sprite jumps to the new value and the other catches up. On a loss from 0.8
                // to 0.5 the gauge drops to 0.5 and the twin shrinks from 0.8; on a gain the twin
                // jumps ahead and the gauge grows into it.
                SetFill(gauge, isRising ? shown : wanted);
                SetFill(trail, isRising ? wanted : shown);
                perSecond = time > 0 ? MathF.Abs(wanted - shown) / time : float.MaxValue;
            }
            last = clamped;
        }

        public void Follow(UISprite? gauge, UISprite? trail)
        {
            // Comparing floats exactly works here, because Min and Max below end on the value of
            // wanted itself.
            if (shown == wanted)
                return;
            float step = perSecond * Clock.Delta;
            if (wanted > shown)
            {
                shown = MathF.Min(wanted, shown + step);
                SetFill(gauge, shown);
            }
            else
            {
                shown = MathF.Max(wanted, shown - step);
                SetFill(trail, shown);
            }
        }
    }
}
