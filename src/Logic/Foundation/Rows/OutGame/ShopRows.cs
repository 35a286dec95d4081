/*
 * Defines rows for random boxes, gacha groups and select tickets. Most of them are keyed by a
 * group, which lets several rows belong together under one key. The contents of a box are the
 * exception with logic: named columns write into arrays ordered by rarity, and two methods search
 * these arrays from the rarest end.
 */
namespace K.Logic;

public enum RandomBoxInfo_ShowType
{
    /// <summary>
    /// Since None is -1, a field of this type that is never set means Wood, which is 0.
    /// </summary>
    None = -1,
    Wood = 0,
    Bronze = 1,
    Silver = 2,
    Gold = 3,
    Lumen = 4,
}

public enum RandomBoxInfo_UIType
{
    None = 0,
    Box = 1,
    Aura_One = 2,
}

public enum DUPLICATE_TYPE
{
    IDENTITY = 0,
    DUPLICATE = 1,
}

public class GachaProperty : CommonProperty
{
    public int GROUP_ID;

    /// <summary>
    /// Replaces the inherited key, so ID does not identify these rows in a lookup.
    /// </summary>
    public override int GetKey() => GROUP_ID;
}

public class GachaGroupProperty : IProperty<int>
{
    public int GROUP_ID;
    public int REWARD_VALUE;

    public int GetKey() => GROUP_ID;
}

public class RandomBoxInfoProperty : CommonProperty
{
    public int BOX_GROUP_ID;
    public string LOBBY_ATLAS = "";
    public string LOBBY_IMAGE = "";
    public string PREFAB_NAME_2D = "";
    public string PREFAB_NAME_3D = "";
    public RandomBoxInfo_ShowType REWARDBOX_SHOW_TYPE;
    public RandomBoxInfo_UIType BOX_UI_TYPE;
    public int ITEM_DIVIDED_COUNT;
    public string OUTGAME_ATLAS = "Ui_Reward";
    public string INGAME_ATLAS = "Ui_Battle";

    /// <summary>
    /// Hides the inherited field and doesn't override it. Code that holds the row as a
    /// CommonProperty reads the inherited ID field instead, whereas GetKey is virtual and returns
    /// BOX_GROUP_ID either way.
    /// </summary>
    public new int ID => BOX_GROUP_ID;

    public override int GetKey() => BOX_GROUP_ID;
}

public class RandomBoxCompositionProperty : IProperty<int>
{
    public int NUM;
    public int BOX_GROUP_ID;
    public int RANK;
    public int GOLD_MIN;
    public int GOLD_MAX;
    /// <summary>
    /// Index 0 is common, 1 rare and 2 mythic, as in BONUS_RATIO. The properties below read and
    /// write these same elements, so the arrays need at least three.
    /// </summary>
    public int[] CARD_COUNT = new int[3];
    public int[] BONUS_RATIO = new int[3];

    public int COMMON_COUNT
    {
        get => CARD_COUNT[0];
        set => CARD_COUNT[0] = value;
    }

    public int RARE_COUNT
    {
        get => CARD_COUNT[1];
        set => CARD_COUNT[1] = value;
    }

    public int MYTHIC_COUNT
    {
        get => CARD_COUNT[2];
        set => CARD_COUNT[2] = value;
    }

    public int COMMON_BONUS_RATIO
    {
        get => BONUS_RATIO[0];
        set => BONUS_RATIO[0] = value;
    }

    public int RARE_BONUS_RATIO
    {
        get => BONUS_RATIO[1];
        set => BONUS_RATIO[1] = value;
    }

    public int MYTHIC_BONUS_RATIO
    {
        get => BONUS_RATIO[2];
        set => BONUS_RATIO[2] = value;
    }

    public int GetKey() => NUM;

    public int GetHighestRarityCount() => LastAboveZero(CARD_COUNT);

    public int GetHighestRarityBonus() => LastAboveZero(BONUS_RATIO);

    /// <summary>
    /// Returns the value of the rarest entry above 0, not the largest value: 10, 3, 0 gives 3. If
    /// no entry is above 0, the result is 0.
    /// </summary>
    private static int LastAboveZero(int[] byRarity)
    {
        for (int i = byRarity.Length - 1; i >= 0; i--)
        {
            if (byRarity[i] > 0)
                return byRarity[i];
        }
        return 0;
    }
}

public class SelectTicketProperty : IProperty<int>
{
    public int GROUP_ID;
    public REWARD_TYPE OVERLAP_REWARD_TYPE;
    public int OVERLAP_REWARD_VALUE;
    public int OVERLAP_REWARD_COUNT;
    public string ATLAS = "";
    public string IMAGE = "";
    public string NAME = "";
    public string DESC = "";

    public int GetKey() => GROUP_ID;
}

public class SelectTicketRewardGroupProperty : IProperty<int>
{
    public int NUM;
    public int GROUP_ID;
    public REWARD_TYPE REWARD_TYPE;
    public int REWARD_VALUE;
    public int REWARD_COUNT;
    public DUPLICATE_TYPE DUPLICATE;
    public string LUMENPASS_BANNER = "";

    /// <summary>
    /// The rewards of one ticket group share this key; NUM tells them apart.
    /// </summary>
    public int GetKey() => GROUP_ID;
}
