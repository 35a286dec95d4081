using System.Collections;
using K.HTTP;
using K.Utils;
using Math = System.Math;

namespace RuneClash.Lobby;

/// <summary>
/// A place for a quest in the window of the season pass. Shows the quest, or the time until the next one comes. A click collects the points
/// of a finished quest, or offers to replace an unfinished one.
/// </summary>
public sealed class LumenPassQuest : Component
{
    /// <summary>When the player collects the points of a quest, one spark flies for each point, but not more than this number.</summary>
    private const int MostSparks = 12;

    private const float ArcHeight = 60;

    /// <summary>Seconds that one spark flies.</summary>
    private const float FlyTime = 0.5f;

    /// <summary>Seconds between two sparks.</summary>
    private const float Between = 0.05f;

    public SceneObject? existToggle;
    public SceneObject? emptyToggle;
    public SceneObject? guideToggle;
    public UILabel? descLabel;
    public UILabel? progressLabel;
    public UILabel? rewardLabel;
    public UILabel? timeLabel;
    public UILabel? eventLabel;
    public UISprite? rewardSprite;
    public ProgressBar? progressSlider;

    public UIBadgeBtnLumenPassQuest? badge;

    /// <summary>Template of the sparks that fly to the points of the pass.</summary>
    public SceneObject? spark;

    private LumenPassWindow? parent;
    private UserData.QuestItem? data;
    private Routine? countDown;
    private int waitingOrder;

    private static UserData User => MainSystem.userData;

    private bool CanCollect => data is { received: false } && data.IsClear();

    /// <param name="waitingOrder">Number of empty quest places before this one. They are filled first.</param>
    internal void Refresh(LumenPassWindow window, UserData.QuestItem? quest, int waitingOrder) =>
        UICamera.Refill(Transform, () => Fill(window, quest, waitingOrder));

    private void Fill(LumenPassWindow window, UserData.QuestItem? quest, int waitingOrder)
    {
        // the server gives several quests at the same time, so compare their slots, too
        bool isOther = quest != null && (data?.slotNo, data?.timestamp) != (quest.slotNo, quest.timestamp);
        (parent, data, this.waitingOrder) = (window, quest, waitingOrder);
        spark.Show(false);
        existToggle.Show(quest != null);
        emptyToggle.Show(quest == null);
        Obj.Get<UIButton>()?.normalSprite = CanCollect ? "row_own" : "row_paper";
        CountDown();
        if (quest?.Prop is not { } row)
            return;
        // the quest counts as seen from now on, but keeps its badge until this place shows another quest or is hidden
        if (isOther)
            MarkNew(quest);
        User.SetQuestNewOff(quest.slotNo);
        descLabel.Say(row.DESC);
        Pictures.Show(rewardSprite, row.REWARD_ATLAS, row.REWARD_IMAGE);
        progressSlider.OrNone()?.value = quest.GetProgress();
        if (CanCollect)
            progressLabel.Say("TXT_QUEST_PROGRESSION_COMPLETE");
        else
            progressLabel.Say("TXT_QUEST_PROGRESSION", quest.count, row.CLEAR_COUNT);
        rewardLabel.Write(row.PASS_POINT.ToCommaString());
        eventLabel.Write(
            User.FindEvent(UserData.EventEnum.SPARK_BONUS_RATE_QUEST, false) is { } boost
                ? StringTable.GetFormat("TXT_LUMENPASS_EVENT_QUEST_BOOST", boost.GetDisplayValue())
                : ""
        );
        ShowGuide(quest.id);
        if (isOther)
            Motion.Jump(Obj, 1.06f);
    }

    [TrellisEventHandler]
    public void OnClearClick()
    {
        if (parent is not { IsBlocking: false } || data == null)
            return;
        if (CanCollect)
            parent.RequestQuestRewardGet(this, data);
        else
            OnResetClick();
    }

    /// <summary>Restarts the countdown, which stops when a full-screen window covers this one.</summary>
    protected override void HookEnabled()
    {
        base.HookEnabled();
        if (parent.IsAlive())
            CountDown();
    }

    protected override void HookDisabled()
    {
        MarkNew(null);
        base.HookDisabled();
    }

    private void MarkNew(UserData.QuestItem? quest)
    {
        if (!badge.IsAlive())
            return;
        badge.Quest = quest;
        badge.onVisible();
    }

