using K.Utils;

namespace RuneClash.Battle;

/// <summary>
/// Shows a player's mana. <see cref="costGauge"/> shows only whole points. <see cref="costGaugeBG"/> behind it also shows the part of the
/// next point.
/// </summary>
public sealed class InGameManaGauge : Component
{
    private const string FullSound = "sound/UI/mana_full";

    private const string EffectFolder = "Fx/uifx/ingame/cost_gauge_fx/costpoint_fx_";

    /// <summary>Shown only while the gauge is full. Its edges also limit the movement of <see cref="costTrackingPos"/>.</summary>
    public UISprite? fullCostGauge;

    public UISprite? costGauge;
    public UISprite? costGaugeFull;
    public UISprite? costGaugeBG;

    /// <summary>Marks the cost of the selected card.</summary>
    public UISprite? costPreviewGauge;

    public UILabel? costLabel;
    public TrackingPosWithRatio? costTrackingPos;
    public UIFxComponent? runeClashFx;
    public UISprite? costLabelBg;

    /// <summary>Covers the part of the gauge that can't be filled at present.</summary>
    public UISprite? costLimitGaugeGrayBG;

    private int shownPoints;

    public void Init(GameUser? user)
    {
        SetGaugeColor(user?.Deck.HeraldCard?.CardColor ?? enumCardColor.COLORLESS);
        costTrackingPos.OrNone()?.OnInit(fullCostGauge);
        runeClashFx.OrNone()?.OnStop();
        shownPoints = -1;
        // a battle without an intro is visible before the first update of the gauge
        UpdateGauge(user);
    }

    public void SetGaugeColor(enumCardColor cardColor)
    {
        string gauge = CardDefineSprite.GetManaGaugeColor(cardColor);
        string stone = CardDefineSprite.GetManaBgSpriteColor(cardColor);
        if (gauge != "")
            foreach (UISprite? sprite in (ReadOnlySpan<UISprite?>)[costGauge, costGaugeFull, costGaugeBG])
                if (sprite.IsAlive())
                    sprite.spriteName = gauge;
        if (stone != "" && costLabelBg.IsAlive())
            costLabelBg.spriteName = stone;
        if (runeClashFx.IsAlive() && cardColor != enumCardColor.COLORLESS)
            runeClashFx.EffectPrefab = K.ResourceManager.Load<Blueprint>(EffectFolder + CardDefineSprite.NameOf(cardColor))?.Root;
    }

    public void OnRuneclash()
    {
        if (runeClashFx is { Obj.Active: true })
            runeClashFx.OnPlay();
    }

    public void UpdateGauge(GameUser? user)
    {
        if (user == null)
        {
            Fill(costGauge, 0);
            costTrackingPos.OrNone()?.UpdateRatio(0, true);
            fullCostGauge.Show(false);
            Write(-1);
            return;
        }
        float max = user.OriginalCostGaugeMax;
        float mana = user.CostGauge;
        float ratio = ShareOf(mana, max);
        Fill(costGaugeBG, ratio);
        // Multiply as float. As a double, 0.7f * 10 is less than 7, and 7 of 10 points would be rounded down to 6.
        float stepped = MathF.Floor(ratio * 10) / 10;
        Fill(costGauge, stepped);
        costTrackingPos.OrNone()?.UpdateRatio(stepped, false);
        if (SceneGame.Instance?.GetGameCardMgr(user.Team) is { } hand)
            Fill(costPreviewGauge, ShareOf(hand.selectedCardPreviewPressCost, max));

        float usable = user.CostGaugeMaxLimit > 0 ? ShareOf(user.CostGaugeMax, max) : 1;
        bool isFull = mana >= user.CostGaugeMax && user.CostPreviewUse <= 0;
        // tells the player that further mana would be wasted
        if (isFull && fullCostGauge is { Obj.OwnActive: false } && IsOwn(user) && SceneGame.Instance is { IsPlayingGame: true })
            AudioManager.PlayEtc2D(FullSound, false);
        fullCostGauge.Show(isFull);
        if (isFull)
        {
            Fill(fullCostGauge, usable);
            Fill(costGaugeFull, usable);
        }
        costLimitGaugeGrayBG.Show(user.CostGaugeMaxLimit > 0);
        Fill(costLimitGaugeGrayBG, 1 - usable);
        Write((int)mana);
    }

    private void Write(int points)
    {
        if (points == shownPoints || !costLabel.IsAlive())
            return;
        // The label jumps with each new full point.
        if (points > shownPoints && shownPoints >= 0 && costLabelBg.IsAlive())
            Motion.Jump(costLabelBg.Obj);
        shownPoints = points;
        costLabel.text = points < 0 ? "" : Numerals.Of(points);
    }

    /// <summary>
    /// Whether this is the local player. In lessons and trainings he has the id <see cref="GameMain.MainUserId"/>. In replays and for
    /// spectators, that is the id of the player whom he watches.
    /// </summary>
    private static bool IsOwn(GameUser user) =>
        user.UserId == (user.GameMain_.IsCantControl ? MainSystem.userId : user.GameMain_.MainUserId);

    private static float ShareOf(float part, float whole) => whole > 0 && part > 0 ? part / whole : 0;

    private static void Fill(UISprite? sprite, float amount)
    {
        if (sprite.IsAlive())
            sprite.fillAmount = amount;
    }
}
