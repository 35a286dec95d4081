using System.Collections.Generic;
using Gantry;
using K.HTTP;
using K.Logic;
using K.NetworkPackets;
using Trellis;

namespace RuneClash.Battle;

/// <summary>
/// After a battle about towers: first both players with what they took, and why it ended so; after a live match a second page
/// with what the player gained.
/// </summary>
public sealed partial class InGameEndUI_TowerDestory : BaseInGameEndUI
{
    public enum PagePhase
    {
        User = 0,
        UserWithLumenPassReward = 1,
        Reward = 2,
    }

    public SceneObject? userRoot;
    public SceneObject? myUserRoot;
    public SceneObject? enemyUserRoot;
    public InGameEndUserInfo_TowerDestroy? meUserInfo;
    public InGameEndUserInfo_TowerDestroy? otherUserInfo;
    public SceneObject?[] friendlyRoot = [];
    public SceneObject?[] trainingRoot = [];
    public SceneObject? lumenpassRewardRoot;
    public SceneObject? rewardRoot;

    /// <summary>Says why it ended so; gives way to the gains.</summary>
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

    private PagePhase pagePhase;
    private bool rewardExist;

    public PagePhase Page => pagePhase;

    protected override bool CanFightAgain => base.CanFightAgain && !HasMore;

    /// <summary>The gains are still to be shown.</summary>
    private bool HasMore => pagePhase == PagePhase.User && IsLiveMatch && !Room.isFriendlyMatch && rewardExist;

    public override void SetUserInfo(GAME_TYPE gameType)
    {
        base.SetUserInfo(gameType);
        userRoot.OrNone()?.SetActive(false);
        rewardRoot.OrNone()?.SetActive(false);
        Fill(meUserInfo, meUser, gameType);
        Fill(otherUserInfo, otherUser, gameType);
    }

    public override void SetResult(enumGameResult result, GAME_TYPE gameType, List<Item>? modifyItems, ReplayHeader? replayHeader, int benefitRatio)
    {
        meUserInfo.OrNone()?.StopUIAni();
        otherUserInfo.OrNone()?.StopUIAni();
        base.SetResult(result, gameType, modifyItems, replayHeader, benefitRatio);
        enumWinType outcome = meUser == null ? enumWinType.Draw : OutcomeOf(result, meUser.Team);
        if (meUser != null && result is enumGameResult.Draw or enumGameResult.BlueWin or enumGameResult.RedWin)
            PlayOutcome(outcome);
        Log.Info($"The battle is over: {outcome}, {meUser?.MyTowerCurScore ?? 0} : {otherUser?.MyTowerCurScore ?? 0}");
        HoldFor(meUserInfo.OrNone()?.PlayUIAni(outcome) ?? 0);
        meUserInfo.OrNone()?.SetResult(outcome);
        otherUserInfo.OrNone()?.SetResult(outcome switch { enumWinType.Win => enumWinType.Lose, enumWinType.Lose => enumWinType.Win, _ => outcome });
        InitGameTip(outcome);
        ShowTitle(outcome);
        SetPagePhase(!Match.IsObserve && Room.IsArenaMode && IsLiveMatch ? PagePhase.UserWithLumenPassReward : PagePhase.User);
        ResetReward();
        // Who watches, or sees it again, gains nothing.
        if (!Match.IsReplay && !Match.IsObserve && !Match.IsTraining)
            SetReward(modifyItems, outcome, benefitRatio);
    }

    /// <summary>The first touch turns to the gains, the second one leaves.</summary>
    public override void OnTapBtn()
    {
        if (IsProducing)
            return;
        if (!HasMore)
        {
            OnExitAction();
            return;
        }
        SetPagePhase(PagePhase.Reward);
        SetBtnWithMode();
    }

    public void SetPagePhase(PagePhase page)
    {
        pagePhase = page;
        bool isReward = page == PagePhase.Reward;
        userRoot.OrNone()?.SetActive(true);
        myUserRoot.OrNone()?.SetActive(true);
        enemyUserRoot.OrNone()?.SetActive(!isReward);
        reasonRoot.OrNone()?.SetActive(page == PagePhase.User);
        lumenpassRewardRoot.OrNone()?.SetActive(page != PagePhase.User);
        rewardRoot.OrNone()?.SetActive(isReward);
        foreach (SceneObject? mark in friendlyRoot)
            mark.OrNone()?.SetActive(page == PagePhase.User && IsLiveMatch && Room.isFriendlyMatch);
        foreach (SceneObject? mark in trainingRoot)
            mark.OrNone()?.SetActive(page == PagePhase.User && Match.IsTraining);
        if (!isReward)
            return;
        meUserInfo.OrNone()?.PlayRankPoint();
        PlayGauges();
    }

    private void ShowTitle(enumWinType outcome)
    {
        if (banner.IsAlive())
            banner.mainTexture = Assets.LoadOrStandIn<Texture>("ui/pictures/banner_" + (outcome switch { enumWinType.Win => "win", enumWinType.Lose => "lose", _ => "draw" }));
        if (wordLabel.IsAlive())
            wordLabel.text = StringTable.Get("TXT_BATTLE_END_" + (outcome switch { enumWinType.Win => "VICTORY", enumWinType.Lose => "DEFEAT", _ => "DRAWN" }));
        if (reasonLabel.IsAlive() && meUser != null && otherUser != null)
        {
            reasonLabel.text = StringTable.Get(BattleReason.Of(meUser, otherUser, outcome));
            bool isFollowed = gameTip.OrNone()?.rootToggle is { OwnActive: true } || (IsLiveMatch && Room.isFriendlyMatch);
            reasonLabel.Transform.LocalPosition = new(0, isFollowed ? reasonShift : 0, 0);
        }
        victor.OrNone()?.Show(meUser, outcome);
        string clip = outcome switch { enumWinType.Lose => InGameResultLoseAnimation, enumWinType.Draw => InGameResultDrawAnimation, _ => InGameResultWinAnimation };
        if (!titleAnimationComponent.IsAlive() || !titleAnimationComponent.Play(clip))
            return;
        titleAnimationComponent.Rewind(clip);
        titleAnimationComponent.Sample();
    }

    private static void Fill(InGameEndUserInfo_TowerDestroy? panel, GameUser? user, GAME_TYPE gameType)
    {
        if (!panel.IsAlive())
            return;
        panel.Obj.SetActive(user != null);
        if (user != null)
            panel.SetUserInfo(user, gameType);
    }
}
