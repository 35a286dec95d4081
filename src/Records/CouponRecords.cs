namespace K.HTTP;

public enum CouponAnswer
{
    Given = 0,
    Unknown = 1,

    /// <summary>The player has used this coupon before.</summary>
    Used = 2,

    /// <summary>The player has entered too many codes and has to wait.</summary>
    Wait = 3,
}

/// <summary>Redeems a coupon. The reward comes by mail.</summary>
public partial class CouponUseRequest(string code = "") : Request(enumCmd.couponUse)
{
    public string code = code;
}

public partial class CouponUseResponse : Response
{
    public CouponAnswer answer;
}
