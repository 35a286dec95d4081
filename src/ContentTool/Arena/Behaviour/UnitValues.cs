namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>The values of a unit that effects can change.</summary>
internal readonly record struct UnitValues(int MaxHp, int Attack, float AttackSpeed, float WalkSpeed)
{
    public static UnitValues Of(Unit unit) =>
        new(unit.Status.MaxHp, unit.Status.AttackPower, unit.Status.AttackSpeedRate, unit.Status.WalkSpeed);

    /// <summary>Names the first value that has changed. null = none has.</summary>
    public string? DifferenceTo(UnitValues now)
    {
        if (now.MaxHp != MaxHp)
            return $"{now.MaxHp} instead of {MaxHp} hit points at most";
        if (now.Attack != Attack)
            return $"attack {now.Attack} instead of {Attack}";
        if (now.AttackSpeed != AttackSpeed)
            return $"attack speed {now.AttackSpeed:0.00} instead of {AttackSpeed:0.00}";
        return now.WalkSpeed != WalkSpeed ? $"speed {now.WalkSpeed:0.0000} instead of {WalkSpeed:0.0000}" : null;
    }
}
