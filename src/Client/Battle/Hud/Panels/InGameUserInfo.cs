/*
 * Draws one player's health as a percentage, as a smooth bar and as a row of cells, next to
 * royalty points and tower icons. `Init` builds the cells and picks the icon group for the
 * player's map. `InitDraw` empties the display and forgets the shown values, so that the next
 * `Refresh` writes them again. `Refresh` hands a changed health ratio to `SetHP` and lets
 * `HpUpdate` move the slower bar on. Towers have to be linked after `Init`, because choosing the
 * group resets its icons.
 */
namespace RuneClash.Battle;

/// <summary>
/// A player's panel in the mode <see cref="enumGameMode.LIFE"/>. It shows how much health his towers have left. The opponent's panel also
/// shows his royalty points, which pay for summoning his Herald.
/// </summary>
public sealed class InGameUserInfo : BaseInGameUserInfo
{
    public Color hrFaceActiveColor = Color.White;
    public Color hrFaceDeactiveColor = new(0.5f, 0.5f, 0.5f);

    /// <summary>
    /// Shows a loss of health at once, while <see cref="realHpExtraSlider"/> follows slowly. When health is gained, it is the other way
    /// round.
    /// </summary>
    public UISprite? realHpSlider;

    public UISprite? realHpExtraSlider;
    public UISprite? realHpLightSlider;
    public UISprite? cellHpSlider;
    public UISprite? realHpBG;

    // Templates for one cell of the health bar and for its background.
    public UISprite? templateHP_FORGE;
    public UISprite? templateHP_BG;

    public SceneObject? royalPointMaxObj;
    public UILabel? royalPointLabel;
    public UILabel? ratingLabel;

    /// <summary>Icons of the towers. There is one group for each formation of towers.</summary>
    public List<InGameUserTopbarTowerGroup> groups = [];

    /// <summary>Whether each cell is placed to the left of the one before.</summary>
    public bool isLeftSlot = true;

    public TrackingPosWithRatio? curRealHPWithPos;
    public TrackingScaleWithRatio? curRealHPWithScale;
    /// <summary>
    /// Seconds for the slow bar's whole way, whatever its length. At 0 or less the bar moves by 1 a
    /// second instead, so a loss of 0.3 takes 0.3 seconds.
    /// </summary>
    public float guageHpTime_update = 1;

    private UISprite?[] forgeHP = [];
    private UISprite?[] bgHP = [];
    private int topbarTowerIndex;
    private float prevHP = -1;
    private int shownPercent = -1;
    private int shownRoyalty = -1;
    /// <summary>
    /// Target of the last `SetHP`, and start of the next move. The three fields below hold the slow
    /// bar's position, its target and its change per second.
    /// </summary>
    private float lastHpRatio_update;
    private float prevHpRatio_update;
    private float nextHpRatio_update;
    private float deltaHpRatio_update;
    private bool isHpAdd_update;

    public InGameUserTopbarTowerGroup? m_data => topbarTowerIndex < groups.Count ? groups[topbarTowerIndex].OrNone() : null;

    public override void Init(enumGameMode gameMode, InGameUI ingameUI, GameUser? user)
    {
        base.Init(gameMode, ingameUI, user);
        if (user != null && ratingLabel.IsAlive())
            ratingLabel.text = "1000";
        int cells = (int)DB.Instance.ConfigData.HP_SCORE_DIVIDE;
        forgeHP = MakeCells(templateHP_FORGE, forgeHP, cells);
        bgHP = MakeCells(templateHP_BG, bgHP, cells);
        SetMinimap();
    }

    public override void InitDraw()
    {
        base.InitDraw();
        royalPointLabel.Write("");
        royalPointMaxObj.Show(false);
        if (hrFace.IsAlive())
            hrFace.color = hrFaceDeactiveColor;
        curRealHPWithPos.OrNone()?.OnInit(realHpBG);
        curRealHPWithScale.OrNone()?.OnInit();
        // -1 stands for nothing shown yet. In `RefreshHP` it also makes the first ratio appear at
        // once, without a slow bar and without `ScoreChangeStart`.
        prevHP = shownPercent = shownRoyalty = -1;
        SetHP(0, true);
    }

    public override void Init_Produce(float ratio)
    {
        SetHP(ratio, true);
        // Halves go up, so 0.125 is written as 13, where the default rounding would give 12.
        Write((int)MathF.Round(ratio * 100, MidpointRounding.AwayFromZero));
    }

    public override void Refresh()
    {
        base.Refresh();
        if (user is not { } own)
            return;
        if (own.Royalty != shownRoyalty && royalPointLabel.IsAlive())
        {
            shownRoyalty = own.Royalty;
            royalPointLabel.text = Numerals.Of(shownRoyalty);
        }
        royalPointMaxObj.Show(own.Royalty >= own.RoyaltyMax);
        if (hrFace.IsAlive())
            hrFace.color = own.IsHrActive ? hrFaceActiveColor : hrFaceDeactiveColor;
        // A pause freezes the health values, except after the game is over. `HpUpdate` stands
        // outside this block, so that a move already begun still runs to its end.
        if (own.gameMain_ is { } match && (!match.Simulator_.IsUpdatePaused || match.IsGameOver))
        {
            RefreshHP(own.HpAlpha, own.HpScore);
            Write(own.HpRatio);
        }
        HpUpdate();
    }

    public override void TopBarTowerAttackUI(Unit? target) => m_data?.TopBarTowerAttackUI(target);

    public override void LinkSubGuadian(int index, Unit unit)
    {
        foreach (InGameUserTopbarTowerSlot tower in m_data?.towers ?? [])
            if (tower.IsAlive() && tower.index == index)
                tower.SetUnit(unit);
    }

