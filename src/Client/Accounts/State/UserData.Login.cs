using System.Collections;
using K.HTTP;
using K.Utils;

namespace RuneClash.Accounts;

// Merges the reply to a login. This takes several frames, so that the title screen keeps moving.
public sealed partial class UserData
{
    public void PreProcessLogin()
    {
        tutorialSkipList.Clear();
        tutorialClearDic.Clear();
        foreach (int id in DB.Instance.tutorialTable.Keys)
            tutorialClearDic[id] = false;
    }

    /// <summary>
    /// Ends when everything is merged. The callback runs later, when the server has also sent the data of the arena and the shop.
    /// </summary>
    public IEnumerator ProcessLoginAsync(LoginResponse data, Action? onPostProcessFinish)
    {
        foreach (Action<LoginResponse> step in (Action<LoginResponse>[])[TakeAccount, TakeCards, TakeProgress, TakeLooks, TakeRest])
        {
            step(data);
            yield return null;
        }
        // What the player has seen is stored on each computer. When an existing account is used on this computer for the first time,
        // nothing is marked as seen yet, so mark everything.
        if (!IsNotCreatedNickName() && !Array.Exists(cards ?? [], static own => GetOwnCardSeen(own.cardBaseId)))
            Badge_FirstSetting();
        OnRequestArenaModeDatas(_ => ShopManager.Instance.OnRequestAction_ShopPackageDatas(_ => onPostProcessFinish?.Invoke(), 0));
    }

    /// <summary>
    /// Logs in again while the game runs. A new player needs this, for example, because the client has taken only the user and the session
    /// from his first login.
    /// </summary>
    public IEnumerator ReloginAsync()
    {
        TalkSystem.Instance.Restart();
        TeamChatManager.Instance.Clear(true);
        OnRestart();
        yield return MainSystem.Load_LogicMainAsync();
        MainSystem.Initialize_GameConfigAsset();
        OutGameConfigration.Init();
        PreProcessLogin();
        LoginResponse? reply = null;
        Send<LoginPreResponse>(
            new LoginPreRequest(SysInfo.Platform),
            _ =>
            {
                Send<LoginResponse>(
                    new LoginRequest(DateTime.Now, SysInfo.Platform),
                    login =>
                    {
                        reply = login;
                        return true;
                    }
                );
                return true;
            }
        );
        while (reply == null)
            yield return null;
        bool isDone = false;
        yield return ProcessLoginAsync(reply, () => isDone = true);
        while (!isDone)
            yield return null;
        // Only the title screen can lead back into a battle. The server may still offer one that has ended, until its result is stored.
        ClearGameRoomInfo();
        loginType = enumLoginType.Old;
    }

    /// <summary>Clears <see cref="ReviewState_"/>. It is stored on this computer and may come from another account.</summary>
    public static void OnFirstLogin() => ReviewState_ = ReviewState.None;

    /// <summary>Marks everything that the player owns as seen.</summary>
    public void Badge_FirstSetting()
    {
        SetOwnAllEmoticonSeen();
        SetOwnAllPlayerIconSeen();
        SetAllOwnHeraldSeen();
        SetAllOwnHeraldSkinSeen();
        SetOwnAllCardSeen();
        RefreshMainUIBadge();
    }

    public void SetOwnAllEmoticonSeen()
    {
        foreach (Emoticon own in emoticons.Where(static own => own.state != (int)EmoticonDataState.NotOwn))
            SetOwnEmoticonSeen(own.emoticonId, true);
    }

    public void SetOwnAllPlayerIconSeen()
    {
        foreach (
            PlayerIcon icon in playerIcons.Where(static icon =>
                icon.state != (int)PlayerIconDataState.NotOwn && !GetOwnPlayerIconSeen(icon.id)
            )
        )
            SetOwnPlayerIconSeen(icon.id, true);
    }

    public void SetAllOwnHeraldSeen() => SetSeen(IsHerald);

    public void SetAllOwnHeraldSkinSeen()
    {
        foreach (Skin skin in skins.Values.Where(static skin => skin.state == (int)CardDataState.Own && !GetOwnHeraldSkinSeen(skin.skinId)))
            SetOwnHeraldSkinSeen(skin.skinId, true);
    }

    public void SetOwnAllCardSeen() => SetSeen(static id => !IsHerald(id));

