using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Reflection;
using System.Text.Json;
using Gantry;
using K.Logic.BT;

namespace RuneClash.ContentTool.Checks;

/// <summary>Behaviour trees: their kinds of nodes, members, and how the nodes hang together.</summary>
internal sealed class TreeCheck(ContentCheck check)
{
    private static readonly Dictionary<string, FieldInfo> Lists = typeof(BT_JsonData).GetFields().ToDictionary(field => field.Name);

    private sealed record Node(int Line, int[] Parents);

    public void Run()
    {
        foreach (string file in check.FilesOf("trees", "*.json"))
        {
            if (check.ReadDocument(file) is { } root)
                Check(file, root);
        }
    }

    private void Check(string file, DocNode root)
    {
        Dictionary<int, Node> nodes = [];
        foreach ((string name, DocNode list) in root.Members)
        {
            FieldInfo? field = Lists.GetValueOrDefault(name);
            if (field == null)
                check.Add(file, list.Line, "", name, "there is no such kind of node" + Names.DidYouMean(name, Lists.Keys));
            Dictionary<string, FieldInfo>? members = field?.FieldType.GetGenericArguments()[0].GetFields().ToDictionary(member => member.Name);
            foreach (DocNode text in list.Items)
                CheckNode(file, name, text, members, nodes);
        }
        CheckLinks(file, nodes);
    }

    /// <param name="members">None when the list itself is unknown: then its nodes only count as parents.</param>
    private void CheckNode(string file, string list, DocNode text, Dictionary<string, FieldInfo>? members, Dictionary<int, Node> nodes)
    {
        if (!int.TryParse(text["nodeId"]?.Text, CultureInfo.InvariantCulture, out int id))
        {
            check.Add(file, text.Line, list, text["nodeId"]?.Text ?? "", "each node needs a nodeId, a whole number");
            return;
        }
        if (members != null)
            CheckMembers(file, list, $"node {id}", text, members);
        int[] parents = text["parentIds"]?.Items.Select(parent => int.TryParse(parent.Text, CultureInfo.InvariantCulture, out int above) ? above : 0).ToArray() ?? [];
        if (!nodes.TryAdd(id, new Node(text.Line, parents)))
            check.Add(file, text.Line, "nodeId", $"{id}", $"stands already in line {nodes[id].Line}");
    }

    private void CheckMembers(string file, string list, string place, DocNode text, Dictionary<string, FieldInfo> members)
    {
        foreach ((string name, DocNode value) in text.Members)
        {
            if (!members.TryGetValue(name, out FieldInfo? member))
                check.Add(file, value.Line, place, name, $"{list} has no such member" + Names.DidYouMean(name, members.Keys));
            else if (FaultOf(value, member.FieldType) is { } fault)
                check.Add(file, value.Line, $"{place}, {name}", value.ToString(), fault);
            else if (list == "data" && name == "nodeType" && !IsBareKind((BT_NodeType)int.Parse(value.Text, CultureInfo.InvariantCulture)))
                check.Add(file, value.Line, $"{place}, {name}", value.Text, "nodes of this kind stand in a list of their own");
        }
    }

    /// <summary>The game passes over a value of the wrong sort and would play with 0 instead.</summary>
    private static string? FaultOf(DocNode value, Type type)
    {
        if (type == typeof(string))
            return value.IsText ? null : "must be a text in quotes";
        if (type == typeof(bool))
            return value.Type is JsonTokenType.True or JsonTokenType.False ? null : "must be true or false";
        if (type.IsPrimitive || type.IsEnum)
            return value.IsNumber ? CellRule.FaultOf(value.Text, type) : "must be a number without quotes";
        return type.IsArray && !value.IsList ? "must be a list, such as [1]" : null;
    }

    private static bool IsBareKind(BT_NodeType kind) => kind is BT_NodeType.Selector or BT_NodeType.Sequence or BT_NodeType.SuccessRoot or BT_NodeType.Start
        or BT_NodeType.HrSkillUsable or BT_NodeType.HrSkillBT or BT_NodeType.HrSkillUse;

    private void CheckLinks(string file, Dictionary<int, Node> nodes)
    {
        if (nodes.Count == 0)
            check.Add(file, 0, "", "", "the tree has no nodes");
        else if (nodes.Values.All(node => node.Parents.Length > 0))
            check.Add(file, 0, "", "", "no node stands at the top: one needs empty parentIds");
        foreach ((int id, Node node) in nodes)
        {
            foreach (int parent in node.Parents.Where(parent => !nodes.ContainsKey(parent)))
                check.Add(file, node.Line, $"node {id}, parentIds", $"{parent}", "no node has this id" + Names.Nearest(parent, nodes.Keys.Where(other => other != id)));
            if (IsBelowItself(id, id, nodes, []))
                check.Add(file, node.Line, "node", $"{id}", "stands below itself");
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
