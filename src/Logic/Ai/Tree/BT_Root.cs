/*
 * Loads a behaviour tree from a file, links and checks its nodes, and then runs it in one of two
 * ways. OnUpdateTick evaluates the tree from the top node at each call, while
 * OnUpdateSequenceProcess enters the top node once and then advances the nodes registered as
 * running. Both count updates in the same updateFrame, and the second uses it to recognise its
 * first call. Nodes reach each other and the shared value tables through the root, which Build
 * gives them. The static loading methods return an empty tree if the file is missing or invalid,
 * and ClearTree lets go of nodes and values.
 */
using System;
using System.Collections.Generic;

namespace K.Logic.BT;

/// <summary>A behaviour tree: its nodes, its values, and the events with which scripts tell the client what to do.</summary>
public sealed class BT_Root
{
    /// <summary>Thrown if a tree file is invalid. The tree stays empty then.</summary>
    private sealed class StructureException(string message) : Exception(message);

    /// <summary>
    /// The nodes that OnUpdateSequenceProcess advances, in the order in which they were registered.
    /// OnUpdateTick doesn't use this list.
    /// </summary>
    private readonly List<BT_Component> runningNodeList = new();
    private readonly List<BT_Component> debugNodeList = new();
    /// <summary>
    /// Null until a file was loaded, after a failed load, and after ClearTree. The order of the
    /// nodes comes from BT_JsonData and decides the order of children.
    /// </summary>
    private OrderedDictionary<int, BT_Component>? btTree;
    /// <summary>
    /// The start node if there is one, otherwise the only node without parents. Null if the tree is
    /// empty, which both update methods accept.
    /// </summary>
    private BT_Component? topNode;
    private long updateFrame;

    /// <summary>False if no node has run since all nodes were reset.</summary>
    private bool mayHaveRun = true;
    private RunState lastRunState = RunState.Running;
    private int curDebugNodeID;
    /// <summary>
    /// Each type has its own table, so a bool and an int can have the same key without touching
    /// each other. Keys are compared by ordinal rules and are case-sensitive.
    /// </summary>
    private readonly Dictionary<string, bool> value_bool_Table = new(StringComparer.Ordinal);
    private readonly Dictionary<string, int> value_int_Table = new(StringComparer.Ordinal);
    private readonly Dictionary<string, Vector3> value_vector3_Table = new(StringComparer.Ordinal);
    private readonly Dictionary<string, float> value_float_Table = new(StringComparer.Ordinal);
    private readonly Dictionary<string, List<SpawnArea.SpawnAreaData>> value_DragableSpawnAreaData_Table = new(StringComparer.Ordinal);
    private readonly Dictionary<string, List<SpawnArea.SpawnAreaData>> value_ForbidDragableSpawnAreaData_Table = new(
        StringComparer.Ordinal
    );

    public string BTFileName = "";

    /// <summary>
    /// These handlers are plain delegate fields, null until the client sets them. Assigning with =
    /// replaces the handlers set before, += adds one. ClearTree leaves them in place.
    /// </summary>
    public Action<BT_Visible, GameMain>? on_BT_Visible;
    public Action<BT_Dialogue>? on_BT_Dialog;
    public Action<BT_DialogueEnd>? on_BT_DialogEnd;
    public Action<BT_Audio>? on_BT_Audio;
    public Action<BT_Action>? on_BT_Action;
    public Action<BT_ActionUI>? on_BT_ActionUI;
    public Action<BT_Toast>? on_BT_Toast;
    public Action<BT_Fx>? on_BT_Fx;
    public Action<BT_SpeechBubble>? on_BT_SpeechBubble;
    public Action<BT_TutorialFinish>? on_BT_TutorialFinish;
    public Action<BT_ForceFinish>? on_BT_ForceFinish;
    public Action<BT_GoalClear>? on_BT_GoalClear;
    public Action<BT_PostEffect>? on_BT_PostEffect;
    public Action<BT_Highlight>? on_BT_Highlight;
    public Action<BT_Finger>? on_BT_Finger;
    public Action<BT_TutorialText>? on_BT_TutorialText;
    public Action<BT_TutorialScript>? on_BT_TutorialScript;
    public Action<BT_OnlyInput>? on_BT_OnlyInput;
    public Action<BT_DummyDeckUI>? on_BT_DummyDeckUI;
    public Action<BT_FindOutGameObject>? on_BT_FindOutGameObject;
    public Action<BT_Position>? on_BT_Position;
    public Action<BT_TutorialHRInfo>? on_BT_TutorialHRInfo;

