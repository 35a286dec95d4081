using System.Globalization;
using System.Reflection;
using Gantry;
using K.Logic.BT;
using RuneClash.Tutorial;

namespace RuneClash.ContentTool.Checks;

/// <summary>Checks the nodes of behaviour trees and lessons, and the links between them.</summary>
internal sealed class TreeCheck(ContentCheck check)
{
    private static readonly Dictionary<string, FieldInfo> Lists = typeof(BT_JsonData).GetFields().ToDictionary(field => field.Name);

    private sealed record Node(int Line, int[] Parents);

    public void Run()
    {
        foreach (string file in check.FilesOf("trees", "*.json").Concat(check.FilesOf("lessons", "*.json")))
        {
            if (check.ReadDocument(file) is { } root)
                Check(file, root);
        }
        string[] named =
        [
            .. check
                .FilesBelow("layouts")
                .SelectMany(file => All(check.ReadDocument(file), "objReferences"))
                .SelectMany(static parts => All(parts, "name"))
                .Select(static name => name.Text),
            .. check
                .FilesOf("levels", "*.json")
                .SelectMany(file => All(check.ReadDocument(file), "uniqueName"))
                .Select(static name => name.Text)
                .Distinct(),
            .. check.Tables["card"].Rows.Select(static card => BattleObjects.Card + card.Id),
            // the first card of the hand, whichever it is
            BattleObjects.Card + 0,
            ShopObjects.Gift,
        ];
        foreach (string file in check.FilesOf("lessons", "*.json"))
            CheckNames(file, check.ReadDocument(file), named);
    }

    /// <summary>
    /// Checks the names of objects in a lesson. If an object doesn't exist, the lesson can't point at it, or waits for it forever.
    /// </summary>
    /// <param name="named">Names that layouts, levels and the game define. The lesson itself defines more.</param>
    private void CheckNames(string file, DocNode? lesson, string[] named)
    {
        string[] known =
        [
            .. named,
            .. All(lesson?["findOutGamebejct"], "name").Concat(All(lesson?["action"], "stringParam1")).Select(static name => name.Text),
        ];
        foreach (string member in (string[])["objectName", "objectName2", "toObjectName", "nameList"])
        foreach (DocNode name in All(lesson, member).SelectMany(static value => value.IsList ? value.Items : [value]))
            if (name.Text != "" && !known.Contains(name.Text))
                check.Add(file, name.Line, member, name.Text, "there is no such object" + Nearest.Hint(name.Text, known));
    }

    /// <summary>All values of members with this name, at any depth.</summary>
    private static IEnumerable<DocNode> All(DocNode? node, string member) =>
        node == null
            ? []
            : node
                .Members.Where(own => own.Key == member)
                .Select(static own => own.Value)
                .Concat(node.Members.Select(static own => own.Value).Concat(node.Items).SelectMany(below => All(below, member)));

    private void Check(string file, DocNode root)
    {
        Dictionary<int, Node> nodes = [];
        foreach ((string name, DocNode list) in root.Members)
        {
            FieldInfo? field = Lists.GetValueOrDefault(name);
            if (field == null)
                check.Add(file, list.Line, "", name, "there is no such kind of node" + Nearest.Hint(name, Lists.Keys));
            Dictionary<string, FieldInfo>? members = field
                ?.FieldType.GetGenericArguments()[0]
                .GetFields()
                .ToDictionary(member => member.Name);
            foreach (DocNode text in list.Items)
                CheckNode(file, name, text, members, nodes);
        }
        CheckLinks(file, nodes);
        CheckTextsAndValues(file, root);
    }

