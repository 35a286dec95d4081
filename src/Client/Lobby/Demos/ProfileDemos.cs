using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>The player's profile and somebody else's, without a server.</summary>
internal static class ProfileDemos
{
    [Demo]
    public static void OwnProfile() => Show(static () => DemoPlayer.Profile(), OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);

    [Demo]
    public static void OwnBattles() => Show(static () => DemoPlayer.Profile(), OutGameUserInfoUI_Popup.UserInfoUIWindows.BattleInfo);

    /// <summary>One of the best: his place counts more than his rank.</summary>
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

    /// <summary>He has won with one Herald only.</summary>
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

    /// <summary>In a team, and with a deck whose cards the player has, too.</summary>
    [Demo]
    public static void OtherProfile() => Show(static () => DemoPlayer.Profile(1), OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);

    /// <summary>Some of the cards of his deck are not the player's.</summary>
    [Demo]
    public static void CardsOfOthers() =>
        Show(
            static () =>
            {
                UserInfoResponse reply = DemoPlayer.Profile(1);
                foreach (int card in ((int[])[reply.fdeck!.hrId, reply.fdeck.slots![1].cardBaseId, reply.fdeck.slots[4].cardBaseId]))
                    MainSystem.userData.GetCard(card)!.state = 0;
                return reply;
            },
            OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo
        );

    /// <summary>Opened from a profile, so there is a way back to it; and his deck may be copied.</summary>
    [Demo]
    public static void CopyingDeck() =>
        LobbyDemos.Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_OutGameUserInfoPopup>(static window =>
            {
                OutGameUserInfoUI_Popup view = window.GetUI<OutGameUserInfoUI_Popup>()!;
                view.Begin(DemoPlayer.Profile(), OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo, null, null);
                view.Begin(
                    DemoPlayer.Profile(2),
                    OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo,
                    OutGameUserInfoUI_Popup.CheckReshowDelegate,
                    OutGameUserInfoUI_Popup.GetStackDataCount
                );
                view.BasicInfo!.OnDeckCopy();
            })
        );

    /// <summary>Whoever was deleted meanwhile.</summary>
    [Demo]
    public static void NoProfile() => Show(static () => new(), OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);

    private static void Show(Func<UserInfoResponse> reply, OutGameUserInfoUI_Popup.UserInfoUIWindows page) =>
        LobbyDemos.Enter(_ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_OutGameUserInfoPopup>(window =>
                window.GetUI<OutGameUserInfoUI_Popup>()!.Begin(reply(), page, null, null)
            )
        );
}
