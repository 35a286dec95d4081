using System.Collections;

namespace RuneClash.Media;

/// <summary>Belongs to an atlas that came with the game. If a patch has brought a newer version, that one replaces the atlas.</summary>
public sealed class UIAtlasChanger : Component, IAtlasChanger
{
    private bool isInit;

    /// <summary>Whether an update of the content has ended, so that all atlases have to be checked again.</summary>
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

    /// <summary>Checks one atlas in each frame, so that the picture keeps moving.</summary>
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
