namespace K.Logic;

/// <summary>Adds the squares that are not walkable to the collision avoidance as obstacles.</summary>
public static class RvoObstacleHelper
{
    public static void SetupObstacle(GameMain gameMain)
    {
        AddLevelObstacles(gameMain);
        gameMain.RvoSimulator.processObstacles();
    }

    public static void AddLevelObstacles(GameMain gameMain) => gameMain.NodeContainor_.Callback_ObstacleNode(gameMain);
}
