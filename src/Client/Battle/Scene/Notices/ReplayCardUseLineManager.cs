/*
 * Borrows an arc effect from the object pool for each played card, points it from the start to the
 * end position and leaves its return to a timer of the pool. Preload stocks the pool with arcs of
 * both colours, and ShowLine borrows under the same keys and templates. Callers reach the
 * component through Instance, which is set when it is created and cleared when that same component
 * is destroyed.
 */
namespace RuneClash.Battle;

/// <summary>Shows an arc from the hand to the place where a card is about to be played. Only used in replays and for spectators.</summary>
public sealed class ReplayCardUseLineManager : Component
{
    private const string BlueKey = "CardLineFx_blue";
    private const string RedKey = "CardLineFx_red";
    private const int Spares = 3;

    private static ReplayCardUseLineManager? instance_;

    public InGameUI? inGameUI;
    public Transform? rootParent;
    public SceneObject? lineFx_blue;
    public SceneObject? lineFx_red;

    /// <summary>null when the scene has no such arcs.</summary>
    public static ReplayCardUseLineManager? Instance => instance_.OrNone();

    public void Preload()
    {
        Preload(BlueKey, lineFx_blue);
        Preload(RedKey, lineFx_red);
    }

    /// <param name="findStart">See <see cref="ReplayCardUseLine.FindStart"/>.</param>
    public void ShowLine(bool isBottomUser, Vec3 startPos, Vec3 endPos, float showTime, Func<Vec3>? findStart = null)
    {
        SceneObject? template = isBottomUser ? lineFx_blue : lineFx_red;
        string key = isBottomUser ? BlueKey : RedKey;
        if (!template.IsAlive() || GameObjectPool.Borrow(PoolType.Fx, key, template, false) is not { } shown)
            return;
        shown.Transform.SetParent(rootParent.OrNone(), keepPlace: false);
        shown.Transform.LocalPosition = Vec3.Zero;
        shown.Transform.LocalScale = Vec3.One;
        if (shown.Get<ReplayCardUseLine>() is { } line)
        {
            line.Setup(showTime, inGameUI.OrNone()?.replayCardLineAniCurve, startPos, endPos);
            // Assigned even when null, because a borrowed line may still hold the function from
            // its previous use.
            line.FindStart = findStart;
        }
        // The object stays out for twice the show time: a showTime of 0.5 returns it after 1
        // second.
        GameObjectPool.RegistAutoReturn(2 * showTime, shown);
        shown.SetActive(true);
    }

    protected override void HookCreated() => instance_ = this;

    protected override void HookDestroyed()
    {
        if (instance_ == this)
            instance_ = null;
    }

    private static void Preload(string key, SceneObject? template)
    {
        if (!template.IsAlive())
            return;
        List<SceneObject?> spares = [];
        for (int i = 0; i < Spares; i++)
            spares.Add(GameObjectPool.Borrow(PoolType.Fx, key, template, false));
        // Goes back only after all three are borrowed. Returning each one at once would let the
        // pool hand out the same object again, leaving one spare instead of three.
        spares.ForEach(GameObjectPool.Return);
    }
}
