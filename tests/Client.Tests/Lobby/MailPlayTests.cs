/*
 * Takes mail from the server's database to the player's account and checks both ends. `Return`
 * signs in, writes letters into the stored `state` and goes back to the lobby; `Open` then shows
 * the mailbox and waits until no mail request is queued. Most tests click there, let `TakeRewards`
 * handle what was given, and compare the client's `Player` with the stored values from `Books`.
 * Other tests cover when new mail is requested or announced, and a ticket that is opened from the
 * lobby.
 */
using Gantry;
using K.HTTP;
using K.Logic;
using Microsoft.Data.Sqlite;

namespace RuneClash.Tests.Lobby;

/// <summary>Gifts in the mailbox. Each must be given exactly once, however often it is requested.</summary>
public sealed class MailPlayTests : ServerTest
{
    /// <summary>
    /// An expiry on the scale of `KServerTime.GetTime()`, too far ahead to pass during a test. The
    /// value is above the range of int, so it must be a long.
    /// </summary>
    private const long Forever = 4_000_000_000;

    /// <summary>
    /// Looks the window up at each use and fails if there is none, so call `Open` first.
    /// </summary>
    private static PopupMessage Mailbox => MainSystem.GUIMgr.GetUI<GUIWindow_PopupMessage>()!.GetUI<PopupMessage>()!;

