using System.Collections;
using K.HTTP;
using K.Shop;
using K.Utils;

namespace RuneClash.Lobby;

// Replaces the boxes when all are opened: for a reset coin, which the player gets from time to time, or at once for gems.
public sealed partial class UIBoosterSlot
{
    /// <summary>Text colour of a price that the player can't pay.</summary>
    private const string TooDear = "96261F";

    private Action? popupInfoCallback;

    private bool CanReset => !isLock && m_BoxStatus is UIBoosterBoxStatus.Empty or UIBoosterBoxStatus.ResetWaiting;

    /// <summary>
    /// The next paid reset of the day. Each one costs more than the one before. null if there are no more today, or if the products of the
    /// shop are not loaded yet.
    /// </summary>
    private static ShopPackageList? ResetProduct
    {
        get
        {
            PvpInfo? pvp = User.PvpInfo;
            int paid = pvp == null || TimeUtil.IsChangeDay_KST(pvp.rewardPaidResetTimestamp) ? 0 : pvp.rewardPaidResetCount;
            return ShopManager.Instance.Packages.FirstOrDefault(product =>
                product.productType == CONTENT_PRODUCT_TYPE.MATCH_REWARD_RESET && product.resetSequence == paid + 1
            );
        }
    }

    /// <param name="infoCallback">Runs once, when the player has seen the new boxes, or when they can't be shown.</param>
    public void Request_MatchRewardResetNotice(Action? infoCallback)
    {
        if (!CanReset)
        {
            infoCallback?.Invoke();
            return;
        }
        popupInfoCallback = infoCallback;
        Request_MatchRewardReset();
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.BTN_RankReward);
        if (m_BoxStatus != UIBoosterBoxStatus.Empty)
            ShowInformation(false);
        else if (ShopManager.Instance.Packages.Count > 0)
            OfferReset();
        else
            ShopManager.Instance.OnRequestAction_ShopPackageDatas(_ => OfferReset(), 0);
    }

    private void OfferReset()
    {
        if (ResetProduct is not { } product)
        {
            MainSystem.ShowPopupOk(StringTable.Get("TXT_RANKREWARDINFORMATION_RESET_LIMITED"));
            return;
        }
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupOkCancel>(window =>
        {
            string price = product.priceValue.ToCommaString();
            string shownPrice = CanPay(product) ? price : $"[{TooDear}]{price}[-]";
            string question = StringTable.GetFormat("MATCH_REWARD_RESET_DESC", shownPrice);
            window.GetUI<PopupOkCancel>()?.Show(StringTable.Get("MATCH_REWARD_RESET_TITLE"), question, () => BuyReset(product));
        });
    }

    private void BuyReset(ShopPackageList product)
    {
        if (CheckPrice.ItemCode(product.priceItemTableItemCode, product.priceValue))
            Request_MatchRewardReset();
    }

    private static bool CanPay(ShopPackageList product) => User.GetItemCount(product.priceItemTableItemCode, 0) >= product.priceValue;

    private void Request_MatchRewardReset()
    {
        if (!CanReset)
            return;
        isLock = true;
        ShopPackageList? price = ResetProduct;
        MainSystem.LogManager.PrevResetCoinCheck = User.GetRESETCOIN();
        MainSystem.HttpClient?.send<MatchRewardResetResponse>(
            new MatchRewardResetRequest(User.GetRESETCOIN() > 0 ? 1 : 0, price?.priceItemTableItemCode ?? 0, price?.priceValue ?? 0),
            _ => Response_MatchRewardReset(price),
            Response_ResetFailed,
            canCancelWhenFail: true,
            showIndicator: true
        );
    }

    /// <param name="price">What the player has paid, unless he had a reset coin.</param>
    private bool Response_MatchRewardReset(ShopPackageList? price)
    {
        isLock = false;
        // The server has not reset the boxes, because by its clock the player doesn't have a reset coin yet.
        if (User.IsMatchRewardGetMax())
        {
            OnSetting();
            TellReset();
            return true;
        }
        MainSystem.LogManager.SendLog_MatchRewardReset();
        if (MainSystem.LogManager.PrevResetCoinCheck < 1 && price != null)
            MainSystem.LogManager.GoodsBuy(price.id);
        EndRoutines();
        User.matchRewardDirectList.Clear();
        OnSetting();
        if (Obj.Active)
            RunRoutine(MatchRewardResetRoutine());
        else
            TellReset();
        Lessons.Tell(K.Logic.BT.BT_TriggerUITypes.Packet_MatchRewardReset);
        return true;
    }

    private void Response_ResetFailed(string error)
    {
        isLock = false;
        TellReset();
    }

    private void TellReset()
    {
        Action? then = popupInfoCallback;
        popupInfoCallback = null;
        then?.Invoke();
    }

    private IEnumerator MatchRewardResetRoutine()
    {
        AudioManager.PlaySFXEtc(EnumSoundData.rank_reward_reset);
        yield return Produce("reset");
        ShowInformation(true);
    }

    /// <param name="isNew">The boxes have just been reset.</param>
    private void ShowInformation(bool isNew) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupRankRewardInformation>(window =>
        {
            if (window.GetUI<PopupRankRewardInformation>() is not { } view)
            {
                TellReset();
                return;
            }
            view.RegistNoticeCallBack(isNew ? TellReset : null);
            if (isNew)
                view.UpdateUIRefesh();
        });

    /// <summary>Shows the time until the next reset coin. As soon as the player has it, the boxes are reset.</summary>
    private IEnumerator ResetTimerRoutine(UILabel? label)
    {
        int left = User.GetChargedItemRemainTime(UserData.ResetCoinId);
        while (left >= 1)
        {
            label.Write(StringTable.GetFormat("TXT_FREE_RESET", TimeUtil.GetOnesTimeString(left)));
            yield return Wait.Seconds(1);
            // This call also adds a coin that has become due, and then returns the time for the one after it. So look at the number of
            // coins.
            left = User.GetChargedItemRemainTime(UserData.ResetCoinId);
            if (User.GetRESETCOIN() <= 0)
                continue;
            // The list of the new boxes would cover another window, a lesson, or the button that cancels a search for an opponent. After
            // that, the lobby tells the player about them.
            if (MainSystem.IsSearching || Lessons.IsRunning || !MainSystem.GUIMgr.IsTopWindow<GUIWindow_MainUI>())
                ShowFace();
            else
                Request_MatchRewardReset();
            yield break;
        }
    }
}
