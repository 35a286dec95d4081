namespace K.Logic;

/// <summary>A model's signal file with all that is seen and heard.</summary>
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

    /// <summary>Each projectile stands in the file twice: plain for the rules alone, and with its looks. Only the latter flies here.</summary>
    public override void OnLoaded() => signalList_projectile = null;
}
