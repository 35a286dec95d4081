using K.HTTP;
using K.NetworkPackets;
using ReplayDraftQueue = K.HTTP.ReplayDraftQueue;

namespace RuneClash.Lobby;

// The replay of a draft, which comes before the replay of its battle. It shows what one of the two players saw, but the cards from his
// opponent's choices lie face up.
public sealed partial class GUIDraft
{
    /// <summary>Seconds for which both decks are shown at the end.</summary>
    private const float LastLook = 3;

    private const float FastSpeed = 2;

    /// <summary>Left edge of the title when there is no back button.</summary>
    private const int AtEdge = 36;

    /// <summary>Left edge of the title beside the back button.</summary>
    private const int BesideBack = 108;

    public SceneObject? Obj_NormalSpeed;
    public SceneObject? Obj_FastSpeed;
    public SceneObject? Obj_Back;
    public UILabel? Label_Title;

    private ReplayDraftQueue[] replayData = [];
    private int replayQueueIndex;
    private double replayTime;
    private double replayEndTimeStamp;
    private PlayerList.Player[] replayPlayerInfo = [];
    private Action? replayProduceCompleteAction;
    private bool isFastReplay;

    public bool IsReplay => replayData.Length > 0;

    /// <summary>The player whose view of the draft is shown.</summary>
    public PlayerList.Player? Replayer { get; private set; }

    /// <summary>Stops the time of the replay while a chosen pair of cards, one for each player, is being shown.</summary>
    internal bool IsReplayPaused { get; set; }

    /// <summary>The clock of the countdown. A replay uses scaled time, because the player can speed it up.</summary>
    private double PhaseTime => IsReplay ? Clock.Now : Clock.Awake;

    /// <param name="replayed">The player whose view of the draft is shown.</param>
    /// <param name="completed">Starts the replay of the battle.</param>
    public void BeginReplayDraft(ReplayDraftQueue[] queue, PlayerList.Player replayed, PlayerList.Player[] players, Action? completed)
    {
        replayData = queue;
        Replayer = replayed;
        replayPlayerInfo = players;
        replayProduceCompleteAction = completed;
        replayQueueIndex = 0;
        replayTime = 0;
        replayEndTimeStamp = 0;
        IsReplayPaused = false;
        SetSpeedSprite(false);
    }

    [TrellisEventHandler]
    public void OnClick_FastMode() => SetSpeedSprite(!isFastReplay);

    public void SetSpeedSprite(bool fast)
    {
        Obj_NormalSpeed.Show(IsReplay && !fast);
        Obj_FastSpeed.Show(IsReplay && fast);
        Obj_Back.Show(IsReplay);
        if (Label_Title is { leftAnchor: { } edge })
        {
            edge.absolute = IsReplay ? BesideBack : AtEdge;
            Label_Title.UpdateAnchors();
        }
        if (!IsReplay)
            return;
        isFastReplay = fast;
        Clock.Scale = fast ? FastSpeed : 1;
    }

    public PlayerList.Player? FindReplayPlayer(long uid) => Array.Find(replayPlayerInfo, player => player.uid == uid);

    /// <summary>Ends the replay, so that its speed doesn't apply to anything else.</summary>
    public override void onClose()
    {
        EndReplay();
        base.onClose();
    }

    protected override void HookFrame()
    {
        if (!IsReplay)
            return;
        if (MainSystem.GUIMgr.GetLastWindow() != owner)
        {
            // Wait while the viewer reads the description of a card or a message. The battle that follows would close it.
            phaseEnd += Clock.Delta;
            replayEndTimeStamp += Clock.Delta;
            return;
        }
        if (IsReplayPaused)
            return;
        replayTime += Clock.Delta * 1000.0;
        ReplayDraftController();
    }

    /// <summary>Sets the speed again when the window is restored, because <see cref="GameApplicationPause"/> resets it.</summary>
    protected override void HookPaused(bool paused)
    {
        if (!paused && IsReplay)
            SetSpeedSprite(isFastReplay);
    }

