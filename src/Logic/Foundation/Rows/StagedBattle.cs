/*
 * Forms the common base of the rows that define a whole battle; derived rows add their own
 * settings. The nine card columns of each side are turned into a deck by GetMyDeck or
 * GetEnemyDeck, both through WithoutGaps, while the Herald and the map stay separate fields. The
 * durations are handed out through IBattleTimeConfigData.
 */
using System.Collections.Generic;

namespace K.Logic;

/// <summary>
/// A battle that is defined by a row of a table: the cards and maps of both sides, and the durations, which are the same in all game modes.
/// </summary>
public abstract class StagedBattle : IProperty<int>, IBattleTimeConfigData
{
    public int ID;
    public int MY_HR;
    public int MY_DECK_1;
    public int MY_DECK_2;
    public int MY_DECK_3;
    public int MY_DECK_4;
    public int MY_DECK_5;
    public int MY_DECK_6;
    public int MY_DECK_7;
    public int MY_DECK_8;
    public int MY_DECK_9;
    public int MY_MAP_ID;
    public int ENEMY_HR;
    public int ENEMY_DECK_1;
    public int ENEMY_DECK_2;
    public int ENEMY_DECK_3;
    public int ENEMY_DECK_4;
    public int ENEMY_DECK_5;
    public int ENEMY_DECK_6;
    public int ENEMY_DECK_7;
    public int ENEMY_DECK_8;
    public int ENEMY_DECK_9;
    public int ENEMY_MAP_ID;
    public int BASIC_TIME;
    public int MANA_DOUBLE_TIME;
    public int EXTRA_TIME;

    public int GetKey() => ID;

    /// <summary>
    /// The interface asks for a time per game mode, but a row has a single value, so the mode is
    /// ignored here and in the two methods below.
    /// </summary>
    public int GetBasicTime(enumGameMode mode) => BASIC_TIME;

    public int GetManaDoubleTime(enumGameMode mode) => MANA_DOUBLE_TIME;

    public int GetExtraTime(enumGameMode mode) => EXTRA_TIME;

    /// <summary>
    /// Builds a new list at each call, so a caller can change or shuffle it without altering the
    /// row.
    /// </summary>
    public List<int> GetMyDeck() =>
        WithoutGaps(MY_DECK_1, MY_DECK_2, MY_DECK_3, MY_DECK_4, MY_DECK_5, MY_DECK_6, MY_DECK_7, MY_DECK_8, MY_DECK_9);

    public List<int> GetEnemyDeck() =>
        WithoutGaps(
            ENEMY_DECK_1,
            ENEMY_DECK_2,
            ENEMY_DECK_3,
            ENEMY_DECK_4,
            ENEMY_DECK_5,
            ENEMY_DECK_6,
            ENEMY_DECK_7,
            ENEMY_DECK_8,
            ENEMY_DECK_9
        );

    private static List<int> WithoutGaps(params int[] cardIds)
    {
        List<int> deck = [.. cardIds];
        // Ids of 0 or less are empty columns. The other cards keep their order: 12, 0, 31 becomes
        // 12, 31. If all columns are empty, the deck is an empty list and not null.
        deck.RemoveAll(id => id <= 0);
        return deck;
    }
}
