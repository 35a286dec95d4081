using K.Network;
using K.NetworkPackets;
using KDraftLog = Orvick.VelmoraSDK.LogManager.KDraftLog;

namespace RuneClash.Net;

// In one mode of the arena both players make their decks at the battle server, turn by turn, before they fight.
public partial class NetworkClientForGame
{
    /// <summary>Choices in a draft after which both decks are complete.</summary>
    private const int LastChoice = 4;

    private const float EntranceSeconds = 2;

    /// <summary>None while it is closed.</summary>
    public Func<IDraftWindow?> DraftWindow { get; set; } =
        static () => MainSystem.GUIMgr.GetUI<GUIWindow_Draft>() is { } window && window.IsVisible() ? window.GetUI<GUIDraft>() : null;

    /// <summary>Opens it and lets the action run on it.</summary>
    public Action<Action<IDraftWindow>>? OpenDraftWindow { get; set; } =
        static action =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_Draft>(window =>
            {
                if (window.GetUI<GUIDraft>() is { } view)
                    action(view);
            });

    /// <summary>What comes while the table is still being laid, as all at once to a machine that slept; none once it stands.</summary>
    private List<RecvPacket>? tooEarly;

    /// <summary>What the server's clock showed with its last ping.</summary>
    private long heardAt;

    private static KDraftLog DraftLog => MainSystem.LogManager.DraftLog;

    private void OnDraft(RecvPacket p)
    {
        // as patient as the battle: a line that was gone for some seconds needs as many again until something comes through
        Line.SetPingTimeOut(MainSystem.ConfigTcp.connectionFailPopup_ShowTimeMs);
        if (tooEarly != null)
        {
            tooEarly.Add(p);
            return;
        }
        switch ((CmdNo)p.cmdNo)
        {
            case CmdNo.draftHrList when Read<DraftHrList>(p) is { } offer:
                BeginDraft(offer);
                break;
            case CmdNo.draftHrChoiceAnnounce when Read<DraftHrChoiceAnnounce>(p) is { } announce:
                ShowHeralds(announce);
                break;
            case CmdNo.draftCardList when Read<DraftCardList>(p) is { } offer:
                ShowOffer(offer);
                break;
            case CmdNo.draftCardChoiceAnnounce when Read<DraftCardChoiceAnnounce>(p) is { } announce:
                DraftWindow()?.OnRecvSelectCardByEnemy(announce);
                break;
            case CmdNo.draftDone when Read<DraftDone>(p) is { } done:
                BeginDrafted(done);
                break;
            case CmdNo.resumeDraft when Read<ResumeDraft>(p) is { } state:
                Resume(state);
                break;
        }
    }

    private void BeginDraft(DraftHrList offer)
    {
        float entrance = (float)Clock.Awake + EntranceSeconds;
        Player.OpenBattle();
        if (Player.ResumeDraftData == null)
            tooEarly = [];
        MainSystem.AllBlockUI(true);
        if (UserData.Option_Vibrate_Match)
            MainSystem.Vibrate();
        NetworkClientForMatch.OnPlayMatchingSound();
        MainSystem.ShowCenterToast(
            StringTable.Get("ENTRY_PROCESS_FIND_ENEMY_MSG"),
            false,
            FoundToastSeconds,
            () =>
                ShowBehindCurtain(() =>
                {
                    MainSystem.AllBlockUI(false);
                    // whoever came back has his pairs already: the other chose meanwhile
                    if (Player is { ResumeDraftData: null, ResumeDraftCardList: not null })
                        return;
                    OpenDraftWindow?.Invoke(window =>
                    {
                        if (Player.ResumeDraftData != null)
                            window.ResumeDraft();
                        if (Player.ResumeDraftCardList == null)
                            window.BeginDraft(offer, entrance);
                        HearTooEarly();
                    });
                })
        );
    }

    private void HearTooEarly()
    {
        List<RecvPacket> all = tooEarly ?? [];
        tooEarly = null;
        all.ForEach(OnDraft);
    }

    /// <summary>The room of the battle comes into sight and gives way to what happens behind it.</summary>
    private static void ShowBehindCurtain(Action then)
    {
        if (MainSystem.loadingScene is not { } curtain)
        {
            then();
            return;
        }
        curtain.ShowVersusBgFade(
            true,
            () =>
            {
                then();
                curtain.ShowVersusBgFade(false, null);
            }
        );
    }

    /// <summary>While a draft that was left is not rebuilt yet, only what is kept of it changes.</summary>
    private void ShowHeralds(DraftHrChoiceAnnounce announce)
    {
        if (Player.ResumeDraftData is { } left)
        {
            foreach (DraftInfos own in left.draftInfos)
                own.hrId = Array.Find(announce.choiceList, choice => choice.uid == own.uid)?.hrId ?? own.hrId;
        }
        else
        {
            OnDraftWindow(window => window.SetEachHrSelectData(announce));
        }
    }

