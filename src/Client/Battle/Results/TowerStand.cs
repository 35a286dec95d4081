namespace RuneClash.Battle;

/// <summary>A tower on the result screen: its picture with the remaining health, or its ruin.</summary>
public sealed class TowerStand : Component
{
    /// <summary>0 = the main tower. The others are counted from 1.</summary>
    public int order;

    public UISprite? tower;
    public SceneObject? ruin;
    public UILabel? life;

    public void Show(GameUser user)
    {
        Unit? unit = Find(user);
        int left = Math.Max(unit?.Status.Hp ?? 0, 0);
        string side = user.isBottomUser() ? "own" : "enemy";
        if (tower.IsAlive())
        {
            tower.spriteName = $"tower_{(order == 0 ? "main" : "side")}_{side}";
            tower.Obj.SetActive(left > 0);
        }
        ruin.Show(left <= 0);
        life.Write(Numerals.Of(left));
    }

    private Unit? Find(GameUser user)
    {
        int side = 0;
        foreach (Unit unit in user.GameMain_.UnitManager_.GetUserHPUnit(user.Team) ?? [])
            if (unit.UnitProp.IsMainGuardian() ? order == 0 : ++side == order)
                return unit;
        return null;
    }
}
