using System.Collections;
using K.HTTP;
using K.Shop;
using K.Utils;

namespace RuneClash.Lobby;

// New boxes when all are taken: free from time to time, or at once for gems.
public sealed partial class UIBoosterSlot
{
    /// <summary>The colour of a price that the player can't pay.</summary>
    private const string TooDear = "96261F";

    private Action? popupInfoCallback;

    private bool CanReset => !isLock && m_BoxStatus is UIBoosterBoxStatus.Empty or UIBoosterBoxStatus.ResetWaiting;

    /// <summary>The next one of the day; each costs more than the one before.</summary>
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

    /// <param name="infoCallback">Runs once, when the player has seen the new boxes or there are none.</param>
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
            window
                .GetUI<PopupOkCancel>()
                ?.Show(
                    StringTable.Get("MATCH_REWARD_RESET_TITLE"),
                    StringTable.GetFormat(
                        "MATCH_REWARD_RESET_DESC",
                        CanPay(product) ? product.priceValue.ToCommaString() : $"[{TooDear}]{product.priceValue.ToCommaString()}[-]"
                    ),
                    () =>
                    {
                        if (CheckPrice.ItemCode(product.priceItemTableItemCode, product.priceValue))
                            Request_MatchRewardReset();
                    }
                )
        );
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
            true,
            true
        );
    }

    /// <param name="price">What it cost without a free one.</param>
    private bool Response_MatchRewardReset(ShopPackageList? price)
    {
        isLock = false;
        // by the server's clock it is too early for a free one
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

    /// <param name="isNew">The boxes have just been put there.</param>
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

    /// <summary>A coin that has grown meanwhile fills the shelf by itself.</summary>
    private IEnumerator ResetTimerRoutine(UILabel? label)
    {
        int left = User.GetChargedItemRemainTime(UserData.ResetCoinId);
        while (left >= 1)
        {
            label.Write(StringTable.GetFormat("TXT_FREE_RESET", TimeUtil.GetOnesTimeString(left)));
            yield return Wait.Seconds(1);
            // a coin counts from the moment at which its time is looked at; what is left then is the next one's
            left = User.GetChargedItemRemainTime(UserData.ResetCoinId);
            if (User.GetRESETCOIN() <= 0)
                continue;
            Request_MatchRewardReset();
            yield break;
        }
    }
}
