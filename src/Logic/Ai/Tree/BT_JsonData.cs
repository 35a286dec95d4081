/*
 * Turns the records of a tree file into behaviour tree nodes, keyed by node id. The JSON reader
 * fills the lists, then CreateBehaviorTreeNode goes through them in a fixed order and lets each
 * record create its own node. BT_Root calls it while building a tree and links the nodes to their
 * parents afterwards, so nothing here checks parents. A repeated id stops the build, except that a
 * repeated dialogue is only logged and left out.
 */
using System;
using System.Collections.Generic;

namespace K.Logic.BT;

/// <summary>
/// The content of a tree file. Most types of nodes have a list of their own, all others share <see cref="data"/>. The children of a node
/// run in the order of these lists, and within a list in the order of the file. Another order could change what existing trees do.
/// </summary>
public sealed class BT_JsonData
{
    /// <summary>
    /// The lists start empty, so a tree file needs only those for the types of nodes it uses. The
    /// reader matches them by name, so a renamed field, even one with odd spelling, would no longer
    /// receive its records from existing files.
    /// </summary>
    public List<BT_ExportConditionData> condition = new();
    public List<BT_ExportActionData> action = new();
    public List<BT_ExportCardTargetData> cardtarget = new();
    public List<BT_ExportWaitData> wait = new();
    public List<BT_ExportProbabilityData> probability = new();
    public List<BT_ExportOneOfChildrenData> oneofchildren = new();
    public List<BT_ExportParallel> parallel = new();
    public List<BT_ExportFieldCheckData> fieldcheck = new();
    public List<BT_ExportGetRecommandedCardData> getRecommandedCard = new();
    public List<BT_ExportUnitConditionData> unitCondition = new();
    public List<BT_ExportHrSkillFindTargetData> hrSkillFindTarget = new();
    public List<BT_ExportAudioData> audio = new();
    public List<BT_ExportDialogueData> dialogue = new();
    public List<BT_ExportTriggerData> trigger = new();
    public List<BT_ExportVisibleData> visible = new();
    public List<BT_ExportFxData> fx = new();
    public List<BT_ExportSpeechBubbleData> speechBubble = new();
    public List<BT_ExportActiveUnitData> activeUnit = new();
    public List<BT_ExportSetValueData> setvalue = new();
    public List<BT_ExportCheckValueData> checkvalue = new();
    public List<BT_ExportCheckUnitCountData> checkUnitCount = new();
    public List<BT_ExportTutorialFinishData> tutorialfinish = new();
    public List<BT_ExportForceFinishData> forceFinish = new();
    public List<BT_ExportGoalClearData> goalClear = new();
    public List<BT_ExportTriggerSceneData> triggerScene = new();
    public List<BT_ExportTriggerUIData> triggerUI = new();
    public List<BT_ExportCheckUIData> checkUI = new();
    public List<BT_ExportPostEffectData> posteffect = new();
    public List<BT_ExportHighlightData> highlight = new();
    public List<BT_ExportFingerData> finger = new();
    public List<BT_ExportTutorialTextData> tutorialText = new();
    public List<BT_ExportActionUIData> actionUI = new();
    public List<BT_ExportToastData> toast = new();
    public List<BT_ExportOnlyInputData> onlyInput = new();
    public List<BT_ExportChagneValueData> changeValue = new();
    public List<BT_ExportChagneValueTypeData> changeValueType = new();
    public List<BT_ExportAbilityData> abilityData = new();
    public List<BT_ExportDialogueEndData> dialogueEnd = new();
    public List<BT_ExportDummyDeckUIData> dummyDeckUIData = new();
    public List<BT_ExportFindOutGameObjectData> findOutGamebejct = new();
    public List<BT_ExportCheckDataData> checkData = new();
    public List<BT_ExportPositionData> position = new();
    public List<BT_ExportTutorialScriptData> tutorialScript = new();
    public List<BT_ExportTutorialHRInfoData> tutorialHRInfo = new();
    /// <summary>
    /// Added after all other lists, so among the children of one parent the nodes from here come
    /// last.
    /// </summary>
    public List<BT_ExportData> data = new();

    /// <summary>
    /// The order of insertion matters as much as the ids: BT_Root walks the result by index and
    /// adds each node to its parents in that order. If node 1 has the children 3 in wait and 7 in
    /// action, then 7 runs before 3, because action is added first. A new list must therefore get
    /// its place here with care, and without a call here its records are never turned into nodes.
    /// </summary>
    public OrderedDictionary<int, BT_Component> CreateBehaviorTreeNode()
    {
        OrderedDictionary<int, BT_Component> nodes = new();
        Add(nodes, condition);
        Add(nodes, action);
        Add(nodes, cardtarget);
        Add(nodes, wait);
        Add(nodes, probability);
        Add(nodes, oneofchildren);
        Add(nodes, parallel);
        Add(nodes, fieldcheck);
        Add(nodes, getRecommandedCard);
        Add(nodes, unitCondition);
        Add(nodes, hrSkillFindTarget);
        Add(nodes, audio);
        // Dialogues have their own method because a repeated id is tolerated for them. This covers
        // only the dialogue being added: if a later list, such as trigger, repeats the id of a
        // dialogue, Add still throws.
        AddDialogues(nodes);
        Add(nodes, trigger);
        Add(nodes, visible);
        Add(nodes, fx);
        Add(nodes, speechBubble);
        Add(nodes, activeUnit);
        Add(nodes, setvalue);
        Add(nodes, checkvalue);
        Add(nodes, checkUnitCount);
        Add(nodes, tutorialfinish);
        Add(nodes, forceFinish);
        Add(nodes, goalClear);
        Add(nodes, triggerScene);
        Add(nodes, triggerUI);
        Add(nodes, checkUI);
        Add(nodes, posteffect);
        Add(nodes, highlight);
        Add(nodes, finger);
        Add(nodes, tutorialText);
        Add(nodes, actionUI);
        Add(nodes, toast);
        Add(nodes, onlyInput);
        Add(nodes, changeValue);
        Add(nodes, changeValueType);
        Add(nodes, abilityData);
        Add(nodes, dialogueEnd);
        Add(nodes, dummyDeckUIData);
        Add(nodes, findOutGamebejct);
        Add(nodes, checkData);
        Add(nodes, position);
        Add(nodes, tutorialScript);
        Add(nodes, tutorialHRInfo);
        Add(nodes, data);
        return nodes;
    }

    /// <summary>
    /// Generic because a list of a derived record type can't be passed as a List of BT_ExportData.
    /// The constraint gives access to nodeId and CreateBT.
    /// </summary>
    private static void Add<T>(OrderedDictionary<int, BT_Component> nodes, List<T> records)
        where T : BT_ExportData
    {
        foreach (T record in records)
        {
            // The exception must stay an ArgumentException or a type derived from it.
            // BT_Root.Build catches that type and adds the file name, and the whole tree then
            // counts as invalid.
            if (!nodes.TryAdd(record.nodeId, record.CreateBT()))
                throw new ArgumentException($"Node id {record.nodeId} is used twice.");
        }
    }

    private void AddDialogues(OrderedDictionary<int, BT_Component> nodes)
    {
        foreach (BT_ExportDialogueData record in dialogue)
        {
            // The node that was added first keeps the id, whether it is a dialogue or came from an
            // earlier list. If action and dialogue both use id 5, the action stays, and children
            // that name 5 as their parent are attached to the action.
            if (!nodes.TryAdd(record.nodeId, record.CreateBT()))
                LogicMain.DebugLog_.LogErrorFormat("{0} is Already Add Key", record.nodeId);
        }
    }
}
