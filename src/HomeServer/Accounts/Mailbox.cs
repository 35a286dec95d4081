using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Gifts that wait until the player takes them. The kind decides the title that he reads.</summary>
public static class Mailbox
{
    public const int Welcome = 1;
    public const int Ticket = 2;
    public const int Battle = 3;
    public const int Team = 4;
    public const int Coupon = 5;

    /// <summary>A ticket was bought or won already, and only waits for a choice: clients say that it does so for ever.</summary>
    private const int DaysKept = 30;
    private const int TicketsKept = 100 * Days.InYear;

    /// <summary>Letters lie here longer than they count, in case the clock was wrong: nobody sees or opens those.</summary>
    public static IEnumerable<Messages> Of(Account account, long now) => account.mail.Where(letter => letter.keepTimestamp > now);

    /// <summary>Who has been here on one day only may have come when the clock was behind: his first letter still waits for him.</summary>
    public static void KeepWelcome(Account account, long now)
    {
        if (account.mail.Find(static letter => letter.mailId == Welcome) is { } letter && letter.keepTimestamp <= now)
            letter.keepTimestamp = now + (DaysKept * Days.Seconds);
    }

    /// <summary>What came while he was away waits from now on as long as any letter.</summary>
    public static void KeepUnseen(Account account, long now)
    {
        foreach (Messages letter in account.mail.Where(letter => letter.keepTimestamp > EndOf(letter.rewardType, account.seen)))
            letter.keepTimestamp = Math.Max(letter.keepTimestamp, EndOf(letter.rewardType, now));
    }

    /// <summary>Those from before they were kept for ever.</summary>
    public static void KeepTickets(Account account, long now)
    {
        foreach (
            Messages ticket in account.mail.Where(letter =>
                letter.rewardType == REWARD_TYPE.SELECT_TICKET && letter.keepTimestamp <= now + (DaysKept * Days.Seconds)
            )
        )
            ticket.keepTimestamp = EndOf(ticket.rewardType, now);
    }

    /// <summary>While the clock is behind, a letter lasts as long as one that is written when it is right again.</summary>
    public static Messages Post(Account account, long now, int kind, REWARD_TYPE type, int id, int count)
    {
        Messages letter = new()
        {
            sn = ++account.lastLetter,
            keepTimestamp = EndOf(type, Math.Max(now, account.latest)),
            rewardType = type,
            rewardId = id,
            rewardQty = count,
            mailId = kind,
        };
        account.mail.Add(letter);
        return letter;
    }

    private static long EndOf(REWARD_TYPE type, long since) =>
        since + ((type == REWARD_TYPE.SELECT_TICKET ? TicketsKept : DaysKept) * (long)Days.Seconds);
}
