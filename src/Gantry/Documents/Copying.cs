using System.Collections;

namespace Gantry;

/// <summary>
/// Copies a tree of objects with the current values of all members that layouts and other documents can set (see <see cref="Member"/>).
/// References to objects in the tree point to the copies, other references stay as they are. Event handlers that don't belong to an engine
/// object, such as closures, are left out. All other fields start as the constructor leaves them.
/// </summary>
internal static class Copying
{
    /// <summary>Returns a copy that isn't part of the game's tree yet. None of its components' <c>Hook…</c> methods has run.</summary>
    public static SceneObject Copy(SceneObject source, ObjectHome home)
    {
        source.MustLive();
        List<EngineObject> twins = [];
        try
        {
            SceneObject copy = CopyTree(source, home, twins);
            foreach (EngineObject original in twins)
                if (original is Component component)
                    CopyMembers(component, component.Twin!, component.Members);
            return copy;
        }
        finally
        {
            foreach (EngineObject original in twins)
                original.Twin = null;
        }
    }

    private static SceneObject CopyTree(SceneObject source, ObjectHome home, List<EngineObject> twins)
    {
        SceneObject copy = new(source.Name, home) { Tag = source.Tag, Layer = source.Layer };
        copy.PresetActive(source.OwnActive);
        copy.Transform.SetLocal(source.Transform);
        Pair(source, copy, twins);
        Pair(source.Transform, copy.Transform, twins);
        foreach (Component component in source.Components)
        {
            Component made = ClassInfo.Make(component.GetType());
            made.Enabled = component.Enabled;
            copy.Hold(made);
            Pair(component, made, twins);
        }
        for (int i = 0; i < source.Transform.Count; i++)
            CopyTree(source.Transform[i].Obj, home, twins).Transform.Hang(copy.Transform);
        return copy;
    }

    private static void Pair(EngineObject source, EngineObject copy, List<EngineObject> twins)
    {
        source.Twin = copy;
        twins.Add(source);
    }

    private static void CopyMembers(object source, object copy, Member[] members)
    {
        foreach (Member member in members)
            member.Set(copy, CopyValue(member.Get(source), member.Shape));
    }

    private static object? CopyValue(object? value, Shape shape)
    {
        switch (value)
        {
            case null:
                return null;
            case Asset:
                return value;
            case EngineObject thing:
                return thing.Twin ?? thing;
            case HandlerList handlers:
                return handlers.Copy();
        }
        switch (shape.Form)
        {
            case Shape.Kind.Array:
                Array from = (Array)value;
                Array to = Array.CreateInstance(shape.Element!.Type, from.Length);
                if (shape.Element.Form == Shape.Kind.Plain)
                    Array.Copy(from, to, from.Length);
                else
                    for (int i = 0; i < from.Length; i++)
                        to.SetValue(CopyValue(from.GetValue(i), shape.Element), i);
                return to;
            case Shape.Kind.List:
                IList list = (IList)Activator.CreateInstance(shape.Type)!;
                foreach (object? item in (IList)value)
                    list.Add(CopyValue(item, shape.Element!));
                return list;
            case Shape.Kind.Record:
                object record = Activator.CreateInstance(value.GetType())!;
                CopyMembers(value, record, value.GetType() == shape.Type ? shape.Members : Member.AllOf(value.GetType()));
                return record;
            default:
                return value;
        }
    }
}
