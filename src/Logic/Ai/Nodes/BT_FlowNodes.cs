/*
 * Controls which parts of an AI tree run and how results travel upwards. Start passes control to
 * the tree, the group nodes tick their children in list order, and each node returns its result to
 * its parent through lastStatus. BeginTick comes first in each Tick and leaves the status at
 * failure, so a node that returns early or finds nothing to run reports failure. SuccessRoot is
 * the exception to the upward path, as it writes to the root directly.
 */
namespace K.Logic.BT;

/// <summary>
/// Entry node of a tree. Tick does nothing without a root, while SequenceProcess runs the child
/// step by step.
/// </summary>
public sealed class BT_Start(BT_ExportData data) : BT_Composite(data)
{
    public readonly BT_ExportData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.Start;

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        return btRoot == null ? lastStatus : Pass(deltaTime, gameMain);
    }

    public override RunState SequenceProcess(float deltaTime, GameMain gameMain)
    {
        // If BeginStep refuses, the child isn't entered and OnExitSequenceProcess isn't called
        // either.
        if (!BeginStep(gameMain))
            return lastStatus;
        SuccessSelf();
        EnterAndProcess(child, deltaTime, gameMain);
        OnExitSequenceProcess();
        return lastStatus;
    }
}

/// <summary>Sets the result of the whole tree to success.</summary>
public sealed class BT_SuccessRoot(BT_ExportData data) : BT_Composite(data)
{
    public readonly BT_ExportData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.SuccessRoot;

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        if (btRoot != null)
        {
            SuccessSelf();
            // A success returned through a Sequence would be lost, because that node reports
            // failure to its parent. Writing to the root avoids this path.
            btRoot.SetLastRunState(RunState.Success);
        }
        return lastStatus;
    }
}

/// <summary>Runs its children until one succeeds.</summary>
public sealed class BT_Selector(BT_ExportData data) : BT_CompositeGroup(data)
{
    public readonly BT_ExportData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.Selector;

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        // Later children don't run once one has succeeded, so their order in the tree is their
        // priority.
        for (int i = 0; i < children.Count; i++)
        {
            if (children[i].Tick(deltaTime, gameMain) == RunState.Success)
            {
                lastStatus = RunState.Success;
                break;
            }
        }
        return lastStatus;
    }
}

/// <summary>
/// Runs its children until one fails. Its own result is always a failure, even if all children succeed. So a selector above it goes on to
/// its next branch.
/// </summary>
public sealed class BT_Sequence(BT_ExportData data) : BT_CompositeGroup(data)
{
    public readonly BT_ExportData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.Sequence;

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        for (int i = 0; i < children.Count; i++)
        {
            if (children[i].Tick(deltaTime, gameMain) == RunState.Failure)
                break;
        }
        return lastStatus;
    }
}

/// <summary>
/// Ticks its children one after another, not at the same time, and stops at the first result that
/// settles the outcome. Under All_Met a single failure settles it, under another policy a single
/// success.
/// </summary>
public sealed class BT_Parallel(BT_ExportParallel data) : BT_CompositeGroup(data)
{
    public readonly BT_ExportParallel btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.Parallel;

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        bool allMet = btData.policy == BT_ParallelPolicy.All_Met;
        RunState decides = allMet ? RunState.Failure : RunState.Success;
        // This is the result if no child settles the outcome. A node without children therefore
        // succeeds under All_Met and fails otherwise.
        lastStatus = allMet ? RunState.Success : RunState.Failure;
        for (int i = 0; i < children.Count; i++)
        {
            if (children[i].Tick(deltaTime, gameMain) == decides)
            {
                lastStatus = decides;
                break;
            }
        }
        return lastStatus;
    }
}

/// <summary>
/// Runs one child, which is chosen at random by the children's weights. `GetProbability(i)` returns the sum of the weights from the first
/// child to child i.
/// </summary>
public sealed class BT_OneOfChildren(BT_ExportOneOfChildrenData data) : BT_CompositeGroup(data)
{
    public readonly BT_ExportOneOfChildrenData btData = data;
    /// <summary>
    /// Summed once when the node is built, so weights changed later would not be reflected in the
    /// draw.
    /// </summary>
    private readonly int totalProbability = data.GetTotalProbability();

    public override BT_NodeType BT_Type => BT_NodeType.OneOfChildren;

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        // Weights and children are matched by index, so with unequal counts the choice would be
        // meaningless and nothing runs.
        if (children.Count != btData.probabilities.Length)
        {
            LogicMain.DebugLog_.LogErrorFormat(
                "[E] Children count error. ChildrenCount={0}, Probabilities={1}",
                children.Count,
                btData.probabilities.Length
            );
            return lastStatus;
        }
        int draw = K.Utils.Random.RandomRange(0, totalProbability);
        for (int i = 0; i < children.Count; i++)
        {
            // With weights 20, 30 and 50 the sums are 20, 50 and 100. A draw of 45 is not below 20
            // but is below 50, so the second child runs. A child of weight 0 adds nothing to the
            // sum and is never chosen.
            if (draw < btData.GetProbability(i))
                return lastStatus = children[i].Tick(deltaTime, gameMain);
        }
        return lastStatus;
    }
}

/// <summary>
/// Runs its child by chance, with a new draw on each tick, and returns the child's result. If the
/// draw misses or there is no child, the result is failure.
/// </summary>
public sealed class BT_Probability(BT_ExportProbabilityData data) : BT_Composite(data)
{
    public readonly BT_ExportProbabilityData btData = data;

    public override BT_NodeType BT_Type => BT_NodeType.Probability;

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        if (child != null && K.Utils.Random.RandomRange(0, 100) <= btData.probability)
            lastStatus = child.Tick(deltaTime, gameMain);
        return lastStatus;
    }
}
