namespace Gantry.Tests;

public sealed class HookOrderTests : EngineTest
{
    public HookOrderTests()
    {
        Probe.Heard.Clear();
        Probe.Reactions.Clear();
    }

    /// <summary>
    /// The test calls <paramref name="Act"/> with the object "top", and then runs a frame if <paramref name="Frame"/> is set.
    /// <paramref name="Expected"/> lists the hooks that must run, in this order. <paramref name="Reaction"/> runs inside the hook
    /// <paramref name="Hook"/>.
    /// </summary>
    private sealed record Case(
        string Expected,
        Action<SceneObject> Act,
        string? Hook = null,
        Action<Probe>? Reaction = null,
        bool Frame = false
    );

    /// <summary>The tree is top → (left → leaf, right). Each object has a probe, is active and has had its first frame.</summary>
    private static readonly Dictionary<string, Case> Cases = new()
    {
        ["deactivation runs the hooks of parents before those of children"] = new(
            "top.disabled left.disabled leaf.disabled right.disabled",
            top => top.SetActive(false)
        ),
        ["a hook that takes a child out of the tree saves it from the deactivation"] = new(
            "top.disabled left.disabled right.disabled",
            top => top.SetActive(false),
            "left.disabled",
            left => left.Transform.Find("leaf")!.SetParent(null, false)
        ),
        ["a child that a hook deactivates and takes out of the tree gets its disabled hook at once, and only once"] = new(
            "top.disabled left.disabled leaf.disabled right.disabled",
            top => top.SetActive(false),
            "left.disabled",
            left =>
            {
                Transform leaf = left.Transform.Find("leaf")!;
                leaf.Obj.SetActive(false);
                leaf.SetParent(null, false);
            }
        ),
        ["if a hook activates the tree again, components that were not disabled yet get no hook"] = new(
            "top.disabled top.enabled",
            top => top.SetActive(false),
            "top.disabled",
            top => top.Obj.SetActive(true)
        ),
        ["destruction runs all disabled hooks first"] = new(
            "top.disabled left.disabled leaf.disabled right.disabled top.destroyed left.destroyed leaf.destroyed right.destroyed",
            Engine.DestroyNow
        ),
        ["a child that a disabled hook takes out of the tree survives the destruction"] = new(
            "top.disabled left.disabled leaf.disabled right.disabled top.destroyed left.destroyed right.destroyed",
            Engine.DestroyNow,
            "left.disabled",
            left =>
            {
                Transform leaf = left.Transform.Find("leaf")!;
                leaf.Obj.SetActive(false);
                leaf.SetParent(null, false);
            }
        ),
        ["a child that is destroyed during its parent's destruction gets its hooks only once"] = new(
            "top.disabled left.disabled leaf.disabled leaf.destroyed right.disabled top.destroyed left.destroyed right.destroyed",
            Engine.DestroyNow,
            "left.disabled",
            left => Engine.DestroyNow(left.Transform.Find("leaf"))
        ),
        ["an object that is destroyed at the end of a frame gets all hooks of that frame"] = new(
            "top.frame left.frame leaf.frame right.frame top.late left.late leaf.late right.late right.disabled right.destroyed",
            top => Engine.Destroy(top.Transform.Find("right")),
            Frame: true
        ),
        ["a copy is created as a whole, then enabled, and first runs before its first frame hook"] = new(
            "top.created left.created leaf.created right.created top.enabled left.enabled leaf.enabled right.enabled "
                + "top.first left.first leaf.first right.first top.frame left.frame leaf.frame right.frame top.late left.late "
                + "leaf.late right.late",
            top =>
            {
                Engine.Copy(top);
                // Deactivate the original without recording it, so that all recorded hooks are those of the copy.
                top.SetActive(false);
                Probe.Heard.RemoveAll(hook => hook.EndsWith("disabled"));
            },
            Frame: true
        ),
        ["objects that a created hook deactivates get no further hook"] = new(
            "top.created top.enabled",
            top =>
            {
                Engine.Copy(top);
            },
            "top.created",
            copy =>
            {
                copy.Transform.Find("left")!.Obj.SetActive(false);
                copy.Transform.Find("right")!.Obj.SetActive(false);
            }
        ),
        ["created in a frame hook: first-run and late hooks in the same frame, frame hook in the next"] = new(
            "top.frame new.created new.enabled left.frame leaf.frame right.frame new.first top.late left.late leaf.late "
                + "right.late new.late",
            _ => { },
            "top.frame",
            _ => Engine.New("new").Add<Probe>(),
            Frame: true
        ),
        ["created and deactivated in one call: the first-run hook waits until the object is active"] = new(
            "top.frame new.created new.enabled new.disabled left.frame leaf.frame right.frame top.late left.late leaf.late right.late",
            _ => { },
            "top.frame",
            _ => Engine.New("new").Add<Probe>().Obj.SetActive(false),
            Frame: true
        ),
        ["routines end after the disabled hooks, and their enumerators are disposed"] = new(
            "left.disabled leaf.disabled left.released",
            top =>
            {
                SceneObject left = top.Transform.Find("left")!.Obj;
                left.Get<Probe>()!.RunRoutine(left.Get<Probe>()!.Busy());
                left.SetActive(false);
            }
        ),
        ["a component that is switched off keeps its routines"] = new(
            "right.disabled",
            top =>
            {
                Probe right = top.Transform.Find("right")!.Obj.Get<Probe>()!;
                right.RunRoutine(right.Busy());
                right.Enabled = false;
            }
        ),
        ["a component is destroyed only once, even if its destroyed hook asks for it again"] = new(
            "right.disabled right.destroyed",
            top => Engine.DestroyNow(top.Transform.Find("right")!.Obj.Get<Probe>()),
            "right.destroyed",
            Engine.DestroyNow
        ),
    };