    public OrderedDictionary<int, BT_Component>? BtTree_ => btTree;

    public RunState LastRunState => lastRunState;

    public long UpdateFrame => updateFrame;

    public int CurDebugNodeID => curDebugNodeID;

    public IReadOnlyList<BT_Component> RunningNodes => runningNodeList;

    /// <summary>Never returns null. A tree that can't be loaded is empty and does nothing.</summary>
    public static BT_Root LoadBehaviorTree(string filePathName) => Load(filePathName, false);

    /// <summary>
    /// Loads a tree that runs as a part of another one. It must not contain a <see cref="BT_HrSkillBT"/>, because that would load the same
    /// tree again without end.
    /// </summary>
    public static BT_Root LoadHeraldSkillTree(string filePathName) => Load(filePathName, true);

    /// <summary>
    /// A missing or unreadable file makes the inner Load return false, with the tree still null. A
    /// structure error arrives as an exception instead. Both end in an empty root, so the result of
    /// the inner call isn't needed.
    /// </summary>
    private static BT_Root Load(string filePathName, bool isPart)
    {
        BT_Root root = new();
        try
        {
            root.Load(filePathName);
            // Checked right after loading, before anyone can initialize or run the nodes.
            if (isPart)
                root.RefuseHeraldSkillNodes();
        }
        catch (StructureException e)
        {
            LogicMain.DebugLog_.LogError(e.Message);
            // Build may have stopped halfway, with nodes created and only some of them linked.
            // Both fields are reset, so that no update can run such a partial tree.
            root.btTree = null;
            root.topNode = null;
        }
        return root;
    }

    /// <summary>
    /// Finds the name of the card's preview tree in its table row and leaves the check of the file
    /// to the other overload.
    /// </summary>
    public static bool isExistBehaviorTree(int cardId)
    {
        CardPreviewProperty? preview = DB.Instance.FindCardPreviewProperty(cardId);
        if (preview == null)
        {
            LogicMain.DebugLog_.LogErrorFormat("[E] isExistBehaviorTree false. because cardPreviewProp is null. cardId({0})", cardId);
            return false;
        }
        return isExistBehaviorTree(preview.PREVIEW_BT);
    }

    /// <summary>
    /// Checks only that the text exists and can be read as tree data. Parents, circles and the
    /// number of top nodes aren't checked, so true doesn't promise that Load will accept the tree.
    /// </summary>
    public static bool isExistBehaviorTree(string btName)
    {
        string path = LogicMain.ResourceLoader.GetPreviewPath() + btName;
        string text = LogicMain.ResourceLoader.LoadAssetText(path, false);
        if (string.IsNullOrEmpty(text))
        {
            LogicMain.DebugLog_.LogErrorFormat("[E] isExistBehaviorTree false. because LoadAssetText is null. filePathName({0})", path);
            return false;
        }
        if (LogicMain.Json.FromJson<BT_JsonData>(text) == null)
        {
            LogicMain.DebugLog_.LogErrorFormat("[E] isExistBehaviorTree false. because BT_JsonData is null. filePathName({0})", path);
            return false;
        }
        return true;
    }

