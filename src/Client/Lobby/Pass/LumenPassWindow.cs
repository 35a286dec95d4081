using System.Collections;
using System.Globalization;
using K.HTTP;
using K.Shop;
using K.Utils;
using Orvick;
using Math = System.Math;

namespace RuneClash.Lobby;

/// <summary>What the pass window does when it opens.</summary>
public enum LumenPassWindowOpenType
{
    None = 0,

    /// <summary>Also open the window that sells the pass.</summary>
    ShowUpgrade = 1,

    /// <summary>The player has bought the pass in another window. Show what it unlocks.</summary>
    PurchaseProduce = 2,
}

/// <summary>Places in which a banner of the season is shown.</summary>
public enum LumenPassBannerEnum
{
    /// <summary>The pass window, before the player has bought the pass.</summary>
    AD = 1,

    /// <summary>The pass window, after the player has bought the pass.</summary>
    GUIDE = 2,

    /// <summary><see cref="PopupLumenPassPromotion"/>, which sells the pass.</summary>
    PROMOTION = 3,

    /// <summary>In the team's chat.</summary>
    TEAMBONUS = 4,
}

public sealed class GUIWindow_LumenPass : GUIWindow
{
    public GUIWindow_LumenPass() => m_PrefabPath = "ui/LumenPass/GUILumenPass2";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowBackgroundImage(OutGameBg.BGType.DeckEditor);
}

/// <summary>
/// The window of the season pass. Quests and battles give points, and points unlock the rewards of the steps. When the window opens, it
/// first hands out rewards that are left from the last season. While an animation runs, most buttons do not work, and a click anywhere
/// makes the animation faster.
/// </summary>
public sealed partial class LumenPassWindow : GUIWindowBase
{
    /// <summary>Seconds between two requests for the next season, after the present one has ended.</summary>
    private const float NextSeasonPause = 60;

    public UILabel? seasonLabel;
    public UILabel? timeLabel;
    public UILabel? pointLabel;
    public UITexture? adBannerSprite;

    /// <summary>
    /// Before the player has bought the pass, tells what its rewards are worth. After that, tells which special reward comes next.
    /// </summary>
    public UILabel? adLabel;

    public SceneObject? adObj;

    /// <summary>Shown while an event gives more points for battles.</summary>
    public SceneObject? pointEventEffect;

    public SceneObject? buyLumenToggle;
    public SceneObject? pointPlusToggle;
    public UIButton? receiveAllToggle;
    public UIReuseScrollView? rowScroll;
    public LumenPassQuest? quest0;
    public LumenPassQuest? quest1;

    /// <summary>Tells how to get another quest.</summary>
    public UILabel? questNote;

    private PassTrack? track;
    private Routine? opening;
    private Routine? countDown;
    private Routine? running;

    /// <summary>The reward for which the window was opened. Its type is NONE if there is no particular one.</summary>
    private (REWARD_TYPE Type, int Id) wanted;

    /// <summary>Whether the rewards of the last season were requested since the window was opened.</summary>
    private bool hasHandedOut;

    /// <summary>Whether <see cref="Unlock"/> has to run as soon as the window is visible.</summary>
    private bool mustUnlock;

    /// <summary>Whether an animation or a series of popups runs. Most buttons do nothing then.</summary>
    public bool IsBlocking => opening is { Done: false } || running is { Done: false };

    private static UserData User => MainSystem.userData;

    /// <summary>The points that the player has already seen being counted up.</summary>
    private static int cachedPoint
    {
        get => Prefs.GetInt(KeyOf("{0}/lumenpass/last_cached_point"), 0);
        set => Prefs.SetInt(KeyOf("{0}/lumenpass/last_cached_point"), value);
    }

    /// <summary>The last season in which the player has opened this window.</summary>
    private static int toldSeason
    {
        get => Prefs.GetInt(KeyOf("{0}/lumenpass/last_season_id"), 0);
        set => Prefs.SetInt(KeyOf("{0}/lumenpass/last_season_id"), value);
    }

    private UserData.LumenPassSeason Season => track?.Season ?? User.CurrentLumenPass;

    private ShopData? PointProduct => ShopManager.Instance.GetShopData(Season.point_shop_id);

    /// <param name="rewardType">Type of a reward to scroll to and explain. NONE = no particular one.</param>
    public void Refresh(LumenPassWindowOpenType openType, REWARD_TYPE rewardType, int rewardValue)
    {
        StopAll();
        wanted = (rewardType, rewardValue);
        UserData.LumenPassSeason season =
            !hasHandedOut && User.PrevLumenPass.IsAvailableRewardExist() ? User.PrevLumenPass : User.CurrentLumenPass;
        cachedPoint = Math.Min(cachedPoint, season.GetPoint());
        track = new(season, season.is_lumen && openType != LumenPassWindowOpenType.PurchaseProduce, cachedPoint);
        seasonLabel.Say(NameOf(season));
        ShowBanner(adBannerSprite, season.group_id, track.IsPaid ? LumenPassBannerEnum.GUIDE : LumenPassBannerEnum.AD);
        ShowTrack();
        ShowState();
        RefreshQuest();
        countDown = RunPatiently(CountDown(season));
        opening = RunPatiently(season == User.PrevLumenPass ? HandOut(openType) : Welcome(openType));
    }

