/*
 * Runs the card choices of a draft between the server's messages and the player's clicks.
 * `Initialize` resets the state, `SetEachHrSelectData` or `SetResumeData` fills both decks, and
 * `Begin` shows the first offer. `OnRecvSelectSet` then stores each offer in `offerNow`, and a
 * click leads through `Select` to the coroutine `Take`, which sends the choice, shows it and deals
 * the next offer if one has come. `offerNow` is null whenever there is nothing to choose, and
 * `Refresh` derives the visible objects and the button lock from it.
 */
using System.Collections;
using K.Network;
using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>
/// The second phase of a draft. Four times, each player chooses one of two pairs of cards. He gets the first card of the pair, and his
/// opponent gets the second one. Cards from the opponent's choices lie face down, except in a replay.
/// </summary>
public sealed partial class GUIDraft_Phase2 : Component
{
    /// <summary>Seconds for which the chosen pair is shown.</summary>
    private const float ShowChosen = 0.6f;

    public DraftDeck? leftDeck;
    public DraftDeck? rightDeck;

    /// <summary>Both cards of the first pair, then both cards of the second one.</summary>
    public ReplayDeckSlot?[] offered = [];

    /// <summary>
    /// Runs parallel to `offered`: the loops index both arrays with the same number, so it needs at
    /// least as many entries.
    /// </summary>
    public UILabel?[] offeredNames = [];
    public SceneObject? Obj_SelectCatdDummpGroup;
    public SceneObject? Obj_Process;
    public GrayButtonController? Btn_LeftSelect;
    public GrayButtonController? Btn_RightSelect;
    public UILabel? Label_RemainSelectCardCount;
    public UILabel? Label_LeftName;

    private readonly DraftPlayerData ownDeck = new();
    private readonly DraftPlayerData otherDeck = new();
    private GUIDraft? draft;
    private DraftCardList? offerNow;
    private DraftStatus status;
    private double cardStartTime;

    /// <summary>
    /// The pair that the player has chosen is still being shown. If the server sends the next offer meanwhile, the offer is shown
    /// afterwards.
    /// </summary>
    private bool isShowingChoice;

    /// <summary>The first four values stand for the player's four choices.</summary>
    private enum DraftStatus
    {
        /// <summary>
        /// The values must stay consecutive, with `Wait` directly after the last choice. `status++`
        /// steps through them, and the number of choices left is computed by subtraction.
        /// </summary>
        Select_Phase1 = 3,
        Select_Phase2 = 4,
        Select_Phase3 = 5,
        Select_Phase4 = 6,

        /// <summary>The player has made all his choices.</summary>
        Wait = 7,
    }

    public bool IsFirstPhase2 => status == DraftStatus.Select_Phase1;

    public void Initialize(GUIDraft parent)
    {
        // `IsReplay` reads this field, so it must be set before `ShowNames` decides which titles
        // to show.
        draft = parent;
        ownDeck.Clear();
        otherDeck.Clear();
        status = DraftStatus.Select_Phase1;
        offerNow = null;
        isShowingChoice = false;
        ResetMaps();
        Label_LeftName.Write(MainSystem.userData.nick);
        ShowNames();
    }

    public void SetEachHrSelectData(DraftHrChoiceAnnounce? announce)
    {
        if (announce?.choiceList is not { Length: 2 } chosen)
        {
            App.Debug.LogError("DraftPhase2_AnnounceData is null");
            return;
        }
        // The player's entry may come first or second, so it is found by his id. If the first
        // entry isn't his, the second is taken as his.
        bool isFirst = chosen[0].uid == MainSystem.userId;
        (DraftHRSelect own, DraftHRSelect other) = (chosen[isFirst ? 0 : 1], chosen[isFirst ? 1 : 0]);
        ownDeck.SetUid(own.uid);
        ownDeck.AddHrCard(own.hrId, GUIDraft.HeraldLevel, MainSystem.userData.GetSkinId(own.hrId));
        otherDeck.SetUid(other.uid);
        otherDeck.AddHrCard(other.hrId, GUIDraft.HeraldLevel, 0);
        MainSystem.LogManager.DraftLog.SetChoiceHr(own.hrId);
        MainSystem.LogManager.DraftLog.SetEnemyChoiceHr(other.hrId);
        MainSystem.LogManager.DraftLog.SetEnemyUid(other.uid);
    }