    /// <summary>
    /// Returns false if there is no text or no data in it. An invalid structure isn't reported by
    /// the return value but by a StructureException, which the static Load catches.
    /// </summary>
    public bool Load(string filePathName)
    {
        BTFileName = filePathName;
        string text = LogicMain.ResourceLoader.LoadAssetText(filePathName, true);
        if (string.IsNullOrEmpty(text))
        {
            LogicMain.DebugLog_.LogErrorFormat("[E] BT load failed : {0}", filePathName);
            return false;
        }
        BT_JsonData? data = SharedRecords.FromJson<BT_JsonData>(text);
        if (data == null)
        {
            LogicMain.DebugLog_.LogErrorFormat("[E] BT load failed. FromJson  {0}", filePathName);
            return false;
        }
        Build(data);
        return true;
    }

    /// <summary>
    /// Creates all nodes first and links them in a second pass, because a parent can come later in
    /// the order than its child.
    /// </summary>
    private void Build(BT_JsonData data)
    {
        try
        {
            btTree = data.CreateBehaviorTreeNode();
        }
        catch (Exception e) when (e is ArgumentException or InvalidOperationException)
        {
            // Repeated node ids arrive here as an ArgumentException. Wrapping it adds the file
            // name and gives it the one type that the static Load handles.
            throw new StructureException($"{BTFileName}: {e.Message}");
        }

        BT_Component? start = null;
        int startCount = 0;
        int topCount = 0;
        for (int i = 0; i < btTree.Count; i++)
        {
            BT_Component node = btTree.GetAt(i).Value;
            node.SetBTRoot(this);
            if (node.ParentIdList.Length == 0)
            {
                topCount++;
                if (node.BT_Type == BT_NodeType.Start)
                {
                    // A start node takes the top even if another node without parents was found
                    // earlier. With a normal node 4 and a start node 9, both without parents,
                    // topNode is first 4 and then 9. The tree is accepted, and running it begins
                    // at 9.
                    topNode = start = node;
                    startCount++;
                }
                else
                {
                    topNode ??= node;
                }
                continue;
            }
            // A node can have several parents and is then added to the children of each, as the
            // same object with a single state.
            foreach (int parentId in node.ParentIdList)
            {
                BT_Component parent =
                    FindBTNode(parentId)
                    ?? throw new StructureException($"Parent {parentId} of node {node.NodeId} does not exist. {BTFileName}");
                parent.AddChild(node);
            }
        }

        // Must come before the counts. If every node has a parent, topCount is 0 and the checks
        // below would pass with no top node. This call rejects such a tree, since no node in it
        // can be reached from one without parents.
        FindCircle();
        // Without a start node the top must be unambiguous, so two nodes without parents are an
        // error. An empty tree has a count of 0 and passes.
        if (startCount == 0 && topCount >= 2)
            throw new StructureException($"TopNode is not one. {BTFileName}. topId={topNode!.NodeId}, topNodeCount={topCount}");
        if (startCount >= 2)
            throw new StructureException($"StartNode is not one. {BTFileName}. startNodeId={start!.NodeId}, startNodeCount={startCount}");
        if (start != null)
            topNode = start;
    }

    private void RefuseHeraldSkillNodes()
    {
        // The tree is null if the file couldn't be loaded. The count is then taken as 0 and
        // nothing is refused.
        for (int i = 0; i < (btTree?.Count ?? 0); i++)
        {
            BT_Component node = btTree!.GetAt(i).Value;
            if (node.BT_Type == BT_NodeType.HrSkillBT)
                throw new StructureException($"Node {node.NodeId} would load this Herald's skill tree into itself. {BTFileName}");
        }
    }