    public override void onVisible()
    {
        base.onVisible();
        GoodsBar.Show(this, bought: OnPointChange);
        if (mustUnlock)
        {
            mustUnlock = false;
            Show(Unlock());
        }
        else if (track != null && !IsBlocking)
        {
            OnPointChange();
        }
    }

    /// <summary>Stops the sound of the counting. The animation itself pauses while the window is covered.</summary>
    public override void onInvisible()
    {
        base.onInvisible();
        if (running is { Done: false })
            AudioManager.StopEtcSFX2D();
    }

    public override void onClose()
    {
        StopAll();
        hasHandedOut = false;
        MainSystem.SetShowTopbar(false);
        base.onClose();
    }

    public override void OnRefreshWindowDepth()
    {
        base.OnRefreshWindowDepth();
        GoodsBar.Show(this, bought: OnPointChange);
    }

    /// <summary>During an animation, speeds it up and closes the window at its end.</summary>
    public override bool onBack()
    {
        if (!IsBlocking)
            return base.onBack();
        (timeScale, isLeaving) = (Hurry, true);
        return false;
    }

    /// <summary>Call this when the player's points may have changed.</summary>
    public void OnPointChange()
    {
        if (Obj.Active && track != null)
            Show(RunTo(Season.GetPoint()));
    }

    /// <summary>During an animation, takes all rewards at its end.</summary>
    [TrellisEventHandler]
    public void OnReceiveAllClick()
    {
        if (IsBlocking)
            isTakingAll = true;
        else
            TakeAll();
    }

