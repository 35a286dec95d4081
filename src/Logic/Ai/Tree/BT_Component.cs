using System;

namespace K.Logic.BT;

/// <summary>
/// A node of a behaviour tree. There are two ways to run a tree. The tree of an AI player is evaluated from the top in each update, for
/// which <see cref="Tick"/> is called. The script of a tutorial, training or card preview enters a node when the node before it is done,
/// and calls <see cref="SequenceProcess"/> in every update until the node itself is done. A subclass overrides the method for its kind of
/// tree. Only Start and Wait support both.
/// </summary>
public abstract class BT_Component : IEquatable<BT_Component>
{
    public RunState lastStatus = RunState.Stopped;

    /// <summary>The state of the node itself, without its children. Triggers set it when their event occurs.</summary>
    public RunState selfLastStatus;
    public int NodeId;
    public int[] ParentIdList = Array.Empty<int>();
    public GameUser? gameUser;
    public BT_Root? btRoot;
    public long currentFrame = -1;
    public bool CheckDebugMode;
    public bool isDebugMode;
    public int NumberOfExcutionPerFrame;

    protected BT_Component(BT_ExportData data)
    {
        NodeId = data.nodeId;
        ParentIdList = data.parentIds;
        isDebugMode = data.isDebugMode;
    }

    public virtual bool Equals(BT_Component? other) => other != null && (ReferenceEquals(this, other) || NodeId == other.NodeId);

    public sealed override bool Equals(object? obj) => obj is BT_Component other && Equals(other);

    public sealed override int GetHashCode() => NodeId;

    public virtual BT_NodeType BT_Type => BT_NodeType.BaseNode;

    public virtual RunState Tick(float deltaTime, GameMain gameMain) => lastStatus = RunState.Failure;

    public virtual RunState SequenceProcess(float deltaTime, GameMain gameMain) => lastStatus = RunState.Failure;

    public virtual void Initialize(GameUser? gameUser) => this.gameUser = gameUser;

    public virtual void SetBTRoot(BT_Root root) => btRoot = root;

    public virtual void AddChild(BT_Component node) => throw new InvalidOperationException("This node can not be a parent");

    public virtual void OnEnterSequenceProcess(GameMain gameMain)
    {
        btRoot?.RegistRunningNode(this);
        lastStatus = RunState.Failure;
        selfLastStatus = RunState.Failure;
    }

    public void BeginTick()
    {
        NumberOfExcutionPerFrame = IsEqualFrame() ? NumberOfExcutionPerFrame + 1 : 1;
        lastStatus = RunState.Failure;
        selfLastStatus = RunState.Failure;
        currentFrame = btRoot?.UpdateFrame ?? currentFrame;
    }

    public bool IsEqualFrame() => btRoot != null && currentFrame == btRoot.UpdateFrame;

    public void BeginSequenceProcess(GameMain gameMain) => currentFrame = btRoot?.UpdateFrame ?? currentFrame;

    public bool OnEnterDebugNode(GameMain gameMain)
    {
        if (!CheckDebugMode)
            return false;
        btRoot?.RegistDebugNode(this);
        return true;
    }

    public void SuccessSelf()
    {
        lastStatus = RunState.Success;
        selfLastStatus = RunState.Success;
    }

    public void EndSequenceProcess()
    {
        if (lastStatus == RunState.Success)
            OnExitSequenceProcess();
    }

    public void OnExitSequenceProcess()
    {
        btRoot?.UnRegistRunningNode(this);
        btRoot?.UnRegistDebugNode(this);
    }

    public virtual void Clear() => OnExitSequenceProcess();

    public GameUser? GetEnemyUser() => gameUser?.GameMain_.UserManager_.GetUserWithTeam(gameUser.Team.EnemyTeam());

    /// <summary>
    /// Begins an update of the node. Returns false if the node has already run in this update. Also returns false while
    /// <see cref="CheckDebugMode"/> is set, but nothing sets that at present.
    /// </summary>
    protected bool BeginStep(GameMain gameMain)
    {
        if (IsEqualFrame())
            return false;
        BeginSequenceProcess(gameMain);
        return !OnEnterDebugNode(gameMain);
    }

    protected static void EnterAndProcess(BT_Component? node, float deltaTime, GameMain gameMain)
    {
        if (node == null)
            return;
        node.OnEnterSequenceProcess(gameMain);
        node.SequenceProcess(deltaTime, gameMain);
    }
}
