using System.Linq;
using Gantry;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>Battles to see again, without a server.</summary>
internal static class ReplayDemos
{
    /// <summary>A deck as profiles and replays show it: open, on its face, and with places that are still locked.</summary>
    [Demo]
    public static void Deck()
    {
        DemoPlayer.SignIn();
        DemoStage stage = new();
        DeckDefaultProperty row = DB.Instance.DeckDefaultTable.Values.First();
        for (int i = 0; i < 3; i++)
        {
            DeckUiSimple deck = stage.Put("deck_simple", 200, 300 + 200 * i).Get<DeckUiSimple>()!;
            deck.SetDeck(new PlayerList.Player { rank = 2, deck = new CardDeck { cards = [.. row.CARD_ID_LIST.Select(static (id, at) => new Card(id, at + 1))] } });
            deck.SetPhase(i == 0);
            if (i == 2)
                deck.SetDeck(2, new CardDeck { cards = [new Card(2101, 9), new Card()] });
        }
    }
}