    protected override void HookDestroyed() => EndReplay();

    private void ReplayDraftController()
    {
        if (replayQueueIndex == replayData.Length)
        {
            if (Clock.Now - replayEndTimeStamp <= LastLook)
                return;
            Action? completed = replayProduceCompleteAction;
            EndReplay();
            completed?.Invoke();
            return;
        }
        if (replayTime < replayData[replayQueueIndex].eventTimeMs)
            return;
        ReplayDraftQueue step = replayData[replayQueueIndex++];
        replayEndTimeStamp = Clock.Now;
        if (step.uid == Replayer?.uid)
            ShowOwn(step);
        else if ((CmdNo)step._cmdno == CmdNo.draftCardChoice)
            ShowChoiceOfOther(step);
        if ((CmdNo)step._cmdno == CmdNo.draftHrChoiceAnnounce)
            Phase2?.Replay_SetEachHrSelectData(new DraftHrChoiceAnnounce { choiceList = step.choiceList ?? [], _now = step.eventTimeMs });
        else if ((CmdNo)step._cmdno == CmdNo.draftMapChoice)
            Phase2?.Replay_OnMapSelect(new DraftMapChoice { mapId = step.mapId });
    }

    private void ShowOwn(ReplayDraftQueue step)
    {
        int seconds = (int)((step.endTimeMs - step.eventTimeMs) / 1000);
        switch ((CmdNo)step._cmdno)
        {
            case CmdNo.draftHrList:
                BeginDraft(
                    new DraftHrList
                    {
                        hrList = step.hrList ?? [],
                        endTime = step.endTimeMs,
                        _now = step.eventTimeMs,
                        selectionSecond = seconds,
                    },
                    entranceTime: (float)Clock.Awake
                );
                break;
            case CmdNo.draftHrPick:
                Phase1?.Replay_SelectHRPick(step.hrId);
                break;
            case CmdNo.draftHrChoice:
                Phase1?.Replay_SelectHRChoice(step.hrId);
                break;
            case CmdNo.draftCardList:
                DraftCardList offer = new()
                {
                    cardList = step.cardList ?? [],
                    endTime = step.endTimeMs,
                    _now = step.eventTimeMs,
                    selectionSecond = seconds,
                };
                if (IsFirstPhase2)
                    BeginPhase2(offer, 0, 0, 0);
                else
                    OnRecvSelectSet(offer);
                break;
            case CmdNo.draftCardChoice:
                Phase2?.Replay_OnSelectSet(step.index);
                break;
            case CmdNo.draftMapPick:
                Phase2?.Replay_OnMapPick(new DraftMapPick { mapId = step.mapId });
                break;
        }
    }

    /// <summary>
    /// Shows the pair of cards that the opponent has chosen. `step` contains only the index of this pair in his last offer.
    /// </summary>
    private void ShowChoiceOfOther(ReplayDraftQueue step)
    {
        int offer = Array.FindLastIndex(
            replayData,
            replayQueueIndex - 1,
            earlier => (CmdNo)earlier._cmdno == CmdNo.draftCardList && earlier.uid == step.uid
        );
        if (
            offer >= 0
            && replayData[offer].cardList is { } sets
            && step.index >= 0
            && step.index < sets.Length
            && sets[step.index] is { myCardId: not 0, opponentCardId: not 0 } chosen
        )
            Phase2?.Replay_OnRecvSelectCardByEnemy(chosen);
    }

    private void EndReplay()
    {
        if (!IsReplay)
            return;
        double left = phaseEnd - PhaseTime;
        replayData = [];
        // The window stays visible until the battle begins. Its countdown now uses the other clock, and must not jump.
        phaseEnd = PhaseTime + left;
        Replayer = null;
        replayPlayerInfo = [];
        replayProduceCompleteAction = null;
        Clock.Scale = 1;
    }
}