    /// <summary>Restores the choices of both players after a reconnect.</summary>
    public void SetResumeData(ResumeDraft state)
    {
        // The loops below rebuild these lists from nothing, so cards left from before the
        // reconnect would appear twice.
        ownDeck.ShowCards.Clear();
        ownDeck.HideCards.Clear();
        otherDeck.ShowCards.Clear();
        otherDeck.HideCards.Clear();
        foreach (ChoiceCard chosen in state.choiceCards ?? [])
        {
            ownDeck.AddShowCard(chosen.myCardId, chosen.myCardLevel);
            otherDeck.AddShowCard(chosen.opponentCardId, chosen.opponentCardLevel);
        }
        foreach (DraftInfos info in state.draftInfos)
        {
            // The player's own count gives his next step: after 2 choices, `status` is 3 + 2 = 5,
            // `Select_Phase3`. For the opponent, each choice adds one face-down card to both
            // decks.
            if (info.uid == MainSystem.userId)
                (status, resumedMap) = (
                    DraftStatus.Select_Phase1 + Math.Clamp(info.cardChoiceCount, 0, DraftPlayerData.HalfDeck),
                    (enumCardColor)info.mapId
                );
            else
                for (int i = 0; i < info.cardChoiceCount; i++)
                    AddHidden();
        }
    }

    public void Begin(DraftCardList? offer)
    {
        draft?.IsResumed = false;
        // Set once for the whole phase, so the time logged after the last choice covers all the
        // choices since `Begin`.
        cardStartTime = Clock.Now;
        if (offer != null)
            OnRecvSelectSet(offer);
        else
            Refresh();
    }

    public void OnRecvSelectSet(DraftCardList offer)
    {
        if (status == DraftStatus.Wait)
            return;
        // `Select` and `Refresh` index both pairs without checking them again, so a malformed
        // offer must not get past this point.
        if (offer.cardList is not { Length: 2 } sets || Array.Exists(sets, static set => set.myCardId == 0 || set.opponentCardId == 0))
        {
            App.Debug.LogError("[Draft] An offer without two pairs of cards");
            draft?.CloseWindow(true);
            return;
        }
        offerNow = offer;
        if (!isShowingChoice)
            Deal();
    }

    private void Deal()
    {
        // `Refresh` has to come before the jumps, because `ShowTaken` hid the slots of the pair
        // that wasn't chosen.
        UICamera.ExpectDoubleClick();
        Refresh();
        foreach (ReplayDeckSlot? card in offered)
            if (card.IsAlive())
                Motion.Jump(card!.Obj);
    }

    public void OnRecvSelectCardByEnemy(DraftCardChoiceAnnounce announce)
    {
        // The player's own cards were already added by `ShowTaken`.
        if (announce.uid == MainSystem.userId)
            return;
        AddHidden();
        // With no new offer, `Refresh` would hide the chosen pair too early. `Take` refreshes at
        // its end anyway, and the new cards appear then.
        if (!isShowingChoice)
            Refresh();
    }

    [TrellisEventHandler]
    public void OnSelectSet1() => Select(0);

    [TrellisEventHandler]
    public void OnSelectSet2() => Select(1);

    private void Select(int index)
    {
        if (IsReplay || offerNow is not { } offer)
            return;
        // Cleared before the coroutine starts, so that a second click finds no offer and can't
        // send another choice.
        offerNow = null;
        OnSelectBtnLock(true);
        RunPatiently(Take(offer.cardList[index], index));
    }

