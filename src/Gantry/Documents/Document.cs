using System.Numerics;
using System.Reflection;

namespace Gantry;

/// <summary>
/// Reads layouts, templates, scenes and data assets. It builds the whole tree of objects first and sets their members afterwards, so
/// references may point to any object. Faults are reported with their position, and often with the most similar valid name. If the document
/// is valid JSON, the rest of it is loaded all the same.
/// </summary>
internal sealed class Document
{
    /// <summary>Names of the templates that are being read, to find those that refer to themselves.</summary>
    private static readonly HashSet<string> Open = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The keys that an object may have besides the names of its components.</summary>
    private static readonly string[] ObjectKeys =
    [
        "id",
        "name",
        "use",
        "tag",
        "layer",
        "active",
        "pos",
        "rot",
        "scale",
        "children",
        "change",
    ];

    /// <summary>Collects the faults while documents are being checked. null = faults are logged.</summary>
    public static List<DocumentFault>? Faults { get; set; }

    private readonly string name;
    private readonly ObjectHome home = new(null, asleep: true);
    private readonly Dictionary<string, SceneObject> ids = [];
    private readonly List<Action> members = [];
    private readonly List<Action> judgements = [];
    private readonly DocValues values;

    private Document(string name)
    {
        this.name = name;
        values = new(this);
    }

    /// <summary>Returns null when this document is already being read, because it refers to itself directly or through others.</summary>
    public static Blueprint? ReadTemplate(string name, byte[] bytes)
    {
        if (!Open.Add(name))
            return null;
        try
        {
            Document document = new(name);
            DocNode node = DocNode.Parse(bytes);
            SceneObject root = document.Build(node, null, null);
            foreach (Action set in document.members)
                set();
            foreach (Action judge in document.judgements)
                judge();
            return new Blueprint(root);
        }
        finally
        {
            Open.Remove(name);
        }
    }

    /// <summary>
    /// Reads a <see cref="DataAsset"/> of the class <paramref name="type"/> or a derived one. In the document its values stand under the
    /// name of its class. Returns null and reports a fault if there is no such entry.
    /// </summary>
    public static DataAsset? ReadData(Type type, string name, byte[] bytes)
    {
        Document document = new(name);
        DocNode node = DocNode.Parse(bytes);
        foreach ((string key, DocNode value) in node.Members)
        {
            if (ClassTable.Find(key) is not { } found || !found.IsAssignableTo(type))
                continue;
            DataAsset made = (DataAsset)Activator.CreateInstance(found)!;
            document.values.Fill(made, value, Member.AllOf(found), null);
            return made;
        }
        document.Complain(node, null, $"it holds no {type.Name}.");
        return null;
    }

    public string Place(DocNode node, SceneObject? at) => at == null ? $"{name}({node.Line})" : $"{name}({node.Line}), {at.Path}";

    public void Complain(DocNode node, SceneObject? at, string what)
    {
        if (Faults is { } faults)
            faults.Add(new(name, node.Line, at?.Path ?? "", what));
        else
            Log.Error($"{Place(node, at)}: {what}");
    }

    public static string HintAsset(string path) => Assets.Exists(path) ? "" : Nearest.Hint(path, Assets.Names);

    public void Try(DocNode node, SceneObject? at, Action set)
    {
        try
        {
            set();
        }
        catch (DocError error)
        {
            Complain(node, at, error.Message);
        }
        catch (TargetInvocationException error)
        {
            Complain(node, at, $"{error.InnerException?.GetType().Name}: {error.InnerException?.Message}");
        }
    }