    private void ShowOffer(DraftCardList offer)
    {
        // one that waited for a machine that slept has less time left than when it was made
        offer._now = Math.Max(offer._now, heardAt);
        if (Player.ResumeDraftData != null)
        {
            Player.ResumeDraftCardList = offer;
            OnDraftWindow(static window => window.ResumeDraft());
        }
        else if (DraftWindow() is { } open)
        {
            if (open.IsFirstPhase2)
                open.BeginPhase2(offer, 0, 0, 0);
            else
                open.OnRecvSelectSet(offer);
        }
    }

    private void OnDraftWindow(Action<IDraftWindow> action)
    {
        if (DraftWindow() is { } open)
            action(open);
        else
            OpenDraftWindow?.Invoke(action);
    }

    private void BeginDrafted(DraftDone done)
    {
        LogOffers(done.cardList);
        done.PostProcess();
        Player.Parse_ResponseRanking(done.players);
        PlayerList.Player? own = Own(done.players);
        PlayerList.Player? other = done.players?.LastOrDefault(static player => player.uid != MainSystem.userId);
        if (other != null)
            DraftLog.SetEnemyRankPoint(other.point);
        DraftLog.SetElo(own?.modeElo ?? -1, other?.modeElo ?? -1);
        K.NetworkPackets.Card[] cards = own?.deck?.cards ?? [];
        for (int i = cards.Length / 2; i < cards.Length; i++)
            DraftLog.SetEnemyChoiceCard(i - (cards.Length / 2) + 1, cards[i].cardBaseId);

        Player.gameRoom.isReconnect = false;
        SetUp(enumPlayMode.ArenaDraft, done.gameRule, done.randomseed, done.players, null, GAME_TYPE.Arena_draft);
        (Player.ResumeDraftData, Player.ResumeDraftCardList) = (null, null);
        if (other != null)
        {
            MainSystem.LogManager.MatchGameType = GAME_TYPE.Arena_draft;
            MainSystem.LogManager.SendLog_MatchingSuccess(other.uid);
        }
        MainSystem.LogManager.SendLog_Draft();
        ShowVersus(() => GoToGameScene(Line, Player.gameRoom.isFriendlyMatch, false, GAME_TYPE.Arena_draft));
    }

    private static void LogOffers(DraftDone.DoneCardSelectInfo? offers)
    {
        if (offers == null)
            return;
        LogDraftSelectCardInfo?[] steps = [offers.selectionSet1, offers.selectionSet2, offers.selectionSet3, offers.selectionSet4];
        for (int i = 0; i < steps.Length; i++)
            DraftLog.SetCardList(
                i + 1,
                new[] { steps[i]?.selection1, steps[i]?.selection2 }
                    .OfType<DraftSelectCardInfo>()
                    .Select(static pair => (pair.myCardId, pair.opponentCardId))
            );
    }

    private void Resume(ResumeDraft state)
    {
        if (state.choiceCards == null || state.draftInfos == null)
        {
            Debug.LogError("[Draft] ResumeDraft data choice, draftInfo is null");
            return;
        }
        if (state.draftInfos.Length < 2)
        {
            Debug.LogErrorFormat("[Draft]ResumeDraft Draftinfos length = {0}", state.draftInfos.Length);
            return;
        }
        bool areChosen = state.draftInfos[0].hrId != 0 && state.draftInfos[1].hrId != 0;
        if (Array.Find(state.draftInfos, static info => info.uid == MainSystem.userId) is not { } own)
            return;
        // what was offered when he came back before is old
        Player.ResumeDraftCardList = null;
        if (own.hrId != 0)
            LogHerald(state, areChosen);
        if (!areChosen && own.hrId != 0)
        {
            OnDraftWindow(window =>
            {
                Player.ResumeDraftData = state;
                window.ResumeDraft();
            });
            return;
        }
        RememberArenaCounts();
        Player.ResumeDraftData = state;
        // whoever has chosen before the other sees the table until that one has; else the server's next offer goes on from here, and is on its way
        bool isAhead = Array.Exists(state.draftInfos, other => own.cardChoiceCount == other.cardChoiceCount + 1);
        if (!areChosen || !(isAhead || (own.cardChoiceCount >= LastChoice && own.mapId != 0)))
            return;
        OnDraftWindow(window =>
        {
            window.Initialize();
            window.ResumeDraft();
            // an offer that came before the window was there has begun it
            if (Player.ResumeDraftData != null)
                window.BeginPhase2(null, state.endTime, state._now, SecondsOfCards(state));
        });
    }

    /// <summary>For all choices, from the first offer on.</summary>
    private static long SecondsOfCards(ResumeDraft state) =>
        Array.Find(state.draftQueue ?? [], static step => step._cmdno == (int)CmdNo.draftCardList) is { } first
            ? (first.endTimeMs - first.eventTimeMs) / 1000
            : 0;

    private static void LogHerald(ResumeDraft state, bool areChosen)
    {
        if (state.GetReplayDraftQueue(MainSystem.userId, CmdNo.draftHrList) is { } offered)
        {
            DraftLog.SetHrList(offered.hrList);
            if (areChosen)
                DraftLog.SetHrChoiceTime(offered.endTimeMs / 1000);
        }
        if (state.GetReplayDraftQueue(MainSystem.userId, CmdNo.draftHrChoice) is { } chosen)
            DraftLog.SetHrChoiceTime(chosen.eventTimeMs / 1000);
    }
}
