using System.Collections;
using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

// Boxes are opened one after the other. What the server gave is the player's already; here it is shown.
public sealed partial class UIBoosterSlot
{
    private readonly Queue<List<Reward>> goodsList = new();
    private Action? noticeCallBack;
    private bool isLock;

    /// <summary>The slot moves: a box opens, or the next one takes its place.</summary>
    private Routine? moving;

    /// <param name="settled">Runs when the slot has come to rest, and when nothing came of a request.</param>
    public void SetNoticeCallBack(Action? settled) => noticeCallBack = settled;

    /// <returns>false: a request is on its way already.</returns>
    public bool Request_MatchRewardGet()
    {
        if (isLock)
            return false;
        isLock = true;
        // it tells of a box that waits, and this one opens
        UIRefresh_FirstRewardFx(false);
        MainSystem.HttpClient?.send<MatchRewardGetResponse>(
            new MatchRewardGetRequest(),
            Response_MatchRewardGet,
            Response_Failed,
            true,
            true
        );
        return true;
    }

    /// <summary>A page covers the lobby, or a battle begins.</summary>
    protected override void HookDisabled()
    {
        GoldUnderLid.Uncover();
        TellReset();
        if (moving is not { Done: false })
            return;
        TellElsewhere();
        // the page is still on its way, and the next notice would open below it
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

    /// <summary>The next box that waits to be shown.</summary>
    private void PlayMatchRewardGet()
    {
        if (!Obj.Active)
            TellElsewhere();
        if (goodsList.Count > 0)
        {
            GoldUnderLid.Cover(goodsList.Peek());
            moving = RunRoutine(OpenRoutine());
            return;
        }
        OnSetting();
        Settle();
    }

    /// <summary>Where no lid can be seen the player still hears what lay below it.</summary>
    private void TellElsewhere()
    {
        while (goodsList.Count > 0)
        {
            Notice_Gift.Post(TakeOut());
            dataList = [.. dataList.Skip(1)];
        }
    }

    private void Settle() => noticeCallBack?.Invoke();

    private IEnumerator OpenRoutine()
    {
        yield return Produce("open");
        TakeOut()(MoveUp);
    }

    /// <returns>Shows what lies in the next box.</returns>
    private Action<Action> TakeOut()
    {
        List<Reward> goods = goodsList.Dequeue();
        RandomBoxInfoProperty? row = DB_OutGame.Instance.FindRandomBoxInfoProperty(dataList.FirstOrDefault()?.boxGroupId ?? 0);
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
        if (dataList.Count > 0)
            dataList.RemoveAt(0);
        UIRefresh_Booster();
        yield return Produce("sort");
        PlayMatchRewardGet();
    }

    /// <summary>Nothing can be touched until it is over.</summary>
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
