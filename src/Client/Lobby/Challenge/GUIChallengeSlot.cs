/*
 * Fills one row of the challenge list and decides whether a click may open it. `SetInfo` has to
 * come first: it looks up the card and the portrait, then calls `RefreshUI`, which works out the
 * lock. `OnClick_Enter` relies on that result and either passes the training to the callback or
 * names the rank that the player needs.
 */
namespace RuneClash.Lobby;

/// <summary>A challenge in the list, with the picture of its Herald.</summary>
public class GUIChallengeSlot : cUIScrollListBase
{
    private const float ToastTime = 2;

    public SceneObject? Obj_NewMark;
    public SceneObject? Obj_Lock;
    public SceneObject? Obj_Complete;
    public UILabel? Label_LockRank;
    public UILabel? Label_Name;
    public UISprite? Spr_Icon;
    public UISprite? Spr_Property;

    private TrainingData? shown;
    private CardProperty? card;
    private CardPortraitProperty? portrait;
    private Action<TrainingData>? onClick;

    public void SetInfo(TrainingData data, Action<TrainingData> clickAct)
    {
        (shown, onClick) = (data, clickAct);
        card = DB.Instance.FindCardProperty(data.CARD_ID);
        portrait = DB_OutGame.Instance.FindCardPortrait(data.CARD_ID, DB.Instance.GetDefaultHrSkinId(data.CARD_ID));
        RefreshUI();
    }

    public void RefreshUI()
    {
        Obj_Complete.Show(shown != null && CardTrainingManager.Instance.GetTrainingClear(shown.CARD_ID, shown.STEP));
        // Locked without a card row, with a `TRAINING_ABLE` other than 1, or below the required
        // rank: for a condition of 5, a `TopRank` of 4 locks and 5 opens.
        bool isLocked = card is not { TRAINING_ABLE: 1 } || MainSystem.userData.TopRank < card.TRAINING_RANK_CONDITION;
        Obj_Lock.Show(isLocked);
        Label_LockRank.Write(isLocked && card != null ? StringTable.GetFormat("TXT_RANK_NAME", card.TRAINING_RANK_CONDITION) : "");
        // A refresh hides the mark, so a caller who wants it must call `SetBadge(true)` after
        // `SetInfo`.
        SetBadge(false);
        bool isKnown = card != null && portrait != null;
        Spr_Icon.Show(isKnown);
        Spr_Property.Show(isKnown);
        Label_Name.Write(isKnown ? card!.GetCARD_NAME() : "");
        if (!isKnown)
            return;
        Pictures.Show(Spr_Icon, portrait!.TRAINING_ATLAS, portrait.TRAINING_SPRITE);
        Pictures.ShowColor(Spr_Property, card!.CARD_COLOR);
    }

    public void SetBadge(bool isActive) => Obj_NewMark.Show(isActive);

    [TrellisEventHandler]
    public void OnClick_Enter()
    {
        if (shown == null)
            return;
        // Reads the lock from the object that `RefreshUI` has switched, without comparing the
        // ranks again. A locked row with an unknown card ignores the click, because there is no
        // rank to name.
        if (Obj_Lock is not { OwnActive: true })
        {
            UserData.SetCardTrainingSeen(shown.CARD_ID, true);
            onClick?.Invoke(shown);
        }
        else if (card != null)
        {
            MainSystem.ShowCenterToast(
                StringTable.GetFormat("TXT_DISABLE_CHALLENGE_UNLOCK", card.TRAINING_RANK_CONDITION),
                false,
                ToastTime
            );
        }
    }
}
