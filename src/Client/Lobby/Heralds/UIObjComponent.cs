namespace RuneClash.Lobby;

/// <summary>A figure that belongs to a window. It stands in the scene behind all windows, at the position of a widget.</summary>
public class UIObjComponent : Component
{
    /// <summary>The template of the figure.</summary>
    public SceneObject? ObjPrefab;

    public UIWidget? TargetWidget;

    private SceneObject? instance;

    public SceneObject? PEEK_INSTANCE => instance.OrNone();

    /// <summary>Shows the figure. Creates it if there is none yet.</summary>
    public void On()
    {
        if (!TargetWidget.IsAlive())
            return;
        if (!instance.IsAlive() && ObjPrefab.IsAlive())
        {
            instance = Engine.Copy(ObjPrefab);
            instance.SetLayerDeep(GameConfigForGantry.Layer_MainLobby_Character);
        }
        if (instance.IsAlive())
        {
            instance.Transform.Position = TargetWidget.Transform.Position;
            instance.SetActive(true);
        }
        MainSystem.SetUiObjCameraTween(true, true);
    }

    public void Off() => instance.Show(false);

    /// <summary>Hides the figure in its idle pose, with which it begins the next time.</summary>
    public void Off_And_HRAnimSample()
    {
        SampleIdle();
        Off();
    }

    public void SampleIdle() => GetObject<LobbyHRAniPlayer>()?.SampleIdle();

    public bool IsOn() => instance is { OwnActive: true } && instance.IsAlive();

    public void LinkDragObjectContainer(DragRotateCollider? collider)
    {
        if (collider.IsAlive() && GetObject<DragRotateObjContainor>() is { } container && !collider.HasDragRotateObjContainor(container))
            container.OnLink(collider);
    }

    public void UnlinkAllDragObjectContainor() => GetObject<DragRotateObjContainor>()?.UnLinkAll();

    public void DragObjectContainerTouch() => GetObject<DragRotateObjContainor>()?.Touch();

    public void DestroyInstance()
    {
        Engine.Destroy(instance);
        instance = null;
    }

    public void DestroyWithInstantiatedObject()
    {
        Off();
        DestroyInstance();
        Engine.Destroy(Obj);
    }

    /// <summary>Finds a component of the figure, also while the figure is hidden.</summary>
    public T? GetObject<T>()
        where T : class => instance.IsAlive() ? instance.Below<T>(true) : null;

    protected override void HookFrame()
    {
        if (instance.IsAlive() && TargetWidget.IsAlive() && instance.Transform.Position != TargetWidget.Transform.Position)
            instance.Transform.Position = TargetWidget.Transform.Position;
    }

    protected override void HookDestroyed() => DestroyInstance();
}
