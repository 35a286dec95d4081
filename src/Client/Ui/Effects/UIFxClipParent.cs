/*
 * Collects materials that child effects register through AddMaterial, and passes them the panel's
 * clipping again in each late update.
 */
namespace RuneClash.Ui;

/// <summary>Belongs on a panel that clips. Clips the effects below it that have a <see cref="UIFxClipChild"/>.</summary>
[Order(late: 20)]
public class UIFxClipParent : Component
{
    private readonly List<(UIFxClipChild Child, Material Material)> clipList = [];

    private Panel? panel;

    public void AddMaterial(UIFxClipChild child, Material material) => clipList.Add((child, material));

    public void Apply()
    {
        // Without a clipping panel, the materials keep their last state and dead entries stay
        // listed.
        if (panel is not { clips: true })
            return;
        // Runs backwards because RemoveAt shifts only entries already visited.
        for (int i = clipList.Count - 1; i >= 0; i--)
        {
            (UIFxClipChild child, Material material) = clipList[i];
            // A disabled child gets null but stays listed, so enabling it brings the panel back.
            if (child.IsAlive() && material.IsAlive())
                FxRenderers.Clip(material, child.Enabled ? panel : null);
            else
                clipList.RemoveAt(i);
        }
    }

    protected override void HookCreated() => panel = Obj.Get<Panel>();

    protected override void HookLate() => Apply();
}
