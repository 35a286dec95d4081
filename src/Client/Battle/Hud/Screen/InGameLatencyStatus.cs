/*
 * Switches on the icon that matches the reported state and hides the others, so that a state
 * without an icon here leaves nothing visible.
 */
using K.Network;

namespace RuneClash.Battle;

/// <summary>Shows an icon for the state of the connection.</summary>
public sealed class InGameLatencyStatus : Component
{
    public SceneObject? GoodObj;
    public SceneObject? BadObj;
    public SceneObject? VeryBadObj;
    public SceneObject? WorstBadObj;

    public void SetStatus(LatencyState state)
    {
        GoodObj.Show(state == LatencyState.Good);
        BadObj.Show(state == LatencyState.Bad);
        VeryBadObj.Show(state == LatencyState.VeryBad);
        WorstBadObj.Show(state == LatencyState.WorstBad);
    }

    /// <summary>
    /// The connection counts as good until `SetStatus` is told otherwise.
    /// </summary>
    protected override void HookCreated() => SetStatus(LatencyState.Good);
}
