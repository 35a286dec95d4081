using System.Collections;

namespace RuneClash.Battle;

/// <summary>
/// Controls how the meshes of a unit look: their opacity, flashes, and the materials and colours that <see cref="SignalMaterial"/> and
/// <see cref="SignalCustom"/> set. If there are several colours, the newest one is shown. Materials from the unit's own signals replace its
/// normal material. Materials from the signals that all figures share are drawn above that. Of each of these two kinds, the newest material
/// for the whole figure is shown.
/// </summary>
public sealed partial class MaterialController : Component
{
    private const int GuessedSignals = 10;

    private static readonly int Cutout = Material.PropertyId("_Cutout");
    private static readonly int GrayColor = Material.PropertyId("_GrayColor");
    private static readonly int MainTex = Material.PropertyId("_MainTex");

    /// <summary>
    /// Preview materials, by the name of the mesh. All units whose meshes have the same name get copies of the same material.
    /// </summary>
    private static readonly MaterialManager Previews = new();

    private readonly List<SignalMaterial> appliedMaterial_Default = new(GuessedSignals);
    private readonly List<SignalMaterial> appliedMaterial_State = new(GuessedSignals);
    private readonly List<SignalCustom> appliedColor = [];
    private readonly List<RendererMaterial> rendererTable = [];
    private float alpha = 1;
    private float dragColorTick;
    private float hitColorTick;
    private float healColorTick;
    private bool lock_signalMaterial;
    private Routine? cutout_Handle;

    /// <summary>The opacity shown now.</summary>
    public float Alpha => alpha;

    /// <summary>Called when the unit's model was exchanged for the damaged or the intact one.</summary>
    public void Rebuild(UnitActor actor)
    {
        rendererTable.Clear();
        float shown = alpha;
        Init(actor);
        SetAlpha(shown);
        ApplyLastMaterial();
    }

    public void Init(UnitActor actor)
    {
        if (rendererTable.Count == 0)
        {
            foreach (MeshView mesh in actor.Obj.All<MeshView>(true))
            {
                RendererMaterial entry = new();
                entry.Init(actor, mesh);
                rendererTable.Add(entry);
            }
        }
        foreach (RendererMaterial entry in rendererTable)
            entry.SetDefaultShader(ShaderManager.Instance.GetShader_Unit());
        // The pool reuses figures, and the previous unit may have been hidden, half dissolved or dead.
        lock_signalMaterial = false;
        ApplyShaderProperty_Float(Cutout, 0);
        SetAlpha(1);
    }

    public void OnSignal(SignalBase signal, bool play, enumSignalControllerType controllerType)
    {
        if (play)
            Play(signal, controllerType);
        else
            Stop(signal, controllerType);
    }

    public void SetLock_SignalMaterial(bool isLocked) => lock_signalMaterial = isLocked;

    /// <summary>Sets the opacity. Translucent units cast no shadow.</summary>
    public void SetAlpha(float alpha)
    {
        this.alpha = alpha;
        Shader? shader = alpha < 1 ? ShaderManager.Instance.GetShader_Unit_Alpha() : ShaderManager.Instance.GetShader_Unit();
        if (shader != null)
            SetShader(shader);
        SetShadowVisible(alpha >= 1);
        ApplyLastColor();
    }

    /// <summary>Shows the unit translucent, as a preview. With 1 it gets its normal look back.</summary>
    public void SetPreview(float alpha)
    {
        if (alpha >= 1)
        {
            foreach (RendererMaterial entry in rendererTable)
                entry.SetMaterialWithDefault();
        }
        else
        {
            if (MainSystem.ConfigAsset?.textures.previewTexture is not { } texture)
                return;
            foreach (RendererMaterial entry in rendererTable)
            {
                Material CreatePreview()
                {
                    Material preview = new(entry.GetDefaultMaterial()!);
                    preview.SetTexture(MainTex, texture);
                    return preview;
                }
                entry.SetMaterial(Previews.Find_Material(entry.nodeName, CreatePreview));
            }
        }
        SetAlpha(alpha);
    }

