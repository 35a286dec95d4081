using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Demos of profiles.</summary>
internal static class ProfileDemos
{
    [Demo]
    public static void OwnProfile() => Show(static () => DemoPlayer.Profile(), OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);

    [Demo]
    public static void OwnBattles() => Show(static () => DemoPlayer.Profile(), OutGameUserInfoUI_Popup.UserInfoUIWindows.BattleInfo);

    /// <summary>One of the best players, with his best place in the ranking.</summary>
    [Demo]
    public static void AmongBest() =>
        Show(
            static () =>
            {
                UserInfoResponse reply = DemoPlayer.Profile(1);
                reply.fpvp = new PvpInfo
                {
                    seasonRank = 9,
                    seasonPoint = 2310,
                    topRank = 10,
                    topPoint = 5960,
                    topRanking = 2,
                    totalWinCount = 1204,
                };
                return reply;
            },
            OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo
        );

    /// <summary>The profile of a friend who has won with one Herald only.</summary>
    [Demo]
    public static void FewBattles() =>
        Show(
            static () =>
            {
                UserInfoResponse reply = DemoPlayer.Profile(1);
                reply.fcards =
                [
                    new Card
                    {
                        cardBaseId = 1301,
                        level = 1,
                        winCount = 1,
                    },
                ];
                return reply;
            },
            OutGameUserInfoUI_Popup.UserInfoUIWindows.BattleInfo
        );

    [Demo]
    public static void OwnIcons() => Show(static () => DemoPlayer.Profile(), OutGameUserInfoUI_Popup.UserInfoUIWindows.PlayerIcon);

    /// <summary>The profile of a friend, who belongs to a team. The player owns all cards of his friend's deck, too.</summary>
    [Demo]
    public static void OtherProfile() => Show(static () => DemoPlayer.Profile(1), OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);

    /// <summary>The player lacks some cards of his friend's deck.</summary>
    [Demo]
    public static void CardsOfOthers() =>
        Show(
            static () =>
            {
                UserInfoResponse reply = DemoPlayer.Profile(1);
                foreach (int card in ((int[])[reply.fdeck!.hrId, reply.fdeck.slots![1].cardBaseId, reply.fdeck.slots[4].cardBaseId]))
                    MainSystem.userData.GetCard(card)!.state = (int)CardDataState.Unlock;
                return reply;
            },
            OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo
        );

    /// <summary>
    /// The profile of a friend, opened from the player's own one. The back button returns there. The player is about to copy the friend's
    /// deck.
    /// </summary>
    [Demo]
    public static void CopyingDeck() =>
        LobbyDemos.Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_OutGameUserInfoPopup>(static window =>
            {
                OutGameUserInfoUI_Popup view = window.GetUI<OutGameUserInfoUI_Popup>()!;
                view.Begin(
                    DemoPlayer.Profile(),
                    OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo,
                    closeAct: null,
                    previousDataCountFunc: null
                );
                view.Begin(
                    DemoPlayer.Profile(2),
                    OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo,
                    closeAct: OutGameUserInfoUI_Popup.CheckReshowDelegate,
                    previousDataCountFunc: OutGameUserInfoUI_Popup.GetStackDataCount
                );
                view.BasicInfo!.OnDeckCopy();
            })
        );

    /// <summary>The account of the other player no longer exists.</summary>
    [Demo]
    public static void NoProfile() => Show(static () => new(), OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);

    private static void Show(Func<UserInfoResponse> reply, OutGameUserInfoUI_Popup.UserInfoUIWindows page) =>
        LobbyDemos.Enter(_ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_OutGameUserInfoPopup>(window =>
                window.GetUI<OutGameUserInfoUI_Popup>()!.Begin(reply(), page, null, null)
            )
        );
}
