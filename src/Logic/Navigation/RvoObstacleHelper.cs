namespace K.Logic;

/// <summary>Turns the closed squares of a map into walls for the crowd.</summary>
public static class RvoObstacleHelper
{
    public static void SetupObstacle(GameMain gameMain)
    {
        AddLevelObstacles(gameMain);
        gameMain.RvoSimulator.processObstacles();
    }

    public static void AddLevelObstacles(GameMain gameMain) => gameMain.NodeContainor_.Callback_ObstacleNode(gameMain);
}
