using K.Template;
using RuneClash.Ui;

namespace RuneClash.Lobby;

/// <summary>What shines round the pictures of high ranks: each effect is loaded once, screens show copies of it.</summary>
public sealed class RankEffectManager : Singleton<RankEffectManager>
{
    private readonly Dictionary<string, Blueprint> cachedEffect = [];

    /// <summary>Shows before and behind a rank what its row says, in place of what was there.</summary>
    public static void Show(UIFxComponent? front, UIFxComponent? back, RankRewardProperty? row, Panel? clipPanel = null)
    {
        Show(front, row?.TIER_FX_FROUNT, clipPanel);
        Show(back, row?.TIER_FX_BACK, clipPanel);
    }

    /// <param name="rankId">0 = none.</param>
    /// <param name="clipPanel">Cuts the effects, in lists.</param>
    public static void Show(UIFxComponent? front, UIFxComponent? back, int rankId, Panel? clipPanel = null) =>
        Show(front, back, DB.Instance.FindRankRewardPropertyByRank(rankId), clipPanel);

    /// <returns>None when there is no such effect; the next call looks again.</returns>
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
        // also when there is none: a window that is shown again plays what is set
        place.EffectPrefab = Instance.GetRankEffect(name);
        place.SetFxClipParent(clipPanel);
        place.OnPlay();
    }
}
