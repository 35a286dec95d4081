namespace K.Logic;

/// <summary>The signals of a model, which tell what happens at which frame of its actions. Includes those for effects and sounds.</summary>
public sealed class SignalTableForGantry : SignalTable
{
    public string signalPath = "";
    public List<SignalSound>? signalList_sound = [];
    public List<SignalEffect>? signalList_effect = [];
    public List<SignalCamera>? signalList_camera = [];
    public List<SignalMaterial>? signalList_material = [];
    public List<SignalLineRenderer>? signalList_lineRenderer = [];
    public List<SignalProjectileForGantry>? signalList_projectileForGantry = [];

    public override void CallbackSignal(string? filterAniName, Callback onCallback)
    {
        base.CallbackSignal(filterAniName, onCallback);
        Report(signalList_sound, filterAniName, onCallback);
        Report(signalList_effect, filterAniName, onCallback);
        Report(signalList_camera, filterAniName, onCallback);
        Report(signalList_material, filterAniName, onCallback);
        Report(signalList_lineRenderer, filterAniName, onCallback);
        Report(signalList_projectileForGantry, filterAniName, onCallback);
    }

    /// <summary>
    /// The file contains each projectile twice: for the rules alone, and with effects and sounds. The client uses only the list with
    /// effects and sounds.
    /// </summary>
    public override void OnLoaded() => signalList_projectile = null;
}
