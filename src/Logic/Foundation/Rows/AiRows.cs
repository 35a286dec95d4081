using System.Collections.Generic;
using K.NetworkPackets;

namespace K.Logic;

public enum enumDifficulty
{
    None = -1,
    EASY = 0,
    NORMAL = 1,
    HARD = 2,
    BEGINNER = 3,
}

public enum enumAIType
{
    NONE = 0,

    /// <summary>The AI player uses a behaviour tree.</summary>
    BT = 1,

    /// <summary>A placeholder for an AI engine that is not part of the game.</summary>
    VANTOR = 2,
}

/// <summary>Scores by which AI players choose a card: how useful it is against each enemy unit.</summary>
public class AI_ScoreProperty
{
    public OrderedDictionary<string, OrderedDictionary<int, int>>? scoreTable;

    public void Load(TableType tableType, out string text) => scoreTable = SerializeTable.LoadScoreTable(tableType, out text);

    public void Clear() => scoreTable?.Clear();

    public OrderedDictionary<int, int>? GetScoreTable(string cardGropId) =>
        scoreTable is not null && scoreTable.TryGetValue(cardGropId, out OrderedDictionary<int, int>? scores) ? scores : null;
}

public class AI_EtcProperty : IProperty<string>
{
    public string CARD_GROUPID = "";
    public int ATTACK_RADIUS;
    public int BUFF_SCORE;

    public string GetKey() => CARD_GROUPID;
}

/// <summary>The Herald and the deck of an AI player.</summary>
public class AI_INFO_TRAINING : IProperty<int>
{
    public enumDifficulty DIFFICULTY;
    public enumCardColor MAP_COLOR;
    public enumAIType AI_TYPE;
    public string JUDGE_BT = "";
    public int AI_GROUP_ID;
    public int HR_ID;
    public int HR_LEVEL;
    public int HR_SKIN_ID;
    public int CARD_1;
    public int CARD_2;
    public int CARD_3;
    public int CARD_4;
    public int CARD_5;
    public int CARD_6;
    public int CARD_7;
    public int CARD_8;
    public int CARD_9;
    public int CARDLV_1;
    public int CARDLV_2;
    public int CARDLV_3;
    public int CARDLV_4;
    public int CARDLV_5;
    public int CARDLV_6;
    public int CARDLV_7;
    public int CARDLV_8;
    public int CARDLV_9;

    private DeckSlot?[]? deckslot;

    public static long GetUID() => 1002;

    public int GetKey() => HR_ID;

    public int Ai_Rank() => HR_LEVEL;

    public int GetTier() =>
        DIFFICULTY switch
        {
            enumDifficulty.EASY or enumDifficulty.BEGINNER => 1,
            enumDifficulty.NORMAL => 2,
            enumDifficulty.HARD => 3,
            _ => -1,
        };

    /// <summary>
    /// The cards of the deck, in the order of the columns. Don't leave a column empty before the last card: that gives an empty slot, and
    /// the last card is lost.
    /// </summary>
    public DeckSlot?[] GetDeckSlot()
    {
        if (deckslot == null)
        {
            int[] cards = [CARD_1, CARD_2, CARD_3, CARD_4, CARD_5, CARD_6, CARD_7, CARD_8, CARD_9];
            int[] levels = [CARDLV_1, CARDLV_2, CARDLV_3, CARDLV_4, CARDLV_5, CARDLV_6, CARDLV_7, CARDLV_8, CARDLV_9];
            int count = 0;
            foreach (int card in cards)
                count += card > 0 ? 1 : 0;
            DeckSlot?[] slots = new DeckSlot?[count];
            for (int i = 0; i < count; i++)
                slots[i] = cards[i] > 0 ? new DeckSlot { cardBaseId = cards[i], level = levels[i] } : null;
            deckslot = slots;
        }
        return deckslot;
    }
}
