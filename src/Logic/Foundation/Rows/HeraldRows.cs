namespace K.Logic;

/// <summary>How a player can get a skin.</summary>
public enum enumSkinTakeType
{
    None = 0,
    LUMEN_PASS = 1,
    SHOP = 2,
}

/// <summary>A text that a Herald says at a certain moment of the battle. The game doesn't use these texts at present.</summary>
public class DialogueHrProperty : IProperty<int>
{
    public enum DialogueType
    {
        None = 0,
        SUMMON = 1,
        DIE = 2,
        HP_SCALE = 3,
        HR_SUMMON = 4,
        HR_DIE = 5,
        HR_SKILL = 6,
    }

    public int id;
    public int CARD_ID;
    public DialogueType DIALOGUE_TYPE;
    public int DIALOGUE_PARAM;
    public string DIALOGUE_KEY = "";

    public int GetKey() => CARD_ID;
}

/// <summary>A skin of a Herald. <see cref="REPLACE_CARD_ID"/> is the card that shows him with this skin.</summary>
public class HRSkinProperty : IProperty<int>
{
    public int SKIN_ID;
    public int REPLACE_CARD_ID;
    public int CARD_BASE_ID;
    public string CARD_SKIN_DESC = "";
    public string SKIN_PREFIX = "";

    /// <summary>
    /// True for the skin that each Herald has from the start. It is not in the table, but created while the tables are loaded.
    /// </summary>
    public bool isDefault;

    public enumSkinTakeType TAKE_TYPE;
    public int TAKEABLE_SEASON;

    public int GetKey() => SKIN_ID;
}