    private void TakeAll()
    {
        if (!Season.IsAvailableRewardExist())
        {
            MainSystem.ShowCenterToast(StringTable.Get("TXT_LUMENPASS_NONE_REWARD"));
            return;
        }
        Server.Ask<LumenPassRewardAllResponse>(
            new LumenPassRewardAllRequest(true),
            reply =>
            {
                MainSystem.LogManager.LumenPassReward(reply, AllTracks);
                PopupRewardList.Show(CommonReward.GetList(reply, null), ShowChanges);
                Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.Packet_LumenPassRewardAll);
            },
            Server.Stay
        );
    }

    /// <summary>
    /// Opens the popup that sells points. It first offers as many as the player needs for the next step of the pass. Players without the
    /// pass are offered the pass instead.
    /// </summary>
    [TrellisEventHandler]
    public void OnPointClick()
    {
        if (IsBlocking || track == null || PointProduct is not { } product)
            return;
        if (!track.IsPaid)
            CheckPrice.Ask(
                "LUMENPASS_UI_PURCHASE_POPUP_TITLE",
                StringTable.Get("LUMENPASS_UI_PURCHASE_POPUP_LABEL"),
                OnUpgradeClick,
                StringTable.Get("BTN_UPGRADE")
            );
        else if (User.TopRank < product.rankCondition)
            MainSystem.ShowCenterToast(StringTable.GetFormat("TXT_SHOP_LOCK_RANK_NOTICE", product.rankCondition));
        else if (Season.GetPoint() >= Season.buy_point_limit)
            MainSystem.ShowCenterToast(StringTable.Get("LUMENPASS_UI_COMPLETE_POINT_LABEL"));
        else
            PopupLumenPassBuyPoint.Open(Season, product, track[track.Now].POINT, OnPointChange);
    }

    [TrellisEventHandler]
    public void OnUpgradeClick()
    {
        if (!IsBlocking)
            PopupLumenPassUpgrade.Open(OnLumenActivate);
    }

    [TrellisEventHandler]
    public void OnAdClick()
    {
        if (!IsBlocking)
            PopupLumenPassPromotion.Open(OnLumenActivate);
    }

    /// <summary>Tells how points are earned, and how many more the player can earn in battles today.</summary>
    [TrellisEventHandler]
    public void OnObtainClick()
    {
        int limit = Season.GetDailyPointLimit(false);
        int left = Math.Max(0, limit - Season.GetDailyPoint(false));
        string howToEarn = StringTable.Get("TXT_LUMENPASS_POINT_ACQUIRE_INFO");
        string leftToday = StringTable.GetFormat("TXT_LUMENPASS_POINT_LIMIT_1", left, limit);
        string text = $"{howToEarn}\n\n{leftToday}";
        if (User.FindEvent(UserData.EventEnum.SPARK_BONUS_RATE_GAMEEND, false) is { } boost)
        {
            string eventTitle = StringTable.Get("TXT_LUMENPASS_SPARK_STRIKE_TITLE");
            string eventText = StringTable.GetFormat("TXT_LUMENPASS_SPARK_STRIKE_DESC", boost.GetDisplayValue());
            text += $"\n\n{eventTitle}\n{eventText}";
        }
        PopupRewardTooltip.OpenOnlyText(pointLabel!.Transform, "", text);
    }

    /// <summary>
    /// Returns whether this season has ended. If so, tells the player. Call it before a purchase or another request from a popup, because
    /// the season may have ended while the popup was open.
    /// </summary>
    internal static bool TellIfOver(int season)
    {
        bool isOver = User.CurrentLumenPass.season_id != season || User.CurrentLumenPass.end_time <= KServerTime.GetTime();
        if (isOver)
            MainSystem.ShowCenterToast(StringTable.Get("TXT_TOAST_TERMINATED_SEASON"));
        return isOver;
    }

    internal static string NameOf(UserData.LumenPassSeason season) =>
        string.Create(CultureInfo.InvariantCulture, $"TXT_LUMENPASS_SEASON_NAME_{season.group_id}");

    internal static void ShowBanner(UITexture? place, int group, LumenPassBannerEnum kind)
    {
        PassBannerInfoProperty? row = DB_OutGame.Instance.FindPassBannerInfoDataList(group, (int)kind).FirstOrDefault();
        place.Show(row != null);
        if (row != null)
            place.OrNone()?.mainTexture = MainSystem.TextureManager.GetTexture(K.Resources.GetHrTexture(row.BANNER_TEXTURE));
    }

    internal void TakeReward(LumenPassRewardEnum kind, Reward reward) =>
        Server.Ask<LumenPassRewardResponse>(
            new LumenPassRewardRequest((int)kind),
            reply =>
            {
                MainSystem.LogManager.LumenPassReward(reply, (int)kind, Season.GetCompletePoint(kind));
                Gifts.Show(reply, reward.type, reward.id, ShowChanges);
            },
            Server.Stay
        );

    private static string KeyOf(string format) => string.Format(CultureInfo.InvariantCulture, format, VelmoraSDK.PlayerId);

    private void StopAll()
    {
        EndRoutine(opening);
        EndRoutine(countDown);
        StopShow();
    }

    /// <summary>
    /// Takes the rewards that are left from the last season. Runs only once each time the window opens, because after an error it would
    /// begin again and again.
    /// </summary>
    private IEnumerator HandOut(LumenPassWindowOpenType openType)
    {
        hasHandedOut = true;
        bool isOver = false;
        Server.Ask<LumenPassRewardAllResponse>(
            new LumenPassRewardAllRequest(false),
            reply =>
            {
                PopupRewardList.Show(
                    CommonReward.GetList(reply, null),
                    () => isOver = true,
                    new("LUMENPASS_UI_PREVIOUS_SEASON_REWARD_POPUP_LABEL", NameOf(Season))
                );
                Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.Packet_LumenPassRewardAll);
            },
            () => isOver = true
        );
        while (!isOver)
            yield return null;
        Refresh(openType, wanted.Type, wanted.Id);
    }

    private IEnumerator Welcome(LumenPassWindowOpenType openType)
    {
        RequestQuestRefresh();
        int season = Season.season_id;
        if (openType != LumenPassWindowOpenType.PurchaseProduce && toldSeason != season)
        {
            PopupLumenPassNotice.Open(Season, "TXT_LUMENPASS_SEASON_START");
            yield return WaitForClose<GUIWindow_PopupLumenPassNotice>();
            PopupLumenPassPromotion.Open(OnLumenActivate);
            yield return WaitForClose<GUIWindow_PopupLumenPassPromotion>();
        }
        else if (openType == LumenPassWindowOpenType.ShowUpgrade)
        {
            PopupLumenPassUpgrade.Open(OnLumenActivate);
            yield return WaitForClose<GUIWindow_PopupLumenPassUpgrade>();
        }
        toldSeason = season;
        if (openType == LumenPassWindowOpenType.PurchaseProduce)
            OnLumenActivate();
        // if the player has bought the pass in one of the popups above, the animation of its rewards is running already
        else if (running is not { Done: false })
            OnPointChange();
        if (wanted.Type != REWARD_TYPE.NONE)
            RunPatiently(Explain(wanted.Type, wanted.Id));
    }

    /// <summary>Waits until a popup is closed. It may open some frames after it was requested.</summary>
    private static IEnumerator WaitForClose<T>()
        where T : GUIWindow
    {
        for (int i = 0; i < 30 && !MainSystem.GUIMgr.IsShow<T>(); i++)
            yield return null;
        while (MainSystem.GUIMgr.IsShow<T>())
            yield return null;
    }

    private IEnumerator CountDown(UserData.LumenPassSeason season)
    {
        for (long left; !track!.IsPast && (left = season.end_time - KServerTime.GetTime()) > 0; )
        {
            timeLabel.Write(TimeUtil.GetTimeAgoString(left));
            yield return Wait.Seconds(1);
        }
        timeLabel.Say("TXT_LUMENPASS_SEASON_END");
        while (season == User.CurrentLumenPass)
        {
            if (!IsBlocking)
            {
                Server.Ask<LumenPassSeasonRefreshResponse>(
                    new LumenPassSeasonRefreshRequest(),
                    _ =>
                    {
                        if (track.IsPast)
                            Refresh(LumenPassWindowOpenType.None, REWARD_TYPE.NONE, 0);
                    },
                    Server.Stay
                );
            }
            yield return Wait.Seconds(NextSeasonPause);
        }
    }
}