    /// <summary>
    /// Checks that texts and layouts named in the file exist, and that a <c>setvalue</c> node sets each value that a <c>checkvalue</c> node
    /// compares.
    /// </summary>
    private void CheckTextsAndValues(string file, DocNode root)
    {
        foreach (DocNode node in root.Members.SelectMany(static list => list.Value.Items))
        foreach (string member in (string[])["text", "stringKey", "guideStr"])
            if (node[member] is { Text: not "" } key && !check.Texts.All.ContainsKey(key.Text))
                check.Add(file, key.Line, member, key.Text, "has no text in strings/en" + Nearest.Hint(key.Text, check.Texts.All.Keys));
        string[] set = [.. (root["setvalue"]?.Items ?? []).Select(static node => node["value_key"]?.Text ?? "")];
        foreach (DocNode node in root["checkvalue"]?.Items ?? [])
            if (node["value_key"] is { } key && !set.Contains(key.Text))
                check.Add(file, key.Line, "value_key", key.Text, "no setvalue sets it" + Nearest.Hint(key.Text, set));
        foreach (DocNode node in root["visible"]?.Items ?? [])
            if (node["prefabPath"] is { Text: not "" } layout && !check.Has($"layouts/{layout.Text}.json"))
                check.Add(file, layout.Line, "prefabPath", layout.Text, "there is no such layout");
        CheckPositions(file, root, set);
    }

    /// <summary>
    /// Checks the names under which a lesson saves coordinates and reads them again. A coordinate that was never saved counts as 0, the
    /// middle of the board.
    /// </summary>
    private void CheckPositions(string file, DocNode root, string[] set)
    {
        DocNode[] actions = [.. root["action"]?.Items ?? []];
        IEnumerable<DocNode> Of(BT_ActionTypes[] kinds, params string[] members) =>
            actions
                .Where(node => kinds.Contains((BT_ActionTypes)MemberCheck.Int(node["action"])))
                .SelectMany(node => members.Select(member => node[member]))
                .OfType<DocNode>();
        DocNode[] saved =
        [
            .. Of([BT_ActionTypes.SaveCardUsePos, BT_ActionTypes.SaveUnitDiePos], "stringParam1", "stringParam2"),
            .. Of([BT_ActionTypes.SaveUnitNowPos], "stringParam2", "stringParam3"),
        ];
        DocNode[] asked =
        [
            .. Of([BT_ActionTypes.UseCardByMe, BT_ActionTypes.UseCardByEnemy], "stringParam2", "stringParam3"),
            .. Of([BT_ActionTypes.UseCardByMe_New, BT_ActionTypes.UseCardByEnemy_New], "stringParam2"),
            .. All(root["position"], "floatStringX"),
            .. All(root["position"], "floatStringZ"),
            .. All(root["changeValue"], "value_Name"),
        ];
        string[] known = [.. set, .. saved.Select(static name => name.Text)];
        // an action without names for its coordinates saves them under default names, which begin with save_
        foreach (DocNode name in asked)
            if (name.Text != "" && !known.Contains(name.Text) && !name.Text.StartsWith("save_", StringComparison.Ordinal))
                check.Add(file, name.Line, "", name.Text, "nothing sets this value" + Nearest.Hint(name.Text, known));
        // `UseCardByMe_New` and `UseCardByEnemy_New` use `stringParam1` as the name of the new unit. If a value with the same name was
        // saved, they also take the unit's x from it. So the name counts as a use of that value, but the value need not exist.
        string[] used =
        [
            .. asked
                .Concat(Of([BT_ActionTypes.UseCardByMe_New, BT_ActionTypes.UseCardByEnemy_New], "stringParam1"))
                .Select(static name => name.Text),
        ];
        foreach (DocNode name in saved)
            if (name.Text != "" && !used.Contains(name.Text))
                check.Add(file, name.Line, "", name.Text, "nothing uses this value" + Nearest.Hint(name.Text, used));
    }

    /// <param name="members">null if the type of the node is unknown. The node can still be a parent of others.</param>
    private void CheckNode(string file, string list, DocNode text, Dictionary<string, FieldInfo>? members, Dictionary<int, Node> nodes)
    {
        if (!int.TryParse(text["nodeId"]?.Text, CultureInfo.InvariantCulture, out int id))
        {
            check.Add(file, text.Line, list, text["nodeId"]?.Text ?? "", "each node needs a nodeId, a whole number");
            return;
        }
        if (members != null)
            CheckMembers(file, list, $"node {id}", text, members);
        int[] parents =
            text["parentIds"]
                ?.Items.Select(parent => int.TryParse(parent.Text, CultureInfo.InvariantCulture, out int above) ? above : 0)
                .ToArray()
            ?? [];
        if (!nodes.TryAdd(id, new Node(text.Line, parents)))
            check.Add(file, text.Line, "nodeId", $"{id}", $"is already in line {nodes[id].Line}");
    }

