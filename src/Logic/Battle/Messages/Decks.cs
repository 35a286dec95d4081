using K.Logic;

namespace K.NetworkPackets;

/// <summary>A card and its level, for example in a slot of a deck. An empty slot has the <see cref="cardBaseId"/> 0.</summary>
public class SimpleDeckSlot
{
    public int cardBaseId;
    public int level = 1;

    public SimpleDeckSlot() { }

    public SimpleDeckSlot(int cardBaseId, int level = 1)
    {
        this.cardBaseId = cardBaseId;
        this.level = level;
    }
}

public class Card : SimpleDeckSlot
{
    public int skinId;
    public int masteryPoint;

    public Card() { }

    public Card(int cardBaseId, int level)
        : base(cardBaseId, level) { }

    public bool IsEmpty() => cardBaseId == 0;

    public int GetCardId() => skinId < 1 ? cardBaseId : DB.Instance.FindCardIDBySkin(skinId, cardBaseId);

    public int GetMasteryPoint() => masteryPoint;
}

public class DeckSlot : Card { }

public class DeckBase
{
    public int hrId;
    public int hrSkinId;
    public int hrLevel;
    public enumCardColor mapColor;

    public void PostProcess(int rank) => hrLevel = PlayerList.HeraldLevelOfRank(rank);
}

public class Deck : DeckBase
{
    public DeckSlot[] slots = [];
}

/// <summary>The deck a player brings into a battle.</summary>
public class CardDeck
{
    public Card? hr;
    public Card[] cards = [];
    public int mapColor;
}
