using K.HTTP;
using K.Logic;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

/// <summary>
/// What players get and keep when a season ends, however late they come back. The tests begin in the second week of a season.
/// </summary>
public sealed class SeasonPrizeTests : ServerTest
{
    private const int SeasonDays = 28;
    private const int Gems = 1100100;

    /// <summary>
    /// The player is away for four seasons. Another player, who was ranked above him, signs in once in each season. A third one has played
    /// too few battles for a prize.
    /// </summary>
    [Fact]
    public void A_player_who_was_away_finds_the_prize_of_his_last_season_in_his_mail()
    {
        using ScriptedClient away = SignIn("away");
        using ScriptedClient rival = SignIn("rival");
        using ScriptedClient idle = SignIn("idle");
        Give(away, static account => Stand(account, 6000, 30));
        Give(rival, static account => Stand(account, 6100, 30));
        Give(idle, static account => Stand(account, 500, 3));
        for (int season = 1; season <= 4; season++)
        {
            Passed = TimeSpan.FromDays(season * SeasonDays);
            rival.SignIn();
            Assert.Equal(season == 1, rival.Ask<RankerRewardResponse>(new RankerRewardRequest())._error == 0);
            // the rival's later points must not change the places in the first season
            Give(rival, static account => account.pvp.seasonPoint = 100);
        }
        foreach (int _ in (int[])[1, 2])
        {
            away.SignIn();
            idle.SignIn();
        }
        // the reward for the second place
        Messages prize = Assert.Single(Own(away).mail, static letter => letter.mailId == Mailbox.Season);
        Assert.Equal((Gems, 900), (prize.rewardId, prize.rewardQty));
        Assert.Equal(2, Own(away).pvp.topRanking);
        Assert.DoesNotContain(Own(idle).mail, static letter => letter.mailId == Mailbox.Season);
        Assert.NotEqual(0, away.Ask<RankerRewardResponse>(new RankerRewardRequest())._error);
    }

    /// <summary>The player has seen the window with his reward, but switched the computer off before he took it.</summary>
    [Fact]
    public void A_season_prize_comes_by_mail_when_it_can_no_longer_be_taken()
    {
        using ScriptedClient player = SignIn("hasty");
        Give(player, static account => Stand(account, 900, 30));
        Passed = TimeSpan.FromDays(SeasonDays);
        player.SignIn();
        Assert.Equal(0, player.Login!.pvp!.seasonRewardKey);
        Assert.DoesNotContain(Own(player).mail, static letter => letter.mailId == Mailbox.Season);
        Passed = TimeSpan.FromDays(2 * SeasonDays);
        player.SignIn();
        player.SignIn();
        Assert.Single(Own(player).mail, static letter => letter.mailId == Mailbox.Season);
    }

    /// <summary>The player signs in once in each season, but never takes a reward of the pass.</summary>
    [Fact]
    public void Rewards_of_a_pass_come_by_mail_when_they_can_no_longer_be_taken()
    {
        using ScriptedClient player = SignIn("busy");
        Give(
            player,
            static account =>
            {
                account.ItemOf(Prize.PassPoints).count = 500;
                account.pass.buyPassSeasonId = account.pass.joinSeasonId;
            }
        );
        int[] letters = new int[4];
        for (int season = 1; season <= 3; season++)
        {
            Passed = TimeSpan.FromDays(season * SeasonDays);
            player.SignIn();
            letters[season] = Own(player).mail.Count(static letter => letter.mailId is Mailbox.Season or Mailbox.Ticket);
        }
        // In the first new season the player can still take the rewards himself. They come by mail in the second one, and only once.
        // `letters[0]` is not used.
        Assert.Equal([0, 0, letters[2], letters[2]], letters);
        Assert.Contains(Own(player).mail, static letter => letter.mailId == Mailbox.Ticket);
        Assert.Contains(Own(player).mail, static letter => letter is { mailId: Mailbox.Season, rewardId: Gems });
    }

    /// <summary>
    /// A few hours before the end of the season, when quests give double points, the player has completed one quest, and another one is
    /// still open. No new daily quest is due.
    /// </summary>
    [Fact]
    public void A_new_season_takes_no_quest_away()
    {
        using ScriptedClient player = SignIn("regular");
        Passed = TimeSpan.FromDays(20);
        player.SignIn();
        Quest done = player.Login!.quests![0];
        Quest open = player.Login.quests[1];
        Give(
            player,
            account =>
            {
                account.quests.Find(quest => quest.slotNo == done.slotNo)!.count = 1000;
                Charger.Of(account, Charger.Quest, Server.Api.Now).count = 0;
            }
        );
        Passed += TimeSpan.FromHours(4);
        player.SignIn();
        Assert.Equal(2 * DB.Instance.FindQuestProperty(done.id)!.PASS_POINT, player.Login.lumenPass!.prevPassPoint);
        Assert.Contains(
            player.Login.quests!,
            quest => quest.id == open.id && quest.slotNo == open.slotNo && quest.timestamp >= Season.At(Server.Api.Now).Start
        );
    }

    [Fact]
    public void Players_with_equal_points_get_the_same_prize()
    {
        using ScriptedClient one = SignIn("one");
        using ScriptedClient other = SignIn("other");
        using ScriptedClient third = SignIn("third");
        foreach ((ScriptedClient player, int points) in new[] { (one, 6000), (other, 6000), (third, 5900) })
            Give(player, account => Stand(account, points, 30));
        Passed = TimeSpan.FromDays(SeasonDays);
        Assert.Equal(
            [1000, 1000, 800],
            new[] { one, other, third }.Select(static player =>
            {
                player.SignIn();
                return player.Ask<RankerRewardResponse>(new RankerRewardRequest()).goods!.reward!.amount;
            })
        );
    }

    private static void Stand(Account account, int points, int battles)
    {
        (account.pvp.seasonPoint, account.pvp.seasonPlayCount) = (points, battles);
        Ranks.Place(account.pvp);
    }
}
