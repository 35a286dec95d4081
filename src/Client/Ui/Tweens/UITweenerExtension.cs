namespace RuneClash.Ui;

/// <summary>Jumps that neither start nor stop a tween.</summary>
public static class UITweenerExtension
{
    public static void MoveToStart(this Tweener tweener) => Move(tweener, 0);

    public static void MoveToEnd(this Tweener tweener) => Move(tweener, 1);

    private static void Move(Tweener tweener, float to)
    {
        tweener.factor = to;
        tweener.Sample(to, to == 1);
    }
}