    /// <summary>Sets the health bar, at once or in the course of `guageHpTime_update` seconds.</summary>
    public void SetHP(float curHpRatio, bool immediately)
    {
        float ratio = float.Clamp(curHpRatio, 0, 1);
        float former = lastHpRatio_update;
        // Loss from 0.8 to 0.5: `realHpSlider` drops to 0.5 and `realHpExtraSlider` starts at 0.8.
        // Gain from 0.5 to 0.8: the extra bar jumps to 0.8 and `realHpSlider` starts at 0.5. The
        // start is the last target, even if the slow bar hasn't got there yet.
        isHpAdd_update = !immediately && ratio > former;
        Fill(realHpSlider, isHpAdd_update ? former : ratio);
        Fill(realHpExtraSlider, immediately || isHpAdd_update ? ratio : former);
        prevHpRatio_update = immediately ? ratio : former;
        lastHpRatio_update = nextHpRatio_update = ratio;
        deltaHpRatio_update = guageHpTime_update > 0 ? MathF.Abs(ratio - former) / guageHpTime_update : 1;
        Fill(realHpLightSlider, ratio);
        Fill(cellHpSlider, ratio);
        curRealHPWithPos.OrNone()?.UpdateRatio(ratio, true);
        curRealHPWithScale.OrNone()?.UpdateRatio(ratio, true);
    }

    private void RefreshHP(float ratio, int cells)
    {
        if (ratio != prevHP)
        {
            if (ratio < prevHP)
                ScoreChangeStart();
            SetHP(ratio, prevHP < 0);
            prevHP = ratio;
        }
        // The last cell shown becomes `cellHpSlider`, which the next `SetHP` fills; with 0 cells
        // the former one is kept. Both arrays have the same length, since `Init` makes them with
        // one count.
        for (int i = 0; i < forgeHP.Length; i++)
        {
            forgeHP[i].Show(i < cells);
            bgHP[i].Show(i < cells);
            if (i == cells - 1 && forgeHP[i] != null)
                cellHpSlider = forgeHP[i];
        }
    }

    private void HpUpdate()
    {
        if (prevHpRatio_update == nextHpRatio_update)
            return;
        float step = deltaHpRatio_update * Clock.Delta;
        // `Min` and `Max` stop the bar exactly on its target, so that the comparison above ends
        // the movement.
        prevHpRatio_update = isHpAdd_update
            ? MathF.Min(prevHpRatio_update + step, nextHpRatio_update)
            : MathF.Max(prevHpRatio_update - step, nextHpRatio_update);
        Fill(isHpAdd_update ? realHpSlider : realHpExtraSlider, prevHpRatio_update);
    }

    /// <summary>
    /// Finds the map whose tower formation decides the icon group. A tutorial or card training sets
    /// the map itself, except that the main player keeps his own map in a tutorial whose
    /// `MY_DECK_USABLE` isn't 0. Without a row for the map, the groups stay as they are.
    /// </summary>
    private void SetMinimap()
    {
        if (user is not { } own || own.gameMain_ is not { } match)
            return;
        int map = DB.Instance.FindMapId(own.Tier, own.MapColor);
        bool isMain = own.UserId == match.MainUserId;
        if (match is { IsTutorial: true, TutorialConfig: { } tutorial })
            map =
                !isMain ? tutorial.ENEMY_MAP_ID
                : tutorial.MY_DECK_USABLE == 0 ? tutorial.MY_MAP_ID
                : map;
        else if (match is { IsCardTraining: true, CardTrainingConfig: { } training })
            map = isMain ? training.MY_MAP_ID : training.ENEMY_MAP_ID;
        if (DB.Instance.FindMapProperty(map) is not { } row)
            return;
        topbarTowerIndex = row.TOWER_FORMATION;
        for (int i = 0; i < groups.Count; i++)
            groups[i].Show(i == topbarTowerIndex);
        m_data?.Reset();
    }

    /// <summary>
    /// Makes a row of copies beside the template, after destroying those of an earlier `Init`. The
    /// result has `count` entries even without a template; they are null then.
    /// </summary>
    private UISprite?[] MakeCells(UISprite? template, UISprite?[] former, int count)
    {
        foreach (UISprite? cell in former)
            Engine.DestroyNow(cell.OrNone()?.Obj);
        UISprite?[] cells = new UISprite?[count];
        if (!template.IsAlive())
            return cells;
        template.Obj.SetActive(true);
        Transform from = template.Transform;
        for (int i = 0; i < count; i++)
        {
            UISprite cell = Engine.Copy(template, from.Parent);
            // A template 20 wide at scale 1 puts the cells 0, 20 and 40 away from its own place.
            float step = template.width * from.LocalScale.X * i;
            cell.Transform.LocalPosition = from.LocalPosition + new Vec3(isLeftSlot ? -step : step, 0, 0);
            // All cells but the first one are mirrored. `inverted` also changes, so that they are still filled in the same direction.
            cell.Transform.LocalScale = i == 0 ? from.LocalScale : from.LocalScale * new Vec3(-1, 1, 1);
            if (i > 0)
                cell.inverted = !cell.inverted;
            cells[i] = cell;
        }
        template.Obj.SetActive(false);
        return cells;
    }

    private void Write(int percent)
    {
        if (percent == shownPercent)
            return;
        shownPercent = percent;
        scoreLabel.Write(Percent(percent));
        scoreNumLabel.OrNone()?.SetNumber(percent);
    }

    private static void Fill(UISprite? sprite, float amount)
    {
        if (sprite.IsAlive())
            sprite.fillAmount = amount;
    }
}
