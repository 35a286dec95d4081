using System.Collections;
using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

// Boxes are opened one after the other. What the server gave is the player's already; here it is shown.
public sealed partial class UIBoosterSlot
{
    private readonly Queue<List<Reward>> goodsList = new();
    private Action? noticeCallBack;
    private bool isLock, isShowing;

    /// <param name="settled">Runs when the slot has come to rest, and when nothing came of a request.</param>
    public void SetNoticeCallBack(Action? settled) => noticeCallBack = settled;

    /// <returns>false: a request is on its way already.</returns>
    public bool Request_MatchRewardGet()
    {
        if (isLock)
            return false;
        isLock = true;
        MainSystem.HttpClient?.send<MatchRewardGetResponse>(new MatchRewardGetRequest(), Response_MatchRewardGet, Response_Failed, true, true);
        return true;
    }

    protected override void HookDisabled()
    {
        goodsList.Clear();
        GoldUnderLid.Uncover();
        TellReset();
        if (!isShowing)
            return;
        isShowing = false;
        Settle();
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
        Settle();
    }

    /// <summary>The next box that waits to be shown. Nobody sees it while another window covers the lobby.</summary>
    private void PlayMatchRewardGet()
    {
        isShowing = Obj.Active && goodsList.Count > 0;
        if (isShowing)
        {
            GoldUnderLid.Cover(goodsList.Peek());
            RunRoutine(OpenRoutine(goodsList.Dequeue()));
            return;
        }
        goodsList.Clear();
        OnSetting();
        Settle();
    }

    private void Settle() => noticeCallBack?.Invoke();

    private IEnumerator OpenRoutine(List<Reward> goods)
    {
        RandomBoxInfoProperty? row = DB_OutGame.Instance.FindRandomBoxInfoProperty(dataList.FirstOrDefault()?.boxGroupId ?? 0);
        yield return Produce("open");
        MainSystem.GUIMgr.ShowUI<GUIWindow_RewardBox>(window =>
        {
            if (window.GetUI<PopupRewardBox>() is { } view)
                view.Init(goods, row, MoveUp);
            else
                MoveUp();
        });
    }

    private void MoveUp()
    {
        if (Obj.Active)
            RunRoutine(SortRoutine());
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
