using System.Collections;
using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

// Opens the boxes that the player has filled by winning ranked battles. When asked, the server opens a box and adds the rewards to his
// account. Then they are shown.
public sealed partial class UIBoosterSlot
{
    private readonly Queue<List<Reward>> goodsList = new();
    private Action? noticeCallBack;
    private bool isLock;

    /// <summary>Runs while a box opens, or while the next one moves to its place.</summary>
    private Routine? moving;

    /// <param name="settled">
    /// Runs when the boxes that the server has opened were shown, when the slot was hidden before that, and when a request has failed.
    /// </param>
    public void SetNoticeCallBack(Action? settled) => noticeCallBack = settled;

    /// <returns>false if the reply to an earlier request has not arrived yet.</returns>
    public bool Request_MatchRewardGet()
    {
        if (isLock)
            return false;
        isLock = true;
        // the light behind a full box goes out when the box opens
        UIRefresh_FirstRewardFx(false);
        MainSystem.HttpClient?.send<MatchRewardGetResponse>(
            new MatchRewardGetRequest(),
            Response_MatchRewardGet,
            Response_Failed,
            canCancelWhenFail: true,
            showIndicator: true
        );
        return true;
    }

    /// <summary>Called for example when another page covers the lobby, or when a battle begins.</summary>
    protected override void HookDisabled()
    {
        GoldUnderLid.UncoverAll();
        TellReset();
        // a second box can wait here while the first one is still open
        TellElsewhere();
        // `Settle` lets the next notice open. Wait a frame until the page that covers the lobby is open, so that the notice is above it.
        if (moving is { Done: false })
            CallLater(Settle, 0);
    }

    private bool Response_MatchRewardGet(MatchRewardGetResponse reply)
    {
        isLock = false;
        EndRoutines();
        if (User.GetMatchRewardData(CurrentId) is { } box)
            MainSystem.LogManager.MatchReward(reply, box);
        if (CurrentId != 0)
            User.matchRewardDirectList.Add(CurrentId);
        if (reply.goods != null || reply.goodsList != null)
            goodsList.Enqueue(CommonReward.GetList(reply, RewardSort.SortList_RandomBox)!);
        if (CommonReward.GetList(reply.passBonus, RewardSort.SortList_RandomBox) is { } bonus)
            goodsList.Enqueue(bonus);
        PlayMatchRewardGet();
        Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.Packet_MatchRewardGet);
        return true;
    }

    private void Response_Failed(string error)
    {
        isLock = false;
        UIRefresh_FirstRewardFx(true);
        Settle();
    }

    /// <summary>Shows the next box. After the last one, the slot is updated.</summary>
    private void PlayMatchRewardGet()
    {
        if (!Obj.Active)
            TellElsewhere();
        if (goodsList.Count > 0)
        {
            GoldUnderLid.Cover(goodsList);
            moving = RunRoutine(OpenRoutine());
            return;
        }
        OnSetting();
        Settle();
    }

    /// <summary>
    /// Passes the rewards of all boxes to the lobby, which shows them later as notices. The slot can't show them while it is hidden.
    /// </summary>
    private void TellElsewhere()
    {
        while (goodsList.Count > 0)
            Notice_Gift.Post(TakeOut());
    }

    private void Settle() => noticeCallBack?.Invoke();

    private IEnumerator OpenRoutine()
    {
        yield return Produce("open");
        TakeOut()(MoveUp);
    }

    /// <returns>An action that shows the rewards of the next box.</returns>
    private Action<Action> TakeOut()
    {
        List<Reward> goods = goodsList.Dequeue();
        RandomBoxInfoProperty? row = DB_OutGame.Instance.FindRandomBoxInfoProperty(dataList.FirstOrDefault()?.boxGroupId ?? 0);
        dataList = [.. dataList.Skip(1)];
        return end => PopupRewardBox.Show(goods, row, end);
    }

    private void MoveUp()
    {
        if (Obj.Active)
            moving = RunRoutine(SortRoutine());
        else
            PlayMatchRewardGet();
    }

    private IEnumerator SortRoutine()
    {
        UIRefresh_Booster();
        yield return Produce("sort");
        PlayMatchRewardGet();
    }

    /// <summary>Plays a clip of the slot. The player can't click anything until it ends.</summary>
    private IEnumerator Produce(string clip)
    {
        UIRefresh_FirstRewardFx(false);
        if (!_rewardAni.IsAlive() || !_rewardAni.Play(clip))
            yield break;
        MainSystem.AllBlockUI(true);
        try
        {
            yield return Wait.Seconds(_rewardAni.Length(clip));
        }
        finally
        {
            MainSystem.AllBlockUI(false);
        }
    }
}
