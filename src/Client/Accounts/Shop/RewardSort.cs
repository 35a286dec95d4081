/*
 * Reorders a list of rewards in place. Both SortList methods go through Sort, which first compares
 * the places of the types in an array of kinds, and calls the given comparison only for two
 * rewards of the same type. That is why the comparisons look at the type of a alone.
 * CommonReward.GetList uses SortList if its caller gives no other order.
 */
using K.HTTP;

namespace K.Utils;

/// <summary>Sorts rewards for display.</summary>
public static class RewardSort
{
    /// <summary>
    /// Must reorder the list it gets, because GetList returns that same object afterwards.
    /// </summary>
    public delegate void OnSort(List<Reward> list);

    /// <summary>
    /// The position here is the sort order. Types that are not listed share the place after the
    /// last one, so a RANDOM_BOX gets 6 and comes after a SKIN, which has 5.
    /// </summary>
    private static readonly REWARD_TYPE[] Kinds =
    [
        REWARD_TYPE.ITEM,
        REWARD_TYPE.CARD,
        REWARD_TYPE.EXCHANGE_TICKET,
        REWARD_TYPE.EMOTICON,
        REWARD_TYPE.PLAYER_ICON,
        REWARD_TYPE.SKIN,
    ];
    private static readonly REWARD_TYPE[] KindsOfBoxes = [REWARD_TYPE.ITEM, REWARD_TYPE.CARD, REWARD_TYPE.SKIN];
    private static readonly enumCardColor[] Colors =
    [
        enumCardColor.WHITE,
        enumCardColor.BLUE,
        enumCardColor.BLACK,
        enumCardColor.RED,
        enumCardColor.GREEN,
    ];

    public static void SortList(List<Reward> list) =>
        Sort(
            list,
            Kinds,
            static (a, b) =>
                a.type switch
                {
                    REWARD_TYPE.ITEM => Sort_Item(a, b),
                    REWARD_TYPE.CARD => Sort_Card(a, b),
                    REWARD_TYPE.EMOTICON or REWARD_TYPE.PLAYER_ICON or REWARD_TYPE.EXCHANGE_TICKET => Sort_Common(a, b),
                    _ => 0,
                }
        );

    /// <summary>Sorts the contents of boxes. The best cards come last, because the cards are turned over one after the other.</summary>
    public static void SortList_RandomBox(List<Reward> list) =>
        Sort(
            list,
            KindsOfBoxes,
            static (a, b) =>
                a.type switch
                {
                    REWARD_TYPE.ITEM => Sort_Item(a, b),
                    REWARD_TYPE.CARD => Sort_Card_RandomBox(a, b),
                    _ => 0,
                }
        );

    /// <summary>Gold first, then gems, then everything else.</summary>
    public static int Sort_Item(Reward a, Reward b)
    {
        return Place(a.id).CompareTo(Place(b.id));

        static int Place(int id) =>
            id switch
            {
                UserData.GoldItemId => 0,
                UserData.GemItemId => 1,
                _ => 2,
            };
    }

    public static int Sort_Card(Reward a, Reward b) => Sort_Card(DB.Instance.FindCardProperty(a.id), DB.Instance.FindCardProperty(b.id));

    /// <summary>
    /// Cards without a row come last, and two of them are equal.
    /// </summary>
    public static int Sort_Card(CardProperty? a, CardProperty? b)
    {
        if (a == null || b == null)
            return (a == null).CompareTo(b == null);
        // The first color that only one card has decides, and that card goes first. A white and
        // red card thus comes before a card that is only white: they tie until RED.
        foreach (enumCardColor color in Colors)
        {
            bool isA = (a.CARD_COLOR & color) != 0;
            bool isB = (b.CARD_COLOR & color) != 0;
            if (isA != isB)
                return isA ? -1 : 1;
        }
        return (a.CARD_RARITY, a.COST, a.CARD_ID).CompareTo((b.CARD_RARITY, b.COST, b.CARD_ID));
    }

    /// <summary>
    /// Only three groups are told apart: ordinary cards, then MYTHIC, then unknown ids. Within a
    /// group the cards keep the order they came in.
    /// </summary>
    public static int Sort_Card_RandomBox(Reward a, Reward b)
    {
        return Place(a.id).CompareTo(Place(b.id));

        static int Place(int id) =>
            DB.Instance.FindCardProperty(id) switch
            {
                null => 2,
                { CARD_RARITY: enumCardRarity.MYTHIC } => 1,
                _ => 0,
            };
    }

    public static int Sort_Common(Reward a, Reward b) => a.id.CompareTo(b.id);

    /// <summary>Sorts by kind, and rewards of one kind by <paramref name="within"/>. Equal rewards keep their order.</summary>
    private static void Sort(List<Reward> list, REWARD_TYPE[] kinds, Comparison<Reward> within)
    {
        // Order is stable, unlike List.Sort, and the comparisons that return 0 rely on this. The
        // result must be copied to an array before the list is cleared, as Order reads the list
        // only when it is enumerated.
        Reward[] sorted =
        [
            .. list.Order(Comparer<Reward>.Create((a, b) => a.type == b.type ? within(a, b) : Place(a).CompareTo(Place(b)))),
        ];
        list.Clear();
        list.AddRange(sorted);

        int Place(Reward reward) => Array.IndexOf(kinds, reward.type) is >= 0 and int place ? place : kinds.Length;
    }
}
