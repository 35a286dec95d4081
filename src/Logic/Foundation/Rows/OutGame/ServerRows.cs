namespace K.Logic;

// Tables with rewards and shop offers for the home server. The windows of the game don't read them.

/// <summary>The points that a player of a rank gets for a battle.</summary>
public class BattleRewardProperty : IProperty<int>
{
    public int RANK;
    public int WIN_POINT;

    /// <summary>Less than 0 if the player loses points.</summary>
    public int LOSE_POINT;
    public int WIN_PASS_POINT;
    public int LOSE_PASS_POINT;
    public int WIN_MASTERY;
    public int LOSE_MASTERY;

    public int GetKey() => RANK;
}

/// <summary>The gift for one day of an attendance calendar.</summary>
public class AttendanceProperty : IProperty<int>
{
    public int ATTENDANCE_TYPE;
    public int DAY;
    public int REWARD_EFFECT;
    public REWARD_TYPE REWARD_TYPE;
    public int REWARD_VALUE;
    public int REWARD_COUNT;

    public int GetKey() => ATTENDANCE_TYPE;
}

/// <summary>One item of a package in the shop.</summary>
public class ShopPackageItemProperty : IProperty<int>
{
    public int SHOP_ID;
    public REWARD_TYPE REWARD_TYPE;
    public int REWARD_VALUE;
    public int REWARD_COUNT;

    public int GetKey() => SHOP_ID;
}

/// <summary>
/// A slot of the daily shop. It offers the product <see cref="SHOP_ID"/>. If <see cref="CARD_RARITY"/> is not ALL, the product contains
/// copies of a random card of that rarity.
/// </summary>
public class ShopDailyProperty : IProperty<int>
{
    public int SLOT_NO;
    public int SHOP_ID;
    public enumCardRarity CARD_RARITY;

    public int GetKey() => SLOT_NO;
}
