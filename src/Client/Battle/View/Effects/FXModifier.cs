/*
 * Colours particle systems by whether the effect's instigator is on the bottom team.
 * ApplyModifiers stores the instigator's team, then each setting passes its changes to
 * ApplyyStartColor, which compares that team with BottomTeam. The team must therefore be stored
 * before any colour is applied; disabling the component sets it back to Unknown.
 */
namespace RuneClash.Battle;

/// <summary>Gives parts of an effect the colour of the side to which its unit belongs.</summary>
public sealed class FXModifier : Component
{
    public enum TargetProperty
    {
        None = 0,
        StartColor = 1,
    }

    public enum Apply
    {
        None = 0,
        InGameTeamColor = 1,
    }

    public List<ModifySetting?> modifySettingList = [];

    public enumTeam instigatorTeam { get; private set; } = enumTeam.Unknown;

    public void ApplyModifiers(Unit? instigator)
    {
        // A null instigator leaves the stored team and the particle colours as they were.
        if (instigator == null)
            return;
        instigatorTeam = instigator.Team;
        foreach (ModifySetting? setting in modifySettingList)
            ApplyModify(setting);
    }

    public void ApplyModify(ModifySetting? setting)
    {
        if (setting is not { targetParticleSystem: { } particles, changeColorModifiers: { } changes })
            return;
        foreach (ChangeColor change in changes)
            if (change.target == TargetProperty.StartColor)
                ApplyyStartColor(particles, change);
    }

    public void ApplyyStartColor(Particles particles, ChangeColor change)
    {
        // Both the colours and BottomTeam come from MainSystem, so until it exists the particles
        // keep their start colour.
        if (change.apply != Apply.InGameTeamColor || !MainSystem.wasCreated)
            return;
        GameConfigAsset.Colors colors = MainSystem.ConfigColor;
        // There is no third colour: a Neutral instigator, for example, gets the enemy one.
        particles.StartColor =
            MainSystem.GameMain.UserManager_.BottomTeam == instigatorTeam ? colors.summonFXColorAlly : colors.summonFXColorEnemy;
    }

    protected override void HookDisabled() => instigatorTeam = enumTeam.Unknown;

    [Authored]
    public sealed class ModifySetting
    {
        public Particles? targetParticleSystem;
        public List<ChangeColor>? changeColorModifiers = [];
    }

    [Authored]
    public sealed class ChangeColor
    {
        public TargetProperty target;
        public Apply apply;
    }
}
