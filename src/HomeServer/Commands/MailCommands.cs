using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Opens letters and gives what they contain, see <see cref="Mailbox"/>.</summary>
[Commands]
public static class MailCommands
{
    public static Response Read(Call call, MessageReadRequest request)
    {
        Messages letter =
            Mailbox.Of(call.Account, call.Now).FirstOrDefault(letter => letter.sn == request.sn)
            ?? throw new Refusal(Result.ALREADY_RECEIVE);
        Bag bag = new(call);
        Goods goods =
            letter.rewardType == REWARD_TYPE.SELECT_TICKET
                ? Choose(bag, letter.rewardId, request)
                : bag.Add(letter.rewardType, letter.rewardId, letter.rewardQty);
        call.Account.mail.Remove(letter);
        return bag.Tell(new MessageReadResponse { sn = letter.sn }, goods);
    }

    /// <summary>Takes the gifts of all given letters, except tickets, for which the player has to choose.</summary>
    public static Response ReadAll(Call call, MessagereadmultipleRequest request)
    {
        Bag bag = new(call);
        List<Goods> all = [];
        List<long> read = [];
        Messages[] letters =
        [
            .. Mailbox
                .Of(call.Account, call.Now)
                .Where(letter => letter.rewardType != REWARD_TYPE.SELECT_TICKET && (request.sns ?? []).Contains(letter.sn)),
        ];
        foreach (Messages letter in letters)
        {
            all.Add(bag.Add(letter.rewardType, letter.rewardId, letter.rewardQty));
            read.Add(letter.sn);
            call.Account.mail.Remove(letter);
        }
        MessagereadmultipleResponse reply = bag.Tell(new MessagereadmultipleResponse { sns = [.. read] });
        reply.goodsList = [.. all];
        return reply;
    }

    /// <summary>
    /// Gives the reward that the player has chosen for a ticket. If he already owns all rewards of the ticket, the request names none, and
    /// he gets the ticket's `OVERLAP_REWARD`.
    /// </summary>
    private static Goods Choose(Bag bag, int ticket, MessageReadRequest request)
    {
        if (request.selectionType == 0 && ServerTables.Rewards.Tickets.TryGetValue(ticket, out SelectTicketProperty? row))
            return bag.Add(row.OVERLAP_REWARD_TYPE, row.OVERLAP_REWARD_VALUE, row.OVERLAP_REWARD_COUNT);
        SelectTicketRewardGroupProperty choice =
            ServerTables.Rewards.TicketChoices[ticket].FirstOrDefault(IsSelected) ?? throw new Refusal(Result.NEED_REFRESH);
        return bag.Add(choice.REWARD_TYPE, choice.REWARD_VALUE, choice.REWARD_COUNT);

        bool IsSelected(SelectTicketRewardGroupProperty choice) =>
            (int)choice.REWARD_TYPE == request.selectionType
            && choice.REWARD_VALUE == request.selectionId
            && choice.REWARD_COUNT == request.selectionAmount;
    }
}