    /// <summary>
    /// While documents are checked, makes sure that all members and methods which a clip uses exist. This waits until the whole tree is
    /// built.
    /// </summary>
    public void Judge(Clip clip, DocNode node, SceneObject? at)
    {
        if (Faults == null || at == null)
            return;
        judgements.Add(() =>
        {
            foreach (MemberTrack track in clip.Members)
                Try(track.Keys, at, () => MemberDrive.Check(track, at.Transform));
            foreach (ClipEvent call in clip.Events)
            {
                int arguments = call.Argument == null ? 0 : 1;
                if (at.Components.Any(own => Handlers.Find(own.GetType(), call.Method, arguments) is not null))
                    continue;
                string hint = Nearest.Hint(call.Method, MarkedMethods(at));
                Complain(node, at, $"nothing on this object has a marked method \"{call.Method}\"{hint}");
            }
        });
    }

    /// <summary>
    /// Finds the object or component that a reference names. "#id" and "#id/child/path" name an object, "#id:Class" and "#id:Class/1" a
    /// component of it. Without a class the type of the member decides which component is meant. "@path" is another template, or a
    /// component in it.
    /// </summary>
    public EngineObject Refer(DocNode node, Type type, SceneObject? at)
    {
        if (node.IsText && node.Text.StartsWith('@'))
            return Assets.Load(type, node.Text[1..], true)
                ?? throw new DocError($"there is no template \"{node.Text[1..]}\" with a {type.Name}{HintAsset(node.Text[1..])}");
        if (!node.IsText || !node.Text.StartsWith('#'))
            throw new DocError($"{node} is no reference: write \"#id\".");
        (string path, string wanted) = Cut(node.Text[1..], ':');
        SceneObject obj = Seek(path);
        if (type == typeof(SceneObject))
            return obj;
        if (type == typeof(Transform))
            return obj.Transform;
        (string className, int index) = Numbered(wanted);
        foreach (Component component in obj.Components)
            if (type.IsInstanceOfType(component) && (className == "" || component.GetType().Name == className) && index-- == 0)
                return component;
        string missing = wanted == "" ? type.Name : wanted;
        throw new DocError($"\"{obj.Path}\" has no {missing}{Nearest.Hint(className, obj.Components.Select(own => own.GetType().Name))}");
    }

    /// <summary>
    /// Reads the handlers of an event. They are written as "OnOk", a method of this object or of one above it, or as a list [["#id.OnOk",
    /// arguments …], …].
    /// </summary>
    public HandlerList Bind(DocNode node, SceneObject at)
    {
        HandlerList handlers = new();
        if (node.IsText)
        {
            for (Transform? above = at.Transform; above is not null; above = above.Parent)
            {
                if (!TryBind(handlers, above.Obj.Components, node.Text, [], at))
                    continue;
                return handlers;
            }
            throw new DocError($"nothing at or above this object has a marked method \"{node.Text}\".");
        }
        if (!node.IsList)
            throw new DocError($"{node} is neither a method nor a list of [\"#id.Method\", arguments …].");
        foreach (DocNode entry in node.Items)
            Try(entry, at, () => BindOne(handlers, entry, at));
        return handlers;
    }

    private void BindOne(HandlerList handlers, DocNode entry, SceneObject at)
    {
        if (!entry.IsList || entry.Items.Count == 0 || !entry.Items[0].IsText || !entry.Items[0].Text.StartsWith('#'))
            throw new DocError("a handler is [\"#id.Method\", arguments …].");
        (string target, string method) = Cut(entry.Items[0].Text[1..], '.');
        (string path, string wanted) = Cut(target, ':');
        SceneObject obj = Seek(path);
        (string className, int index) = Numbered(wanted);
        IEnumerable<Component> candidates = obj.Components;
        if (className != "")
            candidates = candidates.Where(own => own.GetType().Name == className).Skip(index).Take(1);
        if (!TryBind(handlers, candidates, method, entry.Items[1..], at))
            throw new DocError(
                $"\"{obj.Path}\" has no marked method \"{method}\" for {entry.Items.Count - 1} arguments"
                    + Nearest.Hint(method, MarkedMethods(obj))
            );
    }

    /// <summary>Names of all methods on that object that documents may call.</summary>
    private static IEnumerable<string> MarkedMethods(SceneObject obj) =>
        obj.Components.SelectMany(own => Handlers.Of(own.GetType())).Select(own => own.Name);

