using K.HTTP;
using K.Utils;
using Math = System.Math;

namespace RuneClash.Lobby;

public sealed class GUIWindow_RewardBox : PopupShell
{
    public GUIWindow_RewardBox()
        : base("ui/RewardMatch/RewardBoxResult2") => m_OutsideClose = false;

    /// <summary>The player can open another box on a page that covers this window.</summary>
    public override bool Stackable_ => true;
}

/// <summary>
/// Shows a closed box. It opens at a click, or by itself after <see cref="lidDelay"/>. Then its rewards turn over one after the other, on
/// several pages if there are many. A click turns all rewards of the page over at once. The next click skips their animation.
/// </summary>
public sealed class PopupRewardBox : GUIWindowBase
{
    public enum State
    {
        None = 0,

        /// <summary>The box is still closed, or its rewards turn over one after the other.</summary>
        Play = 1,

        /// <summary>All rewards of the page turn over at the same time.</summary>
        Skip_AllPlay = 2,

        /// <summary>The rewards of the page turn over without animation.</summary>
        Skip_LastFrame = 3,

        /// <summary>All rewards of the page are shown, and there is another page.</summary>
        Next = 4,
        Done = 5,
    }

    /// <summary>Names of the clips that `opening` plays.</summary>
    private const string Fall = "fall";
    private const string Call = "call";
    private const string Open = "open";

    /// <summary>The slots of a page, from left to right.</summary>
    public SceneObject[] position = [];
    public Blueprint? gold;
    public Blueprint? card;
    public Grid? grid;
    public SceneObject? nextBtnObj;
    public SceneObject? okBtnObj;

    /// <summary>The button that shows all rewards in one list. It is visible while more pages follow.</summary>
    public SceneObject? totalViewObj;

    /// <summary>Light effects in the colour of the box's grade.</summary>
    public UIWidget[] lights = [];

    public UISprite? box;
    public UISprite? openBox;
    public UILabel? title;
    public ClipPlayer? opening;

    /// <summary>Seconds until the box opens without a click, counted from the end of its fall.</summary>
    public float lidDelay;

    /// <summary>Seconds between two rewards. Below 0, each reward waits until the one before has turned over.</summary>
    public float autoOpenDelay = -1;

    /// <summary>Light colours by grade, from the wooden box to the Lumen box.</summary>
    private static readonly Color[] Grades =
    [
        Color.From255(255, 220, 168),
        Color.From255(255, 176, 110),
        Color.From255(208, 236, 255),
        Color.From255(255, 226, 90),
        Color.From255(206, 140, 255),
    ];

    private readonly Queue<Reward> rewardQueue = new();
    private List<Reward> all = [];
    private readonly List<UIRewardBoxBase> shown = [];
    private Action? callBack;
    private Action<bool>? interrupted;

    private RandomBoxInfoProperty? kind;

    /// <summary>The box while its lid is closed, else null.</summary>
    private RandomBoxInfoProperty? closed;

    /// <summary>Seconds until the next reward turns over.</summary>
    private float wait;

    /// <summary>Seconds until the box opens by itself.</summary>
    private float patience;

    public State m_state { get; private set; }

    /// <param name="interrupted">
    /// Runs instead of `end` if the window closes first, for example because a battle begins. Has to show the box again later, unless its
    /// argument says that the player has seen all rewards. null lets the lobby show it again.
    /// </param>
    public static void Show(List<Reward> goods, RandomBoxInfoProperty? row, Action end, Action<bool>? interrupted = null) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_RewardBox>(window =>
        {
            if (window.GetUI<PopupRewardBox>() is { } view)
            {
                view.Init(goods, row, end);
                view.interrupted = interrupted;
            }
            else
            {
                end();
            }
        });

    public void Init(RewardResponse? response, RandomBoxInfoProperty? row, Action? end) =>
        Init(CommonReward.GetList(response, RewardSort.SortList_RandomBox), row, end);

    /// <param name="end">Runs when the player has seen all rewards and closes the window.</param>
    public void Init(List<Reward>? goods, RandomBoxInfoProperty? row, Action? end)
    {
        GoldUnderLid.Uncover(all);
        callBack = end;
        interrupted = null;
        kind = row;
        all = goods ?? [];
        rewardQueue.Clear();
        if (goods == null || row == null)
            Debug.LogError(" ### Error goodsList and property null ");
        else if (goods.Count == 0)
            Debug.LogError(" ### Error goodsList no count.");
        else
            goods.ForEach(reward => AddRewardQueue(reward, row.ITEM_DIVIDED_COUNT));
        if (row != null)
            ShowBox(row);
        ShowPage();
    }

