using System;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using System.Text.Json;
using K.Logic.BT;

namespace RuneClash.ContentTool.Checks;

/// <summary>Behaviour trees: their kinds of nodes, members, and how the nodes hang together.</summary>
internal sealed class TreeCheck(ContentCheck check)
{
    private static readonly Dictionary<string, FieldInfo> Lists = typeof(BT_JsonData).GetFields().ToDictionary(field => field.Name);

    public void Run()
    {
        foreach (string file in check.FilesOf("trees", "*.json"))
        {
            try
            {
                Check(file, JsonDocument.Parse(check.ReadOrNull(file)!, new JsonDocumentOptions { AllowTrailingCommas = true }).RootElement);
            }
            catch (JsonException e)
            {
                check.Add(file, $"line {e.LineNumber + 1}", "", "is no JSON: " + e.Message);
            }
            catch (Exception e) when (e is InvalidOperationException or FormatException)
            {
                check.Add(file, "file", "", e.Message);
            }
        }
    }

    private void Check(string file, JsonElement root)
    {
        Dictionary<int, int[]> parents = [];
        foreach (JsonProperty list in root.EnumerateObject())
        {
            if (!Lists.TryGetValue(list.Name, out FieldInfo? field))
            {
                check.Add(file, "file", list.Name, "no such kind of node" + Names.DidYouMean(list.Name, Lists.Keys));
                continue;
            }
            string[] members = field.FieldType.GetGenericArguments()[0].GetFields().Select(member => member.Name).ToArray();
            foreach (JsonElement node in list.Value.EnumerateArray())
            {
                int id = node.TryGetProperty("nodeId", out JsonElement value) ? value.GetInt32() : 0;
                string place = $"node {id}";
                foreach (JsonProperty member in node.EnumerateObject().Where(member => !members.Contains(member.Name)))
                    check.Add(file, place, member.Name, $"no such member of {list.Name}" + Names.DidYouMean(member.Name, members));
                if (list.Name == "data" && node.TryGetProperty("nodeType", out JsonElement kind) && !IsBareKind((BT_NodeType)kind.GetInt32()))
                    check.Add(file, place, kind.ToString(), "this kind of node has a list of its own");
                int[] above = node.TryGetProperty("parentIds", out JsonElement ids) ? ids.EnumerateArray().Select(parent => parent.GetInt32()).ToArray() : [];
                if (!parents.TryAdd(id, above))
                    check.Add(file, place, id.ToString(System.Globalization.CultureInfo.InvariantCulture), "this node id stands twice");
            }
        }
        CheckLinks(file, parents);
    }

    private static bool IsBareKind(BT_NodeType kind) => kind is BT_NodeType.Selector or BT_NodeType.Sequence or BT_NodeType.SuccessRoot or BT_NodeType.Start
        or BT_NodeType.HrSkillUsable or BT_NodeType.HrSkillBT or BT_NodeType.HrSkillUse;

    private void CheckLinks(string file, Dictionary<int, int[]> parents)
    {
        if (parents.Count == 0)
            check.Add(file, "file", "", "the tree has no nodes");
        else if (!parents.Values.Any(above => above.Length == 0))
            check.Add(file, "file", "", "no node stands at the top: the tree runs in a circle");
        foreach ((int id, int[] above) in parents)
        {
            foreach (int parent in above.Where(parent => !parents.ContainsKey(parent)))
                check.Add(file, $"node {id}", $"{parent}", "no such parent" + Names.Nearest(parent, parents.Keys));
            if (IsBelowItself(id, id, parents, []))
                check.Add(file, $"node {id}", $"{id}", "stands below itself");
        }
    }

    private static bool IsBelowItself(int id, int at, Dictionary<int, int[]> parents, HashSet<int> seen)
    {
        foreach (int parent in parents.GetValueOrDefault(at, []))
        {
            if (parent == id || (seen.Add(parent) && IsBelowItself(id, parent, parents, seen)))
                return true;
        }
        return false;
    }
}
