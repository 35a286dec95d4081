/*
 * Switches what one mesh shows by changing its list of material slots. Slot 0 carries the normal
 * look, and a further slot, appended on demand, carries a state material drawn over it. Init must
 * run first, because it stores the mesh and reads its defaults; SetDefaultShader then takes
 * whatever is in slot 0 as the material to restore. Colours, floats, shaders and ramps are written
 * to the material in slot 0 at that moment, so a replacement set later starts without them.
 */
namespace RuneClash.Battle;

public sealed partial class MaterialController
{
    /// <summary>A mesh of a unit with its materials.</summary>
    public sealed class RendererMaterial
    {
        private const int NoSlot = -1;

        private static readonly int MainColor = Material.PropertyId("_MainColor");
        private static readonly int RampIntensity = Material.PropertyId("_DiffuseRampIntensity");
        private static readonly int RampTex = Material.PropertyId("_RampTex");
        private static readonly int MaskTex = Material.PropertyId("_MaskTex");

        private UnitActor? actor;
        private MeshView? renderer;
        private Material defaultMaterial = null!;
        private Texture? defaultRampTexutre;
        /// <summary>
        /// Position of the state material in Slots, or NoSlot while there is none. On a mesh with
        /// one material it becomes 1, and after removal the next state material is appended afresh.
        /// </summary>
        private int stateMaterialIndex = NoSlot;

        public string nodeName { get; private set; } = "";

        public Color defaultColor { get; private set; } = Color.Black;

        public float diffuseRampIntensity { get; private set; } = 1;

        public Shader? originShader { get; private set; }

        public MeshView? Renderer => renderer.OrNone();

        /// <summary>
        /// Dereferences the field unchecked, so callers test Renderer first. Init sets the field
        /// before it reads this.
        /// </summary>
        private List<Material> Slots => renderer!.Materials;

        public void Init(UnitActor actor, MeshView renderer)
        {
            this.actor = actor;
            this.renderer = renderer;
            nodeName = renderer.Obj.Name;
            // Slot 0 is read without a count check below and in other methods, so an empty mesh
            // gets a material here.
            if (Slots.Count == 0)
                Slots.Add(new Material(ShaderManager.Instance.GetShader_Unit()));
            defaultMaterial = Slots[0];
            // MaterialController.Init calls SetDefaultShader after this, so the shader must be
            // kept now for SetShader(null) to bring back.
            originShader = defaultMaterial.Shader;
            if (defaultMaterial.Has(MainColor))
                defaultColor = defaultMaterial.GetColor(MainColor);
            if (defaultMaterial.Has(RampIntensity))
                diffuseRampIntensity = defaultMaterial.GetFloat(RampIntensity);
        }

        /// <summary>
        /// Makes the current material the default, which <see cref="SetMaterialWithDefault"/> restores. Also sets its shader, unless that
        /// is null.
        /// </summary>
        public void SetDefaultShader(Shader? shader)
        {
            if (Renderer == null)
                return;
            defaultMaterial = Slots[0];
            if (shader != null)
                defaultMaterial.Shader = shader;
        }

        /// <summary>
        /// Returns what slot 0 holds now, which can be a signal or preview material instead of
        /// defaultMaterial.
        /// </summary>
        public Material? GetDefaultMaterial() => Renderer == null ? null : Slots[0];

        public void SetShader(Shader? shader)
        {
            if (GetDefaultMaterial() is { } shown)
                shown.Shader = shader ?? originShader;
        }

        public void SetMaterial(Material? material)
        {
            // The copy keeps later colour and shader writes off the material passed in, which
            // several meshes may share.
            if (Renderer != null && material.IsAlive())
                Slots[0] = new Material(material);
        }

        public void SetMaterialWithDefault()
        {
            // Puts the same instance back, not a copy, so it returns with the colour and floats
            // last written to it.
            if (Renderer != null)
                Slots[0] = defaultMaterial;
        }

        /// <summary>Draws the mesh a second time with this material, above its normal look.</summary>
        public void SetStateMaterial(Material? material)
        {
            if (Renderer == null)
            {
                Debug.LogErrorFormat(
                    "[E] MaterialController.SetStateMaterial : renderer is null. Actor({0})",
                    actor.OrNone()?.Obj.Name ?? "null"
                );
                return;
            }
            if (!material.IsAlive())
                return;
            if (stateMaterialIndex == NoSlot)
            {
                stateMaterialIndex = Slots.Count;
                Slots.Add(new Material(material));
            }
            else if (stateMaterialIndex < Slots.Count)
            {
                Slots[stateMaterialIndex] = new Material(material);
            }
            else
            {
                Debug.LogErrorFormat(
                    "[E] MaterialController.SetStateMaterial : length({0}) index({1}) renderer({2}) Actor({3})",
                    Slots.Count,
                    stateMaterialIndex,
                    nodeName,
                    actor.OrNone()?.Obj.Name ?? "null"
                );
            }
        }

        public void RemoveStateMaterial()
        {
            if (Renderer != null && stateMaterialIndex >= 0 && stateMaterialIndex < Slots.Count && Slots.Count > 1)
                Slots.RemoveAt(stateMaterialIndex);
            // Cleared even when nothing was removed, so a stale index can't block the next
            // SetStateMaterial.
            stateMaterialIndex = NoSlot;
        }

        public void SetColor(Color color) => GetDefaultMaterial()?.SetColor(MainColor, color);

        public void SetFloat(int property, float value) => GetDefaultMaterial()?.SetFloat(property, value);

        public void SetRampIntensity(float value) => SetFloat(RampIntensity, value);

        public void SetRampTexture(Texture? texture)
        {
            if (GetDefaultMaterial() is not { } shown || !shown.Has(RampTex))
                return;
            // Read from defaultMaterial, not from the shown one, which may be a signal's. Once a
            // ramp is saved, a second call doesn't overwrite it with the replacement.
            defaultRampTexutre ??= defaultMaterial.GetTexture(RampTex);
            shown.SetTexture(RampTex, texture);
        }

        public void SetDefaultRampTexture()
        {
            if (defaultRampTexutre != null)
                GetDefaultMaterial()?.SetTexture(RampTex, defaultRampTexutre);
        }

        public Texture? GetMaskTexture() => GetDefaultMaterial() is { } shown && shown.Has(MaskTex) ? shown.GetTexture(MaskTex) : null;
    }
}
