namespace RuneClash.Tutorial;

/// <summary>Names what lies in the player's hand: cards change their places, so each is looked up by its number.</summary>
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