    /// <summary>
    /// Throws an exception if a node is its own ancestor, because it would run without end. Starts with the nodes without parents and adds
    /// those whose parents were all found. Nodes in a circle are never found.
    /// </summary>
    private void FindCircle()
    {
        // Ids of the nodes whose ancestors are all known to be free of circles. If the order is 3,
        // 2, 1, with 2 below 1 and 3 below 2, the first pass finds 1, the second 2, the third 3,
        // and the fourth finds nothing and ends the loop.
        HashSet<int> sound = new();
        int before;
        do
        {
            before = sound.Count;
            for (int i = 0; i < btTree!.Count; i++)
            {
                BT_Component node = btTree.GetAt(i).Value;
                // TrueForAll is true for an empty array, which is how nodes without parents get in
                // during the first pass.
                if (!sound.Contains(node.NodeId) && Array.TrueForAll(node.ParentIdList, sound.Contains))
                    sound.Add(node.NodeId);
            }
        } while (sound.Count > before);

        for (int i = 0; i < btTree.Count; i++)
        {
            int nodeId = btTree.GetAt(i).Value.NodeId;
            if (!sound.Contains(nodeId))
                throw new StructureException($"Node {nodeId} is in a circle of parents or below one. {BTFileName}");
        }
    }

    /// <summary>
    /// Goes through all nodes by index, including those that the top node doesn't lead to. An empty
    /// tree is logged and otherwise ignored.
    /// </summary>
    public void Initialize(GameUser? gameUser)
    {
        if (btTree == null)
        {
            LogicMain.DebugLog_.LogError("[E] BT_ROOT. btTree is null");
            return;
        }
        for (int i = 0; i < btTree.Count; i++)
            btTree.GetAt(i).Value.Initialize(gameUser);
    }

    public void OnUpdateTick(float deltaTime, GameMain gameMain)
    {
        if (topNode == null)
            return;
        lastRunState = RunState.Running;
        updateFrame++;
        // Must come before the flag is set. The reset clears mayHaveRun, so in the other order the
        // flag would be false after this tick, and the next reset would skip nodes that have run.
        ResetRunStateForTick();
        mayHaveRun = true;
        topNode.Tick(deltaTime, gameMain);
    }

    /// <summary>
    /// Sets all nodes back to Running, so that no result of an earlier tick remains. If no node has
    /// run since the last reset, the loop is skipped, which makes repeated calls cheap.
    /// </summary>
    public void ResetRunStateForTick()
    {
        if (btTree == null || !mayHaveRun)
            return;
        mayHaveRun = false;
        for (int i = 0; i < btTree.Count; i++)
        {
            BT_Component node = btTree.GetAt(i).Value;
            node.lastStatus = RunState.Running;
            node.selfLastStatus = RunState.Running;
        }
    }

    public void OnUpdateSequenceProcess(float deltaTime, GameMain gameMain)
    {
        mayHaveRun = true;
        // Only the first update enters the top node. Without a top node the method returns before
        // counting, so updateFrame stays 0. Since OnUpdateTick raises the same counter, a tree
        // that was ticked before isn't entered here.
        if (updateFrame == 0)
        {
            if (topNode == null)
                return;
            topNode.OnEnterSequenceProcess(gameMain);
        }
        updateFrame++;
        // A node that ends is removed from the list, and the node behind it takes its index. The loop then skips that node until the next
        // update.
        for (int i = 0; i < runningNodeList.Count; i++)
            runningNodeList[i].SequenceProcess(deltaTime, gameMain);
    }

    public void ClearTree()
    {
        if (btTree != null)
        {
            // Nodes are cleared while the tree, the running list and the values still exist.
            // Listening nodes remove their event handlers in Clear; if they were only dropped, the
            // match would go on calling them.
            for (int i = 0; i < btTree.Count; i++)
                btTree.GetAt(i).Value.Clear();
            btTree.Clear();
        }
        btTree = null;
        topNode = null;
        runningNodeList.Clear();
        value_bool_Table.Clear();
        value_int_Table.Clear();
        value_vector3_Table.Clear();
        value_float_Table.Clear();
        // Empties the lists themselves, not just the table. They are the same objects that were
        // passed to the setters, so anyone who still holds one sees it become empty.
        foreach (List<SpawnArea.SpawnAreaData> list in value_DragableSpawnAreaData_Table.Values)
            list.Clear();
        foreach (List<SpawnArea.SpawnAreaData> list in value_ForbidDragableSpawnAreaData_Table.Values)
            list.Clear();
        value_DragableSpawnAreaData_Table.Clear();
        value_ForbidDragableSpawnAreaData_Table.Clear();
        debugNodeList.Clear();
    }