    private void CheckMembers(string file, string list, string place, DocNode text, Dictionary<string, FieldInfo> members)
    {
        MemberCheck.Run(check, file, list, place, text, members);
        if (
            list == "triggerUI"
            && text["type"] is { IsNumber: true } trigger
            && IsNeverReported((BT_TriggerUITypes)MemberCheck.Int(trigger))
        )
            check.Add(file, trigger.Line, $"{place}, type", trigger.Text, "the game never reports this, so the lesson would wait forever");
        if (list == "actionUI" && text["action"] is { IsNumber: true } action && IsNeverDone((BT_ActionUITypes)MemberCheck.Int(action)))
            check.Add(file, action.Line, $"{place}, action", action.Text, "lessons can't do this");
        if (list == "data" && text["nodeType"] is { IsNumber: true } kind && !IsBareKind((BT_NodeType)MemberCheck.Int(kind)))
            check.Add(file, kind.Line, $"{place}, nodeType", kind.Text, "nodes of this type belong in a list of their own");
        if (
            list == "data"
            && text["nodeType"] is { } inner
            && MemberCheck.Int(inner) == (int)BT_NodeType.HrSkillBT
            && file.EndsWith("_hrs.json", StringComparison.Ordinal)
        )
            check.Add(file, inner.Line, $"{place}, nodeType", inner.Text, "a Herald's skill tree can't contain itself");
    }

    private static bool IsNeverReported(BT_TriggerUITypes what) => what is BT_TriggerUITypes.Packet_CardCraft || !Enum.IsDefined(what);

    /// <summary>Whether this action has no effect in lessons and card previews.</summary>
    private static bool IsNeverDone(BT_ActionUITypes action) =>
        action is BT_ActionUITypes.None or BT_ActionUITypes.Btn_CardBook_AtDeckUI || !Enum.IsDefined(action);

    /// <summary>Whether nodes of this type belong in the list <c>data</c>.</summary>
    private static bool IsBareKind(BT_NodeType kind) =>
        kind
            is BT_NodeType.Selector
                or BT_NodeType.Sequence
                or BT_NodeType.SuccessRoot
                or BT_NodeType.Start
                or BT_NodeType.HrSkillUsable
                or BT_NodeType.HrSkillBT
                or BT_NodeType.HrSkillUse;

    private void CheckLinks(string file, Dictionary<int, Node> nodes)
    {
        if (nodes.Count == 0)
            check.Add(file, 0, "", "", "the tree has no nodes");
        else if (nodes.Values.All(node => node.Parents.Length > 0))
            check.Add(file, 0, "", "", "the tree has no root: one node must have empty parentIds");
        else if (nodes.Where(node => node.Value.Parents.Length == 0).Skip(1).FirstOrDefault() is { Value: { } second } other)
            check.Add(file, second.Line, $"node {other.Key}, parentIds", "", "a tree has only one root, and this is the second");
        foreach ((int id, Node node) in nodes)
        {
            foreach (int parent in node.Parents.Where(parent => !nodes.ContainsKey(parent)))
                check.Add(
                    file,
                    node.Line,
                    $"node {id}, parentIds",
                    $"{parent}",
                    "no node has this id" + Names.Nearest(parent, nodes.Keys.Where(other => other != id))
                );
            if (IsBelowItself(id, id, nodes, []))
                check.Add(file, node.Line, "node", $"{id}", "is its own ancestor");
        }
    }

    private static bool IsBelowItself(int id, int at, Dictionary<int, Node> nodes, HashSet<int> seen)
    {
        foreach (int parent in nodes.GetValueOrDefault(at)?.Parents ?? [])
        {
            if (parent == id || (seen.Add(parent) && IsBelowItself(id, parent, nodes, seen)))
                return true;
        }
        return false;
    }
}
