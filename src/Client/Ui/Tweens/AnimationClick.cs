/*
 * Forwards button events to one clip player; without a player they do nothing.
 */
namespace RuneClash.Ui;

/// <summary>Lets buttons play and stop a clip.</summary>
public class AnimationClick : Component
{
    public ClipPlayer? _ani;

    [TrellisEventHandler]
    public void OnPlay() => _ani.OrNone()?.Play();

    [TrellisEventHandler]
    public void OnStop() => _ani.OrNone()?.Stop();

    /// <summary>
    /// Takes the player from its own object only if `_ani` is null.
    /// </summary>
    protected override void HookCreated() => _ani ??= Obj.Get<ClipPlayer>();
}