    /// <summary>Lets sparks fly to the points of the pass.</summary>
    internal IEnumerator Fly(int points, Vec3 to)
    {
        guideToggle.Show(false);
        if (UserData.lumenPassGuideStep != "")
            UserData.lumenPassGuideStep = "quest_complete";
        if (!spark.IsAlive())
            yield break;
        List<SceneObject> flying =
        [
            .. Enumerable.Range(0, Math.Clamp(points, 0, MostSparks)).Select(_ => UiTree.Add(spark.Transform.Parent!, spark)),
        ];
        Vec3 from = spark.Transform.Position;
        try
        {
            int landed = 0;
            for (float time = 0; landed < flying.Count; time += Clock.Delta)
            {
                for (int i = landed; i < flying.Count; i++)
                {
                    float share = Math.Clamp((time - i * Between) / FlyTime, 0, 1);
                    flying[i].SetActive(share is > 0 and < 1);
                    Vec3 arc = new(0, MathF.Sin(share * MathF.PI) * ArcHeight, 0);
                    flying[i].Transform.Position = from + (to - from) * (share * share) + arc;
                    if (share >= 1 && i == landed)
                    {
                        landed++;
                        AudioManager.PlaySFXEtc(EnumSoundData.quest_spark_gain);
                    }
                }
                yield return null;
            }
        }
        finally
        {
            flying.ForEach(static one => Engine.Destroy(one));
        }
    }

    private void OnResetClick()
    {
        int limit =
            data!.week == 0
                ? MainSystem.configByServer?.pass_daily_quest_reset_limit ?? 0
                : MainSystem.configByServer?.pass_weekly_quest_reset_limit ?? 0;
        if (User.GetLumenPassResets(data.week).resetCount >= limit)
            MainSystem.ShowPopupOk(
                StringTable.GetFormat("TXT_QUEST_RESET5", TimeUtil.GetTwoTimeString(User.GetLumenPassQuestResetRemainTime(data.week))),
                null,
                StringTable.Get("TXT_QUEST_RESET3")
            );
        else
        {
            // copy both, because the quest and the season may change before the player has answered
            (int slot, int season) = (data.slotNo, User.CurrentLumenPass.season_id);
            CheckPrice.Ask(
                "TXT_QUEST_RESET1",
                StringTable.Get("TXT_QUEST_RESET2"),
                () =>
                {
                    if (!LumenPassWindow.TellIfOver(season))
                        RequestQuestReset(slot);
                }
            );
        }
    }

    private void RequestQuestReset(int slot) =>
        Server.Ask<QuestResetResponse>(
            new QuestResetRequest(slot),
            _ =>
            {
                User.AddQuestNew(slot);
                parent?.RefreshQuest();
            },
            Server.Stay
        );

    /// <summary>Marks the first quest that the player ever finishes.</summary>
    private void ShowGuide(int id)
    {
        string step = string.Create(System.Globalization.CultureInfo.InvariantCulture, $"quest_clear/{id}");
        if (CanCollect && UserData.lumenPassGuideStep == "")
            UserData.lumenPassGuideStep = step;
        guideToggle.Show(CanCollect && UserData.lumenPassGuideStep == step);
    }

    private void CountDown()
    {
        EndRoutine(countDown);
        countDown = data?.Prop == null && Obj.Active ? RunRoutine(RefreshTimeAsync()) : null;
    }

    private IEnumerator RefreshTimeAsync()
    {
        int id = UserData.GetQuestChargerCodeWithType(QUEST_TYPE.Common_Daily);
        int before = User.GetChargedItemCount(id, 0);
        ChargedItemProperty? charger = DB_OutGame.Instance.FindChargedItemProperty(id);
        long step = charger?.CHARGE_PER_SEC ?? 0;
        // Each charge brings `CHARGE_VALUE` quests. If the empty places before this one need all of them, this place waits for a later
        // charge.
        long later = charger is { CHARGE_VALUE: > 0 } ? waitingOrder / charger.CHARGE_VALUE * step : 0;
        for (long left; (left = User.GetChargedItemRemainTime(id)) > 0 && User.GetChargedItemCount(id, 0) == before; )
        {
            timeLabel.Say("TXT_QUEST_SLOT_DAILY_CHARGER", TimeUtil.GetOnesTimeString(left + later));
            yield return Wait.Seconds(1);
        }
        timeLabel.Write("");
        yield return Wait.Seconds(1);
        // The charged item for quests was refilled just now, or it was full and had no countdown. So the server has new quests. The first
        // empty place requests them for all places.
        if (waitingOrder == 0 && step > 0 && User.GetChargedItemCount(id, 0) > 0)
            parent?.RequestQuestRefresh();
    }
}
