using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>
/// Letters with gifts. A letter's kind selects its title and text. It is one of the constants below, or the id of a row in the table
/// letter.
/// </summary>
public static class Mailbox
{
    public const int Welcome = 1;
    public const int Ticket = 2;
    public const int Battle = 3;
    public const int Team = 4;
    public const int Coupon = 5;

    /// <summary>Rewards of an earlier season that the player did not take himself.</summary>
    public const int Season = 6;

    /// <summary>Days until a letter expires.</summary>
    private const int DaysKept = 30;

    /// <summary>
    /// Days until a ticket expires. A ticket is a letter whose reward the player chooses. Clients show such a long time as unlimited.
    /// </summary>
    private const int TicketsKept = 100 * Days.InYear;

    /// <summary>Returns the letters that can be opened. Expired ones stay stored for a while, in case the clock was wrong.</summary>
    public static IEnumerable<Messages> Of(Account account, long now) => account.mail.Where(letter => letter.keepTimestamp > now);

    /// <summary>
    /// Extends the welcome letter if it has expired, because the clock may have been behind when the player first signed in. Call this only
    /// for players who were active on one day at most. Otherwise the letter would never expire.
    /// </summary>
    public static void KeepWelcome(Account account, long now)
    {
        if (account.mail.Find(static letter => letter.mailId == Welcome) is { } letter && letter.keepTimestamp <= now)
            letter.keepTimestamp = now + (DaysKept * Days.Seconds);
    }

    /// <summary>Extends letters that arrived while the player was away, so that he has the full time to open them.</summary>
    public static void KeepUnseen(Account account, long now)
    {
        foreach (Messages letter in account.mail.Where(letter => letter.keepTimestamp > EndOf(letter.rewardType, account.seen)))
            letter.keepTimestamp = Math.Max(letter.keepTimestamp, EndOf(letter.rewardType, now));
    }

    /// <summary>Extends tickets from older versions, in which they expired like other letters.</summary>
    public static void KeepTickets(Account account, long now)
    {
        foreach (
            Messages ticket in account.mail.Where(letter =>
                letter.rewardType == REWARD_TYPE.SELECT_TICKET && letter.keepTimestamp <= now + (DaysKept * Days.Seconds)
            )
        )
            ticket.keepTimestamp = EndOf(ticket.rewardType, now);
    }

    /// <summary>
    /// Adds a letter. If the clock is behind <see cref="Account.latest"/>, the letter's time counts from there, so that it doesn't expire
    /// too early.
    /// </summary>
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
