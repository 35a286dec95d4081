using System;
using System.Linq;
using Gantry;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>The table at which decks are drafted, without a server.</summary>
internal static class DraftDemos
{
    private const long Other = 8;

    private static readonly DraftSelectCardInfo[] Pairs =
    [
        new() { myCardId = 2101, opponentCardId = 2201, myCardLevel = 1, opponentCardLevel = 1 },
        new() { myCardId = 2301, opponentCardId = 2401, myCardLevel = 1, opponentCardLevel = 1 },
    ];

    /// <summary>The first choice.</summary>
    [Demo]
    public static void Heralds() => Open(static draft =>
    {
        draft.BeginDraft(new DraftHrList { hrList = [1101, 1201, 1301], selectionSecond = 30, endTime = 30_000 }, (float)Clock.Real);
        draft.Phase1!.SelectCard(1);
    });

    /// <summary>In the middle: each has chosen twice.</summary>
    [Demo]
    public static void Pair() => Open(static draft => Choose(draft, 2));

    /// <summary>All own choices are made.</summary>
    [Demo]
    public static void Done() => Open(static draft => Choose(draft, 4));

    private static void Choose(GUIDraft draft, int choices)
    {
        MainSystem.userData.ResumeDraftData = new ResumeDraft
        {
            draftInfos = [new DraftInfos { uid = MainSystem.userId, hrId = 1101, cardChoiceCount = choices }, new DraftInfos { uid = Other, hrId = 1401, cardChoiceCount = choices }],
            choiceCards = [.. Enumerable.Range(0, choices).Select(static i => new ChoiceCard { myCardId = Pairs[i % 2].myCardId, opponentCardId = Pairs[i % 2].opponentCardId })],
        };
        MainSystem.userData.ResumeDraftCardList = null;
        draft.ResumeDraft();
        draft.BeginPhase2(choices == 4 ? null : new DraftCardList { cardList = Pairs, selectionSecond = 60, endTime = 41_000 }, 41_000, 0, 60);
    }

    private static void Open(Action<GUIDraft> fill) => LobbyDemos.Enter(_ => MainSystem.GUIMgr.ShowUI<GUIWindow_Draft>(window => fill(window.GetUI<GUIDraft>()!)));
}
