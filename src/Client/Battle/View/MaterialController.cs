using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>The look of one unit's meshes: flashes, opacity, and materials and colours that signals ask for.</summary>
public sealed class MaterialController : Component
{
    public void OnSignal(SignalBase signal, bool play, enumSignalControllerType controllerType)
    {
    }

    public void SetLock_SignalMaterial(bool isLocked)
    {
    }

    public void SetAlpha(float alpha)
    {
    }

    public void SetPreview(float alpha)
    {
    }

    /// <param name="shader">None gives each mesh its own back.</param>
    public void SetShader(Shader? shader)
    {
    }

    public void SetShadowVisible(bool isVisible)
    {
    }

    public void StopAll()
    {
    }
}
