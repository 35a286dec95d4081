using System.Collections.Generic;
using K.HTTP;
using K.Logic;

namespace RuneClash.HomeServer;

/// <summary>All that one player owns, as it is stored. A field that older versions lacked keeps what stands here.</summary>
public sealed class Account
{
    /// <summary>The publisher platform's id of the player: the only thing by which he is known.</summary>
    public string pid = "";

    private const int FirstCalendar = 101;

    public User user = new();
    public PvpInfo pvp = new();
    public List<Item> items = [];
    public List<ChargedItems> chargedItems = [];
    public List<AccumulateItems> accumulateItems = [];
    public List<Card> cards = [];
    public List<Skin> skins = [];
    public List<PlayerIcon> icons = [];
    public List<Emoticon> emoticons = [];
    public List<Emoticon> emoticonSlot = [];
    public List<SimpleDeck> decks = [];
    public List<ContentProduce> progress = [];
    public List<ShopPackages> bought = [];
    public List<Quest> quests = [];
    public LumenPass pass = new();
    public Attendance attendance = new() { attendanceType = FirstCalendar, attendanceId = FirstCalendar, canReceive = true };

    /// <summary>The day on which daily things were last dealt.</summary>
    public long day;

    /// <summary>By player id.</summary>
    public List<long> friends = [];
    public long previousLogin;
    public int playCount;

    /// <summary>The last request and its reply: a repeat gets the same reply and changes nothing.</summary>
    public string lastCommand = "";
    public float lastKey;
    public string lastReply = "";

    public SimpleDeck CurrentDeck => decks.Find(deck => deck.deckNo == user.deckNo) ?? decks[0];

    /// <summary>A Herald's level follows the player's rank.</summary>
    public int HeraldLevel => DB.Instance.FindTierRankProperty(pvp.seasonRank)?.HR_LEVEL ?? 1;

    public int LevelOf(int card) => cards.Find(own => own.cardBaseId == card)?.level ?? 1;

    public Item ItemOf(int id)
    {
        Item? item = items.Find(item => item.itemId == id);
        if (item == null)
            items.Add(item = new Item { itemId = id });
        return item;
    }
}
