using K.HTTP;

namespace RuneClash.HomeServer;

/// <summary>Chooses new quests for a player. Avoids quests that he already has or can't complete.</summary>
internal static class QuestDealer
{
    /// <summary>Weekly quests have this id or a higher one. They have a slot of their own.</summary>
    private const int FirstOfWeek = 101;

    private static int WeeksPlace => ServerTables.Rewards.Config.pass_daily_common_quest_count_max + 1;

    public static bool IsOfWeek(Quest quest) => quest.id >= FirstOfWeek;

    /// <summary>Puts a new quest into a slot.</summary>
    public static Quest Deal(Account account, int slot, long now)
    {
        bool isOfWeek = slot == WeeksPlace;
        QuestProperty[] all =
        [
            .. DB.Instance.questTable.Values.Where(quest =>
                quest.IsLumenQuestDaily() && quest.PASS_POINT > 0 && quest.GetKey() >= FirstOfWeek == isOfWeek
            ),
        ];
        QuestProperty[] open = Array.FindAll(
            all,
            quest => !account.quests.Exists(held => held.id == quest.GetKey()) && CanFulfil(account, quest)
        );
        // Without any quest the player could not sign in. So allow one that he already has or can't complete.
        if (open.Length == 0)
            open = all;
        Quest dealt = new()
        {
            slotNo = slot,
            id = open[System.Random.Shared.Next(open.Length)].GetKey(),
            index = slot - 1,
            timestamp = now,
            week = isOfWeek ? Season.At(now).WeekOf(now) : 0,
        };
        account.quests.RemoveAll(quest => quest.slotNo == slot);
        account.quests.Add(dealt);
        return dealt;
    }

    /// <summary>
    /// Deals a new weekly quest each Monday. A completed one stays until its reward is taken. <see cref="SeasonBook"/> removes it at the
    /// end of the season.
    /// </summary>
    public static void DealForWeek(Account account, long now)
    {
        Quest? held = account.quests.Find(static quest => quest.slotNo == WeeksPlace);
        long week = Days.WeekOf(now);
        long since = held == null ? 0 : Days.WeekOf(held.timestamp);
        if (since > week && account.lastWeeksQuest is { } last && Days.WeekOf(last.timestamp) <= week)
        {
            // the clock was ahead, so the former quest comes back
            account.quests.Remove(held!);
            account.quests.Add(last);
            account.lastWeeksQuest = null;
        }
        else if (held == null || (held.received && since != week) || (!held.received && since < week && !IsDone(held)))
        {
            account.lastWeeksQuest = held is { received: false } ? held : null;
            Deal(account, WeeksPlace, now);
        }
    }

    /// <summary>Pass points that the quest gives when its reward is taken at that time.</summary>
    public static int SparksOf(Quest quest, long time) =>
        (DB.Instance.FindQuestProperty(quest.id)?.PASS_POINT ?? 0) * (100 + Feasts.ValueOf(Feasts.QuestSparks, time)) / 100;

    public static bool IsDone(Quest quest) => DB.Instance.FindQuestProperty(quest.id) is { } row && quest.count >= row.CLEAR_COUNT;

    private static bool CanFulfil(Account account, QuestProperty quest) =>
        quest.GOAL switch
        {
            QUEST_GOAL.HeraldBattles => account.cards.Exists(card => DeckCommands.IsHerald(card.cardBaseId) && HasColor(card, quest)),
            QUEST_GOAL.CardsPlayed => quest.GOAL_VALUE == 0
                || account.cards.Exists(card => !DeckCommands.IsHerald(card.cardBaseId) && HasColor(card, quest) && IsLed(account, card)),
            QUEST_GOAL.CardsRaised => account.cards.Exists(static card =>
                !DeckCommands.IsHerald(card.cardBaseId) && !Growth.IsFinished(card)
            ),
            _ => true,
        };

    private static bool HasColor(Card card, QuestProperty quest) => ((int)ColorOf(card) & quest.GOAL_VALUE) != 0;

    /// <summary>Whether the player has a Herald whose decks can contain this card. The shop sells cards of all colours.</summary>
    private static bool IsLed(Account account, Card card) =>
        account.cards.Exists(herald => DeckCommands.IsHerald(herald.cardBaseId) && (ColorOf(herald) & ColorOf(card)) != 0);

    private static enumCardColor ColorOf(Card card) => DB.Instance.FindCardProperty(card.cardBaseId)?.CARD_COLOR ?? enumCardColor.COLORLESS;
}
