using System.Collections;
using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>
/// A bar with a mark for each victory of a run, which is a player's series of battles in one arena mode. If a number of victories brings a
/// bonus, it is shown at the mark for that number. The main reward at the end of the run is not shown.
/// </summary>
public sealed class OutGameWinProgress : Component
{
    /// <summary>The template for the rewards.</summary>
    public SceneObject? OriginSlot;

    /// <summary>The template for the marks.</summary>
    public UILabel? Mark;
    public Grid? Grid_Splinter;
    public ProgressBar? ProgressBar;

    /// <summary>The length of the whole bar.</summary>
    public int length = 820;

    private readonly List<OutGameWinProgressSlot> slots = [];
    private Rows<UILabel>? marks;
    private int maxWinCount;
    private float shown;
    private float target;
    private Routine? fill;

    /// <summary>The player has won a bonus, but not taken it yet.</summary>
    public bool HasWaiting => slots.Exists(static slot => slot.CanReward());

    /// <param name="oldWins">
    /// The number of victories that the bar shows at first. <see cref="BeginWinProduce"/> fills it from there.
    /// </param>
    /// <param name="taken">Runs when the player has taken a reward.</param>
    public void Initialize(ModeInfoData data, Modes? run, int oldWins, Action taken)
    {
        EndRoutine(fill);
        fill = null;
        foreach (OutGameWinProgressSlot slot in slots)
            Engine.DestroyNow(slot.Obj);
        slots.Clear();
        maxWinCount = data.m_RewardTable.Select(static row => row.WIN_COUNT).DefaultIfEmpty().Max();
        if (maxWinCount == 0 || !Grid_Splinter.IsAlive() || !OriginSlot.IsAlive())
            return;
        bool isFirst = OutGameWinProgressSlot.IsFirstPhase(data.m_RewardTable, run);
        Grid_Splinter.cellWidth = (float)length / maxWinCount;
        Grid_Splinter.Transform.LocalPosition = Grid_Splinter.Transform.LocalPosition with { X = Grid_Splinter.cellWidth - (length / 2f) };
        marks ??= new(Mark, Grid_Splinter);
        marks.Show(
            [.. Enumerable.Range(1, maxWinCount)],
            (mark, win, _) =>
            {
                mark.Write(Numerals.Of(win));
                if (data.m_RewardTable.Find(row => row.WIN_COUNT == win && OutGameWinProgressSlot.HasPrize(row, isFirst)) is not { } row)
                    return;
                OutGameWinProgressSlot prize = UiTree.Add(mark.Transform, OriginSlot).Get<OutGameWinProgressSlot>()!;
                prize.Transform.LocalPosition = OriginSlot.Transform.LocalPosition;
                prize.Show(true);
                prize.SetInfo(row, run, isFirst, "", taken);
                slots.Add(prize);
            }
        );
        SetProgress(oldWins, run?.win ?? 0);
    }

    /// <param name="completeAct">Runs when the bar has been filled.</param>
    public void BeginWinProduce(Action completeAct)
    {
        EndRoutine(fill);
        fill = RunPatiently(Fill(completeAct));
    }

    /// <summary>Takes the first bonus that the player has won, but not taken yet.</summary>
    /// <returns>false if there is none.</returns>
    public bool IsCanReward()
    {
        OutGameWinProgressSlot? waiting = slots.Find(static slot => slot.CanReward());
        waiting?.OnClickReward();
        return waiting != null;
    }

    private void SetProgress(int from, int to)
    {
        (shown, target) = (Math.Min(from, to), to);
        Draw();
    }

    /// <summary>Fills the bar by one victory per second.</summary>
    private IEnumerator Fill(Action completeAct)
    {
        while (shown < target)
        {
            yield return null;
            shown = Math.Min(target, shown + Clock.Delta);
            Draw();
        }
        fill = null;
        completeAct();
    }

    private void Draw() => ProgressBar.OrNone()?.value = maxWinCount == 0 ? 0 : shown / maxWinCount;
}
