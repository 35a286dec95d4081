/*
 * Describes decks, and the requests by which a player changes decks, cards, skins, emoticons and
 * emblems. The deck classes differ in their slot type and in whether they have a number, so they
 * can't replace one another freely. A request gets its command from its parameterless constructor,
 * which the constructors with values run first. Responses bring back the changed objects, and the
 * caller puts them in place of its old ones.
 */
namespace K.HTTP;

public partial class SimpleDeck : K.NetworkPackets.DeckBase
{
    public int deckNo;
    public K.NetworkPackets.SimpleDeckSlot[]? slots;
}

public partial class Deck : K.NetworkPackets.DeckBase
{
    public int deckNo;
    /// <summary>
    /// Uses `DeckSlot`, where `SimpleDeck` has `SimpleDeckSlot`. `ModeDeck` inherits this field, so
    /// a change of the type reaches the mode decks too.
    /// </summary>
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

public partial class CardUpgradeRequest : Request
{
    public int cardBaseId;
    public bool useGem;

    public CardUpgradeRequest() : base(enumCmd.cardupgrade)
    {
    }

    public CardUpgradeRequest(int cardBaseId, bool useGem) : this()
    {
        this.cardBaseId = cardBaseId;
        this.useGem = useGem;
    }
}

public partial class CardUpgradeResponse : UserResponse
{
    public Card[]? cards;
    public Item[]? items;
}

public partial class SaveDeckRequest : Request
{
    public int deckNo;
    public int hrId;
    public int hrSkinId;
    public K.NetworkPackets.SimpleDeckSlot[]? slots;
    public int mapColor;

    /// <summary>
    /// There is no constructor with values, so the caller sets the fields one by one. A field that
    /// is left out stays at 0, or at null for `slots`.
    /// </summary>
    public SaveDeckRequest() : base(enumCmd.decksave)
    {
    }
}

public partial class SaveDeckResponse : UserResponse
{
    public SimpleDeck? deck;
    public Card? card;
    public Card[]? cards;
}

public partial class SelectDeckRequest : Request
{
    public int deckNo;

    public SelectDeckRequest() : base(enumCmd.deckselect)
    {
    }

    public SelectDeckRequest(int deckNo) : this()
    {
        this.deckNo = deckNo;
    }
}

public partial class SelectDeckResponse : Response
{
    public int deckNo;
}

public partial class SaveModeDeckRequest : Request
{
    public int deckNo;
    public int hrId;
    /// <summary>
    /// Takes `DeckSlot`, unlike `SaveDeckRequest`. Slots of one request can't be handed to the
    /// other without a conversion.
    /// </summary>
    public K.NetworkPackets.DeckSlot[]? slots;
    public int mapColor;

    public SaveModeDeckRequest() : base(enumCmd.modeDeckSave)
    {
    }

    public SaveModeDeckRequest(int deckNo, int hrId, K.NetworkPackets.DeckSlot[] slots, int mapColor) : this()
    {
        this.deckNo = deckNo;
        this.hrId = hrId;
        // Keeps the caller's array, not a copy. A change to the array before the request is sent
        // changes the request as well.
        this.slots = slots;
        this.mapColor = mapColor;
    }
}

public partial class SaveModeDeckResponse : Response
{
    public ModeDeck? modeDeck;
    /// <summary>
    /// The array stands beside the single `modeDeck`. Both may be null, so test the one that is
    /// read.
    /// </summary>
    public ModeDeck[]? modeDecks;
    public K.NetworkPackets.SimpleDeckSlot[]? modeDeckPool;
}

public partial class SaveHeraldSkinRequest : Request
{
    public int cardBaseId;
    public int skinId;

    public SaveHeraldSkinRequest() : base(enumCmd.hrskinchange)
    {
    }
}

public partial class SaveHeraldSkinResponse : Response
{
    public Card? card;
}

public partial class EmoticonChangeRequest : Request
{
    public EmoticonChange[]? new_emoticons;

    public EmoticonChangeRequest() : base(enumCmd.emoticonchange)
    {
    }
}

public partial class EmoticonChangeResponse : Response
{
    public Emoticon[]? emoticons;
    public Emoticon[]? emoticonSlot;
}

public partial class CardCraft : Request
{
    public int cardBaseId;
    public bool useGem;

    /// <summary>
    /// A request in spite of its name, which lacks the usual ending. The same holds for
    /// `EmblemEquip` and `EmblemUpgrade`.
    /// </summary>
    public CardCraft() : base(enumCmd.cardCraft)
    {
    }

    public CardCraft(int cardBaseId, bool useGem) : this()
    {
        this.cardBaseId = cardBaseId;
        this.useGem = useGem;
    }
}

public partial class EmblemEquip : Request
{
    public int cardId;
    public int emblemGroupId;
    public bool isMount;

    /// <summary>
    /// The command is named after an aura, not an emblem. Search for `ChangeAura` to find the other
    /// uses of it.
    /// </summary>
    public EmblemEquip() : base(enumCmd.ChangeAura)
    {
    }

    public EmblemEquip(int cardId, int emblemGroupId, bool isMount) : this()
    {
        this.cardId = cardId;
        this.emblemGroupId = emblemGroupId;
        this.isMount = isMount;
    }
}

public partial class EmblemUpgrade : Request
{
    public int emblemGroupId;
    public bool useGem;

    public EmblemUpgrade() : base(enumCmd.emblemupgrade)
    {
    }

    public EmblemUpgrade(int emblemGroupId, bool useGem) : this()
    {
        this.emblemGroupId = emblemGroupId;
        this.useGem = useGem;
    }
}

public partial class HrMasteryRewardGetGetRequest : Request
{
    public int hrId;

    /// <summary>
    /// The name has `Get` twice, but the command and `HrMasteryRewardGetResponse` have it once.
    /// </summary>
    public HrMasteryRewardGetGetRequest() : base(enumCmd.HrMasteryRewardGet)
    {
    }

    public HrMasteryRewardGetGetRequest(int hrId) : this()
    {
        this.hrId = hrId;
    }
}

public partial class HrMasteryRewardGetResponse : RewardResponse
{
}
