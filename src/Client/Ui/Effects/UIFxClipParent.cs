namespace RuneClash.Ui;

/// <summary>On a panel that clips: cuts the effects of each <see cref="UIFxClipChild"/> below it too.</summary>
[Order(late: 20)]
public class UIFxClipParent : Component
{
    private readonly List<(UIFxClipChild Child, Material Material)> clipList = [];

    private Panel? panel;

    public void AddMaterial(UIFxClipChild child, Material material) => clipList.Add((child, material));

    public void Apply()
    {
        if (panel is not { clips: true })
            return;
        for (int i = clipList.Count - 1; i >= 0; i--)
        {
            (UIFxClipChild child, Material material) = clipList[i];
            if (child.IsAlive() && material.IsAlive())
                FxRenderers.Clip(material, child.Enabled ? panel : null);
            else
                clipList.RemoveAt(i);
        }
    }

    protected override void HookCreated() => panel = Obj.Get<Panel>();

    protected override void HookLate() => Apply();
}
