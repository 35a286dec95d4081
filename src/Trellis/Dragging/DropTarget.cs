using Gantry;

namespace Trellis;

/// <summary>A place where items can be dropped. Its touch area is on the same object or on one of its descendants.</summary>
public class DropTarget : Component
{
    /// <summary>Parent of the dropped items. null = this object.</summary>
    public Transform? container;

    /// <summary>Maximum number of children of <see cref="Container"/>. 0 = no limit.</summary>
    public int room;

    public HandlerList onDrop = new();

    /// <summary>Decides whether an item can be dropped here if there is room for it. null = all items can.</summary>
    public Func<DragItem, bool>? accepts { get; set; }

    /// <summary>The item that was dropped last.</summary>
    public DragItem? dropped { get; private set; }

    public Transform Container => container.IsAlive() ? container : Transform;

    public bool Takes(DragItem item) =>
        IsLive && (room <= 0 || Container.Count < room || item.Transform.Parent == Container) && (accepts?.Invoke(item) ?? true);

    internal void Receive(DragItem item)
    {
        dropped = item;
        onDrop.Run(this);
    }
}
