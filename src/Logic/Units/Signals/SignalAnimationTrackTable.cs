using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>A model's signal file, loaded and cut into one track for each action.</summary>
public sealed class SignalAnimationTrackTable<T>
    where T : SignalTable
{
    private readonly Dictionary<string, UnitAnimationTrack> trackTable = new(StringComparer.Ordinal);
    private T? signalTable;

    public T? SignalTable_ => signalTable;

    /// <summary>False when the file is missing or cannot be read; every look-up then finds nothing.</summary>
    public bool InitTrackTable(int unitId, string modelFileName)
    {
        string text = SignalTable.LoadSignalDataString(unitId, modelFileName);
        if (string.IsNullOrEmpty(text))
            return false;
        signalTable = Read(text, unitId, modelFileName);
        if (signalTable == null)
            return false;

        signalTable.OnLoaded();
        signalTable.CallbackSignal(null, AddToTrack);
        foreach (UnitAnimationTrack track in trackTable.Values)
            track.Sort();
        return true;
    }

    public UnitAnimationTrack? GetTrack(string? aniName) => trackTable.GetValueOrDefault(aniName ?? "");

    public ActionBase? GetActionBaseInfo(string? aniName) => signalTable?.GetActionBaseInfo(aniName);

    public void Clear()
    {
        trackTable.Clear();
        signalTable = null;
    }

    private static T? Read(string text, int unitId, string modelFileName)
    {
        try
        {
            return LogicMain.Json.FromJson<T>(text);
        }
        catch (Exception e)
        {
            // One damaged model must not end the battle: its units go on with actions of the default length.
            LogicMain.DebugLog_.LogException(e, $"signal file of unit {unitId}, model {modelFileName}");
            return null;
        }
    }

    private void AddToTrack(SignalBase signal)
    {
        signal.Init();
        string name = signal.aniName ?? "";
        if (!trackTable.TryGetValue(name, out UnitAnimationTrack? track))
            trackTable.Add(name, track = new UnitAnimationTrack(name));
        track.AddSignal(signal);
    }
}
