/*
 * Defines rows for items, emoticons, player icons, stickers, countries and colours. The types
 * based on CommonProperty inherit its key, ID, and its name and image columns, while the others
 * declare their own key. Flags are stored as integers, as in the table.
 */
namespace K.Logic;

public enum EmoticonAIUseType
{
    Start = 1,
    Victory = 2,
    Defeat = 3,
}

public class ItemProperty : IProperty<int>
{
    public int ITEM_CODE;
    public int MAX;
    public string ITEM_NAME = "";
    public string ITEM_ATLAS = "";
    public string ITEM_IMAGE = "";
    public string DESC = "";

    public int GetKey() => ITEM_CODE;
}

public class ChargedItemProperty : CommonProperty
{
    public int TYPE;
    public int INT_COUNT;
    public long CHARGE_PER_SEC;
    /// <summary>
    /// Starts at 1, unlike the other numbers here, so a row that is given no value keeps 1 and not
    /// 0.
    /// </summary>
    public int CHARGE_VALUE = 1;
    public int CHARGE_MAX;
}

public class EmoticonProperty : CommonProperty
{
    public int GROUP;
    public int ISDEFAULT;
    public string VOICE = "";
    public int SORT;
    public int IS_TEXT;
    public int LUMENPASS_GROUP_ID;
    public string ACQUISITION = "";
    public string ACQUISITION_POPUP = "";
    /// <summary>
    /// The enum has no member for 0, so a row without a value matches none of its cases.
    /// </summary>
    public EmoticonAIUseType USE_TYPE;

    public bool IsText => IS_TEXT == 1;
}

public class PlayerIconProperty : CommonProperty
{
    public string CONDITION = "";
    public int DISPLAY;
    public int LUMENPASS_GROUP_ID;
}

public class StickerProperty : IProperty<int>
{
    public int ID;
    public int ISDEFAULT;
    public string ATLAS = "";
    public string STICKER = "";

    public int GetKey() => ID;
}

public class CountryProperty : IProperty<int>
{
    public int ID;
    public string COUNTRY_CODE = "";
    public string COUNTRY_NAME = "";

    public int GetKey() => ID;
}

public class ColorSortProperty : IProperty<enumCardColor>
{
    public enumCardColor COLOR;
    public int SORT;
    public string COLOR_ATLAS = "";
    public string COLOR_ICON = "";

    public enumCardColor GetKey() => COLOR;
}
