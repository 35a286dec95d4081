/*
 * Fills the requests that change decks, Herald skins and emoticons, and stores the server's
 * answers in `Player`. Both requests that contain a Herald skin pass it through `ToSent`, so they
 * encode a default skin alike. The requests leave the local state alone; it changes when `process`
 * of the reply runs.
 */
using K.NetworkPackets;

namespace K.HTTP;

public partial class SaveDeckRequest
{
    public SaveDeckRequest(int deckNo, int hrId, int hrSkinId, SimpleDeckSlot[] slots, int mapColor)
        : this()
    {
        this.deckNo = deckNo;
        this.hrId = hrId;
        this.hrSkinId = SaveHeraldSkinRequest.ToSent(hrSkinId);
        this.slots = slots;
        this.mapColor = mapColor;
    }
}

public partial class SaveHeraldSkinRequest
{
    public SaveHeraldSkinRequest(int cardBaseId, int skinId)
        : this()
    {
        this.cardBaseId = cardBaseId;
        // If 7 is a default skin, 0 is sent. An id that isn't a default, or for which `DB` returns
        // null, goes out unchanged.
        this.skinId = ToSent(skinId);
    }

    /// <summary>Requests contain 0 for a Herald's default skin.</summary>
    internal static int ToSent(int skinId) => DB.Instance.GetHRSkinProperty(skinId) is { isDefault: true } ? 0 : skinId;
}

public partial class EmoticonChangeRequest
{
    /// <summary>
    /// Keeps the order and length of the array: ids 12 and 5 become two entries, 12 first.
    /// </summary>
    public EmoticonChangeRequest(int[] emoticonDatas)
        : this() => new_emoticons = Array.ConvertAll(emoticonDatas, static id => new EmoticonChange { id = id });
}

public partial class CardUpgradeResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        Player.Parse_ResponseCard(cards);
        // false, because the window for upgrades itself refreshes the gold in the bar at the top
        Player.Parse_ResponseItem(items, false);
        Player.Parse_ResponseQuest(quests, _now, false);
        CountLogins();
    }
}

public partial class SaveDeckResponse
{
    public override void process(string serverResponse)
    {
        base.process(serverResponse);
        if (deck != null)
        {
            deck.PostProcess(Player.rankID);
            // Overwrites the colour in the reply with the Herald's default before the deck is
            // stored below.
            deck.mapColor = UserData.GetDefaultMapColor_HR(deck.hrId);
            // Has to run before `SetDeckByDeckNo`, while `Player` still holds the previous deck
            // under this number. Afterwards the new deck would be compared with itself.
            string changed = Orvick.VelmoraSDK.LogManager.GetLogCardChangeList(Player.GetSimpleDeckByDeckNo(deck.deckNo), deck);
            Player.SetDeckByDeckNo(deck.deckNo, deck);
            MainSystem.LogManager.SendLog_CardChange(changed, deck.deckNo, deck.hrId);
            Player.DeckArrayResize();
            // Saving a deck also selects it: after deck 3 is saved, the current index is 3.
            Player.CurrentDeckIndex = deck.deckNo;
        }
        Player.Parse_HeraldSkin(card);
        Player.Parse_ResponseCard(cards);
        CountLogins();
    }
}

public partial class SelectDeckResponse
{
    public override void process(string serverResponse) => Player.CurrentDeckIndex = deckNo;
}

public partial class SaveModeDeckResponse
{
    public override bool IsSuccess() => _error is 0 or (int)Result.CHANGE_MODE_DECK_POOL;

    public override void process(string serverResponse)
    {
        // A refusal hands over all decks and the pool from the reply, and ignores `modeDeck`.
        // Otherwise just the one saved deck is merged, and a reply without it changes nothing.
        if (_error == (int)Result.CHANGE_MODE_DECK_POOL)
            Player.OnChangeModeDeckPool(modeDecks, modeDeckPool);
        else if (modeDeck != null)
            Player.MergeModeDecks([modeDeck]);
    }
}

public partial class SaveHeraldSkinResponse
{
    public override void process(string serverResponse) => Player.Parse_HeraldSkin(card);
}

public partial class EmoticonChangeResponse
{
    public override void process(string serverResponse)
    {
        Player.SetEmoticon(emoticons);
        Player.SetEquipedEmoticon(emoticonSlot);
    }
}
