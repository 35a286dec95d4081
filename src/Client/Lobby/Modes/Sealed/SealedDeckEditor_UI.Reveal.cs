/*
 * Moves a sealed mode's opening presentation through its phases. `Reveal` enters a phase: it stops
 * the running routine, updates panel and buttons, and starts what the phase needs. Clicks lead out
 * of `FirstProduce_Wait` and `FirstProduce_Done`, while `Turn` and `FadeOut` call `Reveal`
 * themselves when they finish. `OnInit` picks the first phase, and `onBack` can skip ahead.
 */
using System.Collections;

namespace RuneClash.Lobby;

// Before the player sees his cards for the first time, the Heralds from his boxes are turned over one by one.
public sealed partial class SealedDeckEditor_UI
{
    /// <summary>Seconds between two cards.</summary>
    private const float firstProduceAppearTime = 0.5f;

    /// <summary>Seconds in which the Heralds fade out.</summary>
    private const float firstProduceFadeoutTime = 1;

    public Panel? firstProduceRoot;
    public SealedDeckEditor_FirstProduce_HrCard? firstProducePrefab;
    public Grid? firstProduceGrid;
    public UILabel? Label_Found;
    public SceneObject? nextBtn;
    public SceneObject? endBtn;

    private Rows<SealedDeckEditor_FirstProduce_HrCard>? firstProduceCards;
    private enumProducePhase phase;
    private Routine? reveal;

    [TrellisEventHandler]
    public void OnClickFirstProduce()
    {
        // Clicks while cards turn or fade match neither case and do nothing.
        if (phase == enumProducePhase.FirstProduce_Wait)
            Reveal(enumProducePhase.FirstProduce_Appear);
        else if (phase == enumProducePhase.FirstProduce_Done)
            Reveal(enumProducePhase.FirstProduce_FadeOut);
    }

    private void Reveal(enumProducePhase next)
    {
        phase = next;
        // Without this, a skipped `Turn` would run on and later set `FirstProduce_Done` over the
        // newer phase.
        EndRoutine(reveal);
        reveal = null;
        firstProduceRoot.Show(next != enumProducePhase.Done);
        // Undoes an earlier fade, since `OnInit` can start the presentation again.
        firstProduceRoot.OrNone()?.alpha = 1;
        nextBtn.Show(next == enumProducePhase.FirstProduce_Wait);
        endBtn.Show(next == enumProducePhase.FirstProduce_Done);
        switch (next)
        {
            case enumProducePhase.FirstProduce_Wait:
                Label_Found.Say("SEALED_FOUND_HERALDS", gameHrCardDataList.Count);
                firstProduceCards ??= new(firstProducePrefab, firstProduceGrid);
                firstProduceCards.Show(gameHrCardDataList, static (card, herald, _) => card.SetCard(herald));
                break;
            case enumProducePhase.FirstProduce_Appear:
                reveal = RunPatiently(Turn());
                break;
            case enumProducePhase.FirstProduce_FadeOut:
                reveal = RunPatiently(FadeOut());
                break;
            // the deck has no Herald yet, so let the player choose one
            case enumProducePhase.Done when deck is { hrId: 0 }:
                HrPage();
                break;
        }
    }

    private IEnumerator Turn()
    {
        // Needs the cards made in `FirstProduce_Wait`, so that phase must come first.
        for (int i = 0; i < firstProduceCards!.Count; i++)
        {
            // A card shows its rays after 0.15 seconds, so the 0.5 second wait must stay longer
            // than that. The last card keeps its rays.
            if (i > 0)
                firstProduceCards[i - 1].rays.Show(false);
            firstProduceCards[i].PlayAnimation();
            yield return Wait.Seconds(firstProduceAppearTime);
        }
        // Cleared first, so that `Reveal` doesn't end the routine that is calling it.
        reveal = null;
        Reveal(enumProducePhase.FirstProduce_Done);
    }

    private IEnumerator FadeOut()
    {
        for (float left = firstProduceFadeoutTime; left > 0; left -= Clock.Delta)
        {
            firstProduceRoot.OrNone()?.alpha = left / firstProduceFadeoutTime;
            yield return null;
        }
        reveal = null;
        Reveal(enumProducePhase.Done);
    }
}
