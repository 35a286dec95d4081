using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>
/// Shows the state of a run, which is a player's series of battles in one mode: the number of victories, a candle for each life, and the
/// reward that the player would get now. Each defeat puts a candle out.
/// </summary>
public sealed class OutGameModeRewardList : Component
{
    private const string Burns = "arena_life";
    private const string IsOut = "arena_life_lost";

    public UILabel? Label_WinCount;
    public SceneObject? Obj_Lose;

    /// <summary>The candles. There are as many as the mode with the most lives needs.</summary>
    public UISprite?[] m_LoseSwitch = [];

    public RewardPicture? Reward;

    public SceneObject? Obj_Reward;
    public SceneObject? Obj_BoxContent;
    public SceneObject? Btn_NextReward;
    public UILabel? Label_RewardName;
    public UILabel? Label_CurRewardGold;
    public UILabel? Label_CurRewardCardCount;
    public DraftNextRewardInfo? Next;

    private List<ModeRewardProperty> rewards = [];
    private Modes? run;
    private int lives;

    private static ModeWinLoseInfo Last => MainSystem.userData.m_LastModeInfo;

    private ModeRewardProperty? CurrentReward { get; set; }

    private ModeRewardProperty? NextReward => rewards.SkipWhile(row => row != CurrentReward).Skip(1).FirstOrDefault();

    public void Initialize(ModeInfoData data, Modes? modes)
    {
        rewards = data.m_RewardTable;
        run = modes;
        lives = data.m_Table!.MODE_LOSE;
        bool isPending = Last.ModeId == data.m_Table.MODE_ID && !Last.IsShowReward;
        if (isPending)
            Show(Last.OldWinCount, Last.OldLoseCount);
        else
            Show(modes?.win ?? 0, modes?.lose ?? 0);
    }

    /// <summary>Animates what the last battle has changed.</summary>
    public void BeginWinProduce()
    {
        if (run == null)
            return;
        bool isWon = Last.GetOldWinCount(run.id) < run.win;
        Show(run.win, run.lose);
        ShowNext(isWon);
        if (isWon)
        {
            if (Label_WinCount.IsAlive())
                Motion.Jump(Label_WinCount.Obj, 1.3f);
            if (Obj_Reward.IsAlive())
                Motion.Hop(Obj_Reward, 30);
        }
        else if (run.lose > 0 && run.lose <= m_LoseSwitch.Length && m_LoseSwitch[run.lose - 1] is { } candle)
            Motion.Jump(candle.Obj, 0.7f);
        Last.SetCount(run.id, run.win, run.lose);
    }

    /// <summary>Explains the current reward, and the one after the next victory.</summary>
    [TrellisEventHandler]
    public void OnClick_ShowNextReward()
    {
        if (CurrentReward is { } now && Label_WinCount.IsAlive())
            PopupRewardToolTipTwice.Open(Label_WinCount.Transform, Describe(now), Describe(NextReward));

        PopupRewardTooltip.OpenParam Describe(ModeRewardProperty? row) =>
            PopupRewardTooltip.CreateOpenParam(
                Label_WinCount.Transform,
                row?.BASE_REWARD_TYPE ?? REWARD_TYPE.RANDOM_BOX,
                row?.BASE_REWARD_VALUE ?? 0
            ) with
            {
                boxes = row?.BASE_REWARD_COUNT ?? 1,
                rankId = MainSystem.userData.rankID,
                isBoxVisible = true,
                notUseDesc = true,
            };
    }

    private void Show(int wins, int defeats)
    {
        Label_WinCount.Write(Numerals.Of(wins));
        Obj_Lose.Show(lives > 0);
        for (int i = 0; i < m_LoseSwitch.Length; i++)
        {
            m_LoseSwitch[i].Show(i < lives);
            m_LoseSwitch[i].OrNone()?.spriteName = i < defeats ? IsOut : Burns;
        }
        SetCurrentReward(wins);
        ShowNext(false);
    }

    /// <summary>
    /// Shows how much more the reward box will contain after the next victory. Hidden if there is nothing more to gain, or if the reward is
    /// no box.
    /// </summary>
    private void ShowNext(bool isCounting)
    {
        bool isShown =
            CurrentReward is { BASE_REWARD_TYPE: REWARD_TYPE.RANDOM_BOX }
            && NextReward != null
            && (lives == 0 || run is not { } standing || standing.lose < lives);
        Next.Show(isShown);
        if (isShown && Next.OrNone()?.SetInfo(NextReward!, CurrentReward!, isCounting) == false)
            Next.Show(false);
    }

    private void SetCurrentReward(int win)
    {
        CurrentReward = rewards.FindLast(row => row.WIN_COUNT == win);
        Obj_Reward.Show(CurrentReward is { BASE_REWARD_VALUE: > 0 });
        if (CurrentReward is not { } row)
            return;
        Reward.OrNone()?.Show(row.BASE_REWARD_TYPE, row.BASE_REWARD_VALUE, row.BASE_REWARD_COUNT);
        CommonReward.Info info = CommonReward.GetInfo(row.BASE_REWARD_TYPE, row.BASE_REWARD_VALUE, row.BASE_REWARD_COUNT);
        bool isBox = row.BASE_REWARD_TYPE == REWARD_TYPE.RANDOM_BOX;
        Label_RewardName.Write(
            isBox && row.BASE_REWARD_COUNT > 1 ? $"{row.BASE_REWARD_COUNT} × {info.name}"
            : isBox ? info.name
            : $"{info.name} {info.type}".Trim()
        );
        Btn_NextReward.Show(isBox && NextReward != null);
        RandomBoxCompositionProperty? content = isBox
            ? DB_OutGame.Instance.FindRandomBoxCompositionProperty(row.BASE_REWARD_VALUE, MainSystem.userData.TopRank)
            : null;
        Obj_BoxContent.Show(content != null);
        if (content == null)
            return;
        Label_CurRewardGold.Write(CommonReward.GetGoldText(content, MainSystem.userData.TopRank, row.BASE_REWARD_COUNT));
        Label_CurRewardCardCount.Write(
            Numerals.Of(CommonReward.CardsIn(content, MainSystem.userData.TopRank).Counts.Sum() * row.BASE_REWARD_COUNT)
        );
    }
}
