using System.Collections;

namespace RuneClash.Lobby;

/// <summary>
/// The card of a Herald whom the player has found in the boxes of a sealed mode. It lies face down until `PlayAnimation` turns it over.
/// </summary>
public sealed class SealedDeckEditor_FirstProduce_HrCard : Component
{
    /// <summary>Seconds for half of the turn. After that, the front of the card can be seen.</summary>
    private const float HalfTurn = 0.15f;

    /// <summary>The Herald's card, made from the layout `ui/common/card`.</summary>
    public SceneObject? card;

    public UILabel? cardName;
    public SceneObject? rays;

    private CardProperty? herald;
    private Routine? turn;
    private float scale;

    public void SetCard(OutGameCardData data)
    {
        herald = data.CardProp;
        EndRoutine(turn);
        scale = scale == 0 ? card!.Transform.LocalScale.Y : scale;
        Turn(1);
        CardPicture.Show(card!, null);
        ShowFrame(false);
        cardName.Write("");
        rays.Show(false);
    }

    public void PlayAnimation() => turn = RunPatiently(TurnOver());

    private IEnumerator TurnOver()
    {
        AudioManager.PlaySFXEtc(EnumSoundData.card_shift);
        for (float time = 0; time < HalfTurn; time += Clock.Delta)
        {
            Turn(1 - (time / HalfTurn));
            yield return null;
        }
        ShowFrame(true);
        CardPicture.Show(card!, herald);
        cardName.Write(herald?.GetCARD_NAME() ?? "");
        rays.Show(true);
        for (float time = 0; time < HalfTurn; time += Clock.Delta)
        {
            Turn(time / HalfTurn);
            yield return null;
        }
        Turn(1);
        turn = null;
    }

    private void ShowFrame(bool isShown) => card!.Transform.Find("frame")!.Obj.SetActive(isShown);

    private void Turn(float width) => card!.Transform.LocalScale = new(Math.Max(width, 0.02f) * scale, scale, 1);
}
