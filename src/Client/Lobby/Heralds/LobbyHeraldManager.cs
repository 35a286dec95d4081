using System.Collections;
using System.Globalization;

namespace RuneClash.Lobby;

/// <summary>
/// Loads the figures of Heralds for windows. The last few are kept, because loading takes long and players often return to the same
/// windows.
/// </summary>
public sealed class LobbyHeraldManager
{
    private const string Path = "ui/lobby/deck/{0}";
    private static readonly Vec3 FarAway = new(-100000);

    private sealed class InstanceInfo(string prefabName, UIObjComponent obj)
    {
        public readonly string prefabName = prefabName;
        public readonly UIObjComponent obj = obj;
        public bool bWaitingCompleteForWarmup;
    }

    /// <summary>Begins with the figure that was shown last.</summary>
    private readonly List<InstanceInfo> figures = [];

    /// <summary>
    /// For each parent object, the name of the figure that was requested and is not shown yet. The name also stays here if the figure was
    /// already visible when it was requested.
    /// </summary>
    private readonly Dictionary<Transform, string> expected = [];

    private SceneLobby? sceneLobby;

    public void Init(SceneLobby sceneLobby) => this.sceneLobby = sceneLobby;

    /// <param name="OnComplete">Runs when the figure stands at its place. It doesn't run for a figure that is shown already.</param>
    public void InitAndShow(
        string? prefabName,
        Transform? parentTransform,
        DragRotateCollider? dragRotateCollider,
        Action<UIObjComponent>? OnComplete
    )
    {
        if (!sceneLobby.IsAlive() || string.IsNullOrEmpty(prefabName) || !parentTransform.IsAlive())
            return;
        if (FindNodeByParentTransform(parentTransform) is { } former && former.prefabName != prefabName)
            Hide(former);
        expected[parentTransform] = prefabName;
        if (FindNodeByPrefabName(prefabName) is not { } known)
        {
            sceneLobby.RunRoutine(
                K.ResourceManager.LoadAsync<Blueprint>(
                    string.Format(CultureInfo.InvariantCulture, Path, prefabName),
                    template => OnLoaded(template, prefabName, parentTransform, dragRotateCollider, OnComplete)
                )
            );
            return;
        }
        if (known.obj.IsOn())
            return;
        expected.Remove(parentTransform);
        Show(known);
        Place(known.obj, parentTransform);
        known.obj.UnlinkAllDragObjectContainor();
        known.obj.LinkDragObjectContainer(dragRotateCollider);
        OnComplete?.Invoke(known.obj);
    }

    /// <summary>
    /// Hides the figure of that parent. A figure that is still being loaded must not appear either: it would count as shown, and could not
    /// be shown for another parent.
    /// </summary>
    public void Hide(Transform? parentTransform)
    {
        if (parentTransform is not null)
            expected.Remove(parentTransform);
        if (FindNodeByParentTransform(parentTransform) is { } entry)
            Hide(entry);
    }

    public void Show(Transform? parentTransform)
    {
        if (FindNodeByParentTransform(parentTransform) is { } entry)
            Show(entry);
    }

    public bool IsLobbyHRInstantiated(Transform? parentTransform) => FindNodeByParentTransform(parentTransform) != null;

    public bool IsLobbyHRInstantiatedThis(Transform? parentTransform, string prefabName) =>
        FindNodeByParentTransform(parentTransform)?.prefabName == prefabName;

    /// <summary>A figure for that parent is still being loaded.</summary>
    public bool IsExpected(Transform? parentTransform) =>
        parentTransform is not null && expected.TryGetValue(parentTransform, out string? name) && FindNodeByPrefabName(name) == null;

    public LobbyHRAniPlayer? GetLobbyHRAniPlayer(Transform? parentTransform) =>
        FindNodeByParentTransform(parentTransform)?.obj.GetObject<LobbyHRAniPlayer>();

    public void Clear()
    {
        foreach (InstanceInfo entry in figures)
            if (entry.obj.IsAlive())
                entry.obj.DestroyWithInstantiatedObject();
        figures.Clear();
    }

    private void OnLoaded(Blueprint? template, string name, Transform parent, DragRotateCollider? collider, Action<UIObjComponent>? done)
    {
        // The parent was destroyed, another figure was requested for it, this request was cancelled, or an earlier one has already shown
        // the figure.
        if (!parent.IsAlive() || expected.GetValueOrDefault(parent) != name)
            return;
        expected.Remove(parent);
        if (template == null)
            return;
        SceneObject made = Engine.Copy(template, FarAway, Quat.Identity);
        if (made.Get<UIObjComponent>() is not { } component)
            return;
        InstanceInfo entry = AddInstance(name, component);
        Show(entry);
        component.Transform.SetParent(parent, true);
        component.LinkDragObjectContainer(collider);
        entry.bWaitingCompleteForWarmup = true;
        sceneLobby!.RunRoutine(WarmUp(entry, done));
    }

    /// <summary>
    /// The first frame with a new figure takes long, so its animation would begin with a jerk. The figure therefore spends this frame
    /// outside of the visible area, and then moves to its place.
    /// </summary>
    private static IEnumerator WarmUp(InstanceInfo entry, Action<UIObjComponent>? done)
    {
        yield return null;
        if (!entry.bWaitingCompleteForWarmup || !entry.obj.IsAlive())
            yield break;
        entry.obj.Transform.LocalPosition = Vec3.Zero;
        entry.obj.Transform.LocalScale = Vec3.One;
        done?.Invoke(entry.obj);
        entry.bWaitingCompleteForWarmup = false;
    }

    private InstanceInfo AddInstance(string name, UIObjComponent component)
    {
        InstanceInfo added = new(name, component);
        figures.Insert(0, added);
        if (MainSystem.ConfigAsset is not { HRObjectFlush: { } flush } || figures.Count <= flush.MaxSimultaneousLoadCount)
            return added;
        // never remove the one just added, because it is about to be shown
        int oldest = figures.FindLastIndex(entry => entry != added && !entry.obj.IsOn());
        if (oldest >= 0)
        {
            if (figures[oldest].obj.IsAlive())
                figures[oldest].obj.DestroyWithInstantiatedObject();
            figures.RemoveAt(oldest);
        }
        MainSystem.ReserveUnloadUnusedAssets(flush.WaitTimeWhenOverCount);
        return added;
    }

    private void Show(InstanceInfo entry)
    {
        entry.obj.On();
        figures.Remove(entry);
        figures.Insert(0, entry);
    }

    private static void Hide(InstanceInfo entry)
    {
        if (!entry.obj.IsAlive())
            return;
        entry.bWaitingCompleteForWarmup = false;
        entry.obj.UnlinkAllDragObjectContainor();
        entry.obj.Off_And_HRAnimSample();
    }

    private static void Place(UIObjComponent shown, Transform parent)
    {
        shown.Transform.SetParent(parent, false);
        shown.Transform.LocalPosition = Vec3.Zero;
        shown.Transform.LocalScale = Vec3.One;
    }

    private InstanceInfo? FindNodeByParentTransform(Transform? parent) =>
        parent.IsAlive() ? figures.Find(entry => entry.obj.IsAlive() && entry.obj.Transform.Parent == parent) : null;

    /// <summary>Finds the figure with this name. First removes figures that were destroyed together with their windows.</summary>
    private InstanceInfo? FindNodeByPrefabName(string name)
    {
        figures.RemoveAll(static entry => !entry.obj.IsAlive());
        return figures.Find(entry => entry.prefabName == name);
    }
}
