using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>The signal file of a model, divided into one track for each action that has signals.</summary>
public sealed class SignalAnimationTrackTable<T>
    where T : SignalTable
{
    private readonly Dictionary<string, UnitAnimationTrack> trackTable = new(StringComparer.Ordinal);
    private T? signalTable;

    public T? SignalTable_ => signalTable;

    /// <summary>Returns false if the file is missing or can't be read. There are no tracks then.</summary>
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
            // The battle goes on if a model's file is damaged. Its units use actions of the default length.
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
