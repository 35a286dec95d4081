namespace RuneClash.Battle;

/// <summary>Shows changes of the areas in which cards can be played.</summary>
public sealed class SpawnAreaForGantry : SpawnArea
{
    /// <summary>null until the battle scene sets it while loading, and again after <see cref="Release"/>.</summary>
    public SpawnAreaManager? spawnAreaManager;

    public override void Release()
    {
        spawnAreaManager = null;
        base.Release();
    }

    public override void RefreshArea(
        enumTeam team,
        ref int[][]? dragableMap,
        ref int[][]? basicDragableMap,
        int[][]? InitDragableMap,
        List<SpawnAreaData> dragableAreaList,
        List<SpawnAreaData> forbidAreaList
    )
    {
        base.RefreshArea(team, ref dragableMap, ref basicDragableMap, InitDragableMap, dragableAreaList, forbidAreaList);
        if (spawnAreaManager == null)
            return;
        spawnAreaManager.Refresh(team, dragableMap, basicDragableMap);
        if (team == enumTeam.Neutral || team == gameMain_.UserManager_.MyTeam)
            spawnAreaManager.CheckCardDrop(team);
    }
}
