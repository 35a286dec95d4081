namespace K.HTTP;

public enum CouponAnswer
{
    Given = 0,
    Unknown = 1,

    /// <summary>The player has had it before.</summary>
    Used = 2,

    /// <summary>He has tried too often.</summary>
    Wait = 3,
}

/// <summary>What the player typed. The gift comes by mail.</summary>
public partial class CouponUseRequest(string code = "") : Request(enumCmd.couponUse)
{
    public string code = code;
}

public partial class CouponUseResponse : Response
{
    public CouponAnswer answer;
}
