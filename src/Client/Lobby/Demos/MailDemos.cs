/*
 * Fills the player's mailbox with made-up mails and opens its window. Open enters the lobby, lets
 * Fill turn each tuple into a message for MainSystem.userData, and then shows the popup. Many
 * builds longer lists of the same tuples.
 */
using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Demos of the mailbox.</summary>
public static class MailDemos
{
    /// <summary>
    /// A day in seconds, the unit of the tuples' Left.
    /// </summary>
    private const long Day = 86400;

    /// <summary>Mails with different kinds of rewards.</summary>
    [Demo]
    public static void Mail() =>
        Open(
            // type, id and amount of the reward, id of the mail's text, seconds until the mail disappears
            (REWARD_TYPE.ITEM, UserData.GoldItemId, 200, 11, 29 * Day),
            (REWARD_TYPE.RANDOM_BOX, 2000003, 1, 13, 2 * Day),
            (REWARD_TYPE.CARD, 2108, 3, 3, 5 * 3600),
            (REWARD_TYPE.EMOTICON, 6, 1, 4, 600),
            (REWARD_TYPE.SELECT_TICKET, 3, 1, 2, 400 * Day),
            (REWARD_TYPE.PLAYER_ICON, 11, 1, 14, 9),
            (REWARD_TYPE.ITEM, UserData.GemItemId, 20, 12, 3 * Day)
        );

    /// <summary>
    /// Without arguments, letters is an empty array, so Fill adds nothing and the window opens all
    /// the same.
    /// </summary>
    [Demo]
    public static void MailEmpty() => Open();

    /// <summary>Many mails. Their rewards are a box, a card, gems, gold, and gold again, in turn.</summary>
    internal static (REWARD_TYPE Type, int Id, int Count, int Kind, long Left)[] Many(int count) =>
        [
            .. Enumerable
                .Range(0, count)
                .Select(static i =>
                    (i % 5) switch
                    {
                        0 => (REWARD_TYPE.RANDOM_BOX, 2000001 + i / 5 % 5, 1, 13, (5 + i) * 3600L),
                        1 => (REWARD_TYPE.CARD, 2101 + i / 5 % 8, 2, 3, Day + i),
                        2 => (REWARD_TYPE.ITEM, UserData.GemItemId, 10 + i, 12, 2 * Day + i),
                        _ => (REWARD_TYPE.ITEM, UserData.GoldItemId, 50 + i, 11, 3 * Day + i),
                    }
                ),
        ];

    /// <summary>
    /// Serial numbers start at 1 in each call, so a second call uses the same ones again.
    /// </summary>
    internal static void Fill(params (REWARD_TYPE Type, int Id, int Count, int Kind, long Left)[] letters)
    {
        // Read once, so that all the mails count from the same moment: Left 600 ends exactly 591
        // seconds after Left 9.
        long now = KServerTime.GetTime();
        for (int i = 0; i < letters.Length; i++)
            MainSystem.userData.Parse_ResponseMessage(
                new Messages
                {
                    sn = i + 1,
                    rewardType = letters[i].Type,
                    rewardId = letters[i].Id,
                    rewardQty = letters[i].Count,
                    mailId = letters[i].Kind,
                    keepTimestamp = now + letters[i].Left,
                }
            );
    }

    private static void Open(params (REWARD_TYPE Type, int Id, int Count, int Kind, long Left)[] letters) =>
        LobbyDemos.Enter(_ =>
        {
            // Runs when the lobby is open, not when the demo is called. Loading time thus takes
            // nothing from the mail that lasts 9 seconds.
            Fill(letters);
            MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMessage>();
        });
}
