namespace RuneClash.Tutorial;

/// <summary>Finds the free gift of the day for lessons, wherever it is in the shop.</summary>
public sealed class ShopObjects : TutorialObjects
{
    public const string Gift = "Shop_Gift";

    public override ObjectData? FindObject(string name) =>
        name == Gift && Obj.All<ShopCategorySlot>().Find(static good => good.IsFree) is { } gift
            ? new() { name = name, obj = gift.Obj }
            : base.FindObject(name);
}