    [TrellisEventHandler]
    public void OnClick_Back()
    {
        if (m_state == State.Play && closed != null && opening.OrNone()?.Playing(Fall) != true)
        {
            OpenBox();
        }
        else if (m_state == State.Play)
        {
            m_state = State.Skip_AllPlay;
            OpenBox();
        }
        else if (m_state == State.Skip_AllPlay)
        {
            m_state = State.Skip_LastFrame;
            shown.ForEach(static reward => reward.PlayLastFrame());
            EndPage();
        }
    }

    [TrellisEventHandler]
    public void OnClick_NextBtn()
    {
        if (m_state is State.Play or State.Skip_AllPlay)
            OnClick_Back();
        else if (m_state == State.Next)
            ShowPage();
    }

    [TrellisEventHandler]
    public void OnClick_TotalView()
    {
        Action? then = callBack;
        callBack = null;
        Leave();
        PopupRewardList.Show(all, () => End(then));
    }

    /// <summary>Before all rewards are shown, the back key does the same as a click.</summary>
    public override bool onBack()
    {
        if (m_state != State.Done)
        {
            OnClick_Back();
            return false;
        }
        Action? then = callBack;
        callBack = null;
        Leave();
        End(then);
        return false;
    }

    /// <summary>Runs when the player has seen all rewards, one by one or in the list.</summary>
    private static void End(Action? then)
    {
        Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.UI_Close_OutGame_RewardBoxResult);
        // after a box from an attendance calendar, the top window is the calendar and not the lobby
        if (MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>())
            Lessons.CheckTutorialStart(enumTutorialCheckPoint.CloseUI_RewardBox);
        then?.Invoke();
    }

    /// <summary>
    /// Lets the lobby show the box again if the window closes before the player has seen all rewards, for example because a battle begins.
    /// </summary>
    public override void onClose()
    {
        // A notice that has opened this box opens it again by itself.
        if (m_state != State.None && !NoticeManager.Instance.IsTelling<Notice_Gift>())
        {
            (List<Reward> goods, RandomBoxInfoProperty? row) = (all, kind);
            if (interrupted != null)
                interrupted(m_state == State.Done);
            else if (m_state != State.Done)
                Notice_Gift.Post(seen => Show(goods, row, seen));
        }
        // if the window was interrupted, the boxes that follow this one aren't shown now either
        if (m_state == State.None)
            GoldUnderLid.Uncover(all);
        else
            GoldUnderLid.UncoverAll();
        m_state = State.None;
        base.onClose();
    }

    protected override void HookFrame()
    {
        if (closed != null && opening.OrNone()?.Playing(Fall) != true)
            AwaitHand();
        // rewards come out only when the lid is open
        if (m_state == State.Skip_AllPlay && openBox.OrNone()?.Obj.Active != false)
            shown.ForEach(BringOut);
        if (m_state != State.Play || closed != null || opening.OrNone()?.Playing() == true)
            return;
        wait -= Clock.Delta;
        if (wait > 0 || (autoOpenDelay < 0 && shown.Exists(static reward => reward.IsPlay())))
            return;
        if (shown.Find(static reward => !reward.IsFront() && !reward.IsPlay()) is { } next)
            BringOut(next);
        wait = autoOpenDelay;
    }

    /// <summary>Invites the player to open the box. After `lidDelay` it opens by itself.</summary>
    private void AwaitHand()
    {
        patience -= Clock.Delta;
        if (patience <= 0)
            OpenBox();
        else if (opening.OrNone()?.Playing() != true)
            opening.OrNone()?.Play(Call);
    }

    private void Leave()
    {
        m_state = State.None;
        Clear();
        CloseWindow(true);
    }

    /// <summary>Turns a reward over while it flies from the box to its slot.</summary>
    private void BringOut(UIRewardBoxBase prize)
    {
        if (prize.IsFront() || prize.IsPlay())
            return;
        if (opening.IsAlive())
        {
            prize.Transform.Position = opening.Transform.Position;
            PositionTween.Begin(prize.Obj, 0.3f, Vec3.Zero).ease = TweenEase.Out;
        }
        prize.Play();
    }

    /// <summary>Adds a reward to the queue. An item, such as gold, is split into `heaps` parts of random size.</summary>
    private void AddRewardQueue(Reward reward, int heaps)
    {
        if (reward.type != REWARD_TYPE.ITEM)
        {
            rewardQueue.Enqueue(reward);
            return;
        }
        OutGameConfig config = OutGameConfigration.configData;
        int left = reward.receive != 0 ? reward.receive : reward.amount;
        for (int i = Math.Max(heaps, 1); i > 0; i--)
        {
            float share =
                config.MATCH_REWARD_DIVIDED_MIN + Chance.Share() * (config.MATCH_REWARD_DIVIDED_MAX - config.MATCH_REWARD_DIVIDED_MIN);
            int piece = i == 1 ? left : (int)MathF.Round(left * share);
            left -= piece;
            if (piece > 0)
                rewardQueue.Enqueue(
                    new()
                    {
                        type = reward.type,
                        id = reward.id,
                        amount = piece,
                        receive = piece,
                        isNew = reward.isNew,
                    }
                );
        }
    }

    private void ShowBox(RandomBoxInfoProperty row)
    {
        Pictures.Show(box, row.ATLAS, row.IMAGE);
        Pictures.Show(openBox, row.ATLAS, row.IMAGE + "_open");
        title.Write(StringTable.GetFormat(row.NAME, MainSystem.userData.rankID));
        Color light = Grades[Grade(row)];
        foreach (UIWidget widget in lights)
            widget.color = light with { A = widget.color.A };
        (closed, patience) = (row, lidDelay);
        GoldUnderLid.Cover(all);
        opening.OrNone()?.Rewind();
        opening.OrNone()?.Play(Fall);
        opening.OrNone()?.Sample();
    }

    private static int Grade(RandomBoxInfoProperty row) => Math.Clamp((int)row.REWARDBOX_SHOW_TYPE, 0, Grades.Length - 1);

    /// <summary>Opens the lid. The sound fits the clip, so both start in the same frame.</summary>
    private void OpenBox()
    {
        if (closed is not { } row)
            return;
        closed = null;
        GoldUnderLid.Uncover(all);
        opening.OrNone()?.Play(Open);
        AudioManager.PlaySFXEtc(EnumSoundData.reward_box_open1 + Grade(row));
    }

    private void ShowPage()
    {
        Clear();
        while (shown.Count < position.Length && rewardQueue.TryDequeue(out Reward? reward))
        {
            if (Make(reward, position[shown.Count]) is { } made)
                shown.Add(made);
        }
        for (int i = 0; i < position.Length; i++)
            position[i].SetActive(i < shown.Count);
        grid.OrNone()?.Reposition();
        m_state = State.Play;
        wait = 0;
        nextBtnObj.Show(false);
        okBtnObj.Show(false);
        totalViewObj.Show(rewardQueue.Count > 0);
        if (shown.Count == 0)
            EndPage();
    }

    /// <returns>null if a box can't show that kind of reward.</returns>
    private UIRewardBoxBase? Make(Reward reward, SceneObject place)
    {
        if (
            reward is { type: REWARD_TYPE.ITEM, id: UserData.GoldItemId }
            && gold != null
            && UiTree.Add(place.Transform, gold).Get<UIRewardGoldBox>() is { } heap
        )
        {
            heap.SetLabel(DB_OutGame.Instance.FindItemProperty(reward.id)?.ITEM_NAME ?? "", reward.receive, OnFinishedSlotAni);
            return heap;
        }
        if (
            CommonReward.FindCard(reward.type, reward.id) is { } row
            && card != null
            && UiTree.Add(place.Transform, card).Get<UIRewardCard>() is { } shownCard
        )
        {
            shownCard.SetInfo(row, reward, OnFinishedSlotAni);
            return shownCard;
        }
        return null;
    }

    private void OnFinishedSlotAni()
    {
        if (shown.TrueForAll(static reward => reward.IsFront()))
            EndPage();
    }

    private void EndPage()
    {
        m_state = rewardQueue.Count > 0 ? State.Next : State.Done;
        nextBtnObj.Show(m_state == State.Next);
        okBtnObj.Show(m_state == State.Done);
    }

    private void Clear()
    {
        foreach (UIRewardBoxBase reward in shown)
            Engine.DestroyNow(reward.OrNone()?.Obj);
        shown.Clear();
    }
}
