using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>
/// The result screen of a battle. The buttons that leave it have no effect while the result is being presented. Call its methods in this
/// order: <see cref="Init"/>, <see cref="BeginProduce"/>, <see cref="SetUserInfo"/>, <see cref="SetResult"/>, <see cref="SetBtnWithMode"/>.
/// </summary>
public abstract partial class BaseInGameEndUI : GUIWindowBase
{
    public enum enumWinType
    {
        Win = 0,
        Draw = 1,
        Lose = 2,
    }

    /// <summary>Seconds until the buttons that leave the result screen have an effect, if there is no animation.</summary>
    private const float ShortestProduce = 1;

    /// <summary>Sounds for victory, draw and defeat. The index is the <see cref="enumWinType"/>.</summary>
    public UIAudioSFX? uiAudioSFX;

    /// <summary>Advice for the next battle, shown after a defeat.</summary>
    public GameTipItem? gameTip;

    /// <summary>Tells why the battle ended as it did.</summary>
    public SceneObject? reasonRoot;

    public UILabel? reasonLabel;

    /// <summary>Distance by which <see cref="reasonLabel"/> is moved up when another text is shown below it.</summary>
    public float reasonShift;

    public ClipPlayer? titleAnimationComponent;
    public UITexture? banner;
    public UILabel? wordLabel;

    /// <summary>Shows the player's Herald, or that of the winner to someone who only watched.</summary>
    public VictorStand? victor;

    public string InGameResultWinAnimation = "IngameResult_Win";
    public string InGameResultDrawAnimation = "IngameResult_Draw";
    public string InGameResultLoseAnimation = "IngameResult_Lose";

    protected ReplayHeader? curGameReplayHeader;
    protected GameUser? meUser;
    protected GameUser? otherUser;
    protected Action? exitAction;
    private bool isProduce;
    private float produceTick;

    protected static GameMain Match => MainSystem.GameMain;

    protected static UserData Player => MainSystem.userData;

    protected static UserData.BaseRoomInfo Room => Player.GetRoom(Match.IsObserve);

    /// <summary>Whether the player himself fought in a ranked or friendly match. All other battles have play modes of their own.</summary>
    protected static bool IsLiveMatch => Match.PlayMode_ is enumPlayMode.Multi or enumPlayMode.MultiWithAI;

    /// <summary>Whether the player only watched this battle. Then he is told who has won, and gets no advice.</summary>
    protected bool IsOthers => Match.IsObserve || WatchedBattle.Current != null || (Match.IsReplay && meUser?.UserId != MainSystem.userId);

    /// <summary>Whether the result is still being presented.</summary>
    public bool IsProducing => isProduce;

    /// <param name="exit">Called by the button that leaves the result screen. Fighting again and watching the replay don't call it.</param>
    public virtual void Init(Action? exit)
    {
        exitAction = exit;
        SetBtnOff();
    }

    public virtual void BeginProduce()
    {
        produceTick = 0;
        isProduce = true;
    }

    public virtual void EndProduce() => isProduce = false;

    public virtual void SetUserInfo(GAME_TYPE gameType)
    {
        meUser = Match.UserManager_.BottomUser;
        otherUser = Match.UserManager_.TopUser;
    }

    /// <param name="modifyItems">By how much the battle has changed the player's items and rank points.</param>
    /// <param name="benefitRatio">Percentage by which the Herald's mastery has reduced the loss from a defeat.</param>
    public virtual void SetResult(
        enumGameResult result,
        GAME_TYPE gameType,
        List<Item>? modifyItems,
        ReplayHeader? replayHeader,
        int benefitRatio
    )
    {
        curGameReplayHeader = replayHeader;
        if (Room.isFriendlyMatch && IsLiveMatch && replayHeader != null)
            ReplaySharing.Send(replayHeader, null);
    }

    [TrellisEventHandler]
    public virtual void OnTapBtn()
    {
        if (!isProduce)
            OnExitAction();
    }

    public override bool onBack()
    {
        OnTapBtn();
        return false;
    }

    /// <summary>Closes the window and runs the exit action, which runs only once.</summary>
    protected void OnExitAction()
    {
        Action? exit = exitAction;
        exitAction = null;
        CloseWindow(true);
        exit?.Invoke();
    }

    /// <param name="seconds">Length of the animation. The buttons that leave the result screen have no effect before its end.</param>
    protected void HoldFor(float seconds) => produceTick = seconds > 0 ? seconds : ShortestProduce;

    /// <summary>The outcome for this team.</summary>
    protected static enumWinType OutcomeOf(enumGameResult result, enumTeam team) =>
        result switch
        {
            enumGameResult.BlueWin => team == enumTeam.Blue ? enumWinType.Win : enumWinType.Lose,
            enumGameResult.RedWin => team == enumTeam.Red ? enumWinType.Win : enumWinType.Lose,
            _ => enumWinType.Draw,
        };

