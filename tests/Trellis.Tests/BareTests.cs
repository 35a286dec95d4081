using System.Reflection;
using Gantry;

namespace Trellis.Tests;

/// <summary>
/// Layouts may leave out parts. So each component has to work alone, and after the objects that it refers to were destroyed.
/// </summary>
public sealed class BareTests : EngineTest
{
    public static IEnumerable<object[]> All =>
        from type in typeof(UIWidget).Assembly.GetTypes()
        where type.IsSubclassOf(typeof(Component)) && !type.IsAbstract && !type.ContainsGenericParameters
        select new object[] { type.Name };

    [Theory]
    [MemberData(nameof(All))]
    public void A_component_without_its_parts_is_touched_shown_hidden_copied_and_destroyed(string name)
    {
        Type type = typeof(UIWidget).Assembly.GetTypes().Single(own => own.Name == name);
        Folders.Assets = ContentFolder();
        Transform stage = UiRoot.NewStage();
        SceneObject obj = UiTree.Add(stage, "bare");
        obj.Add<BoxArea>().size = new(100, 100);
        Component component = obj.Add(type);
        Use(obj);

        // Let the component refer to other objects, and destroy these later.
        List<SceneObject> parts = Fill(component, stage);
        Steps(1);
        Use(obj);
        foreach (SceneObject part in parts)
            Engine.DestroyNow(part);
        Use(obj);

        SceneObject copy = Engine.Copy(obj, stage);
        Engine.DestroyNow(obj);
        Use(copy);
        Assert.Empty(Complaints);
    }

    private static void Use(SceneObject obj)
    {
        Finger.Press(obj);
        Steps(2);
        Feed.Move(Finger.PlaceOf(obj) + new Vec2(30, 40));
        Steps(1);
        Feed.Wheel(1);
        Feed.Type("a\b");
        Feed.Release();
        Steps(2);
        Finger.Tap(obj);
        Steps(3);
        obj.SetActive(false);
        Steps(1);
        obj.SetActive(true);
        Steps(1);
    }

    /// <summary>Creates an object for each field that refers to a component.</summary>
    private static List<SceneObject> Fill(Component component, Transform stage)
    {
        List<SceneObject> parts = [];
        foreach (FieldInfo field in component.GetType().GetFields())
        {
            if (!field.FieldType.IsSubclassOf(typeof(Component)) || field.FieldType.IsAbstract || field.IsInitOnly)
                continue;
            parts.Add(UiTree.Add(stage, field.Name));
            field.SetValue(component, parts[^1].Add(field.FieldType));
        }
        return parts;
    }
}
