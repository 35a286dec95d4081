/*
 * Checks a cleaned coupon code against the coupon table, remembers its id in the account and posts
 * the reward as a letter, while each outcome goes back as an answer and not as a refusal.
 */
using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Sends the rewards for coupon codes by mail.</summary>
[Commands]
public static class CouponCommands
{
    public static Response Use(Call call, CouponUseRequest request) =>
        new CouponUseResponse { answer = Give(call, HouseCodes.Clean(request.code)) };

    private static CouponAnswer Give(Call call, string code)
    {
        // Comes before the lookup, so that wrong codes are held back too.
        if (!call.Api.CouponTries.Allow(call.Account.user.uid, call.Now))
            return CouponAnswer.Wait;
        if (Array.Find(ServerTables.Rewards.Coupons, coupon => coupon.CODE == code) is not { } coupon)
            return CouponAnswer.Unknown;
        // Compares the coupon's id, not the text that was typed.
        if (call.Account.coupons.Contains(coupon.ID))
            return CouponAnswer.Used;
        call.Account.coupons.Add(coupon.ID);
        Mailbox.Post(call.Account, call.Now, Mailbox.Coupon, coupon.REWARD_TYPE, coupon.REWARD_VALUE, coupon.REWARD_COUNT);
        return CouponAnswer.Given;
    }
}
