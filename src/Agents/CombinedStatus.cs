using K.Logic.AI_ML;

namespace HalyardAI.Feature;

/// <summary>
/// The state of a match for the model server, a program that chooses actions with an AI model (see <see cref="Halyard"/>). The JSON text
/// contains the fields in this order, without those that are null. It doesn't contain the two properties. The cells in these are sent
/// separately, in a shorter form (see <see cref="FilterRLE"/>).
/// </summary>
public sealed class CombinedStatus
{
    public string game_id = "";
    public string team_color = "Blue";
    public long user_id;
    public string? gamestate;
    public bool isgameover;
    public AvailableActions valid_blue = new();
    public AvailableActions valid_red = new();
    public List<int> blue_deck = new();
    public List<int> red_deck = new();
    public CombinedObservations obs = new();

    public DragablePositions DragablePositionsBlue { get; } = new();

    public DragablePositions DragablePositionsRed { get; } = new();
}

public sealed class CombinedObservations
{
    public List<Observations.Unit> units = new();
    public int remainTimeMs;
    public Observations.Card blue_hr_card = new();
    public Observations.Card[] blue_hands = [];
    public Observations.Card blue_next_card = new();
    public Observations.Card blue_extra_card = new();
    public float blue_mana;
    public int blue_tower_hp;
    public float blue_tower_hp_ratio;
    public int blue_hr_royalty;
    public Observations.Card red_hr_card = new();
    public Observations.Card[] red_hands = [];
    public Observations.Card red_next_card = new();
    public Observations.Card red_extra_card = new();
    public float red_mana;
    public int red_tower_hp;
    public float red_tower_hp_ratio;
    public int red_hr_royalty;
}

/// <summary>
/// The cells on which each available action can be played, in the order of the actions. For the Herald's skill, these are the cells that it
/// reaches.
/// </summary>
public sealed class DragablePositions
{
    public const int SlotCount = 7;

    public readonly List<int>[] pos = new List<int>[SlotCount];

    public DragablePositions() => Clear(0);

    public void Clear(int from)
    {
        for (int i = from; i < SlotCount; i++)
            pos[i] = new List<int>();
    }
}
