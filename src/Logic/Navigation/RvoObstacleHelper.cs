namespace K.Logic;

/// <summary>Adds obstacles to the collision avoidance where squares are not walkable.</summary>
public static class RvoObstacleHelper
{
    public static void SetupObstacle(GameMain gameMain)
    {
        AddLevelObstacles(gameMain);
        gameMain.RvoSimulator.processObstacles();
    }

    public static void AddLevelObstacles(GameMain gameMain) => gameMain.NodeContainor_.Callback_ObstacleNode(gameMain);
}
