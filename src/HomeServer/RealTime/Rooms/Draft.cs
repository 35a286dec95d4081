using K.NetworkPackets;

namespace RuneClash.HomeServer;

/// <summary>
/// The draft before an arena battle. Each player picks a Herald, and then chooses four times between two pairs of cards. One card of a pair
/// is for himself, the other one for his opponent.
/// </summary>
public sealed class Draft
{
    private const int Selections = DraftDeal.Selections;
    private const int HeraldSeconds = 30;
    private const int CardSeconds = 60;

    /// <summary>
    /// Time that clients need to open the draft. Players get it in addition to the time for choosing a Herald. The server also waits this
    /// long after each time limit, before it chooses for a player who is late.
    /// </summary>
    private const int EntranceMs = 2000;

    /// <summary>Milliseconds for which AI players think, to look like people.</summary>
    private const int ShortestThought = 1500;
    private const int LongestThought = 6000;

    /// <summary>
    /// Number of times that a player can highlight another Herald, far more than anybody needs. The replay stores each one.
    /// </summary>
    private const int MostPointed = 100;

    private readonly Seat[] seats;
    private readonly Func<long> clock;
    private readonly Hand[] hands;
    private readonly DraftDeal deal = new(System.Random.Shared, LevelOfMode());
    private readonly List<ReplayDraftQueue> steps = [];
    private long began;
    private long heraldsEnd;
    private long cardsEnd;
    private bool isPickingCards;

    public Draft(Seat[] seats, Func<long> clock)
    {
        (this.seats, this.clock) = (seats, clock);
        hands = [.. seats.Select(static _ => new Hand())];
    }

    /// <summary>Everything that happened, for the replay.</summary>
    public IReadOnlyList<ReplayDraftQueue> Steps => steps;

    public void Begin()
    {
        began = clock();
        for (int i = 0; i < hands.Length; i++)
            hands[i].Heralds = deal.Heralds[i];
        heraldsEnd = clock() + EntranceMs + (HeraldSeconds * 1000);
        for (int i = 0; i < hands.Length; i++)
            OfferHeralds(i);
    }

    public void Hear(Seat seat, CmdNo command, string json)
    {
        int i = Array.IndexOf(seats, seat);
        switch (command)
        {
            case CmdNo.draftHrPick
                when JsonFields.FromJson<DraftHrPick>(json) is { } pick
                    && hands[i].Heralds.Contains(pick.hrId)
                    && hands[i].Highlighted != pick.hrId
                    && hands[i].Pointed++ < MostPointed:
                hands[i].Highlighted = pick.hrId;
                Note(i, CmdNo.draftHrPick, step => step.hrId = pick.hrId);
                break;
            case CmdNo.draftHrChoice when JsonFields.FromJson<DraftHrChoice>(json) is { } choice:
                ChooseHerald(i, choice.hrId);
                break;
            case CmdNo.draftCardChoice when JsonFields.FromJson<DraftCardChoice>(json) is { } choice:
                ChooseCards(i, choice.index);
                break;
        }
    }

    /// <summary>Chooses for AI players, and for players whose time has run out.</summary>
    /// <returns>The message that ends the draft, once both decks are complete; null before that.</returns>
    public DraftDone? Tick()
    {
        for (int i = 0; i < hands.Length; i++)
        {
            bool isLate = clock() > (isPickingCards ? cardsEnd : heraldsEnd) + EntranceMs;
            if (!isLate && !(seats[i].IsComputer && clock() - hands[i].WaitsSince > hands[i].Patience))
                continue;
            if (!isPickingCards)
                ChooseHerald(i, hands[i].Highlighted != 0 ? hands[i].Highlighted : hands[i].Heralds[0]);
            else if (hands[i].Choices.Count < Selections)
                ChooseCards(
                    i,
                    DraftDeal.Choose(
                        deal.OfferOf(i, hands[i].Choices.Count),
                        [.. hands[i].Choices.Select(static chosen => chosen.myCardId)],
                        System.Random.Shared
                    )
                );
        }
        return isPickingCards && Array.TrueForAll(hands, static hand => hand.Choices.Count == Selections) ? Finish() : null;
    }

