/*
 * Redeems a coupon through scripted clients and directly through `CouponCommands`, and checks that
 * a player gets its gift once, by mail, and that wrong codes lead to a waiting time.
 */
using System.Threading.Tasks;
using K.HTTP;
using K.Logic;
using RuneClash.HomeServer.Scripted;

namespace RuneClash.HomeServer.Tests;

public sealed class CouponTests : ServerTest
{
    private static CouponProperty Coupon => ServerTables.Rewards.Coupons[0];

    [Fact]
    public void Each_player_gets_the_gift_once_even_with_simultaneous_requests()
    {
        using ScriptedClient one = SignIn("one");
        using ScriptedClient other = SignIn("other");
        int had = Own(one).mail.Count;
        // Five threads redeem the same code for one player. Each goes through `Server.Api.Do`, and
        // only one mail may be added.
        Parallel.For(
            0,
            5,
            _ =>
                Server.Api.Do(() =>
                    CouponCommands.Use(
                        new Call(Server.Api, Server.Api.Accounts, Server.Api.Accounts.Change(one.Uid), Server.Api.Now, Host: ""),
                        new CouponUseRequest(Coupon.CODE)
                    )
                )
        );
        Assert.Equal((had + 1, Coupon.REWARD_COUNT), (Own(one).mail.Count, Own(one).mail[^1].rewardQty));
        Assert.Equal(CouponAnswer.Used, Use(one, Coupon.CODE));
        // Spaces, lower case and full-width letters must not matter: ABCD12 is sent as " ａbcd 12".
        Assert.Equal(CouponAnswer.Given, Use(other, $" {Coupon.CODE.ToLowerInvariant().Insert(4, " ").Replace('a', 'ａ')}"));
    }

    [Fact]
    public void A_player_who_guesses_codes_has_to_wait()
    {
        using ScriptedClient player = SignIn("player");
        CouponAnswer answer = CouponAnswer.Unknown;
        // Guesses until the answer changes; the limit of 100 keeps the loop from running forever.
        for (int tries = 0; answer == CouponAnswer.Unknown && tries < 100; tries++)
            // U+FFFE is not a valid character. The server must be able to handle it.
            answer = Use(player, $"GUESS\ufffe{tries}");
        // During the wait even the right code is refused.
        Assert.Equal((CouponAnswer.Wait, CouponAnswer.Wait), (answer, Use(player, Coupon.CODE)));
        Passed = TimeSpan.FromHours(1);
        Assert.Equal(CouponAnswer.Given, Use(player, Coupon.CODE));
    }

    private static CouponAnswer Use(ScriptedClient player, string code) => player.Ask<CouponUseResponse>(new CouponUseRequest(code)).answer;
}
