/*
 * Defines the rows for decks. The default deck keeps its seven cards in one array, and the
 * numbered properties read and write the entries of that array, so both views always agree.
 */
namespace K.Logic;

public class DeckProperty : IProperty<int>
{
    public int ID;

    public int GetKey() => ID;
}

/// <summary>The default deck for one deck slot. New players get only the decks of the first slots (`Prize.FirstDecks`).</summary>
public class DeckDefaultProperty : IProperty<int>
{
    public int NO;
    public int SLOT_ID;
    public int HR_ID;
    /// <summary>
    /// The properties below use the fixed indexes 0 to 6, so an array put here needs at least seven
    /// entries. CARD_ID_1 is entry 0, and CARD_ID_7 is entry 6.
    /// </summary>
    public int[] CARD_ID_LIST = new int[7];
    public int MAP_ID;
    public int MAP_COLOR;

    public int CARD_ID_1
    {
        get => CARD_ID_LIST[0];
        set => CARD_ID_LIST[0] = value;
    }

    public int CARD_ID_2
    {
        get => CARD_ID_LIST[1];
        set => CARD_ID_LIST[1] = value;
    }

    public int CARD_ID_3
    {
        get => CARD_ID_LIST[2];
        set => CARD_ID_LIST[2] = value;
    }

    public int CARD_ID_4
    {
        get => CARD_ID_LIST[3];
        set => CARD_ID_LIST[3] = value;
    }

    public int CARD_ID_5
    {
        get => CARD_ID_LIST[4];
        set => CARD_ID_LIST[4] = value;
    }

    public int CARD_ID_6
    {
        get => CARD_ID_LIST[5];
        set => CARD_ID_LIST[5] = value;
    }

    public int CARD_ID_7
    {
        get => CARD_ID_LIST[6];
        set => CARD_ID_LIST[6] = value;
    }

    /// <summary>
    /// The key is NO, not SLOT_ID.
    /// </summary>
    public int GetKey() => NO;
}
