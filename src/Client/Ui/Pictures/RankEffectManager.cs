using K.Template;
using RuneClash.Ui;

namespace RuneClash.Lobby;

/// <summary>Shows effects around the pictures of high ranks. Loaded effects are kept until <see cref="Clear"/>.</summary>
public sealed class RankEffectManager : Singleton<RankEffectManager>
{
    private readonly Dictionary<string, Blueprint> cachedEffect = [];

    /// <summary>Shows the effects of a rank in front of its picture and behind it. They replace the former ones.</summary>
    public static void Show(UIFxComponent? front, UIFxComponent? back, RankRewardProperty? row, Panel? clipPanel = null)
    {
        Show(front, row?.TIER_FX_FROUNT, clipPanel);
        Show(back, row?.TIER_FX_BACK, clipPanel);
    }

    /// <param name="rankId">0 = no rank.</param>
    /// <param name="clipPanel">The panel that clips the effects, if the rank is in a list.</param>
    public static void Show(UIFxComponent? front, UIFxComponent? back, int rankId, Panel? clipPanel = null) =>
        Show(front, back, DB.Instance.FindRankRewardPropertyByRank(rankId), clipPanel);

    /// <returns>null if there is no such effect. The next call looks for it again.</returns>
    public SceneObject? GetRankEffect(string? effectName)
    {
        if (string.IsNullOrEmpty(effectName))
            return null;
        if (
            !cachedEffect.TryGetValue(effectName, out Blueprint? found)
            && K.ResourceManager.Load<Blueprint>(K.Resources.GetTierEffectPrefab(effectName)) is { } loaded
        )
            cachedEffect[effectName] = found = loaded;
        return found?.Root;
    }

    public void Clear() => cachedEffect.Clear();

    private static void Show(UIFxComponent? place, string? name, Panel? clipPanel)
    {
        if (!place.IsAlive())
            return;
        place.ForceDispose();
        // Set it even if it is null. Otherwise `OnPlay` would show the old effect again.
        place.EffectPrefab = Instance.GetRankEffect(name);
        place.SetFxClipParent(clipPanel);
        place.OnPlay();
    }
}