    protected static enumWinType Against(enumWinType outcome) =>
        outcome switch
        {
            enumWinType.Win => enumWinType.Lose,
            enumWinType.Lose => enumWinType.Win,
            _ => outcome,
        };

    /// <summary>The outcome that is presented. Someone who only watched sees a victory, whichever side has won.</summary>
    private enumWinType ShownOutcome(enumWinType outcome) => IsOthers && outcome == enumWinType.Lose ? enumWinType.Win : outcome;

    protected void PlayOutcome(enumWinType outcome)
    {
        outcome = ShownOutcome(outcome);
        uiAudioSFX.OrNone()?.PlaySFX((int)outcome);
        PlayMusic(outcome);
    }

    /// <summary>Plays the sounds of a victory or a defeat after battles without this screen.</summary>
    public static void PlayFanfare(bool hasWon)
    {
        AudioManager.PlayWhole(hasWon ? "sound/BGM/result_win" : "sound/BGM/result_lose");
        PlayMusic(hasWon ? enumWinType.Win : enumWinType.Lose);
    }

    private static void PlayMusic(enumWinType outcome)
    {
        EnumSoundData music = outcome == enumWinType.Win ? EnumSoundData.victory_bgm : EnumSoundData.defeat_bgm;
        if (AudioManager.GetFilePath(music) is { } path && AudioClipCache.GetAudioClip(path, AudioClipCache.Type.Bgm) is { } clip)
            AudioManager.PlayBGM(clip, true);
    }

    protected void ShowTitle(enumWinType outcome)
    {
        enumWinType shownOutcome = ShownOutcome(outcome);
        GameUser? shownPlayer = shownOutcome == outcome ? meUser : otherUser;
        outcome = shownOutcome;
        (string cloth, string word, string clip) = outcome switch
        {
            enumWinType.Win => ("win", "VICTORY", InGameResultWinAnimation),
            enumWinType.Lose => ("lose", "DEFEAT", InGameResultLoseAnimation),
            _ => ("draw", "DRAWN", InGameResultDrawAnimation),
        };
        if (banner.IsAlive())
            banner.mainTexture = Assets.LoadOrStandIn<Texture>("ui/pictures/banner_" + cloth);
        wordLabel.Write(
            IsOthers && outcome == enumWinType.Win
                ? StringTable.GetFormat("TXT_BATTLE_END_WINNER", shownPlayer?.NickName ?? "")
                : StringTable.Get("TXT_BATTLE_END_" + word)
        );
        victor.OrNone()?.Show(shownPlayer, outcome);
        if (!titleAnimationComponent.IsAlive() || !titleAnimationComponent.Play(clip))
            return;
        titleAnimationComponent.Rewind(clip);
        titleAnimationComponent.Sample();
    }

    protected void ShowReason(enumWinType outcome)
    {
        if (!reasonLabel.IsAlive() || meUser == null || otherUser == null)
            return;
        reasonLabel.text = StringTable.Get(BattleReason.Of(meUser, otherUser, outcome));
        bool isFollowed = gameTip.OrNone()?.rootToggle is { OwnActive: true } || (IsLiveMatch && Room.isFriendlyMatch);
        reasonLabel.Transform.LocalPosition = new(0, isFollowed ? reasonShift : 0, 0);
    }

    /// <summary>Shows advice after a defeat, but not after friendly matches.</summary>
    protected void InitGameTip(enumWinType outcome)
    {
        bool needsAdvice = outcome == enumWinType.Lose && !IsOthers && !(IsLiveMatch && Room.isFriendlyMatch);
        gameTip.OrNone()?.InitForWin(meUser?.Point ?? 0, otherUser?.Deck.HeraldCard?.CardBaseId ?? 0, needsAdvice);
    }

    /// <summary>Stores how many wins this battle has added towards the next reward box. The result screen and the lobby show it.</summary>
    protected static void Result_MatchReward() =>
        Player.lastReward_MatchRewardPoint = Player is { PvpInfo: { } now, PvpInfo_Bef: { } before }
            ? Math.Max(now.rewardWins - before.rewardWins, 0)
            : 0;

    /// <summary>Stores a change of rank. The lobby shows it.</summary>
    protected static void TellRankChange(TierRankProperty old, TierRankProperty reached)
    {
        Player.isNoticeRankChange = true;
        Player.prevTierRank = old;
        Player.nextTierRank = reached;
        Player.prevTopRank = Player.TopRank_pre;
        Player.nextTopRank = Player.TopRank;
    }

    protected override void HookFrame()
    {
        if (!isProduce || produceTick <= 0)
            return;
        produceTick -= Clock.Delta;
        if (produceTick > 0)
            return;
        produceTick = 0;
        EndProduce();
    }
}
