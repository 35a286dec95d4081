using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>The house writes when there is something to write about: once, but for feasts, tea and a welcome back, which return.</summary>
internal static class Letters
{
    /// <summary>What was sent is kept as the letter's number and the day of its occasion.</summary>
    private const long Room = 1_000_000;

    /// <summary>Everything that has come about since the last time.</summary>
    public static void Write(Account account, long now)
    {
        foreach (Feast feast in Feasts.At(now))
        {
            if (
                Array.Find(
                    ServerTables.Rewards.Letters,
                    letter => letter.OCCASION == LETTER_OCCASION.Feast && letter.VALUE == feast.Row.ID
                ) is
                { } letter
            )
                Send(account, now, letter, Days.Of(feast.Start));
        }
        foreach (LetterProperty letter in ServerTables.Rewards.Letters)
        {
            if (WasSent(account, letter, 0) || CountOf(account, letter.OCCASION, now) < letter.VALUE)
                continue;
            // one of these a day: the clock may only seem to say that years have passed
            if (letter.OCCASION == LETTER_OCCASION.Days && account.lastAnniversary == Days.Of(now))
                continue;
            Send(account, now, letter, 0);
            if (letter.OCCASION == LETTER_OCCASION.Days)
                account.lastAnniversary = Days.Of(now);
        }
    }

    /// <summary>He has lost again.</summary>
    public static void Comfort(Account account, long now)
    {
        if (
            Array.Find(
                ServerTables.Rewards.Letters,
                letter => letter.OCCASION == LETTER_OCCASION.LostInARow && letter.VALUE == account.lostInARow
            ) is
            { } letter
        )
            Send(account, now, letter, Days.Of(now));
    }

    /// <summary>Who was away for long gets the one letter that fits.</summary>
    public static void WelcomeBack(Account account, long now, long away)
    {
        if (
            ServerTables
                .Rewards.Letters.Where(letter => letter.OCCASION == LETTER_OCCASION.Away && letter.VALUE <= away)
                .MaxBy(static letter => letter.VALUE) is
            { } letter
        )
            Send(account, now, letter, Days.Of(now));
    }

    private static bool WasSent(Account account, LetterProperty letter, long day) => account.letters.Contains((letter.ID * Room) + day);

    private static void Send(Account account, long now, LetterProperty letter, long day)
    {
        if (WasSent(account, letter, day))
            return;
        // of letters that return the last few are enough
        if (day > 0 && account.letters.FindAll(sent => sent / Room == letter.ID) is { Count: > 2 } earlier)
            account.letters.Remove(earlier[0]);
        account.letters.Add((letter.ID * Room) + day);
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
            _ => -1,
        };
}
