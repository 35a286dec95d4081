namespace RuneClash.Tutorial;

/// <summary>
/// Finds cards in the player's hand by names like "Battle_Card_2101", which end with the card's id. The id 0 stands for the first card of
/// the hand. Cards change their places, so they are searched for each time.
/// </summary>
public sealed class BattleObjects : TutorialObjects
{
    public const string Card = "Battle_Card_";

    public override ObjectData? FindObject(string name)
    {
        if (base.FindObject(name) is { } fixedPart)
            return fixedPart;
        return
            name.StartsWith(Card, StringComparison.Ordinal)
            && int.TryParse(name.AsSpan(Card.Length), out int id)
            && Obj.Get<GameCardManager>()?.FindHandCard(id) is { } card
            ? new() { name = name, obj = card }
            : null;
    }
}
