namespace RuneClash.Battle;

/// <summary>
/// Shows the card that the opponent has just played, on the right. The player's own cards would appear on the left, but
/// <c>GameCardManager</c> doesn't report them, and no layout sets <see cref="summonAlertLeft"/>.
/// </summary>
public sealed class SummonAlertManager : Component
{
    private static SummonAlertManager? instance;

    public SummonAlert? summonAlertLeft;
    public SummonAlert? summonAlertRight;

    /// <summary>null outside a battle.</summary>
    public static SummonAlertManager? Instance => instance.OrNone();

    public void OnInit(SceneGame? scene)
    {
        summonAlertLeft.OrNone()?.RemoveSignal();
        summonAlertRight.OrNone()?.RemoveSignal();
    }

    /// <param name="param">The cost that was paid, for cards whose cost the player chooses.</param>
    public void ApplySignal(CardProperty? cardProp, int param, enumTeam team)
    {
        if (cardProp != null)
            AlertOf(team)?.AddSignal(cardProp, param);
    }

    public void CancleSignal(enumTeam team) => AlertOf(team)?.RemoveSignal();

    public void OnUpdate(float deltaTime)
    {
        summonAlertLeft.OrNone()?.OnUpdate(deltaTime);
        summonAlertRight.OrNone()?.OnUpdate(deltaTime);
    }

    protected override void HookCreated() => instance = instance.OrNone() ?? this;

    protected override void HookDestroyed()
    {
        if (instance == this)
            instance = null;
    }

    private SummonAlert? AlertOf(enumTeam team) =>
        (team == MainSystem.GameMain.UserManager_.MyTeam ? summonAlertLeft : summonAlertRight).OrNone();
}
