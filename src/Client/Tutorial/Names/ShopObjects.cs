namespace RuneClash.Tutorial;

/// <summary>Names the gift of the day, wherever it lies among the goods.</summary>
public sealed class ShopObjects : TutorialObjects
{
    public const string Gift = "Shop_Gift";

    public override ObjectData? FindObject(string name) =>
        name == Gift && Obj.All<ShopCategorySlot>().Find(static good => good.IsFree) is { } gift
            ? new() { name = name, obj = gift.Obj }
            : base.FindObject(name);
}
