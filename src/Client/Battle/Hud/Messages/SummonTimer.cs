using Gantry;

namespace RuneClash.Battle;

/// <summary>Counts down above the place where a unit is about to appear.</summary>
public sealed class SummonTimer : Component
{
    public void SetCameras(SceneCamera? gameCamera, SceneCamera? uiCamera) { }

    public void Show(float seconds, Transform parent, bool isAlly, Color gaugeColor, Vec3 worldPosition) { }
}