    private IEnumerator Take(DraftSelectCardInfo chosen, int index)
    {
        // send the choice before it is shown, because the time may run out meanwhile
        TcpClients.Instance.game.SendDraftCardChoice(new DraftCardChoice { index = index });
        isShowingChoice = true;
        ShowTaken(chosen, index);
        // `ShowTaken` has just advanced `status`, so this holds only after the last choice. Both
        // times are cut to whole numbers before the subtraction: from 10.9 to 15.1 gives 5.
        if (status == DraftStatus.Wait)
            MainSystem.LogManager.DraftLog.SetCardChoiceTime((long)Clock.Now - (long)cardStartTime);
        yield return Wait.Seconds(ShowChosen);
        isShowingChoice = false;
        if (offerNow != null)
            Deal();
        else
            Refresh();
    }

    /// <summary>
    /// Also used by the replay. It changes the deck data but doesn't redraw the decks, so the new
    /// cards appear there only with the caller's `Refresh` after the pause.
    /// </summary>
    private void ShowTaken(DraftSelectCardInfo chosen, int index)
    {
        for (int i = 0; i < offered.Length; i++)
        {
            // Slots 0 and 1 belong to pair 0, slots 2 and 3 to pair 1. With `index` 1, the first
            // two are hidden and the last two jump.
            if (i / 2 != index)
            {
                offered[i].Show(false);
                offeredNames[i].Write("");
            }
            else if (offered[i].IsAlive())
                Motion.Jump(offered[i]!.Obj, 1.25f);
        }
        AudioManager.PlaySFXEtc(EnumSoundData.card_shift);
        ownDeck.AddShowCard(chosen.myCardId, chosen.myCardLevel);
        otherDeck.AddShowCard(chosen.opponentCardId, chosen.opponentCardLevel);
        status++;
    }

    private void AddHidden()
    {
        // The opponent keeps one card of his pair and gives away the other, so both decks grow by
        // one. Id 0 stands for a card whose identity isn't known here; `OnRecvSelectSet` accepts
        // no offer with that id.
        ownDeck.AddHideCard(0, 1);
        otherDeck.AddHideCard(0, 1);
    }

    private void OnSelectBtnLock(bool isLocked)
    {
        Btn_LeftSelect.OrNone()?.SetTrigger(isLocked, true);
        Btn_RightSelect.OrNone()?.SetTrigger(isLocked, true);
    }

    private void Refresh()
    {
        ShowDecks();
        bool isOpen = offerNow != null;
        Obj_SelectCatdDummpGroup.Show(isOpen);
        Obj_Process.Show(!isOpen && !IsReplay);
        OnSelectBtnLock(!isOpen);
        // Counts the choices that remain: 7 − 3 = 4 at the start, 7 − 5 = 2 after two choices, and
        // 0 in `Wait`, where the label is emptied.
        int left = DraftStatus.Wait - status;
        Label_RemainSelectCardCount.Write(left == 0 ? "" : StringTable.GetFormat("TXT_EVENT_SELECT_COUNT", left));
        if (offerNow is not { } offer)
            return;
        for (int i = 0; i < offered.Length; i++)
        {
            // Even slots show the card that the player would keep, odd slots the one for his
            // opponent. Slot 3, for example, is the opponent's card of pair 1.
            DraftSelectCardInfo set = offer.cardList[i / 2];
            (int card, int level) = i % 2 == 0 ? (set.myCardId, set.myCardLevel) : (set.opponentCardId, set.opponentCardLevel);
            offered[i].Show(true);
            offered[i].OrNone()?.SetData(0, new Card(card, level));
            offeredNames[i].Write(DB.Instance.FindCardProperty(card)?.GetCARD_NAME() ?? "");
        }
    }

    /// <summary>
    /// Leaves the offer and the buttons as they are, so the replay can add the opponent's cards
    /// without disturbing a pair on display.
    /// </summary>
    private void ShowDecks()
    {
        leftDeck.OrNone()?.Show(ownDeck);
        rightDeck.OrNone()?.Show(otherDeck);
    }
}
