using System.Collections;

namespace RuneClash.Ui;

/// <summary>Belongs on an effect below a panel with a <see cref="UIFxClipParent"/>, which then clips the effect.</summary>
public class UIFxClipChild : Component
{
    protected override IEnumerator? HookFirstRun()
    {
        if (Obj.Above<UIFxClipParent>() is not { } parent)
            return null;
        foreach (Drawable drawable in Obj.All<Drawable>())
        foreach (Material material in drawable.Materials)
            if (FxRenderers.MakeClippable(material))
                parent.AddMaterial(this, material);
        return null;
    }
}
