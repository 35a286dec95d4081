using System.Collections;

namespace RuneClash.Media;

/// <summary>Stands beside an atlas that came with the game and puts a newer one in its place when a patch brought it.</summary>
public sealed class UIAtlasChanger : Component, IAtlasChanger
{
    private bool isInit;

    /// <summary>New content came: all of them must look again.</summary>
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

    /// <summary>One a frame, so that the picture goes on moving.</summary>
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
