using K.HTTP;
using K.Logic;

namespace RuneClash.Tests.Lobby;

/// <summary>Tickets with which a player chooses a reward.</summary>
public sealed class TicketPlayTests : ServerTest
{
    private const int Mythic = 1;
    private const int Mood = 3;

    private static PopupSelectRewardList? Choice =>
        MainSystem.GUIMgr.IsShow<GUIWindow_PopupSelectRewardList>()
            ? MainSystem.GUIMgr.GetUI<GUIWindow_PopupSelectRewardList>()!.GetUI<PopupSelectRewardList>()
            : null;

    [Fact]
    public void Tickets_are_shown_one_after_the_other_until_the_player_declines()
    {
        Begin();
        GoToLobby();
        Post(Mythic, Mood);
        // The server doesn't know this ticket, so it will refuse the player's choice. The game then offers to send the choice again.
        Player.Parse_ResponseMessage(
            new Messages
            {
                sn = 99,
                keepTimestamp = long.MaxValue,
                rewardType = REWARD_TYPE.SELECT_TICKET,
                rewardId = Mood,
                rewardQty = 1,
            }
        );

        Until(static () => Choice != null);
        Steps(20);
        Choice!.onBack();
        Assert.NotNull(Choice);
        CardProperty card = DB.Instance.FindCardProperty(
            DB_OutGame.Instance.FindSelectTicketRewardGroupPropertyList(Mythic)![2].REWARD_VALUE
        )!;
        Assert.False(Player.IsHaveCard(card.CARD_ID));
        Item(2).OnClick();
        Steps(5);
        Press<GUIWindow_Cardinfo_Simple, CardInfo_Simple>(static window => window.OnSelect());
        Until(() => Player.IsHaveCard(card.CARD_ID));

        Until(static () => Choice != null && Item(0).GetData()!.type == REWARD_TYPE.EMOTICON);
        Take(0);
        TakeRewards();
        Assert.True(Player.IsHaveEmoticon(6));

        Until(static () => Choice != null);
        Take(1);
        Until(static () => MainSystem.GUIMgr.IsShow<GUIWindow_PopupOkCancel>());
        Press<GUIWindow_PopupOkCancel, PopupOkCancel>(static popup => popup.OnClickCancel());
        Until(static () => Choice == null);
        Steps(60);
        Assert.Null(Choice);
        Assert.NotNull(Player.GetFirstSelectTicket());
        Assert.Null(NoticeManager.Instance.Find<Notice_PopupSelectTicket>());

        // the ticket is still in the mail
        NoticeManager.Instance.RemoveAll();
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupMessage>();
        Steps(20);
        MainSystem.GUIMgr.GetUI<GUIWindow_PopupMessage>()!.Obj.All<PopupMessageSlot>().First().OnClick();
        Until(static () => Choice != null);
    }

    /// <summary>A ticket that is not in the tables can never be used, so the player must be able to close its window.</summary>
    [Fact]
    public void Only_an_unknown_ticket_can_be_closed_without_a_choice()
    {
        LobbyDemos.Lobby();
        Steps(60);
        foreach ((int ticket, bool isLeft) in ((int, bool)[])[(Mood, false), (77, true)])
        {
            SceneLobby.ShowSelectTicket(1, ticket, null);
            Steps(20);
            Choice!.onBack();
            Steps(10);
            Assert.Equal(isLeft, Choice == null);
        }
    }

    /// <summary>Ticket 77 is not in the tables, so its window can be closed without a choice.</summary>
    [Fact]
    public void A_ticket_that_was_won_is_used_before_the_lobby_goes_on()
    {
        LobbyDemos.Lobby();
        Steps(60);
        Player.Parse_ResponseMessage(
            new Messages
            {
                sn = 1,
                keepTimestamp = long.MaxValue,
                rewardType = REWARD_TYPE.SELECT_TICKET,
                rewardId = 77,
                rewardQty = 1,
            }
        );
        bool hasGoneOn = false;
        PopupRewardList.Show(
            [
                new()
                {
                    type = REWARD_TYPE.SELECT_TICKET,
                    id = 77,
                    amount = 1,
                },
            ],
            () => hasGoneOn = true
        );
        TakeRewards();
        Steps(20);
        Assert.Equal((false, false), (hasGoneOn, Rewards != null));
        Choice!.onBack();
        Steps(10);
        Assert.True(hasGoneOn);
    }

    private static CommonRewardItem Item(int index) => Choice!.Obj.All<CommonRewardItem>().ElementAt(index);

    /// <summary>Chooses an emoticon or a player icon, and confirms it.</summary>
    private static void Take(int index)
    {
        Steps(20);
        Item(index).OnClick();
        Steps(5);
        Press<GUIWindow_PopupSelectRewardConfirm, PopupSelectRewardConfirm>(static window => window.OnSelect());
    }

    /// <summary>
    /// Puts tickets into the player's mail while he is away. Also gives him a name, because the lobby would ask for that first.
    /// </summary>
    private void Post(params int[] tickets)
    {
        string mail = JsonFields.ToJson(tickets.Select(MessageWith).ToArray());
        ReturnAfter($"UPDATE player SET state = json_set(state, '$.user.nick', 'Finder', '$.mail', json('{mail}'))");

        static Messages MessageWith(int ticket, int index) =>
            new()
            {
                sn = index + 1,
                keepTimestamp = 4_000_000_000,
                rewardType = REWARD_TYPE.SELECT_TICKET,
                rewardId = ticket,
                rewardQty = 1,
                mailId = 2,
            };
    }
}
