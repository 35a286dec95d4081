using K.HTTP;
using K.Shop;
using K.Utils;

namespace RuneClash.Lobby;

// Handles clicks on the page, for example to join the mode or to take the reward at the end.
public sealed partial class GUIModeSystemSlot
{
    private const float ToastSeconds = 2;

    [TrellisEventHandler]
    public void OnClick_SelectMode() => window?.OnSelectSlot(mode, false);

    [TrellisEventHandler]
    public void OnClick_Info()
    {
        if (mode?.m_Table is not { } rules)
            return;
        ContentPrefsKey read = UserData.GetArenaFirstShowInfoKey(Mode);
        if (read != ContentPrefsKey.None && !User.GetContentPref(read, false))
        {
            User.SetContentPref(read, 1);
            RefreshFirstShowInfo();
        }
        bool isOnlyWins = rules.MODE_LOSE < 1;
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupOnlyText>(window =>
            window
                .GetUI<PopupOnlyText>()
                ?.Show(
                    StringTable.Get(rules.MODE_TITLE),
                    StringTable.Get(rules.MODE_POPUP_DESC),
                    StringTable.Get(rules.MODE_POPUP_LEVEL),
                    StringTable.Get(isOnlyWins ? "TXT_EVENT_ONLY_WIN_INFO" : "TXT_EVENT_WIN_INFO"),
                    StringTable.GetFormat(
                        isOnlyWins ? "TXT_EVENT_MODE_ONLY_WIN_DESC" : "TXT_EVENT_MODE_WIN_DESC",
                        rules.MODE_WIN,
                        rules.MODE_LOSE
                    ),
                    StringTable.Get("TXT_EVENT_REWARD_DESC"),
                    StringTable.Get(rules.MODE_POPUP_REWARD)
                )
        );
    }

    /// <summary>Shows what the boxes of this mode can contain.</summary>
    [TrellisEventHandler]
    public void OnClick_Percent()
    {
        List<Reward> boxes = [];
        HashSet<string> known = [];
        foreach (ModeRewardProperty row in mode?.m_RewardTable ?? [])
        {
            CommonReward.AddPercentReward(boxes, known, row.BASE_REWARD_TYPE, row.BASE_REWARD_VALUE);
            CommonReward.AddPercentReward(boxes, known, row.ADDITION_REWARD_TYPE, row.ADDITION_REWARD_VALUE);
        }
        CommonReward.SortPercentRewardList(boxes);
        PopupShopProductPackage.Open(StringTable.Get("TXT_EVENTMODE_RANDOMBOX_REWARD_LIST"), boxes);
    }

    [TrellisEventHandler]
    public void OnClick_Buy_Ticket()
    {
        if (IsInOtherMode())
            OnClick_Buy_ButCannotBuy();
        else if (CheckPrice.ItemCode(PriceId, Price))
        {
            // Copy both. If this mode ends before the player has answered, the page may already show another mode.
            (ModeInfoData wanted, ShopData? price) = (mode!, ticket);
            CheckPrice.Ask(
                "MODE_ENTRY_POPUP_TITLE",
                StringTable.GetFormat("MODE_ENTRY_POPUP_SUBTEXT", Price.ToCommaString()),
                () => OnSendBuyTicket(wanted, price)
            );
        }
    }

    [TrellisEventHandler]
    public void OnClick_Buy_Free_Ticket()
    {
        if (IsInOtherMode())
            OnClick_Buy_ButCannotBuy();
        else
            OnSendBuyTicket(mode!, ticket);
    }

    [TrellisEventHandler]
    public void OnClick_SealedDeckEdit()
    {
        if (mode != null)
            SealedDeckEditor_UI.Open(mode, SealedDeckEditor_UI.enumProducePhase.Done);
    }

    /// <summary>
    /// Takes the reward for the whole run, which is the player's series of battles in this mode. If a reward for a single victory is still
    /// waiting, this click takes only that reward.
    /// </summary>
    [TrellisEventHandler]
    public void OnClick_Reward()
    {
        // Despite its name, `IsCanReward` takes the reward for a single victory if one is waiting.
        if (LastRun is not { } run || run.IsReward() || WinProgress.OrNone()?.IsCanReward() == true)
            return;
        MainSystem.LogManager.ModeReward.SetModeInfo(mode!.m_Table!.MODE_REWARD_TABLE_REWARD_ID);
        MainSystem.LogManager.ModeReward.SetModeWinCount(run.win);
        ModeRewardProperty? row = mode.m_RewardTable.Find(row => row.WIN_COUNT == run.win);
        Server.Ask<ModeRewardResponse>(
            new ModeReward(),
            reply =>
            {
                User.m_LastModeInfo.Reset();
                SetButtonStatus();
                if (row is { BASE_REWARD_VALUE: > 0 })
                    Gifts.Show(
                        reply,
                        row.BASE_REWARD_TYPE,
                        row.BASE_REWARD_VALUE,
                        () => window?.ResetUI(),
                        new("MODE_UI_GAME_END_TEXT", "MODE_REWARD_TITLE")
                    );
                else
                    window?.ResetUI();
            },
            Server.Stay
        );
    }

    private static void OnClick_Buy_ButCannotBuy() =>
        MainSystem.ShowCenterToast(StringTable.Get("MODE_ENTRY_OVERLAP_NOTICE"), false, ToastSeconds);

    /// <summary>Joins the mode. The server ignores the price in the request, and decides itself how much the player pays.</summary>
    private void OnSendBuyTicket(ModeInfoData data, ShopData? ticket) =>
        Server.Ask<ModeJoinResponse>(
            new ModeJoinRequest(data.m_Info!.seasonId, ticket?.priceId ?? 0, ticket?.priceAmount ?? 0),
            _ =>
            {
                User.m_LastModeInfo.Reset();
                if (ticket is { priceAmount: > 0 } price)
                    MainSystem.LogManager.GoodsBuy(price.id);
                window?.OnSelectSlot(data, true);
            },
            Server.Stay
        );
}
