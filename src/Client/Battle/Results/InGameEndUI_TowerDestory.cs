using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>
/// The result screen for the mode <see cref="enumGameMode.SCORE"/>. Its first page shows both players with their scores, and why the battle
/// ended. After a ranked match a second page shows what the player has gained. Other battles have only the first page.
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
    public SceneObject? scoreRoot;
    public SceneObject? myUserRoot;
    public SceneObject? enemyUserRoot;
    public InGameEndUserInfo_TowerDestroy? meUserInfo;
    public InGameEndUserInfo_TowerDestroy? otherUserInfo;
    public SceneObject?[] friendlyRoot = [];
    public SceneObject?[] trainingRoot = [];
    public SceneObject? lumenpassRewardRoot;
    public SceneObject? rewardRoot;

    private PagePhase pagePhase;
    private bool rewardExist;

    public PagePhase Page => pagePhase;

    protected override bool CanFightAgain => base.CanFightAgain && !HasMore;

    /// <summary>Whether the page with the gains is still to be shown.</summary>
    private bool HasMore => pagePhase == PagePhase.User && IsLiveMatch && !Room.isFriendlyMatch && rewardExist;

    public override void SetUserInfo(GAME_TYPE gameType)
    {
        base.SetUserInfo(gameType);
        userRoot.Show(false);
        rewardRoot.Show(false);
        Fill(meUserInfo, meUser, gameType);
        Fill(otherUserInfo, otherUser, gameType);
    }

    public override void SetResult(
        enumGameResult result,
        GAME_TYPE gameType,
        List<Item>? modifyItems,
        ReplayHeader? replayHeader,
        int benefitRatio
    )
    {
        meUserInfo.OrNone()?.StopUIAni();
        otherUserInfo.OrNone()?.StopUIAni();
        base.SetResult(result, gameType, modifyItems, replayHeader, benefitRatio);
        enumWinType outcome = meUser == null ? enumWinType.Draw : OutcomeOf(result, meUser.Team);
        if (meUser != null && result is enumGameResult.Draw or enumGameResult.BlueWin or enumGameResult.RedWin)
            PlayOutcome(outcome);
        Log.Info($"The battle is over: {outcome}, {meUserInfo.OrNone()?.Score ?? 0} : {otherUserInfo.OrNone()?.Score ?? 0}");
        HoldFor(meUserInfo.OrNone()?.PlayUIAni(outcome) ?? 0);
        meUserInfo.OrNone()?.SetResult(outcome);
        otherUserInfo.OrNone()?.SetResult(Against(outcome));
        // These towers belong to another battle than the result.
        bool isSeen = SceneGame.Instance is not { IsOverruled: true };
        scoreRoot.Show(isSeen);
        meUserInfo.OrNone()?.ShowTowers(isSeen);
        otherUserInfo.OrNone()?.ShowTowers(isSeen);
        InitGameTip(outcome);
        ShowTitle(outcome);
        ShowReason(outcome);
        SetPagePhase(!Match.IsObserve && Room.IsArenaMode && IsLiveMatch ? PagePhase.UserWithLumenPassReward : PagePhase.User);
        ResetReward();
        // Spectators, viewers of a replay and players in practice gain nothing.
        if (!Match.IsReplay && !Match.IsObserve && !Match.IsTraining)
            SetReward(modifyItems, outcome, benefitRatio);
    }

    /// <summary>
    /// Shows the page with the gains, if it is still to be shown. Otherwise leaves the result screen. Does nothing while the result is
    /// being presented.
    /// </summary>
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
        userRoot.Show(true);
        myUserRoot.Show(true);
        enemyUserRoot.Show(!isReward);
        reasonRoot.Show(page == PagePhase.User && !IsOthers);
        lumenpassRewardRoot.Show(page != PagePhase.User);
        rewardRoot.Show(isReward);
        foreach (SceneObject? mark in friendlyRoot)
            mark.Show(page == PagePhase.User && IsLiveMatch && Room.isFriendlyMatch);
        foreach (SceneObject? mark in trainingRoot)
            mark.Show(page == PagePhase.User && Match.IsTraining);
        if (!isReward)
            return;
        meUserInfo.OrNone()?.PlayRankPoint();
        PlayGauges();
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
