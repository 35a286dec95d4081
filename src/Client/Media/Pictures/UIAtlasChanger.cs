using System.Collections;

namespace RuneClash.Media;

/// <summary>Replaces the atlas on its object if a patch has brought a newer version. At present no atlas has this component.</summary>
public sealed class UIAtlasChanger : Component, IAtlasChanger
{
    private bool isInit;

    /// <summary>Whether all atlases have to be checked again, because the content may have been updated.</summary>
    public static bool isInvalidated { get; set; }

    public void Change(bool isForce)
    {
        if (isInit && !isForce)
            return;
        isInit = true;
        Atlas? newer = K.ResourceManager.Load<Atlas>($"ui/atlas/{Obj.Name}_replace", allowNotFound: true);
        if (Obj.Get<Atlas>() is { } atlas && newer is { replacement: null } && newer != atlas)
            atlas.replacement = newer;
    }

    /// <summary>Checks only one atlas in each frame, so that the game doesn't freeze meanwhile.</summary>
    public static IEnumerator ChangeLoadedAsync(bool isForce)
    {
        foreach (UIAtlasChanger changer in Engine.FindAll<UIAtlasChanger>(true))
        {
            changer.Change(isForce);
            yield return null;
        }
        yield return Assets.ReleaseUnused();
    }
}
