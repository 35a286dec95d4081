using System;
using System.Collections.Generic;
using Gantry;

namespace Trellis;

public enum ControlScheme { Mouse, Touch, Controller }

/// <summary>Draws an interface and turns the pointer and keys into events for its objects.</summary>
[Order(frame: -100)]
public partial class UICamera : Component
{
    private static readonly List<UICamera> All = [];

    /// <summary>All live ones, in order of creation.</summary>
    public static IReadOnlyList<UICamera> list => All;

    public static SceneCamera? mainCamera => throw new NotImplementedException();

    /// <summary>Pixels from the bottom left; kept when no touch runs.</summary>
    public static Vec2 lastEventPosition { get; set; }

    /// <summary>None outside of a step of a touch.</summary>
    public static UiTouch? activeTouch { get; internal set; }

    public static UICamera? currentCamera { get; internal set; }

    /// <summary>Has the keyboard. Writing it tells the old object and the new one.</summary>
    public static SceneObject? selected { get; set; }

    public static Key currentKey { get; set; }

    public static ControlScheme currentScheme { get; set; }

    /// <summary>Blocks the whole interface. Whoever sets it clears it when disabled or destroyed.</summary>
    public static bool eventsOff { get; set; }

    /// <summary>What the game adds to each delivery.</summary>
    public static IEventGate? Gate { get; set; }

    public static TouchListeners<Action<SceneObject?, bool>> onPress { get; } = new();

    public static TouchListeners<Action<SceneObject?>> onClick { get; } = new();

    public static TouchListeners<Action<SceneObject?>> onDragStart { get; } = new();

    public static TouchListeners<Action<SceneObject?, Vec2>> onDrag { get; } = new();

    public Key submitKey0 = Key.Return;
    public Key submitKey1 = Key.PadEnter;
    public bool useKeyboard = true;

    /// <summary>Layout units that a touch may move and still be a click.</summary>
    public float dragThreshold = 10;

    public SceneCamera cachedCamera => throw new NotImplementedException();

    /// <summary>The only way of an event to an object.</summary>
    /// <param name="name">"OnClick" and so on: the interface "I" + name says who declares it.</param>
    public static void Deliver(SceneObject? go, string name, object? arg = null) => throw new NotImplementedException();

    /// <summary>The last one that sees the layer.</summary>
    public static UICamera? Of(int layer) => throw new NotImplementedException();

    /// <summary>Where the latest touch or the pointer is, for objects of that layer; z is 0.</summary>
    public static Vec3 PointerInWorld(int layer) => throw new NotImplementedException();

    /// <summary>Every touch area that holds the point, the one in front first.</summary>
    public static List<BoxArea> AllAreasAt(Vec3 worldPoint) => throw new NotImplementedException();
}
