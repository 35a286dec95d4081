using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>
/// The end of a battle. The steps come in this order: <see cref="Init"/>, <see cref="BeginProduce"/>, <see cref="SetUserInfo"/>,
/// <see cref="SetResult"/>, <see cref="SetBtnWithMode"/>. As long as the result is being presented the player can't leave.
/// </summary>
public abstract partial class BaseInGameEndUI : GUIWindowBase
{
    public enum enumWinType
    {
        Win = 0,
        Draw = 1,
        Lose = 2,
    }

    private const float ShortestProduce = 1;

    /// <summary>Victory, draw, defeat.</summary>
    public UIAudioSFX? uiAudioSFX;

    /// <summary>Something to try next time.</summary>
    public GameTipItem? gameTip;

    /// <summary>Says why it ended so.</summary>
    public SceneObject? reasonRoot;

    public UILabel? reasonLabel;

    /// <summary>So much it gives way to a second line.</summary>
    public float reasonShift;

    public ClipPlayer? titleAnimationComponent;
    public UITexture? banner;
    public UILabel? wordLabel;

    /// <summary>Where the Herald who won stands.</summary>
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

    /// <summary>A battle between two players, not one that is watched.</summary>
    protected static bool IsLiveMatch => Match.PlayMode_ is enumPlayMode.Multi or enumPlayMode.MultiWithAI;

    /// <summary>Whoever looks on is told who has won, and is given no advice.</summary>
    protected bool IsOthers => Match.IsObserve || WatchedBattle.Current != null || (Match.IsReplay && meUser?.UserId != MainSystem.userId);

    /// <summary>The result is still being presented.</summary>
    public bool IsProducing => isProduce;

    /// <param name="exit">Leads out of the battle.</param>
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

    /// <param name="modifyItems">What the battle changed.</param>
    /// <param name="benefitRatio">By so many percent the Herald's mastery has softened a defeat.</param>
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

    /// <summary>Who leaves, leaves once.</summary>
    protected void OnExitAction()
    {
        Action? exit = exitAction;
        exitAction = null;
        CloseWindow(true);
        exit?.Invoke();
    }

    /// <param name="seconds">Length of what is played; the player waits for it.</param>
    protected void HoldFor(float seconds) => produceTick = seconds > 0 ? seconds : ShortestProduce;

    /// <summary>How it ended for a side.</summary>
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

    /// <summary>Whoever looks on sees and hears a victory, whichever side it is.</summary>
    private enumWinType Told(enumWinType outcome) => IsOthers && outcome == enumWinType.Lose ? enumWinType.Win : outcome;

    protected void PlayOutcome(enumWinType outcome)
    {
        outcome = Told(outcome);
        uiAudioSFX.OrNone()?.PlaySFX((int)outcome);
        PlayMusic(outcome);
    }

    public static void PlayMusic(enumWinType outcome)
    {
        EnumSoundData music = outcome == enumWinType.Win ? EnumSoundData.victory_bgm : EnumSoundData.defeat_bgm;
        if (AudioManager.GetFilePath(music) is { } path && AudioClipCache.GetAudioClip(path, AudioClipCache.Type.Bgm) is { } clip)
            AudioManager.PlayBGM(clip, true);
    }

    protected void ShowTitle(enumWinType outcome)
    {
        GameUser? best = Told(outcome) == outcome ? meUser : otherUser;
        outcome = Told(outcome);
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
                ? StringTable.GetFormat("TXT_BATTLE_END_WINNER", best?.NickName ?? "")
                : StringTable.Get("TXT_BATTLE_END_" + word)
        );
        victor.OrNone()?.Show(best, outcome);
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

    /// <summary>Only who lost needs one, and not among friends.</summary>
    protected void InitGameTip(enumWinType outcome) =>
        gameTip
            .OrNone()
            ?.InitForWin(
                meUser?.Point ?? 0,
                otherUser?.Deck.HeraldCard?.CardBaseId ?? 0,
                outcome == enumWinType.Lose && !IsOthers && !(IsLiveMatch && Room.isFriendlyMatch)
            );

    /// <summary>The lobby shows what this battle added to the track of boxes.</summary>
    protected static void Result_MatchReward() =>
        Player.lastReward_MatchRewardPoint = Player is { PvpInfo: { } now, PvpInfo_Bef: { } before }
            ? Math.Max(now.rewardWins - before.rewardWins, 0)
            : 0;

    /// <summary>The lobby presents it.</summary>
    protected static void TellRankChange(TierRankProperty old, TierRankProperty reached)
    {
        Player.isNoticeRankChange = true;
        (Player.prevTierRank, Player.nextTierRank) = (old, reached);
        (Player.prevTopRank, Player.nextTopRank) = (Player.TopRank_pre, Player.TopRank);
    }

    protected override void HookFrame()
    {
        if (!isProduce || produceTick <= 0 || (produceTick -= Clock.Delta) > 0)
            return;
        produceTick = 0;
        EndProduce();
    }
}
