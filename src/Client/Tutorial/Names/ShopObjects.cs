namespace RuneClash.Tutorial;

/// <summary>Finds a free product that the shop shows, for lessons.</summary>
public sealed class ShopObjects : TutorialObjects
{
    public const string Gift = "Shop_Gift";

    public override ObjectData? FindObject(string name) =>
        name == Gift && Obj.All<ShopCategorySlot>().Find(static good => good.IsFree) is { } gift
            ? new() { name = name, obj = gift.Obj }
            : base.FindObject(name);
}