    /// <param name="shader">null gives each mesh its own shader back.</param>
    public void SetShader(Shader? shader)
    {
        foreach (RendererMaterial entry in rendererTable)
            entry.SetShader(shader);
    }

    public void SetShadowVisible(bool isVisible)
    {
        foreach (RendererMaterial entry in rendererTable)
            if (entry.Renderer is { } mesh)
                mesh.CastsShadow = isVisible;
    }

    public void SetVisibleMesh(bool isVisible)
    {
        foreach (RendererMaterial entry in rendererTable)
            if (entry.Renderer is { } mesh)
                mesh.Enabled = isVisible;
    }

    // A running flash doesn't start again. Otherwise a unit that is hit all the time would stay white.
    public void OnHitDamge() => Begin(ref hitColorTick, Config.HIT_COLOR_TIME);

    public void OnHealDamge() => Begin(ref healColorTick, Config.HEAL_COLOR_TIME);

    /// <summary>Called while a dragged or dropped card would reach the unit.</summary>
    public void OnInRangeFromPreviewDragCard() => Begin(ref dragColorTick, Config.DRAG_COLOR_TIME);

    /// <summary>
    /// Removes the materials and colours of signals, the grey of a revived unit, and the flashes of hits and dragged cards. Opacity, cutout
    /// and a flash of healing stay as they are.
    /// </summary>
    public void StopAll()
    {
        SetShadowVisible(true);
        appliedMaterial_Default.Clear();
        appliedMaterial_State.Clear();
        appliedColor.Clear();
        dragColorTick = hitColorTick = 0;
        ApplyLastMaterial();
        RevertReviveMaterial();
    }

    public void Reset() => StopAll();

    /// <summary>Makes a revived unit grey.</summary>
    public void SetReviveMaterial()
    {
        if (UserData.Option_Quality == (int)enumQuality.Low || GameCommonResource.Instance.RampGrayTexture is not { } ramp)
            ApplyShaderProperty_Float(GrayColor, 1);
        else
            SetRampTexture(ramp);
    }

    public void RevertReviveMaterial()
    {
        ApplyShaderProperty_Float(GrayColor, 0);
        SetDefaultRampTexture();
    }

    public void SetRampTexture(Texture texture)
    {
        foreach (RendererMaterial entry in rendererTable)
            entry.SetRampTexture(texture);
    }

    public void SetDefaultRampTexture()
    {
        foreach (RendererMaterial entry in rendererTable)
            entry.SetDefaultRampTexture();
    }

    public void ApplyShaderProperty_Float(int property, float value)
    {
        foreach (RendererMaterial entry in rendererTable)
            entry.SetFloat(property, value);
    }

    public void ApplyLastMaterial()
    {
        ApplyLastMaterial_Internal(enumSignalControllerType.Common);
        ApplyLastMaterial_Internal(enumSignalControllerType.Unit);
        ApplyLastColor();
    }

    public void ApplyLastColor()
    {
        ApplyHitColor();
        ApplyHealColor();
    }

    /// <summary>Counts the bones and triangles of the figure.</summary>
    public void GetMeshOptimizeInfo(out int boneCount, out int polygonCount)
    {
        boneCount = polygonCount = 0;
        foreach (RendererMaterial entry in rendererTable)
        {
            if (entry.Renderer.OrNone()?.Mesh is not { } mesh)
                continue;
            boneCount += mesh.PartCount;
            polygonCount += mesh.TriangleCount;
        }
    }

    public List<SignalMaterial> GetAppliedSignalMaterials(enumSignalControllerType type) =>
        type == enumSignalControllerType.Common ? appliedMaterial_State : appliedMaterial_Default;

    public SignalCustom? LastAppliedSignalCustom() => appliedColor.Count > 0 ? appliedColor[^1] : null;

    protected override void HookFrame()
    {
        if (Fade(ref hitColorTick))
            ApplyHitColor();
        if (Fade(ref healColorTick))
            ApplyHealColor();
        if (Fade(ref dragColorTick))
            ApplyColor(MainSystem.ConfigColor.dragColor, dragColorTick, Config.DRAG_COLOR_TIME);
    }

    private static GameConfigData Config => DB.Instance.ConfigData;

