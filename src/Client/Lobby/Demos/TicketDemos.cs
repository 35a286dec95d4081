/*
 * Opens lobby popups that show rewards, filled with fixed sample data. Each demo passes a callback
 * to LobbyDemos.Enter, and the popup is opened inside it, because several of them are attached to
 * the lobby's boosterPivot. The small private methods at the end supply the rewards, the tooltip
 * parameters and the shared calls that open a ticket or a tooltip. Where a popup expects a
 * handler, it gets an empty one or null, so choosing or closing has no further effect here.
 * TicketAllOwned is the exception among the demos: it changes MainSystem.userData before it opens
 * its window.
 */
using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Demos of tickets with which the player chooses a reward, of other rewards, and of their tooltips.</summary>
public static class TicketDemos
{
    /// <summary>
    /// Shows ticket 1 with the cards that the user data already holds. TicketAllOwned opens the
    /// same ticket after it has added the cards of group 1.
    /// </summary>
    [Demo]
    public static void MythicTicket() => LobbyDemos.Enter(static _ => Open(1));

    [Demo]
    public static void CompanyTicket() => LobbyDemos.Enter(static _ => Open(2));

    [Demo]
    public static void MoodTicket() => LobbyDemos.Enter(static _ => Open(3));

    /// <summary>The player can choose one of three skins for different Heralds.</summary>
    [Demo]
    public static void WardrobeTicket() => LobbyDemos.Enter(static _ => Open(101));

    /// <summary>The details of a card that the player can choose.</summary>
    [Demo]
    public static void TicketCard() =>
        LobbyDemos.Enter(static _ => SceneLobby.ShowCardInfoSimple(DB.Instance.FindCardProperty(2105), static _ => { }));

