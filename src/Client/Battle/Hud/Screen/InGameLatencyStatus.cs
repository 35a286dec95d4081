using K.Network;

namespace RuneClash.Battle;

/// <summary>One picture for each state of the connection.</summary>
public sealed class InGameLatencyStatus : Component
{
    public SceneObject? GoodObj;
    public SceneObject? BadObj;
    public SceneObject? VeryBadObj;
    public SceneObject? WorstBadObj;

    public void SetStatus(LatencyState state)
    {
        GoodObj.OrNone()?.SetActive(state == LatencyState.Good);
        BadObj.OrNone()?.SetActive(state == LatencyState.Bad);
        VeryBadObj.OrNone()?.SetActive(state == LatencyState.VeryBad);
        WorstBadObj.OrNone()?.SetActive(state == LatencyState.WorstBad);
    }

    protected override void HookCreated() => SetStatus(LatencyState.Good);
}
