namespace RuneClash.Battle;

/// <summary>
/// A player's panel in the mode <see cref="enumGameMode.SCORE"/>. It shows how many of the opponent's towers have fallen, not counting the
/// main tower, and the state of the player's own towers.
/// </summary>
public sealed class InGameUserInfo_TowerDestory : BaseInGameUserInfo
{
    private const string scoreGainEffectPath = "ui/scoreGainEffect.prefab";
    private const string hrCardGainEffectPath = "ui/Ingame_hud_card.prefab";

    public SceneObject? scoreBoardRoot;

    /// <summary>Seconds that the score stays visible after a tower has fallen; 0 = it is always visible.</summary>
    public float delayUnShowTime = 5;

    public float fadeTime = 1;

    /// <summary>Icons of the player's own towers.</summary>
    public InGameUserTopbarTowerGroup? towerGroup;

    // Entity ids of destroyed towers: those of the opponent, which are counted as points, and the player's own.
    private readonly HashSet<int> displayScore = [];
    private readonly HashSet<int> notDisplayScore = [];

    /// <summary>Entity ids of destroyed towers whose point is still flying to the panel.</summary>
    private readonly HashSet<int> flyingScore = [];
    private UIWidget[] scoreBoardWdigets = [];
    private float delayUnShowTick;
    private float fadeTick;
    private enumFadeType fadeType = enumFadeType.Off;

    public override void Init(enumGameMode gameMode, InGameUI ingameUI, GameUser? user)
    {
        base.Init(gameMode, ingameUI, user);
        delayUnShowTick = delayUnShowTime;
        scoreBoardRoot.Show(true);
        scoreBoardWdigets = scoreBoardRoot.OrNone()?.All<UIWidget>(true).ToArray() ?? [];
        ActiveScore(false, false, false);
        towerGroup.OrNone()?.Reset();
    }

    public override void InitDraw()
    {
        base.InitDraw();
        displayScore.Clear();
        notDisplayScore.Clear();
        flyingScore.Clear();
        WriteScore();
        ActiveScore(false, true, false);
    }

    public override void Preload()
    {
        GameObjectPool.Return(GameObjectPool.Borrow(PoolType.UI, scoreGainEffectPath, false));
        GameObjectPool.Return(GameObjectPool.Borrow(PoolType.UI, hrCardGainEffectPath, false));
    }

    public override void ActiveScore(bool active, bool delayInactive, bool fade)
    {
        delayUnShowTick = active && delayInactive ? 0 : delayUnShowTime;
        if (active)
            fadeType = fade ? enumFadeType.FadeIn : enumFadeType.On;
        else
            fadeType = fade ? enumFadeType.FadeOut : enumFadeType.Off;
        fadeTick = 0;
        SetScoreAlpha(fadeType is enumFadeType.On or enumFadeType.FadeOut ? 1 : 0);
    }

    public override void SetScoreAlpha(float alpha)
    {
        // With a delay of 0 the score is always visible.
        if (delayUnShowTime <= 0)
            alpha = 1;
        foreach (UIWidget widget in scoreBoardWdigets)
            if (widget.IsAlive())
                widget.alpha = alpha;
    }

    public override void Refresh()
    {
        base.Refresh();
        if (user == null)
            return;
        if (fadeType is enumFadeType.FadeIn or enumFadeType.FadeOut && fadeTick < fadeTime)
        {
            fadeTick = MathF.Min(fadeTick + Clock.Delta, fadeTime);
            float ratio = fadeTick / fadeTime;
            SetScoreAlpha(fadeType == enumFadeType.FadeIn ? ratio : 1 - ratio);
        }
        if (delayUnShowTick >= delayUnShowTime)
            return;
        delayUnShowTick += Clock.Delta;
        if (delayUnShowTick >= delayUnShowTime)
            ActiveScore(false, true, false);
    }

    public override void OnScoreUnitDie(Unit? unit)
    {
        if (unit == null || user?.gameMain_ is not { } match)
            return;
        bool isPlaying = true;
        // In the present levels the main tower gives no point, so this method is only called for the other towers.
        if (unit.UnitProp.IsMainGuardian())
            isPlaying = DisplayDefeat.Instance is { IsPlaying: true };
        else
            CheckAndShowSubGuardianDestroyHRCardGainEffect(unit);
        if (displayScore.Contains(unit.EntityId) || notDisplayScore.Contains(unit.EntityId) || flyingScore.Contains(unit.EntityId))
        {
            // At the end of a battle, towers can be reported a second time, because `DisplayDefeat` shows their fall.
            if (!match.IsGameOver)
                Debug.LogErrorFormat("[E] OnScoreUnitDie. already samekey exist. entityId({0})", unit.EntityId);
            return;
        }
        if (unit.Team != Team.EnemyTeam())
            AddNotDisplayScore(unit.EntityId);
        else if (!isPlaying)
            return;
        else if (match.Simulator_.DoingSkipAhead || !CreateScoreEffect(unit))
            AddDisplayScore(unit.EntityId);
        else
            flyingScore.Add(unit.EntityId);
        if (isPlaying)
            ActiveScore(true, true, false);
    }

    public override void TopBarTowerAttackUI(Unit? target) => towerGroup.OrNone()?.TopBarTowerAttackUI(target);

    public override void LinkSubGuadian(int index, Unit unit)
    {
        foreach (InGameUserTopbarTowerSlot tower in towerGroup.OrNone()?.towers ?? [])
            if (tower.IsAlive() && tower.index == index)
                tower.SetUnit(unit);
    }

    public void CheckAndShowSubGuardianDestroyHRCardGainEffect(Unit unit)
    {
        if (
            user?.gameMain_ is { IsGameOver: false, Simulator_.DoingSkipAhead: false } match
            && match.UserManager_.MyUser == user
            && unit.Team == match.UserManager_.MyTeam.EnemyTeam()
        )
            CreateHeraldCardGainEffect(unit);
    }

    /// <returns>false when no effect could be started. Then the point is counted at once.</returns>
    public bool CreateScoreEffect(Unit unit) => Play(scoreGainEffectPath, unit);

    public void CreateHeraldCardGainEffect(Unit unit) => Play(hrCardGainEffectPath, unit);

    /// <summary>Called when the effect of a point has arrived at the panel.</summary>
    public void ScoreEffectFlyEnd(Unit? unit)
    {
        ScoreChangeStart();
        if (unit != null && flyingScore.Remove(unit.EntityId))
            AddDisplayScore(unit.EntityId);
    }

    public void AddDisplayScore(int entityId)
    {
        if (!displayScore.Add(entityId))
            Debug.LogErrorFormat("[E] AddDisplayScore. already samekey exist. entityId({0})", entityId);
        WriteScore();
    }

    public void AddNotDisplayScore(int entityId)
    {
        if (!notDisplayScore.Add(entityId))
            Debug.LogErrorFormat("[E] AddNotDisplayScore. already samekey exist. entityId({0})", entityId);
    }

    private void WriteScore()
    {
        scoreLabel.Write(Numerals.Of(displayScore.Count));
        scoreNumLabel.OrNone()?.SetNumber(displayScore.Count);
    }

    private static bool Play(string path, Unit unit)
    {
        if (GameObjectPool.Borrow(PoolType.UI, path, false) is not { } obj)
            return false;
        if (obj.Get<FX>() is not { } fx)
        {
            GameObjectPool.Return(obj);
            return false;
        }
        fx.Begin(unit);
        return fx.IsPlaying;
    }
}
