/*
 * Translates one player's view of a match into a status that names the sides by colour. InitInfos
 * sets the team and the decks and has to run first, because MyTeam decides which side each later
 * value goes to. ProcessInfos then refills the same Status for each query and returns it, so a
 * result that a caller keeps changes with the next call. It also moves the cells of the actions
 * into one slot per action, optionally narrowed by HeuristicFilter.
 */
using K.Logic.AI_ML;
using K.NetworkPackets;

namespace HalyardAI.Feature;

/// <summary>
/// Fills the <see cref="CombinedStatus"/>, which is sent to another program with an AI model (see <see cref="Halyard"/>). Most values come
/// from <see cref="Observations"/>. There the players are called "my" and "enemy", but in the result blue and red.
/// </summary>
public sealed class Feature(string gameId, bool applyHeuristicSkillFilter)
{
    public readonly bool ApplyHeuristicSkillFilter = applyHeuristicSkillFilter;
    public readonly CombinedStatus Status = new() { game_id = gameId };

    public enumTeam MyTeam = enumTeam.Blue;

    public void InitInfos(CardDeck? myDeck, CardDeck? opDeck, enumTeam myTeam, long userId)
    {
        MyTeam = myTeam;
        Status.team_color = myTeam.ToString();
        Status.user_id = userId;
        Status.blue_deck = GetCardIds(myTeam == enumTeam.Blue ? myDeck : opDeck);
        Status.red_deck = GetCardIds(myTeam == enumTeam.Blue ? opDeck : myDeck);
    }

    private static List<int> GetCardIds(CardDeck? deck)
    {
        // A missing deck, such as that of an unknown opponent, gives an empty list.
        List<int> ids = new();
        foreach (Card card in deck?.cards ?? [])
            ids.Add(card.cardBaseId);
        return ids;
    }

    public CombinedStatus ProcessInfos(Observations observations, AvailableActions availableActions)
    {
        CombinedObservations obs = Status.obs;
        // FindAll makes a new list, so the observations keep their dead units.
        obs.units = observations.units.FindAll(unit => unit.hp > 0);
        obs.remainTimeMs = observations.remainTimeMs;
        obs.blue_tower_hp = observations.blue_tower_hp;
        obs.blue_tower_hp_ratio = observations.blue_tower_hp_ratio;
        obs.red_tower_hp = observations.red_tower_hp;
        obs.red_tower_hp_ratio = observations.red_tower_hp_ratio;

        bool blue = MyTeam == enumTeam.Blue;
        Observations.Player bluePlayer = blue ? observations.my_player : observations.enemy_player;
        Observations.Player redPlayer = blue ? observations.enemy_player : observations.my_player;
        // Only the player's own side has actions to choose from; the other gets an empty set.
        Status.valid_blue = blue ? availableActions : new AvailableActions();
        Status.valid_red = blue ? new AvailableActions() : availableActions;
        obs.blue_hr_card = bluePlayer.hr_card;
        obs.blue_hands = bluePlayer.hands;
        obs.blue_next_card = bluePlayer.next_card;
        obs.blue_extra_card = bluePlayer.extra_card;
        obs.blue_mana = bluePlayer.mana;
        obs.blue_hr_royalty = bluePlayer.hr_royalty;
        obs.red_hr_card = redPlayer.hr_card;
        obs.red_hands = redPlayer.hands;
        obs.red_next_card = redPlayer.next_card;
        obs.red_extra_card = redPlayer.extra_card;
        obs.red_mana = redPlayer.mana;
        obs.red_hr_royalty = redPlayer.hr_royalty;

        DragablePositions positions = blue ? Status.DragablePositionsBlue : Status.DragablePositionsRed;
        if (ApplyHeuristicSkillFilter)
            ProcessDragablePositionsHeuristic(positions, availableActions.actions, observations);
        else
            ProcessDragablePositions(positions, availableActions.actions);
        return Status;
    }

    /// <summary>
    /// Moves the cells of each action, which are squares of the board, to <paramref name="positions"/>. They are sent from there in a
    /// shorter form (see <see cref="FilterRLE"/>), so the actions need not contain them, too.
    /// </summary>
    private static void ProcessDragablePositions(DragablePositions positions, List<AvailableAction> actions)
    {
        // Slot n belongs to action n, so the order must stay as it is. There is room for
        // DragablePositions.SlotCount = 7 actions; one more would be out of range.
        int slot = 0;
        foreach (AvailableAction action in actions)
        {
            positions.pos[slot++] = GetCells(action);
            // A new list instead of clearing the old one, because the slot may now hold that very
            // list.
            action.dragablePositions = new List<int>();
        }
        // Empties the slots behind the last action, which may still hold cells of an earlier call.
        positions.Clear(slot);
    }

    private void ProcessDragablePositionsHeuristic(DragablePositions positions, List<AvailableAction> actions, Observations obs)
    {
        int slot = 0;
        for (int i = 0; i < actions.Count; i++)
        {
            List<int> cells = GetCells(actions[i]);
            // HeuristicFilter reads the cells from the action, so those computed for a Herald's
            // skill must be stored there first.
            actions[i].dragablePositions = cells;
            List<int>? allowed = HeuristicFilter.Apply(actions[i], obs, MyTeam);
            // An empty result means that the card would be wasted, so its action is dropped and
            // takes no slot; i steps back because the next action moves into its place. null means
            // that no rule applies, and all cells stay.
            if (allowed is { Count: 0 })
                actions.RemoveAt(i--);
            else
                positions.pos[slot++] = allowed ?? cells;
        }
        positions.Clear(slot);
    }

    private static List<int> GetCells(AvailableAction action) =>
        action.type == (int)AvailableAction.Type.HrSkill ? ProcessHrSkillPos(action) : action.dragablePositions ?? new List<int>();

    /// <summary>The cells that the Herald's skill reaches.</summary>
    public static List<int> ProcessHrSkillPos(AvailableAction action)
    {
        // Positions are measured from the middle of the board, which lies between cells: column
        // 21.5 and row 10.5. With halves rounded to even, position 0, 0 becomes column 22 and row
        // 10, which is cell 10 * 44 + 22 = 462.
        const float middleColumn = (FilterRLE.MAP_WIDTH - 1) / 2f;
        const float middleRow = (FilterRLE.MAP_HEIGHT - 1) / 2f;
        int column = (int)MathF.Round(action.hr_position_z + middleColumn, MidpointRounding.ToEven);
        int row = (int)MathF.Round(action.hr_position_x + middleRow, MidpointRounding.ToEven);
        // Drops the fraction, so a radius below 1 covers a single cell.
        int radius = (int)action.hrSkillRadius;
        List<int> cells = new();
        if (radius == 0)
        {
            cells.Add(row * FilterRLE.MAP_WIDTH + column);
            return cells;
        }
        // Clips the circle to the board. Going row by row, then by column, yields the ascending
        // order that FilterRLE needs.
        for (int i = Math.Max(0, row - radius); i < Math.Min(FilterRLE.MAP_HEIGHT, row + radius + 1); i++)
        {
            // Half the width of the circle in this row, by Pythagoras, rounded down. For radius 2
            // it is 0, 1, 2, 1, 0, so the rows have 1, 3, 5, 3 and 1 cells, 13 in all.
            int width = (int)Math.Sqrt(radius * radius - (i - row) * (i - row));
            for (int j = Math.Max(0, column - width); j < Math.Min(FilterRLE.MAP_WIDTH, column + width + 1); j++)
                cells.Add(i * FilterRLE.MAP_WIDTH + j);
        }
        return cells;
    }
}
