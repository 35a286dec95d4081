/*
 * Holds the deck records and the messages that change a player's collection: cards, decks, skins,
 * emoticons and emblems. Ordinary decks are saved with simple slots and come back as SimpleDeck,
 * while mode decks are saved with full slots and come back as ModeDeck, which adds a mode to Deck.
 * Some requests take their values through the constructor, and others leave them to be assigned
 * after creation.
 */
namespace K.HTTP;

public partial class SimpleDeck : K.NetworkPackets.DeckBase
{
    public int deckNo;
    /// <summary>
    /// The element type differs from that of Deck.slots, so code for one kind of deck must not
    /// assume the other.
    /// </summary>
    public K.NetworkPackets.SimpleDeckSlot[]? slots;
}

public partial class Deck : K.NetworkPackets.DeckBase
{
    public int deckNo;
    public K.NetworkPackets.DeckSlot[]? slots;
}

public partial class ModeDeck : Deck
{
    public int modeId;
}

public partial class AiDeck : K.NetworkPackets.DeckBase
{
    public K.NetworkPackets.DeckSlot[]? slots;
}

public partial class EmoticonChange
{
    public int id;
}

public partial class CardUpgradeRequest(int cardBaseId = 0, bool useGem = false) : Request(enumCmd.cardupgrade)
{
    public int cardBaseId = cardBaseId;
    /// <summary>
    /// False unless the caller passes true, so paying with gems has to be asked for explicitly.
    /// </summary>
    public bool useGem = useGem;
}

public partial class CardUpgradeResponse : UserResponse
{
    public Card[]? cards;
    public Item[]? items;
    public Quest[]? quests;
}

public partial class SaveDeckRequest() : Request(enumCmd.decksave)
{
    /// <summary>
    /// This request has no constructor parameters. A field that the caller forgets keeps its
    /// default, which is 0 for the numbers and null for the slots.
    /// </summary>
    public int deckNo;
    public int hrId;
    public int hrSkinId;
    public K.NetworkPackets.SimpleDeckSlot[]? slots;
    public int mapColor;
}

public partial class SaveDeckResponse : UserResponse
{
    public SimpleDeck? deck;
    public Card? card;
    public Card[]? cards;
}

public partial class SelectDeckRequest(int deckNo = 0) : Request(enumCmd.deckselect)
{
    public int deckNo = deckNo;
}

public partial class SelectDeckResponse : Response
{
    public int deckNo;
}

public partial class SaveModeDeckRequest(int deckNo = 0, int hrId = 0, K.NetworkPackets.DeckSlot[]? slots = null, int mapColor = 0)
    : Request(enumCmd.modeDeckSave)
{
    public int deckNo = deckNo;
    public int hrId = hrId;
    /// <summary>
    /// Takes the reference of the caller's array without copying it, so a later change to the array
    /// also shows in this request.
    /// </summary>
    public K.NetworkPackets.DeckSlot[]? slots = slots;
    public int mapColor = mapColor;
}

public partial class SaveModeDeckResponse : Response
{
    public ModeDeck? modeDeck;
    public ModeDeck[]? modeDecks;
    public K.NetworkPackets.SimpleDeckSlot[]? modeDeckPool;
}

public partial class SaveHeraldSkinRequest() : Request(enumCmd.hrskinchange)
{
    public int cardBaseId;
    public int skinId;
}

public partial class SaveHeraldSkinResponse : Response
{
    public Card? card;
}

public partial class EmoticonChangeRequest() : Request(enumCmd.emoticonchange)
{
    public EmoticonChange[]? new_emoticons;
}

public partial class EmoticonChangeResponse : Response
{
    public Emoticon[]? emoticons;
    public Emoticon[]? emoticonSlot;
}

public partial class CardCraft(int cardBaseId = 0, bool useGem = false) : Request(enumCmd.cardCraft)
{
    /// <summary>
    /// CardCraft is a request although its name lacks the usual ending, as are EmblemEquip and
    /// EmblemUpgrade.
    /// </summary>
    public int cardBaseId = cardBaseId;
    public bool useGem = useGem;
}

public partial class EmblemEquip(int cardId = 0, int emblemGroupId = 0, bool isMount = false) : Request(enumCmd.ChangeAura)
{
    public int cardId = cardId;
    public int emblemGroupId = emblemGroupId;
    /// <summary>
    /// The default is false, so a caller that means true must say so.
    /// </summary>
    public bool isMount = isMount;
}

public partial class EmblemUpgrade(int emblemGroupId = 0, bool useGem = false) : Request(enumCmd.emblemupgrade)
{
    public int emblemGroupId = emblemGroupId;
    public bool useGem = useGem;
}

public partial class HrMasteryRewardGetGetRequest(int hrId = 0) : Request(enumCmd.HrMasteryRewardGet)
{
    public int hrId = hrId;
}

public partial class HrMasteryRewardGetResponse : RewardResponse;
