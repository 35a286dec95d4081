/*
 * Shows the one picture whose index equals the chosen type and hides the others. The type is
 * static, so it outlives this component and a later instance can show it again.
 */
using Gantry;

namespace RuneClash.Lobby;

/// <summary>The room behind the lobby's windows: one of several pictures.</summary>
public class OutGameBg : Component
{
    public enum BGType { None = -1, TierBG = 0, DeckEditor = 1, BlackBg = 3 }

    /// <summary>By type.</summary>
    public SceneObject?[] backgrounds = [];

    private static OutGameBg? instance;

    public static OutGameBg? Instance => instance.OrNone();

    public static BGType lastBgType { get; private set; } = BGType.None;

    public void ShowBackgroundImage(BGType type)
    {
        lastBgType = type;
        // None is -1 and matches no index, so it hides all pictures.
        for (int i = 0; i < backgrounds.Length; i++)
            backgrounds[i].OrNone()?.SetActive(i == (int)type);
    }

    /// <summary>The last one again.</summary>
    public void SetLastBackgroundImage() => ShowBackgroundImage(lastBgType);

    protected override void HookCreated() => instance = this;
}
