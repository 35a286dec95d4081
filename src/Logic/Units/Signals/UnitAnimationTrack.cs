using System.Collections.Generic;

namespace K.Logic;

/// <summary>The signals of one action, in the order they fire. Shared by all units of the model and never changed after <see cref="Sort"/>.</summary>
public sealed class UnitAnimationTrack(string aniName)
{
    public readonly List<SignalBase> signalList = [];

    private SignalCustom? moveSignal;

    public string AniName { get; } = aniName;

    public void AddSignal(SignalBase signal) => signalList.Add(signal);

    public void Sort()
    {
        QuickSort.Sort(signalList, default(ByFrame));
        for (int i = 0; i < signalList.Count; i++)
        {
            if (signalList[i] is SignalCustom { IsMoveSignal: true } move)
                moveSignal = move;
        }
    }

    /// <summary>Whether the track moves the unit by a signal that must run to its end, even when the target is lost.</summary>
    public bool HasMoveSignalToFullyProcess() => moveSignal is { param3: 1f };

    /// <summary>Whether the move still lies ahead, or begins now.</summary>
    public bool IsMoveSignalPrevFrame(int frame) => moveSignal != null && moveSignal.frame >= frame;

    private readonly struct ByFrame : IComparer<SignalBase>
    {
        public int Compare(SignalBase? a, SignalBase? b) => a!.Frame.CompareTo(b!.Frame);
    }
}
