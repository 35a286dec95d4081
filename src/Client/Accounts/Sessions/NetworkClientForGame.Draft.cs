using K.Network;
using K.NetworkPackets;
using KDraftLog = Orvick.VelmoraSDK.LogManager.KDraftLog;

namespace RuneClash.Net;

// In the draft mode of the arena, both players build their decks at the same time at the battle server before they fight.
public partial class NetworkClientForGame
{
    /// <summary>Number of card choices that each player makes.</summary>
    private const int LastChoice = 4;

    private const float EntranceSeconds = 2;

    /// <summary>Returns null while the window is closed.</summary>
    public Func<IDraftWindow?> DraftWindow { get; set; } =
        static () => MainSystem.GUIMgr.GetUI<GUIWindow_Draft>() is { } window && window.IsVisible() ? window.GetUI<GUIDraft>() : null;

    /// <summary>Opens the window, then runs the action on it.</summary>
    public Action<Action<IDraftWindow>>? OpenDraftWindow { get; set; } =
        static action =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_Draft>(window =>
            {
                if (window.GetUI<GUIDraft>() is { } view)
                    action(view);
            });

    /// <summary>
    /// Packets that arrive while the window of a new draft opens. Many can come at once after the computer slept. null at all other times.
    /// </summary>
    private List<RecvPacket>? earlyPackets;

    /// <summary>Server time of the last ping.</summary>
    private long lastPingTime;

    private static KDraftLog DraftLog => MainSystem.LogManager.DraftLog;

    private void OnDraft(RecvPacket p)
    {
        // Use the longer timeout of a battle. After a network failure of some seconds, packets can need several more seconds to arrive.
        Line.SetPingTimeOut(MainSystem.ConfigTcp.connectionFailPopup_ShowTimeMs);
        if (earlyPackets != null)
        {
            earlyPackets.Add(p);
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
            earlyPackets = [];
        MainSystem.AllBlockUI(true);
        if (UserData.Option_Vibrate_Match)
            MainSystem.Vibrate();
        NetworkClientForMatch.OnPlayMatchingSound();
        MainSystem.ShowCenterToast(
            StringTable.Get("ENTRY_PROCESS_FIND_ENEMY_MSG"),
            attachMouseY: false,
            FoundToastSeconds,
            () =>
                ShowBehindCurtain(() =>
                {
                    MainSystem.AllBlockUI(false);
                    // The player has reconnected, and both Heralds are chosen by now. The window already shows the card offer.
                    if (Player is { ResumeDraftData: null, ResumeDraftCardList: not null })
                        return;
                    OpenDraftWindow?.Invoke(window =>
                    {
                        if (Player.ResumeDraftData != null)
                            window.ResumeDraft();
                        if (Player.ResumeDraftCardList == null)
                            window.BeginDraft(offer, entrance);
                        HandleEarlyPackets();
                    });
                })
        );
    }

    private void HandleEarlyPackets()
    {
        List<RecvPacket> all = earlyPackets ?? [];
        earlyPackets = null;
        all.ForEach(OnDraft);
    }

    /// <summary>Fades the versus background in, runs <paramref name="then"/> while it covers the screen, and fades it out.</summary>
    private static void ShowBehindCurtain(Action then)
    {
        if (MainSystem.loadingScene is not { } curtain)
        {
            then();
            return;
        }
        curtain.ShowVersusBgFade(
            on: true,
            () =>
            {
                then();
                curtain.ShowVersusBgFade(false, null);
            }
        );
    }

    /// <summary>After a reconnect this only changes the data from which the next card offer restores the draft window.</summary>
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
        // The offer may have waited in `earlyPackets`. The time of the last ping corrects the countdown.
        offer._now = Math.Max(offer._now, lastPingTime);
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
        // an offer from an earlier reconnect is out of date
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
        // Show the window now if the player waits for the opponent's choice, or if his deck is complete. Otherwise the server's next offer
        // opens it.
        bool isAhead = Array.Exists(state.draftInfos, other => own.cardChoiceCount == other.cardChoiceCount + 1);
        if (!areChosen || !(isAhead || (own.cardChoiceCount >= LastChoice && own.mapId != 0)))
            return;
        OnDraftWindow(window =>
        {
            window.Initialize();
            window.ResumeDraft();
            // If an offer came before the window was open, `ResumeDraft` has already continued with it and cleared the data.
            if (Player.ResumeDraftData != null)
                window.BeginPhase2(null, state.endTime, state._now, SecondsOfCards(state));
        });
    }

    /// <summary>
    /// Seconds that the players have for all card choices together. All offers end at the same time, so the time of the first one counts. 0
    /// without an offer.
    /// </summary>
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