    private void SetSeen(Predicate<int> which)
    {
        foreach (
            Card card in (cards ?? []).Where(card =>
                card.state == (int)CardDataState.Own && which(card.cardBaseId) && !GetOwnCardSeen(card.cardBaseId)
            )
        )
            SetOwnCardSeen(card.cardBaseId, true);
    }

    private void TakeAccount(LoginResponse data)
    {
        SetUserData(data._now, data.user, data.sid);
        if (data.config != null)
        {
            MainSystem.configByServer = data.config;
            TeamHelper.SetLimits(data.config);
        }
        DB_OutGame.Instance.SetHrScheduler(data.hrSchedulerTable);
        items = [.. (data.items ?? []).Where(static item => item != null)];
    }

    private void TakeCards(LoginResponse data)
    {
        MakeCards(data.cards);
        if (data.decks != null)
        {
            decks = [.. data.decks.Where(static deck => deck != null).OrderBy(static deck => deck.deckNo)];
            DeckArrayResize();
        }
        CacheDeckWithCards();
        modeDecks = data.modeDecks ?? modeDecks;
        modeDeckPool = data.modeDeckPool ?? modeDeckPool;
        foreach (SimpleDeck deck in decks ?? [])
            deck.mapColor = GetDefaultMapColor_HR(deck.hrId);
        Parse_ResponseChargedItem(data.chargedItems, data._now, false);
        CurrentDeckIndex = data.user?.deckNo ?? 0;
        SetGameRoomInfoWithLoginResponse(data);
        Parse_ResponseMatchReward(data.matchRewardList);
        // otherwise quests that the server has removed would stay in their slots
        questTable.Clear();
        Parse_ResponseQuest(data.quests, data._now, true);
        SetFriends(data.friends);
    }

    private void TakeProgress(LoginResponse data)
    {
        MakeEmoticons(data.emoticons);
        SetEquipedEmoticon(data.emoticonSlot);
        SetFollows(data.followees);
        UpdateReplayLikes(data.replayLikes);
        UpdateReplayHeaders(data.replayHeaders);
        UpdateTeam(data.team);
        Parse_ResponseTutorial(data.user?.tutorials, true);
        NewSeason = data.newSeason;
        SetRankSeasonSchedule(data.seasonSchedule, data._now);
        SetTeamMissionSchedule(data.teamMissionSchedule);
        m_messageDic.Clear();
        toldMail.Clear();
        Parse_ResponseMessage(data.messages);
        // the mark on the mail button already stands for these, so don't announce them as new
        TakeUntold(data.messages);
        ClearLumenPass();
        SetLumenPassSchedule(data.lumenPassSeasonSchedule);
        SetLumenPass(data.lumenPass, 0, 0, data._now);
        lumenPassResetsTable.Clear();
        Parse_LumenPassResets(data.lumenPassResets, data._now);
        CardTrainingManager.Instance.SetTrainingClearInfo(data.cardTraining);
        SetModes(data.modes);
        m_LastModeInfo.Reset();
        SetPvpInfo(data.pvp);
        MakePlayerIcons(data.icons);
        Parse_PlayerIcon(data.iconId);
        Basic_Set_Skin();
        Parse_Skins(data.skins);
        SetEventList(true, data.eventList);
    }

    private void TakeLooks(LoginResponse data)
    {
        CacheCardDatas();
        Basic_Set_HeraldSkin();
        Deck_Set_HeraldSkin();
        ShopManager.Instance.TakeLogin(data);
    }

    private void TakeRest(LoginResponse data)
    {
        SetAttendance(data._now, data.attendance, data.eventAttendance, data.attendanceRewardList, data.eventAttendanceRewardList);
        UpdateTeamCoin(data.accumulateItems);
        userType = data.userType;
        userTypeDayCount = data.userTypeDayCount;
        IsLoaded = true;
        PreviousLoginTime = data.previousLoginTime;
        totalPlayCount = data.totalPlayCount;
        UpdateContinuousLogin(data.fq7);
        // Forget flags that the server doesn't have. Otherwise the next change would send them again, because each change sends all flags.
        m_ContentProduceData.Clear();
        RecvContentProduceData(data.progressData);
        TeamMissionReward = data.teamMissionReward;
        UpdateTeamLumenPass(data.lumenPassTeam);
        if (!IsNotCreatedNickName())
            MainSystem.LogManager.SendLog_Login();
        prevGoodsDataClear();
        prevGemDataClear();
        News.TellLogin(data);
    }
}
