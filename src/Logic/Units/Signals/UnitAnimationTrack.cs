using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// The signals of one action in the order of their frames. All units with the same UNIT_ID share them, so they must not change after
/// <see cref="Sort"/>.
/// </summary>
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

    /// <summary>Whether the track moves the unit with a signal that must be finished even if the target is gone.</summary>
    public bool HasMoveSignalToFullyProcess() => moveSignal is { param3: 1f };

    /// <summary>Whether the track's move signal begins at this frame or later.</summary>
    public bool IsMoveSignalPrevFrame(int frame) => moveSignal != null && moveSignal.frame >= frame;

    private readonly struct ByFrame : IComparer<SignalBase>
    {
        public int Compare(SignalBase? a, SignalBase? b) => a!.Frame.CompareTo(b!.Frame);
    }
}
