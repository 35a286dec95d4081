namespace K.Logic.BT;

/// <summary>
/// Runs its children after a delay. In the tree of an AI player (<see cref="Tick"/>) they then run in every tick. With `isLoop` the delay
/// starts again after `resetDelayTimeMs`. With `isStartTimer` the first delay is the shorter `waitStartDurationMs`, and the normal one
/// starts after `resetDelayTimeMs`. In the script of a tutorial, training or preview (<see cref="Work"/>) the children start once each time
/// the script reaches this node.
/// </summary>
public sealed class BT_Wait : BT_StepNode
{
    public readonly BT_ExportWaitData btData;
    private float waitTimeSec = -1f;
    private float currentWaitTimeSec;
    private float resetDelayTimeSec;
    private bool isOnlyonce = true;

    public BT_Wait(BT_ExportWaitData data)
        : base(data)
    {
        btData = data;
        if (data.isStartTimer && data.waitStartDurationMs <= data.waitTimeMs)
        {
            waitTimeSec = data.waitStartDurationMs * 0.001f;
            isOnlyonce = false;
        }
    }

    public override BT_NodeType BT_Type => BT_NodeType.Wait;

    public override RunState Tick(float deltaTime, GameMain gameMain)
    {
        BeginTick();
        if (btData.isStartTimer && !isOnlyonce)
        {
            currentWaitTimeSec += deltaTime;
            if (!(currentWaitTimeSec > waitTimeSec))
                return lastStatus;
            isOnlyonce = true;
            currentWaitTimeSec = 0f;
            resetDelayTimeSec = btData.resetDelayTimeMs * 0.001f;
            DrawWaitTime();
            OpenGate(deltaTime, gameMain);
        }
        if (resetDelayTimeSec > 0f)
        {
            resetDelayTimeSec -= deltaTime;
            OpenGate(deltaTime, gameMain);
            return lastStatus;
        }
        if (waitTimeSec < 0f)
            DrawWaitTime();
        currentWaitTimeSec += deltaTime;
        if (!(currentWaitTimeSec > waitTimeSec))
            return lastStatus;
        if (btData.isLoop)
        {
            DrawWaitTime();
            currentWaitTimeSec = 0f;
            resetDelayTimeSec = btData.resetDelayTimeMs * 0.001f;
        }
        OpenGate(deltaTime, gameMain);
        return lastStatus;
    }

    public override void OnEnterSequenceProcess(GameMain gameMain)
    {
        base.OnEnterSequenceProcess(gameMain);
        currentWaitTimeSec = 0f;
        DrawWaitTime();
    }

    protected override bool Work(float deltaTime, GameMain gameMain)
    {
        currentWaitTimeSec += deltaTime;
        return currentWaitTimeSec > waitTimeSec;
    }

    private void DrawWaitTime()
    {
        int waitMs =
            btData.waitTimeMs < btData.waitTimeMsMax
                ? K.Utils.Random.RandomRangeIncludeMax(btData.waitTimeMs, btData.waitTimeMsMax)
                : btData.waitTimeMs;
        waitTimeSec = waitMs * 0.001f;
    }

    private void OpenGate(float deltaTime, GameMain gameMain)
    {
        SuccessSelf();
        for (int i = 0; i < children.Count; i++)
            lastStatus = children[i].Tick(deltaTime, gameMain);
    }
}