    /// <summary>For a client that has come back: sends it everything so far, and then the open offer.</summary>
    public void Resume(Seat seat)
    {
        int own = Array.IndexOf(seats, seat);
        seat.Line!.Send(
            new ResumeDraft
            {
                _cmdno = (int)CmdNo.resumeDraft,
                draftInfos =
                [
                    .. hands.Select(
                        (hand, i) =>
                            new DraftInfos
                            {
                                uid = seats[i].Player.uid,
                                hrId = hand.Herald,
                                hrPick = hand.Highlighted,
                                cardChoiceCount = hand.Choices.Count,
                                mapId = hand.Choices.Count == Selections ? (int)ColorOf(hand.Herald) : 0,
                            }
                    ),
                ],
                choiceCards =
                [
                    .. hands[own]
                        .Choices.Select(static chosen => new ChoiceCard
                        {
                            myCardId = chosen.myCardId,
                            myCardLevel = chosen.myCardLevel,
                            opponentCardId = chosen.opponentCardId,
                            opponentCardLevel = chosen.opponentCardLevel,
                        }),
                ],
                endTime = Tell(isPickingCards ? cardsEnd : heraldsEnd),
                draftQueue = [.. steps],
            }
        );
        // Clients need this offer to show the Heralds and the time left, even if the player has already chosen and waits for his opponent.
        if (!isPickingCards)
            OfferHeralds(own);
        else if (hands[own].Choices.Count < Selections && !IsAhead(own))
            OfferCards(own);
    }

    private static int LevelOfMode() => ModeSeasons.ConfigOf(GAME_TYPE.Arena_draft)?.RANK ?? 1;

    private static enumCardColor ColorOf(int herald) => DB.Instance.FindCardProperty(herald)?.CARD_COLOR ?? enumCardColor.WHITE;

    private void OfferHeralds(int i)
    {
        hands[i].Wait(clock());
        if (!steps.Exists(step => step.uid == seats[i].Player.uid && step._cmdno == (int)CmdNo.draftHrList))
            Note(i, CmdNo.draftHrList, step => (step.hrList, step.endTimeMs) = (hands[i].Heralds, heraldsEnd - began));
        seats[i]
            .Line?.Send(
                new DraftHrList
                {
                    _cmdno = (int)CmdNo.draftHrList,
                    hrList = hands[i].Heralds,
                    endTime = Tell(heraldsEnd),
                    selectionSecond = HeraldSeconds,
                }
            );
    }

    private void ChooseHerald(int i, int herald)
    {
        if (hands[i].Herald != 0 || !hands[i].Heralds.Contains(herald))
            return;
        hands[i].Herald = herald;
        Note(i, CmdNo.draftHrChoice, step => step.hrId = herald);
        if (Array.Exists(hands, static hand => hand.Herald == 0))
            return;
        DraftHRSelect[] chosen = [.. hands.Select((hand, seat) => new DraftHRSelect { uid = seats[seat].Player.uid, hrId = hand.Herald })];
        Note(i, CmdNo.draftHrChoiceAnnounce, step => step.choiceList = chosen);
        foreach (Seat seat in seats)
            seat.Line?.Send(new DraftHrChoiceAnnounce { _cmdno = (int)CmdNo.draftHrChoiceAnnounce, choiceList = chosen });
        deal.DealCards(hands[0].Herald, hands[1].Herald);
        isPickingCards = true;
        cardsEnd = clock() + (CardSeconds * 1000);
        for (int seat = 0; seat < hands.Length; seat++)
            OfferCards(seat);
    }

