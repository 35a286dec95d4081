namespace RuneClash.Ui;

/// <summary>Moves a tween to its start or end value, without starting or stopping it.</summary>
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
