using System.Collections.Generic;
using System.Linq;
using Gantry;
using K.HTTP;
using K.Logic;
using K.Utils;
using Trellis;

namespace RuneClash.Lobby;

/// <summary>Gifts that wait for the player. Plain goods can be taken all at once, boxes and cards are opened one by one.</summary>
public sealed class PopupMessage : GUIWindowBase
{
    public UIReuseScrollView? messageListScrollView;

    /// <summary>Seen while nothing waits.</summary>
    public SceneObject? _noneMessageObj;

    public UIButton? messageBtnAllRead;

    private List<Messages> shown = [];
    private bool isAsking;

    private IEnumerable<Messages> Plain => shown.Where(static letter => letter.sn > 0 && letter.rewardType is REWARD_TYPE.ITEM or REWARD_TYPE.CHARGED_ITEM or REWARD_TYPE.EXCHANGE_TICKET);

    public override void onEnable()
    {
        base.onEnable();
        MainSystem.userData.m_successMessageRead -= DataRefresh;
        MainSystem.userData.m_successMessageRead += DataRefresh;
        DataRefresh();
        MainSystem.HttpClient?.send<BillingVerifyRMResponse>(new BillingVerifyRMRequest(), _ =>
        {
            DataRefresh();
            return true;
        }, _ => DataRefresh(), true, true);
    }

    public override void onClose()
    {
        MainSystem.userData.m_successMessageRead -= DataRefresh;
        base.onClose();
    }

    public void DataRefresh()
    {
        if (!Obj.Active)
            return;
        shown = MainSystem.userData.GetMessageList();
        _noneMessageObj.OrNone()?.SetActive(shown.Count == 0);
        messageBtnAllRead.OrNone()?.Obj.SetActive(Plain.Any());
        messageListScrollView.OrNone()?.Init(shown.Count, (item, index) =>
        {
            if (index < shown.Count)
                item.Target?.Get<PopupMessageSlot>()?.SetData(shown[index], DataRefresh);
        });
        MainUI.Shown?.BadgeBtnRefresh();
    }

    [TrellisEventHandler]
    public void OnClick_AllRead()
    {
        long[] sns = [.. Plain.Select(static letter => letter.sn)];
        if (isAsking || sns.Length == 0)
            return;
        isAsking = true;
        MainSystem.HttpClient?.send<MessagereadmultipleResponse>(new MessagereadmultipleRequest(sns), reply =>
        {
            isAsking = false;
            if (reply._error == 0)
                PopupRewardList.Show(CommonReward.GetList(reply, null), null);
            return true;
        }, _ => isAsking = false, true, true);
    }
}