    public static TheoryData<string> Names => [.. Cases.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void Hooks_come_in_this_order(string name)
    {
        SceneObject top = Engine.New("top");
        SceneObject left = Engine.New("left", top.Transform);
        SceneObject leaf = Engine.New("leaf", left.Transform);
        SceneObject right = Engine.New("right", top.Transform);
        foreach (SceneObject obj in (SceneObject[])[top, left, leaf, right])
            obj.Add<Probe>();
        Engine.Step(Tick);
        Probe.Heard.Clear();

        Case asked = Cases[name];
        if (asked.Hook is not null)
            Probe.Reactions[asked.Hook] = asked.Reaction!;
        asked.Act(top);
        if (asked.Frame)
            Engine.Step(Tick);

        Assert.Equal(asked.Expected, Probe.Told());
        Assert.Empty(Complaints);
    }

    [Fact]
    public void A_hook_that_throws_ends_only_itself()
    {
        SceneObject bad = Engine.New("bad");
        SceneObject good = Engine.New("good");
        bad.Add<Probe>();
        good.Add<Probe>();
        Probe.Reactions["bad.frame"] = _ => throw new FormatException("no digits");
        Probe.Heard.Clear();

        Engine.Step(Tick);

        Assert.Equal("bad.first good.first bad.frame good.frame bad.late good.late", Probe.Told());
        Assert.Equal("bad, Probe.HookFrame: FormatException: no digits", Assert.Single(Complaints));
    }

    [Fact]
    public void A_destroyed_object_counts_as_missing_and_throws_when_it_is_used()
    {
        SceneObject obj = Engine.New("gone");
        Probe probe = obj.Add<Probe>();
        Engine.DestroyNow(obj);

        Assert.False(obj.IsAlive() || probe.IsAlive() || obj.Transform.IsAlive());
        Assert.Null(obj.Get<Probe>());
        Assert.Throws<MissingObjectException>(() => obj.SetActive(false));
        Assert.Throws<MissingObjectException>(() => obj.Add<Probe>());
        Assert.Throws<MissingObjectException>(() => obj.Transform.SetParent(null, true));
        Assert.Throws<MissingObjectException>(() => probe.RunRoutine(probe.Busy()));
        Engine.Destroy(obj);
        Engine.DestroyNow(probe);
        Engine.Step(Tick);
        Assert.Empty(Complaints);
    }
}
