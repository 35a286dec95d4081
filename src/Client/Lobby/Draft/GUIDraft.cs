using System.Collections;
using K.NetworkPackets;
using Orvick;
using RuneClash.Net;

namespace RuneClash.Lobby;

public sealed class GUIWindow_Draft : GUIWindow
{
    public GUIWindow_Draft() => m_PrefabPath = "ui/Draft/DraftUI";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowBackgroundImage(OutGameBg.BGType.DeckEditor);
}

/// <summary>
/// The window in which two players draft their decks. Each of them chooses a Herald, and then four times one of two pairs of cards. The
/// server decides what is offered and how long the players have. When the time is up, the window waits for the server.
/// </summary>
public sealed partial class GUIDraft : GUIWindowBase, IDraftWindow
{
    public GUIDraft_Phase1? Phase1;
    public GUIDraft_Phase2? Phase2;
    public ProgressBar? m_TimeProgress;
    public UILabel? Label_TimerRemain;

    private float phaseTotalTime;
    private double phaseEnd;
    private Routine? countDown;

    /// <summary>The level of all Heralds in a draft. It depends on the mode and not on the player.</summary>
    internal static int HeraldLevel =>
        PlayerList.HeraldLevelOfRank(DB.Instance.FindModeConfigProperty((int)GAME_TYPE.Arena_draft)?.RANK ?? 1);

    public bool IsFirstPhase2 => Phase2 is { IsFirstPhase2: true };

    /// <summary>
    /// The draft was restored after a lost connection, and no phase has begun since. Phase 1 then keeps the player's choice, and phase 2
    /// can begin without an offer.
    /// </summary>
    internal bool IsResumed { get; set; }

    private static UserData Player => MainSystem.userData;

    private static VelmoraSDK.LogManager.KDraftLog DraftLog => MainSystem.LogManager.DraftLog;

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        Initialize();
        SetSpeedSprite(false);
        EndRoutine(countDown);
        countDown = RunPatiently(CountDown());
    }

    public void Initialize()
    {
        IsResumed = false;
        Phase1?.Initialize(this);
        Phase2?.Initialize(this);
        ShowPhase(true);
    }

    public void BeginDraft(DraftHrList? offer, float entranceTime)
    {
        if (offer == null)
        {
            CloseWindow(true);
            return;
        }
        ShowPhase(true);
        Phase1?.Begin(offer.hrList);
        DraftLog.SetHrChoiceTime(offer.selectionSecond);
        BeginTimer(offer.selectionSecond, offer.endTime, offer._now, (float)Clock.Awake - entranceTime);
    }

    public void SetEachHrSelectData(DraftHrChoiceAnnounce announce) => Phase2?.SetEachHrSelectData(announce);

    public void BeginPhase2(DraftCardList? offer, long endTime, long now, long total)
    {
        ShowPhase(false);
        if (offer == null && !IsResumed)
        {
            CloseWindow(true);
            return;
        }
        Phase2?.Begin(offer);
        if (offer != null)
        {
            total = offer.selectionSecond;
            endTime = offer.endTime;
            now = offer._now;
        }
        DraftLog.SetCardChoiceTime(total);
        BeginTimer(total, endTime, now, 0);
        Player.ResumeDraftData = null;
    }

    /// <summary>Lets the players choose a board after the last cards. Only a demo calls this.</summary>
    public void BeginPhase2MapSelect(DraftMapList offer) => Phase2?.Step4_MapSelect(offer);

    public void OnRecvSelectSet(DraftCardList offer) => Phase2?.OnRecvSelectSet(offer);

    public void OnRecvSelectCardByEnemy(DraftCardChoiceAnnounce announce) => Phase2?.OnRecvSelectCardByEnemy(announce);

    public void ResumeDraft()
    {
        if (Player.ResumeDraftData is not { } state)
        {
            App.Debug.LogError("[Draft]Saved ResumeData is null");
            return;
        }
        if (state.draftInfos is not { Length: 2 } players)
        {
            App.Debug.LogError("[Draft]Resume DraftInfo count is not 2");
            return;
        }
        if (Array.TrueForAll(players, static player => player.hrId != 0))
        {
            Phase2?.SetEachHrSelectData(
                new DraftHrChoiceAnnounce
                {
                    choiceList = Array.ConvertAll(players, static player => new DraftHRSelect { uid = player.uid, hrId = player.hrId }),
                }
            );
            Phase2?.SetResumeData(state);
        }
        else
        {
            Phase1?.SetResumeData(state);
        }
        IsResumed = true;
        if (Player.ResumeDraftCardList is { } offer)
            BeginPhase2(offer, 0, 0, 0);
    }

    /// <summary>A player can't leave a draft. Only a replay can be left.</summary>
    public override bool onBack()
    {
        if (!IsReplay)
            return false;
        (Player.LastReplay, Player.ReplayPlayPosition) = (null, ReplayPlayPosition.None);
        // end it now, because the battle could still begin while the window fades out
        EndReplay();
        return base.onBack();
    }

    private IEnumerator CountDown()
    {
        while (true)
        {
            float left = (float)Math.Max(phaseEnd - PhaseTime, 0);
            m_TimeProgress
                .OrNone()
                ?.value =
                    left <= 0 ? 0
                    : phaseTotalTime > 0 ? Math.Min(left / phaseTotalTime, 1)
                    : 1;
            Label_TimerRemain.Write(Numerals.Of((int)left));
            yield return null;
        }
    }

    private void ShowPhase(bool isFirst)
    {
        Phase1.Show(isFirst);
        Phase2.Show(!isFirst);
    }

    /// <param name="end">The end of the phase in milliseconds, by the server's clock. `now` uses the same clock.</param>
    /// <param name="offset">Seconds by which the window has opened later than planned. The countdown is shorter by this time.</param>
    private void BeginTimer(long total, long end, long now, float offset)
    {
        phaseTotalTime = total;
        phaseEnd = PhaseTime + (end / 1000) - (now / 1000) - offset;
    }
}
