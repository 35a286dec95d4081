using RuneClash.Battle;

namespace K.Logic;

/// <summary>Shows the map that the rules load.</summary>
public sealed class GameLevelForGantry : GameLevel
{
    /// <summary>Set while the battle's scene loads.</summary>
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

    /// <summary>Each half looks like the map that its player brings.</summary>
    public override void SetPlane(int mapId)
    {
        if (DB.Instance.FindMapProperty(BlueTeamLevelId) is { } blue && DB.Instance.FindMapProperty(RedTeamLevelId) is { } red)
            levelManager?.SetPlane(
                blue.BASE_PREFAB == red.BASE_PREFAB
                    ? blue.BASE_PREFAB
                    : blue.BASE_PREFAB + red.BASE_PREFAB[red.BASE_PREFAB.LastIndexOf('_')..]
            );
    }

    /// <summary>All decorations stand below the red half, whosever they are.</summary>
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