    private bool TryBind(HandlerList handlers, IEnumerable<Component> targets, string method, List<DocNode> given, SceneObject at)
    {
        foreach (Component target in targets)
        {
            if (Handlers.Find(target.GetType(), method, given.Count) is not { } found)
                continue;
            ParameterInfo[] parameters = found.GetParameters();
            object?[] arguments = new object?[parameters.Length];
            for (int i = 0; i < arguments.Length; i++)
                arguments[i] = i < given.Count ? Argument(given[i], parameters[i].ParameterType, at) : parameters[i].DefaultValue;
            handlers.Bind(target, found, arguments);
            return true;
        }
        return false;
    }

    private object? Argument(DocNode node, Type type, SceneObject at)
    {
        if (node.IsText && node.Text == "$sender")
            return HandlerList.Sender;
        return values.Read(node, Shape.Of(type) ?? throw new DocError($"a document can't give a {type.Name}."), at);
    }

    private SceneObject Build(DocNode node, SceneObject? parent, string? child)
    {
        if (!node.IsObject)
        {
            Complain(node, parent, "an object is written in braces.");
            return new("", home);
        }
        SceneObject obj = Used(node, parent) ?? new(child ?? "", home);
        string? id = node["id"] is { IsText: true } given ? given.Text : null;
        if (node["name"] is { IsText: true } named)
            obj.Name = named.Text;
        else if (id is not null || obj.Name == "")
            obj.Name = id ?? "object";
        if (id is not null && !ids.TryAdd(id, obj))
            Complain(node, parent, $"the id \"{id}\" stands twice.");
        if (parent is not null)
        {
            Inherit(obj, parent.Layer);
            obj.Transform.Hang(parent.Transform);
        }
        // The layer is set first, wherever it is written, because children without a layer take that of their parent.
        if (node["layer"] is { } layer)
            Apply(obj, "layer", layer);
        foreach ((string key, DocNode value) in node.Members)
            if (key is not ("id" or "name" or "use" or "layer"))
                Apply(obj, key, value);
        return obj;
    }

    private SceneObject? Used(DocNode node, SceneObject? parent)
    {
        if (node["use"] is not { } use)
            return null;
        if (!use.IsText || !use.Text.StartsWith('@'))
            Complain(use, parent, $"{use} is no document: write \"@path\".");
        else if (Assets.Load(typeof(Blueprint), use.Text[1..], true) is Blueprint template)
            return Copying.Copy(template.Root, home);
        else
            Complain(use, parent, $"there is no document \"{use.Text[1..]}\", or it leads back to this one{HintAsset(use.Text[1..])}");
        return null;
    }

    private void Apply(SceneObject obj, string key, DocNode value)
    {
        Transform place = obj.Transform;
        switch (key)
        {
            case "tag":
                Try(value, obj, () => obj.Tag = (string)DocValues.Plain(value, typeof(string)));
                break;
            case "layer":
                Try(value, obj, () => SetLayer(obj, value));
                break;
            case "active":
                Try(value, obj, () => obj.PresetActive((bool)DocValues.Plain(value, typeof(bool))));
                break;
            case "pos":
                Try(value, obj, () => place.LocalPosition = DocValues.Numbers(value, default, 3).AsVector3());
                break;
            case "rot":
                Try(
                    value,
                    obj,
                    () =>
                        place.LocalEuler = value.IsNumber
                            ? new(0, 0, DocValues.Number(value))
                            : DocValues.Numbers(value, default, 3).AsVector3()
                );
                break;
            case "scale":
                Try(
                    value,
                    obj,
                    () =>
                        place.LocalScale = value.IsNumber ? new(DocValues.Number(value)) : DocValues.Numbers(value, Vec4.One, 3).AsVector3()
                );
                break;
            case "children":
                foreach (DocNode child in value.Items)
                    Build(child, obj, null);
                break;
            case "change":
                foreach ((string at, DocNode changed) in value.Members)
                    Change(obj, at, changed);
                break;
            default:
                Join(obj, key, value);
                break;
        }
    }