    /// <summary>
    /// Returns null for an unknown id and for an empty tree, so callers don't have to check the
    /// tree first.
    /// </summary>
    public BT_Component? FindBTNode(int nodeId) => btTree != null && btTree.TryGetValue(nodeId, out BT_Component? node) ? node : null;

    /// <summary>
    /// In tick mode the state lasts only until the next OnUpdateTick, which sets it to Running
    /// before the nodes run. OnUpdateSequenceProcess doesn't change it.
    /// </summary>
    public void SetLastRunState(RunState state) => lastRunState = state;

    /// <summary>
    /// Doesn't check for duplicates, unlike RegistDebugNode. A node registered twice would be
    /// processed twice in an update and would need two calls of UnRegistRunningNode.
    /// </summary>
    public void RegistRunningNode(BT_Component node) => runningNodeList.Add(node);

    public void UnRegistRunningNode(BT_Component node) => RemoveFirst(runningNodeList, node);

    /// <summary>
    /// The id shown is that of the node added last. Registering a node that is already in the list
    /// changes nothing, not even the id.
    /// </summary>
    public void RegistDebugNode(BT_Component node)
    {
        if (debugNodeList.Contains(node))
            return;
        curDebugNodeID = node.NodeId;
        debugNodeList.Add(node);
    }

    public void UnRegistDebugNode(BT_Component node)
    {
        // The id becomes 0 whenever a listed node is removed, also if others remain. A node that
        // isn't listed leaves the id as it is.
        if (RemoveFirst(debugNodeList, node))
            curDebugNodeID = 0;
    }

    /// <summary>
    /// Keeps the order of the remaining nodes and moves those behind the removed one down by one
    /// index. Returns whether the node was found.
    /// </summary>
    private static bool RemoveFirst(List<BT_Component> list, BT_Component node)
    {
        for (int i = 0; i < list.Count; i++)
        {
            if (list[i].Equals(node))
            {
                list.RemoveAt(i);
                return true;
            }
        }
        return false;
    }

    /// <summary>
    /// A missing key gives false, and 0 in the numeric getters, so a value that was never set looks
    /// the same as one set to that default.
    /// </summary>
    public bool GetValue_bool(string key) => value_bool_Table.GetValueOrDefault(key);

    public int GetValue_int(string key) => value_int_Table.GetValueOrDefault(key);

    public float GetValue_Float(string key) => value_float_Table.GetValueOrDefault(key);

    /// <summary>
    /// Tells a float that was set to 0 from one that was never set, which GetValue_Float can't do.
    /// </summary>
    public bool HasValue_Float(string key) => value_float_Table.ContainsKey(key);

    public void SetValue_bool(string key, bool value) => value_bool_Table[key] = value;

    public void SetValue_int(string key, int value) => value_int_Table[key] = value;

    public void SetValue_Float(string key, float value) => value_float_Table[key] = value;

    /// <summary>
    /// Returns the stored list itself, so changes to it affect later readers. Null if the key was
    /// never set.
    /// </summary>
    public List<SpawnArea.SpawnAreaData>? GetDragableSpawnAreaData(string key) => value_DragableSpawnAreaData_Table.GetValueOrDefault(key);

    public List<SpawnArea.SpawnAreaData>? GetForbidDragableSpawnAreaData(string key) =>
        value_ForbidDragableSpawnAreaData_Table.GetValueOrDefault(key);

    /// <summary>
    /// Stores the caller's list without copying it and replaces an earlier one under the same key.
    /// ClearTree empties it, so don't pass a list that has to outlive the tree.
    /// </summary>
    public void SetDragableSpawnAreaData(string key, List<SpawnArea.SpawnAreaData> list) => value_DragableSpawnAreaData_Table[key] = list;

    public void SetForbidDragableSpawnAreaData(string key, List<SpawnArea.SpawnAreaData> list) =>
        value_ForbidDragableSpawnAreaData_Table[key] = list;
}
