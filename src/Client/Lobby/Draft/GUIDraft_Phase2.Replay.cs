using System.Collections;
using K.NetworkPackets;

namespace RuneClash.Lobby;

// In a replay, the player can't choose anything. He sees the recorded choices, and the names of both players.
public sealed partial class GUIDraft_Phase2
{
    /// <summary>
    /// The titles above both decks in a draft in which the player himself takes part. A replay shows `Obj_LeftUser_Replay` and
    /// `Obj_RightUser_Replay` instead.
    /// </summary>
    public SceneObject? Obj_LeftUser;
    public SceneObject? Obj_RightUser;

    public DraftReplayUser? Obj_LeftUser_Replay;
    public DraftReplayUser? Obj_RightUser_Replay;

    /// <summary>Tell which player gets each of the offered cards.</summary>
    public UILabel?[] offeredFor = [];

    private bool IsReplay => draft is { IsReplay: true };

    public void Replay_SetEachHrSelectData(DraftHrChoiceAnnounce? announce)
    {
        if (announce?.choiceList is not { Length: 2 } chosen)
        {
            App.Debug.LogError("DraftPhase2_Replay_AnnounceData is null");
            return;
        }
        int left = chosen[0].uid == draft?.Replayer?.uid ? 0 : 1;
        Take(ownDeck, chosen[left]);
        Take(otherDeck, chosen[1 - left]);
        ShowNames();

        void Take(DraftPlayerData player, DraftHRSelect herald)
        {
            player.SetUid(herald.uid);
            player.AddHrCard(herald.hrId, GUIDraft.HeraldLevel, draft?.FindReplayPlayer(herald.uid)?.deck?.hr?.skinId ?? 0);
        }
    }

    public void Replay_OnSelectSet(int index)
    {
        if (index is not (0 or 1) || offerNow is not { } offer)
            return;
        offerNow = null;
        RunPatiently(Replay_Take(offer.cardList[index], index));
    }

    /// <summary>Shows what the opponent has chosen. In a live draft, the player doesn't see that.</summary>
    /// <param name="chosen">The pair that the opponent chose. He kept its `myCard…`, and the player got its `opponentCard…`.</param>
    public void Replay_OnRecvSelectCardByEnemy(DraftSelectCardInfo chosen)
    {
        ownDeck.AddHideCard(chosen.opponentCardId, chosen.opponentCardLevel);
        otherDeck.AddHideCard(chosen.myCardId, chosen.myCardLevel);
        ShowDecks();
    }

    private IEnumerator Replay_Take(DraftSelectCardInfo chosen, int index)
    {
        draft!.IsReplayPaused = true;
        ShowTaken(chosen, index);
        yield return Wait.Seconds(ShowChosen);
        draft.IsReplayPaused = false;
        Refresh();
    }

    private void ShowNames()
    {
        Obj_LeftUser.Show(!IsReplay);
        Obj_RightUser.Show(!IsReplay);
        Btn_LeftSelect.Show(!IsReplay);
        Btn_RightSelect.Show(!IsReplay);
        PlayerList.Player? left = draft?.FindReplayPlayer(ownDeck.uid);
        PlayerList.Player? right = draft?.FindReplayPlayer(otherDeck.uid);
        Obj_LeftUser_Replay.OrNone()?.SetReplayUserIcon(left);
        Obj_RightUser_Replay.OrNone()?.SetReplayUserIcon(right);
        for (int i = 0; i < offeredFor.Length; i++)
        {
            bool isLeft = i % 2 == 0;
            string? name = (isLeft ? left : right)?.nick;
            offeredFor[i].Write(name ?? StringTable.Get(isLeft ? "DRAFT_FOR_YOU" : "DRAFT_FOR_THEM"));
        }
    }
}
