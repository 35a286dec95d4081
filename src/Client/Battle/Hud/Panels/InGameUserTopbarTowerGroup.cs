namespace RuneClash.Battle;

/// <summary>Icons of one side's towers.</summary>
public sealed class InGameUserTopbarTowerGroup : Component
{
    public SceneObject? obj;
    public InGameUserTopbarTowerSlot? nexus;
    public List<InGameUserTopbarTowerSlot> towers = [];

    public void Reset()
    {
        nexus.OrNone()?.Reset();
        foreach (InGameUserTopbarTowerSlot tower in towers)
            tower.OrNone()?.Reset();
    }

    public void TopBarTowerAttackUI(Unit? target)
    {
        if (target is not { UnitProp: { UNIT_TYPE: enumUnitType.TOWER } row })
            return;
        InGameUserTopbarTowerSlot? slot = row.HUDUI_SIZE switch
        {
            enumUnitHUDType.Nexus => nexus,
            enumUnitHUDType.Tower => towers.Find(tower => tower.IsAlive() && tower.Unit == target),
            _ => null,
        };
        slot.OrNone()
            ?.UnderAttack(
                target.Status.MaxHp < 1 ? 0 : (float)target.Status.Hp / target.Status.MaxHp,
                !target.GameMain_.Simulator_.DoingSkipAhead
            );
    }
}

/// <summary>Icon of one tower.</summary>
public sealed class InGameUserTopbarTowerSlot : Component
{
    /// <summary>Number of the tower in its team, from 1. Not used for the main tower.</summary>
    public int index;

    /// <summary>
    /// Hidden when an attack has destroyed the tower. A sprite of the kind `Filled` also shows how much health the tower has left.
    /// </summary>
    public UISprite? sprite;

    public Tweener? tween;

    /// <summary>Shown when an attack has destroyed the tower.</summary>
    public SceneObject? broken;

    public Unit? Unit { get; private set; }

    public void Reset()
    {
        Unit = null;
        Show(1);
    }

    public void SetUnit(Unit? unit) => Unit = unit;

    public void UnderAttack(float hpRate, bool isNews)
    {
        Show(hpRate);
        if (!isNews || tween is not { IsLive: false } idle)
            return;
        idle.PlayForward();
        idle.ResetToBeginning();
    }

    private void Show(float hpRate)
    {
        broken.Show(hpRate <= 0);
        if (!sprite.IsAlive())
            return;
        if (sprite.kind == UISprite.Kind.Filled)
            sprite.fillAmount = hpRate;
        sprite.Obj.SetActive(hpRate > 0);
    }
}
