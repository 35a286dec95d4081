using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>
/// Letters that the server sends on special occasions. Each is sent once, except those for events of the calendar, defeats in a row and a
/// return after a long absence.
/// </summary>
internal static class Letters
{
    /// <summary>
    /// <see cref="Account.letters"/> stores a sent letter as its id times this number, plus a day. The day is 0 for letters that are sent
    /// only once.
    /// </summary>
    private const long IdFactor = 1_000_000;

    /// <summary>Sends the letters for the running events of the calendar and for what the player has reached.</summary>
    public static void Write(Account account, long now)
    {
        foreach (Feast feast in Feasts.At(now))
        {
            LetterProperty? greeting = Array.Find(
                ServerTables.Rewards.Letters,
                letter => letter.OCCASION == LETTER_OCCASION.Feast && letter.VALUE == feast.Row.ID
            );
            if (greeting != null)
                Send(account, now, greeting, Days.Of(feast.Start));
        }
        foreach (LetterProperty letter in ServerTables.Rewards.Letters)
        {
            if (WasSent(account, letter, 0) || CountOf(account, letter.OCCASION, now) < letter.VALUE)
                continue;
            // send only one letter a day for the age of the account, because with a wrong clock many years may seem to have passed
            if (letter.OCCASION == LETTER_OCCASION.Days && account.lastAnniversary == Days.Of(now))
                continue;
            Send(account, now, letter, 0);
            if (letter.OCCASION == LETTER_OCCASION.Days)
                account.lastAnniversary = Days.Of(now);
        }
    }

    /// <summary>Sends the letter for the player's number of defeats in a row, if there is one. Each letter can come once a day.</summary>
    public static void Comfort(Account account, long now)
    {
        LetterProperty? consolation = Array.Find(
            ServerTables.Rewards.Letters,
            letter => letter.OCCASION == LETTER_OCCASION.LostInARow && letter.VALUE == account.lostInARow
        );
        if (consolation != null)
            Send(account, now, consolation, Days.Of(now));
    }

    /// <summary>Sends the letter for a player who returns after <paramref name="away"/> days.</summary>
    public static void WelcomeBack(Account account, long now, long away)
    {
        LetterProperty? welcome = ServerTables
            .Rewards.Letters.Where(letter => letter.OCCASION == LETTER_OCCASION.Away && letter.VALUE <= away)
            .MaxBy(static letter => letter.VALUE);
        if (welcome != null)
            Send(account, now, welcome, Days.Of(now));
    }

    private static bool WasSent(Account account, LetterProperty letter, long day) => account.letters.Contains((letter.ID * IdFactor) + day);

    private static void Send(Account account, long now, LetterProperty letter, long day)
    {
        if (WasSent(account, letter, day))
            return;
        // of a recurring letter only the last few need to be remembered
        if (day > 0 && account.letters.FindAll(sent => sent / IdFactor == letter.ID) is { Count: > 2 } earlier)
            account.letters.Remove(earlier[0]);
        account.letters.Add((letter.ID * IdFactor) + day);
        Mailbox.Post(account, now, letter.ID, letter.REWARD_TYPE, letter.REWARD_VALUE, letter.REWARD_COUNT);
    }

    private static long CountOf(Account account, LETTER_OCCASION occasion, long now) =>
        occasion switch
        {
            LETTER_OCCASION.Days => Days.Of(now) - Days.Of(account.created) + 1,
            LETTER_OCCASION.Battles => account.playCount,
            LETTER_OCCASION.Wins => account.pvp.totalWinCount + account.user.totalModeWinCount,
            LETTER_OCCASION.Rank => account.pvp.topRank,
            LETTER_OCCASION.ArenaCleared => account.arenasCleared,
            LETTER_OCCASION.FinishedCards => account.cards.Count(Growth.IsFinished),
            LETTER_OCCASION.OldFriends => account.cards.Count(static card =>
                card.masteryPoint > 0 && card.masteryPoint >= Growth.LastMastery
            ),
            // lower than each `VALUE`, so that the loop in `Write` skips the letters for other occasions
            _ => -1,
        };
}