    /// <summary>
    /// Carries out one entry of "change", which changes an object that was inserted by "use", or an object below it. <paramref name="at"/>
    /// is written as "child/path:pos" or "child/path:Class.member". Without a path it means the inserted object itself.
    /// </summary>
    private void Change(SceneObject obj, string at, DocNode value)
    {
        (string path, string what) = at.Contains(':') ? Cut(at, ':') : ("", at);
        Transform? target = path == "" ? obj.Transform : obj.Transform.Find(path);
        if (target == null)
        {
            Complain(value, obj, $"nothing stands at \"{path}\" below it{Nearest.Hint(path, PathsBelow(obj.Transform, ""))}");
            return;
        }
        (string key, string member) = Cut(what, '.');
        if (member == "")
        {
            Apply(target.Obj, key, value);
            return;
        }
        DocNode only = new(System.Text.Json.JsonTokenType.StartObject, value.Line);
        only.Members.Add((member, value));
        Join(target.Obj, key, only);
    }

    private void Join(SceneObject obj, string key, DocNode value)
    {
        (string className, int index) = Numbered(key);
        if (ClassTable.Find(className) is not { } type || !type.IsSubclassOf(typeof(Component)))
        {
            Complain(value, obj, $"there is no component \"{className}\"{Nearest.Hint(className, [.. ClassTable.Names, .. ObjectKeys])}");
            return;
        }
        Component? component = null;
        foreach (Component own in obj.Components)
            if (type.IsInstanceOfType(own) && index-- == 0)
                component = own;
        if (component == null)
        {
            component = ClassInfo.Make(type);
            obj.Hold(component);
        }
        members.Add(() => values.Fill(component, value, component.Members, obj));
    }

    private SceneObject Seek(string path)
    {
        (string id, string below) = Cut(path, '/');
        if (!ids.TryGetValue(id, out SceneObject? obj))
            throw new DocError($"there is no id \"{id}\"{Nearest.Hint(id, ids.Keys)}");
        if (below == "")
            return obj;
        return obj.Transform.Find(below)?.Obj ?? throw new DocError($"nothing stands at \"{below}\" below \"{id}\".");
    }

    private static IEnumerable<string> PathsBelow(Transform at, string path)
    {
        for (int i = 0; i < at.Count; i++)
        {
            string own = path + at[i].Obj.Name;
            yield return own;
            foreach (string further in PathsBelow(at[i], own + "/"))
                yield return further;
        }
    }

    private static void SetLayer(SceneObject obj, DocNode value)
    {
        int layer = value.IsText ? Layers.Find(value.Text) : (int)DocValues.Plain(value, typeof(int));
        if (layer is < 0 or > 31)
            throw new DocError($"there is no layer {value}.");
        obj.Layer = layer;
    }

    /// <summary>
    /// Gives the parent's layer to an object that has none yet, and likewise to its children. At this time only an object that was inserted
    /// by "use" has children.
    /// </summary>
    private static void Inherit(SceneObject obj, int layer)
    {
        if (obj.Layer != 0)
            return;
        obj.Layer = layer;
        for (int i = 0; i < obj.Transform.Count; i++)
            Inherit(obj.Transform[i].Obj, layer);
    }

    private static (string Before, string After) Cut(string text, char mark)
    {
        int place = text.IndexOf(mark);
        return place < 0 ? (text, "") : (text[..place], text[(place + 1)..]);
    }

    /// <summary>Splits "Class/1" into the class and the index 1, which means the second component of that class.</summary>
    private static (string Class, int Index) Numbered(string text)
    {
        (string className, string number) = Cut(text, '/');
        return (className, int.TryParse(number, out int index) ? index : 0);
    }
}