    [Fact]
    public void Quick_clicks_neither_lose_nor_double_gifts_in_the_mailbox()
    {
        // 301 letters: 300 with 10 gold each, and last a single letter that holds two boxes.
        Return([.. Enumerable.Range(0, 300).Select(static _ => Gold(10, Forever)), Of(REWARD_TYPE.RANDOM_BOX, 2000001, 2, Forever)]);
        int gold = Player.gold;
        Open();
        // Keeps one slot object, so all ten clicks hit the same slot although the list changes
        // once the gift is taken.
        PopupMessageSlot first = Mailbox.Obj.All<PopupMessageSlot>().First();
        for (int i = 0; i < 10; i++)
            first.OnClick();
        TakeRewards();
        // Ten clicks count as one: 10 gold more, and 301 - 1 = 300 letters left.
        Assert.Equal((gold + 10, 300), (Player.gold, Player.GetMessageList().Count));

        for (int i = 0; i < 10; i++)
            Mailbox.OnClick_AllRead();
        TakeRewards();
        // 300 letters of 10 gold make 3000 in total, including the 10 from the first slot. Taking
        // all mail leaves the box letter, which has to be opened by itself.
        Assert.Equal((gold + 3000, REWARD_TYPE.RANDOM_BOX), (Player.gold, Assert.Single(Player.GetMessageList()).rewardType));
        // The database must agree, otherwise the client could show gold that the server has not
        // stored.
        Assert.Equal((gold + 3000, 1), Books());
        Assert.False(Mailbox.messageBtnAllRead!.Obj.Active);

        // the last gift is two boxes: the mailbox closes, and they open one after the other
        Mailbox.Obj.All<PopupMessageSlot>().First(static slot => slot.Obj.Active).OnClick();
        // Two rounds, because the letter has a `rewardQty` of 2.
        for (int i = 0; i < 2; i++)
        {
            Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_RewardBox>());
            Assert.False(MainSystem.GUIMgr.IsShow<GUIWindow_PopupMessage>());
            PopupRewardBox box = MainSystem.GUIMgr.GetUI<GUIWindow_RewardBox>()!.GetUI<PopupRewardBox>()!;
            // No game step runs in this loop, so it ends only because the clicks themselves move
            // the box on to `Done`.
            while (box.m_state != PopupRewardBox.State.Done)
                box.OnClick_NextBtn();
            GoBack();
        }
    }

    /// <summary>
    /// The player touches a gift that the game still shows, but the server no longer has. The rest of the mail must stay usable.
    /// </summary>
    [Fact]
    public void An_expired_gift_leaves_the_list_and_a_request_for_it_shows_an_error()
    {
        // The first letter must outlast the sign-in and `Open`, because its slot is fetched before
        // it expires.
        Return([Gold(10, KServerTime.GetTime() + 12), Gold(20, Forever)]);
        Open();
        PopupMessageSlot ending = Mailbox.Obj.All<PopupMessageSlot>().First();
        // Waits for the data and the window, since the list of messages and the visible slots need
        // not change in the same step.
        Until(static () =>
            Player.GetMessageList().Count == 1 && Mailbox.Obj.All<PopupMessageSlot>().Count(static slot => slot.Obj.Active) == 1
        );

        int gold = Player.gold;
        // Fills the slot of the expired gift with a letter numbered 77. `Return` has stored only
        // 1001 and 1002, so the server cannot find it.
        ending.SetData(
            new Messages
            {
                sn = 77,
                rewardType = REWARD_TYPE.ITEM,
                rewardId = UserData.GoldItemId,
                rewardQty = 5,
                mailId = 1,
                keepTimestamp = Forever,
            },
            static () => { }
        );
        ending.OnClick();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup =>
        {
            Assert.StartsWith(StringTable.Get("ERR_1323"), popup.lb_msg!.text);
            popup.OnClickCancel();
        });
        Steps(20);
        Mailbox.OnClick_AllRead();
        TakeRewards();
        // Only the second letter counts. Neither the 10 gold of the expired gift nor the 5 of the
        // unknown one may be added.
        Assert.Equal(gold + 20, Player.gold);
    }

    [Fact]
    public void A_gift_can_be_taken_again_after_the_server_has_failed()
    {
        Return([Gold(10, Forever)]);
        int gold = Player.gold;
        Open();
        LoseServer();
        Mailbox.OnClick_AllRead();
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickCancel());
        Steps(20);
        // After the failure the client must not have added the gold or dropped the letter, or the
        // gift would be lost to the player.
        Assert.Equal((gold, 1), (Player.gold, Player.GetMessageList().Count));

        MainSystem.Restart();
        GoToLobby();
        Open();
        Mailbox.OnClick_AllRead();
        TakeRewards();
        // The letter is still stored after the restart, so it gives its 10 gold now and then
        // disappears from the database.
        Assert.Equal((gold + 10, 0), Books());
    }

    [Fact]
    public void The_lobby_does_not_announce_a_gift_that_the_player_has_seen_in_the_mailbox()
    {
        Return([]);
        Messages gift = Gold(10, Forever);
        // Set by hand, because `Return` numbers only the letters passed to it. The server has no
        // such letter; only the client learns of it.
        gift.sn = 1001;
        Player.Parse_ResponseMessage(gift);
        Open();
        // Opening the mailbox is enough to count the letter as told, without any notice.
        Assert.Empty(Player.TakeUntold([gift]));
    }

    /// <summary>
    /// `BillingVerifyRM` is the request for new mail. If it fails, the game must ask again, because there may be new mail.
    /// </summary>
    [Fact]
    public void A_failed_request_for_mail_is_repeated_later()
    {
        Return([]);
        Orvick.VelmoraSDK.Instance.SetNextBillingVerifyRM();
        // The first round reaches the server, which must clear the need to ask. The second cannot
        // connect, and the need must remain.
        foreach (bool isLost in (bool[])[false, true])
        {
            string server = MainSystem.Manifest_.web_svr.url;
            if (isLost)
                MainSystem.Manifest_.web_svr.url = "http://127.0.0.1:1/";
            new Notice_BillingRM().Begin();
            Until(static () => !MainSystem.HttpClient!.HasRequestInQueue(enumCmd.BillingVerifyRM));
            // The address is shared by all requests, so it is put back before anything else is
            // sent.
            MainSystem.Manifest_.web_svr.url = server;
            Assert.Equal(isLost, Orvick.VelmoraSDK.Instance.NeedBillingVerifyRM());
        }
    }

    /// <summary>He has minimised the game meanwhile. When it is restored, it asks for new mail.</summary>
    [Fact]
    public void New_mail_is_not_announced_to_a_player_who_types_his_name()
    {
        Return([]);
        // until the Herald has greeted him
        Until(static () => !NoticeManager.Instance.IsPause());
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupNickInput>(static window => window.GetUI<PopupNickInput>()!.Show(null, null));
        Until(MainSystem.GUIMgr.IsTopWindow<GUIWindow_PopupNickInput>);
        Orvick.VelmoraSDK.Instance.AskForMailSoon();
        // Pauses the game and then resumes it, with a few steps each time so that it can react.
        foreach (bool isMinimised in (bool[])[true, false])
        {
            Feed.Pause(isMinimised);
            Steps(5);
        }
        Until(static () => NoticeManager.Instance.PopupCount == 0);
        // the game will ask as soon as he is back in the lobby
        Assert.True(Orvick.VelmoraSDK.Instance.NeedBillingVerifyRM());
    }

    [Fact]
    public void A_ticket_without_anything_to_choose_gives_its_substitute_once()
    {
        Return([Of(REWARD_TYPE.SELECT_TICKET, 1, 1, Forever)]);
        int gold = Player.gold;
        // Gives the player each card of the ticket's group at its highest level, so that nothing
        // is left to choose.
        foreach (SelectTicketRewardGroupProperty row in DB_OutGame.Instance.FindSelectTicketRewardGroupPropertyList(1)!)
            Player.Parse_ResponseCard(
                new Card
                {
                    cardBaseId = row.REWARD_VALUE,
                    level = DB.Instance.GetMaxLevel(row.REWARD_VALUE),
                    state = (int)CardDataState.Own,
                }
            );
        SceneLobby.CheckSelectTicket(null);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupSelectRewardList>());
        PopupSelectRewardList choice = MainSystem.GUIMgr.GetUI<GUIWindow_PopupSelectRewardList>()!.GetUI<PopupSelectRewardList>()!;
        Assert.True(choice.allRewardAlreadyOwnObj!.Active);
        for (int i = 0; i < 10; i++)
            choice.OnSpecialDetail();
        TakeRewards();
        // Ten clicks give the substitute amount once, and the ticket is gone from the stored mail.
        Assert.Equal((gold + DB_OutGame.Instance.FindSelectTicketProperty(1)!.OVERLAP_REWARD_COUNT, 0), Books());
    }

    private static Messages Gold(int count, long until) => Of(REWARD_TYPE.ITEM, UserData.GoldItemId, count, until);

    /// <summary>
    /// Leaves `sn` unset; `Return` numbers the letters, or the test does it itself.
    /// </summary>
    private static Messages Of(REWARD_TYPE type, int id, int count, long until) =>
        new()
        {
            rewardType = type,
            rewardId = id,
            rewardQty = count,
            mailId = 3,
            keepTimestamp = until,
        };

    private static void Open()
    {
        // Clears waiting notices first, so that none of them opens over the mailbox.
        NoticeManager.Instance.RemoveAll();
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMessage>();
        Until(static () => MainSystem.HttpClient!.HasRequestInQueue(enumCmd.BillingVerifyRM) == false);
        Steps(10);
    }

    /// <summary>Signs in with new mail. The player has a name and today's gifts, so the lobby shows no other news.</summary>
    private void Return(Messages[] letters)
    {
        Begin();
        GoToLobby();
        // Numbers the letters in order from 1001, so 301 letters get 1001 to 1301.
        for (int i = 0; i < letters.Length; i++)
            letters[i].sn = i + 1001;
        // `json()` makes SQLite store the letters as an array and not as a string. The statement
        // has no WHERE clause, so it changes every player in the database.
        ReturnAfter(
            "UPDATE player SET state = json_set(state, '$.user.nick', 'Finder', '$.attendance.canReceive', json('false'), "
                + $"'$.welcome.canReceive', json('false'), '$.mail', json('{JsonFields.ToJson(letters)}'))"
        );
        BackToLobby();
    }

    /// <returns>The player's gold and the number of messages, as the server has stored them.</returns>
    private (int Gold, int Letters) Books()
    {
        using SqliteConnection file = new($"Data Source={System.IO.Path.Combine(Folder, "accounts.db")};Mode=ReadOnly;Pooling=False");
        file.Open();
        using SqliteCommand command = file.CreateCommand();
        // Picks the count of the gold item out of the `items` array. If the player had no such
        // item, the subquery would give NULL and `GetInt32` would throw.
        command.CommandText =
            "SELECT (SELECT item.value ->> '$.count' FROM json_each(state, '$.items') item WHERE item.value ->> '$.itemId' = "
            + $"{UserData.GoldItemId}), json_array_length(state, '$.mail') FROM player";
        using SqliteDataReader row = command.ExecuteReader();
        Assert.True(row.Read());
        return (row.GetInt32(0), row.GetInt32(1));
    }
}
