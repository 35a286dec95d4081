namespace K.Logic;

// Tables that only the server reads: it prices and rewards by them, and the client hears the outcome.

/// <summary>What a battle brings at a rank.</summary>
public class BattleRewardProperty : IProperty<int>
{
    public int RANK;
    public int WIN_POINT;

    /// <summary>Below 0: points are lost.</summary>
    public int LOSE_POINT;
    public int WIN_PASS_POINT;
    public int LOSE_PASS_POINT;
    public int WIN_MASTERY;
    public int LOSE_MASTERY;

    public int GetKey() => RANK;
}

/// <summary>A day of a calendar of gifts.</summary>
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

/// <summary>One thing in a package of the shop.</summary>
public class ShopPackageItemProperty : IProperty<int>
{
    public int SHOP_ID;
    public REWARD_TYPE REWARD_TYPE;
    public int REWARD_VALUE;
    public int REWARD_COUNT;

    public int GetKey() => SHOP_ID;
}

/// <summary>A place in the shop of the day: a drawn card of that rarity at the price of its product, or what the product itself gives.</summary>
public class ShopDailyProperty : IProperty<int>
{
    public int SLOT_NO;
    public int SHOP_ID;
    public enumCardRarity CARD_RARITY;

    public int GetKey() => SLOT_NO;
}
