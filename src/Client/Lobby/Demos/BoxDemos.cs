using System.Collections;
using K.HTTP;

namespace RuneClash.Lobby;

/// <summary>Demos of boxes with rewards.</summary>
public static class BoxDemos
{
    /// <summary>A box with gold and cards.</summary>
    [Demo]
    public static void BoxOpens()
    {
        Begin();
        CardProperty[] cards = [.. DB.Instance.FindCardPropertyListWithUnlockRank(2)];
        MainSystem.GUIMgr.ShowUI<GUIWindow_RewardBox>(window =>
            window
                .GetUI<PopupRewardBox>()!
                .Init(
                    [
                        new()
                        {
                            type = REWARD_TYPE.ITEM,
                            id = UserData.GoldItemId,
                            amount = 140,
                            receive = 140,
                        },
                        .. cards
                            .Take(5)
                            .Select(
                                static (card, i) =>
                                    new Reward
                                    {
                                        type = REWARD_TYPE.CARD,
                                        id = card.CARD_ID,
                                        amount = 2 + i,
                                        isNew = i == 2,
                                    }
                            ),
                    ],
                    DB_OutGame.Instance.FindRandomBoxInfoProperty(2000003),
                    end: null
                )
        );
        Run(150);
    }

    /// <summary>
    /// A box from its fall to the last card. The demo clicks through the pages of rewards itself. The environment variable BOX chooses the
    /// grade of the box, from 1 to 5.
    /// </summary>
    [Demo]
    public static void EachBox() =>
        LobbyDemos.Enter(static lobby =>
            lobby.RunRoutine(Open(int.TryParse(Environment.GetEnvironmentVariable("BOX"), out int grade) ? grade : 5))
        );

    [Demo]
    public static void AllBoxes()
    {
        Begin();
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupRankRewardInformation>();
        Run(20);
    }

    internal static void OpenBox(int grade, List<Reward> goods) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_RewardBox>(window =>
            window.GetUI<PopupRewardBox>()!.Init(goods, DB_OutGame.Instance.FindRandomBoxInfoProperty(2000000 + grade), null)
        );

    /// <summary>
    /// Rewards for a box: gold, and as many cards as its grade, but at most four. The fourth card is mythic. In the box of grade 4, the
    /// player can keep only 6 of the 10 copies of the first card, and gets gold for the others.
    /// </summary>
    private static List<Reward> Found(int grade)
    {
        CardProperty[] cards =
        [
            .. DB
                .Instance.cardTable.Values.Where(static card => card.CARD_TYPE != enumCardType.HERALD && card.CARD_ID == card.CARD_BASE_ID)
                .OrderBy(static card => card.CARD_RARITY),
        ];
        List<Reward> found =
        [
            new()
            {
                type = REWARD_TYPE.ITEM,
                id = UserData.GoldItemId,
                amount = 90 * grade,
                receive = 90 * grade,
            },
        ];
        for (int i = 0; i < Math.Min(grade, 4); i++)
            found.Add(
                new()
                {
                    type = REWARD_TYPE.CARD,
                    id = cards[i == 3 ? ^1 : i * 5].CARD_ID,
                    amount = 4 - i,
                    receive = 4 - i,
                    isNew = i == 1,
                }
            );
        if (grade == 4)
            found[1] = new()
            {
                type = REWARD_TYPE.CARD,
                id = found[1].id,
                amount = 10,
                receive = 6,
                addType = REWARD_TYPE.ITEM,
                addId = UserData.GoldItemId,
                addAmount = 80,
            };
        return found;
    }

    private static IEnumerator Open(int grade)
    {
        yield return Wait.Seconds(0.5f);
        OpenBox(grade, Found(grade));
        PopupRewardBox box = MainSystem.GUIMgr.GetUI<GUIWindow_RewardBox>()!.GetUI<PopupRewardBox>()!;
        while (box.m_state != PopupRewardBox.State.Done)
        {
            if (box.m_state == PopupRewardBox.State.Next)
            {
                yield return Wait.Seconds(0.8f);
                box.OnClick_NextBtn();
            }
            yield return null;
        }
    }

    private static void Begin()
    {
        MainSystem.Begin = static () => { };
        MainSystem.LoadMain();
        Run(3);
        DemoPlayer.SignIn();
    }

    private static void Run(int frames)
    {
        for (int i = 0; i < frames; i++)
            Engine.Step(1 / 30.0);
    }
}