    private void OfferCards(int i)
    {
        DraftSelectCardInfo[] offer = deal.OfferOf(i, hands[i].Choices.Count);
        hands[i].Wait(clock());
        // a client that has come back gets the open offer again
        if (steps.Count(step => step.uid == seats[i].Player.uid && step._cmdno == (int)CmdNo.draftCardList) == hands[i].Choices.Count)
            Note(i, CmdNo.draftCardList, step => (step.cardList, step.endTimeMs) = (offer, cardsEnd - began));
        seats[i]
            .Line?.Send(
                new DraftCardList
                {
                    _cmdno = (int)CmdNo.draftCardList,
                    cardList = offer,
                    endTime = Tell(cardsEnd),
                    selectionSecond = CardSeconds,
                }
            );
    }

    /// <summary>The player has chosen and his opponent has not. The next offer comes when both have chosen.</summary>
    private bool IsAhead(int i) => hands[i].Choices.Count > hands[1 - i].Choices.Count;

    private void ChooseCards(int i, int index)
    {
        Hand hand = hands[i];
        if (!isPickingCards || index is not (0 or 1) || hand.Choices.Count == Selections || IsAhead(i))
            return;
        hand.Choices.Add(deal.OfferOf(i, hand.Choices.Count)[index]);
        Note(i, CmdNo.draftCardChoice, step => step.index = index);
        seats[1 - i].Line?.Send(new DraftCardChoiceAnnounce { _cmdno = (int)CmdNo.draftCardChoiceAnnounce, uid = seats[i].Player.uid });
        if (hand.Choices.Count == hands[1 - i].Choices.Count && hand.Choices.Count < Selections)
        {
            OfferCards(0);
            OfferCards(1);
        }
    }

    /// <summary>
    /// Completes the decks. First come the cards that a player chose for himself, then those that his opponent chose for him.
    /// </summary>
    private DraftDone Finish()
    {
        int level = LevelOfMode();
        for (int i = 0; i < hands.Length; i++)
        {
            seats[i].Player.deck = new CardDeck
            {
                hr = new Card(hands[i].Herald, DB.Instance.FindTierRankProperty(level)?.HR_LEVEL ?? 1)
                {
                    skinId = seats[i].CostumeOf(hands[i].Herald),
                },
                cards =
                [
                    .. hands[i].Choices.Select(static chosen => new Card(chosen.myCardId, chosen.myCardLevel)),
                    .. hands[1 - i].Choices.Select(static chosen => new Card(chosen.opponentCardId, chosen.opponentCardLevel)),
                ],
                mapColor = (int)ColorOf(hands[i].Herald),
            };
        }
        LogDraftSelectCardInfo Offer(int selection) =>
            new() { selection1 = deal.OfferOf(0, selection)[0], selection2 = deal.OfferOf(0, selection)[1] };
        return new DraftDone
        {
            cardList = new DraftDone.DoneCardSelectInfo
            {
                selectionSet1 = Offer(0),
                selectionSet2 = Offer(1),
                selectionSet3 = Offer(2),
                selectionSet4 = Offer(3),
            },
        };
    }

    /// <summary>Converts a time of <see cref="clock"/> to milliseconds since 1970, which clients expect.</summary>
    private long Tell(long end) => DateTimeOffset.UtcNow.ToUnixTimeMilliseconds() + end - clock();

    private void Note(int i, CmdNo command, Action<ReplayDraftQueue> fill)
    {
        ReplayDraftQueue step = new()
        {
            uid = seats[i].Player.uid,
            eventTimeMs = clock() - began,
            _cmdno = (int)command,
        };
        fill(step);
        steps.Add(step);
    }

    private sealed class Hand
    {
        public int[] Heralds { get; set; } = [];
        public int Highlighted { get; set; }
        public int Pointed { get; set; }
        public int Herald { get; set; }
        public List<DraftSelectCardInfo> Choices { get; } = [];
        public long WaitsSince { get; private set; }
        public int Patience { get; private set; }

        public void Wait(long now) => (WaitsSince, Patience) = (now, System.Random.Shared.Next(ShortestThought, LongestThought));
    }
}
