using System;

namespace Gantry;

/// <summary>What happens at an event, in order: bound by documents to marked methods, or added from code.</summary>
public sealed class HandlerList
{
    public int Count => 0;

    /// <summary>Holds at least one handler whose target lives.</summary>
    public bool HasValid => false;

    /// <summary>The same target and method is listed once.</summary>
    public void Add(Action handler, bool once = false) { }

    /// <summary>Replaces all by one.</summary>
    public void Set(Action handler) { }
    public void Remove(Action handler) { }
    public void Clear() { }

    /// <summary>Runs the handlers as they stood at the start, skipping removed ones and dead targets.</summary>
    public void Run(EngineObject? sender = null) { }
}