    /// <summary>The player confirms a reward that is not a card.</summary>
    [Demo]
    public static void TicketConfirm() =>
        LobbyDemos.Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupSelectRewardConfirm>(static window =>
                window
                    .GetUI<PopupSelectRewardConfirm>()!
                    .SetData(
                        new()
                        {
                            type = REWARD_TYPE.PLAYER_ICON,
                            id = 11,
                            amount = 1,
                        },
                        static _ => { }
                    )
            )
        );

    /// <summary>The player has all cards of the ticket at their highest level.</summary>
    [Demo]
    public static void TicketAllOwned() =>
        LobbyDemos.Enter(static _ =>
        {
            // Each row's REWARD_VALUE is taken as a card id without a look at REWARD_TYPE, so this
            // works for a group that consists of cards. The maximum level is looked up for each
            // card, because it is a property of the card and not of the ticket.
            foreach (SelectTicketRewardGroupProperty row in DB_OutGame.Instance.FindSelectTicketRewardGroupPropertyList(1)!)
                MainSystem.userData.Parse_ResponseCard(
                    new Card
                    {
                        cardBaseId = row.REWARD_VALUE,
                        level = DB.Instance.GetMaxLevel(row.REWARD_VALUE),
                        state = (int)CardDataState.Own,
                    }
                );
            // This has to follow the loop, so that the user data already holds the cards when the
            // window opens.
            Open(1);
        });

    /// <summary>
    /// Mixes four cases in one list: an item, a new card, a box, and a card of which the player
    /// keeps only a part. For the last one, Full sets amount 10 and receive 6, so the 80 gold
    /// stands for 4 copies, or 20 gold for each.
    /// </summary>
    [Demo]
    public static void Rewards() =>
        LobbyDemos.Enter(static _ =>
            PopupRewardList.Show(
                [
                    Of(REWARD_TYPE.ITEM, UserData.GoldItemId, 450),
                    Of(REWARD_TYPE.CARD, 2108, 1, isNew: true),
                    Of(REWARD_TYPE.RANDOM_BOX, 2000004, 1),
                    Full(2105),
                ],
                closeFunc: null
            )
        );

    /// <summary>
    /// Shows the list with a single entry. Of sets both amount and receive to 10, so no copy is
    /// turned into gold.
    /// </summary>
    [Demo]
    public static void OneReward() =>
        LobbyDemos.Enter(static _ => PopupRewardList.Show([Of(REWARD_TYPE.CARD, 2301, 10, isNew: true)], null));

    /// <summary>
    /// Makes the list as long as the reward group: two fixed items come first, then one entry for
    /// each row of group 2 in the order of the lookup. Five rows, for example, would give seven
    /// entries. The lookup must find the group, because Select throws on null.
    /// </summary>
    [Demo]
    public static void ManyRewards() =>
        LobbyDemos.Enter(static _ =>
            PopupRewardList.Show(
                [
                    Of(REWARD_TYPE.ITEM, UserData.GoldItemId, 1200),
                    Of(REWARD_TYPE.ITEM, UserData.GemItemId, 150),
                    .. DB_OutGame
                        .Instance.FindSelectTicketRewardGroupPropertyList(2)!
                        .Select(static row => Of(row.REWARD_TYPE, row.REWARD_VALUE, row.REWARD_COUNT)),
                ],
                closeFunc: null
            )
        );

    /// <summary>The content of a package in the mailbox.</summary>
    [Demo]
    public static void MailPackage() =>
        LobbyDemos.Enter(static _ =>
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMessagePackage>(static window =>
                window
                    .GetUI<PopupMessagePackage>()!
                    .Show(
                        new ShopPackageList
                        {
                            name = "SHOP_NAME_RANK_2",
                            pack =
                            [
                                new()
                                {
                                    // The type decides how rewardValue is read: as an item id
                                    // here, as a box id in the second entry and as a card id in
                                    // the third. These entries carry one count, unlike Reward,
                                    // which separates amount from receive.
                                    rewardType = REWARD_TYPE.ITEM,
                                    rewardValue = UserData.GoldItemId,
                                    rewardCount = 400,
                                },
                                new()
                                {
                                    rewardType = REWARD_TYPE.RANDOM_BOX,
                                    rewardValue = 2000002,
                                    rewardCount = 3,
                                },
                                new()
                                {
                                    rewardType = REWARD_TYPE.CARD,
                                    rewardValue = 2107,
                                    rewardCount = 4,
                                },
                            ],
                        },
                        static () => { }
                    )
            )
        );

    /// <summary>The possible content of a box.</summary>
    [Demo]
    public static void BoxTooltip() => Explain(REWARD_TYPE.RANDOM_BOX, 2000003);

    /// <summary>
    /// The id belongs to the ticket type here, so 2 means the same ticket that CompanyTicket opens.
    /// </summary>
    [Demo]
    public static void TicketTooltip() => Explain(REWARD_TYPE.SELECT_TICKET, 2);

    [Demo]
    public static void GoldTooltip() => Explain(REWARD_TYPE.ITEM, UserData.GoldItemId);

    /// <summary>The tooltip of a box, with its picture and a progress bar.</summary>
    [Demo]
    public static void SeasonTooltip() =>
        LobbyDemos.Enter(static lobby =>
            PopupRewardTooltip.Open(
                new PopupRewardTooltip.OpenParam(lobby.boosterPivot!, REWARD_TYPE.RANDOM_BOX, 2000005)
                {
                    isBoxVisible = true,
                    notUseDesc = true,
                    playCount = 3,
                    remainCount = 10,
                }
            )
        );

    /// <summary>The tooltip of the arena: the current reward box, and the one after the next victory.</summary>
    [Demo]
    public static void TwoBoxes() =>
        LobbyDemos.Enter(static lobby => PopupRewardToolTipTwice.Open(lobby.boosterPivot!, Box(2000003), Box(2000004)));

    /// <summary>
    /// Takes the anchor from MainUI.Shown instead of a parameter, so it must be called while the
    /// lobby is shown. TwoBoxes does this by calling it inside the callback of Enter. The `with`
    /// expression copies the parameters from CreateOpenParam and replaces three values in the copy,
    /// so the two boxes get separate parameters that differ in their box id.
    /// </summary>
    private static PopupRewardTooltip.OpenParam Box(int id) =>
        PopupRewardTooltip.CreateOpenParam(MainUI.Shown!.boosterPivot!, REWARD_TYPE.RANDOM_BOX, id) with
        {
            rankId = 3,
            isBoxVisible = true,
            notUseDesc = true,
        };

    /// <summary>A tooltip with a text only.</summary>
    [Demo]
    public static void TextTooltip() =>
        LobbyDemos.Enter(static lobby =>
            PopupTooltip.Show(
                lobby.boosterPivot!,
                StringTable.Get("TXT_BOOSTER_TITLE"),
                StringTable.Get("TXT_GAME_REWARD"),
                anchor: UIWidget.Pivot.TopRight
            )
        );

    /// <summary>
    /// The lambda isn't static, because it captures `type` and `id`. The pivot is read when the
    /// callback runs and not when Explain is called.
    /// </summary>
    private static void Explain(REWARD_TYPE type, int id) =>
        LobbyDemos.Enter(lobby => PopupRewardTooltip.Open(lobby.boosterPivot!, type, id));

    /// <summary>
    /// Only the ticket id differs between the demos; the other two arguments are the same for all
    /// of them.
    /// </summary>
    private static void Open(int ticket) => SceneLobby.ShowSelectTicket(1, ticket, null);

    /// <summary>
    /// Builds a reward that the player gets in full: `receive` equals `amount`, as in 450 of 450
    /// gold, and the add fields keep their defaults. Full covers the case in which the two differ.
    /// </summary>
    private static Reward Of(REWARD_TYPE type, int id, int amount, bool isNew = false) =>
        new()
        {
            type = type,
            id = id,
            amount = amount,
            receive = amount,
            isNew = isNew,
        };

    /// <summary>A reward of 10 copies of a card. The player can keep only 6 of them, and gets 80 gold for the others.</summary>
    private static Reward Full(int card) =>
        new()
        {
            type = REWARD_TYPE.CARD,
            id = card,
            amount = 10,
            receive = 6,
            addType = REWARD_TYPE.ITEM,
            addId = UserData.GoldItemId,
            addAmount = 80,
        };
}
