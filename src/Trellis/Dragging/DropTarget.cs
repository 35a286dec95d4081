using Gantry;

namespace Trellis;

/// <summary>A place that takes dragged items. The touch area stands on its object or below it.</summary>
public class DropTarget : Component
{
    /// <summary>Parent of what was dropped; none = this object.</summary>
    public Transform? container;

    /// <summary>How many it holds; 0 = any number.</summary>
    public int room;

    public HandlerList onDrop = new();

    /// <summary>Says whether it takes an item; none = all.</summary>
    public Func<DragItem, bool>? accepts { get; set; }

    /// <summary>The item of the latest drop.</summary>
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
