/*
 * Connects the JSON text of a test to a `SignalController`. The constructor registers the text as
 * a resource, loads it into a table and makes this object the listener; `Play` then advances the
 * controller by fixed time steps, and its callbacks end in `Note`. The counter and `Events` live
 * on between calls, so a second `Play` returns the earlier events, too.
 */
using System;
using System.Collections.Generic;
using K.Logic;

namespace RuneClash.Logic.Tests.Signals;

/// <summary>Plays a signal file that a test has written, and notes each event as "update:event".</summary>
internal sealed class TrackRecorder : SignalListener
{
    private readonly UnitAnimationTrackTable table = new();
    private int update;

    public TrackRecorder(string json)
    {
        // A new name for each recorder keeps its file apart from those of other tests in the
        // shared resources.
        string model = Guid.NewGuid().ToString();
        TestContent.Host.Resources.Overrides[$"logics/unit/{model}_signal.json"] = json;
        IsLoaded = table.InitTrackTable(1, model);
        Player.Init(table, this, enumSignalControllerType.Unit);
    }

    public bool IsLoaded { get; }

    public UnitAnimationTrackTable Table => table;

    public SignalController Player { get; } = new();

    public List<string> Events { get; } = [];

    /// <summary>Called after each event. It can start another action, as a unit does.</summary>
    public Action<string>? Then { get; set; }

    public string Play(int updates)
    {
        for (int i = 0; i < updates; i++, update++)
            Player.OnUpdate(GameConfig.Instance.DeltaTimePerOneFrame_HighFrame);
        return string.Join(" ", Events);
    }

    public override bool OnSignal(int trackFrame, SignalBase signal, bool isEndFrame, enumSignalControllerType controllerType)
    {
        string name = signal is SignalCustom custom ? custom.str1 : signal.SignalType.ToString();
        Note(name + (isEndFrame ? " ends" : ""));
        return true;
    }

    public override void OnTrackNextFrameWillEnd(enumSignalControllerType type) => Note("last");

    public override void OnTrackEnded(enumSignalControllerType type) => Note("end");

    private void Note(string what)
    {
        // Added before `Then` runs, so that events which the callback causes come later in the
        // list.
        Events.Add($"{update}:{what}");
        Then?.Invoke(what);
    }
}
