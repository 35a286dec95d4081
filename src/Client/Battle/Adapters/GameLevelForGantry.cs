using RuneClash.Battle;

namespace K.Logic;

/// <summary>Shows the map that the rules have loaded.</summary>
public sealed class GameLevelForGantry : GameLevel
{
    /// <summary>null until the battle scene sets it while loading, and again after <see cref="Release"/>.</summary>
    public GameLevelManager? levelManager;

    public override void Release()
    {
        levelManager = null;
        base.Release();
    }

    public override void Load()
    {
        levelManager?.Clear();
        base.Load();
    }

    public override void Load(int levelId, bool isBlueTeam)
    {
        base.Load(levelId, isBlueTeam);
        levelManager?.LoadMap(Resources.GetMapCache(levelId) + ".prefab", isBlueTeam);
    }

    /// <summary>Shows the ground. Its two halves can belong to different maps, because each player brings his own.</summary>
    public override void SetPlane(int mapId)
    {
        if (DB.Instance.FindMapProperty(BlueTeamLevelId) is not { } blue || DB.Instance.FindMapProperty(RedTeamLevelId) is not { } red)
            return;
        string plane = blue.BASE_PREFAB;
        if (red.BASE_PREFAB != plane)
            // for example "plane_1_2" for the maps "plane_1" and "plane_2"
            plane += red.BASE_PREFAB[red.BASE_PREFAB.LastIndexOf('_')..];
        levelManager?.SetPlane(plane);
    }

    /// <summary>
    /// Creates the decoration that stands on a blocked square. No level has one at present. Its parent is always that of the red half. This
    /// makes no difference, because `position` is a place in the world.
    /// </summary>
    public override void CreateBlockTile(enumTeam team, PathNodePreference_BlockTile blockTile, Vector3 position) =>
        levelManager?.CreateBlockTile(enumTeam.Red, blockTile, position);

    public override void LoadDone()
    {
        base.LoadDone();
        if (GameCameraMover.Instance is { } mover)
        {
            mover.boundZ1 = -BoundZ1;
            mover.boundZ2 = BoundZ2;
        }
        levelManager?.LoadDone();
    }
}