    private static void Begin(ref float tick, float duration)
    {
        if (tick <= 0)
            tick = duration;
    }

    private static bool Fade(ref float tick)
    {
        if (tick <= 0)
            return false;
        tick = MathF.Max(0, tick - Clock.Delta);
        return true;
    }

    private void Play(SignalBase signal, enumSignalControllerType controllerType)
    {
        if (lock_signalMaterial)
            return;
        switch (signal)
        {
            case SignalMaterial material:
                if (Add(GetAppliedSignalMaterials(controllerType), material))
                    ApplyLastMaterial();
                break;
            case SignalCustom { customType: enumSignalCustomType.MaterialCutout } cutout:
                EndRoutine(cutout_Handle);
                cutout_Handle = Obj.Active ? RunRoutine(FadeCutout(cutout.GetDurationTime(), cutout.param1, cutout.param2)) : null;
                break;
            case SignalCustom color:
                if (Add(appliedColor, color))
                    ApplyLastColor();
                break;
        }
    }

    private void Stop(SignalBase signal, enumSignalControllerType controllerType)
    {
        if (signal is SignalMaterial && RemoveNewest(GetAppliedSignalMaterials(controllerType), signal))
            ApplyLastMaterial();
        else if (signal is SignalCustom && RemoveNewest(appliedColor, signal))
            ApplyLastColor();
    }

    private static bool Add<T>(List<T> applied, T signal)
        where T : SignalBase
    {
        foreach (T other in applied)
            if (other.IsEqualSignal(signal))
                return false;
        applied.Add(signal);
        return true;
    }

    /// <returns>True when the signal was in the list and the newest one.</returns>
    private static bool RemoveNewest<T>(List<T> applied, SignalBase signal)
        where T : SignalBase
    {
        for (int i = 0; i < applied.Count; i++)
        {
            if (!applied[i].IsEqualSignal(signal))
                continue;
            applied.RemoveAt(i);
            return i == applied.Count;
        }
        return false;
    }

    private void ApplyLastMaterial_Internal(enumSignalControllerType type)
    {
        bool isState = type == enumSignalControllerType.Common;
        List<SignalMaterial> applied = GetAppliedSignalMaterials(type);
        if (applied.Count == 0)
        {
            foreach (RendererMaterial entry in rendererTable)
            {
                if (isState)
                    entry.RemoveStateMaterial();
                else
                    entry.SetMaterialWithDefault();
            }
            return;
        }
        for (int i = applied.Count - 1; i >= 0; i--)
        {
            SignalMaterial signal = applied[i];
            foreach (RendererMaterial entry in rendererTable)
            {
                if (signal.IsApplyPartNode && entry.nodeName != signal.nodeName)
                    continue;
                if (isState)
                    entry.SetStateMaterial(signal.Material_);
                else
                    entry.SetMaterial(signal.Material_);
            }
            if (!signal.IsApplyPartNode)
                break;
        }
    }

    private IEnumerator FadeCutout(float duration, float from, float to)
    {
        for (float left = duration; ; left -= Clock.Delta)
        {
            ApplyShaderProperty_Float(Cutout, left <= 0 ? to : float.Lerp(from, to, 1 - left / duration));
            if (left <= 0)
                break;
            yield return null;
        }
    }

    private void ApplyHitColor() => ApplyColor(MainSystem.ConfigColor.hitColor, hitColorTick, Config.HIT_COLOR_TIME);

    private void ApplyHealColor() => ApplyColor(MainSystem.ConfigColor.healColor, healColorTick, Config.HEAL_COLOR_TIME);

    private void ApplyColor(Color flash, float tick, float duration)
    {
        float share = duration > 0 ? Math.Clamp(tick / duration, 0, 1) : 0;
        SignalCustom? signal = LastAppliedSignalCustom();
        foreach (RendererMaterial entry in rendererTable)
        {
            Color color = signal?.GetColor(1) ?? Color.Mix(entry.defaultColor, flash, share);
            entry.SetColor(color with { A = alpha });
            entry.SetRampIntensity(entry.diffuseRampIntensity + tick * 2);
        }
    }
}
